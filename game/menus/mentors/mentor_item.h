#pragma once

#include <functional>
#include <string>

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"

namespace game {

// A mentor in the profile; a touch opens his page. Of somebody whom the player hasn't met only the portrait
// is shown.
class MentorItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(MentorItem, nameText, levelText, tokenCountText, mentorImage, slider, levelUp)
  ACTIONS(OnClick_OpenMentorInfo)
  Ref<Text> nameText, levelText, tokenCountText;
  Ref<Image> mentorImage;
  Ref<Slider> slider;  // its parent is the whole row
  Ref<Object> levelUp;

  void Init(const std::string& id, bool isLocked);
  void OnClick_OpenMentorInfo();

 private:
  std::string mentorId_;
};

}  // namespace game
