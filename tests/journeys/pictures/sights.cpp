#include "tests/journeys/pictures/sights.h"

#include "game/backend/network_client.h"
#include "game/data/fuel.h"
#include "game/devtools/debug/logger_settings_view.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/localization_helper.h"
#include "game/race/feedback/feedback_root.h"
#include "game/telemetry/ads/ads_controller.h"
#include "game/ui/fullscreen_busy_indicator.h"
#include "game/ui/loading_screen.h"

namespace journeys {

using namespace game;

namespace {

Phone::Doing Pressing(std::vector<std::string> buttons) {
  return [buttons](Player& player) {
    for (const std::string& button : buttons) player.Press(button);
  };
}

Phone::Doing Reading(std::string link) {
  return [link](Player& player) {
    player.Press(link);
    player.Settle();
  };
}

void WatchAVideo(Player& player) {
  player.GoHome();
  AdsController::GetAdsWrapper()->ShowRewardedVideo(AnalyticsHit::AdPlacement::Debug, "FuelPrompt");
}

void OpenTheLogCategories(Player&) {
  Object& canvas = Object::Make("Debug");
  canvas.Add<Canvas>().sortingOrder = 500;
  Object& view = Object::Instantiate("debug/logger-settings", &canvas);
  view.Find<LoggerSettingsView>()->Init();
  view.SetActive(true);
}

void ToTheStart(Player& player) {
  player.Press("Next/Race");
  player.WaitUntil(Player::AtTheStart, "the start");
}

void IntoTheRace(Player& player) {
  ToTheStart(player);
  player.Ride(SimulatedRider::kGood, 8);
}

void Praise(Player& player) {
  IntoTheRace(player);
  FeedbackRoot::ShowLargeMessage(true, LocalizationHelper::Find("INGAME_MESSAGE_PERFECT"),
                                 LocalizationHelper::Find("INGAME_MESSAGE_LANDING"), 3);
  Time::scale = 0.3f;  // so that it still stands when the picture is taken
}

void Pause(Player& player) {
  IntoTheRace(player);
  player.Back();
}

void RaceOnAnEmptyTank(Player& player) {
  while (Fuel::ConsumeFuel()) continue;
  player.Press("Next/Race");
}

void LoseTheConnection(Player&) {
  NetworkClient::Instance()->ErrorHandler()->HandleNetworkError(
      10000, LocalizationHelper::Find("NETWORK_ERROR_NO_INTERNET"), RequestEntry());
}

Phone::Doing Showing(std::function<TutorialStep()> step) {
  return [step](Player& player) {
    TutorialRoot::Instance()->ExecuteSequence({step()});
    player.Wait(3);
  };
}

TutorialStep Line(TooltipSide side, std::string_view speaker) {
  return TutorialStep::CreateCharacterDialog(side, NPCCharacter::FindCharacter(speaker),
                                             LocalizationHelper::Find("BIKE_REPUTATION_DESCRIPTION"));
}

// As long as one line may be.
TutorialStep Speech() {
  TutorialStep step = Line(TooltipSide::Left, "MENTOR_ODRIM");
  std::string sentence = step.textContent + " ";
  while (step.textContent.size() + sentence.size() < TutorialStep::MAX_CHARS_PER_DIALOG)
    step.textContent = sentence + step.textContent;
  return step;
}

TutorialStep Question() {
  TutorialStep step = Line(TooltipSide::Right, NPCCharacter::KEY_CHARACTER_THE_DOG);
  step.buttonLayout = MentorDialog::ButtonLayout::YesNo;
  step.title = LocalizationHelper::Find("NEXT_REWARD");
  step.questionText = LocalizationHelper::Find("TUTORIAL_OVERLAY_NAME");
  step.giveRewards = true;
  return step;
}

TutorialStep Highlight(std::string button, TooltipSide side) {
  auto tip = TutorialStep::ButtonTip::Create(LocalizationHelper::Find("BIKE_REPUTATION_DESCRIPTION"));
  return TutorialStep::CreateButtonHighlight(std::move(button), tip, side);
}

}  // namespace

std::vector<Sight> AllSights() {
  return {
      {"first-start", Pressing({}), Phone::Owner::New},
      {"consent-query", Pressing({"Terms/Advanced"}), Phone::Owner::New},
      {"consent-preferences",
       Pressing({"Terms/Advanced", "Query/Choose", "sdk_consent_functionality", "Switch"}),
       Phone::Owner::New},
      {"consent-services", Pressing({"Terms/Advanced", "Query/Choose", "SeeServices"}), Phone::Owner::New},
      {"consent-service", Pressing({"Terms/Advanced", "Query/Choose", "SeeServices", "SERVICE_ENGAGEMENT"}),
       Phone::Owner::New},
      {"consent-terms", Reading("Terms/TermsOfService"), Phone::Owner::New},
      {"consent-privacy", Reading("Terms/PrivacyPolicy"), Phone::Owner::New},
      {"log-categories", OpenTheLogCategories},
      {"video", WatchAVideo, Phone::Owner::New},
      {"menu", Pressing({})},
      {"leave", [](Player& player) { player.Back(); }},
      {"dialogue", Showing([] { return Line(TooltipSide::Left, "MENTOR_KELUNE"); })},
      {"dialogue-long", Showing(Speech)},
      {"dialogue-question", Showing(Question)},
      {"dialogue-small", Showing([] { return Line(TooltipSide::BottomLeft, "OPPONENT_DALEN"); })},
      {"highlight", Showing([] { return Highlight("MENU_RACE", TooltipSide::Right); })},
      {"highlight-below", Showing([] { return Highlight("MENU_REP_TRACK", TooltipSide::BottomLeft); })},
      {"reputation", Pressing({"Main/Reputation"})},
      {"workshop", Pressing({"Next/Garage"})},
      {"gear", Pressing({"Next/Rider"})},
      {"settings", Pressing({"Bar/Settings"})},
      {"help", Pressing({"Bar/Settings", "Scroll/Help"})},
      {"languages", Pressing({"Bar/Settings", "Scroll/Language"})},
      {"fuel", RaceOnAnEmptyTank},
      {"start", ToTheStart},
      {"race", IntoTheRace},
      {"praise", Praise},
      {"pause", Pause},
      {"results", [](Player& player) { player.Race(); }},
      {"loading", [](Player&) { LoadingScreen::Instance()->Show(LoadingSource::LoadTrack, false); }},
      {"busy", [](Player&) { FullscreenBusyIndicator::Enabled(true); }},
      {"error", LoseTheConnection},
  };
}

}  // namespace journeys
