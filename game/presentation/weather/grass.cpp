/*
 * Lights and draws small plants and sets up their wind. A GrassUnit is one object whose own
 * material gets the ground's normal and its shade. A GrassPatch reads many plants from a text when
 * it is created, shares shade probes among them and draws them as instances, one renderer for each
 * pair of mesh and material. Weather changes recompute the shade when the sun has moved, and for a
 * patch that means rebuilding the instances; OnLateFrame builds them if they are still absent and
 * switches them by visibility. WindWaving writes its parameters to a material once, at the start.
 */
#include "game/presentation/weather/grass.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <map>

#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/math/numbers.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "game/race/track/level_geometry.h"

namespace game {
COMPONENT(GrassUnit);
COMPONENT(GrassPatch);
COMPONENT(WindWaving);

namespace {

// Lifts the start of a ray off the ground, which it might otherwise hit at once.
constexpr Vec3 kAboveGround{0, GrassPatch::SHADOW_OFFSET, 0};

template <class Grass>
uint32_t MaskOf(const Grass& grass) {
  return grass.overrideLayerMask ? Layers::Mask(grass.customLayerMask) : Weather::RaycastMask();
}

// 1 where something hides the sun, else 0.
float ShadeAt(Vec3 place, uint32_t mask) {
  return Physics::Raycast(place, -Weather::SunlightDirection(), GrassPatch::SHADOW_RAY_LENGTH, mask) ? 1 : 0;
}

// Notes where the sun is now.
bool SunHasMoved(std::optional<Vec3>& known) {
  Vec3 sun = Weather::SunlightDirection();
  // The noted sun is left alone while the change is small, so a slow drift adds up until it is
  // seen.
  if (known && Approximately(sun.x, known->x) && Approximately(sun.y, known->y) &&
      Approximately(sun.z, known->z))
    return false;
  known = sun;
  return true;
}

// Takes the next numbers off a text; false at its end.
template <size_t Count>
bool TakeNumbers(std::string_view& text, std::array<float, Count>& numbers) {
  for (float& number : numbers) {
    // With just separators left the search finds nothing; the size then caps the cut, and the read
    // below fails and ends it.
    text.remove_prefix(std::min(text.find_first_not_of(" ,"), text.size()));
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc()) return false;
    text.remove_prefix(static_cast<size_t>(end - text.data()));
  }
  return true;
}

}  // namespace

void GrassUnit::OnStarted() {
  meshRenderer_ = object().FindInChildren<MeshRenderer>();
  if (!meshRenderer_) return;
  originalMaterials_ = meshRenderer_->materials;
  meshRenderer_->OwnMaterial().SetKeyword("NOT_INSTANCED", true);
  // That early notice noted the sun but found no renderer to write to, and the next one with the
  // same sun would be passed over, so the properties are set here.
  if (sunDirection_) UpdateMaterialProperties();  // the weather was there first
}

void GrassUnit::OnDestroyed() {
  Weather::RemoveChangeListener(this);
  if (meshRenderer_) meshRenderer_->materials = originalMaterials_;
}

void GrassUnit::OnWeatherSettingsChanged() {
  if (SunHasMoved(sunDirection_)) UpdateMaterialProperties();
}

void GrassUnit::UpdateMaterialProperties() {
  if (!meshRenderer_) return;
  Vec3 normal = GetTerrainNormal();
  Material& material = meshRenderer_->OwnMaterial();
  material.Set("_TerrainNormal", Vec4{normal.x, normal.y, normal.z, 0});
  material.Set("_ShadowCoverage", GetShadowCoverage());
}

Vec3 GrassUnit::GetTerrainNormal() const {
  RaycastHit ground;
  return Physics::Raycast(object().Position() + kAboveGround, {0, -1, 0}, 2, MaskOf(*this), &ground)
             ? ground.normal
             : Vec3::Up();
}

float GrassUnit::GetShadowCoverage() const {
  if (!Weather::UseShadows()) return 1;
  float coverage = 0;
  // Four rays, a quarter of a metre to each side: two of them blocked give a coverage of 0.5.
  for (Vec3 aside : {Vec3{0.25f, 0, 0}, {-0.25f, 0, 0}, {0, 0, 0.25f}, {0, 0, -0.25f}})
    coverage += 0.25f * ShadeAt(object().Position() + kAboveGround + aside, MaskOf(*this));
  return coverage;
}

