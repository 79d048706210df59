/*
 * Dresses a bike in a chosen skin, and leafs through a list of objects with the arrow keys.
 */
#include "game/devtools/scenes/bike_previews.h"

#include "engine/input/input.h"
#include "game/data/bikes/bike_skins.h"
#include "game/presentation/avatar/avatar_set.h"

namespace game {

COMPONENT(BikePreview);
COMPONENT(SwapBikeVisualPreviews);

void BikePreview::OnStarted() {
  auto* avatar = object().FindInChildren<AvatarSet>(true);
  const BikeSkinData* data = BikeSkinData::Find(skin);
  if (!avatar || !data) return;
  avatar->AssignAvatarAssembly(AvatarSubsetType::Bike, &data->avatarAssembly, -1);
  avatar->StreamAll();
}

void SwapBikeVisualPreviews::OnFrame() {
  const int step = Input::WentDown(Key::Right) - Input::WentDown(Key::Left),
            count = static_cast<int>(objects.size());
  if (step == 0 || count == 0) return;
  // Adding count keeps the sum from going negative: with 4 objects, left from 0 gives 3, and right
  // from 3 gives 0. Both keys at once cancel out above.
  index = (index + step + count) % count;
  for (int i = 0; i < count; ++i) objects[static_cast<size_t>(i)]->SetActive(i == index);
}

}  // namespace game
