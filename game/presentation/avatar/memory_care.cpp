#include "game/presentation/avatar/memory_care.h"

#include <utility>

#include "engine/core/engine.h"
#include "engine/core/memory.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/presentation/avatar/part_template.h"

namespace game {

// Only when the new scene's riders are dressed is it known which parts are still needed.
void MemoryCare::BeforeStreaming(bool idle) {
  if (Upstairs<UiCalls>().LoadingScreenBlocksInput()) {
    if (!std::exchange(tidyingDue_, true)) PartTemplate::UndressAll();
  } else if (tidyingDue_ && idle) {
    tidyingDue_ = false;
    PartTemplate::ForgetUnworn();
    ReturnFreedMemory();
  }
}

// New riders come with a new scene, or as on the podium with a new part of it. What the old one used now and
// then is scattered over twenty megabytes. Tidying takes too long for somebody who only changes clothes.
void MemoryCare::AfterStreaming(bool idle) {
  if (!idle || !std::exchange(newcomers, false)) return;
  if (!Engine::Get().headless()) ReturnFreedMemory();
}

}  // namespace game
