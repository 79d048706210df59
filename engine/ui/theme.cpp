/*
 * Reads colours, fonts, text styles, panel looks, icons and sorting layers from two XML files, and
 * draws panels out of the looks. The lookups of Theme go through Ready(), which reads the files at
 * the first call and fills the shared `theme`; entries are taken in file order, so one that builds
 * on another has to follow it. PanelLook::Draw turns the layers of a look into polygons, placed by
 * Panel, and takes rounded or soft shapes as stretched tiles that TileFor keeps in the atlas.
 */
#include "engine/ui/theme.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/type.h"
#include "engine/ui/font.h"
#include "engine/ui/sprites.h"

namespace engine {
namespace {

// std::less<> lets find() take a string_view without building a string for it.
template <class T>
using ByName = std::map<std::string, T, std::less<>>;

struct Loaded {
  bool read = false;
  ByName<Color> colors;
  ByName<TextStyle> texts;
  ByName<PanelLook> looks;
  std::vector<std::string> sortingLayers;
};
Loaded theme;

Color ReadColor(const pugi::xml_node& node, const char* attribute, Color fallback) {
  std::string_view text = node.attribute(attribute).value();
  if (text.empty()) return fallback;
  Color color;
  if (ParseText(text, color)) return color;
  Log::Error("Theme", "<" + std::string(node.name()) + "> has no colour \"" + std::string(text) + "\".");
  return fallback;
}

template <class T>
void Read(const pugi::xml_node& node, const char* attribute, T& value) {
  // pugixml gives an empty text for a missing attribute, so missing and empty ones both leave the
  // value as it was. That is what keeps defaults and values taken over through `like`.
  std::string_view text = node.attribute(attribute).value();
  if (!text.empty() && !SetFromText(TypeOf<T>(), &value, text))
    Log::Error("Theme", "<" + std::string(node.name()) + "> can't take " + attribute + "=\"" +
                            std::string(text) + "\".");
}

void ReadText(const pugi::xml_node& node) {
  TextStyle style;
  std::string_view base = node.attribute("like").value();
  // The base is copied as it is at this moment, so it must have been read before. If there is none
  // of that name, the defaults of TextStyle remain.
  if (auto found = theme.texts.find(base); found != theme.texts.end()) style = found->second;
  style.name = node.attribute("name").value();
  Read(node, "font", style.font);
  Read(node, "size", style.size);
  style.color = ReadColor(node, "color", style.color);
  Read(node, "upper", style.upper);
  Read(node, "spacing", style.spacing);
  Read(node, "lineHeight", style.lineHeight);
  Read(node, "slant", style.slant);
  style.shadow = ReadColor(node, "shadow", style.shadow);
  Read(node, "shadowOffset", style.shadowOffset);
  Read(node, "outline", style.outline);
  style.outlineColor = ReadColor(node, "outlineColor", style.outlineColor);
  theme.texts[style.name] = style;
}

// A look that is `like` another begins with a copy of its layers, and its own are added behind
// them, which means painted over them. Inherited layers can't be removed or changed from here.
void ReadLook(const pugi::xml_node& node) {
  PanelLook look;
  std::string_view base = node.attribute("like").value();
  if (auto found = theme.looks.find(base); found != theme.looks.end()) look = found->second;
  look.name = node.attribute("name").value();
  Read(node, "sink", look.sink);
  for (pugi::xml_node child : node.children()) {
    // Text between the elements is a node as well and is no layer.
    if (child.type() != pugi::node_element) continue;
    LookLayer layer;
    std::string_view kind = child.name();
    layer.kind = kind == "line"     ? LookLayer::Kind::Line
                 : kind == "shadow" ? LookLayer::Kind::Shadow
                                    : LookLayer::Kind::Fill;
    // An unknown kind is reported but still added, as a fill.
    if (kind != "line" && kind != "shadow" && kind != "fill")
      Log::Error("Theme", "The look \"" + look.name + "\" has an unknown layer <" + std::string(kind) + ">.");
    Read(child, "inset", layer.inset);
    Read(child, "radius", layer.radius);
    Read(child, "width", layer.width);
    Read(child, "blur", layer.blur);
    Read(child, "skew", layer.skew);
    Read(child, "sink", layer.sink);
    // `color` sets both ends of the gradient, and `top` or `bottom` then replaces one of them.
    // With none of the three the layer is white.
    layer.top = layer.bottom = ReadColor(child, "color", {1, 1, 1, 1});
    layer.top = ReadColor(child, "top", layer.top);
    layer.bottom = ReadColor(child, "bottom", layer.bottom);
    std::string_view square = child.attribute("square").value();
    layer.squareTop = square == "top";
    layer.squareBottom = square == "bottom";
    look.layers.push_back(layer);
  }
  // std::move is only a cast here: the key is copied from look.name before the assignment empties
  // `look`.
  theme.looks[look.name] = std::move(look);
}

void ReadIcon(const pugi::xml_node& node) {
  Vec2 box{24, 24};
  Read(node, "box", box);
  std::vector<Sprites::IconLayer> layers;
  for (pugi::xml_node path : node.children("path")) {
    Color color = ReadColor(path, "color", {1, 1, 1, 1});
    layers.push_back({path.attribute("d").value(), path.attribute("stroke").as_float(),
                      ReadColor(path, "top", color), ReadColor(path, "bottom", color),
                      path.attribute("soft").as_bool()});
  }
  Sprites::DefineIcon(node.attribute("name").value(), box, std::move(layers));
}

void ReadThemeFile(const std::string& path) {
  auto text = Resources::ReadText(path);
  if (!text) return;
  pugi::xml_document document;
  pugi::xml_parse_result result = document.load_string(text->c_str());
  if (!result) {
    auto line =
        1 + std::count(text->begin(),
                       text->begin() + std::min<ptrdiff_t>(result.offset, ptrdiff_t(text->size())), '\n');
    Log::Error("Theme", path + ":" + std::to_string(line) + ": " + result.description());
    return;
  }
  for (pugi::xml_node node : document.document_element().children()) {
    std::string_view kind = node.name();
    if (kind == "color") {
      theme.colors[node.attribute("name").value()] = ReadColor(node, "value", {});
    } else if (kind == "font") {
      std::vector<std::string> files;
      std::istringstream names(node.attribute("files").value());
      for (std::string name; names >> name;) files.push_back(name);
      Fonts::Load(node.attribute("name").value(), files);
    } else if (kind == "text") {
      ReadText(node);
    } else if (kind == "look") {
      ReadLook(node);
    } else if (kind == "icon") {
      ReadIcon(node);
    } else if (kind == "sprite") {
      Margin border;
      Read(node, "border", border);
      Sprites::SetBorder(node.attribute("name").value(),
                         {border.left, border.top, border.right, border.bottom});
    } else if (kind == "layer") {
      // The place in this list is the layer's number, so the order in the file is the order of the
      // layers.
      theme.sortingLayers.push_back(node.attribute("name").value());
    } else if (node.type() == pugi::node_element) {
      Log::Error("Theme", path + " has an unknown entry <" + std::string(kind) + ">.");
    }
  }
}

// --- shapes of panels, drawn once for each radius

struct Tile {
  AtlasPicture picture;
  // Width in pixels of the slices along the edges, which hold the corners and keep their size when
  // the tile is stretched over a panel.
  float border = 0;
};

// Draws the smallest square that shows the shape with all its corners: two borders and a middle of
// two pixels to stretch. A fill with radius 8 gets a border of 9 and a size of 20. A shadow with
// radius 4 and width 8 gets 21 and 44, since it fades over 8 pixels on both sides of the edge.
Tile DrawTile(LookLayer::Kind kind, float radius, float width) {
  bool shadow = kind == LookLayer::Kind::Shadow;
  float reach = shadow ? width : 0;  // shadows reach outside
  int border = int(std::ceil(std::max(radius, kind == LookLayer::Kind::Line ? width : 0) + 2 * reach)) + 1;
  int size = 2 * border + 2;
  std::vector<uint8_t> coverage(size_t(size) * size);
  float half = float(size) / 2 - reach - radius;
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) {
      float dx = std::abs(float(x) + 0.5f - float(size) / 2) - half;
      float dy = std::abs(float(y) + 0.5f - float(size) / 2) - half;
      // Distance from the edge of a rounded rectangle, negative inside. dx and dy count from an
      // inner rectangle that is smaller by the radius, so that around its corners the distance
      // becomes a circle.
      float outside =
          Vec2{std::max(dx, 0.0f), std::max(dy, 0.0f)}.Length() + std::min(std::max(dx, dy), 0.0f) - radius;
      // The edge is blended over one pixel: half covered at distance 0, full from half a pixel
      // inside.
      float value = Clamp01(0.5f - outside);
      // Takes away the same shape, smaller by the line's width. With width 2, a point 1 inside
      // keeps its full value and a point 3 inside drops to nothing.
      if (kind == LookLayer::Kind::Line) value -= Clamp01(0.5f - outside - width);
      if (shadow) {
        // Falls evenly from 1 at `width` inside the edge to 0 at `width` outside; the next line
        // bends this into a curve that starts and ends softly, so 0.25 becomes about 0.16.
        value = Clamp01(0.5f - outside / (2 * width));
        value *= value * (3 - 2 * value);
      }
      coverage[size_t(y) * size + x] = uint8_t(value * 255 + 0.5f);
    }
  return {Atlas::AddCoverage(size, size, coverage.data(), size), float(border)};
}

// Sizes are told apart in quarters of a pixel, so panels that differ by less share a tile: radius
// 8 and 8.1 both have the key 32, and whichever comes first is drawn.
const Tile& TileFor(LookLayer::Kind kind, float radius, float width) {
  static AtlasPictures<std::map<std::tuple<int, int, int>, Tile>> tiles;
  return tiles.Get({int(kind), int(radius * 4 + 0.5f), int(width * 4 + 0.5f)},
                   [&] { return DrawTile(kind, radius, width); });
}

// A panel of this size as its layers see it, in pixels.
struct Panel {
  Vec2 size;
  float scale, press;

