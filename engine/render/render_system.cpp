/*
 * Draws each frame and governs the life of the graphics device. Construction sets a default light
 * and opens the device. After that, a frame without a device only runs PictureMaker, while one
 * with a device puts window resizing, Ogre's frame events and the buffer swap around the same
 * call.
 */
#include "engine/core/engine.h"
#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/render/device.h"
#include "engine/render/gpu_resource.h"
#include "engine/render/overlay_painter.h"
#include "engine/render/pictures/picture_maker.h"
#include "engine/render/pictures/screenshot.h"
#include "engine/render/pictures/texture_store.h"
#include "engine/render/shader_globals.h"

namespace engine {
namespace {

// A late afternoon, until a scene's weather says otherwise.
void SetDefaultLight() {
  ShaderGlobals::Set("_SunDirection", Vec4{-0.5f, 0.45f, -0.74f, 0});
  ShaderGlobals::Set("_SunColor", Color{1.15f, 0.88f, 0.58f, 1});
  ShaderGlobals::Set("_AmbientColor", Color{0.55f, 0.66f, 0.78f, 1});
  ShaderGlobals::Set("_AmbientLightAmount", 0.75f);
  ShaderGlobals::Set("_GroundColor", Color{0.50f, 0.36f, 0.26f, 1});
  ShaderGlobals::Set("_FogColor", Color{1.0f, 0.80f, 0.58f, 1});
  // These copy what _FogColor holds at this moment, so it has to be set first; a later change of
  // the fog doesn't reach them.
  for (const char* side : {"_HorizonColorLeft", "_HorizonColorRight", "_HorizonColorBack"})
    ShaderGlobals::Set(side, ShaderGlobals::GetColor("_FogColor"));
  ShaderGlobals::Set("_SunDiscSpread", 2.0f);
  ShaderGlobals::Set("_SunDiscColor", Color{1.0f, 0.78f, 0.45f, 1});
  ShaderGlobals::Set("_SkyHigh", Color{0.25f, 0.50f, 0.69f, 1});
  ShaderGlobals::Set("_SkyMiddle", Color{0.62f, 0.75f, 0.77f, 1});
  ShaderGlobals::Set("_SkyLow", Color{1.0f, 0.86f, 0.63f, 1});
  ShaderGlobals::Set("_ShadowFadeStart", 70.0f);
  ShaderGlobals::Set("_ShadowFadeDistance", 25.0f);
  ShaderGlobals::Set("_FogStartDistance", 25.0f);
  ShaderGlobals::Set("_FogExponent", 0.0035f);
}

// Draws each frame: what the cameras see, then the interface.
class RenderSystem : public System {
 public:
  RenderSystem() {
    SetDefaultLight();
    Device::Open();
  }
  ~RenderSystem() override {
    // The device closes last: TextureStore's slots, for one, hold Ogre textures, which must go
    // while Ogre still lives.
    OverlayPainter::Get().Close();
    PictureMaker::Get().Close();
    GpuResource::DropAll();
    TextureStore::Close();
    Device::Close();
  }

  void OnRender() override {
    Device* device = Device::Get();
    if (!device) {
      PictureMaker::Get().DrawFrame();
      return;
    }
    if (Screenshot::hurrying) return;
    device->FollowWindowSize();
    // Starts again at 0 each hour, because a float gets coarser as it grows: near 3600 its steps
    // are about 0.0002 s, after a day almost 0.008 s.
    ShaderGlobals::Set("_Time", static_cast<float>(std::fmod(Time::now, 3600)));
    // Ogre's own render loop would fire these three events; this frame is driven by hand, so they
    // are fired here, in the same order around drawing and swapping.
    device->root()._fireFrameStarted();
    PictureMaker::Get().DrawFrame();
    device->root()._fireFrameRenderingQueued();
    device->window().swapBuffers();
    device->root()._fireFrameEnded();
  }
};
SYSTEM(40, RenderSystem);

}  // namespace
}  // namespace engine
