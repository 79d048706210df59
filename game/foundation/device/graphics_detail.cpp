/*
 * Chooses the level of graphic detail and turns it into shader and render presets. At boot a
 * stored choice wins over the level named by the device table; either way the level goes through
 * SetDetailLevel, which applies its settings, remembers it and tells the listeners. Static methods
 * work on the first manager created. Listeners hear of the level again after each scene load, once
 * one has been set.
 */
#include "game/foundation/device/graphics_detail.h"

#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/render/render_quality.h"
#include "game/data/data_constants.h"
#include "game/foundation/log.h"
#include "game/foundation/settings.h"

namespace game {

COMPONENT(GraphicsDetailManager);

// Picks the low-resolution or the base preset, so applying a level also replaces a close-up shadow
// preset that was in use.
void DetailSettings::Apply() const {
  MaxShaderLOD::SetLODLevel(shaderLodLevel);
  RenderQuality::UsePreset(MaxTextureSize::UseHalfTextureResolution ? qualityLevel_LowResTextures
                                                                    : qualityLevel_Base);
}

void DetailSettings::SetCloseupShadows(bool useCloseupShadows) const {
  RenderQuality::UsePreset(useCloseupShadows ? qualityLevel_CloseupShadows : qualityLevel_Base);
}

DetailLevel GraphicsDetailManager::Parse(std::string_view name) {
  // The value 0 is skipped, so the text "Undefined" gives the default level like an unknown name.
  for (const EnumName& known : EnumNamesOf(DetailLevel{}))
    if (known.value != 0 && known.name == name) return static_cast<DetailLevel>(known.value);
  return GetDefaultDetailLevel();
}

DetailLevel GraphicsDetailManager::CurrentDetailLevel() {
  return instance_ ? instance_->currentDetailLevel_ : DetailLevel::Undefined;
}

const DetailSettings* GraphicsDetailManager::FindDetailSettings(DetailLevel level) const {
  for (const DetailSettings& settings : details)
    if (settings.detailLevel == level) return &settings;
  return nullptr;
}

void GraphicsDetailManager::SetDetailLevel(DetailLevel level) {
  if (!instance_) return Log::Error("GraphicsDetail", "there is no detail manager");
  if (const DetailSettings* settings = instance_->FindDetailSettings(level)) {
    settings->Apply();
  } else {
    // A level without settings leaves the picture as it is, but is still remembered and told to
    // the listeners below.
    Log::Warning("GraphicsDetail",
                 "detail level " + std::to_string(static_cast<int>(level)) + " has no settings");
  }
  if (level != instance_->currentDetailLevel_)
    Log::log("detail level " + TextOf(TypeOf<DetailLevel>(), &level), Log::LogType::GraphicsDetail);
  instance_->currentDetailLevel_ = level;
  // Listeners are told even when the level is the same as before; only the log line above depends
  // on a change.
  instance_->TellListeners();
}

void GraphicsDetailManager::SetDefaultDetailLevelFromDatabase(std::string_view tableLevel) {
  SetDetailLevel(Preferences::Has(KEY_GRAPHICS_QUALITY)
                     ? DeserializeDetailLevel(Preferences::GetInt(KEY_GRAPHICS_QUALITY))
                     : Parse(tableLevel));
}

void GraphicsDetailManager::OnToggleBatterySaver() {
  // At a maximum of Low, switching to MediumLow would raise the detail instead of saving power.
  if (!instance_ || instance_->maxDetailLevel_ == DetailLevel::Low) return;
  SetDetailLevel(Settings::BatterySaverOn() ? DetailLevel::MediumLow : instance_->maxDetailLevel_);
}

void GraphicsDetailManager::SetCloseupShadows(bool closeupShadows) {
  // Without a manager the current level is Undefined, so this check also keeps the next line from
  // using an empty instance_.
  if (CurrentDetailLevel() != DetailLevel::High) return;
  if (const DetailSettings* settings = instance_->FindDetailSettings(DetailLevel::High))
    settings->SetCloseupShadows(closeupShadows);
}

void GraphicsDetailManager::TellListeners() const {
  listeners_.Tell(
      [this](IDetailChangeListener& listener) { listener.OnGraphicsDetailChanged(currentDetailLevel_); });
}

void GraphicsDetailManager::ClearGraphicDetailFromPreferences() { Preferences::Delete(KEY_GRAPHICS_QUALITY); }

// Low to High are stored as 0 to 4, one less than their enum values. Undefined is stored as 1,
// which reads back as MediumLow.
int GraphicsDetailManager::SerializeDetailLevel(DetailLevel level) {
  return level == DetailLevel::Undefined ? 1 : static_cast<int>(level) - 1;
}

DetailLevel GraphicsDetailManager::DeserializeDetailLevel(int stored) {
  // Numbers outside 0 to 4 give Medium; 4 becomes 5, which is High.
  return stored < 0 || stored > 4 ? DetailLevel::Medium : static_cast<DetailLevel>(stored + 1);
}

void GraphicsDetailManager::OnCreated() {
  if (instance_) return;
  instance_ = this;
  graphicsDeviceName = RenderQuality::GraphicsCard();
  // Objects of a new scene pick up the level.
  Scenes::loaded.Add(*this, [this](Scene&, LoadMode) {
    if (currentDetailLevel_ != DetailLevel::Undefined) TellListeners();
  });
}

// Sets the level that OnToggleBatterySaver returns to. Without a stored choice it stays at Medium,
// and later calls of SetDetailLevel don't change it.
void GraphicsDetailManager::OnStarted() {
  if (Preferences::Has(KEY_GRAPHICS_QUALITY))
    maxDetailLevel_ = DeserializeDetailLevel(Preferences::GetInt(KEY_GRAPHICS_QUALITY));
}

}  // namespace game
