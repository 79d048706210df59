/*
 * Checks which victory animations and trail effects a player owns, sees and may choose. The
 * fixture loads small server tables, and the tests change the player's unlocked ids against them.
 * Owning asks the player's list, while choosing also needs a row in the table.
 */
#include "game/data/riders/cosmetic_tracks.h"

#include <set>

#include "tests/data/small_world.h"

namespace game {
namespace {

class Cosmetics : public SmallWorld {
 protected:
  Cosmetics() {
    Load("victory_animations",
         R"({"victoryAnimations":[{"index":1,"id":"A"},{"index":2,"id":"B"},{"index":3,"id":"C"}]})");
    Load("trail_effects", R"({"trailEffects":[{"id":"T"}]})");
  }
};

TEST_F(Cosmetics, WithoutAChoiceEachRaceHasOneOfThePlayersOwn) {
  EXPECT_EQ(GetSelectedAnimation(), nullptr);
  player.victoryAnimationTrack.unlockedAnimations = {"C", "GONE", "A"};
  std::set<std::string> seen;
  // "GONE" is unlocked but has no row, so it must not be drawn. Fifty draws leave hardly a chance
  // that A or C is missed.
  for (int race = 0; race < 50; ++race) {
    VictoryAnimationTrack::SetNextRandomAnimation();
    ASSERT_TRUE(GetSelectedAnimation());
    seen.insert(GetSelectedAnimation()->id);
  }
  EXPECT_EQ(seen, (std::set<std::string>{"A", "C"}));
  player.ChangeVictoryAnimation("C");
  EXPECT_EQ(GetSelectedAnimation()->index, 3);
  EXPECT_TRUE(IsAnimationOwned("A"));
  // B has a row but isn't unlocked, and ids differ by case.
  EXPECT_FALSE(IsAnimationOwned("B") || IsAnimationOwned("a"));
}

TEST_F(Cosmetics, ATrailThatTheServerNoLongerKnowsIsOwnedButCantBeChosen) {
  player.trailEffectTrack.unlockedEffects = {"GONE", "T"};
  EXPECT_TRUE(IsEffectOwned("GONE"));
  ASSERT_EQ(GetSelectableEffects().size(), 1u);
  EXPECT_EQ(GetSelectableEffects()[0]->id, "T");
}

}  // namespace
}  // namespace game
