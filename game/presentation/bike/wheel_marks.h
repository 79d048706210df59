#pragma once

#include <deque>

#include "engine/render/effects/decal.h"
#include "engine/render/effects/effect_renderer.h"
#include "game/frame_order.h"
#include "game/presentation/bike/chassis.h"
#include "game/race/track/surface_material.h"

namespace game {

enum class WheelPlace { FrontWheel, RearWheel };
ENUM_NAMES(WheelPlace, FrontWheel, RearWheel)

// The track that a wheel leaves in loose ground: a ribbon that fades with its length, with gaps where the
// wheel flew.
class TireTrail : public EffectRenderer {
 public:
  // How a track looks in one kind of ground.
  struct Imprint {
    FIELDS(Imprint, material, color, width)
    SurfaceMaterialType material = SurfaceMaterialType::Undefined;
    Color color;
    float width = 1;  // times the tyre's
  };
  FIELDS_OF(TireTrail, Renderer, wheel, bodyTransform, trailWidth, fadeOutCurve, imprints)
  WheelPlace wheel = WheelPlace::RearWheel;
  Ref<Object> bodyTransform;  // its x axis lies across the track
  float trailWidth = 0.2f;    // metres
  Curve fadeOutCurve = Curve::Linear({{0, 1}, {0.5f, 0.8f}, {1, 0}});
  std::vector<Imprint> imprints;  // ground that isn't listed shows the plain material

  static constexpr int kSlices = 128;
  static constexpr float ALTITUDE_THRESHOLD = 0.07f, FADE_IN_TIME = 0.1f;  // metres, seconds
  // How much of a track that ground takes: 1 where it is loose.
  static float Strength(SurfaceMaterialType ground, float altitude, float drift, float scrub);

  Bounds WorldBounds() const override;
  int SliceCount() const { return static_cast<int>(slices_.size()); }
  void UpdateTrail(float bikeSpeed, float drift, float scrub, float bikeOpacity, const Chassis& chassis,
                   SurfaceMaterialType surfaceMaterial);
  Color NewestColor() const { return slices_.empty() ? Color{} : slices_.front().color; }  // for tests
  void Extend(float bikeSpeed, Color color, Vec3 contact, Vec3 normal, Vec3 across);

 private:
  struct Slice {
    Vec3 position, normal, across;
    Color color;
    float along;
    double born;
  };
  bool BuildMesh() override;

  std::deque<Slice> slices_;  // the newest first
  Vec3 lastCenter_;
  float along_ = 0;
};

// A soft dark spot below a wheel. It fades as the wheel rises.
class WheelBlobShadow : public Component {
 public:
  FIELDS(WheelBlobShadow, wheel, bodyTransform, maxAltitude)
  WheelPlace wheel = WheelPlace::RearWheel;
  Ref<Object> bodyTransform;
  float maxAltitude = 0.3f;  // metres

  void SetChassis(Chassis* chassis) { chassis_ = chassis; }
  void SetDriftAmount(float degrees) { driftAmount_ = degrees; }
  // 0..1, without the spot's own opacity. Altitudes in metres, drift in degrees.
  float Opacity(float altitude, float frontAltitude, float drift) const;
  void OnStarted() override;
  void OnLateFrame() override;
  static constexpr int kOrder = FrameOrder::Trails;

 private:
  Ref<Chassis> chassis_;
  Ref<Decal> projector_;
  float defaultOpacity_ = 1, driftAmount_ = 0;
};

// The darkness under a bike: from wheel to wheel, also where no sun's shadow falls. Opponents have it too.
class ContactShadow : public EffectRenderer {
 public:
  FIELDS_OF(ContactShadow, Renderer, chassis, width, reach, maxAltitude)
  Ref<Chassis> chassis;
  float width = 1, reach = 0.6f;  // metres; beyond the wheels
  float maxAltitude = 1.2f;       // metres; a wheel this high throws none

  void SetOpacity(float opacity) { opacity_ = opacity; }
  float Strength(float altitude) const;  // 0..1, below a wheel that many metres up
  Bounds WorldBounds() const override;
  void OnCreated() override;

 private:
  bool BuildMesh() override;

  float opacity_ = 1;
};

}  // namespace game
