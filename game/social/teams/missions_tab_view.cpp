/*
 * Runs the tab for the team's current board: it builds the badges, opens reward boxes one after
 * another and handles the end of a round or season. OnViewActivated fills the tab when needed and
 * starts the timers, whose callbacks just raise flags; OnLateFrame acts on these once no other
 * page is on top. The end of a round or season and a refused box claim both lead to
 * TeamsPage::TimerEnd. The routines share state through members: isPopping_ marks an unfinished
 * entrance, lootboxClosed_ lets the box loop go on, and timerExpiredMessageVisible_ holds back a
 * second end message.
 */
#include "game/social/teams/missions_tab_view.h"

#include <utility>

#include "game/audio/ui_sounds.h"
#include "game/backend/requests/unsent.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/lootbox_service.h"
#include "game/services/teams_service.h"
#include "game/social/teams/team_season_end_popup.h"
#include "game/social/teams/teams_page.h"
#include "game/social/teams/teams_sub_view.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(MissionsHeaderBlock);
COMPONENT(TeamSeasonPointsWidget);
COMPONENT(MissionsTabView);

namespace {

constexpr int kColumns = 4;  // of badges

const Board* CurrentBoard() {
  return TeamsService::Teams() ? TeamsService::Teams()->CurrentBoard() : nullptr;
}

// No board, or no box left on it, counts as nothing waiting.
bool BoxWaits() {
  const RewardLootbox* next = CurrentBoard() ? CurrentBoard()->NextRewardLootbox() : nullptr;
  return next && next->Claimable();
}

}  // namespace

void MissionsHeaderBlock::SetContent() {
  const Board& board = *CurrentBoard();
  labelPlayerEffort->text = LocalizationHelper::Format("TEAM_COOP_YOUR_EFFORT", {board.PlayerEffort()});
  labelTeamEffort->text = LocalizationHelper::Format("TEAM_COOP_TEAM_EFFORT", {board.TeamEffort()});
}

void TeamSeasonPointsWidget::SetContent() {
  seasonPointsAmountLabel->text = std::to_string(TeamsService::Teams()->progress->score);
}

// ---------------------------------------------------------------- the board

void MissionsTabView::OnViewActivated() {
  TeamsPageTabViewBase::OnViewActivated();
  if (!CurrentBoard()) return;
  // An entrance that was cut short can leave badges hidden. Its routine is stopped first, so that
  // it does not run on beside a new one, and the tab is reset before initialized is looked at.
  if (std::exchange(isPopping_, false)) {
    popping_.Stop();
    Reset();
  }
  if (!initialized) SetContent();
  initialized = true;
  StartTimers();
}

void MissionsTabView::OnViewDeactivated() {
  TeamsPageTabViewBase::OnViewDeactivated();
  Unsent::Send();
}

void MissionsTabView::OnPageFocusGained() {
  // A finished entrance needs no repair when the page comes back, so the tab then stays as it is.
  if (initialized && isPopping_) OnViewActivated();
}

TeamsPage& MissionsTabView::Page() const { return *object().FindInParents<TeamsPage>(); }

// Needs a current board; OnViewActivated makes sure of one before it calls this.
void MissionsTabView::SetContent() {
  const Board& board = *CurrentBoard();
  missionTooltip->Hide();
  seasonPoints->SetContent();
  tierBlock->SetContent(*this);
  headerBlock->SetContent();
  missions_.clear();
  missionsContent->DestroyChildren();
  for (const Mission& mission : board.missions) {
    // With four columns, badges 0 and 1 get the tip on the left, 2 and 3 on the right, and badge 4
    // begins the next row on the left again.
    const bool isLeft = missions_.size() % kColumns < kColumns / 2;
    MissionBadge& badge = AddRow(missionBadgePrototype, *missionsContent);
    badge.SetContent(mission, *this,
                     isLeft ? MissionTooltip::Alignment::Left : MissionTooltip::Alignment::Right);
    missions_.push_back(badge);
  }
  missionTasksCompleteText->text = LocalizationHelper::Format(
      "TEAM_COOP_TEAM_TASKS_COMPLETE",
      {std::to_string(board.MissionsCompleted()), std::to_string(board.missions.size())});
}

void MissionsTabView::Repopulate() {
  Reset();
  // This has to come before the entrance: it builds the badges that are to pop in, and it would
  // take a raised isPopping_ for an interrupted entrance and stop it.
  OnViewActivated();
  popping_ = task_PopMissions();
}

