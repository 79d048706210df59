/*
 * Carries out the calls of UiCalls by passing each on to the screen, popup or bank that does the
 * work. Nothing is stored here; whatever state there is lives in those classes. Where a target is
 * looked up first, a missing one turns the call into a no-op or a false answer, so callers need
 * not check whether that part of the interface exists.
 */
#include "game/ui/ui_answers.h"

#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/popups/network_error_popup.h"
#include "game/ui/popups/popup_host.h"
#include "game/ui/ui_bank.h"

namespace game {

void UiAnswers::ShowLoadingScreen(LoadingSource source, bool fadeIn) {
  if (LoadingScreen* screen = LoadingScreen::Instance()) screen->Show(source, fadeIn);
}

void UiAnswers::HideLoadingScreen() {
  if (LoadingScreen* screen = LoadingScreen::Instance()) screen->Hide();
}

bool UiAnswers::LoadingScreenBlocksInput() {
  return LoadingScreen::Instance() && LoadingScreen::Instance()->BlockInput();
}

void UiAnswers::SetBusy(bool busy) { FullscreenBusyIndicator::Enabled(busy); }

void UiAnswers::ShowNetworkError(const std::string& title, const std::string& details,
                                 bool redirectToAppStore) {
  // Filled before it is shown, so that it does not open with the words of an earlier error.
  NetworkErrorPopup::SetContent(title, details, redirectToAppStore);
  NetworkErrorPopup::Show();
}

void UiAnswers::ShowLoginRefused(std::function<void()> giveUpLogin) {
  NetworkErrorPopup::ShowLoginRefused(std::move(giveUpLogin));
}

void UiAnswers::ShowConnectionLost(bool lost) {
  lost ? LoadingScreen::ConnectionLost() : LoadingScreen::ConnectionEstablished();
}

bool UiAnswers::ShowOkMessage(const std::string& title, const std::string& message, const std::string& ok,
                              std::function<void()> onOk) {
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  // False tells the caller that the popup was not found; onOk is then dropped without being
  // called.
  if (!box) return false;
  box->SetContent(title, message, ok, "", MessageBoxPopup::Buttons::Ok, std::move(onOk));
  box->Show();
  return true;
}

bool UiAnswers::PopupTakesBackKey() {
  return PopupHost::Instance() && PopupHost::Instance()->HandleBackKey();
}

Color UiAnswers::FindColor(std::string_view id) { return UIBank::FindColor(id); }

std::string UiAnswers::FindSprite(std::string_view id) { return UIBank::FindSprite(id); }

}  // namespace game
