#include "engine/ui/sprites.h"

#include <ft2build.h>
#include <png.h>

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

struct Icon {
  Vec2 box;
  std::vector<Sprites::IconLayer> layers;
};

struct Pixels {
  int width = 0, height = 0;
  std::vector<uint8_t> rgba;
};

struct File {
  SpriteInfo info;
  std::vector<Pixels> levels;  // each half as large as the one before
};

constexpr int kLargestIcon = 512, kLargestGlow = 192;  // pixels across; larger ones are stretched

std::map<std::string, Icon, std::less<>> icons;
std::map<std::string, File, std::less<>> files;
std::map<std::string, Vec4, std::less<>> borders;

// --- icons

// FreeType 2.13.3 has made them unsigned.
using Tag = std::remove_pointer_t<decltype(FT_Outline::tags)>;
using Index = std::remove_pointer_t<decltype(FT_Outline::contours)>;

struct Outline {
  std::vector<FT_Vector> points;
  std::vector<Tag> tags;
  std::vector<Index> ends;
  Vec2 scale;
  float height = 0;

  void Point(Vec2 p, Tag tag) {
    points.push_back({FT_Pos(p.x * scale.x * 64), FT_Pos((height - p.y * scale.y) * 64)});
    tags.push_back(tag);
  }
  void Close() {
    if (points.empty()) return;
    Index last = Index(points.size() - 1);
    if (ends.empty() || ends.back() != last) ends.push_back(last);
  }
};

// Commands M L H V C Q Z, upper case for places and lower case for steps, and O for a circle: "O x y radius".
class PathReader {
 public:
  PathReader(std::string_view text, Outline& outline)
      : at_(text.data()), end_(at_ + text.size()), outline_(outline) {}

