#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "game/data/item_source.h"
#include "game/data/rewards/reward_track.h"
#include "game/garage/lootboxes/clothing_icons_streamer.h"
#include "game/garage/tracks/reputation_track_widgets.h"
#include "game/widgets/lists/long_list_scroll_rect.h"

namespace game {

class RewardTrackUIItemBase;
struct EventData;

// Base of all tracks of rewards: the highest score at the top, and beside the rows a bar that fills up to the
// player's own score. It opens where something waits to be collected, or else at that score.
class RewardTrackScrollerBase : public LongListScrollRect {
 public:
  static constexpr int SCROLLER_STEP_COUNT = 13;  // frames of an animated scroll
  FIELDS_OF(RewardTrackScrollerBase, LongListScrollRect, progressBar, itemPrototype, automaticScrollerCurve,
            zeroPosition_y)
  Ref<ReputationTrackProgressBar> progressBar;
  Ref<RewardTrackUIItemBase> itemPrototype;
  engine::Curve automaticScrollerCurve = engine::Curve::Linear({{0, 0}, {1, 1}});
  float zeroPosition_y = 0;  // of the bar, without any progress

  using Track = std::vector<const RewardTrackItemBase*>;  // lowest score first
  // It keeps the rewards that it shows: a season may be replaced under the open list.
  template <class Item>
  void Populate(int score, const std::vector<Item>& track, engine::Object* container, ItemSource source) {
    auto kept = std::make_shared<const std::vector<Item>>(track);
    Track items;
    for (const Item& item : *kept) items.push_back(&item);
    ClothingIconsStreamer::CheckStreamableContent(*kept);
    Populate(score, std::move(items), container, source);
    kept_ = std::move(kept);
  }
  void Populate(int score, const EventData& event, engine::Object* container);

  int CurrentScore() const { return currentScore; }     // nothing calls it
  const EventData* Event() const { return eventData; }  // of an event's track
  // Whoever holds it may use a reward of the list after others have come.
  std::shared_ptr<const void> Rewards() const { return kept_; }

  virtual void Focus(int score);
  void CenterToCurrentScore();
  void CenterToTopScore() { ScrollToScore(topItemScore); }
  void CenterToBottomScore() { ScrollToScore(0); }
  void OnViewClosed();
  void RegenerateItems() override;
  void OnLateFrame() override;

 protected:
  virtual void UpdateBackgroundColor() {}
  // The k-th row from the top of the window; null when there are fewer.
  RewardTrackUIItemBase* VisibleRow(size_t k) const;

 private:
  void Populate(int score, Track track, engine::Object* container, ItemSource source);
  void ScrollToScore(int score);
  engine::Routine task_ScrollTo(float from, float to);
  void CenterToScoreWidget(int score);
  void ScrollTo(float fromTop);
  float PlaceOf(int score) const;
  float ScrolledBy() const;
  void UpdateProgressBar();

  std::shared_ptr<const void> kept_;
  Track rewardTrackData;  // lowest score first
  Track rewardTrack;      // as shown
  int topItemScore = 0, currentScore = 0;
  ItemSource itemSource = ItemSource::Undefined;
  const EventData* eventData = nullptr;
  engine::Routine scrolling_;
};

}  // namespace game
