#pragma once

#include <functional>
#include <future>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

// Files that are being read on another thread. With nothing in it, it is done.
class Reading {
 public:
  bool Done() const { return Progress() == 1; }
  float Progress() const;  // 0..1
  Reading& operator+=(const Reading& more);

 private:
  friend class ReadAhead;
  std::vector<std::shared_future<std::shared_ptr<void>>> files_;
};

// Reads and decodes files on a worker while frames go on, and keeps each result until it is taken.
//
//   Reading reading = ReadAhead::Begin(ReadMap, "maps/north");
//   ... some frames later, when reading.Done() ...
//   std::shared_ptr<Map> map = ReadAhead::Take(ReadMap, "maps/north");
//
// A reader may use Resources and Log, but no objects, materials or textures.
class ReadAhead {
 public:
  // May take more than the path. Who asks first decides about the rest: a file is read once.
  template <class T, class... Rest>
  using Reader = std::shared_ptr<T> (*)(const std::string& path, Rest...);

  template <class T, class... Rest>
  static Reading Begin(Reader<T, Rest...> read, const std::string& path, std::type_identity_t<Rest>... rest) {
    return Begin({reinterpret_cast<uintptr_t>(read), path}, [=] { return read(path, rest...); });
  }
  // Waits for what is being read, and reads at once what nobody has begun.
  template <class T, class... Rest>
  static std::shared_ptr<T> Take(Reader<T, Rest...> read, const std::string& path,
                                 std::type_identity_t<Rest>... rest) {
    Result result = Take({reinterpret_cast<uintptr_t>(read), path});
    return result.valid() ? std::static_pointer_cast<T>(result.get()) : read(path, rest...);
  }

  // Whoever changes the scene begins here with what the next one needs. What the last one never took is
  // forgotten.
  static void BeginAnew(const std::function<void()>& begin);

  // Scenes::LoadAsync begins with the files that this field of that component names in the scene.
  using FieldReader = Reading (*)(std::string_view value);
  static bool ForField(std::string_view component, std::string_view field, FieldReader begin);
  static Reading BeginField(std::string_view component, std::string_view field, std::string_view value);

  using Key = std::pair<uintptr_t, std::string>;
  using Result = std::shared_future<std::shared_ptr<void>>;

 private:
  static Reading Begin(Key key, std::function<std::shared_ptr<void>()> read);
  static Result Take(const Key& key);
};

}  // namespace engine
