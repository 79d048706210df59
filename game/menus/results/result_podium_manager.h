#pragma once

#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "game/menus/results/result_podium.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/race/results/session_score.h"

namespace game {

class PodiumAnimationDriver;
struct VictoryAnimationData;

// Puts the first four of a race on the podium with what they wore and rode, glad or sad by their place.
class ResultPodiumManager : public Component {
 public:
  static constexpr int RESULT_PODIUM_COUNT = 4;
  FIELDS(ResultPodiumManager, podiums, resultVisuals)
  std::vector<Ref<ResultPodium>> podiums;     // plates, the winner's first
  std::vector<Ref<AvatarSet>> resultVisuals;  // and riders

  void Initialize();
  void ShowPlates(bool shown);  // with the names of the riders
  bool StreamingDone() const { return streamingCount_ == 0; }
  void InitializeWinnerAnimation();  // in a race of more than two

 private:
  void HideExtraPodiums();
  void InitializeCombiners();
  void InitializePodiums();
  std::string DressPlayer(AvatarSet& visual);  // gives the victory animation
  std::string DressOpponent(AvatarSet& visual, const OpponentData& opponent);
  void SetWinningAnimation(const std::string& id);
  Routine task_WaitForStreaming(Ref<AvatarSet> avatarSet, int position);

  int streamingCount_ = 0;
  Ref<PodiumAnimationDriver> winnerAnimDriver_;
  const VictoryAnimationData* victoryAnimation_ = nullptr;
};

}  // namespace game
