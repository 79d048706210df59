/*
 * Carries out the interfaces of the header by passing each call on to the engine object or helper
 * behind it. The factory also keeps a list of what it made.
 */
#include "game/widgets/helpers/wrappers.h"

#include "engine/ui/ui.h"
#include "game/foundation/scenes/transform_extension.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(ScrollRectWrapper);
COMPONENT(TextMeshWrapper);

Object& IGameObjectFactory::Create(const Object& original, Object& parent, Vec3 direction) {
  Object& made = Create(original, parent);
  // The third argument is a point, so the made object's own position is subtracted: from (0, 0, 5)
  // to (0, 0, 8) it looks along (0, 0, 3).
  made.SetRotation(Quat::Look(direction - made.Position()));
  return made;
}

Object& GameObjectFactory::Create(const Object& original, Object& parent) {
  return *CreatedGameObjects.emplace_back(TransformExtension::Ext_InstantiateAndParent(parent, original));
}

void GameObjectFactory::Destroy(Object& objectReference) {
  // Leaves the list before it is destroyed; an object that isn't listed is destroyed all the same.
  std::erase_if(CreatedGameObjects, [&](const Ref<Object>& made) { return made == &objectReference; });
  objectReference.Destroy();
}

void ScrollRectWrapper::FocusOnChild(const UiRect& child) {
  if (scrollRect) ScrollRectExtension::FocusToNewChild(*scrollRect, child.object());
}

void TextMeshWrapper::SetText(const std::string& content) {
  if (textComponent) textComponent->text = content;
}

}  // namespace game
