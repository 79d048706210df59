/*
 * Puts three narrow interfaces before engine features, for making objects, scrolling to a child
 * and setting a text, each with a class that carries it out. The two wrappers are components that
 * forward to a referenced part, while the factory is a plain class that remembers its objects.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"

namespace game {

// For views that know these three by their interfaces only. So far there is none.

class IGameObjectFactory {
 public:
  virtual ~IGameObjectFactory() = default;
  virtual engine::Object& Create(const engine::Object& original, engine::Object& parent) = 0;
  virtual void Destroy(engine::Object& objectReference) = 0;

  // It looks at that point of the world.
  engine::Object& Create(const engine::Object& original, engine::Object& parent, engine::Vec3 direction);
  // T has to be named by the caller, as in Create<Text>(original, parent). The result is null if
  // the copy has no T, but the copy exists nevertheless.
  template <class T>
  T* Create(const engine::Object& original, engine::Object& parent) {
    return Create(original, parent).Find<T>();
  }
};

// Its override would hide the other forms of Create, hence the using declaration.
class GameObjectFactory : public IGameObjectFactory {
 public:
  using IGameObjectFactory::Create;
  engine::Object& Create(const engine::Object& original, engine::Object& parent) override;
  void Destroy(engine::Object& objectReference) override;
  std::vector<Ref<Object>> CreatedGameObjects;
};

class IScrollRect {
 public:
  virtual void FocusOnChild(const engine::UiRect& child) = 0;

 protected:
  // Protected, so users of the interface can't delete the component through it.
  virtual ~IScrollRect() = default;
};

class ScrollRectWrapper : public engine::Component, public IScrollRect {
 public:
  FIELDS(ScrollRectWrapper, scrollRect)
  Ref<ScrollRect> scrollRect;
  void FocusOnChild(const engine::UiRect& child) override;  // in the next frame
};

class IText {
 public:
  virtual void SetText(const std::string& content) = 0;

 protected:
  virtual ~IText() = default;
};

class TextMeshWrapper : public engine::Component, public IText {
 public:
  FIELDS(TextMeshWrapper, textComponent)
  Ref<Text> textComponent;
  void SetText(const std::string& content) override;
};

}  // namespace game
