// wander [SEED [STEPS [BUTTON...]]]: plays the game at random until something is wrong; 252-300 in place of
// 300 begins with step 252, which mostly repeats what a new player has met there. The seed chooses the
// language, the window's shape and the player: a seasoned one (odd), one who has just skipped the tutorial
// and lives from racing (those ending in 9), or many new ones, who stray through the tutorial (even). Every
// ninth plays on a bad line. Buttons lead from the main page to where he shall spend most of his time:
// Signs/Event Heads/Prizes. New players need none; a number is the step of the tutorial where all of them
// begin.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <set>

#include "engine/core/resources.h"
#include "engine/math/numbers.h"
#include "game/backend/requests/network_client.h"
#include "game/foundation/flags.h"
#include "game/services/event_service.h"
#include "tests/journeys/kit/accounts.h"
#include "tests/journeys/kit/phone.h"
#include "tests/journeys/kit/timed_events.h"
#include "tests/journeys/wanderer/bad_line.h"
#include "tests/journeys/wanderer/wanderer.h"

using namespace journeys;
using game::FTUEProgress;

namespace {

constexpr const char* kLanguages[] = {"en",      "de", "ja", "ru", "fr",     "es",
                                      "zh-hans", "pt", "it", "ko", "zh-hant"};
constexpr std::pair<int, int> kWindows[] = {{540, 960},  {1080, 2340}, {360, 780}, {768, 1024},
                                            {720, 1680}, {480, 854},   {1280, 720}};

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

// Lets a seasoned player in where chance alone would hardly ever lead: into an event of his own, and into the
// menu's with a race behind him; which one is on there differs between three seeds. Half of the players have
// a team to talk to, and an account, which codes ask for; some of them return after the end of its season.
// The others find the results of their race.
void GiveAStart(Phone& phone, int seed) {
  constexpr int kWeek = 7 * 86'400;
  const int start = seed / 2;
  const bool sociable = start % 2 == 0;
  phone.Play([start](Player& player) {
    player.Earn("UNLOCK_DAILY");
    player.LetPass(start % 3 * kWeek + 1);
    player.Post("/api/custom-events/v2/create?biome=Random&prizeValue=100&hourDuration=24&bikeTier=1");
  });
  phone.Play([=](Player& player) {
    RaceInTheEvent(player);
    if (sociable) {
      player.AllowVideos();  // and the chat of his team
      player.Post("/api/team/create", R"({"teamName":"Wanderers","teamIcon":{"id":"SKULL"}})");
      CreateAnAccount(player);
      if (start % 4 == 2) player.LetPass(5 * kWeek);
      return;
    }
    const game::EventPhase last =
        *game::EventService::GetEvent(game::EventService::EventContext::Primary)->LastEventPhase();
    const int64_t resultsAreFinal = last.endTime + last.cooldownTime * 60;
    player.LetPass(resultsAreFinal - game::NetworkClient::ServerTimeStamp() + 60);
  });
}

constexpr int kFirstSteps[] = {  // and zero for the very first start
    FTUEProgress::NotStarted,
    FTUEProgress::FirstRide,
    FTUEProgress::Race1,
    FTUEProgress::Race2,
    FTUEProgress::BikeUpgrade1,
    FTUEProgress::Race3,
    FTUEProgress::PvpIntroStart,
    FTUEProgress::PvpRacing,
    FTUEProgress::RepTrackIntro,
    FTUEProgress::RepTrackPostCollect,
    FTUEProgress::ScrubsFtue,
    FTUEProgress::TricksFtue,
    FTUEProgress::PersonalSeasonIntro,
    FTUEProgress::TeamsIntroForced,
    FTUEProgress::TeamsNotJoined,
    FTUEProgress::Store};

// What the server may leave out of the tutorial, or add to it.
void SwitchVariants(unsigned dice) {
  using game::Flags;
  for (Flags::Flag flag : {Flags::FTUEForcedLose, Flags::EnableScrubsAndTricksInFtue, Flags::PersonalSeason,
                           Flags::FTUELoginGuestNag}) {
    if (dice % 4 == 0) Flags::SetLocalFlag(flag, !Flags::IsFlagEnabled(flag));
    dice /= 4;
  }
}

// Learns at random for a while. Then somebody who does as he is asked takes over, there or after a restart,
// and must find the end of the tutorial. What comes after it is new to this player too.
void BeANewPlayer(Server& server, const BadLine* line, const Phone::Options& options, const Diary& diary,
                  int seed, Shared<int>& step, int steps) {
  constexpr int kMostRandomSteps = 60, kStepsAfterwards = 25;
  std::mt19937 dice(seed * 100003 + *step + 1);
  const bool fromTheStart = options.tutorialStep == FTUEProgress::NotStarted;
  const bool isKilled = dice() % 3 == 0;
  const unsigned variants = dice();
  const int enough = std::min<int>(*step + 1 + dice() % kMostRandomSteps, steps);
  diary.Write(*step, "BootStrap", "a new player, from step " + std::to_string(options.tutorialStep));
  if (line) line->SetBad(false);
  Phone phone(server, fromTheStart ? Phone::Owner::New : Phone::Owner::Beginner, options);
  Shared<bool> finished;
  while (!*finished)
    phone.Play([&](Player& player) {
      if (line) line->SetBad(true);
      SwitchVariants(variants);
      Wanderer wanderer(player, diary, seed, *step, {});
      if (*step < enough) {
        wanderer.Wander(enough);
        if (*step < enough || player.HasLeft()) return;
        if (isKilled) wanderer.LoseThePhone();
      }
      std::printf("Strayed from step %d to %d, in %s%s\n", options.tutorialStep,
                  Player::Record().FtueProgress(), Player::Place().c_str(),
                  isKilled ? ", after a crash" : "");
      wanderer.FinishTheTutorial();
      wanderer.Wander(std::min(*step + kStepsAfterwards, steps));
      *finished = true;
    });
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
  const std::string range = count > 2 ? arguments[2] : "2000";
  const size_t dash = range.find('-');
  const int steps = std::stoi(range.substr(dash + 1));  // all of it without a dash
  auto [width, height] = kWindows[seed % std::size(kWindows)];
  const char* language = kLanguages[seed % std::size(kLanguages)];
  bool seasoned = seed % 2 == 1;
  std::vector<std::string> way(arguments + std::min(count, 3), arguments + count);
  const bool beginner = seed % 10 == 9;
  const char* kind = beginner ? "beginning" : seasoned ? "seasoned" : "new";
  std::printf("Seed %d: a %s player, %s, %d x %d\n", seed, kind, language, width, height);
  engine::Random::Seed(seed);
  setenv("DICE", std::to_string(seed).c_str(), true);

  Diary diary;
  Shared<int> step;
  if (dash != range.npos) *step = std::stoi(range);
  try {
    Server server;
    Phone::Options options{.width = width, .height = height, .language = language};
    std::optional<BadLine> line;
    if (seed % 9 == 0) options.server = line.emplace(server, seed).Address();
    if (seasoned) {
      Phone phone(server, beginner ? Phone::Owner::Beginner : Phone::Owner::Seasoned, options);
      if (!beginner) GiveAStart(phone, seed);
      if (beginner && way.empty()) way = {"Signs/Race"};
      if (line) line->SetBad(true);
      while (*step < steps)
        phone.Play([&](Player& player) { Wanderer(player, diary, seed, *step, way).Wander(steps); });
    }
    while (*step < steps) {
      std::mt19937 dice(seed * 100003 + *step);
      options.tutorialStep = way.empty() ? kFirstSteps[dice() % std::size(kFirstSteps)] : std::stoi(way[0]);
      BeANewPlayer(server, line ? &*line : nullptr, options, diary, seed, step, steps);
    }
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
