/*
 * Feeds a recycling list from a function. Show stores that function before Populate, which already
 * calls RegenerateItems and so needs it.
 */
#include "game/widgets/lists/long_list.h"

#include "engine/core/log.h"

namespace game {

COMPONENT(LongList);

void LongList::Show(int count, Fill fill, int first) {
  fill_ = std::move(fill);
  const LongListItem* row = itemPrototype ? itemPrototype->FindInChildren<LongListItem>(true) : nullptr;
  if (!row) return Log::Error("LongList", object().Path() + " has no row to copy.");
  Populate(*row, count, first);
  // Still false if Populate gave up for want of content or row height.
  if (contentInitialized) StandAt(first);
}

void LongList::RegenerateItems() {
  int index = firstItemIndex;
  for (const Ref<LongListItem>& row : itemsCache) fill_(row->object(), index++);
}

}  // namespace game
