#pragma once

#include <functional>

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/foundation/device/back_key.h"

namespace game {

// A card in place of the storyline's races: a character says what is missing.
class MapStorylineLockedView : public engine::Component,
                               public engine::ActionTarget,
                               public IAndroidBackButtonListener {
 public:
  FIELDS(MapStorylineLockedView, content, titleLabel, commentLabel, characterImage, focusAnchor, ColorImages,
         ColorTexts)
  ACTIONS(OnClick_Hide)
  engine::Ref<engine::Object> content;
  engine::Ref<engine::Text> titleLabel, commentLabel;
  engine::Ref<engine::RawImage> characterImage;
  engine::Ref<engine::UiRect> focusAnchor;
  std::vector<engine::Ref<engine::Graphic>> ColorImages;
  std::vector<engine::Ref<engine::Text>> ColorTexts;

  void Show(const std::string& title, const std::string& picture, const std::string& comment,
            engine::Color color, std::function<void()> closed);
  void SetColors(engine::Color color);
  void Hide();
  void OnClick_Hide() { Hide(); }
  engine::Vec2 FocusPoint() const { return focusAnchor ? focusAnchor->OnScreen().Center() : engine::Vec2(); }

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { Hide(); }
  void OnCreated() override;
  ~MapStorylineLockedView() override;

 private:
  std::function<void()> closed_;
};

}  // namespace game
