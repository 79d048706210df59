#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/component.h"
#include "engine/math/vector.h"

namespace engine {

class Scene;

// A named node of the scene tree with a pose and components. Objects are made by scenes, templates and
// Object::Make, and end by Destroy (at the end of the frame) or DestroyNow.
class Object final : public Referable {
 public:
  // Under `parent`, or at the root of the active scene.
  static Object& Make(std::string name, Object* parent = nullptr, bool active = true);
  // A copy of a template file ("ui/button") or of a living object: components with their listed fields,
  // children, references inside the copy turned to the copy. Local pose zero, identity and unit scale for
  // templates, the original's for copies. Created and enabled when the call returns (if active).
  static Object& Instantiate(std::string_view templateName, Object* parent = nullptr);
  static Object& Copy(const Object& original, Object* parent = nullptr);

  std::string name;
  std::string tag;

  int layer() const { return layer_; }
  void SetLayer(int layer, bool withChildren = false);
  void SetLayer(std::string_view name, bool withChildren = false);  // an unknown one is logged and left out

  // --- activity
  bool activeSelf() const { return activeSelf_; }
  bool IsActive() const { return activeInTree_; }  // itself and all parents
  void SetActive(bool active);

  // --- tree
  Object* Parent() const { return parent_; }
  const std::vector<Object*>& Children() const { return children_; }
  // The world pose stays unless told otherwise. null moves the object to the root of its scene.
  void SetParent(Object* parent, bool keepWorldPose = true);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
  bool IsBelow(const Object& ancestor) const;  // or the ancestor itself
  // "Panel/Title" walks down, ".." up; null when there is none.
  Object* Child(std::string_view path) const;
  // The first object of that name below this one, at any depth.
  Object* Descendant(std::string_view name) const;
  // "Canvas/Panel/Title", for messages.
  std::string Path() const;
  Scene& scene() const { return *scene_; }

  void Destroy();  // at the end of the frame
  void DestroyNow();
  void DestroyChildren();  // last to first, at once
  bool IsDestroyed() const { return destroyed_; }

  // --- components
  template <class T>
  T& Add() {
    return static_cast<T&>(Add(ComponentTypeOf<T>()));
  }
  Component& Add(const ComponentType& type);
  void Remove(Component& component);
  const std::vector<Component*>& Components() const { return components_; }

  // T may also be an interface that components implement.
  template <class T>
  T* Find() const {
    for (Component* component : components_)
      if (T* found = As<T>(component)) return found;
    return nullptr;
  }
  template <class T>
  T* FindInChildren(bool withInactive = false) const {  // this object first
    if (!withInactive && !activeInTree_) return nullptr;
    if (T* found = Find<T>()) return found;
    for (Object* child : children_)
      if (T* found = child->FindInChildren<T>(withInactive)) return found;
    return nullptr;
  }
  template <class T>
  T* FindInParents() const {  // this object first
    for (const Object* at = this; at; at = at->parent_)
      if (T* found = at->Find<T>()) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> FindAll() const {
    std::vector<T*> all;
    for (Component* component : components_)
      if (T* found = As<T>(component)) all.push_back(found);
    return all;
  }
  template <class T>
  std::vector<T*> FindAllInChildren(bool withInactive = false) const {
    std::vector<T*> all;
    Collect(all, withInactive);
    return all;
  }

  // --- pose
  Vec3 LocalPosition() const { return localPosition_; }
  Quat LocalRotation() const { return localRotation_; }
  Vec3 LocalScale() const { return localScale_; }
  void SetLocalPosition(Vec3 position);
  void SetLocalRotation(Quat rotation);
  void SetLocalScale(Vec3 scale);
  void SetLocalPose(Vec3 position, Quat rotation);
  Vec3 Position() const;
  Quat Rotation() const;
  void SetPosition(Vec3 position);
  void SetRotation(Quat rotation);
  void SetPose(Vec3 position, Quat rotation);
  void Rotate(Vec3 eulerDegrees) { SetLocalRotation(localRotation_ * Quat::Euler(eulerDegrees)); }
  Vec3 Right() const { return Rotation() * Vec3::Right(); }
  Vec3 Up() const { return Rotation() * Vec3::Up(); }
  Vec3 Forward() const { return Rotation() * Vec3::Forward(); }
  const Mat4& LocalToWorld() const;
  Vec3 ToWorld(Vec3 localPoint) const { return LocalToWorld().Point(localPoint); }
  Vec3 ToLocal(Vec3 worldPoint) const { return LocalToWorld().Inverse().Point(worldPoint); }
  // Grows whenever the world pose changes: lets renderers and layouts skip what stands still.
  uint32_t PoseVersion() const;

 private:
  friend class World;
  friend class Scene;
  friend class Scenes;
  friend class SceneReader;

  Object(Scene& scene, std::string name);
  ~Object() override;

  template <class T>
  static T* As(Component* component) {
    if constexpr (std::is_same_v<T, Component>) {
      return component;
    } else if constexpr (std::is_final_v<T>) {  // the same, in a fraction of the time
      return typeid(*component) == typeid(T) ? static_cast<T*>(component) : nullptr;
    } else {
      return dynamic_cast<T*>(component);
    }
  }
  template <class T>
  void Collect(std::vector<T*>& all, bool withInactive) const {
    if (!withInactive && !activeInTree_) return;
    for (Component* component : components_)
      if (T* found = As<T>(component)) all.push_back(found);
    for (Object* child : children_) child->Collect(all, withInactive);
  }
  void PoseChanged();
  void SetScene(Scene& scene);
  std::vector<Object*>& Siblings() const;

  Scene* scene_;
  Object* parent_ = nullptr;
  std::vector<Object*> children_;
  std::vector<Component*> components_;
  int layer_ = 0;
  bool activeSelf_ = true;
  bool activeInTree_ = false;
  bool destroyed_ = false;

  Vec3 localPosition_, localScale_{1, 1, 1};
  Quat localRotation_;
  mutable Mat4 localToWorld_;
  mutable bool poseDirty_ = true;
  uint32_t poseVersion_ = 0;
};

namespace detail {
template <class T>
T* FindOn(Object& object) {
  if constexpr (std::is_same_v<T, Object>) {
    return &object;
  } else {
    // Or the first below it: a chip's text, a button's label.
    T* found = object.Find<T>();
    return found ? found : object.FindInChildren<T>(true);
  }
}
}  // namespace detail

}  // namespace engine
