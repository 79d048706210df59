#include "engine/ui/atlas.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/ui/sprites.h"

namespace engine {
namespace {

// Pixels across. The largest takes 16 MB, which small windows never need. To make one costs a picture's time,
// so the first has room for several screens.
constexpr int kFirstSize = 1024, kGrowth = 512, kLargestSize = 2048;
constexpr int kGap = 1;  // transparent pixels between neighbours

constexpr double kTooSoon = 3;  // seconds
constexpr int kCoarsest = 3;

// Rather high than wide: whatever the height of a picture, it finds or begins a shelf.
struct Size {
  int width = kFirstSize, height = kFirstSize;

  bool operator==(const Size&) const = default;
  bool IsLargest() const { return width == kLargestSize && height == kLargestSize; }
  Size Larger() const {
    if (height > width) return {width + kGrowth, height};
    return {width, std::min(height + kGrowth, kLargestSize)};
  }
};

struct Shelf {
  int y, height, x;
};

struct State {
  TextureId texture = 0;
  uint32_t version = 1;
  Size size;
  double fullAt = -1e9;  // real seconds
  int64_t fullIn = -1;   // number of the frame
  std::vector<Shelf> shelves;
  int nextY = 0;
  bool hasWhite = false;
  Vec2 white;
};
State state;

// On the first shelf that is no higher than `highest`. Negative when there is none.
Vec2 PlaceOnShelf(int width, int height, int highest) {
  for (Shelf& shelf : state.shelves) {
    if (height > shelf.height || shelf.height > highest || shelf.x + width > state.size.width) continue;
    Vec2 place{float(shelf.x), float(shelf.y)};
    shelf.x += width;
    return place;
  }
  return {-1, -1};
}

// Without much waste, on a new shelf, or at last wherever there is room. Negative when nothing is left.
Vec2 Place(int width, int height) {
  Vec2 place = PlaceOnShelf(width, height, height * 4 / 3 + 2);
  int shelfHeight = (height + 3) / 4 * 4;
  if (place.x >= 0 || width > state.size.width) return place;
  if (state.nextY + shelfHeight > state.size.height) return PlaceOnShelf(width, height, state.size.height);
  state.shelves.push_back({state.nextY, shelfHeight, width});
  state.nextY += shelfHeight;
  return {0, float(state.nextY - shelfHeight)};
}

void Open() {
  if (!state.texture) {
    constexpr float kScreens = 3;
    const float needed = kScreens * Screen::Size().x * Screen::Size().y;
    while (float(state.size.width) * float(state.size.height) < needed && !state.size.IsLargest())
      state.size = state.size.Larger();
    state.texture = Overlay::MakeTexture(state.size.width, state.size.height);
  }
  if (std::exchange(state.hasWhite, true)) return;
  std::vector<uint8_t> white(4 * 4 * 4, 255);
  AtlasPicture spot = Atlas::AddImage(4, 4, white.data());
  state.white = (spot.uvMin + spot.uvMax) * 0.5f;
}

// What the texture held stays there until other pictures cover it.
void StartAnew(Size size) {
  if (state.texture && size != state.size) Overlay::FreeTexture(std::exchange(state.texture, 0));
  state = {.texture = state.texture,
           .version = state.version + 1,
           .size = size,
           .fullAt = Time::unscaledNow,
           .fullIn = Time::frame};
}

}  // namespace

TextureId Atlas::Texture() {
  Open();
  return state.texture;
}

uint32_t Atlas::Version() { return state.version; }

Vec2 Atlas::White() {
  Open();
  return state.white;
}

void Atlas::Clear() { StartAnew(state.size); }

AtlasPicture Atlas::AddImage(int width, int height, const uint8_t* rgba) {
  Open();
  Vec2 place = Place(width + 2 * kGap, height + 2 * kGap);
  if (place.x < 0) {
    if (width + 2 * kGap > kLargestSize || height + 2 * kGap > kLargestSize) {
      Log::Error("Atlas",
                 "A picture of " + std::to_string(width) + " x " + std::to_string(height) + " is too large.");
      return {};
    }
    // Mostly it is full of earlier screens. When it is full again soon, the present one needs more room, and
    // when it is so in the same frame, coarser pictures.
    bool overflows = state.fullIn == Time::frame && state.size.IsLargest();
    Sprites::coarser = overflows ? std::min(Sprites::coarser + 1, kCoarsest) : 0;
    bool needsMore = Time::unscaledNow - state.fullAt < kTooSoon;
    StartAnew(needsMore ? state.size.Larger() : state.size);
    return AddImage(width, height, rgba);
  }
  // The picture is copied with an empty frame, which clears what the place held before.
  static std::vector<uint8_t> framed;
  size_t row = size_t(width) * 4, framedRow = size_t(width + 2 * kGap) * 4;
  framed.assign(framedRow * size_t(height + 2 * kGap), 0);
  for (int y = 0; y < height; ++y)
    std::copy_n(rgba + size_t(y) * row, row, &framed[size_t(y + kGap) * framedRow + size_t(kGap) * 4]);
  Overlay::UpdateTexture(state.texture, int(place.x), int(place.y), width + 2 * kGap, height + 2 * kGap,
                         framed.data());
  int x = int(place.x) + kGap, y = int(place.y) + kGap;
  auto across = float(state.size.width), down = float(state.size.height);
  return {{float(x) / across, float(y) / down},
          {float(x + width) / across, float(y + height) / down},
          width,
          height};
}

AtlasPicture Atlas::AddCoverage(int width, int height, const uint8_t* coverage, int stride) {
  static std::vector<uint8_t> rows;
  rows.assign(size_t(width) * height * 4, 255);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) rows[(size_t(y) * width + x) * 4 + 3] = coverage[y * stride + x];
  return AddImage(width, height, rows.data());
}

}  // namespace engine
