/*
 * Builds the lines that follow a ladder race and brings them in one at a time. InitializeSequence
 * waits for the ghost response and queues hidden copies of the prototypes in progressItems_;
 * BeginSequence waits for initialized_, shows the first line and lets OnFrame reveal the others by
 * a timer. With an empty queue, a single line explains why there is nothing to see. AddAdRewards
 * appends more lines later and starts the sequence again.
 */
#include "game/menus/results/ingame_mission_progress_view.h"

#include <algorithm>

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/ui/ui.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/data/rewards/lootbox.h"
#include "game/foundation/device/framerate_limiter.h"
#include "game/foundation/text/localization_helper.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/results/session_score.h"
#include "game/services/event_service.h"
#include "game/services/teams_service.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(IngameMissionProgressView);

using Layout = JoinTeamNoMissionProgressItem::Layout;

// The copy stays hidden until ShowNext reaches it, so lines appear in the order of the Add calls.
template <class Item>
Item& IngameMissionProgressView::Add(const Ref<Item>& prototype) {
  Object& line = Object::Copy(prototype->object(), &contentScrollRect->content->object());
  line.SetActive(false);
  progressItems_.push_back(&line);
  return *line.template Find<Item>();
}

void IngameMissionProgressView::InitializeSequence() {
  if (GameModeAccessor::IsEventRace()) object().SetActive(false);  // its own prizes stand there
  // Other modes have no lines to wait for; they count as ready at once, and task_BeginSequence
  // finds the queue empty.
  if (GameSession::CurrentMode() != GameMode::PvpLadder)
    initialized_ = true;
  else if (object().IsActive())
    task_InitializeSequence();
}

Routine IngameMissionProgressView::task_InitializeSequence() {
  co_await Until(GhostsManager::GhostDataResponseReceived);
  progressItems_.clear();
  AddMissions();
  AddPerks();
  AddTickets();
  sequenceStarted_ = false;
  // Set last, because task_BeginSequence waits for it and then judges by whether the queue is
  // empty.
  initialized_ = true;
}

void IngameMissionProgressView::AddMissions() {
  const TeamProgress* race = TeamsService::LastRaceProgress();
  if (!race) return;
  std::vector<MissionProgress> missions = race->missions;
  auto perk =
      std::ranges::find_if(missions, [](const MissionProgress& each) { return !each.perkId.empty(); });
  // The first perk found gets a line of its own ahead of the missions, with a gain of 0. The
  // search runs before the sort, so it goes by the order in which the race listed them.
  if (perk != missions.end()) AddPerk(perk->perkId, 0);
  std::ranges::stable_sort(missions, MissionProgress::MissionProgressComparer());
  for (const MissionProgress& mission : missions) Add(progressItemPrototype).SetContent(mission);
}

void IngameMissionProgressView::AddPerk(const std::string& perkId, int gain) {
  // An empty id means that no perk took part; the callers pass ids on unchecked and rely on this
  // test.
  if (!perkId.empty()) Add(perkProgressItemPrototype).SetContent_Resource(perkId, gain);
}

void IngameMissionProgressView::AddPerks() {
  const RaceEvent* race = RaceEvent::Current();
  if (!race || !race->RaceRewardsPvp) return;
  if (const RewardPlacement* place =
          race->RaceRewardsPvp->ForPosition(SessionScore::GetPlayerPositionIndex())) {
    // The base value and the booster's share are looked at separately, so one gain with a perk in
    // both adds two lines.
    for (const auto* gains : {&place->currencyGain, &place->techPointsGain})
      for (const ResourceGain& gain : *gains)
        for (const ResourceYield* yield : {&gain.baseValue, &gain.boosterValue})
          AddPerk(yield->perkId, yield->perkGain);
    AddPerk(place->reputationGain.perkId, place->reputationGain.perkGain);
  }
  // These do not depend on the player's place, so they are added even when ForPosition finds
  // nothing for it.
  for (const FlatPerkOutcome& present : race->RaceRewardsPvp->flatPerks)
    Add(perkProgressItemPrototype).SetContent_FlatPerk(present);
}

void IngameMissionProgressView::AddTickets() {
  if (!EventService::HasEvent() || !EventService::HasTicketProgress()) return;
  const std::vector<TicketsProgress> tickets = EventService::GetLastTicketsProgress();
  auto perk = std::ranges::find_if(tickets, [](const TicketsProgress& each) { return !each.perkId.empty(); });
  if (perk != tickets.end()) AddPerk(perk->perkId, 0);
  for (const TicketsProgress& each : tickets)
    Add(ticketProgressItemPrototype)
        .SetContent(each.eventData, SessionScore::GetPlayerPositionIndex(), each.fragmentsFrom,
                    each.fragmentsGainedNormal, each.fragmentsGainedPerk);
}

