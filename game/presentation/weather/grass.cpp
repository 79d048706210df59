#include "game/presentation/weather/grass.h"

#include <map>
#include <random>

#include "engine/core/engine.h"
#include "engine/core/layers.h"
#include "engine/math/numbers.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"

namespace game {
COMPONENT(GrassPatch);
COMPONENT(WindWaving);

namespace {
constexpr float kShadowRay = 200;  // metres
}

void GrassPatch::OnCreated() { Weather::AddChangeListener(this); }
void GrassPatch::OnDestroyed() { Weather::RemoveChangeListener(this); }

void GrassPatch::OnStarted() {
  Bake();
  UpdateShadowProbe();
  CreateInstanceData();
}

void GrassPatch::Bake() {
  std::minstd_rand random(static_cast<unsigned>(seed));
  auto draw = [&random](float low, float high) {
    return std::uniform_real_distribution<float>(low, high)(random);
  };
  int sum = 0;
  for (const Variant& variant : variants) sum += variant.probability;
  if (sum <= 0) return;
  for (int i = 0; i < count; ++i) {
    Vec3 above = object().ToWorld({draw(-0.5f, 0.5f) * size.x, 20, draw(-0.5f, 0.5f) * size.y});
    int kind = 0;
    for (int ticket = std::uniform_int_distribution<int>(0, sum - 1)(random);
         ticket >= variants[static_cast<size_t>(kind)].probability; ++kind)
      ticket -= variants[static_cast<size_t>(kind)].probability;
    float turn = draw(0, 360), variance = draw(-1, 1);
    RaycastHit ground;
    if (!Physics::Raycast(above, {0, -1, 0}, 40, Weather::RaycastMask(), &ground)) continue;
    const Variant& variant = variants[static_cast<size_t>(kind)];
    plants_.push_back({kind, ground.point,
                       Quat::FromTo(Vec3::Up(), ground.normal) * Quat::AngleAxis(turn, Vec3::Up()),
                       variant.scale * (1 + variance * variant.scaleVariance), ground.normal, 0});
  }
}

void GrassPatch::UpdateShadowProbe() {
  sunDirection_ = Weather::SunlightDirection();
  if (!Weather::UseShadows()) return;
  for (Plant& plant : plants_) {
    Vec3 from = plant.position + Vec3{0, 0.2f, 0};
    plant.shadowCoverage =
        Physics::Raycast(from, -sunDirection_, kShadowRay, Weather::RaycastMask()) ? 1.0f : 0.0f;
  }
}

void GrassPatch::CreateInstanceData() {
  for (const Ref<Object>& group : groups_)
    if (group) group->DestroyNow();
  groups_.clear();
  if (Engine::Get().headless()) return;
  std::map<int, std::shared_ptr<Mesh>> meshes;  // by variant
  Mat4 toPatch = object().LocalToWorld().Inverse();
  for (const Plant& plant : plants_) {
    const Variant& variant = variants[static_cast<size_t>(plant.variant)];
    if (!variant.mesh) continue;
    std::shared_ptr<Mesh>& all = meshes[plant.variant];
    if (!all) all = variant.mesh->Copy();
    // Lit like the ground, so that blades melt into it.
    float light = 1 - 0.5f * plant.shadowCoverage;
    all->instances.push_back(
        {toPatch * Mat4::Pose(plant.position, plant.rotation, Vec3{1, 1, 1} * plant.scale),
         {light, light, light, 1},
         toPatch.Direction(plant.terrainNormal)});
  }
  for (auto& [variant, mesh] : meshes) {
    mesh->Changed();
    Object& holder = Object::Make("Grass", &object());
    holder.SetLayer(Layers::Add("SmallFoliage"));
    auto& renderer = holder.Add<MeshRenderer>();
    renderer.mesh = mesh;
    renderer.materials = {variants[static_cast<size_t>(variant)].material};
    renderer.shadows = ShadowCasting::Off;
    renderer.receiveShadows = false;
    renderer.maxDistance = Weather::MaxSmallFoliageDistance;
    groups_.push_back(holder);
  }
}

void GrassPatch::OnWeatherSettingsChanged() {
  Vec3 sun = Weather::SunlightDirection();
  if (plants_.empty() || (Approximately(sun.x, sunDirection_.x) && Approximately(sun.y, sunDirection_.y) &&
                          Approximately(sun.z, sunDirection_.z)))
    return;
  UpdateShadowProbe();
  CreateInstanceData();
}

Bounds GrassPatch::PatchBounds() const {
  Vec3 middle = object().Position(), half{size.x / 2 + 1.5f, 1.5f, size.y / 2 + 1.5f};
  return {middle - half, middle + half};
}

bool GrassPatch::IsVisible() const {
  const Camera* camera = Camera::Main();
  if (!camera) return false;
  Bounds bounds = PatchBounds();
  Vec3 eye = camera->object().Position();
  Vec3 nearest{std::clamp(eye.x, bounds.min.x, bounds.max.x), std::clamp(eye.y, bounds.min.y, bounds.max.y),
               std::clamp(eye.z, bounds.min.z, bounds.max.z)};
  return Distance(eye, nearest) <= Weather::MaxSmallFoliageDistance && camera->ViewFrustum().Touches(bounds);
}

void WindWaving::OnStarted() {
  Renderer* renderer = targetRenderer ? targetRenderer.Get() : object().Find<Renderer>();
  if (renderer) ApplyParameters(renderer->OwnMaterial());
}

void WindWaving::ApplyParameters(Material& material) const {
  Vec3 direction = windDirection.LengthSquared() > 0.01f ? windDirection.Normalized() : Vec3{};
  material.SetKeyword("WIND_DEFORM", true);
  material.Set("_WindDirection", Vec4{direction.x, direction.y, direction.z, 0});
  material.Set("_WindSpeed", windSpeed);
  material.Set("_WindFrequency", windFrequency);
  material.Set("_WindAmplitude", windAmplitude);
  material.Set("_WindPhase", Random::Range(0.0f, kPi));
}

}  // namespace game