  // Rounded, so that the edges of layers fall on whole pixels.
  float Pixels(float units) const { return std::round(units * scale); }
  // Sinking lowers the rectangle without changing its size: 40 high, with insets of 2 and a sink
  // of 3 fully pressed at scale 1, it goes from y 2 to y -1 and stays 36 high.
  Rect PlaceOf(const LookLayer& layer) const {
    float bottom = Pixels(layer.inset.bottom), left = Pixels(layer.inset.left);
    return {left, bottom - Pixels(layer.sink * press), size.x - left - Pixels(layer.inset.right),
            size.y - bottom - Pixels(layer.inset.top)};
  }
  float RadiusOf(const LookLayer& layer, Rect place) const {
    // At most half of the shorter side, or opposite corners would overlap: radius 20 in a place of
    // 100 by 24 becomes 12.
    return std::min({layer.radius * scale, place.width / 2, place.height / 2});
  }
  // Whether nothing that lies below a layer in this place can be seen.
  bool Hides(const LookLayer& layer, Rect below) const {
    if (layer.kind != LookLayer::Kind::Fill || layer.top.a < 1 || layer.bottom.a < 1) return false;
    Rect place = PlaceOf(layer);
    float radius = RadiusOf(layer, place);
    // A rounded rectangle contains two plain ones, one narrower and one lower by the radius at
    // both ends. What lies below must fit wholly into one of them, so a corner never counts as
    // covering.
    auto covers = [&](float x, float y) {
      return below.x >= place.x + x && below.Right() <= place.Right() - x && below.y >= place.y + y &&
             below.Top() <= place.Top() - y;
    };
    return covers(radius, 0) || covers(0, radius);
  }
};

}  // namespace