void IngameMissionProgressView::BeginSequence() {
  if (!GameModeAccessor::IsEventRace()) task_BeginSequence();
}

Routine IngameMissionProgressView::task_BeginSequence() {
  co_await Until([this] { return initialized_; });
  // Several calls may have been waiting for initialized_; the exchange lets only the first of them
  // start the sequence.
  if (std::exchange(sequenceStarted_, true)) co_return;
  if (!progressItems_.empty()) {
    ShowNext();
    sequenceRunning_ = true;
    timer_ = badgeAppearInterval;
  } else if (GameSession::CurrentMode() != GameMode::PvpLadder) {
    Explain(Layout::PlayDirtLeague);
  } else if (TeamsService::IsPlayerInTeam()) {
    Explain(Layout::NoMissionProgress);
  } else {
    const bool tooEarly = DataContext::Current().player->FtueProgress() <= FTUEProgress::PvpIntroEnd;
    Explain(tooEarly ? Layout::FtuePvp : Layout::JoinTeam);
  }
  // Adaptive framerate is off while lines come in, and task_SavePowerAgain turns it on again after
  // the last. With only an explanation to show, it is turned on here.
  FramerateLimiter::SetEnableAdaptiveFramerate(!sequenceRunning_);
}

void IngameMissionProgressView::Explain(Layout layout) {
  // This line stays in the queue. If AddAdRewards follows, it is still at the front, and the first
  // new line comes one interval after it.
  JoinTeamNoMissionProgressItem& item = Add(emptyMissionItem);
  item.object().SetActive(true);
  item.SetLayout(layout);
  // The layout must run before the height is read, since the line has only just been added and
  // switched on.
  Ui::Layout(object());
  SetHeight(UiRect::Of(item.object()).Size().y);  // the podium behind it is the better sight
}

void IngameMissionProgressView::SetHeight(float height) {
  UiRect& rect = UiRect::Of(object());
  // The first change saves the full height, so that AddAdRewards can restore it; 0 means that it
  // has not been changed yet.
  if (heightOfList_ == 0) heightOfList_ = rect.size.y;
  rect.size.y = height;
}

void IngameMissionProgressView::OnFrame() {
  if (!sequenceRunning_) return;
  timer_ -= Time::unscaledDelta;
  if (timer_ <= 0) Reveal();
}

void IngameMissionProgressView::Reveal() {
  // Adding the interval instead of resetting the timer carries a late frame over: at -0.05 with an
  // interval of 0.35, the next line comes after 0.30 s.
  timer_ += badgeAppearInterval;
  // Only the reference leaves the queue; the line stays on the screen. The last line is therefore
  // popped one interval after it appeared, and that ends the sequence.
  progressItems_.pop_front();
  if (progressItems_.empty()) {
    sequenceRunning_ = false;
    task_SavePowerAgain();
    return;
  }
  ShowNext();
}

void IngameMissionProgressView::ShowNext() {
  progressItems_.front()->SetActive(true);
  Ui::Layout(object());  // the list ends below it now
  // A scroll still in motion would carry the view away from the new line.
  contentScrollRect->StopMovement();
  contentScrollRect->SetVerticalPosition(0);
}

Routine IngameMissionProgressView::task_SavePowerAgain() {
  co_await Seconds(3);
  FramerateLimiter::SetEnableAdaptiveFramerate(true);
}

void IngameMissionProgressView::AddAdRewards(const LootboxReward& reward) {
  for (const auto& [currency, amount] : reward.currencies)
    Add(adProgressItemPrototype)
        .SetContent(LocalizationHelper::Find(currency), "", amount, UIBank::FindSprite(currency),
                    UIBank::FindColor(currency));
  const PlayerData* player = DataContext::Current().player;
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  // Stays empty without a player, a recent bike or a tech tree, and the line is then shown without
  // that name.
  const std::string tree = bike && bike->TechTree() ? bike->TechTree()->LocalizedName() : "";
  for (const auto& [id, amount] : reward.techPoints)
    Add(adProgressItemPrototype)
        .SetContent(LocalizationHelper::Find(KEY_CURRENCY_TECH_POINTS), tree, amount,
                    UIBank::FindSprite("TECH_TREE_" + id),
                    UIBank::FindColor(id == KEY_TECHPOINTS_KTM_1 ? "KTM_ORANGE" : "TECH_TREE_" + id));
  // An explanation may have shrunk the list to one line, and the rewards need its full height
  // again.
  if (heightOfList_ > 0) SetHeight(heightOfList_);
  // Without this the exchange in task_BeginSequence would take the sequence as already started,
  // and the new lines would stay hidden.
  sequenceStarted_ = false;
  BeginSequence();
}

}  // namespace game
