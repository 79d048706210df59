/*
 * Writes a word as flat strokes in the plane z = 0, centred on the origin and facing -z. Each
 * letter is a path over a grid of nine points, and each drawn step of the path becomes one slanted
 * quad. Only the capitals in the table can be written: at() throws std::out_of_range for other
 * characters.
 */
#include <map>

#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {

Shape Lettering(std::string_view text, float height, Color color) {
  // Lines through the points of a telephone's keys: 1 top left, 9 bottom right. A blank lifts the pen.
  static const std::map<char, std::string_view> strokes = {
      {'A', "7139 46"}, {'E', "3179 46"}, {'F', "317 46"}, {'H', "17 39 46"}, {'I', "28"},
      {'K', "17 349"},  {'L', "179"},     {'N', "7193"},   {'O', "13971"},    {'R', "71364 59"},
      {'S', "314697"},  {'T', "13 28"},   {'V', "183"},    {'Z', "1379"}};
  const float thick = 0.1f * height, wide = 0.44f * height, step = 0.78f * height;
  Shape letters;
  float middle = -step * static_cast<float>(text.size() - 1) / 2;
  for (char letter : text) {
    auto point = [&](char key) {
      // Key 6 gives column 5 % 3 - 1 = 1, the right edge, and row 1 - 5 / 3 = 0, the middle.
      return Vec2{middle + static_cast<float>((key - '1') % 3 - 1) * wide / 2,
                  static_cast<float>(1 - (key - '1') / 3) * (height / 2 - thick)};
    };
    auto slanted = [](Vec2 at) { return Vec3{at.x + 0.2f * at.y, at.y, 0}; };
    std::string_view keys = strokes.at(letter);
    for (size_t i = 1; i < keys.size(); ++i) {
      if (keys[i - 1] == ' ' || keys[i] == ' ') continue;
      Vec2 from = point(keys[i - 1]), to = point(keys[i]);
      // Two equal keys in a row would make this distance zero.
      Vec2 along = (to - from) * (thick / Distance(from, to)), left{-along.y, along.x};
      if (from.x == to.x || from.y == to.y) {  // square ends, so that corners are full
        from -= along;
        to += along;
      }
      letters.Quad(slanted(from - left), slanted(from + left), slanted(to + left), slanted(to - left), color);
    }
    middle += step;
  }
  return letters;
}

}  // namespace game
