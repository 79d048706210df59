#pragma once

#include <random>
#include <vector>

#include "engine/math/curve.h"
#include "engine/render/effects/effect_renderer.h"
#include "engine/render/effects/gradient.h"

namespace engine {

// A number that each particle draws for itself.
struct Between {
  FIELDS(Between, low, high)
  float low = 0, high = 0;
};
bool ParseText(std::string_view text, Between& range);  // "2" or "1 3"
std::string PrintText(const Between& range);

// Dust, smoke, sparks: many small pictures that face the camera. They leave along the object's forward axis.
//   <ParticleSystem materials="Dust" rate="40" life="0.5 1.2" speed="1 3" size="0.2 0.4" growth="3"
//   spread="25"/>
class ParticleSystem : public EffectRenderer {
 public:
  struct Burst {
    FIELDS(Burst, time, low, high, cycles, interval)
    float time = 0;         // seconds after Play
    int low = 0, high = 0;  // how many at once
    int cycles = 1;         // 0 = for ever
    float interval = 1;     // seconds between cycles
  };
  FIELDS_OF(ParticleSystem, Renderer, playsAtOnce, loops, duration, rate, bursts, life, speed, size, growth,
            sizeOverLife, turn, spin, spread, radius, box, offset, gravity, drag, flutter, inheritVelocity,
            color, endColor, colorOverLife, palette, limit, local)
  bool playsAtOnce = true;
  bool loops = true;
  float duration = 5;  // seconds of one round
  float rate = 10;     // a second
  std::vector<Burst> bursts;
  Between life{1, 1}, speed{1, 1}, size{0.2f, 0.2f};
  float growth = 1;           // size at the end, times the size at the start
  Curve sizeOverLife;         // times that; empty = 1
  Between turn{0, 360};       // degrees at the start; 0 = upright
  Between spin;               // degrees a second
  float spread = 20;          // half the angle of the cone, degrees
  float radius = 0;           // of the disc or ball that they start from
  Vec3 box;                   // or the size of a box
  Vec3 offset;                // of its middle
  float gravity = 0;          // metres a second squared, downwards
  float drag = 0;             // share of the speed that a second takes away
  float flutter = 0;          // metres that each one swings about its path, like a leaf
  float inheritVelocity = 0;  // share of the object's own
  Color color, endColor{1, 1, 1, 0};
  Gradient colorOverLife;      // instead of these two, unless empty
  std::vector<Color> palette;  // each particle is tinted by one of them
  int limit = 200;
  bool local = false;  // particles move along with the object

  float rateMultiplier = 1;  // for code: 0 lets no new ones out

  void Play(bool withChildren = true);
  void Pause(bool withChildren = true);
  // Lets the living ones finish, or removes them too.
  void Stop(bool withChildren = true, bool clear = false);
  void Clear() { particles_.clear(); }
  void Emit(int count) { Emit(count, 0); }
  bool IsPlaying() const { return state_ == State::Playing; }
  bool IsPaused() const { return state_ == State::Paused; }
  // Playing, or some particles are still there.
  bool IsAlive() const { return IsPlaying() || !particles_.empty(); }
  int ParticleCount() const { return static_cast<int>(particles_.size()); }

  Bounds WorldBounds() const override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnLateFrame() override;
  static constexpr int kOrder = 100;

 private:
  struct Particle {
    Vec3 position, velocity;
    float age, life, size, turn, spin;
    uint32_t lot;  // decides its tint and how it flutters
  };
  enum class State { Stopped, Playing, Paused };
  // Born one after the other during the last `dt` seconds, wherever the object was then.
  void Emit(int count, float dt);
  void EmitDue(float dt);
  void Move(float dt);
  void MeasureBounds();
  Vec3 PlaceOf(const Particle& particle) const;
  Color ColorOf(const Particle& particle) const;
  void FillTransforms(std::vector<Mat4>& transforms) const override;
  bool BuildMesh() override;
  float Draw(Between range);

  State state_ = State::Stopped;
  std::vector<Particle> particles_;
  Bounds bounds_;
  float time_ = 0, due_ = 0;
  Vec3 lastPosition_, velocity_, carried_;  // what particles inherit is steadier than the object
  std::minstd_rand random_;                 // its own, so that pictures never change what the game rolls
};

}  // namespace engine
