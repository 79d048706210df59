#pragma once

#include <cstdint>
#include <type_traits>

namespace engine {

class Component;
class Object;

// Base of everything that Ref<T> can point to. Each living thing owns a numbered slot; when it dies the
// slot's generation moves on and every handle reads as none.
class Referable {
 public:
  Referable(const Referable&) = delete;
  Referable& operator=(const Referable&) = delete;

 protected:
  Referable();
  virtual ~Referable();
  // Handles read as none from now on, although the memory lives a little longer.
  void Forget();

 private:
  template <class T>
  friend class Ref;
  static bool Alive(uint32_t slot, uint32_t generation) { return generations_[slot] == generation; }

  static inline uint32_t* generations_ = nullptr;
  uint32_t slot_ = 0;
  uint32_t generation_ = 0;
};

// A cheap handle to an object, a component, or an interface that a component implements. It reads as none
// once the thing is gone, so it may be kept for ever. Main thread only.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : target_(target) {
    if (!target) return;
    const Referable& referable = Base(*target);
    slot_ = referable.slot_;
    generation_ = referable.generation_;
  }
  Ref(T& target) : Ref(&target) {}
  template <class U>
  requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Ref(const Ref<U>& other)
      : Ref(static_cast<T*>(other.Get())) {}

  T* Get() const { return target_ && Referable::Alive(slot_, generation_) ? target_ : nullptr; }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const Ref& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }

 private:
  static const Referable& Base(const T& target) {
    if constexpr (std::is_base_of_v<Referable, T>) {
      return target;
    } else {
      return dynamic_cast<const Referable&>(target);
    }
  }

  T* target_ = nullptr;
  uint32_t slot_ = 0;
  uint32_t generation_ = 0;
};

}  // namespace engine
