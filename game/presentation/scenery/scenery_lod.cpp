/*
 * Picks materials by the camera's distance, and LODInfo also hides its object beyond a limit.
 * Complete LODInfos register themselves with a static list, which LODManager walks in halves;
 * MaterialLOD measures for itself. Both compare squared distances, take the first level that is
 * far enough, and touch the renderer only when the level changes.
 */
#include "game/presentation/scenery/scenery_lod.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "game/race/game_session.h"

namespace game {
COMPONENT(LODInfo);
COMPONENT(LODManager);
COMPONENT(MaterialLOD);
COMPONENT(IgnoreTerrainLODBlending);

static float Square(float value) { return value * value; }

bool LODInfo::CheckLevels() const {
  return levels.size() >= 2 && std::all_of(levels.begin(), levels.end(),
                                           [](const LODLevel& level) { return bool(level.material); });
}

bool LODInfo::CheckRenderers() const {
  return !renderers.empty() && std::all_of(renderers.begin(), renderers.end(),
                                           [](const Ref<Renderer>& renderer) { return bool(renderer); });
}

void LODInfo::OnCreated() {
  center_ = object().Position();
  // An incomplete one is never registered, so it keeps its material and isn't hidden by distance.
  if (CheckLevels() && CheckRenderers()) LODManager::Register(*this);
}

void LODInfo::Update(Vec3 eye) {
  float distance = (useBounds ? Bounds{boundsMin, boundsMax} : Bounds{center_, center_}).SquaredDistance(eye);
  // With the defaults, the object is visible up to 510 metres, compared as 260100 to spare a
  // square root.
  bool visible = distance <= Square(maxDistance + radius);
  // The manager calls in from outside, so an object that was switched off here can still be
  // switched on again.
  if (visible != visible_) object().SetActive(visible);
  visible_ = visible;
  if (!visible) return;
  for (size_t i = 0; i < levels.size(); ++i) {
    // Levels must run near to far, as the first match wins. Past the last limit but still visible,
    // the present material stays.
    if (distance >= Square(radius + levels[i].maxDistance)) continue;
    if (currentLodLevel_ != static_cast<int>(i)) ApplyLODLevel(static_cast<int>(i));
    return;
  }
}

void LODInfo::ApplyLODLevel(int level) {
  currentLodLevel_ = level;
  for (const Ref<Renderer>& renderer : renderers)
    if (renderer) renderer->materials = {levels[static_cast<size_t>(level)].material};
}

void LODManager::Register(LODInfo& info) {
  if (std::find(lodInfoList_.begin(), lodInfoList_.end(), &info) == lodInfoList_.end())
    lodInfoList_.push_back(info);
}

void LODManager::OnDestroyed() {
  // The list is static, so only the manager in charge may empty it; a spare one going away leaves
  // it alone.
  if (instance_ == this) lodInfoList_.clear();
}

void LODManager::OnFrame() {
  const Camera* camera = Camera::Main();
  if (GameSession::UpdatesDetail() && camera) {
    Vec3 eye = camera->object().Position();
    // Even places in one frame, odd ones in the next: five entries are split into 0, 2, 4 and 1,
    // 3.
    for (size_t i = evenFrame_ ? 0 : 1; i < lodInfoList_.size(); i += 2)
      if (lodInfoList_[i]) lodInfoList_[i]->Update(eye);
  }
  evenFrame_ = !evenFrame_;
}

void MaterialLOD::OnStarted() {
  renderer_ = object().FindInChildren<Renderer>();
  updateOnEvenFrame_ = runningToggle_;
  runningToggle_ = !runningToggle_;
  UpdateState();
}

void MaterialLOD::OnLateFrame() {
  if (renderer_ && (updateOnEvenFrame_ || Time::frame % 2 != 0)) UpdateState();
}

void MaterialLOD::UpdateState() {
  const Camera* camera = Camera::Main();
  if (!camera || !renderer_) return;
  float distance = renderer_->WorldBounds().SquaredDistance(camera->object().Position());
  for (size_t i = 0; i < materialSets.size(); ++i) {
    if (distance >= Square(materialSets[i].maxDistance)) continue;
    if (currentSet_ != static_cast<int>(i)) renderer_->materials = {materialSets[i].material};
    currentSet_ = static_cast<int>(i);
    // Beyond the last set nothing changes, and the renderer keeps what it had.
    return;
  }
}

void IgnoreTerrainLODBlending::OnStarted() {
  for (Renderer* renderer : object().FindAllInChildren<Renderer>(true))
    for (int part = 0; part < renderer->PartCount(); ++part) {
      Material& material = renderer->OwnMaterial(part);
      for (const char* keyword : {"IGNORE_LOD_CROSSFADE", "FORCE_FULL_OPAQUE_ROAD"})
        material.SetKeyword(keyword, true);
      // Clear colours blend with nothing, and need no shaders of their own.
      for (const char* far : {"_LodColorGround", "_LodColorVertical"}) material.Set(far, Color{0, 0, 0, 0});
    }
}

}  // namespace game
