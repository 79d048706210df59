#pragma once

#include <optional>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/data/teams/teams.h"

namespace game {

class MissionTierBlock;

// A box of the board, in the row of all.
class BoardRewardHeaderItem : public engine::Component {
 public:
  FIELDS(BoardRewardHeaderItem, lootboxImage, header, check, bg, canvasGroup)
  Ref<Image> lootboxImage, check, bg;
  Ref<Text> header;
  Ref<CanvasGroup> canvasGroup;

  void SetContent(const RewardLootbox& lootbox, bool highlight);
};

// The next box of the team's board, and the way there. A touch opens all that are ready.
class BoardLootboxWidget : public engine::Component, public engine::ActionTarget {
 public:
  struct ProgressBar {
    FIELDS(ProgressBar, root, fill, fillText)
    Ref<Object> root;
    Ref<Slider> fill;
    Ref<Text> fillText;
    void SetContent(int value, int target) const;
  };
  FIELDS(BoardLootboxWidget, lootboxImage, bgImage, lootboxText_Default, lootboxText_NoSlider, tierText,
         progressBar, rewardTrack, collectOverlays, collectAllOverlays, lockImage, lockAnimator)
  ACTIONS(OnClick)
  Ref<Image> lootboxImage, bgImage, lockImage;
  Ref<Text> lootboxText_Default, lootboxText_NoSlider;  // with the bar, and without
  Ref<Text> tierText;                                   // of what is in it
  ProgressBar progressBar;
  Ref<Object> rewardTrack;  // its children are the places for all boxes of a board
  std::vector<Ref<Object>> collectOverlays, collectAllOverlays;
  Ref<Animator> lockAnimator;

  void SetContent(const RewardLootbox& next, const Board& board, MissionTierBlock& missionTierBlock);
  void OnClick();

  // Those that are ready; of several with the same reward only the first.
  static std::vector<RewardLootbox> GetClaimableLootboxes(const std::vector<const RewardLootbox*>& unclaimed);

 private:
  void SetRewardTrackContent(const Board& board);
  void ShowPicture();

  std::optional<RewardLootbox> nextLootboxData_;
  std::vector<RewardLootbox> claimable_;
  Ref<MissionTierBlock> missionTierBlock_;
};

}  // namespace game
