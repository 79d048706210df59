/*
 * Dresses the rider through the real pages and compares what his data says he wears, which models
 * are active on the stage, and what the server has kept. Each test has its own phone, and each
 * Play on it is one run of the game, so what a later run finds must have outlasted the earlier
 * one. Many taps follow each other without a wait on purpose, since dressing takes time and the
 * next choice has to cope with one that is still under way.
 */
#include <gmock/gmock.h>

#include <array>

#include "engine/core/engine.h"
#include "game/backend/requests/unsent.h"
#include "game/data/find.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/garage/wardrobe/clothing_items_view.h"
#include "game/garage/wardrobe/gear_page.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/presentation/weather/weather.h"
#include "game/social/profile/player_card_page.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/pages_stack.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/shared.h"

namespace journeys {
namespace {

using Group = ClothingData::ClothingGroup;

// Empty if nothing of the group is worn, so that a comparison fails instead of following a null
// pointer.
std::string Worn(Group group) {
  const ClothingData* item = ClothingData::FindEquippedItem(group);
  return item ? item->id : "";
}

// The models that hang on the stage's rider and can be seen.
std::string Seen(std::string_view slot) {
  // A blank follows each name, also the last, which is why the expected texts end in one. Several
  // models in a slot come in the order of the subsets.
  std::string names;
  for (const AvatarSet::Subset& subset : GearPage::CombinerTarget()->subsets)
    for (const CombineInfo::BoundTarget& bound : subset.avatarInfo->boundTargets())
      if (bound.target == CombineInfo::DeserializeTargetType(slot) && bound.part && bound.part->IsActive())
        names += bound.part->name + " ";
  return names;
}

TEST_F(Journey, TheRiderStandsInTheLightEachTimeHisTabOpens) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoHome();
    // GARAGE comes twice, so that the rider's tab is also opened again after a full round. From
    // MAIN the tab must switch the lights on; from GARAGE they are on already and must stay so.
    for (const char* before : {"MAIN", "GARAGE", "GARAGE"}) {
      SCOPED_TRACE(before);
      // The first round begins on the main page, where no tap is needed.
      if (MainTabs::CurrentUIPage()->PageId() != before) player.Press(std::string("Tabs/") + before);
      player.Wait(1.5f);
      EXPECT_EQ(StudioLights::AlreadyEnabled(), std::string_view(before) == "GARAGE");
      player.Press("Tabs/GEAR");
      player.Wait(1.5f);
      EXPECT_TRUE(StudioLights::AlreadyEnabled());
      const std::vector<Renderer*> rider = GearPage::CombinerTarget()->Renderers();
      // all_of is true for an empty list, so a missing rider has to be caught first.
      EXPECT_FALSE(rider.empty());
      EXPECT_TRUE(std::ranges::all_of(rider, [](const Renderer* part) { return part->enabled(); }));
    }
  });
}

TEST_F(Journey, ALookAtARidersCardLeavesTheLightOn) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoHome();
    for (const char* tab : {"GARAGE", "GEAR"}) {
      SCOPED_TRACE(tab);
      player.Press(std::string("Tabs/") + tab);
      player.Wait(1.5f);
      const StudioLights* own = Scenes::FindComponent<Weather>()->ActiveStudioLights();
      // Without this a tab with no lights could pass the last comparison, as null equals null. It
      // leaves only the lambda, not the whole test.
      ASSERT_TRUE(own);
      PlayerCardPage::Open(&PlayerCardPage::SetContent_Player);
      player.Wait(2);
      // The card must bring lights of its own, or the check after Back would prove nothing.
      EXPECT_NE(Scenes::FindComponent<Weather>()->ActiveStudioLights(), own);
      player.Back();
      player.Wait(1);
      EXPECT_EQ(Scenes::FindComponent<Weather>()->ActiveStudioLights(), own);
    }
  });
}

