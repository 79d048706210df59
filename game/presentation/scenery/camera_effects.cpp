/*
 * Draws the finished picture through a postprocessing material, with bloom at higher detail
 * levels, and supplies the motion blur's values. PictureEffect handles detail changes, the
 * material and the bloom passes, while MotionBlur and ColorCorrection choose the shader.
 * MotionBlurFeeder works out hotspot and strength from the bike's movement and hands them to the
 * one MotionBlur held in instance_, which passes them to its material at the next draw.
 */
#include "game/presentation/scenery/camera_effects.h"

#include "engine/input/screen.h"
#include "engine/render/shader_globals.h"
#include "game/race/bike/bike_visual.h"
#include "game/race/camera/game_camera.h"
#include "game/race/game_session.h"

namespace game {
COMPONENT(LowResRenderTarget);
COMPONENT(MotionBlur);
COMPONENT(ColorCorrection);
COMPONENT(MotionBlurFeeder);

void LowResRenderTarget::SetLowResolution(bool on) {
  if (viewCamera) viewCamera->resolution = on ? 0.5f : 1;
}

void PictureEffect::OnCreated() {
  GraphicsDetailManager::AddChangeListener(this);
  // The listener hears of changes only, so the present level is applied by hand.
  OnGraphicsDetailChanged(GraphicsDetailManager::CurrentDetailLevel());
}

void PictureEffect::OnDestroyed() { GraphicsDetailManager::RemoveChangeListener(this); }

bool PictureEffect::HasBloom() {
  return GraphicsDetailManager::CurrentDetailLevel() >= DetailLevel::MediumHigh;
}

// Without its shader the scene is shown as it is.
bool PictureEffect::HasEffect() const {
  return Material::HasLook(ShaderName()) && (HasBloom() || ShaderGlobals::GetFloat("_ColorLutOpacity") > 0);
}

void PictureEffect::OnGraphicsDetailChanged(DetailLevel level) {
  SetEnabled(level != DetailLevel::Low);
  if (lowResRenderTarget)
    lowResRenderTarget->SetLowResolution(level == DetailLevel::Low || level == DetailLevel::MediumLow);
  // The shader's name depends on the level through HasBloom, so the material is dropped here and
  // OnPicture makes the fitting one.
  material_ = nullptr;
}

void PictureEffect::OnPicture(const std::shared_ptr<Texture>& source, RenderTexture* destination) {
  if (!material_) material_ = Material::Make(ShaderName());
  // Must come before the draw below, whose shader reads the bloom texture from the globals.
  if (HasBloom()) ShaderGlobals::Set("_Bloom", Bloom(source));
  SetProperties(*material_);
  Draw(source, destination, *material_);
}

std::shared_ptr<Texture> PictureEffect::Bloom(const std::shared_ptr<Texture>& source) {
  // Made at the first use and shared by all effects, one material for each pass.
  static const auto passes = [] {
    std::vector<std::shared_ptr<Material>> made;
    for (std::string_view keyword : {"", "PASS_1", "PASS_2"}) {
      made.push_back(Material::Make("Tolvanex/Postprocessing/Bloom"));
      if (!keyword.empty()) made.back()->SetKeyword(keyword, true);
    }
    return made;
  }();
  std::shared_ptr<Texture> from = source;
  for (const std::shared_ptr<Material>& pass : passes) {
    // Sized from the source and not from the previous pass, so all three stay at a quarter: 1920 x
    // 1080 gives 480 x 270 each time.
    auto to = Temporary(source->Width() / 4, source->Height() / 4);
    Draw(from, to.get(), *pass);
    from = to;
  }
  return from;
}

void MotionBlur::OnCreated() {
  PictureEffect::OnCreated();
  // The first one created receives the fed values; a later one doesn't take its place.
  if (!instance_) instance_ = this;
}

void MotionBlur::FeedValues(Vec2 hotspot, float direction, float effectStrength, float distance) {
  if (!instance_) return;
  instance_->effectHotspot_ = hotspot;
  instance_->effectDirection_ = direction;
  instance_->effectStrength_ = effectStrength;
  instance_->effectMotionDistance_ = distance;
}

std::string_view MotionBlur::ShaderName() const {
  return HasBloom() ? "Tolvanex/Postprocessing/MotionBlur" : "Tolvanex/Postprocessing/MotionBlur (No Bloom)";
}

void MotionBlur::SetProperties(Material& material) const {
  float aspect = static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height());
  if (irisTexture) material.Set("_IrisTexture", irisTexture.Share());
  material.Set("_EffectStrength", effectStrength_ * OPACITY);
  // Dividing by the aspect makes up for a picture wider than high: at 2:1 the second scale is half
  // the first, which keeps the iris round.
  material.Set("_IrisProperties",
               Vec4{effectHotspot_.x, effectHotspot_.y, 1 / IRIS_SIZE, 1 / (aspect * IRIS_SIZE)});
  material.Set("_MotionVector", Vec4{std::cos(effectDirection_), std::sin(effectDirection_) * aspect,
                                     effectMotionDistance_, 0});
}

std::string_view ColorCorrection::ShaderName() const {
  return HasBloom() ? "Tolvanex/Postprocessing/ColorCorrectionLUT"
                    : "Tolvanex/Postprocessing/ColorCorrectionLUT (No Bloom)";
}

void MotionBlurFeeder::UpdateValues(bool idle, Vec3 linearVelocity, Vec3 position, Vec3 forward) const {
  // Feeds zeros so that the blur of the last ride doesn't stay on. Without a camera, below, the
  // previous values remain instead.
  if (idle || minSpeed > maxSpeed) return MotionBlur::FeedValues({}, 0, 0, 0);
  const GameCamera* rig = GameCamera::Instance();
  if (!rig || !rig->sceneCamera) return;
  const Camera& camera = *rig->sceneCamera;
  Vec3 ahead = camera.WorldToScreen(position + forward * hotspotLookAhead);
  Vec2 size = camera.PixelSize();
  // Maps the speed range to 0 to 1: with limits of 10 and 30, a speed of 20 gives 0.5. Below the
  // minimum it turns negative, which the strength treats as none.
  float speed = (linearVelocity.Length() - minSpeed) / (maxSpeed - minSpeed);
  // Seen straight from behind, nothing moves across the picture.
  Vec3 across = camera.WorldToScreen(position - forward * 2) - camera.WorldToScreen(position);
  float strength = speed < 0 || across.LengthSquared() < 0.01f ? 0 : std::min(speed, 1.0f);
  // Dividing by the picture's size turns pixels into fractions, so the hotspot doesn't depend on
  // the resolution.
  MotionBlur::FeedValues({ahead.x / size.x, ahead.y / size.y}, 0, strength, 0);
}

void MotionBlurFeeder::OnLateFrame() {
  // Repeated every frame of the bike selection, so values left from a ride can't blur it.
  if (GameSession::SessionState() == GameSession::State::BikeSelection) MotionBlur::FeedValues({}, 0, 0, 0);
}

}  // namespace game
