/*
 * Ties a switch to one graphics level: it goes on when that level is the current one, and
 * switching it on saves and applies the level. Until the current level is known, a routine waits
 * and changes of the switch are ignored.
 */
#include "game/widgets/controls/detail_toggle.h"

#include "engine/core/object.h"
#include "game/audio/ui_sounds.h"
#include "game/data/data_constants.h"
#include "game/foundation/device/player_pref_utils.h"

namespace game {

COMPONENT(DetailToggle);

void DetailToggle::OnEnabled() {
  if (!toggle) toggle = object().Find<Toggle>();
  // Subscribed once only, or each further enabling would add another call per change.
  if (!listening_ && toggle) toggle->changed.Add(*this, [this](bool isOn) { OnValueChanged(isOn); });
  listening_ = true;
  if (initialized_) {
    ShowCurrent();
  } else {
    task_Initialize();
  }
}

void DetailToggle::ShowCurrent() {
  // Set silently, so that showing the current level is not taken for a choice by the player.
  if (toggle && GraphicsDetailManager::CurrentDetailLevel() == detailLevel) toggle->SetSilently(true);
}

Routine DetailToggle::task_Initialize() {
  auto known = [] { return GraphicsDetailManager::CurrentDetailLevel() != DetailLevel::Undefined; };
  co_await Until(known);
  ShowCurrent();
  initialized_ = true;
}

void DetailToggle::OnValueChanged(bool isOn) {
  DetailLevel current = GraphicsDetailManager::CurrentDetailLevel();
  // Switching off does nothing, and a level that is already current is not saved or applied again.
  if (!initialized_ || !isOn || !IsActive() || current == DetailLevel::Undefined || current == detailLevel)
    return;
  UISounds::Play(AudioEnum::MenuClick);
  PlayerPrefUtils::SaveInt(KEY_GRAPHICS_QUALITY, GraphicsDetailManager::SerializeDetailLevel(detailLevel));
  GraphicsDetailManager::SetDetailLevel(detailLevel);
}

}  // namespace game
