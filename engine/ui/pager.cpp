/*
 * Keeps pages in a row, each as wide as the view, and slides the row to the chosen one. Choosing a
 * page only records it, unless it is wanted at once; the late frame then arranges the pages,
 * checks the choice against those still there and glides on. A swipe leaves its speed behind, from
 * which the glide starts.
 */
#include "engine/ui/pager.h"

#include <algorithm>
#include <cmath>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/ui/toggle.h"

namespace engine {

COMPONENT(Pager);

namespace {

constexpr float kSwipeSpeed = 250;    // canvas units a second; a faster finger turns the page, however short
constexpr float kSettleTime = 0.08f;  // seconds

}  // namespace

Pager::Pager() {
  horizontal = true;
  vertical = false;
}

int Pager::PageCount() const {
  return content ? int(std::ranges::count_if(content->object().Children(), &Object::activeSelf)) : 0;
}

void Pager::OnEnabled() { GoTo(startPage, true); }

void Pager::GoTo(int page, bool atOnce) {
  if (!content) return;
  // Without pages the upper bound would be -1, below the lower one, which std::clamp doesn't
  // allow.
  page = std::clamp(page, 0, std::max(0, PageCount() - 1));
  bool turned = page != page_;
  page_ = page;
  if (atOnce) {
    ArrangePages();
    content->position.x = PlaceOf(page_);
    speed_ = 0;
  }
  if (turned) pageChanged(page_);
}

void Pager::OnEndDrag(PointerEvent& event) {
  ScrollRect::OnEndDrag(event);
  float width = View().Size().x;
  if (!content || width <= 0) return;
  float at = -content->position.x / width;
  speed_ = velocity.x;
  // The content lies to the left by the pages passed: at width 400 and x = -500 this is 1.25, so a
  // fast swipe to the left goes to page 2, a fast one to the right or a slow one to page 1.
  GoTo(int(speed_ < -kSwipeSpeed ? std::ceil(at) : speed_ > kSwipeSpeed ? std::floor(at) : std::round(at)));
}

void Pager::ArrangePages() {
  float width = View().Size().x, left = 0;
  for (Object* page : content->object().Children()) {
    if (!page->activeSelf()) continue;
    UiRect& rect = UiRect::Of(*page);
    rect.anchorMin = {0, 0};
    rect.anchorMax = {0, 1};
    rect.SetOffsets({left, 0}, {left + width, 0});
    left += width;
  }
  content->anchorMin = content->pivot = {0, 0};
  content->anchorMax = {0, 1};
  content->size = {left, 0};
  content->position.y = 0;
}

void Pager::ShowControls() {
  int count = PageCount();
  if (previousButton) previousButton->interactable = page_ > 0;
  if (nextButton) nextButton->interactable = page_ < count - 1;
  if (!dots || dots->Children().empty()) return;
  while (int(dots->Children().size()) < count) Object::Copy(*dots->Children()[0], dots.Get());
  // Dots beyond the pages are switched off, not removed, and with a single page none shows.
  for (int page = 0; page < int(dots->Children().size()); ++page) {
    Object& dot = *dots->Children()[size_t(page)];
    dot.SetActive(page < count && count > 1);
    if (Toggle* toggle = dot.Find<Toggle>()) toggle->SetSilently(page == page_);
  }
}

void Pager::OnLateFrame() {
  if (!content) return;
  ArrangePages();
  GoTo(page_);  // its page may have gone
  ShowControls();
  if (IsDragging()) return ScrollRect::OnLateFrame();  // measures the finger's speed

  float goal = PlaceOf(page_);
  float at = SmoothDamp(content->position.x, goal, speed_, kSettleTime, Time::unscaledDelta);
  if (std::abs(at - goal) < 0.5f) at = goal, speed_ = 0;
  MoveContent({at, 0});
}

}  // namespace engine