TEST_F(Journey, ARiderOfOnesOwn) {
  // Takes the scene's name from the first player's run to the second's. A fixed array holds the
  // characters itself, where a string could point to memory that belongs to one run.
  Shared<std::array<char, 64>> track;
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([&track](Player& player) {
    player.GoHome();
    // A copy, taken before the first tap, to compare the male rider with at the end.
    CharacterCustomizationData before = Player::Record().characterCustomization;
    player.Press("GEAR");
    player.Wait(1);
    player.Press("Gender/Face");
    player.Press("Choices/Female");
    player.Settle();
    player.Back();
    player.Press("SkinTone/Face");
    player.Press("Choices/Tone6");
    player.Back();
    player.Press("Items/CLOTHING_HELMET_DUSK");
    player.Press("Kinds/Accessory");
    player.Wait(1);
    player.Press("Items/CLOTHING_ACCESSORY_SCARF");
    player.Press("Trail/Face");
    player.Wait(1);
    player.Press("Items/FEATHERS");
    player.Back();
    player.Press("Victory/Face");
    // One tap on Next must lead to SALUTE, which both the record and the second player's opponent
    // are checked for.
    player.Press("Safe/Next");
    player.Press("Buttons/Select");
    player.Back();
    player.Press("MAIN");
    player.Wait(1);
    player.Settle();
    EXPECT_EQ(player.Disagreement(), "");

    PlayerData kept = player.RecordOnServer();
    EXPECT_EQ(kept.characterCustomization.selectedGender, "female");
    // Tones are counted from zero in the record: Tone6 is 5.
    EXPECT_EQ(kept.characterCustomization.female.skinTone, 5);
    EXPECT_TRUE(Contains(kept.characterCustomization.female.clothing, "CLOTHING_HELMET_DUSK"));
    EXPECT_TRUE(Contains(kept.characterCustomization.female.clothing, "CLOTHING_ACCESSORY_SCARF"));
    EXPECT_EQ(kept.characterCustomization.male.clothing, before.male.clothing)
        << "the other rider stays as he was";
    EXPECT_EQ(kept.trailEffectTrack.selectedEffect, "FEATHERS");
    EXPECT_EQ(kept.victoryAnimationTrack.selectedAnimation, "SALUTE");
    // The second player can only meet him as an opponent once he has raced, and on the same scene.
    player.Race();
    // copy adds no terminator. At most 63 of the 64 characters are written, and the rest must be
    // zero from the start for the text to end.
    RaceEvent::Current()->Level->scene.copy(track->data(), track->size() - 1);
  });

  // Another phone on the same server, so the clothes can only have come by way of the first
  // player's race.
  Phone(server, Phone::Owner::Beginner).Play([&track](Player& player) {
    player.GoHome();
    std::string field = player.Post("/api/dev/opponents?gameMode=PVP_LADDER&raceUuid=1&sceneName=" +
                                    std::string(track->data()) + "&bikeId=" + Player::Record().recentBike);
    EXPECT_THAT(field, testing::AllOf(testing::HasSubstr("CLOTHING_ACCESSORY_SCARF"),
                                      testing::HasSubstr(R"("victoryAnimation":"SALUTE")")))
        << "he should meet the first player";
  });
}

