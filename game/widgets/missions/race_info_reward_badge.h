#pragma once

#include <string>
#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/ui/ui_bank.h"
#include "game/widgets/pictures/track_widgets.h"
#include "game/widgets/rewards/race_reward_item.h"

namespace game {

class RaceInfoRewardBadge;
struct ChallengeMission;
struct LootboxReward;
struct LootboxVisualDefinition;
struct PvERaceMission;
struct PvERewards;

// The list that a mission's badge stands in.
class IRewardBadgeParent {
 public:
  virtual ~IRewardBadgeParent() = default;
  virtual void HandleClickedMission(RaceInfoRewardBadge& raceInfoRewardBadge) = 0;
};

// One mission of an act or a challenge: its number, track, rewards, and how far the player is with it.
class RaceInfoRewardBadge : public engine::Component, public engine::ActionTarget {
 public:
  enum class State { Undefined, Completed, Current, Collectable, Locked, Failed };

  FIELDS(RaceInfoRewardBadge, currencyRewards, lootboxObject, lootboxImage, lootboxTitle, rewardOnlyText,
         levelObject, trackNameText, trackImageWidget, canvasGroup, rewardCanvasGroup, missionNumber,
         lockImage, highlightImage, selector, checkImage, dimmerImage, button)
  ACTIONS(OnClick)
  std::vector<Ref<RaceRewardItem>> currencyRewards;  // what doesn't fit into them isn't shown
  Ref<Object> lootboxObject;
  Ref<Image> lootboxImage;
  Ref<Text> lootboxTitle, rewardOnlyText, trackNameText;
  Ref<Object> levelObject;
  Ref<TrackUIImageWidget> trackImageWidget;
  Ref<CanvasGroup> canvasGroup, rewardCanvasGroup;
  Ref<Text> missionNumber;
  Ref<Object> lockImage, selector, checkImage, dimmerImage;
  Ref<Graphic> highlightImage;
  Ref<Button> button;

  // `missionOrder` counts all missions of the act, `missionIndex` only the races among them.
  void SetPVEContent(const PvERaceMission& mission, int missionOrder, int missionIndex, State state,
                     IRewardBadgeParent& rewardBadgeParent, const std::string& highlightColor);
  void SetChallengeContent(const ChallengeMission& mission, const std::string& levelId, State state,
                           IRewardBadgeParent& rewardBadgeParent);

  int MissionOrder() const { return missionOrder_; }
  State BadgeState() const { return state_; }
  bool Current() const { return current_; }
  bool Selected() const { return selected_; }
  void SetSelected(bool selected);

  void OnClick();

 private:
  void ShowState(engine::Color color);
  void ShowLevel(const std::string& levelId);
  void ShowRewards(const PvERewards& rewards);
  void ShowRewards(const LootboxReward& reward);
  void ShowLootbox(const LootboxVisualDefinition* visual);

  IRewardBadgeParent* parent_ = nullptr;  // holds this badge, so it lives longer
  int missionOrder_ = 0;
  State state_ = State::Undefined;
  bool current_ = false, selected_ = false;
};
ENUM_NAMES(RaceInfoRewardBadge::State, Undefined, Completed, Current, Collectable, Locked, Failed)

}  // namespace game