  bool Read() {
    char command = 0;
    while (Skip(), at_ < end_) {
      if (std::isalpha(static_cast<unsigned char>(*at_))) command = *at_++;
      Vec2 base = std::islower(static_cast<unsigned char>(command)) ? pen_ : Vec2{};
      switch (std::toupper(static_cast<unsigned char>(command))) {
        case 'M':
          outline_.Close();
          start_ = base + Pair();
          To(start_);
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
float Fading(const Pixels& canvas, int x, int y) {
  Vec2 place{(float(x) + 0.5f) / float(canvas.width) * 2 - 1,
             (float(y) + 0.5f) / float(canvas.height) * 2 - 1};
  float near = std::clamp(1 - std::hypot(place.x, place.y), 0.0f, 1.0f);
  return near * near * (3 - 2 * near);
}

void Render(FT_Library library, FT_Outline& shape, Pixels& canvas, const Sprites::IconLayer& layer) {
  std::vector<uint8_t> coverage(size_t(canvas.width) * canvas.height, 0);
  FT_Bitmap bitmap{};
  bitmap.width = unsigned(canvas.width);
  bitmap.rows = unsigned(canvas.height);
  bitmap.pitch = canvas.width;
  bitmap.buffer = coverage.data();
  bitmap.num_grays = 256;
  bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
  FT_Outline_Get_Bitmap(library, &shape, &bitmap);
  for (int y = 0; y < canvas.height; ++y) {
    Color color = Lerp(layer.top, layer.bottom, (float(y) + 0.5f) / float(canvas.height));
    float parts[3] = {color.r, color.g, color.b};
    for (int x = 0; x < canvas.width; ++x) {
      float over = float(coverage[size_t(y) * canvas.width + x]) / 255 * color.a;
      if (layer.soft) over *= Fading(canvas, x, y);
      if (over <= 0) continue;
      uint8_t* pixel = &canvas.rgba[(size_t(y) * canvas.width + x) * 4];
      float under = float(pixel[3]) / 255 * (1 - over), alpha = over + under;
      for (int i = 0; i < 3; ++i)
        pixel[i] = uint8_t((parts[i] * 255 * over + float(pixel[i]) * under) / alpha + 0.5f);
      pixel[3] = uint8_t(alpha * 255 + 0.5f);
    }
  }
}

void Stroke(FT_Library library, FT_Outline& shape, float width, bool open, Pixels& canvas,
            const Sprites::IconLayer& layer) {
  FT_Stroker stroker = nullptr;
  FT_Stroker_New(library, &stroker);
  FT_Stroker_Set(stroker, FT_Fixed(width * 32), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Stroker_ParseOutline(stroker, &shape, open);
  FT_UInt points = 0, contours = 0;
  FT_Stroker_GetCounts(stroker, &points, &contours);
  FT_Outline border;
  if (points && FT_Outline_New(library, points, FT_Int(contours), &border) == 0) {
    border.n_points = border.n_contours = 0;
    FT_Stroker_Export(stroker, &border);
    Render(library, border, canvas, layer);
    FT_Outline_Done(library, &border);
  }
  FT_Stroker_Done(stroker);
}

Pixels DrawIcon(std::string_view name, const Icon& icon, int width, int height) {
  static FT_Library library = nullptr;
  if (!library) FT_Init_FreeType(&library);
  Pixels canvas{width, height, std::vector<uint8_t>(size_t(width) * height * 4, 0)};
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
    bool closed = layer.path.find_first_of("zZO") != std::string::npos;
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

Pixels DrawIcon(std::string_view name, TurnedIcon turned, int width, int height) {
  int side = int(float(width) * (1 - turned.share) / 2);
  Pixels narrow = DrawIcon(name, *turned.icon, width - 2 * side, height);
  if (side == 0) return narrow;
  Pixels canvas{width, height, std::vector<uint8_t>(size_t(width) * height * 4, 0)};
  for (int y = 0; y < height; ++y)
    std::copy_n(&narrow.rgba[size_t(y) * narrow.width * 4], narrow.width * 4,
                &canvas.rgba[(size_t(y) * width + side) * 4]);
  return canvas;
}

// --- files

Pixels Half(const Pixels& whole) {
  Pixels half{std::max(1, whole.width / 2), std::max(1, whole.height / 2), {}};
  half.rgba.resize(size_t(half.width) * half.height * 4);
  for (int y = 0; y < half.height; ++y)
    for (int x = 0; x < half.width; ++x) {
      int sum[4] = {};  // colours count by their alpha, so that no dark rim appears
      for (int i = 0; i < 4; ++i) {
        int sx = std::min(whole.width - 1, 2 * x + i % 2), sy = std::min(whole.height - 1, 2 * y + i / 2);
        const uint8_t* pixel = &whole.rgba[(size_t(sy) * whole.width + sx) * 4];
        for (int part = 0; part < 3; ++part) sum[part] += pixel[part] * pixel[3];
        sum[3] += pixel[3];
      }
      uint8_t* result = &half.rgba[(size_t(y) * half.width + x) * 4];
      for (int part = 0; part < 3; ++part) result[part] = uint8_t(sum[3] ? sum[part] / sum[3] : 0);
      result[3] = uint8_t(sum[3] / 4);
    }
  return half;
}

const File& Open(std::string_view name) {
  auto found = files.find(name);
  if (found != files.end()) return found->second;
  File& file = files[std::string(name)];
  std::string path =
      (name.find('/') == std::string_view::npos ? "sprites/" : "") + std::string(name) + ".png";
  auto bytes = Resources::ReadBytes(path);
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!bytes || !png_image_begin_read_from_memory(&image, bytes->data(), bytes->size())) {
    Log::Error("Sprites", "There is no picture \"" + std::string(name) + "\".");
    return file;
  }
  image.format = PNG_FORMAT_RGBA;
  Pixels pixels{int(image.width), int(image.height), std::vector<uint8_t>(PNG_IMAGE_SIZE(image))};
  if (!png_image_finish_read(&image, nullptr, pixels.rgba.data(), 0, nullptr)) {
    Log::Error("Sprites", "The picture \"" + std::string(name) + "\" is damaged: " + image.message);
    return file;
  }
  file.info = {{float(pixels.width), float(pixels.height)}, {}, true};
  file.levels.push_back(std::move(pixels));
  return file;
}

}  // namespace

void Sprites::DefineIcon(std::string_view name, Vec2 box, std::vector<IconLayer> layers) {
  icons[std::string(name)] = {box, std::move(layers)};
}

void Sprites::SetBorder(std::string_view name, Vec4 border) { borders[std::string(name)] = border; }

SpriteInfo Sprites::Info(std::string_view name) {
  const Icon* icon = FindIcon(name).icon;
  SpriteInfo info = icon ? SpriteInfo{icon->box, {}, true} : Open(name).info;
  if (auto border = borders.find(name); border != borders.end()) info.border = border->second;
  return info;
}

std::optional<Picture> Sprites::DrawAlone(std::string_view name, int width, int height) {
  auto icon = icons.find(name);
  if (icon == icons.end()) return std::nullopt;
  return engine::Picture{width, height, DrawIcon(name, icon->second, width, height).rgba};
}

AtlasPicture Sprites::Picture(std::string_view name, Vec2 pixels) {
  static std::map<std::tuple<std::string, int, int>, AtlasPicture> pictures;
  static uint32_t atlas = 0;
  auto add = [&](int width, int height, auto draw) {
    if (atlas != Atlas::Version()) pictures.clear();
    atlas = Atlas::Version();
    std::tuple key(std::string(name), width, height);
    auto found = pictures.find(key);
    if (found != pictures.end()) return found->second;
    const Pixels& drawn = draw();
    AtlasPicture picture = Atlas::AddImage(drawn.width, drawn.height, drawn.rgba.data());
    if (atlas != Atlas::Version()) pictures.clear();
    atlas = Atlas::Version();
    return pictures[key] = picture;
  };

  if (TurnedIcon turned = FindIcon(name); turned.icon) {
    const int largest = IsSoft(*turned.icon) ? kLargestGlow : kLargestIcon;
    int width = std::clamp(int(pixels.x + 0.5f), 1, largest),
        height = std::clamp(int(pixels.y + 0.5f), 1, largest);
    Pixels drawn;
    return add(width, height,
               [&]() -> const Pixels& { return drawn = DrawIcon(name, turned, width, height); });
  }

  File& file = const_cast<File&>(Open(name));
  if (file.levels.empty()) return {};
  size_t level = 0;
  // Never less than the screen can show, if there is room, and never more than twice as much.
  pixels *= 1 / float(1 << Sprites::coarser);
  while (file.levels[level].width >= 2 * pixels.x && file.levels[level].height >= 2 * pixels.y &&
         file.levels[level].width > 1 && file.levels[level].height > 1) {
    if (++level == file.levels.size()) file.levels.push_back(Half(file.levels.back()));
  }
  const Pixels& best = file.levels[level];
  return add(best.width, best.height, [&]() -> const Pixels& { return best; });
}

}  // namespace engine
