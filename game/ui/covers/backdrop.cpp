/*
 * Paints a moving desert, with sky, sun, five ranges of land and dust, and keeps a rider on top of
 * it. OnFrame moves way_ forward and places the rider; Build paints the mesh for the same way_.
 * Both take their heights from Landscape, which is why wheels, dust and ground fit together.
 * Layers count from 1 at the back to 5 in front, and y grows upwards.
 */
#include "game/ui/covers/backdrop.h"

#include <cmath>

#include "engine/core/time.h"
#include "engine/ui/canvas.h"

namespace game {

COMPONENT(Backdrop);

namespace {

// Smooth chance: 0..1, the same for the same place.
float Noise(float x, int layer) {
  // Hashes a whole cell and a layer to 0..1. The cast goes through int32_t because turning a
  // negative float straight into an unsigned number is undefined; the unsigned products may then
  // wrap.
  auto at = [layer](float cell) {
    uint32_t n = uint32_t(int32_t(cell)) * 374761393u + uint32_t(layer) * 668265263u;
    n = (n ^ (n >> 13)) * 1274126177u;
    return float((n ^ (n >> 16)) & 0xffff) / 65535;
  };
  float cell = std::floor(x), part = x - cell;
  // Eases the way between two cells, so that the slope is flat at each and no kink shows: 0.25
  // becomes 0.156, 0.5 stays 0.5.
  part *= part * (3 - 2 * part);
  return at(cell) + (at(cell + 1) - at(cell)) * part;
}

// Eases from 0 at low to 1 at high and stays there beyond them. The two must differ, as their
// distance is the divisor.
float Step(float low, float high, float value) {
  float part = Clamp01((value - low) / (high - low));
  return part * part * (3 - 2 * part);
}

// A range of land in front of the one before it. Heights are parts of the screen's width.
struct Range {
  float base, mesas, dunes;  // height of its foot below the horizon, of its table mountains, of its waves
  float width;               // of a mountain
  // Parts of the span for each unit of way. It grows towards the front, so near land passes faster
  // than far land.
  float speed;
  uint32_t top, foot;
};
// From back to front, as Build paints them and as the layer numbers count.
constexpr Range kRanges[] = {
    {-0.02f, 0.17f, 0.008f, 0.34f, 0.010f, 0xe3a57c, 0xf6c493},
    {0.02f, 0.24f, 0.012f, 0.62f, 0.022f, 0xc47a52, 0xe8a46c},
    {0.10f, 0.00f, 0.050f, 0.50f, 0.050f, 0xd98e54, 0xa9602f},
    {0.24f, 0.00f, 0.060f, 0.80f, 0.110f, 0xa65c30, 0x5c3220},
    {0.46f, 0.00f, 0.060f, 1.10f, 0.240f, 0x5a3022, 0x1b1413},
};

float HeightOf(const Range& range, int layer, float x) {
  // Chance picks the shape. At 0.42 the table is still 0 and the shoulder 0.175; from 0.56 the
  // table is at least 0.7 and hides the shoulder's 0.35. The numbers added to the layer give each
  // use a noise of its own.
  float chance = Noise(x / range.width, layer);
  float table = Step(0.48f, 0.56f, chance) * (0.7f + 0.3f * Noise(x / range.width * 0.5f, layer + 9));
  float shoulder = 0.35f * Step(0.36f, 0.48f, chance);
  float rough = Noise(x * 40, layer + 20) * 0.008f;
  return range.mesas * std::max(table, shoulder) + rough * (range.mesas > 0) +
         range.dunes *
             (Noise(x / range.width * 2, layer + 30) + 0.4f * Noise(x / range.width * 5, layer + 40));
}

// The land in a rectangle, after a way through it.
struct Landscape {
  // The span is the width, kept between 0.5 and 0.6 of the height. A size of 1080 by 1920 gives
  // 1080, but 1920 by 1080 gives 648, so a wide screen shows more land and not larger mountains.
  Landscape(Vec2 size, float horizon, float traveled)
      : line(size.y * horizon), span(std::clamp(size.x, size.y * 0.5f, size.y * 0.6f)), way(traveled) {}