Routine MissionsTabView::task_PopMissions() {
  constexpr float kDelay = 0.1f, kBetween = 0.07f;  // seconds
  isPopping_ = true;
  for (Object* badge : missionsContent->Children()) badge->SetActive(false);
  co_await Seconds(kDelay);
  // The loop walks its own copy, since SetContent can clear and refill missions_ during the waits.
  const std::vector<Ref<MissionBadge>> badges = missions_;
  for (const Ref<MissionBadge>& badge : badges) {
    badge->object().SetActive(true);
    badge->animator->SetTrigger("Enter");
    co_await Seconds(kBetween);
  }
  isPopping_ = false;
}

void MissionsTabView::OnMissionHighlighted(const MissionBadge& highlighted) {
  const auto corners = UiRect::Of(highlighted.object()).WorldCorners();
  missionTooltip->SetContent(highlighted.Mission(), (corners[1] + corners[2]) / 2,
                             highlighted.TooltipAlignment(), *this);
  // Badges are told apart by address, so the argument must be the very badge held in missions_,
  // not a copy.
  for (const Ref<MissionBadge>& badge : missions_)
    badge->animator->SetTrigger(badge.Get() == &highlighted ? "Highlight" : "Fade");
}

void MissionsTabView::OnTooltipClosed() {
  for (const Ref<MissionBadge>& badge : missions_) badge->animator->SetTrigger("Normal");
}

void MissionsTabView::OnClick_OpenMissionTierRewards() {
  PagesStack::Find("OVERLAY_MISSION_TIER_REWARDS")->Show();
}

void MissionsTabView::OnClick_ShowTeamLeaderboardPopup() { PagesStack::Find("TEAM_LEADERBOARD")->Show(); }

// ---------------------------------------------------------------- boxes

Routine MissionsTabView::task_OpenBoardLootboxes(std::vector<RewardLootbox> lootboxData) {
  for (const RewardLootbox& lootbox : lootboxData) {
    if (lootbox.Claimed()) continue;
    co_await task_OpenBoardLootbox(lootbox);
    // OnLootboxPageClosed raises this flag, so the next claim waits until the player has closed
    // the box before it.
    auto closed = [this] { return lootboxClosed_; };
    co_await Until(closed);
    co_await NextFrame();
  }
}

Routine MissionsTabView::task_OpenBoardLootbox(RewardLootbox lootbox) {
  // Lowered before the claim: a flag still raised from the previous box would let the loop run on
  // at once.
  lootboxClosed_ = false;
  {
    // The inner block ends this scope once the claim is answered, before the popup opens.
    BusyScope busy;
    // Ready missions are collected before the claimed rewards are taken, so that theirs can travel
    // along with the box's request.
    AutocollectUnclaimed();
    const std::vector<std::string> travelAlong = TeamsService::TakeClaimedMissionRewards();
    co_await LootboxService::Async_SendClaimLootbox_TeamsBoard(*this, lootbox.reward, travelAlong, {},
                                                               lootbox.visualization);
  }
  if (!LootboxService::LastRewards()) {  // refused, and the player knows: the board was out of date
    Page().TimerEnd();
    throw Abandoned();
  }
  // The popup can outlast the view, so the callback holds a Ref and checks it instead of relying
  // on this.
  auto closed = [view = Ref<MissionsTabView>(this)] {
    if (view) view->OnLootboxPageClosed();
  };
  LootboxController::OpenLootboxPopup(closed, ItemSource::TeamsLootBox);
}

void MissionsTabView::OnLootboxPageClosed() {
  tierBlock->EvaluateNextBoardLootbox();
  if (TeamsService::NewBoardRetrieved()) object().FindInParents<TeamsSubView>()->OnTimerEnd();
  // Raised last, so that the box loop goes on after the next box has been set up and a new board
  // has been dealt with.
  lootboxClosed_ = true;
}

void MissionsTabView::AutocollectUnclaimed() {
  for (const Ref<MissionBadge>& badge : missions_)
    if (badge->Mission().Claimable()) badge->OnClick();
}

// ---------------------------------------------------------------- the end of a round or season

