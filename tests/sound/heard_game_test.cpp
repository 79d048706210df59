// Listens to what the game puts out. With RECORDINGS=folder it is also saved there, with a list of what was
// played when.
#include <gtest/gtest.h>

#include <fstream>
#include <map>
#include <numbers>

#include "engine/audio/audio_recorder.h"
#include "engine/audio/audio_source.h"
#include "engine/ui/test_driver.h"
#include "game/audio/audio_system.h"
#include "game/audio/music_player.h"
#include "game/foundation/settings.h"
#include "game/presentation/sound/trackside_spot.h"
#include "game/race/game_session.h"
#include "tests/boot/whole_game.h"
#include "tests/ride/quick_start.h"

namespace game {
namespace {

// Records, and notes when each sound begins.
class Ear : public Component {
 public:
  FIELDS(Ear)
  static constexpr int kOrder = 1000;
  AudioRecorder heard;

  // Compares the sources playing now with those of the frame before. A source that is new, or has
  // changed its clip, counts as a beginning, stamped with the length of the recording so that it
  // can be found in the samples. A clip that starts over without a silent frame between isn't
  // counted again.
  void OnLateFrame() override {
    std::map<const AudioSource*, std::string> now;
    for (const AudioSource* source : Scenes::FindComponents<AudioSource>()) {
      if (!source->IsPlaying()) continue;
      now[source] = source->clip;
      if (playing_[source] != source->clip) beginnings_.emplace_back(heard.Length(), source->clip);
    }
    playing_ = std::move(now);
  }

  // Matches any part of the clip's path, so "music/" finds every song; the times come in ascending
  // order.
  std::vector<float> TimesOf(std::string_view clip) const {
    std::vector<float> times;
    for (const auto& [time, begun] : beginnings_)
      if (begun.find(clip) != std::string::npos) times.push_back(time);
    return times;
  }

  // By how many decibels such a sound usually lifts what a phone plays, against the moments around it.
  float Lift(std::string_view clip) const {
    // Compares the 0.1 seconds shortly after each beginning with the mean of the stretches before
    // and after it. For example, -20 against -26 and -24 gives a lift of 5.
    std::vector<float> lifts;
    for (float time : TimesOf(clip))
      lifts.push_back(OnAPhone(time + 0.02f, time + 0.12f) -
                      std::midpoint(OnAPhone(time - 0.2f, time), OnAPhone(time + 0.2f, time + 0.4f)));
    // Takes the median, so that one sound drowned by another, or one standing alone in a quiet
    // moment, doesn't decide. Without any beginning the result is 0, which fails a test that asks
    // for more than 3.
    std::ranges::sort(lifts);
    return lifts.empty() ? 0 : lifts[lifts.size() / 2];
  }

  // Judges the peak over the whole recording, but the loudness and the holes only from the given
  // time, as it may be silent before. The level has to lie between -23 and -17, and no quarter of
  // a second may fall to -45. A hole leaves the method at once, so nothing is saved then.
  void ExpectAGoodMix(float from, const std::string& name) const {
    EXPECT_LT(heard.Peak(0, heard.Length()), 0) << "the limiter would press everything else down";
    EXPECT_NEAR(heard.Level(from, heard.Length()), -20, 3);
    for (float time = from; time + 0.25f < heard.Length(); time += 0.25f)
      ASSERT_GT(heard.Level(time, time + 0.25f), -45) << "a hole at " << time;
    const char* folder = std::getenv("RECORDINGS");
    if (!folder) return;
    // The folder has to exist already, since opening a file doesn't create it.
    EXPECT_TRUE(heard.SaveWave(std::filesystem::path(folder) / (name + ".wav")));
    std::ofstream list(std::filesystem::path(folder) / (name + ".txt"));
    for (const auto& [time, clip] : beginnings_) list << time << " " << clip << "\n";
  }

 private:
  // The level above 300 hertz, where a phone's speaker begins.
  float OnAPhone(float from, float to) const {
    // The share of the way a simple low-pass moves towards each sample; at 48000 samples a second
    // it would be about 0.039.
    constexpr float kFollow = 2 * std::numbers::pi_v<float> * 300 / AudioRecorder::kRate;
    // The samples of two channels alternate, so a time becomes an even index, and stepping by two
    // stays on the first channel.
    auto at = [](float time) { return 2 * static_cast<size_t>(time * AudioRecorder::kRate); };
    // The tiny start value keeps the logarithm finite in silence.
    float bass[2] = {}, power = 1e-9f;
    for (size_t i = at(from); i < std::min(at(to), heard.Samples().size()); i += 2) {
      float sample = heard.Samples()[i];
      // Each pass moves one low-pass towards the sample and subtracts it, which leaves what is
      // above. Two in a row cut the bass more steeply than one.
      for (float& low : bass) sample -= low += kFollow * (sample - low);
      power += sample * sample;
    }
    // Divides by seconds rather than by samples. That shifts every level by the same amount, which
    // cancels out in Lift, and windows of 0.1 and 0.2 seconds remain comparable.
    return 10 * std::log10(power / (to - from));
  }