TEST_F(Journey, TheLastOfManyTapsIsWornAndSeen) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoHome();
    // Done in a run of its own, so the next one starts with the clothes unlocked.
    player.Bot("unlock clothes");
  });
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("GEAR");
    player.Wait(1);
    // Taps 0, 2, 4, 6 and 8 choose TALON, the odd ones CORVO, so tap 9 decides: CORVO. There is no
    // wait between them.
    for (int tap = 0; tap < 10; ++tap)
      player.Press(tap % 2 ? "Items/CLOTHING_HELMET_CORVO" : "Items/CLOTHING_HELMET_TALON");
    player.Wait(1);
    EXPECT_EQ(Worn(Group::Helmet), "CLOTHING_HELMET_CORVO");
    EXPECT_EQ(Seen("RIDER_HELMET"), "corvo ");
    // Nobody has chosen goggles; these are expected along with the helmet.
    EXPECT_EQ(Seen("RIDER_GOGGLES"), "amber ");

    // Both reach the rider, though he is still being dressed when the second is tapped.
    auto& page = dynamic_cast<GearPage&>(*MainTabs::CurrentUIPage());
    page.ChangeClothing(*ClothingData::Find("CLOTHING_OUTFIT_TORVEK"));
    page.ChangeClothing(*ClothingData::Find("CLOTHING_TOP_TIMBER"));
    page.ChangeClothing(*ClothingData::Find("CLOTHING_OUTFIT_BENGAL"));
    page.ChangeClothing(*ClothingData::Find("CLOTHING_HELMET_REX"));
    player.Wait(1);
    // The last choice in each group counts: BENGAL replaces TORVEK, while the top chosen between
    // the two outfits stays on.
    EXPECT_EQ(Worn(Group::Outfit) + " " + Worn(Group::Top), "CLOTHING_OUTFIT_BENGAL CLOTHING_TOP_TIMBER");
    EXPECT_EQ(Seen("RIDER_TOP"), "shirt-timber arms ");
    EXPECT_EQ(Seen("RIDER_TROUSERS") + Seen("RIDER_JERSEY"), "trousers-bengal ")
        << "the shirt covers the jersey";
    // Taking the top off must bring back the jersey of the outfit beneath it, not leave a gap.
    page.ChangeClothing(*ClothingData::Find("CLOTHING_TOP_NONE"));
    player.Wait(1);
    EXPECT_EQ(Seen("RIDER_TOP") + Seen("RIDER_JERSEY"), "jersey-bengal ");

    // A helmet is tapped while an outfit and new goggles are still on their way: the old ones stay off.
    page.ChangeClothing(*ClothingData::Find("CLOTHING_OUTFIT_ORBIT"));
    page.ChangeClothing(*ClothingData::Find("CLOTHING_GOGGLES_LAGOON"));
    Player::Get<ClothingItem>("Items/CLOTHING_HELMET_TALON").OnClick();
    player.Wait(1);
    // Were the earlier goggles put back along with the helmet, amber would show up here.
    EXPECT_EQ(Seen("RIDER_HELMET") + Seen("RIDER_GOGGLES"), "talon lagoon ");

    // The phone is put away right after a tap, and taken up again.
    page.ChangeClothing(*ClothingData::Find("CLOTHING_OUTFIT_MARROW"));
    page.ChangeClothing(*ClothingData::Find("CLOTHING_HELMET_CORVO"));
    // No time passes between pausing and going on, so both changes are still under way when the
    // pause begins.
    Engine::Get().SetPaused(true);
    Engine::Get().SetPaused(false);
    player.Wait(1);
    EXPECT_EQ(Seen("RIDER_HELMET") + Seen("RIDER_TROUSERS"), "corvo trousers-marrow ");

    // The game is closed right after a tap.
    page.ChangeClothing(*ClothingData::Find("CLOTHING_GOGGLES_VIPER"));
    page.ChangeClothing(*ClothingData::Find("CLOTHING_OUTFIT_ORBIT"));
    // Sends what is waiting without first giving the models time to arrive. The record must hold
    // both choices, whether or not they can be seen yet.
    Unsent::Send();
    player.Settle();
    std::vector<std::string> kept = player.RecordOnServer().characterCustomization.male.clothing;
    EXPECT_TRUE(Contains(kept, "CLOTHING_GOGGLES_VIPER") && Contains(kept, "CLOTHING_OUTFIT_ORBIT"));
  });
}

TEST_F(Journey, ClothesOutliveALostServerAndAClosedGame) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("GEAR");
    player.Wait(1);
    player.Press("Items/CLOTHING_HELMET_DUSK");
    // The server goes away right after the tap and stays away while the tab is left, so the choice
    // has to wait in the game until the server is back.
    player.server().Stop();
    player.Press("MAIN");
    player.Wait(2);
    player.server().Start();
    player.Settle();
    EXPECT_TRUE(
        Contains(player.RecordOnServer().characterCustomization.male.clothing, "CLOTHING_HELMET_DUSK"));
    player.Press("GEAR");
    player.Wait(1);
    // The run ends right after this tap, with no wait and no change of tab.
    player.Press("Items/CLOTHING_HELMET_TALON");
  });
  // A new start: the helmet must come from what was kept, as nothing is tapped here.
  phone.Play([](Player&) { EXPECT_EQ(Worn(Group::Helmet), "CLOTHING_HELMET_TALON"); });
}

}  // namespace
}  // namespace journeys
