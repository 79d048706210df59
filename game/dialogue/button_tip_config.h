#pragma once

#include "engine/ui/text.h"
#include "game/dialogue/tooltip_side.h"

namespace game {

// The bubble beside a highlighted button: above it, or below it for the bottom sides. Without room there it
// changes over. `root` stands at the point of its triangle.
struct ButtonTipConfig {
  FIELDS(ButtonTipConfig, root, body, buttonTipText, buttonTipTriangleLeft, buttonTipTriangleRight,
         buttonTipTriangleLeftBottom, buttonTipTriangleRightBottom, characterRight, characterLeft,
         alignmentLeft, alignmentRight, alignmentBottomLeft, alignmentBottomRight)
  Ref<Object> root;
  Ref<UiRect> body;
  Ref<Text> buttonTipText;
  Ref<Object> buttonTipTriangleLeft, buttonTipTriangleRight;
  Ref<Object> buttonTipTriangleLeftBottom, buttonTipTriangleRightBottom;
  Ref<Object> characterRight, characterLeft;
  Vec2 alignmentLeft, alignmentRight, alignmentBottomLeft, alignmentBottomRight;

  void ActivateButtonTipTriangle(TooltipSide side) const;
  void ActivateButtonCharacter(TooltipSide side) const;
  Vec2 GetButtonAlignment(TooltipSide side) const;
  // In window pixels. The bubble covers nothing of `control` and stays on the screen.
  void PointAt(Vec2 point, Rect control, TooltipSide side) const;

 private:
  TooltipSide SideWithRoom(Rect control, TooltipSide side) const;
};

}  // namespace game
