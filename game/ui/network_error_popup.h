#pragma once

#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/foundation/back_key.h"

namespace game {

// When the connection or the account fails for good: one button, which starts the game anew or opens the
// store. Lies above everything and leaves only by that button.
class NetworkErrorPopup : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(NetworkErrorPopup, content, titleText, detailsText, buttonCaption)
  ACTIONS(OnReloadGameButtonClicked)
  engine::Ref<engine::Object> content;
  engine::Ref<engine::Text> titleText, detailsText, buttonCaption;

  static void SetContent(const std::string& title, const std::string& details, bool redirectToAppStore);
  static void Show();
  static bool Visible() { return instance_ && instance_->visible_; }
  void OnReloadGameButtonClicked();

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void SetVisible(bool visible);
  static inline NetworkErrorPopup* instance_ = nullptr;
  BackKeyLock backKeyLock_;
  bool visible_ = false, redirectToAppStore_ = false;
};

}  // namespace game
