#include "engine/physics/physics.h"

#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/physics/collider.h"
#include "engine/physics/joints.h"
#include "engine/physics/rigid_body.h"
#include "tests/physics/strip.h"

namespace engine {
namespace {

class Witness : public Component, public ContactListener, public TriggerListener {
 public:
  FIELDS(Witness)
  void OnContactBegin(Collider&) override { ++begun; }
  void OnContactStay(Collider&) override { ++stayed; }
  void OnContactEnd() override { ++ended; }
  void OnTriggerEnter(Collider& other) override { entered.push_back(other.object().name); }
  void OnTriggerExit(Collider& other) override { left.push_back(other.object().name); }
  int begun = 0, stayed = 0, ended = 0;
  std::vector<std::string> entered, left;
};

class PhysicsTest : public testing::Test {
 protected:
  void Steps(int count) {
    for (int i = 0; i < count; ++i) engine_.Frame(0.02f);
  }
  Object& Ball(Vec3 at, float radius = 0.3f) {
    Object& ball = Object::Make("Ball");
    ball.SetPosition(at);
    ball.Add<RigidBody>();
    ball.Add<SphereCollider>().radius = radius;
    return ball;
  }
  static MeshCollider& Strip(float from, float to, float (*height)(float)) {
    return AddStrip(Object::Make("Strip"), from, to, 0.5f, height);
  }
  Engine engine_{{.headless = true, .content = CONTENT_DIR}};
};

TEST_F(PhysicsTest, ABodyFallsAndRests) {
  Object& floor = Object::Make("Floor");
  floor.Add<BoxCollider>().size = {20, 1, 20};
  Object& ball = Ball({0, 3, 0});
  Witness& witness = ball.Add<Witness>();
  Steps(10);
  EXPECT_NEAR(ball.Position().y, 3 - 0.5f * 9.81f * 0.2f * 0.2f, 0.03f);
  Steps(150);
  EXPECT_NEAR(ball.Position().y, 0.8f, 0.01f);
  EXPECT_EQ(witness.begun, 1);
  EXPECT_GT(witness.stayed, 50);
  ball.SetPosition({0, 5, 0});
  Steps(2);
  EXPECT_EQ(witness.ended, 1);
}

TEST_F(PhysicsTest, ARollingBallStaysOnAMeshAndNeverHops) {
  Strip(0, 200, [](float x) { return std::sin(x * 0.1f); });
  Object& ball = Ball({2, 0.6f, 0});
  auto& body = *ball.Find<RigidBody>();
  body.lockPosition = {0, 0, 1};
  body.lockRotation = {1, 1, 0};
  body.SetVelocity({12, 1.2f, 0});
  float highest = 0;
  for (int i = 0; i < 500 && ball.Position().x < 190; ++i) {
    if (body.Velocity().x < 15) body.AddTorque({0, 0, -2});  // a driven wheel
    Steps(1);
    float x = ball.Position().x;
    highest = std::max(highest, ball.Position().y - 0.3f - std::sin(x * 0.1f));
  }
  EXPECT_GE(ball.Position().x, 100);
  EXPECT_LT(highest, 0.25f);
}

TEST_F(PhysicsTest, AFastFallDoesNotPassTheGround) {
  Strip(-10, 10, [](float) { return 0.0f; });
  Object& ball = Ball({0.3f, 20, 0});
  ball.Find<RigidBody>()->mass = 0.5f;
  Steps(300);
  EXPECT_NEAR(ball.Position().y, 0.3f, 0.02f);
}

TEST_F(PhysicsTest, RaysHitFrontsOfTheAskedLayers) {
  MeshCollider& strip = Strip(-10, 10, [](float) { return 1.0f; });
  strip.object().SetLayer(5);
  Object& trigger = Object::Make("Trigger");
  trigger.SetPosition({0, 3, 0});
  trigger.SetLayer(5);
  trigger.Add<BoxCollider>().isTrigger = true;
  RaycastHit hit;
  ASSERT_TRUE(Physics::Raycast({0.2f, 10, 0}, {0, -2, 0}, 1000, 1 << 5, &hit));
  EXPECT_NEAR(hit.distance, 9, 1e-3f);
  EXPECT_NEAR(hit.normal.y, 1, 1e-4f);
  EXPECT_EQ(hit.collider, &strip);
  ASSERT_TRUE(Physics::Raycast({0.2f, 10, 0}, {0, -1, 0}, 1000, 1 << 5, &hit, true));
  EXPECT_EQ(hit.collider->object().name, "Trigger");
  EXPECT_FALSE(Physics::Raycast({0.2f, 10, 0}, {0, -1, 0}, 8, 1 << 5));
  EXPECT_FALSE(Physics::Raycast({0.2f, 10, 0}, {0, -1, 0}, 1000, 1 << 4));
  EXPECT_FALSE(Physics::Raycast({0.2f, -10, 0}, {0, 1, 0}, 11.5f, 1 << 5))
      << "the back of a mesh lets rays through";
}

TEST_F(PhysicsTest, TriggersReportEachOther) {
  Object& zone = Object::Make("Zone");
  zone.SetPosition({5, 0, 0});
  zone.Add<BoxCollider>().size = {2, 10, 10};
  zone.Find<BoxCollider>()->isTrigger = true;
  Witness& zoneWitness = zone.Add<Witness>();
  Object& bike = Object::Make("Bike");
  auto& body = bike.Add<RigidBody>();
  body.useGravity = false;
  Object& sensor = Object::Make("Sensor", &bike);
  sensor.Add<SphereCollider>().isTrigger = true;
  Witness& sensorWitness = sensor.Add<Witness>();
  body.SetVelocity({10, 0, 0});
  Steps(25);
  EXPECT_EQ(sensorWitness.entered, std::vector<std::string>{"Zone"});
  EXPECT_EQ(zoneWitness.entered, std::vector<std::string>{"Sensor"});
  EXPECT_TRUE(sensorWitness.left.empty());
  Steps(25);
  EXPECT_EQ(sensorWitness.left, std::vector<std::string>{"Zone"});
  EXPECT_EQ(sensorWitness.entered.size(), 1u);
}

TEST_F(PhysicsTest, LayersThatDoNotCollidePassEachOther) {
  Object& floor = Object::Make("Floor");
  floor.SetLayer(3);
  floor.Add<BoxCollider>().size = {20, 1, 20};
  Object& ball = Ball({0, 2, 0});
  ball.SetLayer(4);
  Physics::SetCollides(3, 4, false);
  Steps(100);
  EXPECT_LT(ball.Position().y, -5);
}

TEST_F(PhysicsTest, ABodyChangesBetweenKinematicAndDynamic) {
  Object& ball = Ball({0, 5, 0});
  auto& body = *ball.Find<RigidBody>();
  body.SetKinematic(true);
  Steps(20);
  EXPECT_EQ(ball.Position(), (Vec3{0, 5, 0}));
  ball.SetPosition({0, 7, 0});
  Steps(1);
  body.SetKinematic(false);
  EXPECT_EQ(body.Velocity(), Vec3{}) << "being put somewhere is no motion";
  body.SetVelocity({1, 0, 0});
  Steps(50);
  EXPECT_NEAR(ball.Position().x, 1, 0.05f);
  EXPECT_NEAR(ball.Position().y, 7 - 4.9f, 0.2f);
}

TEST_F(PhysicsTest, AHingeMotorDrivesAWheelForward) {
  Strip(-10, 60, [](float) { return 0.0f; });
  Object& frame = Object::Make("Frame");
  frame.SetPosition({0, 0.8f, 0});
  auto& body = frame.Add<RigidBody>();
  body.mass = 4;
  body.lockPosition = {0, 0, 1};
  body.lockRotation = {1, 1, 0};
  body.SetCenterOfMass({0.1f, 0, 0});
  std::vector<HingeJoint*> hinges;
  for (float x : {-0.7f, 0.7f}) {
    Object& wheel = Ball({x, 0.31f, 0});
    auto& wheelBody = *wheel.Find<RigidBody>();
    wheelBody.mass = 0.5f;
    wheelBody.lockPosition = {0, 0, 1};
    wheelBody.lockRotation = {1, 1, 0};
    auto& hinge = wheel.Add<HingeJoint>();
    hinge.connectedBody = body;
    hinge.axis = {0, 0, -1};
    hinges.push_back(&hinge);
  }
  hinges[0]->SetMotor(true, 360, 20);
  Steps(150);
  // One turn a second on a radius of 0.3.
  EXPECT_NEAR(body.Velocity().x, 2 * kPi * 0.3f, 0.1f);
  EXPECT_NEAR(hinges[1]->object().Position().x - hinges[0]->object().Position().x, 1.4f, 0.02f);
  hinges[0]->SetMotor(true, 0, 50);
  Steps(100);
  EXPECT_NEAR(body.Velocity().x, 0, 0.05f);
}

}  // namespace
}  // namespace engine
