#include "game/widgets/lists/long_list.h"

#include <algorithm>

#include "engine/core/log.h"

namespace game {

COMPONENT(LongList);

void LongList::Show(int count, Fill fill, int first) {
  fill_ = std::move(fill);
  const LongListItem* row = itemPrototype ? itemPrototype->FindInChildren<LongListItem>(true) : nullptr;
  if (!row) return Log::Error("LongList", object().Path() + " has no row to copy.");
  Populate(*row, count, first);
  if (!contentInitialized) return;
  float hidden = std::max(0.0f, content->Size().y - View().Size().y);
  ShiftContent({0, std::clamp(float(first - firstItemIndex) * spacing, 0.0f, hidden) - content->position.y});
}

void LongList::RegenerateItems() {
  int index = firstItemIndex;
  for (const Ref<LongListItem>& row : itemsCache) fill_(row->object(), index++);
}

}  // namespace game
