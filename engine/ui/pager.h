#pragma once

#include "engine/ui/scroll_rect.h"
#include "engine/ui/selectable.h"

namespace engine {

// Pages side by side, of which a swipe brings the next. They are the active children of `content`, each as
// large as the view, and may come and go at any time.
class Pager : public ScrollRect, public ActionTarget {
 public:
  FIELDS_OF(Pager, ScrollRect, startPage, dots, previousButton, nextButton)
  ACTIONS(Previous, Next)
  Pager();

  int startPage = 0;                           // shown whenever the pager is switched on
  Ref<Object> dots;                            // its first child, a Toggle, is copied for each page
  Ref<Selectable> previousButton, nextButton;  // pale where there is no such page
  Event<int> pageChanged;

  int PageCount() const;
  int CurrentPage() const { return page_; }  // the one that is shown, or on its way there
  void GoTo(int page, bool atOnce = false);
  void Previous() { GoTo(page_ - 1); }
  void Next() { GoTo(page_ + 1); }

  void OnEnabled() override;
  void OnEndDrag(PointerEvent& event) override;
  void OnScroll(float notches) override { GoTo(page_ + (notches < 0 ? 1 : -1)); }
  void OnLateFrame() override;

 private:
  void ArrangePages();
  void ShowControls();
  float PlaceOf(int page) const { return -float(page) * View().Size().x; }

  int page_ = 0;
  float speed_ = 0;  // canvas units a second, on the way to the page
};

}  // namespace engine
