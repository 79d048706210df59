/*
 * Puts a developer at a chosen step of the tutorial. The panel makes one button per step, and a
 * click hands its step back to the panel. The routines then tell the server the new step along
 * with events that belong to it, wait until nothing is under way any more, and reload the game.
 * Meanwhile a loading screen covers the game.
 */
#include "game/devtools/debug/debug_ftue_select.h"

#include "engine/core/preferences.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_manager.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/add_row.h"
#include "game/services/lootbox_service.h"
#include "game/services/teams_service.h"
#include "game/telemetry/consents.h"
#include "game/telemetry/notifications/notification_service.h"
#include "game/tutorial/ftue_controller.h"
#include "game/ui/covers/loading_screen.h"

namespace game {

COMPONENT(DebugFtueSelect);
COMPONENT(DebugFtueSelectItem);

namespace {

// Covers the game until it is loaded anew. When the server refuses, the developer has his page again.
class Cover {
 public:
  // Lives as a local of a routine, so the screen stays up across its waits and is dealt with
  // however the routine ends.
  Cover() { LoadingScreen::Instance()->Show(LoadingSource::Debug, false); }
  // A copy would hide the screen when it went, while the routine still ran.
  Cover(const Cover&) = delete;
  ~Cover() {
    if (!reloads && LoadingScreen::Instance()) LoadingScreen::Instance()->Hide();
  }
  // Set right before the reload; the destructor then leaves the screen up for it.
  bool reloads = false;
};

// A reload drops what is still on its way to the server.
bool AllSent() { return NetworkManager::Instance()->Idle(); }

}  // namespace

void DebugFtueSelectItem::Initialize(const std::string& label, int step, DebugFtueSelect& panel) {
  text->text = label;
  object().name = label;
  step_ = step;
  panel_ = panel;
}

void DebugFtueSelectItem::OnClick() {
  // Does nothing when the panel is no longer there.
  if (panel_) panel_->OnClick_FTUEStep(step_);
}

void DebugFtueSelect::OnStarted() {
  // The prototype only serves as the pattern for the rows and must not show as one itself.
  prototype->object().SetActive(false);
  PopulateSteps();
  CreateButtons();
}

void DebugFtueSelect::PopulateSteps() {
  using enum FTUEProgress::Step;
  // The buttons appear in this order, so the steps must be filled in before CreateButtons runs.
  ftueSteps_ = {{"Start", Tos},
                {"First Race", Race1},
                {"Second Race", Race2},
                {"Bike Upgrade", BikeUpgrade1},
                {"Third Race", Race3},
                {"PVP Intro", PvpIntroStart},
                {"Rep Track Intro", RepTrackIntro},
                {"Scrubs", ScrubsFtue},
                {"Tricks", TricksFtue},
                {"Personal Season Intro", PersonalSeasonIntro},
                {"Team Intro", TeamsIntro},
                {"Store", Store},
                {"FTUE Done", Done},
                {"Skip FTUE", Skipped}};
}

void DebugFtueSelect::CreateButtons() {
  for (const auto& [label, step] : ftueSteps_) AddRow(prototype, *content).Initialize(label, step, *this);
}

void DebugFtueSelect::ResetFlags() { Flags::SetLocalFlag(Flags::InTeam, false); }

// The order matters: the team is left and the old progress reset before the new step is set, or
// the reset would wipe it out. Only then follow the events that fit the step.
Routine DebugFtueSelect::task_ResetFtue(int step) {
  // Consents are forgotten only on the way back to the very start, where they are asked for.
  if (step == FTUEProgress::Tos) Consents::ClearConsents();
  // Steps compare by their order in the enum: a step before the notifications clears what was
  // stored about them, a later one keeps it.
  if (step < FTUEProgress::Notifications) {
    Preferences::Delete(NotificationService::NOTIFICATION_KEY);
    Preferences::Delete(NOTIFICATION_KEY);
  }
  Cover cover;
  ResetFlags();
  co_await TeamsService::Async_LeaveTeam(*this);
  co_await PlayerDataService::Async_SendResetFtueProgress(*this);
  PlayerDataService::SendSetFtueStep(step);
  co_await task_SendEvents(step);
  // The new step and the flag events are sent without waiting for each, so this waits for them
  // all.
  co_await Until(AllSent);
  cover.reloads = true;
  Upstairs<BootCalls>().ReloadGame(true);
}

// What a player would have caused on his way there.
Routine DebugFtueSelect::task_SendEvents(int step) {
  // Tests with > hold for every step behind the named one, tests with == for that step alone. A
  // step moved within the enum changes what is sent here.
  PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_FTUE_START);
  if (step > FTUEProgress::FirstRide) FtueController::GetInitialBike();
  co_await NextFrame();
  if (step > FTUEProgress::PersonalSeasonIntro)
    PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_TEAM_TUTORIAL);
  if (step == FTUEProgress::RepTrackIntro)
    co_await PlayerDataService::Async_GetDebugReputationPoints(*this, 1, {});
  if (step == FTUEProgress::ScrubsFtue) co_await task_CollectFirstReward();
  co_await NextFrame();
  if (step == FTUEProgress::Done) PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_FTUE_DONE);
  if (step == FTUEProgress::Skipped) PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_FTUE_SKIP);
}

// While it waits, the tutorial leads there instead of to the lessons behind it. A bare rank is nothing to
// collect.
Routine DebugFtueSelect::task_CollectFirstReward() {
  auto track = []() -> const ReputationTrack& { return PlayerDataService::PlayerData()->reputationTrack; };
  // A copy, because the player's list may change while a claim is awaited.
  const std::vector<int> waiting = track().unclaimed;
  // Goes on only until something counts as claimed. If ranks 2 and 3 wait and 2 holds nothing,
  // `claimed` is still empty and 3 is tried; after a success the rest stay for the player.
  for (size_t i = 0; i < waiting.size() && track().claimed.empty(); ++i) {
    const auto& rewards = DataContext::Current().tables->reputationTrack->rewardTrackItems;
    co_await LootboxService::Async_SendClaim_RepTrack(*this, waiting[i],
                                                      RewardTrackItemBase::FindItem(rewards, waiting[i]));
  }
}

// Unlike a reset it keeps team, consents and earlier progress: it only sets the step, reports the
// skip and reloads once both are sent.
Routine DebugFtueSelect::task_SkipFtue() {
  Cover cover;
  PlayerDataService::SendSetFtueStep(FTUEProgress::Skipped);
  PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_FTUE_SKIP);
  co_await Until(AllSent);
  cover.reloads = true;
  Upstairs<BootCalls>().ReloadGame(false);
}

}  // namespace game
