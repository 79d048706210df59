/*
 * Finds the picture for a name and a size and puts it into the atlas: an icon drawn from paths
 * with FreeType, or a PNG file at a level that suits the size. Defined icons are looked up first,
 * then files, which are loaded at first use and kept. To draw an icon, PathReader turns each
 * layer's path into an outline, Render or Stroke makes coverage of it, and the colour is blended
 * over the layers before.
 */
#include "engine/ui/sprites.h"

#include <ft2build.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <map>
#include <type_traits>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/core/log.h"
#include "engine/core/resources.h"

namespace engine {
namespace {

// The paths are written in the units of `box`; DrawIcon stretches it over the whole picture, each
// axis by itself.
struct Icon {
  Vec2 box;
  std::vector<Sprites::IconLayer> layers;
};

struct File {
  SpriteInfo info;
  std::vector<Picture> levels;  // each half as large as the one before
};

constexpr int kLargestIcon = 512, kLargestGlow = 192;  // pixels across; larger ones are stretched

std::map<std::string, Icon, std::less<>> icons;
// A map, not a vector, also because Open hands out references: they stay valid while other files
// are added.
std::map<std::string, File, std::less<>> files;
// Kept apart from icons and files, so that a border can be set before its picture is loaded or
// defined.
std::map<std::string, Vec4, std::less<>> borders;

// --- icons

// FreeType 2.13.3 has made them unsigned.
using Tag = std::remove_pointer_t<decltype(FT_Outline::tags)>;
using Index = std::remove_pointer_t<decltype(FT_Outline::contours)>;

// Owns the arrays that an FT_Outline points into, so it must outlive that one and not grow
// meanwhile. `scale` and `height` must be set before the first point.
struct Outline {
  std::vector<FT_Vector> points;
  std::vector<Tag> tags;
  std::vector<Index> ends;
  Vec2 scale;
  float height = 0;

  // The tags are FreeType's: 1 is a point on the outline, 0 the control point of a quadratic
  // curve, 2 one of a cubic.
  void Point(Vec2 p, Tag tag) {
    // FreeType counts in 64ths of a pixel with y upwards, the paths have y downwards. With a scale
    // of 2 and a height of 48, y = 6 becomes (48 - 12) * 64 = 2304.
    points.push_back({FT_Pos(p.x * scale.x * 64), FT_Pos((height - p.y * scale.y) * 64)});
    tags.push_back(tag);
  }
  void Close() {
    if (points.empty()) return;
    Index last = Index(points.size() - 1);
    // FreeType wants the index of each contour's last point. Closing twice, as "Z" and then "M"
    // do, adds nothing.
    if (ends.empty() || ends.back() != last) ends.push_back(last);
  }
};

// Commands M L H V C Q Z, upper case for places and lower case for steps, and O for a circle: "O x y radius".
class PathReader {
 public:
  // The text must outlive the reader and be followed by a zero, as in a std::string: strtof
  // doesn't know of end_.
  PathReader(std::string_view text, Outline& outline)
      : at_(text.data()), end_(at_ + text.size()), outline_(outline) {}

  // False for an unknown command or a missing number. The outline may be half filled then, and
  // DrawIcon leaves out that layer.
  bool Read() {
    char command = 0;
    while (Skip(), at_ < end_) {
      // Without a new letter the last command goes on: "L 1 2 3 4" draws two lines.
      if (std::isalpha(static_cast<unsigned char>(*at_))) command = *at_++;
      // Taken once for the command, so the steps of a curve all count from where it began, not
      // from each other.
      Vec2 base = std::islower(static_cast<unsigned char>(command)) ? pen_ : Vec2{};
      switch (std::toupper(static_cast<unsigned char>(command))) {
        case 'M':
          outline_.Close();
          start_ = base + Pair();
          To(start_);
          // Further pairs after a move are lines, as in SVG.
          command = command == 'm' ? 'l' : 'L';
          break;
        case 'L':
          To(base + Pair());
          break;
        case 'H':
          To({base.x + Number(), pen_.y});
          break;
        case 'V':
          To({pen_.x, base.y + Number()});
          break;
        case 'C':
          Curve(base);
          break;
        case 'Q': {
          outline_.Point(base + Pair(), 0);
          To(base + Pair());
          break;
        }
        case 'O':
          Circle(base);
          break;
        case 'Z':
          outline_.Close();
          // The steps of the next command count from the start of the closed contour.
          pen_ = start_;
          break;
        default:
          return false;
      }
      if (failed_) return false;
    }
    outline_.Close();
    return true;
  }

