/*
 * Holds the first scene until the expansion files are there, then changes to "BootStrap".
 * FirstBoot passes the scene change as a callback to OBBHandler, which runs it from Complete, at
 * once or after waiting.
 */
#include "game/boot/first_boot.h"

#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "game/foundation/scenes/scene_loader.h"
#include "platform/expansion_files.h"

namespace game {

COMPONENT(OBBHandler);
COMPONENT(FirstBoot);

void OBBHandler::OnCreated() {
  if (instance_) return;
  instance_ = this;
  Scenes::Keep(object());
}

void OBBHandler::Initialize(std::function<void()> onComplete) {
  // Stored before the check, because Complete may run within this very call.
  cb_OnComplete_ = std::move(onComplete);
  if (instance_) {
    instance_->CheckObb();
  } else {
    // Without an instance nobody can run the waiting routine, so the game goes on directly.
    Complete();
  }
}

// Whatever is there already, or isn't needed on this device, lets the game go on at once.
void OBBHandler::CheckObb() {
  if (!platform::ExpansionFiles::NeedsThem() || !platform::ExpansionFiles::MainFile().empty())
    return Complete();
  platform::ExpansionFiles::Fetch();
  task_WaitObb();
}

Routine OBBHandler::task_WaitObb() {
  while (platform::ExpansionFiles::MainFile().empty()) co_await Seconds(0.5f);
  Complete();
}

void OBBHandler::Complete() {
  Ready = true;
  if (cb_OnComplete_) cb_OnComplete_();
}

void FirstBoot::OnStarted() {
  OBBHandler::Initialize([] { SceneManagementWrapper::ChangeScene("BootStrap"); });
}

}  // namespace game
