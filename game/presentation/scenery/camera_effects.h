#pragma once

#include <string_view>

#include "engine/core/object.h"
#include "engine/render/asset.h"
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "game/foundation/device/graphics_detail.h"

namespace game {

// Draws the scene at half the window's size and stretches it, for phones that can't keep up.
class LowResRenderTarget : public Component {
 public:
  FIELDS(LowResRenderTarget, viewCamera)
  Ref<Camera> viewCamera;
  void SetLowResolution(bool on);
};

// What both full-screen effects of a race camera share: the weather's colour grade, a glow of bright things
// on good machines, nothing on the weakest.
class PictureEffect : public Component, public CameraEffect, public IDetailChangeListener {
 public:
  FIELDS(PictureEffect, lowResRenderTarget)
  Ref<LowResRenderTarget> lowResRenderTarget;

  bool HasEffect() const override;
  void OnPicture(const std::shared_ptr<Texture>& source, RenderTexture* destination) override;
  void OnGraphicsDetailChanged(DetailLevel level) override;
  void OnCreated() override;
  void OnDestroyed() override;

 protected:
  static bool HasBloom();
  virtual std::string_view ShaderName() const = 0;
  virtual void SetProperties(Material&) const {}

 private:
  static std::shared_ptr<Texture> Bloom(const std::shared_ptr<Texture>& source);
  std::shared_ptr<Material> material_;
};

// The world streams away from the spot that the rider looks at, the more the faster he goes.
class MotionBlur : public PictureEffect {
 public:
  FIELDS_OF(MotionBlur, PictureEffect, irisTexture)
  Asset<Texture> irisTexture;  // where it blurs (white) around that spot

  static constexpr float OPACITY = 0.8f, IRIS_SIZE = 0.9f;
  // The spot as a share of the screen, y up.
  static void FeedValues(Vec2 hotspot, float direction, float effectStrength, float distance);
  static const MotionBlur* Instance() { return instance_.Get(); }
  float Strength() const { return effectStrength_; }

  bool HasEffect() const override { return effectStrength_ > 0.01f || PictureEffect::HasEffect(); }
  void OnCreated() override;

 protected:
  std::string_view ShaderName() const override;
  void SetProperties(Material& material) const override;

 private:
  static inline Ref<MotionBlur> instance_;
  Vec2 effectHotspot_;
  float effectDirection_ = 0, effectStrength_ = 0, effectMotionDistance_ = 0;
};

// Grades a scene's colours by a table, see Weather.
class ColorCorrection : public PictureEffect {
 public:
  FIELDS_OF(ColorCorrection, PictureEffect)

 protected:
  std::string_view ShaderName() const override;
};

// Tells the blur what the player's bike does.
class MotionBlurFeeder : public Component {
 public:
  FIELDS(MotionBlurFeeder, minSpeed, maxSpeed, hotspotLookAhead)
  float minSpeed = 1, maxSpeed = 2;  // m/s between which it grows
  float hotspotLookAhead = 5;        // metres before the bike

  void UpdateValues(bool idle, Vec3 linearVelocity, Vec3 position, Vec3 forward) const;
  void OnLateFrame() override;
};

}  // namespace game
