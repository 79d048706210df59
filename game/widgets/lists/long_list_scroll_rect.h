#pragma once

#include <array>
#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"

namespace game {

class LongListScrollRect;

// A row that shows now this entry of a long list, now that one. Its LayoutElement says how high it is.
class LongListItem : public engine::Component {
 public:
  FIELDS(LongListItem)
  Ref<LongListScrollRect> scroller;
  float ItemHeight() const;
};

// A place of a leaderboard. The first three have a medal.
class LeaderboardItemBase : public LongListItem {
 public:
  FIELDS_OF(LeaderboardItemBase, LongListItem, placementLabel, medal)
  Ref<Text> placementLabel;
  Ref<Image> medal;

 protected:
  void ShowPlace(int index, engine::Color color = {1, 1, 1, 1});  // of a place without a medal
};

class LeaderboardScroller : public engine::ScrollRect {
 public:
  FIELDS_OF(LeaderboardScroller, engine::ScrollRect)
};

// A list of any length that is made of a windowful of rows: one that leaves at the top comes back at the
// bottom with another entry. Fast swipes let it glide further. Its content is a column without spacing that
// hangs from the top of the view. A list derives from it, calls Populate and fills rows in RegenerateItems.
class LongListScrollRect : public engine::ScrollRect {
 public:
  FIELDS_OF(LongListScrollRect, engine::ScrollRect, gestureSensitivityMin, gestureSensitivityMax, maxSpeed,
            emptyMessage)
  static constexpr float MIN_GESTURE_DELTA = 10;         // pixels of a phone in one step of a drag
  static constexpr float MIN_SPEED_AFTER_GESTURE = 100;  // canvas units a second
  float gestureSensitivityMin = 0.2f, gestureSensitivityMax = 0.4f;
  float maxSpeed = 1;
  Ref<Object> emptyMessage;  // shown instead of no rows

  int FirstItemIndex() const { return firstItemIndex; }
  // Where the content stands when the window begins with that entry.
  float GetItemY(int itemIndex) const;
  // Lets go of all rows until it is populated again.
  virtual void OnDeactivated();

  void OnStarted() override;
  void OnLateFrame() override;
  void OnDisabled() override;
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;

 protected:
  // Copies the prototype, which stands outside the content, and shows `count` entries from about `first` on.
  void Populate(const LongListItem& prototype, int count, int first = 0);
  // Scrolls until entry `first`, one of the window, stands at the top, as far as the list reaches.
  void StandAt(int first);
  // Gives itemsCache[k] the entry firstItemIndex + k. Every row of the cache has one.
  virtual void RegenerateItems() = 0;

  std::vector<Ref<LongListItem>> itemsCache;
  int firstItemIndex = 0, maxItemCount = 0;
  float spacing = 0;  // the height of a row
  float topMargin = 0, bottomMargin = 0;
  float cachedScrollRect_y = 0;
  bool contentInitialized = false, updatedInLastFrame = false;

 private:
  int LastWindowStart() const { return maxItemCount - int(itemsCache.size()); }
  void AddRows(const LongListItem& like);
  void FollowContent();
  void ShiftWindow(int rows);
  void EaseDeceleration();
  void RecordVelocity(float fingerWay);
  void Accelerate(float fingerWay);

  std::array<engine::Vec2, 10> velocityMemory_;
  size_t samples_ = 0;
  double dragTimeStamp_ = 0, gestureTimeStamp_ = 0;
  float defaultDecelerationRate_ = 0;
};

}  // namespace game
