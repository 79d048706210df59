/*
 * Joins the groups of sights into the one list that AllSights returns, and supplies the first
 * group itself: consent, the main menu, dialogue, highlights, leagues, covers and errors. Many of
 * these are reached by pressing buttons alone. Others call the game directly, for states that are
 * hard to reach by hand, such as a lost connection. Tutorial steps are put together by small
 * functions and carried out by Showing.
 */
#include "tests/journeys/pictures/sights.h"

#include "game/backend/requests/network_client.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/main/rank_up_view.h"
#include "game/telemetry/ads/ads_controller.h"
#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "game/ui/covers/loading_screen.h"
#include "tests/journeys/pictures/ways.h"

namespace journeys {

using namespace game;

namespace {

void WatchAVideo(Player& player) {
  player.GoHome();
  // Asks the ads wrapper directly, so no offer has to appear in the menu first.
  AdsController::GetAdsWrapper()->ShowRewardedVideo(AnalyticsHit::AdPlacement::Debug, "FuelPrompt");
}

// No request is made and no connection cut. The handler gets the code, the text and a default
// RequestEntry, so the message comes up whatever the network is doing.
void LoseTheConnection(Player&) {
  NetworkClient::Instance()->ErrorHandler()->HandleNetworkError(
      10000, LocalizationHelper::Find("NETWORK_ERROR_NO_INTERNET"), RequestEntry());
}

void FindTheDiskFull(Player&) {
  NetworkClient::Instance()->ErrorHandler()->HandleNetworkError(507, "", RequestEntry());
}

// The callback is empty because nothing has to follow the celebration. The wait lets its animation
// run before the picture.
Phone::Doing Celebrating(std::string league) {
  return [league](Player& player) {
    RankUpView::Show(league, [] {});
    player.Wait(3.5f);
  };
}

// The way through the leagues; a new one is celebrated first.
void LookAtTheLeagues(Player& player) {
  player.Press("Main/Reputation");
  player.Wait(1);
  // The second before this gives a celebration time to come up, or the check would find nothing
  // too early. If several follow one another, each turn closes one and waits half a second before
  // looking again. Without any, the loop is skipped.
  for (; Player::Exists("RankUp/Content"); player.Wait(0.5f)) player.Back();
  player.Settle();
}

void LookAtABikeToCollect(Player& player) {
  ReputationTrack& track = Player::Record().reputationTrack;
  track.playerReputation = 800;
  // std::exchange puts {790} into `unclaimed` and returns what was there, which becomes `claimed`.
  // If 100 and 200 were waiting, they now count as collected and 790 alone waits. It lies below
  // the reputation of 800, so it has been reached.
  track.claimed = std::exchange(track.unclaimed, {790});
  LookAtTheLeagues(player);
}

// Takes a function that makes the step, not the step itself. Texts and characters are thus looked
// up when the way is walked, with the game running, and not while the list is being built.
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
  // The sentence ends in a space and is put in front, so the repeats stay apart and the text
  // doesn't end in one. With 60 characters and a limit of 200, the text grows to 121 and 182;
  // another 61 would make 243, so it stops there.
  std::string sentence = step.textContent + " ";
  while (step.textContent.size() + sentence.size() < TutorialStep::MAX_CHARS_PER_DIALOG)
    step.textContent = sentence + step.textContent;
  return step;
}

// Fills in the title, the question, the rewards and both answers on top of a plain line, so that
// one picture shows the dialogue with all of these parts.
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

// The consent sights belong to a new owner, since they begin at the first start. Where no owner is
// given, the seasoned one applies.
std::vector<Sight> MenuSights() {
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
      {"video", WatchAVideo, Phone::Owner::Beginner},
      {"menu", Pressing({})},
      {"menu-beginner", Pressing({}), Phone::Owner::Beginner},
      {"menu-video", [](Player& player) { player.AllowVideos(); }},
      {"menu-tooltip", Pressing({"TechPoints/Safe/Strip/Ridgeline"})},
      {"leave", [](Player& player) { player.Back(); }},
      {"dialogue", Showing([] { return Line(TooltipSide::Left, "MENTOR_KELUNE"); })},
      {"dialogue-long", Showing(Speech)},
      {"dialogue-question", Showing(Question)},
      {"dialogue-small", Showing([] { return Line(TooltipSide::BottomLeft, "OPPONENT_DALEN"); })},
      {"highlight", Showing([] { return Highlight("MENU_RACE_EVENT", TooltipSide::Right); })},
      {"highlight-below", Showing([] { return Highlight("MENU_REP_TRACK", TooltipSide::BottomLeft); })},
      {"rank-up", Celebrating("GOLD_3")},
      {"rank-up-highest", Celebrating("KELVORA_5")},
      {"rank-up-none", Celebrating("UNRANKED")},
      {"reputation", LookAtTheLeagues},
      {"reputation-bike", LookAtABikeToCollect},
      {"loading", [](Player&) { LoadingScreen::Instance()->Show(LoadingSource::LoadTrack, false); }},
      {"busy", [](Player&) { FullscreenBusyIndicator::Enabled(true); }},
      {"error", LoseTheConnection},
      {"error-disk", FindTheDiskFull},
  };
}

}  // namespace

// The groups are functions of one type, called in this order, which is also the order of the
// sights. Their entries are moved out of the temporary lists. A new group has to be named here to
// be seen.
std::vector<Sight> AllSights() {
  std::vector<Sight> all;
  for (auto group : {MenuSights, EventSights, SeasonSights, GarageSights, SocialSights, RaceSights,
                     TeamSights, ChatSights, DeveloperSights, TutorialSights, FeatureSights})
    std::ranges::move(group(), std::back_inserter(all));
  return all;
}

}  // namespace journeys
