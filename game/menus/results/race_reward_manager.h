#pragma once

#include <string>
#include <vector>

#include "engine/core/ordered_map.h"
#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/garage/bikes/getting/tech_points_widget.h"
#include "game/menus/results/booster_widget.h"
#include "game/menus/results/ingame_mission_progress_view.h"
#include "game/widgets/rewards/race_reward_item.h"

namespace game {

struct EventData;
struct LootboxReward;
struct PvERewards;
struct RewardAdPlacement;

// Shows what the race has earned. Everything here is the player's already: the race's end has booked it.
class RaceRewardManager : public Component, public ActionTarget {
 public:
  FIELDS(RaceRewardManager, rewardContentPanel, itemPrototype, defaultRewardItemPadding, noRewardsText,
         techBoosterWidget, cashBoosterWidget, rewardPanelLayoutGroup, doubleRewardsButton, techPointsWidget,
         missionsProgressView)
  Ref<Object> rewardContentPanel;  // a row
  Ref<RaceRewardItem> itemPrototype;
  int defaultRewardItemPadding = 20;  // left and right of one or two lines
  Ref<Object> noRewardsText;
  Ref<BoosterWidget> techBoosterWidget, cashBoosterWidget;
  Ref<CanvasGroup> rewardPanelLayoutGroup;
  Ref<Object> doubleRewardsButton;  // offers a video
  Ref<TechPointsWidgetBase> techPointsWidget;
  Ref<IngameMissionProgressView> missionsProgressView;

  ACTIONS(OnClick_DoubleRewardButton)
  void OnClick_DoubleRewardButton();

  void SetRewards(int positionIndex);
  void InitializeMissionsProgressView() { missionsProgressView->InitializeSequence(); }
  // These two do something the first time only.
  void AnimateRewards();
  void BeginMissionAndRewardsSequence();
  // The first line of that kind.
  static RaceRewardItem* FindRewardItem(const std::string& key);

  void OnStarted() override;
  void OnDestroyed() override { raceRewardItems_.clear(); }

 private:
  void CreatePvERewards(const PvERewards& rewards);
  void CreatePvpRewards(int positionIndex);
  void CreateEventRewards(int positionIndex, const EventData& event);
  void CreateStarEventRewards(const EventData& event);
  void CreateOneReward(const std::string& type, int amount, int boosterAmount = 0, int startAmount = 0);
  void ShowRewardPanel();
  static bool IsRewardDoublingPossible();
  Routine task_DoubleRewards(RewardAdPlacement placement);
  void ShowDoubled(const LootboxReward& rewards);
  Routine task_AnimateRewards();

  static inline OrderedMap<std::string, Ref<RaceRewardItem>> raceRewardItems_;
  std::vector<Ref<RaceRewardItem>> lines_;
  bool sequenceBegun_ = false, rewardsAnimated_ = false;
};

}  // namespace game