 private:
  void Skip() {
    while (at_ < end_ && (std::isspace(static_cast<unsigned char>(*at_)) || *at_ == ',')) ++at_;
  }
  float Number() {
    Skip();
    char* after = nullptr;
    float number = std::strtof(at_, &after);
    // Where no number stands, strtof leaves `after` at the beginning. The failure is remembered,
    // and Read looks at it once the command is through.
    failed_ |= after == at_;
    at_ = after;
    return number;
  }
  Vec2 Pair() {
    float x = Number();
    return {x, Number()};
  }
  void To(Vec2 point) {
    pen_ = point;
    outline_.Point(point, 1);
  }
  void Curve(Vec2 base) {
    outline_.Point(base + Pair(), 2);
    outline_.Point(base + Pair(), 2);
    To(base + Pair());
  }
  // Four cubic curves, a quarter each. A corner adds its start and two control points; its end is
  // the start of the next, and closing joins the last to the first. With the middle at 12, 12 and
  // radius 10, k is 5.52 and the first corner gives (22, 12), (22, 17.52), (17.52, 22). The pen
  // stays where it was.
  void Circle(Vec2 base) {
    outline_.Close();
    Vec2 middle = base + Pair();
    float r = Number(), k = std::abs(r) * 0.5522847f,
          side = r;  // a negative radius turns the other way: a hole
    r = std::abs(r);
    auto corner = [&](Vec2 from, Vec2 to) {
      outline_.Point(middle + from * r, 1);
      outline_.Point(middle + from * r + to * k, 2);
      outline_.Point(middle + to * r + from * k, 2);
    };
    float turn = side < 0 ? -1.0f : 1.0f;
    corner({1, 0}, {0, turn});
    corner({0, turn}, {-1, 0});
    corner({-1, 0}, {0, -turn});
    corner({0, -turn}, {1, 0});
    outline_.Close();
  }

