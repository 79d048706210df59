#pragma once

#include <functional>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/item_source.h"
#include "game/data/rewards/reward_track.h"
#include "game/dialogue/tutorial_button.h"
#include "game/garage/tracks/reputation_track_badges.h"
#include "game/garage/tracks/reputation_track_widgets.h"
#include "game/widgets/lists/long_list_scroll_rect.h"

namespace game {

class RewardTrackScrollerBase;

// Base of the rows of all tracks: the score, a badge for each reward at it, and the button that collects.
// What a claim does is up to the track.
class RewardTrackUIItemBase : public LongListItem {
 public:
  FIELDS_OF(RewardTrackUIItemBase, LongListItem, scoreLimit, activeBackground, barSeparator, repRankSize,
            repDefaultSize, repDefaultColor, cashBadge, lootboxBadge, unlockBadge, ultimateBadge,
            newRankBadge, trailBadge, collectButton, tutorialButton, dimCanvasGroups, RankItemBG,
            ultimateEnabled)
  Ref<Text> scoreLimit;
  Ref<Image> activeBackground, barSeparator;
  float repRankSize = 30, repDefaultSize = 22;
  engine::Color repDefaultColor{0.5f, 0.5f, 0.5f, 1};
  Ref<ReputationTrackCashBadge> cashBadge;
  Ref<ReputationTrackLootboxBadge> lootboxBadge;
  Ref<ReputationTrackUnlockBadge> unlockBadge;
  Ref<ReputationTrackUltimateBadge> ultimateBadge;
  Ref<ReputationTrackNewRankBadge> newRankBadge;
  Ref<ReputationTrackTrailEffectBadge> trailBadge;
  Ref<ReputationTrackCollectButton> collectButton;
  Ref<TutorialButton> tutorialButton;
  std::vector<Ref<CanvasGroup>> dimCanvasGroups;  // paler once it is collected
  Ref<Image> RankItemBG;
  bool ultimateEnabled = true;

  using Track = std::vector<const RewardTrackItemBase*>;
  int Score() const { return score; }
  int PrevLevelScore() const { return prevLevelScore; }  // nothing calls it
  int NextLevelScore() const { return nextLevelScore; }  // nothing calls it
  engine::Color LeagueColor() const { return leagueColor; }

  virtual void SetContent(const RewardTrackItemBase* item, const Track& track, int currentScore,
                          ItemSource itemSource);
  virtual void OnCollect(ReputationTrackCollectButton* collectButton);
  virtual void RefreshItem();

 protected:
  RewardTrackScrollerBase* Scroller() const;
  // Money is the player's at once, a box opens when it comes, and all else is shown when the server has
  // granted it. `claim` asks the server, and runs what it is given when the answer is there. The item must
  // live as long.
  using Claim = std::function<engine::Routine(std::function<void()> answered)>;
  void Collect(const RewardTrackItemBase& item, ItemSource source, const Claim& claim);
  // Opens the box that `claim` will bring.
  void OpenLootbox(ItemSource source, engine::Routine claim);
  // When the server has granted what is no money and no box.
  void cb_OnUnlockClaimComplete(const RewardTrackItemBase& item);

  const RewardTrackItemBase* rewardTrackItemData = nullptr;
  Track rewardTrackData;
  ItemSource itemSource = ItemSource::Undefined;
  int score = 0, currentScore = 0, prevLevelScore = 0, nextLevelScore = 0, index = -1;

 private:
  void ShowState(const RewardTrackItemBase& item);
  void EnableBadge(const RewardTrackItemBase& item, bool highlighted, bool ultimate);
  engine::Color leagueColor;
};

}  // namespace game
