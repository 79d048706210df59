/*
 * Keeps the registered pages and the open ones, the latter from bottom to top. Pages register when
 * they start, Push and Pop change the open list, and both finish with Arrange, which derives
 * sorting order, visibility and the header's place from the list alone. The lists hold references
 * that turn null when a page is destroyed, so the code skips or drops such entries before using
 * them.
 */
#include "game/ui/pages_stack.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "game/foundation/exceptions.h"
#include "game/ui/menu_header.h"

namespace game {

using engine::Ref;

PagesStack::PagesStack() {
  if (instance_) throw SingletonObjectAlreadyExistsException("PageStack not null");
  instance_ = this;
}

void PagesStack::Dispose() {
  // Only the stack that holds the static place may free it.
  if (instance_ == this) instance_ = nullptr;
}

void PagesStack::RegisterPage(Page* page) {
  if (!page || page->PageId().empty()) return;
  if (!instance_) return engine::Log::Warning("PagesStack", "No page manager for \"" + page->PageId() + "\"");
  auto& pages = instance_->registeredPages_;
  // Compares the page itself, not its id: two pages with one id are both kept, and Find returns
  // the earlier while it lives.
  if (std::none_of(pages.begin(), pages.end(), [page](const Ref<Page>& known) { return known == page; }))
    pages.emplace_back(page);
}

Page* PagesStack::Find(std::string_view pageId) {
  if (!instance_ || pageId.empty()) return nullptr;
  for (const Ref<Page>& page : instance_->registeredPages_)
    if (page && page->PageId() == pageId) return page.Get();
  return nullptr;
}

void PagesStack::Push(Page* page) {
  if (!instance_ || !page) return;
  // Removed before it is added, so a page is in the list once at most: A, B, C becomes B, C, A
  // when A is pushed.
  std::erase_if(instance_->stack_, [page](const Ref<Page>& open) { return open == page; });
  instance_->stack_.emplace_back(page);
  instance_->Arrange();
}

void PagesStack::Arrange() {
  // Has to come first: the loop dereferences each entry, and the depths should have no gaps.
  std::erase_if(stack_, [](const Ref<Page>& open) { return !open; });
  bool hidden = false, frozen = false, dialogsOnly = true;
  const Page* lowestDialog = nullptr;
  // Goes from the top down, so hidden and frozen tell of the pages above the current one; its own
  // type is added after it has been set.
  for (int depth = int(stack_.size()) - 1; depth >= 0; --depth) {
    Page& page = *stack_[size_t(depth)];
    if (Canvas* canvas = page.Canvas()) {
      canvas->overrideSorting = true;
      canvas->sortingOrder = Page::BASE_SORT_ORDER + depth;
    }
    if (CanvasGroup* group = page.CanvasGroup()) {
      // Under a still picture a page is made inactive but gets its alpha back, so it is seen
      // without taking touches. Under a full page alpha is 0.
      group->SetVisible(!hidden && !frozen);
      group->alpha = hidden ? 0 : 1;  // the still picture has only the 3D scene, so a page stays on top of it
    }
    hidden |= page.pageType == PageType::Fullscreen;
    frozen |= page.StandsOnScreenGrab();
    dialogsOnly &= page.pageType == PageType::Popup;
    // Ends as the lowest of the unbroken run of popups at the top. For full page, popup, popup
    // that is depth 1; with a full page on top it stays null.
    if (dialogsOnly) lowestDialog = &page;
  }
  MenuHeader::PlaceUnder(lowestDialog);
}

Page* PagesStack::TopmostPage() {
  if (!instance_) return nullptr;
  auto& stack = instance_->stack_;
  while (!stack.empty() && !stack.back()) stack.pop_back();
  return stack.empty() ? nullptr : stack.back().Get();
}

Page* PagesStack::Pop() {
  Page* top = TopmostPage();
  if (!top) return nullptr;
  instance_->stack_.pop_back();
  // The popped page is no longer touched here; CloseOverlay hides it.
  instance_->Arrange();
  return top;
}

Page* PagesStack::Ground(const Page* except) {
  // Depth drops destroyed pages from the top and is 0 without a stack, so instance_ isn't used
  // when null.
  for (int depth = Depth(); depth-- > 0;) {
    Page* page = instance_->stack_[size_t(depth)].Get();
    if (page && page != except &&
        (page->pageType != PageType::Popup || page->StandsOnScreenGrab() || page->hideCameraView))
      return page;
  }
  return nullptr;
}

// TopmostPage runs first because it trims the list that is then counted.
int PagesStack::Depth() { return TopmostPage() ? int(instance_->stack_.size()) : 0; }

bool PagesStack::IsInStack(const Page* page) {
  if (!instance_ || !page) return false;
  const auto& stack = instance_->stack_;
  return std::any_of(stack.begin(), stack.end(), [page](const Ref<Page>& open) { return open == page; });
}

}  // namespace game
