/*
 * Fills the list of a group's services and the details of one of them. A click in the list goes
 * through ConsentManagement, which opens the details with its own localizer.
 */
#include "game/social/settings/consent/sdk_popups.h"

#include "engine/ui/ui.h"
#include "game/foundation/scenes/add_row.h"
#include "game/social/settings/consent/consent_management.h"
#include "platform/browser.h"

namespace game {

COMPONENT(SdkListPopup);
COMPONENT(SdkInfoPopup);

void SdkListPopup::Initialize(const ContentDefinition& group, const ConsentLocalizer& localize) {
  titleText->text = localize(group.title);
  Object& list = scrollRect->content->object();
  // One list serves all groups, so the rows of the previous one have to go.
  list.DestroyChildren();
  for (const SDKInfo& sdk : group.sdkInfos) {
    Object& button = AddCopy(*buttonPrototype, list);
    button.name = sdk.name;
    button.FindInChildren<Text>(true)->text = localize(sdk.name);
    // Captures the service by value, since the click comes long after the loop variable is gone.
    button.Find<Button>()->clicked.Add(*this, [sdk] { ConsentManagement::Instance().ShowInfoPopup(sdk); });
  }
  object().SetActive(true);
  // The layout has to take in the new rows before the scroll position is set, as that depends on
  // their height.
  Ui::Layout(object());
  scrollRect->SetVerticalPosition(1);
}

void SdkInfoPopup::Initialize(const SDKInfo& sdk, const ConsentLocalizer& localize) {
  titleText->text = localize(sdk.name);
  descriptionText->text = localize(sdk.description);
  linkText->text = url_ = localize(sdk.url);
  object().SetActive(true);
}

void SdkInfoPopup::OpenLink() {
  // A service without an address leaves the click without effect.
  if (!url_.empty()) platform::Browser::Open(url_);
}

}  // namespace game
