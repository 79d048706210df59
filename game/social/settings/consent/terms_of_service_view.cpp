/*
 * Shows the terms with clickable links and waits for the player to accept. Show creates the view
 * if needed, keeps the callback and builds the text; accepting settles the consent question if
 * it's still open, then hides the view and runs the callback. The advanced settings open over it
 * and report nothing back: their result is seen through Consents::ConsentAsked.
 */
#include "game/social/settings/consent/terms_of_service_view.h"

#include "engine/ui/tap_guard.h"
#include "game/backend/player_data_service.h"
#include "game/backend/web/web_view_service.h"
#include "game/data/player/region_data.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/social/settings/consent/consent_management_helper.h"
#include "game/telemetry/consents.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TermsOfServiceView);

namespace {

// Used when the region is unknown or gives no minimum age above zero.
constexpr int kUsualAgeLimit = 16;

// Its id is the key of the address.
std::string Link(const char* addressKey, const char* textKey) {
  // The tag carries the key and not the address, for example <link="LINK_TERMS">; OpenPage looks
  // the address up on the click.
  std::string words =
      TextUtil::ColorizeText(LocalizationHelper::Find(textKey), UIBank::FindColor("COLOR_HTML_LINK"));
  return "<link=\"" + std::string(addressKey) + "\">" + words + "</link>";
}

void OpenPage(std::string_view addressKey) {
  WebViewService::OpenWebView(LocalizationHelper::Find(addressKey));
}

}  // namespace

void TermsOfServiceView::OnCreated() {
  instance_ = this;
  ToggleVisibility(false);
}

void TermsOfServiceView::Show(std::function<void()> onAcceptedCallback) {
  // OnCreated of the new object sets instance_, which the next line needs.
  if (!instance_) Object::Instantiate("consent/terms");
  instance_->Show_Impl(std::move(onAcceptedCallback));
}

void TermsOfServiceView::Show_Impl(std::function<void()> onAcceptedCallback) {
  onAccepted_ = std::move(onAcceptedCallback);
  SetPrivacyContent();
  ToggleVisibility(true);
}

int TermsOfServiceView::AgeLimit() {
  const RegionData* region = PlayerDataService::RegionData();
  return region && region->minimumAge > 0 ? region->minimumAge : kUsualAgeLimit;
}

void TermsOfServiceView::SetPrivacyContent() {
  // The order is fixed by the localized text: age, terms, privacy policy.
  consentText->text = LocalizationHelper::Format(
      "TOS_AGE_CONSENT", {std::to_string(AgeLimit()), Link("LINK_TERMS", "TERMS_OF_SERVICE"),
                          Link("LINK_PRIVACY", "AGEGATE_KELVORA_PRIVACY_POLICY")});
}

// Checked each frame because the player may answer in the advanced settings while this view is up,
// and no callback tells of it.
void TermsOfServiceView::OnFrame() { allowsAllNote->SetActive(!Consents::ConsentAsked()); }

void TermsOfServiceView::OnPointerClick(PointerEvent& event) {
  // An empty result means that the click hit no link.
  if (std::string link = consentText->LinkAt(event.position); !link.empty()) OpenPage(link);
}

void TermsOfServiceView::OnClick_Accept() {
  // An answer given in the advanced settings stands; accepting all here would overwrite it.
  if (!Consents::ConsentAsked()) ConsentManagementHelper::AcceptAll();
  // Taken out before it runs, so a second click finds nothing and returns. A callback that shows
  // the view again can also set a new one without losing it.
  auto accepted = std::exchange(onAccepted_, nullptr);
  if (!accepted) return;
  ToggleVisibility(false);
  TapGuard::Raise();
  accepted();
}

void TermsOfServiceView::OnClick_PrivacyPolicy() { OpenPage("LINK_PRIVACY"); }
void TermsOfServiceView::OnClick_TermsOfService() { OpenPage("LINK_TERMS"); }

void TermsOfServiceView::OnClick_AdvancedSettings() {
  ConsentManagementHelper::ShowConsentManagement(ConsentManagement::EntryPoint::PrivacyQuery, nullptr,
                                                 nullptr);
}

}  // namespace game
