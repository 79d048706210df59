/*
 * Checks decals, particle systems, colour gradients and trails by their geometry and timing,
 * without drawing anything to look at. Objects are made in a headless engine; the decal is
 * repainted by hand, while particles and trails move on with engine frames of 0.02 s.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/render/effects/decal.h"
#include "engine/render/effects/particle_system.h"
#include "engine/render/effects/trail_renderer.h"

using namespace engine;

namespace {

struct EffectsTest : testing::Test {
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
};

TEST_F(EffectsTest, ADecalPaintsExactlyWhatLiesInItsBox) {
  Object& ground = Object::Make("Ground");
  ground.Add<MeshRenderer>().mesh = Mesh::Load("plane");
  ground.SetLocalScale({10, 1, 10});
  Object& wall = Object::Make("Wall");  // seen from its edge, so it gets no paint
  wall.Add<MeshRenderer>().mesh = Mesh::Load("quad");
  Object& light = Object::Make("Light");
  Decal& decal = light.Add<Decal>();
  decal.size = {2, 3, 4};
  light.SetPose({4.5f, 2, 0}, Quat::Euler(90, 0, 0));  // down; half a metre hangs over the ground's edge
  decal.Repaint();

  const Mesh& paint = *decal.SharedMesh();
  float area = 0;
  for (size_t i = 0; i < paint.parts[0].indices.size(); i += 3) {
    auto corner = [&](size_t n) { return paint.positions[paint.parts[0].indices[i + n]]; };
    // Half the length of the cross product is a triangle's area. The sum must be 1.5 by 3: the box
    // is 2 wide, but only 1.5 of it lies over the ground.
    area += Cross(corner(1) - corner(0), corner(2) - corner(0)).Length() / 2;
    EXPECT_NEAR(corner(0).y, 0, 1e-4f);
  }
  EXPECT_NEAR(area, 1.5f * 3, 0.001f);

  light.SetPosition({4.5f, 5, 0});  // the ground is out of reach now
  decal.Repaint();
  EXPECT_TRUE(decal.SharedMesh()->positions.empty());
}

TEST_F(EffectsTest, ParticleSystemsPlayTogetherWithTheirChildren) {
  Object& smoke = Object::Make("Smoke");
  ParticleSystem& parent = smoke.Add<ParticleSystem>();
  ParticleSystem& child = Object::Make("Sparks", &smoke).Add<ParticleSystem>();
  parent.loops = child.loops = false;
  parent.duration = 0.1f;
  child.duration = 1;
  parent.Play();
  EXPECT_TRUE(child.IsPlaying());
  // These frames last 0.2 s, twice the parent's round but only a fifth of the child's. Without
  // looping the parent is then done, yet its Stop still reaches the child.
  for (int i = 0; i < 10; ++i) engine.Frame(0.02f);
  EXPECT_FALSE(parent.IsPlaying()) << "its round is over";
  EXPECT_TRUE(child.IsPlaying());
  parent.Stop();
  EXPECT_FALSE(child.IsPlaying());
}

TEST_F(EffectsTest, AGradientBlendsBetweenItsKeysAndHoldsItsEnds) {
  Gradient gradient;
  ASSERT_TRUE(ParseText("0.2 #ff0000, 0.6 #0000ff, 1 #0000ff00", gradient));
  EXPECT_EQ(gradient.Evaluate(0), (Color{1, 0, 0, 1}));
  // A quarter of the way from 0.2 to 0.6 gives a quarter of blue. At 0.9 three quarters of the
  // last stretch are gone, which leaves alpha at 0.25.
  EXPECT_NEAR(gradient.Evaluate(0.3f).b, 0.25f, 1e-5f);
  EXPECT_NEAR(gradient.Evaluate(0.9f).a, 0.25f, 1e-5f);
  EXPECT_EQ(gradient.Evaluate(2).a, 0);
  // Refused are a colour without its time, a word that is no colour, and times that run backwards.
  for (const char* wrong : {"#ff0000", "0 red?", "1 #ffffff, 0 #000000"})
    EXPECT_FALSE(ParseText(wrong, gradient)) << wrong;
}

TEST_F(EffectsTest, ATrailIsAsLongAsItsTime) {
  TrailRenderer& trail = Object::Make("Wheel").Add<TrailRenderer>();
  trail.time = 0.5f;
  trail.minimumStep = 0.01f;
  for (int i = 0; i < 100; ++i) {
    trail.object().SetPosition({static_cast<float>(i), 0, 0});
    engine.Frame(0.02f);
  }
  // At one metre a frame, half a second holds 25 frames and so 25 metres; the tolerance covers a
  // point more or less at the ends.
  EXPECT_NEAR(trail.WorldBounds().Size().x, 25, 2);
  trail.emitting = false;
  // These 0.6 s outlast the trail's 0.5 s, so its last point has expired too.
  for (int i = 0; i < 30; ++i) engine.Frame(0.02f);
  EXPECT_EQ(trail.PointCount(), 0);
}

}  // namespace
