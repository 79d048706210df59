#include "game/race/results/lost_time.h"

#include <algorithm>
#include <array>
#include <functional>
#include <numeric>

#include "game/data/races/bike_snapshot.h"
#include "game/foundation/text/localization_helper.h"
#include "game/race/bike/ghost_recorder.h"

namespace game {
namespace {

using Where = LostTime::Where;
using ByPlace = std::array<float, 3>;  // a value for each Where

constexpr float kHop = 0.7f;  // metres; lower flights over rollers are no jumps
constexpr const char* kWords[] = {"LOST_AT_START", "LOST_IN_BENDS", "LOST_IN_JUMPS"};

Where After(Where last, const BikeSnapshot& now) {
  if (now.cornerPenaltyThreshold > 0) return Where::Bends;
  return std::min(now.frontWheelAltitude, now.rearWheelAltitude) > kHop ? Where::Jumps : last;
}

// Whoever lands badly is slow for a while, also in the bend behind: what he loses there is the jump's until
// he has caught up speed. `lag` is what he loses now, divided among those who are to blame.
void Blame(ByPlace& lag, Where where, float losing) {
  float explained = std::accumulate(lag.begin(), lag.end(), 0.0f);
  if (losing > 0 && losing < explained) {
    for (float& share : lag) share *= losing / explained;
    return;
  }
  if (losing <= 0 || explained < 0) lag = {}, explained = 0;
  lag[static_cast<size_t>(where)] += losing - explained;
}

float SecondsAt(size_t snapshot) { return static_cast<float>(snapshot) / GhostRecorder::RECORDER_FPS; }

}  // namespace

std::optional<LostTime> LostTime::Between(std::span<const BikeSnapshot> ride,
                                          std::span<const BikeSnapshot> faster, bool startCounts) {
  ByPlace lost{}, lag{};
  Where where = Where::Start;
  float behind = 0;
  size_t next = 1;  // of the faster ride's snapshots
  for (size_t i = 0; i < ride.size(); ++i) {
    const float place = ride[i].physicsPosition.x;
    while (next < faster.size() && faster[next].physicsPosition.x < place) ++next;
    if (next >= faster.size()) break;
    const float from = faster[next - 1].physicsPosition.x, to = faster[next].physicsPosition.x;
    const float share = to > from ? std::clamp((place - from) / (to - from), 0.0f, 1.0f) : 0;
    const float now = SecondsAt(i) - SecondsAt(next - 1) - share * SecondsAt(1);
    where = After(where, ride[i]);
    Blame(lag, where, now - behind);
    std::ranges::transform(lost, lag, lost.begin(), std::plus<float>());
    behind = now;
  }
  if (!startCounts) lost[static_cast<size_t>(Where::Start)] = 0;
  const auto most = std::ranges::max_element(lost);
  if (*most < SecondsAt(1)) return {};
  return LostTime{static_cast<Where>(most - lost.begin()), *most};
}

std::string LostTime::InWords() const {
  return LocalizationHelper::Format(kWords[static_cast<size_t>(where)], {Decimal(seconds, 1)});
}

}  // namespace game
