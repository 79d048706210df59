/*
 * Passes static calls on to the one instance in the scene: small messages go to one of two areas,
 * large ones to the large message. Calls that return a row give null without an instance, so
 * callers have to check. The finish animation runs as a routine of its own, which fills in the
 * result, holds an object in front of the camera for some seconds and then switches it off.
 */
#include "game/race/feedback/feedback_root.h"

#include "engine/core/time.h"
#include "engine/ui/theme.h"
#include "game/foundation/scenes/scene_components.h"
#include "game/race/camera/game_camera.h"
#include "game/race/lesson_calls.h"
#include "game/race/results/finish_title.h"
#include "game/ui/localize.h"
#include "game/ui/text3d/text_object_3d.h"

namespace game {

COMPONENT(FeedbackRoot);

namespace {

constexpr float kLessonBar = 100;  // canvas units at the top that lessons need
constexpr float kFinishTime = 5;   // seconds

void PlaceInTheSky(Object& finish, const Object& camera) {
  finish.SetPose(camera.Position() + camera.Forward() * 60 + Vec3{-3, 22, 0},
                 camera.Rotation() * Quat::Euler(90, -150, 0));
  // Dividing by the parent's scale keeps the size the same under a scaled parent: with a parent at
  // 2 the local scale is 1.2, which gives 2.4 again. Only x is read, so the parent has to be
  // scaled evenly and not to zero.
  float scale = 2.4f / (finish.Parent() ? finish.Parent()->LocalScale().x : 1);
  finish.SetLocalScale({scale, scale, scale});
}

// Gold and fireworks are the winner's.
void WriteInTheSky(Object& finish) {
  const FinishTitle title = FinishTitle::Of(SessionScore::Scores());
  auto* word = finish.FindInChildren<LocalizeThis>(true);
  // Without a text to fill, the rockets are left as they are too.
  if (!word) return;
  if (!title.isVictory) word->object().Find<TextObject3D>()->color = Theme::ColorOf("TEXT");
  word->SetText(title.text);
  if (Object* rockets = finish.Descendant("Rockets")) rockets->SetActive(title.isVictory);
}

}  // namespace

void FeedbackRoot::OnStarted() {
  if (Upstairs<LessonCalls>().IsTutorial()) UiRect::Of(*content).Fill({.top = kLessonBar});
}

SmallMessage* FeedbackRoot::FindSmallMessage(int id) {
  return instance_ ? instance_->messagesArea->FindMessage(id) : nullptr;
}

SmallMessage* FeedbackRoot::FindStarMessage(int id) {
  return instance_ ? instance_->starMessagesArea->FindMessage(id) : nullptr;
}

SmallMessage* FeedbackRoot::CreateSmallMessage(int id, const std::string& messageText) {
  return instance_ ? instance_->CreateSmallMessage(id, messageText, *instance_->messagesArea) : nullptr;
}

SmallMessage* FeedbackRoot::CreateStarMessage(int id, const std::string& messageText) {
  return instance_ ? instance_->CreateSmallMessage(id, messageText, *instance_->starMessagesArea) : nullptr;
}

SmallMessage* FeedbackRoot::CreateSmallMessage(int id, const std::string& messageText, MessagesArea& area) {
  SmallMessage* row = area.CreateMessage(id, messageText);
  // The row is null when the area refused it, and then the large message keeps its place.
  if (row && area.overlapsLargeMessages) largeMessage->MoveBackwards();
  return row;
}

void FeedbackRoot::ShowLargeMessage(bool positive, const std::string& messageLine1,
                                    const std::string& messageLine2, int numStars) {
  if (instance_) instance_->largeMessage->Show(positive, messageLine1, messageLine2, numStars);
}

void FeedbackRoot::Show() {
  if (instance_) instance_->content->SetActive(true);
}

void FeedbackRoot::Hide() {
  if (instance_) instance_->content->SetActive(false);
}

void FeedbackRoot::FinishAnimation() {
  if (!instance_) return;
  if (Object* finish = SearchableSceneObject::Find("FINISH")) instance_->task_Finish(finish);
}

Routine FeedbackRoot::task_Finish(Ref<Object> finish) {
  co_await EndOfFrame();  // the camera has moved by then, and the result is known
  // Leaving here, before the camera is toggled, keeps the two toggles paired.
  if (!finish || finish->Children().empty() || !GameCamera::Instance()) co_return;
  if (auto* animator = finish->Find<Animator>()) animator->Rebind();
  GameCamera::ToggleWSHudCamera(true);
  // The words go in before the child is switched on, so no old text shows first.
  WriteInTheSky(*finish);
  finish->Children().front()->SetActive(true);
  // The reference is tested again after each wait, as the object may have gone in the meantime.
  for (float left = kFinishTime; left > 0 && finish; left -= Time::delta) {
    PlaceInTheSky(*finish, GameCamera::Instance()->object());  // the bike still rolls on, and soon below it
    co_await EndOfFrame();
  }
  if (finish) finish->SetActive(false);
  // Stands outside the test above, so the camera is switched back even when the object has gone.
  GameCamera::ToggleWSHudCamera(false);
}

}  // namespace game
