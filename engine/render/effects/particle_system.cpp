/*
 * Simulates particles on the processor and writes each as a quad for the shader to spread.
 * OnLateFrame is the clock: it measures the object's velocity, moves the living particles, lets
 * new ones out while playing and measures the bounds. BuildMesh only reads the result. Positions
 * are in the world's space, or in the object's if `local` is set, and Emit, WorldBounds and
 * FillTransforms must agree on that. Pausing freezes everything; stopping ends the supply but lets
 * living particles finish.
 */
#include "engine/render/effects/particle_system.h"

#include <algorithm>

#include "engine/core/engine.h"
#include "engine/core/time.h"

namespace engine {

COMPONENT(ParticleSystem);

bool ParseText(std::string_view text, Between& range) {
  Vec2 both;
  if (ParseText(text, both)) {
    range = {both.x, both.y};
    return true;
  }
  // A single number becomes both ends of the range.
  if (!SetFromText(TypeOf<float>(), &range.low, text)) return false;
  range.high = range.low;
  return true;
}

std::string PrintText(const Between& range) { return PrintText(Vec2{range.low, range.high}); }

namespace {
template <class Function>
void WithChildren(ParticleSystem& first, bool withChildren, Function function) {
  function(first);
  if (!withChildren) return;
  // The search may return `first` as well, which has had its turn.
  for (ParticleSystem* system : first.object().FindAllInChildren<ParticleSystem>(true))
    if (system != &first) function(*system);
}
}  // namespace

void ParticleSystem::OnCreated() {
  EffectRenderer::OnCreated();
  // Each system gets another seed, so that two alike don't send out the same particles.
  static unsigned seed = 1;
  random_.seed(++seed);
}

void ParticleSystem::OnEnabled() {
  Renderer::OnEnabled();
  lastPosition_ = object().Position();
  // Without children, since they have an OnEnabled and a playsAtOnce of their own.
  if (playsAtOnce && state_ == State::Stopped) Play(false);
}

void ParticleSystem::Play(bool withChildren) {
  WithChildren(*this, withChildren, [](ParticleSystem& system) {
    // Only a stopped system starts from zero; a paused one goes on where it was.
    if (system.state_ == State::Stopped) system.time_ = system.due_ = 0;
    system.state_ = State::Playing;
    // OnLateFrame doesn't follow the object during a pause. Without this, the whole way covered
    // meanwhile would count as one frame's movement.
    system.lastPosition_ = system.object().Position();
  });
}

void ParticleSystem::Pause(bool withChildren) {
  WithChildren(*this, withChildren, [](ParticleSystem& system) {
    if (system.state_ == State::Playing) system.state_ = State::Paused;
  });
}

void ParticleSystem::Stop(bool withChildren, bool clear) {
  WithChildren(*this, withChildren, [clear](ParticleSystem& system) {
    system.state_ = State::Stopped;
    if (clear) system.Clear();
  });
}

float ParticleSystem::Draw(Between range) {
  // `low` must not be above `high`; the distribution requires it.
  return range.low == range.high ? range.low
                                 : std::uniform_real_distribution<float>(range.low, range.high)(random_);
}

void ParticleSystem::Emit(int count, float dt) {
  if (count <= 0 || Engine::Get().headless()) return;  // nobody would see them
  const Mat4& pose = object().LocalToWorld();
  Quat rotation = object().Rotation();
  for (int i = 0; i < count && static_cast<int>(particles_.size()) < limit; ++i) {
    Quat around = Quat::AngleAxis(Draw({0, 360}), Vec3::Forward());
    // Tilted away from forward, then turned around it. The root spreads directions evenly over the
    // cone's cross-section instead of crowding them in the middle: with a spread of 20, a quarter
    // stay within 10 degrees.
    Vec3 direction =
        around * (Quat::AngleAxis(spread * std::sqrt(Draw({0, 1})), Vec3::Right()) * Vec3::Forward());
    Vec3 start = offset + around * Vec3{0, -radius * std::sqrt(Draw({0, 1})), 0} +
                 box * Vec3{Draw({-0.5f, 0.5f}), Draw({-0.5f, 0.5f}), Draw({-0.5f, 0.5f})};
    // Ages are staggered over the frame: four particles in 0.04 s start at 0.03, 0.02, 0.01 and 0.
    // Life has a floor because shares of it are found by division.
    Particle particle{.position = start,
                      .velocity = direction * Draw(speed),
                      .age = dt * static_cast<float>(count - 1 - i) / static_cast<float>(count),
                      .life = std::max(Draw(life), 0.01f),
                      .size = Draw(size),
                      .turn = Draw(turn),
                      .spin = Draw(spin),
                      .lot = static_cast<uint32_t>(random_() >> 8)};
    if (!local) {
      // Back to where the object was at the particle's birth: at 10 m/s and an age of 0.02 s that
      // is 0.2 m behind.
      particle.position = pose.Point(start) - velocity_ * particle.age;
      particle.velocity = rotation * particle.velocity + carried_ * inheritVelocity;
    }
    // Catches up on the flight since birth, so that one frame's particles form a stream and not a
    // clump.
    particle.position += particle.velocity * particle.age;
    particles_.push_back(particle);
  }
}

void ParticleSystem::OnLateFrame() {
  constexpr float kFastest = 150;             // m/s; what is faster was put there, and has not moved there
  constexpr float kJolt = 8, kSteadying = 8;  // m/s; share of a change that a second brings
  if (state_ == State::Paused) return;
  float dt = Time::delta;
  Vec3 position = object().Position();
  // A frame without time keeps the last velocity, as there is nothing to divide by.
  if (dt > 0) velocity_ = (position - lastPosition_) / dt;
  if (velocity_.LengthSquared() > kFastest * kFastest) velocity_ = {};
  // Steadied, or every little hop of a wheel would tear a hole into what it leaves behind.
  carried_ = Distance(carried_, velocity_) > kJolt
                 ? velocity_
                 : Lerp(carried_, velocity_, std::min(dt * kSteadying, 1.0f));
  lastPosition_ = position;
  // Before EmitDue, because Emit has already moved its newcomers by their age; the other order
  // would move them twice.
  Move(dt);
  if (state_ == State::Playing) EmitDue(dt);
  // Last, so that the bounds include this frame's newcomers.
  MeasureBounds();
}

void ParticleSystem::EmitDue(float dt) {
  float before = time_;
  time_ += dt;
  // Carries the fraction over: a rate of 10 at 0.016 s adds 0.16 a frame, so the seventh frame
  // reaches 1.12, sends one out and keeps 0.12.
  due_ += rate * rateMultiplier * dt;
  int count = static_cast<int>(due_);
  due_ -= static_cast<float>(count);
  for (const Burst& burst : bursts) {
    // Every moment of the burst that lies in this frame.
    float every = std::max(burst.interval, 0.01f);
    // Skips cycles long past instead of counting from the first. With time 0.5, interval 1 and
    // `before` at 2.4 it starts at cycle 1, whose moment 1.5 is still too early and is passed over
    // below.
    for (int cycle = std::max(0, static_cast<int>((before - burst.time) / every));
         burst.cycles == 0 || cycle < burst.cycles; ++cycle) {
      float at = burst.time + static_cast<float>(cycle) * every;
      // A moment exactly at the frame's end is left to the next frame, which takes it as its
      // beginning.
      if (at >= time_) break;
      if (at >= before)
        count += std::uniform_int_distribution<int>(burst.low, std::max(burst.low, burst.high))(random_);
    }
  }
  Emit(count, dt);
  if (time_ < duration) return;
  if (loops)
    time_ -= duration;
  else
    state_ = State::Stopped;
}

void ParticleSystem::Move(float dt) {
  // Not below zero, or strong drag in a long frame would turn particles round.
  float kept = std::max(0.0f, 1 - drag * dt);
  for (size_t i = 0; i < particles_.size();) {
    Particle& particle = particles_[i];
    particle.age += dt;
    if (particle.age >= particle.life) {
      // The last particle fills the gap, which is quick but changes the order. `i` stays, so that
      // the one moved here gets its step too.
      particle = particles_.back();
      particles_.pop_back();
      continue;
    }
    particle.velocity = particle.velocity * kept - Vec3{0, gravity * dt, 0};
    particle.position += particle.velocity * dt;
    particle.turn += particle.spin * dt;
    ++i;
  }
}

void ParticleSystem::MeasureBounds() {
  bounds_ = {};
  for (const Particle& particle : particles_) bounds_.Add(particle.position);
  if (bounds_.Empty()) return;
  // Positions are only middles; the pictures' width and the flutter reach beyond them.
  Vec3 reach = Vec3{1, 1, 1} * (size.high * std::max(growth, 1.0f) + flutter);
  bounds_ = {bounds_.min - reach, bounds_.max + reach};
}

Vec3 ParticleSystem::PlaceOf(const Particle& particle) const {
  if (flutter == 0) return particle.position;
  // The lot gives each particle a fixed phase from 0 to 6.27, nearly a full circle, so that they
  // don't swing in step.
  float phase = static_cast<float>(particle.lot % 628) / 100,
        swing = particle.age * (2.5f + phase / 2) + phase;
  // The swing grows over the first third of a second, so that particles leave from their true
  // starting place.
  return particle.position + Vec3{std::sin(swing), 0.5f * std::sin(1.7f * swing), std::cos(0.8f * swing)} *
                                 (flutter * std::min(particle.age * 3, 1.0f));
}

Color ParticleSystem::ColorOf(const Particle& particle) const {
  float share = particle.age / particle.life;
  Color tint = colorOverLife.keys.empty() ? Lerp(color, endColor, share) : colorOverLife.Evaluate(share);
  // The lot never changes, so a particle keeps its tint for life.
  if (!palette.empty()) tint = tint * palette[particle.lot % palette.size()];
  tint.a *= std::min(1.0f, share * 8);  // fades in, so that nothing pops up
  return tint;
}

Bounds ParticleSystem::WorldBounds() const {
  if (bounds_.Empty()) return {object().Position(), object().Position()};
  return local ? MovedBounds(bounds_, object().LocalToWorld()) : bounds_;
}

void ParticleSystem::FillTransforms(std::vector<Mat4>& transforms) const {
  transforms.assign(1, local ? object().LocalToWorld() : Mat4{});
}

// Four corners at the same place; the shader pulls them apart towards the camera's sides.
bool ParticleSystem::BuildMesh() {
  if (particles_.empty()) return false;
  Mesh& mesh = *mesh_;
  size_t count = particles_.size();
  mesh.positions.resize(count * 4);
  mesh.uv.resize(count * 4);
  mesh.uv2.resize(count * 4);
  mesh.colors.resize(count * 4);
  std::vector<uint32_t>& indices = mesh.parts[0].indices;
  // A quad's indices depend only on its number, so old ones stay valid. Growing from 10 particles
  // to 12 writes just quads 10 and 11; the resize below cuts off what is too many.
  for (size_t i = indices.size() / 6; i < count; ++i)
    for (uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(static_cast<uint32_t>(i) * 4 + corner);
  indices.resize(count * 6);
  static const Vec2 corners[] = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};
  for (size_t i = 0; i < count; ++i) {
    const Particle& particle = particles_[i];
    float share = particle.age / particle.life;
    float across =
        particle.size * Lerp(1, growth, share) * (sizeOverLife.Empty() ? 1 : sizeOverLife.Evaluate(share));
    Color tint = ColorOf(particle);
    Vec3 place = PlaceOf(particle);
    for (size_t corner = 0; corner < 4; ++corner) {
      mesh.positions[i * 4 + corner] = place;
      mesh.uv[i * 4 + corner] = corners[corner];
      // Width and turn, in radians, are the same at all four corners; `uv` tells the corners
      // apart.
      mesh.uv2[i * 4 + corner] = {across, particle.turn * kRadians};
      mesh.colors[i * 4 + corner] = tint;
    }
  }
  mesh.Changed();
  return true;
}

}  // namespace engine
