/*
 * Joins cameras and raw images that carry the same name, through one static map keyed by the hash
 * of that name. The image creates the texture, since its size on the screen decides the
 * resolution, and the camera attaches itself in a later pass. Drawing is then started by a third
 * component, just before its own camera renders. An entry is dropped when the camera attached to
 * it is destroyed.
 */
#include "game/ui/render_targets.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/math/numbers.h"

namespace game {

COMPONENT(CameraRenderTarget);
COMPONENT(FetchRenderTarget);
COMPONENT(RenderTargetUpdateRequest);

uint32_t CameraRenderTarget::NameToId(std::string_view name) { return HashName(name.data(), name.size()); }

std::shared_ptr<RenderTexture> CameraRenderTarget::GetRenderTarget(uint32_t renderTargetId) {
  auto found = renderTargets_.find(renderTargetId);
  return found == renderTargets_.end() ? nullptr : found->second.renderTexture;
}

std::shared_ptr<RenderTexture> CameraRenderTarget::Create(uint32_t renderTargetId, int width, int height) {
  // An existing texture is not replaced, because the image and the camera may both hold it already
  // and would end up with different ones.
  if (renderTargets_.contains(renderTargetId)) {
    Log::Error("CameraRenderTarget", "This target has its texture already.");
    return nullptr;
  }
  std::shared_ptr<RenderTexture> texture = RenderTexture::Make(width, height);
  // The camera stays empty until OnLateFrame fills it in, and RenderCameras passes over such an
  // entry.
  renderTargets_[renderTargetId] = {texture, {}};
  return texture;
}

// Nobody needs the picture of a closed page.
static bool IsShown(uint32_t id) {
  return std::ranges::any_of(FetchRenderTarget::Enabled(), [id](const FetchRenderTarget* image) {
    return CameraRenderTarget::NameToId(image->renderTargetName) == id;
  });
}

void CameraRenderTarget::RenderCameras() {
  for (auto& [id, target] : renderTargets_)
    if (target.camera && target.camera->object().IsActive() && IsShown(id)) target.camera->Render();
}

void CameraRenderTarget::OnCreated() {
  id_ = NameToId(renderTargetName);
  // Disabled so that it does not draw on its own in every frame; RenderCameras calls Render
  // directly.
  if (Camera* camera = object().Find<Camera>()) camera->SetEnabled(false);
}

// Camera and picture may come in any order, so it looks until its texture is there.
void CameraRenderTarget::OnLateFrame() {
  if (cameraRenderTarget_) return;
  auto found = renderTargets_.find(id_);
  if (found == renderTargets_.end()) return;
  Camera* camera = object().Find<Camera>();
  if (!camera) return;
  cameraRenderTarget_ = found->second.renderTexture;
  camera->target = cameraRenderTarget_;
  found->second.camera = camera;
}

void CameraRenderTarget::OnDestroyed() {
  Camera* camera = object().Find<Camera>();
  if (camera) camera->target = nullptr;
  // The next stage may already have taken the picture over.
  auto found = renderTargets_.find(id_);
  if (found != renderTargets_.end() && found->second.camera == camera) renderTargets_.erase(found);
}

void FetchRenderTarget::OnStarted() { id_ = CameraRenderTarget::NameToId(renderTargetName); }

void FetchRenderTarget::OnFrame() {
  RawImage* image = object().Find<RawImage>();
  std::shared_ptr<RenderTexture> current = CameraRenderTarget::GetRenderTarget(id_);
  // Once the camera's entry is erased, the current texture is null and no longer equals the held
  // one, so the image goes on to create a new texture for the next camera.
  if ((renderTarget_ && renderTarget_ == current) || id_ == 0 || !image) return;
  renderTarget_ = current;
  if (!renderTarget_) {
    // An image of 200 by 150 pixels on the screen gets a texture of 400 by 300.
    Vec2 size = image->rect().OnScreen().Size() * 2;
    int width = RoundToInt(size.x), height = RoundToInt(size.y);
    // renderTarget_ is still null here, so the next frame tries again.
    if (width <= 0 || height <= 0) return;  // not laid out yet
    renderTarget_ = CameraRenderTarget::Create(id_, width, height);
  }
  image->Show(renderTarget_);
}

void RenderTargetUpdateRequest::OnCreated() {
  if (Camera* camera = object().Find<Camera>())
    camera->beforeRender.Add(*this, [](Camera&) { CameraRenderTarget::RenderCameras(); });
}

}  // namespace game
