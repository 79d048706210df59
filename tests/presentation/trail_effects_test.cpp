/*
 * Checks that the trail effects on sale are complete and that a worn one plays and freezes at the
 * right times. The first test walks through the table and pauses each effect without a ride, and
 * the second triggers one on the fixture's bike.
 */
#include "engine/core/json.h"
#include "engine/core/resources.h"
#include "game/data/riders/cosmetics.h"
#include "game/data/shipped/data_manager.h"
#include "game/presentation/bike/particle_trail_effect.h"
#include "tests/presentation/visual_fixture.h"

namespace game {
namespace {

using TrailEffects = VisualFixture;

TEST_F(TrailEffects, EachOneOnSaleHasATitleAPictureAndParticles) {
  TrailEffectDataResponse table;
  ASSERT_TRUE(FromJson(Resources::ReadText("tables/trail_effects.json").value(), table));
  std::string texts = Resources::ReadText("Data/Localization/en/trails.csv").value();
  int worn = 0;
  for (const TrailEffectData& row : table.trailEffects) {
    const TrailEffectDefinition* look = DataManager::TrailEffectDatabase().Find(row.id);
    ASSERT_TRUE(look) << row.id;
    // With the comma, a title that is only the beginning of a longer one isn't taken for found.
    EXPECT_NE(texts.find(row.title + ","), texts.npos) << row.id;
    EXPECT_TRUE(Resources::Find(look->selectorIcon) && Resources::Find(look->shopItemIcon)) << row.id;
    // An effect without particles still needs its title and pictures, but doesn't count towards
    // the 20.
    if (!look->HasParticleTrailEffect()) continue;
    ++worn;
    Object& trail = Object::Instantiate(look->effect);
    EXPECT_EQ(trail.name, row.id);
    trail.Find<ParticleTrailEffect>()->Pause();
    for (const ParticleSystem* system : trail.FindAllInChildren<ParticleSystem>()) {
      EXPECT_FALSE(system->IsPlaying()) << row.id << " would never end";
      EXPECT_EQ(system->IsPaused(), !system->local)
          << row.id << ": what clings to the bike must not freeze there";
    }
  }
  EXPECT_EQ(worn, 20);
}

TEST_F(TrailEffects, AGoodMovePlaysItAndItFreezesTwoSecondsAfterTheLastOne) {
  // The trigger is up for a single frame, so each call counts as one move.
  auto move = [&] {
    ride.trailEffectTriggered = true;
    Frames(1);
    ride.trailEffectTriggered = false;
  };
  visual.SetParticleTrailObject("trails/ray-yellow");
  move();
  ASSERT_TRUE(visual.ParticleTrailEffect());
  auto &sparkles = Part<ParticleSystem>("Sparkles"), &rays = Part<ParticleSystem>("Rays");
  Run(1.9f);
  EXPECT_TRUE(sparkles.IsPlaying());
  Run(0.2f);
  EXPECT_TRUE(sparkles.IsPaused()) << "also the first time, when it was only made";
  EXPECT_FALSE(rays.IsAlive());
  move();
  Run(1.5f);
  // This move starts the two seconds again: 1.9 seconds later, 3.4 have passed since the move
  // before it, and both systems must still play.
  move();
  Run(1.9f);
  EXPECT_TRUE(sparkles.IsPlaying() && rays.IsPlaying());
  Run(0.2f);
  EXPECT_TRUE(sparkles.IsPaused());
}

}  // namespace
}  // namespace game