  // Emptied of stopped sources every frame; the pointers serve as keys and are not followed later,
  // when a source may be gone.
  std::map<const AudioSource*, std::string> playing_;
  std::vector<std::pair<float, std::string>> beginnings_;
};

bool Finished() { return GameSession::SessionState() == GameSession::State::RaceFinished; }

TEST(HeardGame, OneSongCarriesFromTheMenuThroughARaceAndBack) {
  WholeGame game;
  Ear& ear = Scenes::Persistent("Ear").Add<Ear>();
  TestDriver player(game.engine);
  ASSERT_TRUE(game.RunUntil([] { return WholeGame::MenuStands() && MusicPlayer::IsPlaying(); }));
  player.Step(240);
  // Opening and closing the page three times accounts for the six sounds of pages or popups
  // expected below.
  for (int i = 0; i < 3; ++i) {
    player.Press("Settings");
    player.Step(60);
    player.Back();
    player.Step(60);
  }
  player.Press("Race");
  ASSERT_TRUE(game.GetsToTheStart());
  player.Step(180);
  Scenes::Persistent("Autopilot").Add<Autopilot>();
  ASSERT_TRUE(player.StepUntil(Finished, 150));
  Scenes::Persistent("Autopilot").Destroy();
  // The recording serves as the clock: its length now and at the change of snapshot gives the 1.5
  // seconds between.
  float finish = ear.heard.Length();
  ASSERT_TRUE(player.StepUntil([] { return AudioSystem::CurrentMixerSnapshot() == "FinishLine"; }));
  EXPECT_NEAR(ear.heard.Length() - finish, 1.5f, 0.1f);
  ASSERT_TRUE(game.RunUntil([] { return TestDriver::Exists("Results"); }));
  player.Step(300);
  player.Back();
  ASSERT_TRUE(game.RunUntil(WholeGame::MenuStands));
  player.Step(240);

  // A single beginning means that no change of scene restarted the song or replaced it. It also
  // guards the access to the first time further down.
  ASSERT_EQ(ear.TimesOf("music/").size(), 1u);
  EXPECT_EQ(ear.TimesOf("ui/results_").size(), 1u);
  EXPECT_GE(ear.TimesOf("ui/page_change").size() + ear.TimesOf("ui/popup_").size(), 6u);
  EXPECT_GT(ear.Lift("ui/menu_click"), 3);
  ear.ExpectAGoodMix(ear.TimesOf("music/")[0] + 0.2f, "menu-race-menu");
  EXPECT_EQ(game.Errors(), 0);
}

// The engine is the folder of its clips and has to fit the class, by which the bike is chosen.
struct Race {
  std::string level, engine;
  BikeData::EngineClass engineClass;
};
// Lets GoogleTest name a failing race by its level; it is found because it stands in the namespace
// of Race.
void PrintTo(const Race& race, std::ostream* out) { *out << race.level; }
class HeardRace : public testing::TestWithParam<Race> {};

TEST_P(HeardRace, HasEngineTyresAndLandscapeAndItsEventsStandOut) {
  const Race& race = GetParam();
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Ear& ear = Scenes::Persistent("Ear").Add<Ear>();
  Settings::SetDefaults();
  ASSERT_TRUE(StartRace(race.level, 1));
  const auto& bikes = DataContext::Current().tables->bikes->bikes;
  // Takes the first bike of the wanted class, without a check, so the table needs one for every
  // class listed at the end.
  DataContext::Current().player->recentBike =
      std::ranges::find(bikes, race.engineClass, &BikeData::Engine)->id;
  // The race starts directly here, not by way of the menu, so the sound objects are made by hand
  // and kept when scenes change.
  for (const char* name : {"audio/root", "ui/sounds"}) Scenes::Keep(Object::Instantiate(name));
  Scenes::Persistent("Autopilot").Add<Autopilot>();
  TestDriver player(engine);
  ASSERT_TRUE(player.StepUntil(MusicPlayer::Initialized));
  MusicPlayer::Play();
  ASSERT_TRUE(player.StepUntil(Finished, 150));

  // Starts far out of reach, so that a track without a spot in its last hundredth fails as well.
  float nearest = 1e9f;
  for (TracksideSpot* spot : Scenes::FindComponents<TracksideSpot>())
    if (spot->along >= 0.99f)
      nearest = std::min(nearest, (spot->object().Position() - AudioListener::position).Length());
  EXPECT_LT(nearest, 25) << "the crowd stands at the finish";
  player.Step(170);

  for (std::string clip : {race.engine + "/on_high", race.engine + "/ignition"})
    EXPECT_FALSE(ear.TimesOf(clip).empty()) << clip;
  for (const char* clip : {"/roll", "/scrub", "beds/", "loops/", "calls/"})
    EXPECT_FALSE(ear.TimesOf(clip).empty()) << clip;
  EXPECT_GT(ear.Lift("impacts/landing_"), 3);
  // An electric engine has no sound for changing gear; its lift would be 0 and fail.
  if (race.engineClass != BikeData::EngineClass::Electric) {
    EXPECT_GT(ear.Lift("gear_up"), 3);
  }
  ear.ExpectAGoodMix(0.5f, race.level);
}

using enum BikeData::EngineClass;
// Pairs four landscapes with four different engines, so each is heard once without riding all
// sixteen combinations.
INSTANTIATE_TEST_SUITE_P(Landscapes, HeardRace,
                         testing::Values(Race{"TRACK_DESERT_MED_2", "four_stroke_large", FourStrokeLarge},
                                         Race{"TRACK_FOREST_LOW_3", "two_stroke_small", TwoStrokeSmall},
                                         Race{"TRACK_SWAMP_MED_1", "electric", Electric},
                                         Race{"TRACK_CITY_MED_3", "two_stroke_large", TwoStrokeLarge}));

}  // namespace
}  // namespace game
