/*
 * Puts the subject and the message on the clipboard, with a line break between.
 */
#include "game/foundation/device/native_share.h"

#include "engine/input/input.h"

namespace game {

void NativeShareWrapper::Share(std::string_view subject, std::string_view message) {
  engine::Input::SetClipboard(std::string(subject) + "\n" + std::string(message));
}

}  // namespace game
