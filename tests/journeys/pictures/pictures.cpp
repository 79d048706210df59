// pictures FOLDER [WIDTHxHEIGHT] [LANGUAGE] [NAME]: saves a picture of every sight, or of those whose names
// begin with NAME, and names the texts that don't fit their box. With "texts" for FOLDER it saves none.
#include <cstdio>
#include <filesystem>
#include <stdexcept>

#include "engine/math/numbers.h"
#include "engine/render/pictures/screenshot.h"
#include "game/data/language.h"
#include "tests/journeys/pictures/sights.h"
#include "tests/journeys/wanderer/checks.h"

using namespace journeys;

namespace {

void Take(const Sight& sight, Phone::Options options, const std::filesystem::path& file) {
  options.developer = sight.developer;
  options.tutorialStep = sight.tutorialStep;
  Server server;
  Phone(server, sight.owner, options).Play([&](Player& player) {
    engine::Screenshot::hurrying = true;
    sight.way(player);
    engine::Screenshot::hurrying = false;
    for (int i = 0; i < 12; ++i) engine::Engine::Get().Frame(0.1f);  // until nothing moves any more
    if (!sight.developer)                                            // they see keys
      for (const std::string& fault : FaultyTexts())
        std::printf("%s: %s\n", sight.name.c_str(), fault.c_str());
    if (options.window && !engine::Screenshot::Save(file))
      throw std::runtime_error("can't write " + file.string());
  });
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) {
    std::fputs("usage: pictures FOLDER [WIDTHxHEIGHT] [LANGUAGE] [NAME]\n", stderr);
    return 2;
  }
  const std::filesystem::path folder = arguments[1];
  Phone::Options options{.width = 540, .height = 960, .window = folder != "texts"};
  std::string name;
  for (int i = 2; i < count; ++i) {
    if (std::sscanf(arguments[i], "%dx%d", &options.width, &options.height) == 2) continue;
    bool language = game::Language::Serialize(game::Language::Deserialize(arguments[i])) == arguments[i];
    (language ? options.language : name) = arguments[i];
  }
  if (options.window) std::filesystem::create_directories(folder);

  engine::Random::Seed(1);  // the same track and the same time of day as last time
  int taken = 0, failed = 0;
  for (const Sight& sight : AllSights()) {
    if (!sight.name.starts_with(name)) continue;
    std::filesystem::path file =
        folder / (sight.name + "-" + std::to_string(options.width) + "-" + options.language + ".png");
    try {
      Take(sight, options, file);
      if (options.window) std::printf("%s\n", file.c_str());
      ++taken;
    } catch (const std::exception& error) {
      std::fprintf(stderr, "No picture of \"%s\": %s\n", sight.name.c_str(), error.what());
      ++failed;
    }
  }
  if (taken + failed == 0) {
    for (const Sight& sight : AllSights()) std::fprintf(stderr, "%s\n", sight.name.c_str());
    std::fprintf(stderr, "No sight is called \"%s\"; these are all.\n", name.c_str());
  }
  return failed > 0 || taken == 0;
}
