/*
 * Fills and shows one standing error dialog, which is switched on and off in place instead of
 * being made anew. The static calls reach it through the shared instance: SetContent writes the
 * texts and chooses what the main button does, then Show makes it visible. ShowLoginRefused does
 * both and adds the second button with its callback.
 */
#include "game/ui/popups/network_error_popup.h"

#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/device/app_store_links.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(NetworkErrorPopup);

void NetworkErrorPopup::OnCreated() {
  Only::OnCreated();
  SetVisible(false);
}

void NetworkErrorPopup::SetVisible(bool visible) {
  visible_ = visible;
  // The back key is held exactly as long as the dialog shows, so both must change together.
  backKeyLock_.Hold(visible);
  if (Canvas* canvas = object().Find<Canvas>()) canvas->SetEnabled(visible);
  if (content) content->SetActive(visible);
}

void NetworkErrorPopup::SetContent(const std::string& title, const std::string& details,
                                   bool redirectToAppStore) {
  if (!instance_) return Log::Error("NetworkErrorPopup", "Nothing can show: " + title + " " + details);
  if (instance_->titleText) instance_->titleText->text = title;
  if (instance_->detailsText) instance_->detailsText->text = details;
  if (instance_->buttonCaption)
    instance_->buttonCaption->text = redirectToAppStore
                                         ? LocalizationHelper::Find("NETWORK_ERROR_OPEN_GOOGLE")
                                         : LocalizationHelper::Find("NETWORK_ERROR_RELOAD_APP");
  instance_->redirectToAppStore_ = redirectToAppStore;
  // Takes away the second button of an earlier refused login, which is why ShowLoginRefused
  // switches it on only after this call.
  if (instance_->startAnewButton) instance_->startAnewButton->SetActive(false);
}

void NetworkErrorPopup::Show() {
  if (instance_) instance_->SetVisible(true);
}

void NetworkErrorPopup::Hide() {
  if (Visible()) instance_->SetVisible(false);
}

void NetworkErrorPopup::ShowLoginRefused(std::function<void()> giveUpLogin) {
  SetContent(LocalizationHelper::Find("LOGIN_REFUSED_HEADER"), LocalizationHelper::Find("LOGIN_REFUSED_TEXT"),
             false);
  if (!instance_) return;
  instance_->giveUpLogin_ = std::move(giveUpLogin);
  if (instance_->startAnewButton) instance_->startAnewButton->SetActive(true);
  Show();
}

void NetworkErrorPopup::OnClick_StartAnew() {
  if (giveUpLogin_) giveUpLogin_();
  OnReloadGameButtonClicked();
}

void NetworkErrorPopup::OnReloadGameButtonClicked() {
  // The dialog stays up here, so a player who comes back from the store still faces it.
  if (redirectToAppStore_) return AppStoreLinks::OpenAppStore();
  Hide();
  Upstairs<BootCalls>().ReloadGame(true);
}

}  // namespace game