void PanelLook::Draw(FlatMesh& mesh, Vec2 size, float scale, Color tint, float press) const {
  Panel panel{size, scale, press};
  for (auto next = layers.begin(); next != layers.end();) {
    // `next` moves on at once, so from here it points at the layers that are painted over this
    // one.
    const LookLayer& layer = *next++;
    Rect place = panel.PlaceOf(layer);
    if (place.width <= 0 || place.height <= 0) continue;

    FlatMesh drawn;
    bool shadow = layer.kind == LookLayer::Kind::Shadow, line = layer.kind == LookLayer::Kind::Line;
    float top = place.Top(), bottom = place.y;
    float radius = panel.RadiusOf(layer, place);
    // For square corners the shape is drawn longer by its radius and one pixel, and Cut takes the
    // surplus off at the old edge. From 0 to 40 with radius 8 it reaches 49, its round corners
    // begin at 41, and the cut at 40 leaves a straight end.
    if (layer.squareTop) place.height += radius + 1;
    if (layer.squareBottom) place = {place.x, place.y - radius - 1, place.width, place.height + radius + 1};
    float width = shadow ? layer.blur * scale : line ? std::max(1.0f, panel.Pixels(layer.width)) : 0;
    Color upper = layer.top * tint, lower = layer.bottom * tint;
    // Without corners to round a plain rectangle will do, and needs no tile.
    if (radius < 0.5f && !shadow && !line) {
      drawn.Quad(place, Atlas::White(), Atlas::White(), upper, lower);
    } else {
      const Tile& tile = TileFor(layer.kind, radius, width);
      // The tile of a shadow holds its outer fade too, so the place grows by as much.
      if (shadow)
        place = {place.x - width, place.y - width, place.width + 2 * width, place.height + 2 * width};
      float edge = tile.border;
      // A large middle that nobody sees would cost as much as one that everybody sees.
      Rect middle{place.x + edge, place.y + edge, place.width - 2 * edge, place.height - 2 * edge};
      // Places are compared before they are skewed, which only holds between layers of equal skew.
      // Hides() knows nothing of the tint, so that is asked here.
      bool hollow =
          line || (mesh.solid && tint.a >= 1 && std::any_of(next, layers.end(), [&](const LookLayer& above) {
                     return above.skew == layer.skew && panel.Hides(above, middle);
                   }));
      Vec4 border{edge, edge, edge, edge};
      drawn.Sliced(place, tile.picture, border, border, upper, lower, hollow);
    }
    if (layer.squareTop) drawn.Cut({0, -1}, -top);
    if (layer.squareBottom) drawn.Cut({0, 1}, bottom);
    if (layer.skew != 0) drawn.Skew(layer.skew, size.y);
    // `corners` holds the number of vertices of each polygon, not indices, so meshes can be joined
    // end to end as long as both lists grow together.
    mesh.vertices.insert(mesh.vertices.end(), drawn.vertices.begin(), drawn.vertices.end());
    mesh.corners.insert(mesh.corners.end(), drawn.corners.begin(), drawn.corners.end());
  }
}

