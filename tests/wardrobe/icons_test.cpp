/*
 * Checks how icons of clothes are loaded in the background. A test asks for a set, lets frames
 * pass until nothing is on its way, and then looks which icons are there. The requests are static
 * calls, while the streamer itself is a component that the fixture puts into the scene.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/garage/lootboxes/clothing_icons_streamer.h"

namespace game {
namespace {

using enum ClothingData::Gender;

class ClothingIcons : public testing::Test {
 protected:
  // The body runs after all members are set up, so the engine is already there although it is
  // declared further down.
  ClothingIcons() {
    DataContext::Current().tables->Parse("clothing_1_1_0",
                                         *Resources::ReadText("tables/clothing_1_1_0.json"));
    corvo = ClothingData::Find("CLOTHING_HELMET_CORVO");
    talon = ClothingData::Find("CLOTHING_HELMET_TALON");
    dusk = ClothingData::Find("CLOTHING_HELMET_DUSK");
    Object::Make("Icons").Add<ClothingIconsStreamer>();
  }
  void Wait() {
    // Gives up after 100 frames, so that a request that never finishes fails a test instead of
    // hanging it.
    for (int frames = 0; ClothingIconsStreamer::IsStreaming() && frames < 100; ++frames) engine.Frame(0.02f);
  }

  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  const ClothingData *corvo = nullptr, *talon = nullptr, *dusk = nullptr;
};

TEST_F(ClothingIcons, ArriveTogetherAndStayUntilTheyArePutAway) {
  using Icons = ClothingIconsStreamer;
  Icons::StreamContent({corvo}, Male);
  EXPECT_TRUE(Icons::IsStreaming());
  Wait();
  EXPECT_TRUE(Icons::FindStreamedResource(corvo));

  // A copy of a real piece whose icon doesn't exist. It comes first in the set, ahead of one that
  // does.
  ClothingData gone = *talon;
  gone.id = "GONE";
  gone.male->icon = "gone";
  Icons::StreamContent({&gone, talon}, Male);
  EXPECT_FALSE(Icons::FindStreamedResource(corvo)) << "not while others are on their way";
  Wait();
  EXPECT_FALSE(Icons::IsStreaming()) << "one that doesn't exist must not hold up the others";
  // Icons of the earlier set are still there, because a new request adds to them until they are
  // unloaded.
  EXPECT_TRUE(Icons::FindStreamedResource(corvo) && Icons::FindStreamedResource(talon));
  EXPECT_FALSE(Icons::IsStreamed(&gone) || Icons::IsStreamed(nullptr));

  Icons::UnloadStreamedAssets();
  EXPECT_FALSE(Icons::IsStreamed(corvo));
  // Without a gender there is no icon to choose, so the request ends with nothing loaded.
  Icons::StreamContent({corvo}, Undefined);
  Wait();
  EXPECT_FALSE(Icons::IsStreamed(corvo));
}

TEST_F(ClothingIcons, TheLastOfTwoSetsCountsAndSharesPicturesWithTheFirst) {
  ClothingIconsStreamer::StreamContent({corvo, dusk}, Male);
  // Asked for while the first set is still loading. The helmet in both sets must arrive, and the
  // one that only the first wanted must not.
  ClothingIconsStreamer::StreamContent({corvo, talon}, Male);
  Wait();
  EXPECT_TRUE(ClothingIconsStreamer::IsStreamed(corvo) && ClothingIconsStreamer::IsStreamed(talon));
  EXPECT_FALSE(ClothingIconsStreamer::IsStreamed(dusk));
}

TEST_F(ClothingIcons, ARewardTrackGetsThoseOfItsClothes) {
  PlayerData player;
  player.characterCustomization.selectedGender = "female";
  DataContext::Current().player = &player;
  std::vector<ReputationTrackItemData> track(2);
  track[0].type = "SOFT_CURRENCY";
  // The clothes are not the reward itself but hang below a reward of another type, so sub-items
  // have to be searched as well.
  track[0].subItem = std::make_shared<ReputationTrackItemData>();
  track[0].subItem->type = "UNLOCK_CLOTHING";
  track[0].subItem->parameter = talon->id;
  track[1].type = "UNLOCK_CLOTHING";
  // No piece has this id. It has to be passed over without spoiling the other reward.
  track[1].parameter = "UNKNOWN";
  ClothingIconsStreamer::CheckStreamableContent(track);
  Wait();
  EXPECT_TRUE(ClothingIconsStreamer::IsStreamed(talon));
}

}  // namespace
}  // namespace game
