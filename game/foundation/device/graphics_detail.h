#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/listeners.h"
#include "game/foundation/device/max_shader_lod.h"

namespace game {

enum class DetailLevel { Undefined, Low, MediumLow, Medium, MediumHigh, High };
ENUM_NAMES(DetailLevel, Undefined, Low, MediumLow, Medium, MediumHigh, High)

// What a detail level means for the picture.
struct DetailSettings {
  FIELDS(DetailSettings, detailLevel, shaderLodLevel, qualityLevel_Base, qualityLevel_LowResTextures,
         qualityLevel_CloseupShadows)
  DetailLevel detailLevel = DetailLevel::Undefined;
  ShaderLODLevel shaderLodLevel = ShaderLODLevel::Full;
  int qualityLevel_Base = 0;
  int qualityLevel_LowResTextures = 0;
  int qualityLevel_CloseupShadows = 0;

  void Apply() const;
  void SetCloseupShadows(bool useCloseupShadows) const;
};

class IDetailChangeListener {
 public:
  virtual ~IDetailChangeListener() = default;
  virtual void OnGraphicsDetailChanged(DetailLevel level) = 0;
};

// Five levels of graphic detail. The player's choice is kept; without one the table of devices decides.
class GraphicsDetailManager : public engine::Component {
 public:
  using DetailLevel = game::DetailLevel;
  using DetailSettings = game::DetailSettings;
  FIELDS(GraphicsDetailManager, details)
  std::vector<DetailSettings> details;

  static DetailLevel GetDefaultDetailLevel() { return DetailLevel::Medium; }
  static DetailLevel CurrentDetailLevel();
  static void SetDetailLevel(DetailLevel level);
  // Once in a boot, with the level that the table of devices names; "" when this device isn't in it.
  static void SetDefaultDetailLevelFromDatabase(std::string_view tableLevel);
  static DetailLevel Parse(std::string_view name);     // Medium when the name is none
  static void OnToggleBatterySaver();                  // only tests call it
  static void SetCloseupShadows(bool closeupShadows);  // only at High
  static void AddChangeListener(IDetailChangeListener* listener) { listeners_.Add(listener); }
  static void RemoveChangeListener(IDetailChangeListener* listener) { listeners_.Remove(listener); }
  static void ClearGraphicDetailFromPreferences();  // the table of devices decides again; only tests call it
  static int SerializeDetailLevel(DetailLevel level);
  static DetailLevel DeserializeDetailLevel(int stored);

  // What the device says of itself.
  static inline std::string graphicsDeviceName, deviceModel = "Linux";

  void OnCreated() override;
  void OnStarted() override;

 private:
  void TellListeners() const;
  const DetailSettings* FindDetailSettings(DetailLevel level) const;
  static inline Ref<GraphicsDetailManager> instance_;
  static inline Listeners<IDetailChangeListener> listeners_;
  DetailLevel currentDetailLevel_ = DetailLevel::Undefined;
  DetailLevel maxDetailLevel_ = DetailLevel::Medium;
};

}  // namespace game
