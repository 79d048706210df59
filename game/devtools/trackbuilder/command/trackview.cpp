// Pictures of a level from behind a rider who isn't there, side by side, and what each costs.
#include <algorithm>
#include <cstdio>
#include <map>
#include <string>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/render/pictures/picture_maker.h"
#include "engine/render/render_quality.h"
#include "game/devtools/trackbuilder/command/rider_view.h"
#include "game/presentation/weather/weather.h"
#include "game/race/track/level_geometry.h"

using namespace game;

namespace {

constexpr const char* kUsage =
    "usage: trackview PICTURE.png LEVEL [OPTION=NUMBER...] PLACE...\n"
    "A place is metres along the track, or \"map\" for all of it from above.\n"
    "Options: detail (0..4), weather (which light), height (metres), slopes (1 marks ramps and landings)\n";
constexpr int kWidth = 480, kHeight = 854;

// Sizes the view to 0.6 of whichever is greater: the area's longer side, or the picture height at
// which its shorter side fits the width. An area of 1000 by 100 metres gives max(1000, 178) and so
// 600. The quarter turn for an area longer along x lays that side along the picture's height.
void LookFromAbove(Camera& camera) {
  const OcclusionArea& area = *Scenes::FindComponent<OcclusionArea>();
  bool lengthwise = area.size.x > area.size.z;
  float longer = std::max(area.size.x, area.size.z), shorter = std::min(area.size.x, area.size.z);
  // Multiplying by kHeight first keeps this in floats; kHeight / kWidth on its own would be 1.
  camera.orthographicSize = 0.6f * std::max(longer, shorter * kHeight / kWidth);
  camera.object().SetPose(area.center + Vec3{0, 120, 0}, Quat::Euler(90, lengthwise ? 90 : 0, 0));
}

// Goes row by row because a row of the sheet spans all the pictures; left is in pixels, each
// taking four entries.
void Paste(const Picture& picture, Picture& sheet, int left) {
  for (int y = 0; y < picture.height; ++y)
    std::copy_n(picture.At(0, y), 4 * picture.width,
                &sheet.pixels[4 * static_cast<size_t>(y * sheet.width + left)]);
}

}  // namespace

int main(int argc, char** argv) {
  std::map<std::string, float> options{{"detail", 4}, {"weather", 0}, {"height", 2.2f}, {"slopes", 0}};
  std::vector<std::string> places;
  for (int i = 3; i < argc; ++i) {
    std::string word = argv[i];
    size_t equals = word.find('=');
    if (equals == word.npos) {
      places.push_back(word);
    } else if (auto option = options.find(word.substr(0, equals)); option != options.end()) {
      // A missing or unreadable number counts as 0, so "detail=" means detail 0.
      option->second = std::strtof(&word[equals + 1], nullptr);
    } else {
      return std::fputs(kUsage, stderr), 2;
    }
  }
  // Places are collected from argv[3] on, so having one also proves that argv[1] and argv[2] exist
  // for the code below.
  if (places.empty()) return std::fputs(kUsage, stderr), 2;

  Engine engine({.width = kWidth, .height = kHeight, .content = CONTENT_DIR});
  RenderQuality::UsePreset(static_cast<int>(options["detail"]));
  LevelGeometry::showsSlopes = options["slopes"] != 0;
  Scenes::Load(argv[2]);
  engine.Frame(0.02f);
  // Tells a level that did not load by its missing SplineFollower, and exits with 1 where wrong
  // usage exits with 2.
  if (!SplineFollower::Instance()) return std::fprintf(stderr, "there is no level %s\n", argv[2]), 1;
  Camera& camera = Object::Make("Camera").Add<Camera>();
  camera.object().tag = "MainCamera";
  camera.target = RenderTexture::Make(kWidth, kHeight);
  engine.Frame(0.02f);
  Weather::SetShadowDistance(false);
  for (Weather* weather : Scenes::FindComponents<Weather>())
    weather->ActivateVariant(static_cast<int>(options["weather"]));
  Weather::PostWeatherChangedMessage();

  Picture sheet{kWidth * static_cast<int>(places.size()), kHeight};
  sheet.pixels.resize(4 * static_cast<size_t>(sheet.width * sheet.height));
  for (int i = 0; i < std::ssize(places); ++i) {
    // The pictures share one camera, so a size left by "map" must go before the next place. For
    // "map" itself strtof gives 0, and LookFromAbove then replaces the pose.
    camera.orthographicSize = 0;
    LookAlongTrack(camera, std::strtof(places[i].c_str(), nullptr), options["height"]);
    if (places[i] == "map") LookFromAbove(camera);
    engine.Frame(0.02f);
    engine.Frame(0.02f);
    const PictureMaker::Counts& counts = PictureMaker::Get().counts;
    std::printf("%s at %s: %d draw calls, %d triangles, %d more for shadows\n", argv[2], places[i].c_str(),
                counts.drawCalls, counts.triangles, counts.shadowTriangles);
    Paste(camera.target->Read(), sheet, i * kWidth);
  }
  return sheet.SavePng(argv[1]) ? 0 : 1;
}
