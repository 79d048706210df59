#pragma once

namespace game {

// Where the speaker of a dialogue stands, or where a tip stands to its button.
enum class TooltipSide { Undefined, Left, Right, BottomLeft, BottomRight };

constexpr bool IsBottom(TooltipSide side) {
  return side == TooltipSide::BottomLeft || side == TooltipSide::BottomRight;
}

}  // namespace game