void GrassPatch::OnCreated() {
  Weather::AddChangeListener(this);
  if (plants.empty()) return;
  ReadPlants();
  plants = {};
  if (grass.empty()) return;
  ShareProbePoints();
  RecalculateBounds();
}

void GrassPatch::OnDestroyed() {
  Weather::RemoveChangeListener(this);
  for (const InstanceData& group : instanceData_)
    if (group.renderer) group.renderer->object().Destroy();
}

void GrassPatch::ReadPlants() {
  std::vector<std::shared_ptr<Mesh>> meshes;
  for (const std::string& kind : kinds) meshes.push_back(LevelGeometry::FindShape(kind));
  // A single missing shape leaves the whole patch empty. Dropping just that one would shift the
  // numbers by which the plants name their kinds.
  if (std::ranges::count(meshes, nullptr) > 0) return;
  std::array<float, 11> numbers;
  for (std::string_view text = plants; TakeNumbers(text, numbers);) {
    auto [kind, x, y, z, turn, scale, normalX, normalZ, red, green, blue] = numbers;
    // A kind outside the list skips that plant alone; its eleven numbers are already consumed, so
    // the next plant is read from the right place.
    if (kind < 0 || kind >= static_cast<float>(meshes.size())) continue;
    RenderableGrass& plant = grass.emplace_back();
    // The lifted position serves the shade rays and the bounds; the matrix below keeps the plant
    // on the ground.
    plant.settings.position = Vec3{x, y, z} + kAboveGround;
    plant.settings.terrainNormal = Vec3{normalX, 1, normalZ}.Normalized();
    plant.settings.terrainColor = {red, green, blue, 1};
    plant.matrix = Mat4::Pose({x, y, z}, Quat::Euler(0, turn, 0), {scale, scale, scale});
    plant.mesh = meshes[static_cast<size_t>(kind)];
    plant.material = material.Share();
  }
  grass.shrink_to_fit();
}

// A plant in the sun gets a little of the shade at the corners of its square, so that shade has soft edges.
void GrassPatch::ShareProbePoints() {
  constexpr float kSquare = 2 * SHADOW_PROXY_RESOLUTION, kHigher = 0.5f;  // metres; clear of sloping ground
  // Keyed by whole grid numbers, which compare exactly, so plants in neighbouring squares share a
  // corner's probe. The first plant to reach a corner sets the height of its probe.
  std::map<std::pair<float, float>, int> corners;
  for (RenderableGrass& plant : grass) {
    GrassUnit::GrassUnitSettings& settings = plant.settings;
    Vec3 at = settings.position / kSquare;
    for (float x : {std::floor(at.x), std::floor(at.x) + 1})
      for (float z : {std::floor(at.z), std::floor(at.z) + 1}) {
        auto [corner, isNew] = corners.try_emplace({x, z}, static_cast<int>(shadowProbePoints.size()));
        if (isNew) shadowProbePoints.push_back({x * kSquare, settings.position.y + kHigher, z * kSquare});
        settings.shadowPoints.push_back(corner->second);
        // The nearer corner weighs more, and the four sum to 0.5. A plant at 0.25 and 0.5 of its
        // square gets 0.1875 from each of the two near corners and 0.0625 from each of the two far
        // ones.
        settings.shadowPointWeights.push_back(0.5f * (1 - std::abs(at.x - x)) * (1 - std::abs(at.z - z)));
      }
  }
}

void GrassPatch::RecalculateBounds() {
  if (grass.empty())
    return Log::Warning("GrassPatch", "No foliage in " + object().name + ", not recalculating bounds");
  Vec3 sum;
  Bounds bounds;
  for (const RenderableGrass& plant : grass) {
    sum += plant.settings.position;
    bounds.Add(plant.settings.position);
  }
  // The pose and scale serve as the patch's box: IsVisible rebuilds it from them, so moving or
  // scaling the object changes when the plants are shown.
  object().SetPose(sum / static_cast<float>(grass.size()), {});
  object().SetLocalScale(bounds.Size());
}

bool GrassPatch::IsVisible() const {
  const Camera* camera = Camera::Main();
  if (!camera || RenderQuality::foliageScale <= 0) return false;
  Vec3 half = (object().LocalScale() + Vec3{1, 1, 1} * EXPAND_BOUND_BOX) / 2;
  Bounds bounds{object().Position() - half, object().Position() + half};
  float reach = Weather::MaxSmallFoliageDistance * RenderQuality::foliageScale;
  // Squares are compared to spare a root. The distance is to the box, so it is 0 for a camera
  // inside.
  return bounds.SquaredDistance(camera->object().Position()) <= reach * reach &&
         camera->ViewFrustum().Touches(bounds);
}

