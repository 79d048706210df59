/*
 * Places a speech bubble at a control. PointAt settles the side first, since the triangle, the
 * alignment and the body's pivot all depend on it. Then it puts `root` at the point and slides
 * `body` alone sideways to stay on the screen, so the triangle keeps its aim.
 * ActivateButtonCharacter is not part of that path.
 */
#include "game/dialogue/button_tip_config.h"

#include <algorithm>

namespace game {

namespace {

// Canvas units.
constexpr float kTriangleHeight = 15, kTriangleInset = 70, kScreenMargin = 10;

bool IsRight(TooltipSide side) { return side == TooltipSide::Right || side == TooltipSide::BottomRight; }

TooltipSide Opposite(TooltipSide side) {
  if (IsBottom(side)) return IsRight(side) ? TooltipSide::Right : TooltipSide::Left;
  return IsRight(side) ? TooltipSide::BottomRight : TooltipSide::BottomLeft;
}

}  // namespace

void ButtonTipConfig::ActivateButtonTipTriangle(TooltipSide side) const {
  buttonTipTriangleLeft->SetActive(side == TooltipSide::Left);
  buttonTipTriangleRight->SetActive(side == TooltipSide::Right);
  buttonTipTriangleLeftBottom->SetActive(side == TooltipSide::BottomLeft);
  buttonTipTriangleRightBottom->SetActive(side == TooltipSide::BottomRight);
}

void ButtonTipConfig::ActivateButtonCharacter(TooltipSide side) const {
  characterLeft->SetActive(IsRight(side));
  characterRight->SetActive(side == TooltipSide::Left || side == TooltipSide::BottomLeft);
}

Vec2 ButtonTipConfig::GetButtonAlignment(TooltipSide side) const {
  if (IsBottom(side)) return IsRight(side) ? alignmentBottomRight : alignmentBottomLeft;
  return IsRight(side) ? alignmentRight : alignmentLeft;
}

TooltipSide ButtonTipConfig::SideWithRoom(Rect control, TooltipSide side) const {
  const UiRect& parent = *UiRect::Of(*root).Parent();
  const Rect screen = parent.Local();
  const float needed = body->Size().y + kTriangleHeight + kScreenMargin;
  const bool above = screen.Top() - parent.FromScreen({control.x, control.Top()}).y >= needed;
  const bool below = parent.FromScreen({control.x, control.y}).y - screen.y >= needed;
  // It changes over when the wanted side is too small and the other has room; if neither fits, the
  // wish stands. A body 200 high needs 200 + 15 + 10 = 225.
  const bool changes = IsBottom(side) ? !below && above : !above && below;
  return changes ? Opposite(side) : side;
}

void ButtonTipConfig::PointAt(Vec2 point, Rect control, TooltipSide side) const {
  side = SideWithRoom(control, side);
  ActivateButtonTipTriangle(side);
  bool below = IsBottom(side);
  // A point level with the control, give or take a pixel, moves to the edge next to the bubble.
  // Others stay.
  if (point.y >= control.y - 1 && point.y <= control.Top() + 1) point.y = below ? control.y : control.Top();
  UiRect& tip = UiRect::Of(*root);
  Rect screen = tip.Parent()->Local();
  tip.position = tip.Parent()->FromScreen(point) - screen.Center() + GetButtonAlignment(side);

  float half = body->Size().x / 2, room = screen.width / 2 - half - kScreenMargin;
  // With a parent 1080 wide, a body of 600 has `room` 540 - 300 - 10 = 230. A left tip at 400
  // wants its middle at 630 and gets 230, so the body's x becomes -170. A body too wide for the
  // screen keeps its left edge at the margin.
  float middle = tip.position.x + (IsRight(side) ? kTriangleInset - half : half - kTriangleInset);
  body->pivot = {0.5f, below ? 1.0f : 0.0f};
  body->position = {std::max(-room, std::min(middle, room)) - tip.position.x,
                    below ? -kTriangleHeight : kTriangleHeight};
}

}  // namespace game
