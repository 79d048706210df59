#include "tests/journeys/pictures/sights.h"

#include "engine/input/screen.h"
#include "engine/ui/scroll_rect.h"
#include "game/backend/facebook_service.h"
#include "game/backend/network_client.h"
#include "game/data/bike_skins.h"
#include "game/data/fuel.h"
#include "game/data/lootbox_rewards_handler.h"
#include "game/dialogue/tutorial_root.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/event_message_box.h"
#include "game/events/timed/event_points_purchase.h"
#include "game/events/timed/event_promo_view.h"
#include "game/foundation/developer_mode.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/scene_loader.h"
#include "game/foundation/ui_observables.h"
#include "game/garage/bikes/get_bike_popup.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/garage/lootboxes/unlock_page.h"
#include "game/garage/tracks/loyalty_track_controller.h"
#include "game/garage/wardrobe/gear_page.h"
#include "game/live/live_race_popups.h"
#include "game/live/photon_manager.h"
#include "game/live/pvp_manager.h"
#include "game/menus/main/rank_up_view.h"
#include "game/menus/map/story_missions_list.h"
#include "game/menus/mentors/mentor_info_page.h"
#include "game/menus/results/progress_item_controller.h"
#include "game/race/feedback/feedback_root.h"
#include "game/race/ghosts/ghost_player.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/player_session.h"
#include "game/services/achievements_service.h"
#include "game/services/challenge_service.h"
#include "game/services/custom_events_service.h"
#include "game/services/purchases_service.h"
#include "game/services/season_service.h"
#include "game/social/profile/player_card_page.h"
#include "game/social/settings/accounts/gdpr_service.h"
#include "game/social/settings/accounts/switch_account.h"
#include "game/social/settings/email_input_popup.h"
#include "game/tabs/main_tabs.h"
#include "game/telemetry/ads/ads_controller.h"
#include "game/telemetry/consents.h"
#include "game/ui/event_calls.h"
#include "game/ui/fullscreen_busy_indicator.h"
#include "game/ui/garage_calls.h"
#include "game/ui/loading_screen.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popup_host.h"
#include "tests/journeys/pictures/chat_sights.h"
#include "tests/journeys/pictures/developer_sights.h"
#include "tests/journeys/pictures/team_sights.h"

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

// Somebody who has won his second and third bike.
Phone::Doing HalfwayUp(const char* tree, const char* card) {
  return [tree, card](Player& player) {
    PlayerData& record = Player::Record();
    for (const BikeData* bike : record.AvailableBikes())
      if (bike->tier > 1 || bike->TechTree()->id != "KTM_1") record.bikes.Erase(bike->id);
    for (auto& [id, track] : record.techTrees) track = {.techPoints = 310};
    record.bikeUpgrades["BIKE_TIER_1_KTM_85SX"] = {3, 2, 1, 2, 2};
    player.Press("GARAGE");
    player.Press(tree);
    player.Press(std::string("Tree/") + card);
  };
}

// Somebody who has met most mentors, and opens the page of one.
Phone::Doing Learning(const std::string& mentor, int level) {
  return [mentor, level](Player& player) {
    player.GoHome();
    PlayerData& record = Player::Record();
    record.mentors = {{"MENTOR_KELUNE", {5, 22}},
                      {"MENTOR_DORVEN", {3, 24}},
                      {"MENTOR_MIRSOL", {2, 3}},
                      {"MENTOR_ZAVIRO", {1, 0}}};
    if (level > 0) record.mentors[mentor] = {level, level == 1 ? 2 : 40};
    record.selectedTrick = level == 1 ? "" : "TRICK_SIDE_STEP";
    record.currencies["SOFT_CURRENCY"] = 2400;
    Flags::SetLocalFlag(Flags::Mentors, true);
    player.Press("Bar/Profile");
    if (mentor.empty()) return;
    auto* page = PagesStack::Find<MentorInfoPage>("OVERLAY_MENTOR_INFO");
    page->Show();
    page->Init(mentor);
  };
}

// Somebody who has won some points, and finished missions.
Phone::Doing InTheSeason(int points, std::vector<std::string> buttons) {
  return [points, buttons](Player& player) {
    player.GoHome();
    player.Bot("set season points " + std::to_string(points));
    for (int mission = 0; mission < 3; ++mission) player.Bot("season complete season-mission");
    SeasonService::Async_GetSeason(*NetworkClient::Instance());
    player.Settle();
    UIObservables::Refresh();
    for (const std::string& button : buttons) player.Press(button);
    player.Settle();
  };
}

// The upper end of a tree, where the best bikes are.
Phone::Doing Summit(const char* tree) {
  return [tree](Player& player) {
    player.Press("GARAGE");
    player.Press(tree);
    for (ScrollRect* view : Scenes::FindComponents<ScrollRect>()) view->SetVerticalPosition(1);
    player.Settle();
  };
}

Phone::Doing Offering(const char* pageId) {
  return [pageId](Player&) {
    Player::Record().bikes.Erase("BIKE_TIER_2_HALBREK_150");
    Player::Record().techTrees["KTM_1"].unlockedNodes.clear();
    auto* popup = PagesStack::Find<GetBikePopup>(pageId);
    popup->SetContent(BikeData::Find("BIKE_TIER_2_HALBREK_150"), {});
    popup->Show();
  };
}

Phone::Doing Revealing(const char* bike, const char* skin) {
  return [bike, skin](Player& player) {
    BikeUnlockView::Show(BikeData::Find(bike), BikeSkinData::Find(skin), {});
    player.WaitFor("BikeReveal/Content/Front/Safe/Collect");
    player.Wait(1);
  };
}

