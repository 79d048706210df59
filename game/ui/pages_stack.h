#pragma once

#include <string_view>
#include <vector>

#include "game/ui/page.h"

namespace game {

// All pages of the current menu scene by their ids, and those that are open, the last one in front. Made by
// the scene's page manager; without one there are no pages.
class PagesStack {
 public:
  PagesStack();  // throws when there is one already
  ~PagesStack() { Dispose(); }
  PagesStack(const PagesStack&) = delete;
  void Dispose();

  static void RegisterPage(Page* page);  // the first of an id is the one that is found
  static Page* Find(std::string_view pageId);
  template <class T>
  static T* Find(std::string_view pageId) {
    return dynamic_cast<T*>(Find(pageId));
  }
  static void Push(Page* page);
  static Page* Pop();
  static Page* TopmostPage();
  static int Depth();
  static bool IsInStack(const Page* page);

 private:
  static inline PagesStack* instance_ = nullptr;
  std::vector<engine::Ref<Page>> registeredPages_, stack_;
};

}  // namespace game
