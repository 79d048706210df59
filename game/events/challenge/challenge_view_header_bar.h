#pragma once

#include <string>
#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/goals/challenge_data.h"
#include "game/widgets/counters/timer_view.h"
#include "game/widgets/missions/race_info_reward_badge.h"

namespace game {

// On top of both panels of the challenge: its host, who has something to say, the time left, and the tier.
class ChallengeViewHeaderBar : public engine::Component {
 public:
  using State = RaceInfoRewardBadge::State;
  static constexpr const char* FALLBACK_TEXT = "DAILY_CHALLENGE_WIN_5_RACES";

  FIELDS(ChallengeViewHeaderBar, timerView, mentorName, mentorImage, mentorBabble, tierText, tierHeader,
         tierBadge, header, failedObjects)
  Ref<TimerView> timerView;
  Ref<Text> mentorName;
  Ref<RawImage> mentorImage;
  Ref<Text> mentorBabble, tierText, tierHeader;
  Ref<Graphic> tierBadge;
  Ref<Object> header;
  std::vector<Ref<Object>> failedObjects;  // in place of the header

  void Initialize(const ChallengeData& challenge, State currentMissionState);
  void SetTier(int tier);  // 0: none is chosen
  void SetFailed(bool failed);

 private:
  void SetTime(int64_t endTime);
  void SetHost(const std::string& id);
  void SetBabble(const ChallengeBabbleData& lines, State state);
};

}  // namespace game
