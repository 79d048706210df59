#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "game/data/player/login_method.h"

namespace game {

// The sign of the login that the player has used.
class LoginIconSwitcher : public engine::Component {
 public:
  FIELDS(LoginIconSwitcher, kvIcon, fbIcon, appleIcon)
  Ref<Object> kvIcon, fbIcon, appleIcon;
  void SetLoginIcon(LoginMethod method);
};

// Apple's button comes as a picture for each language.
class LoginButtonApple : public engine::Component {
 public:
  struct ButtonFace {
    FIELDS(ButtonFace, language, buttonSprite)
    std::string language, buttonSprite;  // "de"
  };
  FIELDS(LoginButtonApple, buttonImage, buttonFaces)
  Ref<Image> buttonImage;
  std::vector<ButtonFace> buttonFaces;

  void OnStarted() override { task_ChooseFace(); }

 private:
  engine::Routine task_ChooseFace();
};

}  // namespace game