void GrassPatch::OnLateFrame() {
  if (!isBaked || grass.empty()) return;
  bool visible = IsVisible();
  // Built at first sight unless a sun change did it before. New renderers start disabled, and the
  // loop below switches them on.
  if (visible && instanceData_.empty()) CreateInstanceData();
  for (const InstanceData& group : instanceData_) group.renderer->SetEnabled(visible);
}

void GrassPatch::OnWeatherSettingsChanged() {
  // The sun is tested last, because the test also notes it: a patch that is not ready must not use
  // up the change.
  if (isBaked && !grass.empty() && SunHasMoved(sunDirection_)) UpdateShadowProbe();
}

void GrassPatch::UpdateShadowProbe() {
  if (shadowProbePoints.empty()) return;
  if (Weather::UseShadows()) {
    uint32_t mask = MaskOf(*this);
    std::vector<float> probes;
    for (Vec3 point : shadowProbePoints) probes.push_back(ShadeAt(point, mask));
    for (RenderableGrass& plant : grass) {
      GrassUnit::GrassUnitSettings& settings = plant.settings;
      // The plant's own ray counts 1 and the corners add at most 0.5. In the sun with all corners
      // shaded it gets 0.5; in the shade it stays at 1 after clamping.
      float coverage = ShadeAt(settings.position, mask);
      for (size_t i = 0; i < settings.shadowPoints.size(); ++i)
        coverage += probes[static_cast<size_t>(settings.shadowPoints[i])] * settings.shadowPointWeights[i];
      settings.shadowCoverage = Clamp01(coverage);
    }
  }
  // The shade is stored in the instances, so new values show just after a rebuild.
  CreateInstanceData();
}

// Each copy of a mesh carries the ground's colour and normal, and its shade in the colour's alpha.
void GrassPatch::CreateInstanceData() {
  for (const InstanceData& group : instanceData_) group.renderer->object().DestroyNow();
  instanceData_.clear();
  for (const RenderableGrass& plant : grass) {
    auto group = std::ranges::find_if(instanceData_, [&](const InstanceData& known) {
      return known.mesh == plant.mesh && known.material == plant.material;
    });
    if (group == instanceData_.end()) {
      // The plants know their places in the world, whatever the patch's own pose and size.
      Object& holder = Object::Make("Grass", object().Parent());
      holder.SetLayer("SmallFoliage");
      holder.SetPose({}, {});
      auto& renderer = holder.Add<MeshRenderer>();
      renderer.SetEnabled(false);
      // A copy, because the instances are added to the mesh itself and the patch's plants still
      // refer to the original.
      renderer.mesh = plant.mesh->Copy();
      renderer.materials = {plant.material};
      renderer.shadows = ShadowCasting::Off;
      renderer.receiveShadows = false;
      // Inserting may move the groups in memory, so the iterator is taken anew.
      group = instanceData_.insert(group, {plant.mesh, plant.material, renderer});
    }
    const GrassUnit::GrassUnitSettings& settings = plant.settings;
    group->renderer->mesh->instances.push_back(
        {plant.matrix, settings.terrainColor.WithAlpha(settings.shadowCoverage), settings.terrainNormal});
  }
  // Done once for each mesh, after its last instance is in.
  for (const InstanceData& group : instanceData_) {
    group.renderer->mesh->ShrinkToFit();
    group.renderer->mesh->Changed();
  }
}

void WindWaving::OnStarted() {
  if (targetRenderer) ApplyParameters(targetRenderer->OwnMaterial());
}

void WindWaving::ApplyParameters(Material& material) const {
  // A wind shorter than 0.1 counts as none, which keeps a near-zero vector from being normalized.
  Vec3 direction = windDirection.LengthSquared() > 0.01f ? windDirection.Normalized() : Vec3{};
  material.SetKeyword("WIND_DEFORM", true);
  material.Set("_WindMask", windMaskTexture.Share());
  material.Set("_WindDirection", Vec4{direction.x, direction.y, direction.z, 0});
  material.Set("_WindSpeed", windSpeed);
  material.Set("_WindFrequency", windFrequency);
  material.Set("_WindAmplitude", windAmplitude);
  // A random phase for each call, so that separate materials do not sway in step.
  material.Set("_WindPhase", Random::Range(0.0f, kPi));
}

}  // namespace game