  const char *at_, *end_;
  Outline& outline_;
  Vec2 pen_, start_;
  bool failed_ = false;
};

// 1 in the middle of the canvas, 0 at its edge.
float Fading(const Picture& canvas, int x, int y) {
  Vec2 place{(float(x) + 0.5f) / float(canvas.width) * 2 - 1,
             (float(y) + 0.5f) / float(canvas.height) * 2 - 1};
  // Beyond the circle that touches the edges the distance is over 1, so the corners are clamped to
  // 0.
  float near = std::clamp(1 - std::hypot(place.x, place.y), 0.0f, 1.0f);
  // Smoothstep: flat at both ends, so that neither the middle nor the rim shows a crease. 0.5
  // stays 0.5, and 0.25 becomes 0.156.
  return near * near * (3 - 2 * near);
}

void Render(FT_Library library, FT_Outline& shape, Picture& canvas, const Sprites::IconLayer& layer) {
  std::vector<uint8_t> coverage(size_t(canvas.width) * canvas.height, 0);
  FT_Bitmap bitmap{};
  bitmap.width = unsigned(canvas.width);
  bitmap.rows = unsigned(canvas.height);
  // A positive pitch means that the top row comes first, as on the canvas.
  bitmap.pitch = canvas.width;
  bitmap.buffer = coverage.data();
  bitmap.num_grays = 256;
  bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
  FT_Outline_Get_Bitmap(library, &shape, &bitmap);
  for (int y = 0; y < canvas.height; ++y) {
    // The gradient runs over the height of the canvas, not of the shape, so the layers of an icon
    // share its ends.
    Color color = Lerp(layer.top, layer.bottom, (float(y) + 0.5f) / float(canvas.height));
    float parts[3] = {color.r, color.g, color.b};
    for (int x = 0; x < canvas.width; ++x) {
      float over = float(coverage[size_t(y) * canvas.width + x]) / 255 * color.a;
      if (layer.soft) over *= Fading(canvas, x, y);
      // Also keeps the division by alpha below from meeting a zero.
      if (over <= 0) continue;
      uint8_t* pixel = &canvas.pixels[(size_t(y) * canvas.width + x) * 4];
      // The canvas holds colours that aren't multiplied by their alpha, so the sum is divided by
      // the new one. White at half strength over solid black: 0.5 and 0.5, alpha 1, and a grey of
      // 128.
      float under = float(pixel[3]) / 255 * (1 - over), alpha = over + under;
      for (int i = 0; i < 3; ++i)
        pixel[i] = uint8_t((parts[i] * 255 * over + float(pixel[i]) * under) / alpha + 0.5f);
      pixel[3] = uint8_t(alpha * 255 + 0.5f);
    }
  }
}

void Stroke(FT_Library library, FT_Outline& shape, float width, bool open, Picture& canvas,
            const Sprites::IconLayer& layer) {
  FT_Stroker stroker = nullptr;
  FT_Stroker_New(library, &stroker);
  // FreeType wants the radius in 64ths of a pixel: half the width times 64 is width * 32.
  FT_Stroker_Set(stroker, FT_Fixed(width * 32), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Stroker_ParseOutline(stroker, &shape, open);
  FT_UInt points = 0, contours = 0;
  FT_Stroker_GetCounts(stroker, &points, &contours);
  FT_Outline border;
  if (points && FT_Outline_New(library, points, FT_Int(contours), &border) == 0) {
    // FT_Outline_New sets the counts to full size, and the export appends behind what is counted,
    // so they must start at zero.
    border.n_points = border.n_contours = 0;
    FT_Stroker_Export(stroker, &border);
    Render(library, border, canvas, layer);
    FT_Outline_Done(library, &border);
  }
  FT_Stroker_Done(stroker);
}

Picture DrawIcon(std::string_view name, const Icon& icon, int width, int height) {
  static FT_Library library = nullptr;
  if (!library) FT_Init_FreeType(&library);
  Picture canvas{width, height, std::vector<uint8_t>(size_t(width) * height * 4, 0)};
  for (const Sprites::IconLayer& layer : icon.layers) {
    Outline outline;
    outline.scale = {float(width) / icon.box.x, float(height) / icon.box.y};
    outline.height = float(height);
    if (!PathReader(layer.path, outline).Read()) {
      Log::Error("Sprites",
                 "The icon \"" + std::string(name) + "\" has a path that can't be read: " + layer.path);
      continue;
    }
    if (outline.points.empty()) continue;
    // Only borrows the arrays of `outline`, which are complete by now and live until the end of
    // the turn.
    FT_Outline shape{};
    shape.n_points = Index(outline.points.size());
    shape.n_contours = Index(outline.ends.size());
    shape.points = outline.points.data();
    shape.tags = outline.tags.data();
    shape.contours = outline.ends.data();
    if (layer.stroke <= 0) {
      Render(library, shape, canvas, layer);
      continue;
    }
    // Decided for the path as a whole: one "Z" makes the stroke treat its other contours as closed
    // too. An open one gets round ends.
    bool closed = layer.path.find_first_of("zZO") != std::string::npos;
    // The width is in units of the box and follows the horizontal scale only.
    Stroke(library, shape, layer.stroke * outline.scale.x, !closed, canvas, layer);
  }
  return canvas;
}

// It has no edges, so it looks the same when a small picture of it is stretched.
bool IsSoft(const Icon& icon) {
  return std::ranges::all_of(icon.layers, [](const Sprites::IconLayer& layer) { return layer.soft; });
}

// The icon that a name means, and the share of its width that is left once it is turned.
struct TurnedIcon {
  const Icon* icon = nullptr;
  float share = 1;
};

TurnedIcon FindIcon(std::string_view name) {
  constexpr float kThickness = 0.18f;  // seen from its edge
  size_t mark = name.find('@');
  auto found = icons.find(name.substr(0, mark));
  if (found == icons.end()) return {};
  float degrees = mark == name.npos ? 0 : std::strtof(std::string(name.substr(mark + 1)).c_str(), nullptr);
  return {&found->second, std::max(kThickness, std::abs(std::cos(degrees * kRadians)))};
}

Picture DrawIcon(std::string_view name, TurnedIcon turned, int width, int height) {
  // Rounded down for one side and taken off twice, so the icon stays in the middle: 100 pixels
  // with a share of 0.5 leave 25 empty on each side and 50 to draw on.
  int side = int(float(width) * (1 - turned.share) / 2);
  Picture narrow = DrawIcon(name, *turned.icon, width - 2 * side, height);
  if (side == 0) return narrow;
  Picture canvas{width, height, std::vector<uint8_t>(size_t(width) * height * 4, 0)};
  for (int y = 0; y < height; ++y)
    std::copy_n(&narrow.pixels[size_t(y) * narrow.width * 4], narrow.width * 4,
                &canvas.pixels[(size_t(y) * width + side) * 4]);
  return canvas;
}

// --- files

File& Open(std::string_view name) {
  auto found = files.find(name);
  if (found != files.end()) return found->second;
  // The entry is made before loading, so a missing picture is reported once and found empty from
  // then on.
  File& file = files[std::string(name)];
  std::string path =
      (name.find('/') == std::string_view::npos ? "sprites/" : "") + std::string(name) + ".png";
  std::optional<Picture> picture = Picture::Load(path);
  if (!picture) {
    Log::Error("Sprites", "The picture \"" + std::string(name) + "\" is missing or damaged.");
    return file;
  }
  // Read before the picture is moved away on the next line.
  file.info = {{float(picture->width), float(picture->height)}, {}, true};
  file.levels.push_back(std::move(*picture));
  return file;
}

}  // namespace

void Sprites::DefineIcon(std::string_view name, Vec2 box, std::vector<IconLayer> layers) {
  icons[std::string(name)] = {box, std::move(layers)};
}

void Sprites::SetBorder(std::string_view name, Vec4 border) { borders[std::string(name)] = border; }

SpriteInfo Sprites::Info(std::string_view name) {
  const Icon* icon = FindIcon(name).icon;
  // An icon hides a file of the same name. Otherwise asking for the info loads the file.
  SpriteInfo info = icon ? SpriteInfo{icon->box, {}, true} : Open(name).info;
  if (auto border = borders.find(name); border != borders.end()) info.border = border->second;
  return info;
}

std::optional<Picture> Sprites::DrawAlone(std::string_view name, int width, int height) {
  // Looks for the name as it stands, so a turn with '@' isn't understood here, and files give
  // none.
  auto icon = icons.find(name);
  if (icon == icons.end()) return std::nullopt;
  return DrawIcon(name, icon->second, width, height);
}

AtlasPicture Sprites::Picture(std::string_view name, Vec2 pixels) {
  static AtlasPictures<std::map<std::tuple<std::string, int, int>, AtlasPicture>> pictures;
  auto add = [](const engine::Picture& drawn) {
    return Atlas::AddImage(drawn.width, drawn.height, drawn.pixels.data());
  };

  if (TurnedIcon turned = FindIcon(name); turned.icon) {
    const int largest = IsSoft(*turned.icon) ? kLargestGlow : kLargestIcon;
    // Whole pixels, so that sizes that differ by a fraction share a picture: 23.6 and 24.3 are
    // both 24.
    int width = std::clamp(int(pixels.x + 0.5f), 1, largest),
        height = std::clamp(int(pixels.y + 0.5f), 1, largest);
    return pictures.Get({std::string(name), width, height},
                        [&] { return add(DrawIcon(name, turned, width, height)); });
  }

  File& file = Open(name);
  // The file could not be loaded; Open has reported it.
  if (file.levels.empty()) return {};
  size_t level = 0;
  // Never less than the screen can show, if there is room, and never more than twice as much.
  pixels *= 1 / float(1 << Sprites::coarser);
  // For a square of 400 wanted at 90: 400 and 200 are both at least 180 and are halved, 100 is
  // taken. Both sides must be large enough, so a narrow picture may stop earlier.
  while (file.levels[level].width >= 2 * pixels.x && file.levels[level].height >= 2 * pixels.y &&
         file.levels[level].width > 1 && file.levels[level].height > 1) {
    // Halved only when first needed, and then kept with the file.
    if (++level == file.levels.size()) file.levels.push_back(file.levels.back().Halved());
  }
  // Taken after the loop, because adding a level may move the others in memory.
  const engine::Picture& best = file.levels[level];
  // Goes by the size of the level, not the one asked for, so the many sizes that lead to a level
  // share its picture.
  return pictures.Get({std::string(name), best.width, best.height}, [&] { return add(best); });
}

}  // namespace engine
