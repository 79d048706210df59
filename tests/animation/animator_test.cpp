/*
 * Tests the animator by running a small graph in a headless engine and looking at what it does to
 * a component's field and to a body's position and rotation. The fixture writes the graph to a
 * temporary folder, builds the objects and steps the engine in frames of 0.02 seconds. The tests
 * cover transitions, blending, events, additive layers, triggers, rebinding and the messages about
 * a faulty graph.
 */
#include "engine/animation/animator.h"
#include "engine/core/temporary_folder.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/object.h"

namespace engine {

class Panel : public Component, public AnimationListener {
 public:
  FIELDS(Panel, alpha)
  float alpha = 1;
  // Shows whether the animator touches the fields at all: it must stay 0 while the state has no
  // clip.
  int changes = 0;
  std::vector<std::string> events;
  void OnFieldsChanged() override { ++changes; }
  void OnAnimationEvent(std::string_view name, std::string_view value) override {
    events.push_back(std::string(name) + std::string(value));
  }
};
COMPONENT(Panel);

namespace {

// Three layers that move different things: Base fades the panel and shifts the body along x, Jumps
// adds to y, and Nods sets z and the rotation around x. Nodding has no way out, so it stays in its
// last pose until it is triggered again.
constexpr const char* kGraph = R"(<animator>
  <float name="Lean"/><bool name="Open"/><trigger name="Jump"/><trigger name="Nod"/><bool name="Busy"/>
  <layer name="Base">
    <state name="Closed"/>
    <state name="Opening" clip="Appear" sets="Busy"/>
    <state name="Shown" blend="Lean"><clip name="Left" at="-1"/><clip name="Right" at="1"/></state>
    <go from="Closed" to="Opening" when="Open"/>
    <go from="Opening" to="Shown" after="1" time="0.2"/>
    <go from="*" to="Closed" when="!Open"/>
  </layer>
  <layer name="Jumps" additive="true">
    <state name="Idle"/><state name="Up" clip="Hop"/>
    <go from="*" to="Up" when="Jump"/><go from="Up" to="Idle" after="1"/>
  </layer>
  <layer name="Nods"><state name="Still"/><state name="Nodding" clip="Nod"/><go from="*" to="Nodding" when="Nod"/></layer>
  <clip name="Nod" length="0.2"><track path="Body" property="position.z" curve="0 0, 0.2 1"/><track path="Body" property="rotation.x" curve="0 0, 0.2 -120"/></clip>
  <clip name="Appear" length="0.5"><track property="Panel.alpha" curve="0 0, 0.5 1"/><event at="0.5" name="Done" value="!"/></clip>
  <clip name="Left" length="1" loops="true"><track path="Body" property="position.x" curve="0 -2, 1 -2"/></clip>
  <clip name="Right" length="1" loops="true"><track path="Body" property="position.x" curve="0 2, 1 2"/></clip>
  <clip name="Hop" length="0.4"><track path="Body" property="position.y" curve="0 0, 0.2 1, 0.4 0"/></clip>
</animator>)";

class Animators : public testing::Test {
 protected:
  Animators() {
    std::ofstream(folder / "graph.xml") << kGraph;
    // A height other than 0 tells adding from replacing: a hop of 1 has to lead to 6, not to 1.
    body.SetLocalPosition({0, 5, 0});
    animator.graph = "graph";
    // The root was made inactive, so that the graph's file and name are in place before the
    // animator wakes.
    root.SetActive(true);
  }
  void Run(float seconds) {
    // The half rounds to the nearest frame, since a product just below a whole number would lose
    // one: 0.22 seconds are 11 frames.
    for (int i = 0; i < static_cast<int>(seconds * 50 + 0.5f); ++i) engine.Frame(0.02f);
  }

