// tour FOLDER [WIDTHxHEIGHT] [LANGUAGE] [STEP]: a newcomer takes the tutorial, the whole of it or up to that
// step, and saves a picture of every moment in which he is told, shown or given something.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <stdexcept>

#include "engine/math/numbers.h"
#include "engine/render/pictures/screenshot.h"
#include "game/data/language.h"
#include "tests/journeys/kit/newcomer.h"
#include "tests/journeys/kit/phone.h"

using namespace journeys;

int main(int count, char** arguments) {
  if (count < 2) {
    std::fputs("usage: tour FOLDER [WIDTHxHEIGHT] [LANGUAGE] [STEP]\n", stderr);
    return 2;
  }
  Phone::Options options{.width = 540, .height = 960, .window = true};
  int last = game::FTUEProgress::Done;
  for (int i = 2; i < count; ++i) {
    const bool size = std::strchr(arguments[i], 'x');  // or a step would pass for a width
    if (size && std::sscanf(arguments[i], "%dx%d", &options.width, &options.height) == 2) continue;
    const int step = std::atoi(arguments[i]);
    step > 0 ? void(last = step) : void(options.language = arguments[i]);
  }
  const std::filesystem::path folder = arguments[1];
  std::filesystem::create_directories(folder);

  engine::Random::Seed(1);
  auto watch = [&](Player& player) {
    int pictures = 0;
    Newcomer newcomer(player);
    const bool hurries = last == game::FTUEProgress::Done;  // the short way is drawn as a player sees it
    engine::Screenshot::hurrying = hurries;
    newcomer.looks = [&](const std::string& moment) {
      engine::Screenshot::hurrying = false;
      for (int i = 0; i < 12; ++i) engine::Engine::Get().Frame(0.1f);  // until nothing moves any more
      char name[40];
      std::snprintf(name, sizeof name, "%03d-%d.png", ++pictures, Player::Record().FtueProgress());
      if (!engine::Screenshot::Save(folder / name))
        throw std::runtime_error("can't write " + (folder / name).string());
      std::printf("%s %s\n", name, moment.c_str());
      std::fflush(stdout);
      engine::Screenshot::hurrying = hurries;
    };
    try {
      newcomer.PlayUntil(last);
      if (hurries) newcomer.PlayUntil(Player::AtHome, "the paddock");
    } catch (const std::exception&) {
      newcomer.looks("he is stuck");
      throw;
    }
  };
  try {
    Server server;
    Phone(server, Phone::Owner::New, options).Play(watch);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