// A board whose round is over, and which only waits for its last prizes to be collected, says so at once.
void MissionsTabView::StartTimers() {
  const BoardProgress& board = *TeamsService::Teams()->progress->board;
  roundNumberText->text = LocalizationHelper::Format(
      "TEAM_COOP_ROUND", {std::to_string(board.round), std::to_string(board.roundsInSeason)});
  seasonEndTime->SetTimeEndCallback([this] { seasonEndRequested_ = true; });
  roundEndTime->SetTimeEndCallback([this] { roundEndRequested_ = true; });
  ResetTimers();
  seasonEndTime->SetTime(board.seasonEnds);
  roundEndTime->SetTime(board.roundEnds);
}

void MissionsTabView::ResetTimers() {
  seasonEndTime->ResetTimer();
  roundEndTime->ResetTimer();
}

// The message waits while another page is open. A season ends together with its last round.
void MissionsTabView::OnLateFrame() {
  if (!viewActive || !CurrentBoard() || PagesStack::TopmostPage()) return;
  // Both flags are lowered even though one message at most follows, so a round end noted together
  // with the season's brings no second one. The return above leaves them raised, and they are seen
  // again in a later frame.
  const bool season = std::exchange(seasonEndRequested_, false);
  const bool round = std::exchange(roundEndRequested_, false);
  if (season)
    OnTimerEnded("TEAM_COOP_SEASON_END_TITLE", "TEAM_COOP_SEASON_END_DESC", true);
  else if (round)
    OnTimerEnded("TEAM_COOP_ROUND_END_TITLE", "TEAM_COOP_ROUND_END_DESC", false);
}

void MissionsTabView::OnTimerEnded(const char* titleKey, const char* descriptionKey, bool seasonEnd) {
  if (timerExpiredMessageVisible_) return;
  // While a box can be claimed, the missions are left alone, as opening that box collects them
  // too. BoxWaits is asked anew further down instead of being kept, because the collecting comes
  // in between.
  if (!BoxWaits()) AutocollectUnclaimed();
  Unsent::Send();
  if (seasonEnd)
    task_WaitForAlertResponse(titleKey, descriptionKey);
  else if (!BoxWaits() && MenuHasTold())
    GoOnAfterTheEnd();
  else
    ShowEndGenericPopup(titleKey, descriptionKey);
}

// The main page's message about this round has led the player here. True once: when there is no new board
// then, he is told.
bool MissionsTabView::MenuHasTold() {
  const TeamAlertResponse* alert = TeamsService::LastTeamAlert();
  const BoardProgress& board = *TeamsService::Teams()->progress->board;
  // The exchange comes last, so followedAlert_ changes just when season and round match. Starting
  // from 0, an alert with ordinal 7 stores 7 and gives true; the next call compares 7 with 7 and
  // gives false.
  return alert && alert->endedBoardProgress && alert->endedBoardProgress->season == board.season &&
         alert->endedBoardProgress->round == board.round &&
         std::exchange(followedAlert_, alert->ordinal) != alert->ordinal;
}

Routine MissionsTabView::task_WaitForAlertResponse(const char* titleKey, const char* descriptionKey) {
  {
    BusyScope busy;
    co_await TeamsService::Async_QueryTeamAlerts(*this);
  }
  const TeamAlertResponse* alert = TeamsService::LastTeamAlert();
  // With no season end to show, the generic message takes the popup's place.
  if (!alert || !alert->SeasonEndWaits()) {
    ShowEndGenericPopup(titleKey, descriptionKey);
    co_return;
  }
  timerExpiredMessageVisible_ = true;
  TeamSeasonEndPopup::Open(*alert, [view = Ref<MissionsTabView>(this)] {
    if (view) view->GoOnAfterTheEnd();
  });
  UISounds::Play(AudioEnum::PopupOpen);
}

// A box that is ready can still be opened: then the message comes with the next look at the board.
void MissionsTabView::ShowEndGenericPopup(const char* titleKey, const char* descriptionKey) {
  if (BoxWaits()) return;
  timerExpiredMessageVisible_ = true;
  MessageBoxPopup::Tell(LocalizationHelper::Find(titleKey), LocalizationHelper::Find(descriptionKey),
                        "BUTTON_OK", [this] { GoOnAfterTheEnd(); });
}

void MissionsTabView::GoOnAfterTheEnd() {
  // Lowered first, because OnTimerEnded ignores any further end while this is set.
  timerExpiredMessageVisible_ = false;
  Page().TimerEnd();
}

}  // namespace game
