#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/flat_mesh.h"
#include "engine/ui/ui_rect.h"

namespace engine {

// How texts look: a font, a size, a colour and what makes them readable over pictures.
struct TextStyle {
  std::string name, font;
  float size = 20;
  Color color;
  bool upper = false;
  float spacing = 0;        // between letters, as part of the size
  float lineHeight = 1.1f;  // times the size
  float slant = 0;          // leans letters of upright fonts
  Color shadow{0, 0, 0, 0};
  Vec2 shadowOffset{0, -2};
  float outline = 0;  // width in units
  Color outlineColor{0, 0, 0, 1};
};

// One coat of a panel or button: a filled shape, a line along its edge, or a soft shadow.
struct LookLayer {
  enum class Kind { Fill, Line, Shadow } kind = Kind::Fill;
  Margin inset;
  float radius = 0;
  float width = 1;  // of a line
  float blur = 8;   // of a shadow
  float skew = 0;   // leans to the right
  float sink = 0;   // units it moves down while the button is held
  Color top, bottom;
  bool squareTop = false, squareBottom = false;  // for tabs and sheets that touch an edge
};

// The looks of panels, buttons and chips.
struct PanelLook {
  std::string name;
  std::vector<LookLayer> layers;
  float sink = 0;  // the content goes down with the face of the button
  void Draw(FlatMesh& mesh, Vec2 size, float scale, Color tint, float press) const;
};

// content/ui/theme.xml: colours, fonts, text styles, looks, icons, sorting layers. Everything on the screen
// takes its appearance from there by name. Read once, when it is first asked.
class Theme {
 public:
  static bool FindColor(std::string_view name, Color& color);
  static Color ColorOf(std::string_view name);  // white, with a message, when unknown
  static const TextStyle& Text(std::string_view name);
  static const PanelLook* Look(std::string_view name);
  static int SortingLayer(std::string_view name);
};

}  // namespace engine
