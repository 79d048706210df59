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
  static void Push(Page* page);  // one that is open already comes to the front
  static Page* Pop();
  static Page* TopmostPage();
  // The topmost page that decides what is seen behind the pages: plain dialogs leave that as it is.
  static Page* Ground(const Page* except = nullptr);
  static int Depth();
  static bool IsInStack(const Page* page);

 private:
  // Gives pages and header their places, and keeps fingers and eyes from the pages that are covered.
  void Arrange();

  static inline PagesStack* instance_ = nullptr;
  std::vector<Ref<Page>> registeredPages_, stack_;
};

}  // namespace game
