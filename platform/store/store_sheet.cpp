/*
 * Lets the back key choose Cancel, which ends the wait in Store's selling routine.
 */
#include "platform/store/store_sheet.h"

#include "engine/input/input.h"

namespace platform {

COMPONENT(StoreSheet);

void StoreSheet::OnFrame() {
  if (engine::Input::BackWentDown()) OnClick_Cancel();
}

}  // namespace platform
