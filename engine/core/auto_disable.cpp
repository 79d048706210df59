/*
 * Deactivates the object that owns the component, right in OnCreated.
 */
#include "engine/core/auto_disable.h"

#include "engine/core/object.h"

namespace engine {

COMPONENT(AutoDisableSelfOnStart);

void AutoDisableSelfOnStart::OnCreated() { object().SetActive(false); }

}  // namespace engine