void WatchAVideo(Player& player) {
  player.GoHome();
  AdsController::GetAdsWrapper()->ShowRewardedVideo(AnalyticsHit::AdPlacement::Debug, "FuelPrompt");
}

void SignInPage(Player& player) {
  for (const char* button : {"Bar/Settings", "Scroll/Account", "Choice/New", "Login/Kelvora"})
    player.Press(button);
  player.WaitFor("WebView/Content/Title");
}

void CreateAccountPage(Player& player) {
  SignInPage(player);
  player.Press("Content/create");
  player.WaitFor("Content/save");
}

void SignedIn(Player& player) {
  CreateAccountPage(player);
  player.Type("Content/name", "Dusty Rider");
  player.Type("Content/email", "dusty@kelvora.example");
  player.Type("Content/password", "long enough");
  player.Press("Content/save");
  player.WaitUntilGone("Web/Frame");
  player.GoHome();
  player.Press("Bar/Settings");
  player.Press("Scroll/Account");
}

void TheSocialCard(Player& player) {
  Consents::SetBool(Consents::FUNCTIONALITY_SDKS, true);
  FacebookService::Reload();
  for (const char* button : {"Bar/Settings", "Scroll/Account", "Choice/Returning", "Login/Facebook"})
    player.Press(button);
  player.WaitFor("SocialLogin/Accept");
}

void ASocialLoginThatFails(Player& player) {
  TheSocialCard(player);
  player.Press("SocialLogin/Fail");
}

Phone::Doing OpeningTheCardOf(std::string publicId) {
  return [publicId](Player& player) {
    player.GoHome();
    auto* card = PagesStack::Find<PlayerCardPage>("OVERLAY_PLAYER_CARD");
    card->SetContent_PublicId(publicId);
    card->Show();
    player.Settle();
    player.Wait(1);
  };
}

template <class Popup>
void Open(Player& player) {
  player.GoHome();
  PopupHost::Show<Popup>();
}

void TheAccountGuide(Player& player) {
  player.GoHome();
  PopupHost::Show<SwitchToKelvoraAccountPopup>()->Show(SwitchToKelvoraAccountPopup::State::StarterGuide, {});
}

void AskForDeletion(Player& player) {
  player.GoHome();
  GdprService::Async_SendDeletionRequest();
  player.Settle();
}

void ChooseABike(Player& player) {
  player.Press("Race");
  player.WaitFor("Ways/Start", 40);
  player.Settle();
  player.Wait(1);
}

// Before a duel, when whoever waits there has said his line. The race may lend a bike.
Phone::Doing ChoosingABikeForADuel(std::string lent) {
  return [lent](Player& player) {
    RaceEvent::CreateNewRaceEvent(*Player::Record().GetCurrentMission(), false);
    if (!lent.empty()) RaceEvent::SetOverrideBike(lent);
    SceneLoader::LoadGameplay(RaceEvent::Current()->Level->scene);
    player.WaitFor("ContinueRow/Continue", 40);
    while (player.Exists("ContinueRow/Continue")) {
      player.Press("ContinueRow/Continue");
      player.Wait(1);
    }
  };
}

void ToTheStart(Player& player) {
  player.Press("Race");
  player.GoToTheStart();
}

