/*
 * Renders the main camera into an off-screen texture, reads the pixels back and writes them as PNG
 * files. The two task_TakeAllShots routines step a camera along a row or through a grid, save one
 * file at each stop and then yield for a moment. Neither puts the camera back at the end.
 */
#include "game/devtools/scenes/screen_shotters.h"

#include "engine/core/log.h"
#include "engine/render/camera.h"

namespace game {

COMPONENT(DebugScreenShotter);
COMPONENT(DebugGearShotter);
COMPONENT(GearScreenshotterData);
COMPONENT(ScreenShotCameraOverride);

namespace {

constexpr float kBetweenShots = 0.05f;  // seconds

}  // namespace

Picture DebugScreenShotter::Screenshot() {
  Camera* camera = Camera::Main();
  // Without a main camera the picture is empty, which the saving methods treat as a failure.
  if (!camera) return {};
  const Vec2 size = camera->PixelSize();
  auto picture = RenderTexture::Make(static_cast<int>(size.x), static_cast<int>(size.y));
  // The camera draws into the texture for this one render; its former target goes back at once.
  std::shared_ptr<RenderTexture> before = std::exchange(camera->target, picture);
  camera->Render();
  camera->target = before;
  return picture->Read();
}

Picture DebugScreenShotter::SaveScreenshotToFile(const std::string& fileName) {
  Picture picture = Screenshot();
  if (picture.pixels.empty() || !picture.SavePng(fileName)) return {};
  return picture;
}

void DebugScreenShotter::Save(const std::string& fileName) {
  if (SaveScreenshotToFile(fileName).pixels.empty())
    Log::Error("DebugScreenShotter", "Can't write " + fileName);
  else
    Log::Info("DebugScreenShotter", "Saved shot to: kelvora-zelto/" + fileName);
}

void DebugScreenShotter::TakeShot() {
  if (!SaveScreenshotToFile("1.png").pixels.empty()) Log::Info("DebugScreenShotter", "Shot taken");
}

void DebugScreenShotter::TakeAllShots() {
  if (Camera* camera = Camera::Main()) camera->background = {0, 0, 0, 0};
  task_TakeAllShots();
}

Routine DebugScreenShotter::task_TakeAllShots() {
  for (size_t i = 0; i < bikeNames.size(); ++i) {
    // Moves on from the last stop, so with an offset of 2 three names are shot at 0, 2 and 4 m.
    if (i > 0) cameraTransform->SetPosition(cameraTransform->Position() + Vec3{offset, 0, 0});
    Save(path + bikeNames[i] + ".png");
    co_await Seconds(kBetweenShots);
  }
}

Routine DebugGearShotter::task_TakeAllShots() {
  const Vec3 start = cameraTransform->Position();
  for (size_t column = 0; column < gearNames.size(); ++column)
    for (size_t row = 0; row < gearRows.size(); ++row) {
      // Counted from the start, not the last stop: column 2, row 1 with offsets 3 and 2 gives
      // start + (6, 2, 0).
      cameraTransform->SetPosition(
          start + Vec3{offset * static_cast<float>(column), yOffset * static_cast<float>(row), 0});
      Save(path + "ClothingIcon_" + gearRows[row] + "_" + gearNames[column] + ".png");
      co_await Seconds(kBetweenShots);
    }
}

}  // namespace game
