#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/audio/audio_device.h"
#include "game/audio/music_player.h"
#include "game/foundation/settings.h"
#include "game/presentation/sound/bike_audio.h"
#include "tests/ride/quick_start.h"

// What sound costs the main thread, with a device that mixes in real time on its own thread and throws the
// result away. The column "Time" is processor time spent on sound alone.
namespace game {
namespace {

constexpr float kFrame = 1.0f / 60;

double ProcessorSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

// Stand before and behind the device among the engine's systems.
double deviceSeconds = 0;
struct StartWatch : System {
  void OnFrameEnd() override { deviceSeconds -= ProcessorSeconds(); }
};
struct StopWatch : System {
  void OnFrameEnd() override { deviceSeconds += ProcessorSeconds(); }
};
SYSTEM(49, StartWatch);
SYSTEM(51, StopWatch);

struct HeardRace {
  Engine engine{{.headless = true, .content = CONTENT_DIR}};

  HeardRace() {
    setenv("ALSOFT_DRIVERS", "null", 1);
    AudioDevice::Get().OpenSpeakers();
    Settings::SetDefaults();
    StartRace("TRACK_DESERT_MED_2", 1);
    for (const char* name : {"audio/root", "ui/sounds"}) Scenes::Keep(Object::Instantiate(name));
    Scenes::Persistent("Autopilot").Add<Autopilot>();
    while (!PlayerSession::Bike() || PlayerSession::Bike()->RaceTime() < 1) engine.Frame(kFrame);
    MusicPlayer::Play();
  }
  // The seconds that the device took in it.
  double Frame() {
    deviceSeconds = 0;
    engine.Frame(kFrame);
    std::this_thread::sleep_for(std::chrono::duration<float>(kFrame));
    return deviceSeconds;
  }
};

// The device's share, and a step of engine and tyres, which are taken out of the frame to be timed.
void SoundOfARaceFrame(benchmark::State& state) {
  HeardRace race;
  std::vector<Component*> parts{Scenes::FindComponent<EngineSound>()};
  for (SurfaceSounds* tyres : Scenes::FindComponents<SurfaceSounds>()) parts.push_back(tyres);
  for (Component* part : parts) part->SetEnabled(false);
  double longest = 0;
  for (auto _ : state) {
    double before = ProcessorSeconds();
    for (Component* part : parts) part->OnPhysicsStep();
    double seconds = ProcessorSeconds() - before;
    seconds += race.Frame();
    state.SetIterationTime(seconds);
    longest = std::max(longest, seconds);
  }
  state.counters["longest_us"] = longest * 1e6;
}
BENCHMARK(SoundOfARaceFrame)->Iterations(900)->UseManualTime()->Unit(benchmark::kMicrosecond);

// The call, and all of the device's work in the three frames after it.
void StartOfASong(benchmark::State& state) {
  HeardRace race;
  for (auto _ : state) {
    MusicPlayer::Stop();
    double before = ProcessorSeconds();
    MusicPlayer::Play();
    double seconds = ProcessorSeconds() - before;
    for (int frame = 0; frame < 3; ++frame) seconds += race.Frame();
    state.SetIterationTime(seconds);
  }
}
BENCHMARK(StartOfASong)->Iterations(20)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game
