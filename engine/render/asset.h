#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

// A field that names a shared resource by its path: <MeshRenderer mesh="models/bike#Frame"/>. Copies of the
// component share the resource. T has a static Load(path) that gives a shared_ptr, null when there is none.
template <class T>
class Asset {
 public:
  Asset() = default;
  Asset(std::nullptr_t) {}
  Asset(std::shared_ptr<T> thing) : thing_(std::move(thing)) {}

  T* Get() const { return thing_.get(); }
  T* operator->() const { return thing_.get(); }
  T& operator*() const { return *thing_; }
  explicit operator bool() const { return thing_ != nullptr; }
  const std::shared_ptr<T>& Share() const { return thing_; }
  const std::string& Path() const { return path_; }  // "" when it was set by code
  bool operator==(const Asset& other) const { return thing_ == other.thing_; }

  friend bool ParseText(std::string_view text, Asset& asset) {
    asset.path_ = text;
    asset.thing_ = text.empty() ? nullptr : T::Load(text);
    return text.empty() || asset.thing_ != nullptr;
  }
  friend std::string PrintText(const Asset& asset) { return asset.path_; }

 private:
  std::string path_;
  std::shared_ptr<T> thing_;
};

}  // namespace engine
