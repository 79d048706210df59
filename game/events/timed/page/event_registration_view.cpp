/*
 * Decides what the last page of an invitation shows from two questions: whether the event needs a
 * login that is missing, and whether the player has joined. SetContent turns the answers into
 * state_, and header, rules, links and buttons follow from it. OnClick_Button acts on that same
 * state, so a click does nothing until SetContent has run.
 */
#include "game/events/timed/page/event_registration_view.h"

#include "game/backend/logins/zar_service.h"
#include "game/data/goals/event_rules.h"
#include "game/events/timed/page/event_info_popup.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/ui_bank.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(EventRegistrationView);

namespace {

std::string WithLinks(const std::string& key) {
  if (key.empty()) return "";
  Color color = UIBank::FindColor("COLOR_HTML_LINK");
  return TextUtil::LinkUnderline(TextUtil::ColorAccentTags(LocalizationHelper::Find(key), color));
}

}  // namespace

void EventRegistrationView::SetContent(const EventData& event, EventInfoPopup& popup) {
  popup_ = &popup;
  const Terms terms = event.terms.value_or(Terms());
  const bool loggedIn = ZARService::LoggedIn();
  const bool joined = EventInfoPopup::HasJoined(event);
  // The missing login comes first: with requireZar and nobody logged in, the state is ZAR even if
  // joined is true.
  state_ = event.requireZar && !loggedIn ? State::ZAR : joined ? State::Joined : State::Join;

  std::string header = event.requireZar && state_ == State::Join ? "ZAR_HEADER_SIGNED_IN" : "";
  if (state_ == State::ZAR) header = "ZAR_HEADER_SIGN_IN_TO_CONTINUE";
  WriteOrHide(headerText, header.empty() ? "" : LocalizationHelper::Find(header));
  const EventUIDefinitionData::CommonUIData& look = LookOf(event).common;
  WriteOrHide(competitionInfoUrlText, state_ == State::Joined ? WithLinks(look.competitionInfoUrl) : "");
  joinButton->object().SetActive(state_ == State::Join);
  // Set before the consent block is initialised below, whose callback can switch the button off
  // again.
  joinButton->interactable = true;
  loginButton->object().SetActive(state_ == State::ZAR);

  // Join can be reached without a login when the event has no requireZar, so the login is tested
  // here too.
  const bool asksForConsent = state_ == State::Join && event.HasZarDynamicConsent() && loggedIn;
  ShowWebImage(picture, look.splashImageUrl);
  constexpr int kFirst = 0, kLast = 1 << 30;
  picture->object().SetSiblingIndex(asksForConsent ? kLast : kFirst);  // a form comes before it
  rulesBlockDynamic->object().SetActive(asksForConsent);
  // The consent block takes the place of this text. Without it, Join gets the full terms, and ZAR
  // and Joined get the short ones.
  WriteOrHide(rulesText, asksForConsent ? ""
                                        : WithLinks(state_ == State::Join ? terms.termsOfService
                                                                          : terms.termsOfServiceShort));
  if (asksForConsent)
    rulesBlockDynamic->Initialize(&terms, [this](bool allowed) { ToggleJoinButtonInteractable(allowed); });
}

void EventRegistrationView::OnClick_Button() {
  if (!popup_) return;
  if (state_ == State::Join) popup_->JoinEvent();
  if (state_ == State::ZAR) popup_->OpenZAR();
}

}  // namespace game
