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
  engine::Ref<engine::Image> lootboxImage, check, bg;
  engine::Ref<engine::Text> header;
  engine::Ref<engine::CanvasGroup> canvasGroup;

  void SetContent(const RewardLootbox& lootbox, bool highlight);
};

// The next box of the team's board, and the way there. A touch opens all that are ready.
class BoardLootboxWidget : public engine::Component, public engine::ActionTarget {
 public:
  struct ProgressBar {
    FIELDS(ProgressBar, root, fill, fillText)
    engine::Ref<engine::Object> root;
    engine::Ref<engine::Slider> fill;
    engine::Ref<engine::Text> fillText;
    void SetContent(int value, int target) const;
  };
  FIELDS(BoardLootboxWidget, lootboxImage, bgImage, lootboxText_Default, lootboxText_NoSlider, tierText,
         progressBar, rewardTrack, collectOverlays, collectAllOverlays, lockImage, lockAnimator)
  ACTIONS(OnClick)
  engine::Ref<engine::Image> lootboxImage, bgImage, lockImage;
  engine::Ref<engine::Text> lootboxText_Default, lootboxText_NoSlider;  // with the bar, and without
  engine::Ref<engine::Text> tierText;                                   // of what is in it
  ProgressBar progressBar;
  engine::Ref<engine::Object> rewardTrack;  // its children are the places for all boxes of a board
  std::vector<engine::Ref<engine::Object>> collectOverlays, collectAllOverlays;
  engine::Ref<engine::Animator> lockAnimator;

  void SetContent(const RewardLootbox& next, const Board& board, MissionTierBlock& missionTierBlock);
  void OnClick();

  // Those that are ready; of several with the same reward only the first.
  static std::vector<RewardLootbox> GetClaimableLootboxes(const std::vector<const RewardLootbox*>& unclaimed);

 private:
  void SetRewardTrackContent(const Board& board);
  void ShowPicture();

  std::optional<RewardLootbox> nextLootboxData_;
  std::vector<RewardLootbox> claimable_;
  engine::Ref<MissionTierBlock> missionTierBlock_;
};

}  // namespace game
