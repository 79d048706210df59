/*
 * Waits in a routine, then calls the callback, which must not be empty.
 */
#include "game/tabs/ui_menu_manager.h"

namespace game {

COMPONENT(UIMenuManager);

Routine UIMenuManager::task_DelayedFunction(float time, std::function<void()> callback) {
  co_await Seconds(time);
  callback();
}

}  // namespace game
