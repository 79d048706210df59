#include "engine/ui/atlas.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/time.h"

namespace engine {
namespace {

// Pixels across. The largest takes 16 MB, which small windows never need.
constexpr int kFirstSize = 1024, kGrowth = 512, kLargestSize = 2048;
constexpr int kGap = 1;  // transparent pixels between neighbours

constexpr double kTooSoon = 3;  // seconds

struct Shelf {
  int y, height, x;
};

struct State {
  TextureId texture = 0;
  uint32_t version = 1;
  int size = kFirstSize;
  double fullAt = -1e9;  // real seconds
  std::vector<Shelf> shelves;
  int nextY = 0;
  Vec2 white;
  std::vector<uint8_t> rows;
};
State state;

// A shelf whose height fits without much waste, or a new one. Negative when nothing is left.
Vec2 Place(int width, int height) {
  for (Shelf& shelf : state.shelves) {
    if (height > shelf.height || height < shelf.height * 3 / 4 - 2 || shelf.x + width > state.size) continue;
    Vec2 place{float(shelf.x), float(shelf.y)};
    shelf.x += width;
    return place;
  }
  int shelfHeight = (height + 3) / 4 * 4;
  if (state.nextY + shelfHeight > state.size || width > state.size) return {-1, -1};
  state.shelves.push_back({state.nextY, shelfHeight, width});
  state.nextY += shelfHeight;
  return {0, float(state.nextY - shelfHeight)};
}

void Open() {
  if (state.texture) return;
  std::vector<uint8_t> empty(size_t(state.size) * state.size * 4, 0);
  state.texture = Overlay::MakeTexture(state.size, state.size, 4, empty.data());
  std::vector<uint8_t> white(4 * 4 * 4, 255);
  AtlasPicture spot = Atlas::AddImage(4, 4, white.data());
  state.white = (spot.uvMin + spot.uvMax) * 0.5f;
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

void Atlas::Clear() {
  if (state.texture) Overlay::FreeTexture(state.texture);
  uint32_t version = state.version + 1;
  state = {.version = version, .size = state.size};
}

AtlasPicture Atlas::AddImage(int width, int height, const uint8_t* rgba) {
  Open();
  Vec2 place = Place(width + 2 * kGap, height + 2 * kGap);
  if (place.x < 0) {
    if (width + 2 * kGap > kLargestSize || height + 2 * kGap > kLargestSize) {
      Log::Error("Atlas",
                 "A picture of " + std::to_string(width) + " x " + std::to_string(height) + " is too large.");
      return {};
    }
    // Mostly it is full of earlier screens. When it is full again at once, the present one needs more room.
    if (Time::unscaledNow - state.fullAt < kTooSoon)
      state.size = std::min(state.size + kGrowth, kLargestSize);
    Clear();
    state.fullAt = Time::unscaledNow;
    return AddImage(width, height, rgba);
  }
  int x = int(place.x) + kGap, y = int(place.y) + kGap;
  Overlay::UpdateTexture(state.texture, x, y, width, height, rgba);
  auto size = float(state.size);
  return {Vec2{float(x), float(y)} / size, Vec2{float(x + width), float(y + height)} / size, width, height};
}

AtlasPicture Atlas::AddCoverage(int width, int height, const uint8_t* coverage, int stride) {
  state.rows.assign(size_t(width) * height * 4, 255);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) state.rows[(size_t(y) * width + x) * 4 + 3] = coverage[y * stride + x];
  std::vector<uint8_t> rows = std::move(state.rows);
  AtlasPicture picture = AddImage(width, height, rows.data());
  state.rows = std::move(rows);
  return picture;
}

}  // namespace engine
