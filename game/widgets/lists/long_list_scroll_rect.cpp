/*
 * Shows a long list with a few rows that are used again as it scrolls. Populate makes enough rows
 * for the view and places the content. From then on OnLateFrame lets ScrollRect move the content,
 * and FollowContent turns whole rows of that way into steps of firstItemIndex, with
 * RegenerateItems filling the rows. The drag handlers collect speeds and raise decelerationRate,
 * which EaseDeceleration lowers again after the drag.
 */
#include "game/widgets/lists/long_list_scroll_rect.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/math/numbers.h"
#include "engine/ui/layout.h"
#include "engine/ui/theme.h"
#include "engine/ui/ui.h"
#include "game/ui/ui_bank.h"
#include "game/widgets/helpers/phone_pixels.h"

namespace game {

COMPONENT(LongListItem);
COMPONENT(LeaderboardItemBase);
COMPONENT(LeaderboardScroller);

namespace {

// Beyond those that fill the view: a view of 500 with rows of 120 gets 5 + 2 = 7.
constexpr int kSpareRows = 2;

}  // namespace

// The index counts from 0 and must not be negative, since it picks the medal: 0 gives "1." and
// gold, 3 gives "4." and no medal.
void LeaderboardItemBase::ShowPlace(int index, Color color) {
  constexpr const char* kMedals[] = {"SEASON_BADGE_GOLD", "SEASON_BADGE_SILVER", "SEASON_BADGE_BRONZE"};
  const bool wins = index < std::ssize(kMedals);
  placementLabel->text = std::to_string(index + 1) + ".";
  placementLabel->color = wins ? Theme::ColorOf("DARK") : color;
  medal->object().SetActive(wins);
  if (wins) medal->color = UIBank::FindColor(kMedals[index]);
}

// Without a LayoutElement the height is 0, and Populate then makes no rows.
float LongListItem::ItemHeight() const {
  const LayoutElement* element = object().Find<LayoutElement>();
  return element ? element->preferredHeight : 0;
}

// The rate set up for the list is the floor that Accelerate and EaseDeceleration keep to.
void LongListScrollRect::OnStarted() { defaultDecelerationRate_ = decelerationRate; }

void LongListScrollRect::OnDisabled() {
  ScrollRect::OnDisabled();
  StopMovement();
}

void LongListScrollRect::OnDeactivated() {
  if (content) content->object().DestroyChildren();
  itemsCache.clear();
  // Keeps OnLateFrame from working on rows that are gone, until Populate has made new ones.
  contentInitialized = false;
}

void LongListScrollRect::Populate(const LongListItem& prototype, int count, int first) {
  LongListScrollRect::OnDeactivated();
  if (emptyMessage) emptyMessage->SetActive(count <= 0);
  spacing = prototype.ItemHeight();
  if (!content || spacing <= 0) return;
  const LayoutGroup* column = content->object().Find<LayoutGroup>();
  topMargin = column ? column->padding.top : 0;
  bottomMargin = column ? column->padding.bottom : 0;
  maxItemCount = std::max(count, 0);
  // AddRows counts rows by the view's height, so the layout has to be done before it. The second
  // one below gives the content its height with the rows in it.
  Ui::Layout(object());
  AddRows(prototype);

  firstItemIndex = std::clamp(first, 0, LastWindowStart());
  movementType = LastWindowStart() > 0 ? ScrollMovement::Unrestricted : ScrollMovement::Elastic;
  RegenerateItems();
  Ui::Layout(object());
  StopMovement();
  // A list that is all window can begin anywhere only by scrolling.
  float hidden = std::max(0.0f, content->Size().y - View().Size().y);
  content->position.y =
      LastWindowStart() > 0 ? GetItemY(firstItemIndex) : std::clamp(float(first) * spacing, 0.0f, hidden);
  cachedScrollRect_y = content->position.y;
  contentInitialized = true;
}

void LongListScrollRect::StandAt(int first) {
  const float hidden = std::max(0.0f, content->Size().y - View().Size().y);
  // When firstItemIndex was held at 43, entry 45 with rows of 100 asks for position 200; the clamp
  // stops at the content's end.
  ShiftContent({0, std::clamp(float(first - firstItemIndex) * spacing, 0.0f, hidden) - content->position.y});
}

void LongListScrollRect::AddRows(const LongListItem& like) {
  int rows = std::min(maxItemCount, int(std::ceil(View().Size().y / spacing)) + kSpareRows);
  while (int(itemsCache.size()) < rows) {
    Object& row = Object::Copy(like.object(), &content->object());
    itemsCache.emplace_back(row.Find<LongListItem>())->scroller = this;
    row.SetActive(true);
  }
}

float LongListScrollRect::GetItemY(int itemIndex) const {
  if (itemIndex == 0 || !content || spacing <= 0) return 0;
  float height = View().Size().y;
  if (itemIndex == LastWindowStart()) return content->Size().y - height;
  int rows = int(height / spacing);
  // A view of 500 with rows of 120 and margins of 10 each holds 4 whole rows: 250 - 20 - 20 = 210.
  // An odd number of rows adds one row's height.
  return height / 2 - (height - float(rows) * spacing) - (topMargin + bottomMargin) +
         (rows % 2 ? spacing : 0);
}

void LongListScrollRect::OnLateFrame() {
  updatedInLastFrame = false;
  if (!contentInitialized || !content) return;
  ScrollRect::OnLateFrame();
  // Comes after the base class has moved the content, so the rows fit the position that this frame
  // shows.
  FollowContent();
  EaseDeceleration();
  updatedInLastFrame = true;
}

void LongListScrollRect::FollowContent() {
  if (itemsCache.empty()) return;
  size_t rows = itemsCache.size();
  AddRows(*itemsCache.front());  // the window may have grown
  bool grown = itemsCache.size() > rows;
  // More rows can leave the window reaching past the last entry, so it steps back before the
  // position is read.
  if (int beyond = firstItemIndex - LastWindowStart(); beyond > 0) ShiftWindow(-beyond);

  // The window is right while the content stands within a row of its first row's top.
  float y = content->position.y;
  // With rows of 100 and no margin, 250 gives 2 and leaves the content at 50, while -30 gives -1
  // and leaves it at 70.
  int wanted = y > spacing + topMargin ? int(std::ceil((y - topMargin) / spacing)) - 1
               : y < topMargin         ? int(std::floor((y - topMargin) / spacing))
                                       : 0;
  int shift = std::clamp(wanted, -firstItemIndex, LastWindowStart() - firstItemIndex);
  if (shift != 0) ShiftWindow(shift);
  if (shift != 0 || grown) RegenerateItems();
  // A step cut short by the clamp means that an end of the list is reached, so the content may
  // spring back there.
  if (wanted != 0) movementType = shift == wanted ? ScrollMovement::Unrestricted : ScrollMovement::Elastic;
  cachedScrollRect_y = content->position.y;
}

// Rows that stay keep their entry, so only those that come round get new words and pictures.
void LongListScrollRect::ShiftWindow(int rows) {
  firstItemIndex += rows;
  // The content moves against the step, so the rows that stay don't jump on the screen.
  ShiftContent({0, -float(rows) * spacing});
  int count = int(itemsCache.size());
  // In C++ the remainder of a negative number is negative, hence the second one: with 7 rows, -1
  // becomes 6 and the last row comes to the front. There must be at least one row, which
  // FollowContent checks.
  std::ranges::rotate(itemsCache, itemsCache.begin() + (rows % count + count) % count);
  // Puts the siblings in the order of itemsCache, from which the column lays them out.
  for (const Ref<LongListItem>& row : itemsCache) row->object().SetAsLastSibling();
}

void LongListScrollRect::EaseDeceleration() {
  constexpr float kEasing = 0.07f;  // in a thirtieth of a second
  if (IsDragging() || decelerationRate <= defaultDecelerationRate_) return;
  // The power makes the easing independent of the frame rate: 7% of the gap at 30 frames a second,
  // about 3.6% at 60.
  decelerationRate =
      Lerp(decelerationRate, defaultDecelerationRate_, 1 - std::pow(1 - kEasing, 30 * Time::unscaledDelta));
  // Easing alone would only come nearer and nearer, so the last bit is skipped.
  if (decelerationRate - defaultDecelerationRate_ < 0.01f) decelerationRate = defaultDecelerationRate_;
}

void LongListScrollRect::OnBeginDrag(PointerEvent& event) {
  ScrollRect::OnBeginDrag(event);
  dragTimeStamp_ = gestureTimeStamp_ = Time::unscaledNow;
  decelerationRate = defaultDecelerationRate_;
  samples_ = 0;
}

void LongListScrollRect::OnDrag(PointerEvent& event) {
  // Only the list's own two ends resist a finger, not those of its window.
  float heading = content ? content->position.y + View().FromScreen(event.position).y -
                                View().FromScreen(event.position - event.movement).y
                          : 0;
  bool nearAnEnd =
      (firstItemIndex == 0 && heading <= spacing) || (firstItemIndex == LastWindowStart() && heading >= 0);
  // Set before the base class handles the drag, so that this very movement already meets the right
  // resistance.
  movementType = nearAnEnd ? ScrollMovement::Elastic : ScrollMovement::Unrestricted;
  ScrollRect::OnDrag(event);
  RecordVelocity(PhonePixels() * event.movement.y);
  // Takes the window's own pixels, as Accelerate divides by the screen's height itself.
  Accelerate(event.movement.y);
}

void LongListScrollRect::OnEndDrag(PointerEvent& event) {
  ScrollRect::OnEndDrag(event);
  if (std::abs(PhonePixels() * event.movement.y) > MIN_GESTURE_DELTA && samples_ > 1) {
    // The last movement before letting go is often slower than the swipe, so the fastest sample
    // sets the speed.
    Vec2 fastest = std::ranges::max(std::span(velocityMemory_).first(samples_), {}, &Vec2::Length);
    if (fastest != Vec2{}) velocity = fastest;
  }
  if (std::abs(velocity.y) < MIN_SPEED_AFTER_GESTURE) StopMovement();
  Accelerate(event.movement.y);
}

void LongListScrollRect::RecordVelocity(float fingerWay) {
  auto seconds = float(Time::unscaledNow - std::exchange(gestureTimeStamp_, Time::unscaledNow));
  float strength = std::abs(fingerWay) > MIN_GESTURE_DELTA ? std::abs(seconds * fingerWay) : 0;
  // A step of 40 in 0.02 seconds has strength 0.8, if it exceeds MIN_GESTURE_DELTA; a smaller one
  // stops the content.
  velocity *= std::min(strength, maxSpeed);
  bool reversed = std::ranges::any_of(std::span(velocityMemory_).first(samples_),
                                      [this](Vec2 sample) { return sample.y * velocity.y < 0; });
  // A pause or a turn forgets the samples, so that OnEndDrag can't pick a speed from the way
  // before it.
  if (Approximately(strength, 0) || reversed) {
    velocityMemory_[0] = {};
    samples_ = 1;
    return;
  }
  if (samples_ == velocityMemory_.size()) {
    // The memory is full: the oldest sample makes room at the end.
    std::shift_left(velocityMemory_.begin(), velocityMemory_.end(), 1);
    --samples_;
  }
  velocityMemory_[samples_++] = velocity;
}

void LongListScrollRect::Accelerate(float fingerWay) {
  auto seconds = float(Time::unscaledNow - dragTimeStamp_);
  // Avoids dividing by almost nothing, as when OnDrag and OnEndDrag share a frame. The time stamp
  // stays, so the next call measures from the earlier one.
  if (seconds <= 0.001f) return;
  dragTimeStamp_ = Time::unscaledNow;
  float speed = std::abs(fingerWay / seconds / Screen::Size().y);  // screen heights a second
  // 20 pixels in 0.02 seconds on a screen 2000 high are a speed of 0.5, which adds half of
  // gestureSensitivityMax.
  float rate = decelerationRate + speed * Lerp(gestureSensitivityMin, gestureSensitivityMax, 2 * speed);
  decelerationRate = std::clamp(rate, defaultDecelerationRate_, 1.0f);
}

}  // namespace game
