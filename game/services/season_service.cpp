/*
 * Holds the current season and the player's state in it, and publishes both through DataContext,
 * where the static accessors find them. A fetch gets the state first, then the season from the url
 * that came with it, and replaces the two together. A claim takes a number from claims_ before it
 * is sent. By these numbers a fetch notices that its state is older than a claim and starts over,
 * and Track drops states while claims are unanswered.
 */
#include "game/services/season_service.h"

#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/services/fetch_scope.h"

namespace game {

SERVICE(18, SeasonService);

using Handler = LootboxRewardsHandler;

SeasonService::~SeasonService() {
  // An instance that has been replaced must not wipe what its successor has published.
  if (Instance() == this) Set(nullptr, {});
}

void SeasonService::SetTracker(ISeasonMissionTracking* tracker) {
  if (Instance()) Instance()->tracker_ = tracker;
}

void SeasonService::Set(std::unique_ptr<game::SeasonData> season, const game::SeasonTrack& state) {
  // This frees the former season, so pointers to it or its items must not be kept across a fetch.
  season_ = std::move(season);
  state_ = state;
  DataContext::Current().season = season_.get();
  // Null whenever the season is, so readers never find a state without its season.
  DataContext::Current().seasonTrack = season_ ? &state_ : nullptr;
}

void SeasonService::SetSeasonTrack(const game::SeasonTrack& state) {
  if (!HasSeasonData()) return;
  *SeasonTrack() = state;
  if (PlayerData* player = DataContext::Current().player; player && !state.newAlerts.empty())
    player->AddAlerts(state.newAlerts);
}

void SeasonService::Track(const game::SeasonTrack& state) {
  // A state made before an open claim would show as uncollected what the player has just
  // collected.
  if (!claims_.AllAnswered()) return;
  Tracker() ? Tracker()->UpdateSeasonTracking(state) : SetSeasonTrack(state);
}

// ---------------------------------------------------------------- fetching

Routine SeasonService::Async_GetSeason(RunsOn host) {
  FetchScope fetch(SeasonDataReady);
  try {
    // Noted before the request goes out. If it is 4 here and Last() gives 5 after both downloads,
    // something was claimed in between and the whole fetch is repeated.
    const int claim = claims_.Last();
    Request state = Network().SendPost(Url("/api/season"));
    co_await Succeeded(state);
    const auto answer = AnswerOf<SeasonResponse>(state, NetworkErrorCodes::SeasonState);
    // No url means that there is no season now, and the old one is cleared rather than kept.
    if (answer.seasonDataUrl.empty()) {
      Instance()->Set(nullptr, {});
      co_return;
    }
    Request data = Network().SendGet(answer.seasonDataUrl);
    co_await Succeeded(data);
    auto season =
        std::make_unique<game::SeasonData>(AnswerOf<game::SeasonData>(data, NetworkErrorCodes::SeasonData));
    if (claim != claims_.Last()) {  // the state doesn't know of what has been collected since
      co_await Async_GetSeason(host);
      co_return;
    }
    // This state was asked for after that claim and so covers it. Track takes nothing while claims
    // are open.
    claims_.Answered(claim);
    // Done before Set, so that nobody reads an unprepared track.
    season->seasonRewardTrack.PrepareData();
    Instance()->Set(std::move(season), answer.seasonState);
    // Set has stored the same state already. This second pass hands its new alerts to the player.
    SetSeasonTrack(answer.seasonState);
    UIObservables::Refresh();
  } catch (const Abandoned&) {  // the season before stays
  }
}

// ---------------------------------------------------------------- claims

Routine SeasonService::Async_SendClaimSeasonLevel(RunsOn host, const SeasonRewardTrackState& half,
                                                  const RewardTrackItemBase& item,
                                                  std::function<void()> onComplete) {
  // When Begin refuses, nothing is sent and onComplete doesn't run.
  if (!HasSeasonData() || !TrackClaim::Begin(item, ItemSource::Season)) co_return;
  const bool credited = !item.ClaimNeedsServerResponse();
  std::string url =
      Url("/api/season/claim",
          {{"score", std::to_string(item.score)},
           {"seasonId", SeasonData()->id},
           {"trackId", half.requireSeasonPass ? REWARD_TRACK_TYPE_PAID : REWARD_TRACK_TYPE_FREE}});
  co_await task_Claim(host, url, NetworkErrorCodes::SeasonLevelClaim, credited, std::move(onComplete));
}

Routine SeasonService::Async_SendClaimSeasonMission(RunsOn host, MissionData& mission,
                                                    std::function<void()> onComplete) {
  if (!HasSeasonData()) co_return;
  mission.OnCollected_Local();
  mission.GiveRewardPoints_Local();
  const bool credited = !mission.ClaimNeedsServerResponse();
  if (credited) {
    mission.GiveCurrencies_Local();
  } else {
    // The contents come with the answer, so until then the handler knows only the look of the box.
    // A mission that needs the answer must therefore have a lootbox.
    Handler::Expect(mission.rewards.lootbox->visual);
  }
  std::string url =
      Url("/api/season/mission/claim", {{"missionId", mission.id}, {"seasonId", SeasonData()->id}});
  co_await task_Claim(host, url, NetworkErrorCodes::SeasonMissionClaim, credited, std::move(onComplete));
}

// What the player has been credited with already is only confirmed, and nobody waits for that.
Routine SeasonService::task_Claim(RunsOn, std::string url, long code, bool credited,
                                  std::function<void()> onComplete) {
  // The number is drawn here, before the request is sent, so a fetch already under way sees that
  // it has been overtaken.
  auto take = [credited, claim = claims_.Next()](const SeasonClaimResponse& answer) {
    claims_.Answered(claim);
    // Before it was answered, the state was dropped as an old one.
    if (answer.seasonState) Track(*answer.seasonState);
    // Credited money needs no showing, so only the expectation is cleared; otherwise the handler
    // gets the goods from the answer.
    credited ? Handler::ClearLastRewards() : Handler::Hook_SeasonClaim(answer);
  };
  Request request = Post<SeasonClaimResponse>(url, code, take);
  // onComplete is not called on this path, and the answer still goes through `take` when it comes.
  if (credited) co_return;
  co_await Succeeded(request);
  if (onComplete) onComplete();
}

}  // namespace game
