/*
 * Builds the star catalogue into one mesh per brightness material and hangs them in a container
 * under the sky's dome. Each star becomes a square facing the centre, with its colour in the
 * vertices. Without a dome, stars or materials nothing is made. RemoveStars has to come before
 * another CreateStars, which replaces the reference to the container but not the container itself.
 */
#include "game/presentation/weather/stars.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "engine/render/renderer.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/stars_database.h"
#include "game/presentation/weather/weather.h"
#include "platform/device.h"

namespace game {
COMPONENT(Stars);

Quat Stars::Zenith() const {
  Quat turn = Quat::AngleAxis(viewLongitude, Vec3::Up());
  // Latitude -30 tilts by -60 degrees and -90 by none; from 0 upwards it has no effect and
  // longitude alone counts.
  return viewLatitude < 0 ? turn * Quat::AngleAxis(-90 - viewLatitude, Vec3::Right()) : turn;
}

int Stars::BucketOf(float brightness, int count) {
  // With 4 materials, 0.1 gives 0, 0.5 gives 2, and 0.9 rounds to 4 and is held at 3. The count
  // must be at least 1.
  return std::clamp(RoundToInt(brightness * static_cast<float>(count)), 0, count - 1);
}

void Stars::RemoveStars() {
  if (container_) container_->DestroyNow();
}

void Stars::CreateStars() {
  const StarsDatabase& catalogue = DataManager::StarsDatabase();
  Object* dome = Weather::SkyDome();
  if (!dome || catalogue.Stars().empty() || starMaterials.empty()) return;

  Object& container = Object::Make("StarsContainer", dome);
  container_ = container;
  container.SetLocalScale({1, 1, 1});
  // A day of 24 hours makes one full turn at 15 degrees an hour: 6 o'clock gives 180. As the
  // right-hand factor it turns around the container's own axis, which Zenith then tilts.
  container.SetRotation(Zenith() * Quat::AngleAxis(platform::Device::LocalHour() * 15 + 90, Vec3::Up()));

  int count = static_cast<int>(starMaterials.size());
  std::vector<std::shared_ptr<Mesh>> meshes(starMaterials.size());
  // The lower limit avoids a division by zero when all magnitudes are equal.
  float range = std::max(catalogue.MaxMagnitude() - catalogue.MinMagnitude(), 0.001f);
  for (const StarEntry& star : catalogue.Stars()) {
    // Smaller magnitudes are brighter: in a range from -1 to 5, magnitude 2 gives 0.5.
    float bright = 1 - Clamp01((star.magnitude - catalogue.MinMagnitude()) / range);
    float factor = std::max(Lerp(minBrightness, maxBrightness, brightnessCurve.Evaluate(bright)), 0.0f);
    // The random shift makes colours differ from one creation to the next.
    Color color = StarEntry::SpectrumAt(Clamp01(star.spectralClass + Random::Range(-0.1f, 0.1f)));
    color = {color.r * factor, color.g * factor, color.b * factor, factor};
    std::shared_ptr<Mesh>& mesh = meshes[static_cast<size_t>(BucketOf(bright, count))];
    // Made for the first star that needs it, so a material without stars gets no object below.
    if (!mesh) mesh = std::make_shared<Mesh>();

    Vec3 direction = star.Quaternion() * Vec3::Forward();
    Quat facing = Quat::Look(-direction);
    auto first = static_cast<uint32_t>(mesh->positions.size());
    for (Vec2 corner : {Vec2{0, 1}, {1, 1}, {1, 0}, {0, 0}}) {
      Vec3 offset{(corner.x - 0.5f) * starSize, (0.5f - corner.y) * starSize, 0};
      mesh->positions.push_back(direction * starsDistance + facing * offset);
      mesh->normals.push_back(-direction);
      mesh->uv.push_back(corner);
      mesh->colors.push_back(color);
    }
    // Both triangles share the diagonal between corners 1 and 3 and run the same way round, so
    // they face the same side.
    mesh->AddTriangle(first, first + 3, first + 1);
    mesh->AddTriangle(first + 3, first + 2, first + 1);
  }
  for (size_t i = 0; i < meshes.size(); ++i) {
    if (!meshes[i]) continue;
    meshes[i]->name = "Stars(" + std::to_string(i + 1) + ")";
    meshes[i]->Changed();
    Object& holder = Object::Make(meshes[i]->name, &container);
    holder.SetLayer("Sky");
    auto& renderer = holder.Add<MeshRenderer>();
    renderer.mesh = meshes[i];
    renderer.materials = {starMaterials[i]};
    renderer.shadows = ShadowCasting::Off;
    renderer.receiveShadows = false;
  }
}

}  // namespace game
