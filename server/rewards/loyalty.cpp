#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/tables.h"
#include "server/calendar/calendar.h"
#include "server/rewards/reward_book.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

// The calendar of daily presents: one a day, in order, whichever days the player comes. Its tracks take
// turns. It waits until he has raced a little: the first minutes are for riding.
namespace server {

namespace {

constexpr int kFirstRaces = 3;

struct LoyaltyDays {
  FIELDS(LoyaltyDays, day)
  Bookmark day;
};

const std::vector<game::CustomRewardTrackData>& Tracks() {
  return game::DataContext::Current().tables->customRewardTracks->customTracks;
}

bool IsLoyaltyTrack(const game::CustomRewardTrackData& track) {
  return track.id.starts_with("LOYALTY") && !track.rewardTrack.empty();
}

// The one after that in the table, and after the last the first again. Null without any.
const game::CustomRewardTrackData* TrackAfter(const std::string& id) {
  const auto& tracks = Tracks();
  auto from = std::ranges::find(tracks, id, &game::CustomRewardTrackData::id);
  size_t start = from == tracks.end() ? 0 : size_t(from - tracks.begin()) + 1;
  for (size_t i = 0; i < tracks.size(); ++i)
    if (const auto& track = tracks[(start + i) % tracks.size()]; IsLoyaltyTrack(track)) return &track;
  return nullptr;
}

void Begin(game::LoyaltyTrackState& state, const game::CustomRewardTrackData* track) {
  state = {};
  if (!track) return;
  state.trackId = track->id;
  for (size_t day = 0; day < track->rewardTrack.size(); ++day) state.unclaimed.push_back(int(day));
}

Answer Claim(Request& request) {
  int index = request.Number("index");
  game::LoyaltyTrackState& state = request.account->player.loyaltyTrackState;
  game::LoyaltyTrackClaimResponse answer;
  const auto* track = game::FindById(Tracks(), state.trackId);
  if (track && state.CanCollect(index) && size_t(index) < track->rewardTrack.size()) {
    state.LocalClaimReward(index);
    answer.rewards = Give(request, RewardOf(request, track->rewardTrack[size_t(index)]));
  }
  answer.loyaltyState = state;
  return WithStates(request, std::move(answer));
}

class Loyalty : public Subject {
 public:
  std::vector<Route> Routes() const override { return {{"POST", "/api/loyaltyTrack/claim", Claim}}; }

  void CatchUp(Request& request) override {
    if (request.account->player.statistics.gameplay.racesFinished < kFirstRaces) return;
    game::LoyaltyTrackState& state = request.account->player.loyaltyTrackState;
    const bool gone = !game::FindById(Tracks(), state.trackId);
    if (!request.account->State<LoyaltyDays>().day.TurnTo(kDays, request.now) && !gone) return;
    if (gone || state.unclaimed.empty()) Begin(state, TrackAfter(state.trackId));
    state.trackIndex = state.unclaimed.empty() ? 0 : state.unclaimed.front();
    state.canClaim = !state.unclaimed.empty();
  }
};

}  // namespace

SUBJECT(Loyalty);

}  // namespace server
