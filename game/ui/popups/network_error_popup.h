#pragma once

#include <functional>

#include "engine/core/only.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/foundation/device/back_key.h"

namespace game {

// When the connection or the account fails for good: one button, which starts the game anew or opens the
// store. Lies above everything and leaves only by that button; after a refused login there is a second one,
// for a new rider.
class NetworkErrorPopup : public Only<NetworkErrorPopup>, public engine::ActionTarget {
 public:
  FIELDS(NetworkErrorPopup, content, startAnewButton, titleText, detailsText, buttonCaption)
  ACTIONS(OnReloadGameButtonClicked, OnClick_StartAnew)
  Ref<Object> content, startAnewButton;
  Ref<Text> titleText, detailsText, buttonCaption;

  static void SetContent(const std::string& title, const std::string& details, bool redirectToAppStore);
  static void Show();
  static void Hide();  // the game loads anew, for whatever reason
  static void ShowLoginRefused(std::function<void()> giveUpLogin);
  static bool Visible() { return instance_ && instance_->visible_; }
  void OnReloadGameButtonClicked();
  void OnClick_StartAnew();

  void OnCreated() override;

 private:
  void SetVisible(bool visible);
  BackKeyLock backKeyLock_;
  std::function<void()> giveUpLogin_;
  bool visible_ = false, redirectToAppStore_ = false;
};

}  // namespace game