// The value is of no interest: its initialiser stores FindColor in `colorByName` when the
// program's globals are set up.
[[maybe_unused]] static const bool namesColors = (colorByName = &Theme::FindColor) != nullptr;

static const Loaded& Ready() {
  // The mark is set before the reading starts, so a lookup made meanwhile sees what has been read
  // so far instead of beginning again.
  if (!std::exchange(theme.read, true)) {
    ReadThemeFile("ui/theme.xml");
    ReadThemeFile("ui/icons.xml");
  }
  return theme;
}

bool Theme::FindColor(std::string_view name, Color& color) {
  const auto& colors = Ready().colors;
  auto found = colors.find(name);
  if (found == colors.end()) return false;
  color = found->second;
  return true;
}

Color Theme::ColorOf(std::string_view name) {
  Color color;
  if (!FindColor(name, color)) Log::Error("Theme", "There is no colour \"" + std::string(name) + "\".");
  return color;
}

// An empty name means the style "text". An unknown one gets the plain style and is reported once,
// as texts may ask for it again and again. The reference stays valid, because a map doesn't move
// its entries.
const TextStyle& Theme::Text(std::string_view name) {
  static const TextStyle plain;
  const auto& texts = Ready().texts;
  auto found = texts.find(name.empty() ? "text" : name);
  if (found != texts.end()) return found->second;
  static std::set<std::string, std::less<>> reported;
  if (!name.empty() && !texts.empty() && reported.emplace(name).second)
    Log::Error("Theme", "There is no text style \"" + std::string(name) + "\".");
  return plain;
}

const PanelLook* Theme::Look(std::string_view name) {
  const auto& looks = Ready().looks;
  auto found = looks.find(name);
  return found == looks.end() ? nullptr : &found->second;
}

// An unknown name gives 0, the same as the first layer.
int Theme::SortingLayer(std::string_view name) {
  const auto& layers = Ready().sortingLayers;
  auto found = std::find(layers.begin(), layers.end(), name);
  return found == layers.end() ? 0 : int(found - layers.begin());
}

}  // namespace engine
