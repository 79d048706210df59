#pragma once

#include "engine/ui/selectable.h"

namespace game {

// The panel over the settings page with everything about the player's data.
class PrivacySettings : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(PrivacySettings)
  ACTIONS(Hide, OnClick_PrivacyPolicy, OnClick_RequestData, OnClick_DeleteData, OnClick_ConsentManagement)

  void Show() { SetVisibility(true); }
  void Hide() { SetVisibility(false); }
  bool Visible() const;

  void OnClick_PrivacyPolicy();
  void OnClick_RequestData();  // a copy of it
  void OnClick_DeleteData();
  void OnClick_ConsentManagement();

 private:
  void SetVisibility(bool visible);
};

}  // namespace game