  float Crest(int layer, float x) const {
    const Range& range = kRanges[layer - 1];
    return line + span * (HeightOf(range, layer, x / span + way * range.speed) - range.base);
  }
  float line, span, way;
};

constexpr int kLayers = std::size(kRanges), kRiddenLayer = 4;
constexpr float kRiderPlace = 0.5f;                                      // part of the width
constexpr float kJumpEvery = 7, kJumpLength = 3.6f, kJumpHeight = 0.2f;  // way, way, part of the width
constexpr float kFirstJump = 0.9f;                                       // a short load shows the best moment

// 0 at the take-off, 1 at the landing, above it on the ground.
float JumpPart(float way) { return std::fmod(way + kFirstJump + kJumpEvery, kJumpEvery) / kJumpLength; }
// A parabola that peaks halfway; on the ground the product is negative and becomes 0. At way 0 the
// part is 0.9 / 3.6 = 0.25, which gives 0.15. JumpPart adds a whole kJumpEvery because fmod keeps
// the sign, and the oldest dust at the start lies at way -3.36.
float JumpHeight(float way) { return kJumpHeight * std::max(0.0f, 4 * JumpPart(way) * (1 - JumpPart(way))); }

struct Painter {
  FlatMesh& mesh;
  Color tint;

  void Corner(float x, float y, Color color) {
    mesh.vertices.push_back({{x, y}, Atlas::White(), PackColor(color * tint)});
  }
  // The corners go round the edge, so the shape doesn't cross itself. The 4 closes them as one
  // polygon and must follow each set of four.
  void Band(float x0, float x1, float low0, float low1, float high0, float high1, Color low, Color high) {
    Corner(x0, low0, low);
    Corner(x0, high0, high);
    Corner(x1, high1, high);
    Corner(x1, low1, low);
    mesh.corners.push_back(4);
  }
  // With an inner radius of 0 the pieces shrink to triangles and make a full disc.
  void Ring(Vec2 middle, float inner, float outer, Color inside, Color outside, int parts = 40) {
    for (int i = 0; i < parts; ++i) {
      float a = float(i) / float(parts) * 2 * kPi, b = float(i + 1) / float(parts) * 2 * kPi;
      Vec2 from{std::cos(a), std::sin(a)}, to{std::cos(b), std::sin(b)};
      Corner(middle.x + from.x * inner, middle.y + from.y * inner, inside);
      Corner(middle.x + from.x * outer, middle.y + from.y * outer, outside);
      Corner(middle.x + to.x * outer, middle.y + to.y * outer, outside);
      Corner(middle.x + to.x * inner, middle.y + to.y * inner, inside);
      mesh.corners.push_back(4);
    }
  }
};

void PaintSky(Painter& paint, const Landscape& land, Vec2 size) {
  float line = land.line, span = land.span;
  struct Stop {
    float at;
    uint32_t color;
  };
  constexpr Stop kSky[] = {{0, 0xffb869}, {0.16f, 0xffdca0}, {0.48f, 0x9dbfc4}, {1, 0x3f7fb0}};
  for (int i = 0; i < 3; ++i) {
    float low = line + (size.y - line) * kSky[i].at, high = line + (size.y - line) * kSky[i + 1].at;
    paint.Band(0, size.x, low, low, high, high, Rgb(kSky[i].color), Rgb(kSky[i + 1].color));
  }
  Vec2 sun{size.x * 0.74f, line + span * 0.3f};
  float radius = span * 0.085f;
  // The glow comes first, the disc over it, and last a thin rim that fades out to soften the edge.
  paint.Ring(sun, 0, span * 0.42f, Rgb(0xfff0c8, 0.75f), Rgb(0xffdca0, 0));
  paint.Ring(sun, 0, radius, Rgb(0xfffbe8), Rgb(0xfff3cf));
  paint.Ring(sun, radius, radius + 1.5f, Rgb(0xfff3cf), Rgb(0xfff3cf, 0));
}

// Only down to the range in front of it: where the processor draws, each pixel painted twice slows the load.
void PaintRange(Painter& paint, const Landscape& land, int layer, float width) {
  const Range& range = kRanges[layer - 1];
  Color top = Rgb(range.top), bottom = Rgb(range.foot);
  float foot = land.line - land.span * (range.base + 0.35f);
  struct Column {
    float crest, low;
    Color lowColor;
  };
  auto column = [&](float x) {
    constexpr float kOverlap = 4;  // pixels
    float crest = land.Crest(layer, x);
    // Where the next range stands higher, low equals crest and the column has no height. Elsewhere
    // it reaches 4 pixels behind that range, which covers small gaps between the two outlines.
    float low = layer < kLayers ? std::min(crest, land.Crest(layer + 1, x) - kOverlap) : foot;
    // Takes the colour that the full slope would have at this height, so cutting the column short
    // doesn't squeeze its gradient.
    return Column{crest, low, Lerp(bottom, top, InverseLerp(foot, crest, low))};
  };
  // Rough mountains need narrow columns and dunes don't: at a width of 1080 they are 5.4 and 21.6
  // pixels.
  float step = std::max(3.0f, width / 200) * (range.mesas > 0 ? 1 : 4);
  Column left = column(0);
  for (float x = 0; x < width; x += step) {
    Column right = column(x + step);
    paint.Corner(x, left.low, left.lowColor);
    paint.Corner(x, left.crest, top);
    paint.Corner(x + step, right.crest, top);
    paint.Corner(x + step, right.low, right.lowColor);
    paint.mesh.corners.push_back(4);
    // A soft edge instead of steps.
    paint.Band(x, x + step, left.crest, right.crest, left.crest + 1.5f, right.crest + 1.5f, top,
               top.WithAlpha(0));
    left = right;
  }
  // The front range ends 0.81 of the span below the horizon; this fills what is left beneath it.
  if (layer == kLayers && foot > 0) paint.Band(0, width, 0, 0, foot, foot, bottom, bottom);
}

// Clouds that the rear wheel has left along its way, growing and thinning.
void PaintDust(Painter& paint, const Landscape& land, float wheel) {
  constexpr int kPuffs = 22;
  constexpr float kApart = 0.16f;  // way
  for (int i = 0; i < kPuffs; ++i) {
    // The number belongs to a place on the way and not to the loop, so a puff keeps its chance as
    // it ages. The oldest stays under 22 * 0.16 = 3.52, so its part is below 1 and it has nearly
    // faded when it drops out.
    float number = std::floor(land.way / kApart) - float(i), age = land.way - number * kApart;
    float part = age / (kPuffs * kApart), chance = Noise(number, 77);
    float x = wheel - age * kRanges[kRiddenLayer - 1].speed * land.span;
    // Uses the jump's height where the puff was left, so dust from the air stays up there.
    float y = land.Crest(kRiddenLayer, x) +
              land.span * (JumpHeight(number * kApart) + 0.02f + 0.06f * part * chance);
    float radius = land.span * (0.025f + 0.085f * part) * (0.7f + 0.6f * chance);
    paint.Ring({x, y}, 0, radius, Rgb(0xffe2b8, 0.6f * (1 - part)), Rgb(0xffe2b8, 0), 12);
  }
}

}  // namespace

void Backdrop::OnFrame() {
  const Canvas* canvas = Canvas::Of(object());
  if (!canvas || !canvas->enabled()) return;
  way_ += speed * std::min(Time::unscaledDelta, 0.05f);  // a frame that loads much makes no leap
  if (!rider) return;
  Vec2 size = rect().Size();
  Landscape land(size, horizon, way_);
  float x = size.x * kRiderPlace, reach = rider->size.x * 0.31f;  // from its middle to a wheel
  float rear = land.Crest(kRiddenLayer, x - reach), front = land.Crest(kRiddenLayer, x + reach);
  // Held at 1 on the ground, where the sine below is then 0 and only the slope tilts the rider.
  float jump = std::min(JumpPart(way_), 1.0f);
  // In degrees: about 17 at a quarter of the jump, and below 0 from 0.87 on, so the nose dips
  // before the landing.
  float noseUp = 26 * std::sin(jump * kPi) * (1.3f - 1.5f * jump);
  rider->position = {x, (rear + front) / 2 + land.span * JumpHeight(way_) - 3};
  rider->object().SetLocalRotation(
      Quat::Euler(0, 0, std::atan2(front - rear, 2 * reach) / kRadians + noseUp));
}

// Takes in way_, so the value changes as the land moves on.
uint64_t Backdrop::Look() const { return LookHash().Add(way_).Add(horizon).value; }

void Backdrop::Build(FlatMesh& mesh, Vec2 size, float scale) {
  Painter paint{mesh, Tint()};
  Landscape land(size, horizon, way_);
  PaintSky(paint, land, size);
  // Each range paints over the ones behind it, so the order must stay from back to front, with the
  // sky before them all.
  for (int layer = 1; layer <= kLayers; ++layer) PaintRange(paint, land, layer, size.x);
  if (rider) PaintDust(paint, land, size.x * kRiderPlace - rider->size.x * 0.34f * scale);
}

}  // namespace game
