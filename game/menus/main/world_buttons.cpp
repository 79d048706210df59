/*
 * Handles presses of the buttons in the menu's scene. The race and challenges buttons share the
 * static sceneLoadRequested: they test it first, and the base OnClick raises it before the effect
 * and the manager's call. It falls again when such a button starts in a new scene. The event
 * button stays outside this and depends on an event id that Init gives it.
 */
#include "game/menus/main/world_buttons.h"

#include "game/audio/ui_sounds.h"
#include "game/dialogue/tutorial_button.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/garage/shop/fuel_prompt_controller.h"
#include "game/menus/main/main_menu_manager.h"
#include "game/services/event_service.h"
#include "game/ui/calls/event_calls.h"

namespace game {

COMPONENT(WS_MenuButton);
COMPONENT(MenuRaceButton);
COMPONENT(MenuChallengesButton);
COMPONENT(MenuEventButton);

// Doesn't test the flag itself; an override has to do so before it calls this.
void WS_MenuButton::OnClick() {
  sceneLoadRequested = true;
  DoEffect();
  if (!onClick.empty()) CallFrom(object(), onClick);
}

void MenuRaceButton::OnClick() {
  if (sceneLoadRequested) return;
  auto race = [button = Ref<MenuRaceButton>(this)] {
    // Tested again, since another button may have been pressed, or this one destroyed, before the
    // prompt calls back.
    if (button && !sceneLoadRequested) button->Race();
  };
  FuelPromptController::ShowMainMenuRaceButtonPrompt(race);
}

void MenuRaceButton::Race() {
  WS_MenuButton::OnClick();
  if (MainMenuManager::Instance()) MainMenuManager::Instance()->OnClick_RaceButton();
  UISounds::Play(AudioEnum::StartRace);
}

void MenuChallengesButton::OnCreated() {
  if (!SceneManagementWrapper::GetSceneByName("MapScene").exists) object().SetActive(false);
}

void MenuChallengesButton::OnClick() {
  if (sceneLoadRequested) return;
  WS_MenuButton::OnClick();
  if (MainMenuManager::Instance()) MainMenuManager::Instance()->OnClick_ChallengesButton();
  UISounds::Play(AudioEnum::ChallengesRaceButton);
}

void MenuEventButton::OnCreated() {
  // An id is there already if Init came first, and then the button stays.
  if (eventId_.empty()) object().SetActive(false);
}

void MenuEventButton::Init(const EventData* eventData) {
  if (!eventData) return;
  // Set before the object is activated, so that an OnCreated which runs only then doesn't hide it
  // again.
  eventId_ = eventData->id;
  object().SetActive(true);
  // Lessons know the race button beside an event by another name.
  if (TutorialButton* race = TutorialButton::FindButton("MENU_RACE"))
    race->LateInit("MENU_RACE_EVENT", false);
  if (!eventData->uiDefinition) return;
  textObject3D->SetText(eventData->uiDefinition->LocalizedName());
  Color color = eventData->uiDefinition->EventIconColor();
  if (color.a == 0) return;  // the bank doesn't know it
  meshButton->DefaultColor = color;
  Material& material = object().FindInChildren<Renderer>()->OwnMaterial();
  material.Set(ColorPropertyOf(material), color);
}

void MenuEventButton::OnClick() {
  // Looked up anew by id at each press, because the event may have ended since Init.
  const EventData* eventData = EventService::FindEventById(eventId_);
  if (!eventData || !EventService::HasEvent()) return;
  Upstairs<EventCalls>().OnEventButton(*eventData);
  UISounds::Play(AudioEnum::PopupOpen);
}

}  // namespace game
