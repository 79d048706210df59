/*
 * Shows a station when its tab opens and hides it after its exit animation. Activate and
 * Deactivate each start a routine that waits, and the tab can change during that wait, so both
 * routines look at active_ again before they act. RehearseFor draws a closed station without
 * changing that state.
 */
#include "game/tabs/world_space_page.h"

#include "engine/animation/animator.h"
#include "engine/render/meshes/model.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/ui/page_manager.h"

namespace game {

COMPONENT(WorldSpacePage);

void WorldSpacePage::OnCreated() {
  for (Animator* animator : object().FindAllInChildren<Animator>(true)) animators_.emplace_back(animator);
  if (content) content->SetActive(false);
}

void WorldSpacePage::Activate() {
  active_ = true;
  RebindAnimators();
  if (content) content->SetActive(true);
  task_MoveCamera();
}

void WorldSpacePage::Deactivate() {
  active_ = false;
  task_Exit();
}

Routine WorldSpacePage::task_MoveCamera() {
  auto pagesReady = [] { return PageManager::Instance() && PageManager::Instance()->Initialized(); };
  co_await Until(pagesReady);
  // Without the second look at active_, a station left during the wait would still pull the camera
  // to itself.
  if (active_ && MenuCameraController::Instance())
    MenuCameraController::Instance()->MoveCamera(cameraSettings);
}

// Whoever comes back meanwhile finds everything still there.
Routine WorldSpacePage::task_Exit() {
  SetExitTriggers();
  // With an exitTime of 0.5 the content is hidden after 0.6 seconds, a little after the animation
  // should have ended.
  co_await Seconds(exitTime + 0.1f);
  if (!active_ && content) content->SetActive(false);
}

std::vector<std::string> WorldSpacePage::ModelsToCome() const {
  std::vector<std::string> models;
  if (content && !active_)
    for (const ModelInstance* instance : content->FindAllInChildren<ModelInstance>(true))
      models.push_back(instance->model);
  return models;
}

bool WorldSpacePage::RehearseFor(Camera& camera, Rehearsal& rehearsal) {
  // Returning false here ends the caller's loop, so a station that is open or has nothing to look
  // at is passed over.
  if (active_ || !cameraSettings.orbitTarget) return false;
  const Quat turn = Quat::Euler(cameraSettings.pitch, cameraSettings.yaw, 0);
  camera.fieldOfView = cameraSettings.fov;
  camera.shadows = !object().FindInChildren<StudioLights>(true);  // the studio has none, and other shaders
  // The eye stands back from the target against the view direction: with yaw and pitch 0 and a
  // distance of 5, five units behind it.
  camera.object().SetPose(
      cameraSettings.orbitTarget->Position() - turn * Vec3::Forward() * cameraSettings.distance, turn);
  // Only children that were inactive are remembered, so those already showing are not switched off
  // afterwards. They are shown and hidden again within this one call, before the frame goes on.
  std::vector<Object*> hidden;
  for (Object* part : object().Children())
    if (!part->activeSelf()) hidden.push_back(part);
  for (Object* part : hidden) part->SetActive(true);
  bool isLeft = rehearsal.Draw(camera);
  for (Object* part : hidden) part->SetActive(false);
  return isLeft;
}

void WorldSpacePage::RebindAnimators() {
  for (const Ref<Animator>& animator : animators_)
    if (animator) animator->Rebind();
}

void WorldSpacePage::SetExitTriggers() {
  for (const Ref<Animator>& animator : animators_)
    if (animator && animator->HasParameter("Exit")) animator->SetTrigger("Exit");
}

}  // namespace game