// With a finger on the throttle, so many seconds into the countdown; the picture comes a second later.
Phone::Doing Revving(float seconds) {
  return [seconds](Player& player) {
    ToTheStart(player);
    Input::InjectTouch(1, TouchPhase::Began, Screen::Size() * 0.4f);
    player.Wait(seconds);
  };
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

Phone::Doing Wearing(std::vector<std::string> clothes, std::string gender, std::string kind) {
  return [clothes, gender, kind](Player& player) {
    player.Press("GEAR");
    player.Wait(1);
    if (gender == "Female") {
      player.Press("Gender/Face");
      player.Press("Choices/Female");
      player.Settle();
      player.Back();
    }
    auto& page = dynamic_cast<GearPage&>(*MainTabs::CurrentUIPage());
    for (const std::string& item : clothes) page.ChangeClothing(*ClothingData::Find("CLOTHING_" + item));
    player.Wait(1);
    player.Press("Kinds/" + kind);
    player.Wait(2);
  };
}

void ChooseATrail(Player& player) {
  player.Press("GEAR");
  player.Press("Trail/Face");
  player.Wait(1);
  player.Press("Items/FEATHERS");
  player.Wait(0.8f);
}

void Pause(Player& player) {
  IntoTheRace(player);
  player.Back();
}

void RaceOnAnEmptyTank(Player& player) {
  while (Fuel::ConsumeFuel()) continue;
  player.Press("Race");
}

void TouchTheGaugeOfALowTank(Player& player) {
  while (Fuel::GetCurrentFuelValue().fuelLeft > 2) Fuel::ConsumeFuel();
  player.Press("Fuel");
}

Phone::Doing Buying(std::string offer) {
  return [offer](Player& player) {
    player.GoHome();
    const PurchasesItem* item = PurchasesService::PurchasesData()->FindItemById(offer);
    PurchasesService::PurchaseHandler().BuyItem(*item, std::to_string(item->priceData.priceUnitValue));
    player.Wait(2);
  };
}

// The first offer of that block.
Phone::Doing BuyingFrom(std::string block) {
  return [block](Player& player) {
    for (const PurchasesBlock& entry : PurchasesService::PurchasesData()->blocks)
      if (entry.id == block) return Buying(entry.items.at(0).id)(player);
  };
}

Phone::Doing ShoppingFor(MenuRedirect::ShopFocusType block) {
  return [block](Player& player) {
    player.Press("SHOP");
    player.Wait(1);
    Upstairs<GarageCalls>().SetShopFocus(block);
    player.Wait(1);
  };
}

void ReadASpecialOffer(Player& player) {
  player.Press("SHOP");
  player.Wait(1);
  for (const PurchasesBlock& block : PurchasesService::PurchasesData()->blocks)
    if (block.id == "SPECIAL_OFFERS") player.Press(block.items.at(0).id);
  player.Wait(2);
}

void LoseTheConnection(Player&) {
  NetworkClient::Instance()->ErrorHandler()->HandleNetworkError(
      10000, LocalizationHelper::Find("NETWORK_ERROR_NO_INTERNET"), RequestEntry());
}

Phone::Doing Celebrating(std::string league) {
  return [league](Player& player) {
    RankUpView::Show(league, [] {});
    player.Wait(3.5f);
  };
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

// A box of that look, so many taps after it has fallen in.
Phone::Doing OpeningABox(std::string look, int taps) {
  return [look, taps](Player& player) {
    player.GoHome();
    LootboxReward reward;
    reward.currencies["SOFT_CURRENCY"] = 340;
    reward.currencies["HARD_CURRENCY"] = 12;
    reward.techPoints["KTM_1"] = 45;
    reward.convertableRewards.mentorTokens = {{{"MENTOR_KELUNE", 5}, {}},
                                              {{"MENTOR_KELUNE", 3}, Reward{"SOFT_CURRENCY", 75}}};
    reward.convertableRewards.bikeRankTokens = {{{"BIKE_TIER_1_KTM_125XC", 4}, {}}};
    reward.boosters.oneShot["SOFT_CURRENCY"] = 2;
    reward.boosters.fuelTokens = 5;
    reward.bikes = {"BIKE_TIER_1_KTM_85SX"};
    reward.unlocks = {ClothingData::Find("CLOTHING_HELMET_REX")->unlockGroup};
    LootboxRewardsHandler::GiveLootboxRewards(reward, ItemSource::Debug);
    LootboxController::SetupLootbox(reward, look, ItemSource::Debug);
    player.Wait(1);
    for (int tap = 0; tap < taps; ++tap) {
      player.Press("Page/Content/Tap");
      player.Wait(1.8f);
    }
  };
}

Phone::Doing Unlocking(UnlockPage::Layout layout) {
  return [layout](Player& player) {
    player.GoHome();
    ReputationTrackItemData item;
    item.type = layout == UnlockPage::Layout::UnlockMentors ? "UNLOCK_MENTOR" : "";
    item.parameter = "MENTOR_KELUNE";
    LootboxReward reward;
    reward.unlocks = {ClothingData::Find("CLOTHING_HELMET_REX")->unlockGroup};
    reward.victoryAnimations = {"SALUTE", "DANCE"};
    reward.trailEffects = {"BUBBLE"};
    auto* page = PagesStack::Find<UnlockPage>("REPTRACK_UNLOCK");
    page->Show();
    page->SetContent(layout, &item, &reward);
    player.Wait(1);
  };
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

// Over the finish line without riding there, `place` others first.
Phone::Doing Finishing(int place, bool rewards, Phone::Doing toTheStart = ToTheStart) {
  return [=](Player& player) {
    toTheStart(player);
    player.Ride(SimulatedRider::kGood, 7);
    std::vector<float> times;
    for (GhostPlayer* ghost : GhostsManager::GhostPlayers()) times.push_back(ghost->Score());
    std::ranges::sort(times);
    times.push_back(times.back() + 1);
    PlayerSession::Instance()->OnFinishLineCrossed(times[static_cast<size_t>(place)] - 0.1f);
    player.WaitFor("Results", 40);
    player.Settle();
    player.Wait(2);
    if (!rewards) return;
    player.Press("ToRewards");
    player.Wait(3);
  };
}

Phone::Doing OnTheMap(std::vector<std::string> buttons) {
  return [buttons](Player& player) {
    SceneLoader::LoadMap(LoadingSource::ReturnToMap);
    player.WaitUntil([] { return SceneLoader::IsMapSceneLoaded() && !SceneLoader::SceneLoading(); },
                     "the map");
    player.Settle();
    Pressing(buttons)(player);
    player.Wait(1);
  };
}

// On the page of the menu's event. `change` sets the stage before it opens.
Phone::Doing InTheEvent(std::vector<std::string> buttons, std::function<void(EventData&)> change = {}) {
  return [=](Player& player) {
    Flags::SetFlag(Flags::Event, 1);
    EventData& event = EventService::CurrentEvents.at(0);
    if (change) change(event);
    EventController::task_RegisterToPhase(*NetworkClient::Instance(), event);
    player.WaitFor("Event/Content");
    player.Settle();
    Pressing(buttons)(player);
    player.Wait(1);
  };
}

Phone::Doing RacingInTheEvent(bool onlyChoosing, std::function<void(EventData&)> change = {}) {
  return [=](Player& player) {
    InTheEvent({"Start/Race"}, change)(player);
    player.WaitFor("Event/Start", 40);
    player.Settle();
    onlyChoosing ? player.Wait(1) : player.GoToTheStart();
  };
}

void PlacesCount(EventData& event) { event.parameters->rewardsPerPosition = true; }
void StarsCount(EventData& event) { event.parameters->starBasedLeaderboard = true; }

// Its last phase has ended so many seconds ago, or its first one begins in so many.
std::function<void(EventData&)> EndedFor(int seconds) {
  return [seconds](EventData& event) {
    const int edge = seconds > 0 ? event.phases.back().endTime : event.phases.front().startTime;
    const int shift = static_cast<int>(NetworkClient::ServerTimeStamp()) - seconds - edge;
    for (EventPhase& phase : event.phases) phase.startTime += shift, phase.endTime += shift;
  };
}

void OneBikeForAll(EventData& event) {
  for (EventPhase& phase : event.phases) {
    phase.bikeTier = 0;
    phase.fixedBike = FixedBikeSetup{.id = "BIKE_TIER_1_KTM_85SX", .ownershipRequired = true};
  }
}

// Somebody who is in an event collects pieces of tickets for it in ladder races.
void ChooseABikeBesideAnEvent(Player& player) {
  InTheEvent({"TopBar/Back"})(player);
  ChooseABike(player);
}

// The map's event is another one each week. He is in it, and its panel is open.
Phone::Doing InTheMapsEvent(int week, std::vector<std::string> buttons) {
  return [week, buttons](Player& player) {
    constexpr int kWeek = 7 * 86'400;
    Flags::SetFlag(Flags::Event, 1);
    if (week > 0) player.LetPass(week * kWeek);
    player.GoHome();
    OnTheMap({})(player);
    const EventData event = *EventService::GetEvent(EventService::EventContext::Map);
    EventController::task_RegisterToPhase(*NetworkClient::Instance(), event);
    player.Settle();
    player.GoHome();
    OnTheMap({"GlobalEvent/Plate"})(player);
    Pressing(buttons)(player);
    player.Wait(1);
  };
}

// As if he had ridden so far in today's challenge. Without a tier he hasn't entered it.
Phone::Doing InTheChallenge(ChallengeProgress progress, std::vector<std::string> buttons = {}) {
  return [=](Player& player) {
    Flags::SetLocalFlag(Flags::EnterDailyChallenges, true);
    ChallengeProgress now = progress;
    now.attemptPurchasePrice = ChallengeService::DailyChallengeData()->progress.attemptPurchasePrice;
    ChallengeService::UpdateChallengeProgress(ChallengeService::DailyChallengeData()->id, now);
    std::vector<std::string> all{"CHALLENGE_DAILY/Challenge/Plate"};
    all.insert(all.end(), buttons.begin(), buttons.end());
    OnTheMap(all)(player);
  };
}

// Somebody who has much to collect.
Phone::Doing Achieving(int points, std::vector<std::string> buttons) {
  return [points, buttons](Player& player) {
    player.GoHome();
    player.Bot("achievement reset");
    player.Bot("set achievement points " + std::to_string(points));
    for (const char* progress : {"RACES 7", "STARS 640", "PARTS 31", "CLOSE 3", "LEVELS 5", "TRICKS 9"})
      player.Bot(std::string("set achievement progress ") + progress);
    AchievementsService::Async_GetAchievements(*NetworkClient::Instance());
    player.Settle();
    for (auto& one : AchievementsService::AchievementTrack()->progress)
      if (one.id == "BIKES") one.level = 3;  // all of its levels
    UIObservables::Refresh();
    for (const std::string& button : buttons) player.Press(button);
    player.Settle();
  };
}

// Two achievements and two missions have advanced.
void TellOfProgress(Player& player) {
  AchievementTrack achievements = *AchievementsService::AchievementTrack();
  for (AchievementTrack::AchievementData& one : achievements.progress)
    if (one.id == "LEVELS" || one.id == "PARTS") one.score = one.id == "PARTS" ? one.nextLevelScore : 3;
  SeasonTrack season = *SeasonService::SeasonTrack();
  season.missions.front().score = 3;
  season.missions.back().score = season.missions.back().target;
  auto* controller = Scenes::FindComponent<ProgressItemController>();
  controller->UpdateAchievementTracking(achievements);
  controller->UpdateSeasonTracking(season);
  player.Wait(2.2f);
}

void OfferAVideo(Player& player) {
  Finishing(0, true)(player);
  player.Get("Pages/RewardsPage").Descendant("Double")->SetActive(true);
  player.Wait(0.5f);
}

// To the results of a lost duel of the story, and into the workshop after it.
Phone::Doing LosingADuel(std::vector<std::string> buttons) {
  return [buttons](Player& player) {
    RaceEvent::CreateNewRaceEvent(*Player::Record().GetCurrentMission(), false);
    SceneLoader::LoadGameplay(RaceEvent::Current()->Level->scene);
    player.GoToTheStart();
    player.Ride(SimulatedRider::kGood, 7);
    PlayerSession::Instance()->OnFinishLineCrossed(100);
    player.WaitFor("Results", 40);
    player.Settle();
    player.Wait(6);
    for (const std::string& button : buttons) {
      player.Press(button, 10);
      player.Wait(6);
    }
  };
}

// Events that players host: his own, which has just begun.
void HostAnEvent(Player& player) {
  OnTheMap({"Hosted/Plate", "Tabs/Host", "Bikes/Options/Option", "LentBikes/Options/Option", "Foot/Create"})(
      player);
  player.WaitFor("CustomEventCreated/Content");
}

Phone::Doing AfterHosting(std::vector<std::string> buttons, int secondsLater = 0) {
  return [=](Player& player) {
    HostAnEvent(player);
    if (secondsLater) player.LetPass(secondsLater);
    Pressing(buttons)(player);
    player.Settle();
  };
}

void FindAnEvent(Player& player) {
  HostAnEvent(player);
  player.Press("CustomEventCreated/Close");
  player.Press("Tabs/Join");
  player.Type("Search/Field", CustomEventsService::CustomEvents.at(0).code);
  player.Press("Search/Find");
}

// He has ridden in his event; its page is open again.
void RaceInAnEvent(Player& player) {
  AfterHosting({"CustomEventCreated/Race", "CustomEventLanding/EventRace"})(player);
  player.GoToTheStart();
  player.Ride(SimulatedRider::kGood);
  player.Press("ResultsPage/Panel/Buttons/BackToMenu", 40);
  player.WaitFor("CustomEventLanding/Content", 40);
  player.Settle();
}

void WinAnEvent(Player& player) {
  RaceInAnEvent(player);
  player.LetPass(2400);
  OnTheMap({"Hosted/Plate", "Mine/EventCard", "Enter/Go", "Ended/Claim"})(player);
  player.Settle();
}

// As if he had ridden so far.
Phone::Doing OnTheMapAt(std::string mission, std::string lastCompleted, std::vector<std::string> buttons) {
  return [=](Player& player) {
    for (StoryProgress* progress : {&Player::Record().story, &Player::Record().storyline}) {
      progress->currentMission = mission;
      progress->lastCompletedMission = lastCompleted;
    }
    OnTheMap(buttons)(player);
  };
}

// The storyline wants a better bike than his.
void AskForABike(Player& player) {
  Player::Record().bikes = {};
  OnTheMapAt("TOUR_2_1", "TOUR_1_REWARD", {"Places/STORYLINE/Storyline/Plate"})(player);
}

void FinishAnAct(Player& player) {
  OnTheMap({"Places/STORYLINE/Storyline/Plate"})(player);
  Player::Record().victoryAnimationTrack.selectedAnimation = "FIST_PUMP";
  Scenes::FindComponent<StoryActCompletedCelebrationPopup>(true)->Show(0);
  player.Wait(2);
}

Phone::Doing Joining(std::vector<std::string> buttons) {
  return [buttons](Player& player) {
    for (const std::string& button : buttons) {
      player.Press(button);
      player.Settle();
      player.Wait(1);
    }
  };
}

// In the week of that event.
void WaitForEvent(Player& player, std::string_view id) {
  for (int week = 0; week < 8; ++week) {
    const EventData* event = EventService::GetEvent(EventService::EventContext::Primary);
    if (event && event->id.starts_with(id)) break;
    player.LetPass(7 * 86400);
    EventController::OnEventTimeEnded(*event);
    player.Settle();
  }
}

Phone::Doing JoiningTheOpen(bool signedIn) {
  return [signedIn](Player& player) {
    if (signedIn) SignedIn(player);
    player.GoHome();
    WaitForEvent(player, "KELVORA_OPEN");
    Joining({"Signs/Event", "Pager/Controls/Next", "Pager/Controls/Next"})(player);
    if (!signedIn) Joining({"Registration/Join", "EVENT_REGION_FOREST"})(player);
  };
}

// On the page of a certain event, with a login.
Phone::Doing InTheEventCalled(std::string_view id, std::vector<std::string> buttons) {
  return [id, buttons](Player& player) {
    SignedIn(player);
    player.GoHome();
    WaitForEvent(player, id);
    InTheEvent(buttons)(player);
  };
}

void Promoting(Player& player) {
  Object& canvas = Object::Make("Promotion");
  canvas.Add<Canvas>().sortingOrder = 190;
  auto* view = Object::Instantiate("events/promo-view", &canvas).Find<EventPromoView>();
  view->BeginDownload(*EventService::GetEvent(EventService::EventContext::Primary));
  view->SetContent({});
  player.Wait(2);
}

// As if he had ridden well in the phase that is on.
PlayerEventData TakePart() {
  const EventData* event = EventService::GetEvent(EventService::EventContext::Primary);
  PlayerEventData part{.id = event->id, .rewardPoints = 60};
  part.phases = {{.id = event->phases[0].id, .bestTimeMillis = 52340, .percentile = 12}};
  part.purchasableRewardPoints = {{"HARD_CURRENCY", 45, 150}};
  part.SyncPlayerEventData();
  return part;
}

void StageOver(Player& player) {
  TakePart();
  EventController::ShowPhaseCompletePopup(*EventService::GetEvent(EventService::EventContext::Primary));
  player.Settle();
  player.Wait(1);
}

void BuyingPoints(Player& player) {
  const PlayerEventData part = TakePart();
  auto* popup = PagesStack::Find<EventPointsPurchasePopup>("PURCHASE_EVENT_POINTS");
  popup->SetContent(*EventService::FindEventById(part.id), part.purchasableRewardPoints[0]);
  popup->Show();
  player.Wait(1);
}

void SearchForAnOpponent(Player& player) {
  DeveloperMode::on = true;
  PhotonManager::Instance()->Initialize();
  player.LiveInRealTime();
  PvpManager::Instance()->Play();
  player.WaitUntil([] { return PhotonManager::Instance()->IsPlayerInRoom(); }, "a room");
}

}  // namespace

std::vector<Sight> AllSights() {
  std::vector<Sight> sights = {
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
      {"video", WatchAVideo, Phone::Owner::New},
      {"menu", Pressing({})},
      {"menu-video", [](Player& player) { player.AllowVideos(); }},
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
      {"reputation", Pressing({"Main/Reputation"})},
      {"event-page", InTheEvent({})},
      {"event-page-prizes", InTheEvent({"Heads/Prizes"})},
      {"event-page-riders", InTheEvent({"Heads/Riders"})},
      {"event-page-places", InTheEvent({}, PlacesCount)},
      {"event-page-places-riders", InTheEvent({"Heads/Riders"}, PlacesCount)},
      {"event-page-choice", RacingInTheEvent(true)},
      {"event-page-ladder", ChooseABikeBesideAnEvent},
      {"event-page-result", Finishing(0, false, RacingInTheEvent(false))},
      {"event-page-reward", Finishing(1, true, RacingInTheEvent(false))},
      {"event-page-result-places", Finishing(1, false, RacingInTheEvent(false, PlacesCount))},
      {"event-page-bike", InTheEvent({}, OneBikeForAll)},
      {"event-page-stars", InTheEvent({}, StarsCount)},
      {"event-page-starting", InTheEvent({}, EndedFor(-7'200))},
      {"event-page-counting", InTheEvent({}, EndedFor(60))},
      {"event-page-over", InTheEvent({}, EndedFor(9'000))},
      {"event-page-jam", InTheEventCalled("STAR_JAM", {})},
      {"event-page-open", InTheEventCalled("KELVORA_OPEN", {})},
      {"event-page-codes", InTheEventCalled("KELVORA_OPEN", {"Heads/Prizes"})},
      {"event-landing", [](Player&) { PagesStack::Find("EVENT_LANDING")->Show(); }},
      {"season", InTheSeason(320, {"Main/Season"})},
      {"season-rewards", InTheSeason(320, {"Main/Season", "Tabs/Rewards"})},
      {"season-summit", InTheSeason(320, {"Main/Season", "Tabs/Rewards", "Season/Progress/ToTop"}),
       Phone::Owner::New},
      {"season-completed", InTheSeason(2400, {"Main/Season"})},
      {"menu-season", InTheSeason(1500, {})},
      {"achievements", Achieving(140, {"Main/Achievements"})},
      {"achievements-end",
       [](Player& player) {
         Achieving(140, {"Main/Achievements"})(player);
         for (ScrollRect* view : Scenes::FindComponents<ScrollRect>()) view->SetVerticalPosition(0);
         player.Settle();
       }},
      {"achievements-rewards", Achieving(140, {"Main/Achievements", "Tabs/Rewards"})},
      {"achievements-summit", Achieving(1000, {"Main/Achievements", "Tabs/Rewards", "Achievements/Progress/ToTop"})},
      {"box", OpeningABox("LOOTBOX_SMALL", 0)},
      {"box-cash", OpeningABox("LOOTBOX_EPIC", 1)},
      {"box-mentor", OpeningABox("LOOTBOX_MENTOR_FIXED", 4)},
      {"box-summary", OpeningABox("LOOTBOX_SPECIAL", 12)},
      {"calendar",
       [](Player& player) {
         player.GoHome();
         LoyaltyTrackState& days = Player::Record().loyaltyTrackState;
         days = {};
         days.trackIndex = 2;
         days.trackId = "LOYALTY_PADDOCK_WEEK";
         days.canClaim = true;
         days.claimed = {0, 1};
         days.unclaimed = {2, 3, 4, 5, 6};
         LoyaltyTrackController::ShowLoyaltyTrackPopup();
       }},
      {"unlock-mentor", Unlocking(UnlockPage::Layout::UnlockMentors)},
      {"unlock-clothing", Unlocking(UnlockPage::Layout::UnlockClothing)},
      {"garage", Pressing({"GARAGE"})},
      {"garage-tree", HalfwayUp("Ridgeline", "BIKE_TIER_2_HALBREK_150")},
      {"garage-outland", HalfwayUp("Outland", "BIKE_TIER_1_UNBRANDED_125")},
      {"garage-summit", Summit("Outland")},
      {"workshop", Pressing({"GARAGE", "Foot/Upgrade"})},
      {"workshop-statistic", Pressing({"GARAGE", "Foot/Upgrade", "Sheet/Performance/TopSpeed"})},
      {"workshop-rank", Pressing({"GARAGE", "Foot/Upgrade", "Sheet/Tabs/RankTab"})},
      {"workshop-paint", Pressing({"GARAGE", "Foot/Upgrade", "BIKE_TIER_1_KTM_125XC_NIGHTFALL"})},
      {"workshop-perks", Pressing({"GARAGE", "Foot/Upgrade", "BIKE_TIER_1_KTM_125XC_GLACIER", "Perks/More"})},
      {"event-time-up", [](Player&) { EventMessageBox::ShowTimeUp({}); }},
      {"event-no-tickets", [](Player&) { EventMessageBox::ShowOutOfTickets({}); }},
      {"event-promo", Promoting},
      {"event-sign",
       Joining({"Signs/Event", "Pager/Controls/Next", "Pager/Controls/Next", "Registration/Join"})},
      {"event-info", Joining({"Signs/Event"})},
      {"event-prizes", Joining({"Signs/Event", "Pager/Controls/Next"})},
      {"event-rules", Joining({"Signs/Event", "Pager/Controls/Next", "Pager/Controls/Next"})},
      {"event-form", JoiningTheOpen(true)},
      {"event-region", JoiningTheOpen(false)},
      {"event-stage-over", StageOver},
      {"event-points", BuyingPoints},
      {"event-code",
       [](Player&) {
         const EventData* event = EventService::GetEvent(EventService::EventContext::Primary);
         Upstairs<EventCalls>().ShowCodeRewards(*event, 50, [] {});
       }},
      {"get-bike", Offering("GET_BIKE")},
      {"get-bike-tier", Offering("GET_BIKE_TIER")},
      {"new-bike", Revealing("BIKE_TIER_3_HALBREK_250", "")},
      {"new-paint", Revealing("BIKE_TIER_3_HALBREK_250", "BIKE_TIER_3_HALBREK_250_GLACIER")},
      {"gear", Pressing({"GEAR"})},
      {"gear-tiger",
       Wearing({"OUTFIT_BENGAL", "HELMET_VIXEN", "GOGGLES_VIPER", "ACCESSORY_FOX_TAIL"}, "Female", "Outfit")},
      {"gear-bones",
       Wearing({"OUTFIT_MARROW", "HELMET_RAM", "GOGGLES_VIOLET", "ACCESSORY_WINGS"}, "Male", "Accessory")},
      {"gear-orbit", Wearing({"OUTFIT_ORBIT", "GOGGLES_GLACIER", "ACCESSORY_ROCKET"}, "Female", "Accessory")},
      {"gear-jacket",
       Wearing({"TOP_CAFE", "HELMET_HERITAGE", "GOGGLES_AVIATOR", "ACCESSORY_SCARF"}, "Male", "Top")},
      {"gear-outfits", Pressing({"GEAR", "Kinds/Outfit"})},
      {"gear-accessories", Pressing({"GEAR", "Kinds/Accessory"})},
      {"gear-skin-tone", Pressing({"GEAR", "SkinTone/Face"})},
      {"victory-animations", Pressing({"GEAR", "Victory/Face"})},
      {"trail-effects", ChooseATrail},
      {"profile", Pressing({"Bar/Profile"})},
      {"profile-league", Pressing({"Bar/Profile", "Tabs/LeagueTab"})},
      {"mentors", Learning("", 0)},
      {"mentor-stranger", Learning("MENTOR_GRELDA", 0)},
      {"mentor-first", Learning("MENTOR_KELUNE", 1)},
      {"mentor-half", Learning("MENTOR_MIRSOL", 4)},
      {"mentor-last", Learning("MENTOR_ODRIM", 8)},
      {"mentor-summary",
       [](Player& player) {
         Learning("", 0)(player);
         PagesStack::Find("OVERLAY_MENTOR_SUMMARY")->Show();
       }},
      {"profile-edit", Pressing({"Bar/Profile", "Buttons/Edit"})},
      {"profile-name", Pressing({"Bar/Profile", "Who/Name"})},
      {"card", Pressing({"Bar/Profile", "Buttons/Card"})},
      {"card-other", OpeningTheCardOf("rider-7")},
      {"card-name",
       [](Player& player) {
         player.GoHome();
         Player::Record().playerName = "🏍 مرحبا WWWWWWWWW";
         player.Press("Bar/Profile");
         player.Press("Buttons/Card");
       }},
      {"card-deleted", OpeningTheCardOf("nobody")},
      {"shop-top", Pressing({"SHOP"})},
      {"shop-tokens", Pressing({"SHOP", "Tabs/TokenStore"})},
      {"shop-deals", ShoppingFor(MenuRedirect::ShopFocusType::DailyDeals)},
      {"shop-fuel", ShoppingFor(MenuRedirect::ShopFocusType::Fuel)},
      {"shop-gold", ShoppingFor(MenuRedirect::ShopFocusType::Gold)},
      {"shop-paint", ShoppingFor(MenuRedirect::ShopFocusType::BikeSkin)},
      {"special-offer", ReadASpecialOffer},
      {"settings", Pressing({"Bar/Settings"})},
      {"settings-privacy", Pressing({"Bar/Settings", "Scroll/Privacy"})},
      {"settings-support",
       [](Player& player) {
         player.Press("Bar/Settings");
         Reading("Scroll/Support")(player);
       }},
      {"settings-delete", Pressing({"Bar/Settings", "Scroll/Privacy", "Panel/Delete"})},
      {"code-input",
       [](Player& player) {
         player.GoHome();
         PagesStack::Find("CODE_INPUT")->Show();
       }},
      {"email-input",
       [](Player& player) {
         player.GoHome();
         auto* page = PagesStack::Find<EmailInputPopup>("EMAIL_INPUT");
         page->SetContent(LocalizationHelper::Find("POPUP_CONFIRM_EMAIL_SENT_HEADER"),
                          LocalizationHelper::Find("GDPR_DATA_REQUEST_SUCCESS"),
                          LocalizationHelper::Find("BUTTON_CONTINUE"),
                          LocalizationHelper::Find("POPUP_CONFIRM_EMAIL_CANCEL"), {}, {});
         page->Show();
       }},
      {"help", Pressing({"Bar/Settings", "Scroll/Help"})},
      {"account", Pressing({"Bar/Settings", "Scroll/Account"})},
      {"account-login", Pressing({"Bar/Settings", "Scroll/Account", "Choice/Returning"})},
      {"account-page", SignInPage},
      {"account-new", CreateAccountPage},
      {"account-signed-in", SignedIn},
      {"account-social", TheSocialCard},
      {"account-error", ASocialLoginThatFails},
      {"account-switch", Open<SwitchToKvAccountPopup>},
      {"account-guide", TheAccountGuide},
      {"delete-data", AskForDeletion},
      {"languages", Pressing({"Bar/Settings", "Scroll/Language"})},
      {"fuel", RaceOnAnEmptyTank},
      {"fuel-low", TouchTheGaugeOfALowTank},
      {"purchase", Buying("bundle.shop.box.epic")},
      {"purchase-tokens", Buying("daily.deal.rank.cash")},
      {"purchase-trail", BuyingFrom("TRAILS")},
      {"purchase-victory", BuyingFrom("VICTORIES")},
      {"purchase-money", Buying("bundle.gold.bag")},
      {"map", OnTheMap({})},
      {"map-story", OnTheMap({"Story/Plate"})},
      {"map-event", InTheMapsEvent(0, {})},
      {"map-event-riders", InTheMapsEvent(0, {"Heads/Riders"})},
      {"map-event-own-bike", InTheMapsEvent(1, {})},
      {"map-event-prizes", InTheMapsEvent(1, {"Heads/Prizes"})},
      {"map-event-stars", InTheMapsEvent(2, {})},
      {"map-last-act", OnTheMapAt("SUMMIT_1", "OUTSKIRTS_REWARD", {})},
      {"map-storyline", OnTheMap({"Places/STORYLINE/Storyline/Plate"})},
      {"map-box", OnTheMapAt("DESERT_REWARD", "DESERT_5", {"Story/Plate"})},
      {"map-storyline-box", OnTheMapAt("TOUR_1_REWARD", "TOUR_1_2", {"Places/STORYLINE/Storyline/Plate"})},
      {"challenge-locked", OnTheMap({"CHALLENGE_DAILY/Challenge/Plate"})},
      {"challenge-tiers", InTheChallenge({})},
      {"challenge-tier", InTheChallenge({}, {"Tiers/Row/TierCard"})},
      {"challenge-bikes",
       [](Player& player) {
         Player::Record().bikes = {};
         InTheChallenge({})(player);
       }},
      {"challenge-new-bike",
       [](Player& player) {
         InTheChallenge({})(player);
         Revealing("BIKE_TIER_2_HALBREK_150", "")(player);
       }},
      {"challenge-race",
       InTheChallenge({.currentMission = 1, .selectedTier = 1, .claimed = {0}, .attemptsLeft = 3})},
      {"challenge-start",
       [](Player& player) {
         InTheChallenge({.currentMission = 2, .selectedTier = 2, .claimed = {0, 1}, .attemptsLeft = 3},
                        {"ChallengePanel/Panel/Race/Go"})(player);
         player.WaitFor("Ways/Start", 40);
         player.Settle();
         player.Wait(1);
       }},
      {"challenge-box",
       InTheChallenge({.currentMission = 2, .selectedTier = 2, .claimed = {0}, .attemptsLeft = 2})},
      {"challenge-out",
       InTheChallenge({.currentMission = 3, .selectedTier = 3, .claimed = {0, 1, 2}, .canWatchAd = true})},
      {"challenge-done",
       InTheChallenge(
           {.currentMission = 5, .selectedTier = 4, .claimed = {0, 1, 2, 3, 4}, .attemptsLeft = 1})},
      {"map-all-won", OnTheMapAt("TOUR_2_REWARD", "TOUR_2_REWARD", {"Places/STORYLINE/Storyline/Plate"})},
      {"hosted", OnTheMap({"Hosted/Plate"})},
      {"hosted-form", OnTheMap({"Hosted/Plate", "Tabs/Host", "Bikes/Options/Option"})},
      {"hosted-form-tier",
       OnTheMap({"Hosted/Plate", "Tabs/Host", "Bikes/Options/Option", "LentBikes/Options/Option"})},
      {"hosted-join", OnTheMap({"Hosted/Plate", "Tabs/Join"})},
      {"hosted-found", FindAnEvent},
      {"hosted-created", HostAnEvent},
      {"hosted-mine", AfterHosting({"CustomEventCreated/Close", "Mine/EventCard"})},
      {"hosted-page", AfterHosting({"CustomEventCreated/Race"})},
      {"hosted-info", AfterHosting({"CustomEventCreated/Race", "PageHeader/Info"})},
      {"hosted-share", AfterHosting({"CustomEventCreated/Share"})},
      {"hosted-waiting", AfterHosting({"CustomEventCreated/Race"}, 1810)},
      {"hosted-ended", AfterHosting({"CustomEventCreated/Race"}, 2400)},
      {"hosted-result", AfterHosting({"CustomEventCreated/Race", "Ended/Claim"}, 2400)},
      {"hosted-raced", RaceInAnEvent},
      {"hosted-rider",
       [](Player& player) {
         RaceInAnEvent(player);
         Pressing({"Row/Plate"})(player);
         player.Settle();
       }},
      {"hosted-prize", WinAnEvent},
      {"hosted-box",
       [](Player& player) {
         WinAnEvent(player);
         Pressing({"CustomEventClaim/Close"})(player);
         player.Settle();
         player.Wait(2);
       }},
      {"map-needs-bike", AskForABike},
      {"map-act-done", FinishAnAct},
      {"selection", ChooseABike},
      {"selection-duel", ChoosingABikeForADuel("")},
      {"selection-lent", ChoosingABikeForADuel("BIKE_TIER_2_HALBREK_150")},
      {"start", ToTheStart},
      {"countdown", Revving(0)},
      {"go", Revving(2.95f)},
      {"race", IntoTheRace},
      {"live-search", SearchForAnOpponent},
      {"live-waiting",
       [](Player& player) {
         ToTheStart(player);
         PopupHost::Show<WaitingForPlayersView>();
       }},
      {"praise", Praise},
      {"pause", Pause},
      {"goal",
       [](Player& player) {
         ToTheStart(player);
         player.Ride(SimulatedRider::kGood);
       }},
      {"results", Finishing(0, false)},
      {"results-last", Finishing(3, false)},
      {"results-card",
       [](Player& player) {
         Finishing(0, false)(player);
         player.Press("Rows/Row2");
         player.Wait(1);
       }},
      {"rewards", Finishing(1, true)},
      {"rewards-team",
       [](Player& player) {
         player.Post("/api/team/create",
                     R"({"teamName":"Mudlarks","description":"","teamIcon":{"id":"FLAG"}})");
         Finishing(1, true)(player);
       }},
      {"rewards-video", OfferAVideo},
      {"duel-lost", LosingADuel({"MentorDialog/Continue"})},
      {"duel-workshop", LosingADuel({"MentorDialog/Continue", "ToRewards", "MentorDialog/Yes"})},
      {"progress", TellOfProgress},
      {"loading", [](Player&) { LoadingScreen::Instance()->Show(LoadingSource::LoadTrack, false); }},
      {"busy", [](Player&) { FullscreenBusyIndicator::Enabled(true); }},
      {"error", LoseTheConnection},
  };
  std::ranges::move(TeamSights(), std::back_inserter(sights));
  std::ranges::move(ChatSights(), std::back_inserter(sights));
  std::ranges::move(DeveloperSights(), std::back_inserter(sights));
  return sights;
}

}  // namespace journeys
