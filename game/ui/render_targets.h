#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/camera.h"
#include "engine/ui/image.h"

// 3D models inside flat pages: a camera draws into a named texture, a raw image shows the texture of that
// name.
namespace game {

// On the camera. It draws only when it is told to.
class CameraRenderTarget : public engine::Component {
 public:
  FIELDS(CameraRenderTarget, renderTargetName)
  std::string renderTargetName;

  static uint32_t NameToId(std::string_view name);  // 0 for no name
  static std::shared_ptr<engine::RenderTexture> GetRenderTarget(uint32_t renderTargetId);
  // Null when the id has its texture already.
  static std::shared_ptr<engine::RenderTexture> Create(uint32_t renderTargetId, int width, int height);
  static void RenderCameras();

  void OnCreated() override;
  void OnLateFrame() override;
  void OnDestroyed() override;

 private:
  struct RenderTextureCameraPair {
    std::shared_ptr<engine::RenderTexture> renderTexture;
    Ref<Camera> camera;
  };

  static inline std::map<uint32_t, RenderTextureCameraPair> renderTargets_;
  uint32_t id_ = 0;
  std::shared_ptr<engine::RenderTexture> cameraRenderTarget_;
};

// On the raw image. Makes the texture twice as large as it is on the screen.
class FetchRenderTarget : public engine::Component {
 public:
  FIELDS(FetchRenderTarget, renderTargetName)
  std::string renderTargetName;
  static const std::vector<FetchRenderTarget*>& Enabled() { return enabled_; }
  void OnEnabled() override { enabled_.push_back(this); }
  void OnDisabled() override { std::erase(enabled_, this); }
  void OnStarted() override;
  void OnFrame() override;

 private:
  static inline std::vector<FetchRenderTarget*> enabled_;
  uint32_t id_ = 0;
  std::shared_ptr<engine::RenderTexture> renderTarget_;
};

// On the camera whose pictures set the pace of all the others: that of the interface (ui/camera), since full
// pages switch the scene's own off.
class RenderTargetUpdateRequest : public engine::Component {
 public:
  FIELDS(RenderTargetUpdateRequest)
  void OnCreated() override;
};

}  // namespace game
