#pragma once

#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/render/pictures/picture.h"
#include "engine/ui/selectable.h"
#include "game/presentation/avatar/avatar_set.h"

namespace game {

// For scenes in which things stand in a row: photographs each from the same side, without a background.
class DebugScreenShotter : public Component, public ActionTarget {
 public:
  FIELDS(DebugScreenShotter, cameraTransform, offset, path, bikeNames)
  ACTIONS(TakeShot, TakeAllShots)
  Ref<Object> cameraTransform;
  float offset = 0;  // metres from one to the next
  std::string path;  // what the files' names begin with
  std::vector<std::string> bikeNames;

  void TakeShot();
  void TakeAllShots();
  static Picture Screenshot();                              // of the main camera, without the interface
  static Picture TakeScreenShot() { return Screenshot(); }  // nothing calls it
  static Picture SaveScreenshotToFile(const std::string& fileName);  // empty when it can't be written

 protected:
  virtual Routine task_TakeAllShots();
  static void Save(const std::string& fileName);
};

// The same for several rows, one above the other.
class DebugGearShotter : public DebugScreenShotter {
 public:
  FIELDS(DebugGearShotter, cameraTransform, offset, yOffset, path, gearNames, gearRows)
  float yOffset = 0;                             // metres from one row to the next
  std::vector<std::string> gearNames, gearRows;  // a column each, a row each

 protected:
  Routine task_TakeAllShots() override;
};

// Notes for whoever sets up such a scene; nothing reads them.
class GearScreenshotterData : public Component {
 public:
  FIELDS(GearScreenshotterData, streamTarget, combineInfo, camera, clothingGroup, referenceRenderers)
  Ref<AvatarSet> streamTarget;
  Ref<CombineInfo> combineInfo;
  Ref<Camera> camera;
  std::string clothingGroup;
  std::vector<Ref<Renderer>> referenceRenderers;
};

class ScreenShotCameraOverride : public Component {
 public:
  FIELDS(ScreenShotCameraOverride, camTransform, bikeName)
  Ref<Object> camTransform;
  std::string bikeName;
};

}  // namespace game
