#pragma once

#include "engine/ui/pager.h"
#include "engine/ui/text.h"
#include "game/events/timed/page/event_registration_view.h"
#include "game/services/event_service.h"
#include "game/ui/page.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// Invites to an event: pages on what it is about, and a last one with its rules
// and the button that joins. The menu and the map have one each, for the event
// of theirs.
class EventInfoPopup : public Page {
 public:
  struct Prototypes {
    FIELDS(Prototypes, page, instructionItem, arrow, registrationView, regionSelectionView)
    Ref<Object> page, instructionItem, arrow, registrationView, regionSelectionView;
  };
  FIELDS_OF(EventInfoPopup, Page, eventContext, logo, rider, competitionHeader, pageHeader, background, pager,
            controls, continueButton, prototypes)
  ACTIONS_OF(Page, OnClick_Continue)
  EventService::EventContext eventContext = EventService::EventContext::Primary;
  Ref<WebImage> logo, rider;
  Ref<Text> competitionHeader, pageHeader;
  Ref<Graphic> background;  // takes the colour of the event
  Ref<Pager> pager;
  Ref<Object> controls;        // dots and arrows
  Ref<Object> continueButton;  // in place of them, where there is but one way on
  Prototypes prototypes;

  bool AutoNavigateToJoin = false;  // it opens on its last page, this once

  static bool HasJoined(const EventData& event);

  void Show() override;
  void ShowCanActivationInstructions();  // how to enter a code, and then the
                                         // page for it
  void OnClick_Close() override;
  void OnClick_Continue();

  void JoinEvent(int selectedRegion = -1);  // asks for the region first, where there are any
  void OpenZAR();

 private:
  bool TakeEvent();
  void FillTopBar();
  engine::Object& AddPage(const Ref<Object>& prototype, std::string header);
  void AddInstructions(const EventUIDefinitionData::InfoPageUIData& page);
  void ClearPages();
  void ChooseRegion();
  std::string_view IdAfterLogin() const;
  void LetPagesTurn(bool turn);
  void ShowHeader(int page);
  engine::Routine task_JoinEvent(int selectedRegion);

  EventData event_;
  std::vector<std::string> pageHeaders_;
  bool showsCodeInfo_ = false, listens_ = false;
};

}  // namespace game
