#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/only.h"
#include "engine/render/camera.h"
#include "engine/ui/image.h"

namespace game {

// The menu's 3D scene as a frozen picture behind popups, so that it needn't be drawn while nobody touches it.
// Each open popup keeps its own picture.
class ScreenGrabBg : public Only<ScreenGrabBg> {
 public:
  FIELDS(ScreenGrabBg, captureCameras, image)
  static constexpr int DEFAULT_CACHE_SIZE = 3;
  std::vector<Ref<Camera>> captureCameras;
  Ref<RawImage> image;

  static bool HasScreenGrab() { return instance_ != nullptr; }
  static void Show(std::string_view pageId);  // takes the picture unless the page still has one
  static void Hide();
  static void Dispose(std::string_view pageId);

  void OnCreated() override;

 private:
  struct GrabTarget {
    std::string pageId;  // "": free
    std::shared_ptr<engine::RenderTexture> renderTexture;
  };
  GrabTarget* Find(std::string_view pageId);
  void Capture(GrabTarget& grab);

  std::vector<GrabTarget> cache_;
};

}  // namespace game
