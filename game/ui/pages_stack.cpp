#include "game/ui/pages_stack.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/foundation/exceptions.h"

namespace game {

using engine::Ref;

PagesStack::PagesStack() {
  if (instance_) throw SingletonObjectAlreadyExistsException("PageStack not null");
  instance_ = this;
}

void PagesStack::Dispose() {
  if (instance_ == this) instance_ = nullptr;
}

void PagesStack::RegisterPage(Page* page) {
  if (!page || page->PageId().empty()) return;
  if (!instance_) return engine::Log::Warning("PagesStack", "No page manager for \"" + page->PageId() + "\"");
  auto& pages = instance_->registeredPages_;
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
  if (instance_ && page && !IsInStack(page)) instance_->stack_.emplace_back(page);
}

Page* PagesStack::TopmostPage() {
  if (!instance_) return nullptr;
  auto& stack = instance_->stack_;
  while (!stack.empty() && !stack.back()) stack.pop_back();
  return stack.empty() ? nullptr : stack.back().Get();
}

Page* PagesStack::Pop() {
  Page* top = TopmostPage();
  if (top) instance_->stack_.pop_back();
  return top;
}

int PagesStack::Depth() { return TopmostPage() ? int(instance_->stack_.size()) : 0; }

bool PagesStack::IsInStack(const Page* page) {
  if (!instance_ || !page) return false;
  const auto& stack = instance_->stack_;
  return std::any_of(stack.begin(), stack.end(), [page](const Ref<Page>& open) { return open == page; });
}

}  // namespace game
