#pragma once

#include <functional>

#include "game/widgets/lists/long_list_scroll_rect.h"

namespace game {

// A long list for pages that need no class of their own for it:
//
//   list->Show(riders.size(), [this](engine::Object& row, int index) { ... });
class LongList : public LongListScrollRect {
 public:
  using Fill = std::function<void(engine::Object& row, int index)>;
  FIELDS_OF(LongList, LongListScrollRect, itemPrototype)
  Ref<Object> itemPrototype;  // with a LongListItem on or below it

  // `fill` sets everything that differs between rows: the row has shown another entry before.
  // Entry `first` stands at the top, as far as the list reaches.
  void Show(int count, Fill fill, int first = 0);
  // Fills the rows anew where they stand, after entries have changed.
  void RegenerateItems() override;

 private:
  Fill fill_;
};

}  // namespace game
