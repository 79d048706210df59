// wander [SEED [STEPS]]: plays the game at random until something is wrong. The seed chooses the language,
// the window's shape and whether the player is new (even) or seasoned (odd);
// every other seasoned one has a team and talks there.
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <set>

#include "engine/core/resources.h"
#include "engine/math/numbers.h"
#include "tests/journeys/kit/phone.h"
#include "tests/journeys/wanderer/wanderer.h"

using namespace journeys;

namespace {

constexpr const char* kLanguages[] = {"en",      "de", "ja", "ru", "fr",     "es",
                                      "zh-hans", "pt", "it", "ko", "zh-hant"};
constexpr std::pair<int, int> kWindows[] = {{540, 960}, {1080, 2340}, {360, 640}, {768, 1024}, {720, 1680}};

// Pages by their ids and popups by their classes, as the content folder has them.
std::set<std::string> AllPlaces() {
  constexpr std::string_view kMark = "pageid=\"";
  std::set<std::string> places;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("content")) {
    const std::filesystem::path& file = entry.path();
    if (file.extension() != ".xml") continue;
    if (file.parent_path().filename() == "popups") places.insert(file.stem());
    std::string text = engine::ReadFile(file).value_or("");
    for (size_t at = text.find(kMark); at != text.npos; at = text.find(kMark, at)) {
      at += kMark.size();
      if (text[at] != '{' && text[at] != '"') places.insert(text.substr(at, text.find('"', at) - at));
    }
  }
  return places;
}

void ReportPlaces(const std::set<std::string>& seen) {
  std::printf("Seen:");
  for (const std::string& place : seen) std::printf(" %s", place.c_str());
  std::printf("\nNever reached:");
  for (const std::string& place : AllPlaces())
    if (!seen.contains(place)) std::printf(" %s", place.c_str());
  std::printf("\n");
}

}  // namespace

int main(int count, char** arguments) {
  int seed = count > 1 ? std::abs(std::atoi(arguments[1])) : 1;
  int steps = count > 2 ? std::atoi(arguments[2]) : 2000;
  auto [width, height] = kWindows[seed % std::size(kWindows)];
  const char* language = kLanguages[seed % std::size(kLanguages)];
  bool seasoned = seed % 2 == 1;
  std::printf("Seed %d: a %s player, %s, %d x %d\n", seed, seasoned ? "seasoned" : "new", language, width,
              height);
  engine::Random::Seed(seed);
  setenv("DICE", std::to_string(seed).c_str(), true);

  Diary diary;
  Shared<int> step;
  try {
    Server server;
    Phone phone(server, seasoned ? Phone::Owner::Seasoned : Phone::Owner::New, {width, height, language});
    if (seasoned)  // has been let in where chance alone would hardly ever lead
      phone.Play([seed](Player& player) {
        player.Post("/api/reputationTrack/claim?playerReputation=270");
        if (seed % 4 != 1) return;
        player.AllowVideos();  // and the chat of his team
        player.Post("/api/team/create", R"({"teamName":"Wanderers","teamIcon":{"id":"SKULL"}})");
      });
    while (*step < steps)
      phone.Play([&](Player& player) { Wanderer(player, diary, seed, *step).Wander(steps); });
  } catch (const std::exception& error) {
    std::printf("Stopped in step %d: %s. The last steps:\n%s", *step, error.what(),
                diary.LastSteps(40).c_str());
    ReportPlaces(diary.Places());
    return 1;
  }
  std::printf("%d steps, and nothing was wrong.\n", steps);
  ReportPlaces(diary.Places());
  return 0;
}
