/*
 * Gives tests of the bike's visuals a headless engine, a straight track and a loaded bike. A test
 * changes ride, and Frames hands it to the visual before each engine frame; Part then finds the
 * component to look at. The members depend on their order, because building the world for visual
 * already needs a running engine.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/layers.h"
#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/race/bike/race_layers.h"

namespace game {

// A level road along the world's z axis, banked by 20 degrees, with the player's visible bike on it.
class VisualFixture : public testing::Test {
 protected:
  static constexpr float kFrame = 0.02f;
  static constexpr float kRideHeight = 0.6f;

  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  BikeVisualization& visual = MakeWorld();
  BikeSnapshot ride{.physicsPosition = {20, kRideHeight, 0}};

  template <class Visual>
  Visual& MakeVisual(std::string_view templateName) {
    AvatarAssembly bike{"bike", {{"BIKE_FRAME", {"common/frame"}}}};
    // The loop below ends after frame 1000 even if the visual never gets ready, so a failed load
    // can't hang the tests.
    AvatarAssembly rider{"rider", {{"RIDER_GOGGLES", {"Goggles/amber"}}}};
    Visual& made = *Object::Instantiate(templateName).Find<Visual>();
    made.SetAvatarData(&bike, &rider, ClothingData::Gender::Male, -1);
    made.Initialize();
    while (!made.Initialized() && Time::frame < 1000) engine.Frame(kFrame);
    engine.Frame(kFrame);
    return made;
  }
  static BoxCollider& MakeBox(std::string_view layer, Vec3 center, Vec3 size, bool trigger = false) {
    // Inactive until layer, place, size and trigger are set, so the box never takes part half
    // finished.
    Object& holder = Object::Make("Box", nullptr, false);
    holder.SetLayer(Layers::Find(layer));
    holder.SetPosition(center);
    auto& box = holder.Add<BoxCollider>();
    box.size = size;
    box.isTrigger = trigger;
    holder.SetActive(true);
    return box;
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      visual.UpdateVisualization(ride);
      engine.Frame(kFrame);
    }
  }
  // Rounded, because a quotient just below a whole number would otherwise lose a frame: 1.9
  // seconds are 95 frames.
  void Run(float seconds) { Frames(static_cast<int>(std::lround(seconds / kFrame))); }
  template <class T>
  T& Part(std::string_view name = "") {
    // There is no check for null, so both the named object and the component must exist.
    return *(name.empty() ? &visual.object() : visual.object().Descendant(name))->FindInChildren<T>(true);
  }

 private:
  BikeVisualization& MakeWorld() {
    SetRaceCollisions();
    Object& line = Object::Make("Spline", nullptr, false);
    auto& spline = line.Add<TrackRootSpline>();
    spline.points = {{0, 0, 0}, {0, 0, 100}, {0, 0, 200}, {0, 0, 300}};
    spline.metadataChannels = {{"Tilt", {}, {20, 20}}};
    line.Add<SplineFollower>();
    line.SetActive(true);
    // One unit high and centred at -0.5, so the surface lies at height 0, and it is as long as the
    // spline.
    MakeBox("RoadWorldSpace", {0, -0.5f, 150}, {6, 1, 300});
    return MakeVisual<BikeVisualization>("race/bike-visual");
  }
};

}  // namespace game
