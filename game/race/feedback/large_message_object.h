#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/core/object.h"
#include "engine/ui/image.h"
#include "game/ui/text3d/text_object_3d.h"

namespace game {

// One big splash: two lines on a splat of mud, and stars that pop in one after another.
class LargeMessageObject : public Component {
 public:
  static constexpr const char* ANIM_TRIGGER_SHOW = "Show";
  static constexpr const char* ANIM_TRIGGER_HIDE_STAR = "Hide";
  static constexpr const char* ANIM_TRIGGER_INTERRUPT = "Interrupt";
  static constexpr const char* ANIM_BOOL_BACKGROUND = "InBackground";
  static constexpr float MESSAGE_DURATION = 1;  // seconds

  FIELDS(LargeMessageObject, feedbackRoot, textLine1, textLine2, splatMaterials, splatRenderer, starRoots,
         shake, sound)
  Ref<Object> feedbackRoot;  // all that is seen; the animator switches it on and off
  Ref<TextObject3D> textLine1, textLine2;
  std::vector<std::string> splatMaterials;  // icons, of which each message draws one
  Ref<Image> splatRenderer;
  std::vector<Ref<Object>> starRoots;  // the first holds one star, the second two...
  bool shake = false;
  std::string sound;  // id of an interface sound

  void PrepareShow();  // its turn is about to come
  void Show(const std::string& line1, const std::string& line2, int numStars);
  bool Tick();  // false once its time is over
  void Cancel(float delay);
  void MoveBackwards();
  void HideAllStars();
  bool Active() const { return active_; }

  void OnCreated() override;
  void OnFrame() override;

 private:
  void Interrupt();
  void PopStars();

  Ref<Animator> animator_;
  Vec2 anchor_;
  bool active_ = false, backgroundRequestedInPredelay_ = false;
  float timer_ = 0;
  std::optional<float> cancelDelay_;
  std::vector<Ref<Object>> comingStars_;
  float nextStar_ = 0;  // seconds
};

}  // namespace game