  // Stands before the engine because members are built in order and the engine needs its path.
  TemporaryFolder folder;
  Engine engine{{.headless = true, .content = folder.path()}};
  Object& root = Object::Make("Root", nullptr, false);
  Panel& panel = root.Add<Panel>();
  Animator& animator = root.Add<Animator>();
  Object& body = Object::Make("Body", &root);
};

TEST_F(Animators, WalkThroughStatesBlendAndTellTheirEvents) {
  Run(0.1f);
  EXPECT_EQ(animator.CurrentState().name, "Closed");
  EXPECT_EQ(panel.changes, 0);
  animator.SetBool("Open", true);
  Run(0.3f);
  EXPECT_EQ(animator.CurrentState().name, "Opening");
  EXPECT_TRUE(animator.GetBool("Busy"));
  // 0.28 of the clip's 0.5 seconds give 0.56; the tolerance leaves room for the frame in which the
  // transition starts.
  EXPECT_NEAR(panel.alpha, 0.56f, 0.06f);
  Run(0.3f);
  EXPECT_EQ(panel.events, std::vector<std::string>{"Done!"});
  EXPECT_FALSE(animator.GetBool("Busy"));
  EXPECT_TRUE(animator.CurrentState().inTransition);
  animator.SetFloat("Lean", 0.5f);
  Run(0.4f);
  EXPECT_EQ(animator.CurrentState().name, "Shown");
  // A Lean of 0.5 lies three quarters of the way from -1 to 1, so x is 0.25 * -2 + 0.75 * 2 = 1.
  EXPECT_NEAR(body.LocalPosition().x, 1, 1e-4);
}

TEST_F(Animators, AdditiveLayersAddAndTriggersAreUsedUp) {
  animator.SetTrigger("Jump");
  Run(0.22f);
  // The hop peaks at 0.2 seconds, and a frame to either side is worth about 0.1.
  EXPECT_NEAR(body.LocalPosition().y, 6, 0.11f);
  EXPECT_FALSE(animator.GetBool("Jump"));
  Run(0.4f);
  EXPECT_EQ(animator.CurrentState(1).name, "Idle");
  EXPECT_NEAR(body.LocalPosition().y, 5, 1e-4);
}

TEST_F(Animators, AStateThatHasEndedPlaysAgain) {
  for (int time = 0; time < 2; ++time) {
    animator.SetTrigger("Nod");
    engine.Frame(0.02f);
    // Matters in the second round: z was left at 1, so a value near 0 shows that the state has
    // begun again from itself.
    EXPECT_NEAR(body.LocalPosition().z, 0, 0.11f);
    Run(0.5f);
    EXPECT_NEAR(body.LocalPosition().z, 1, 1e-4);
  }
  animator.Rebind();
  EXPECT_NEAR(body.Up().y, 1, 1e-4) << "it leant by more than 90 degrees";
  // Up alone would also be right after a half turn around the vertical axis, so the direction
  // ahead is checked too.
  EXPECT_NEAR(body.Forward().z, 1, 1e-4) << "and hasn't turned round";
}

TEST_F(Animators, RebindBringsEverythingBack) {
  animator.SetBool("Open", true);
  animator.SetFloat("Lean", 1);
  Run(1.2f);
  EXPECT_NE(body.LocalPosition().x, 0);
  animator.Rebind();
  EXPECT_EQ(body.LocalPosition().x, 0);
  EXPECT_EQ(animator.CurrentState().name, "Closed");
  EXPECT_FALSE(animator.GetBool("Open"));
  // Set before Play, because without Open the transition from any state would lead back to Closed.
  animator.SetBool("Open", true);
  animator.Play("Opening", 0, 0.5f);
  // A frame of no length applies the pose without moving on, so alpha is that of the clip's
  // middle.
  engine.Frame(0);
  EXPECT_NEAR(panel.alpha, 0.5f, 0.01f);
}

TEST_F(Animators, MistakesInAGraphAreLogged) {
  std::ofstream(folder / "bad.xml")
      << "<animator><layer><state name='A' clip='No'/>\n<go from='A' to='B'/></layer></animator>";
  std::vector<std::string> errors;
  Log::SetListener([&](LogLevel, std::string_view, std::string_view text) { errors.emplace_back(text); });
  AnimatorGraph::Load("bad");
  // The listener refers to the local list, so it has to be gone before the list is.
  Log::SetListener({});
  EXPECT_EQ(errors,
            (std::vector<std::string>{"bad:1: there is no clip 'No'", "bad:2: there is no state 'B'"}));
}

}  // namespace
}  // namespace engine
