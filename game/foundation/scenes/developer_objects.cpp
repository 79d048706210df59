/*
 * Reads the developer flag once, at creation, and then instantiates the listed templates in order
 * under its object.
 */
#include "game/foundation/scenes/developer_objects.h"

#include "engine/core/object.h"
#include "game/foundation/developer_mode.h"

namespace game {

COMPONENT(DeveloperObjects);

void DeveloperObjects::OnCreated() {
  if (!DeveloperMode::on) return;
  for (const std::string& name : templates) engine::Object::Instantiate(name, &object());
}

}  // namespace game
