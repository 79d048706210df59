#pragma once

#include <string>

#include "game/data/goals/challenge_data.h"
#include "game/events/challenge/challenge_view_header_bar.h"
#include "game/events/challenge/challenge_widgets.h"
#include "game/menus/map/map_race_info.h"

namespace game {

// The five races of the tier that the player is in: the next one, a box that waits, or another attempt.
class MapRaceInfoChallenge : public MapRaceInfoBase {
 public:
  FIELDS_OF(MapRaceInfoChallenge, MapRaceInfoBase, headerBar, raceLayout, collectLayout, continueLayout,
            completeLayout, watchAdButton, orText, continueButton, continuePrice, continueDescription,
            attemptsText)
  ACTIONS_OF(MapRaceInfoBase, OnClick_Collect, OnClick_WatchAd, OnClick_Continue)
  Ref<ChallengeViewHeaderBar> headerBar;
  Ref<Object> raceLayout, collectLayout, continueLayout, completeLayout;  // one at a time
  Ref<Object> watchAdButton, orText, continueButton;
  Ref<ChallengeContinuePriceItem> continuePrice;
  Ref<Text> continueDescription, attemptsText;

  void Initialize(const std::string& challengeId, std::function<void()> closed);
  void OnClick_StartRace() override;
  void OnClick_Mission(RaceInfoRewardBadge& badge) override;
  void OnClick_Collect();
  void OnClick_WatchAd();
  void OnClick_Continue();

 private:
  using State = RaceInfoRewardBadge::State;
  const ChallengeData* Challenge() const;
  void Fill();
  void ShowInfo(State state, const ChallengeMission* mission);
  void ShowContinue(const ChallengeProgress& progress);
  void TellEndOfChallenge();

  std::string challengeId_;  // the service may fetch its record anew
  State currentMissionState_ = State::Undefined;
};

}  // namespace game
