// Scenes that load over frames. These tests have a window: without one the engine waits for the disk.
#include <gtest/gtest.h>

#include <atomic>
#include <semaphore>
#include <thread>

#include "engine/core/engine.h"
#include "engine/core/read_ahead.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/temporary_folder.h"
#include "tests/render/virtual_display.h"

using namespace engine;

namespace {

// Starts with no permits, so a read waits until a test lets it through.
std::counting_semaphore<> disk{0};  // each release lets one file through
// Atomic, because files are read on other threads than the one that runs the test.
std::atomic<int> filesRead = 0;

// Counts after the wait, so filesRead tells how many files got through, not how many were asked
// for.
std::shared_ptr<std::string> ReadSlowly(const std::string& path) {
  disk.acquire();
  ++filesRead;
  return std::make_shared<std::string>("text of " + path);
}

class Poster : public Component {
 public:
  FIELDS(Poster, file)
  std::string file, text;
  // Asks with the same function and path as the read begun ahead, and so gets that result instead
  // of reading again.
  void OnCreated() override { text = *ReadAhead::Take(ReadSlowly, file); }
};
COMPONENT(Poster);
// Registered before the tests run. When a scene with a Poster is loaded, the value of its field is
// enough to begin the read, before the component exists.
[[maybe_unused]] const bool readsAhead = ReadAhead::ForField(
    "Poster", "file", [](std::string_view file) { return ReadAhead::Begin(ReadSlowly, std::string(file)); });

// The engine is declared last and so destroyed first, while its folder and its display still
// exist.
class SlowLoad : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(display.IsOpen()) << "Xvfb is missing";
    // The temporary folder is the engine's whole content, so the real shaders have to be put there
    // before it starts.
    std::filesystem::copy(CONTENT_DIR "/shaders", content / "shaders");
    WriteFileSafely(content / "board.xml",
                    "<template><object name='Board'><Poster file='b'/></object></template>");
    // Street needs two files, 'a' directly and 'b' through the template, so it takes two releases
    // to finish.
    WriteFileSafely(content / "scenes/Street.xml",
                    "<scene><object><Poster file='a'/></object><use template='board'/></scene>");
    WriteFileSafely(content / "scenes/Home.xml", "<scene><object name='Door'/></scene>");
    engine.emplace(EngineOptions{.width = 64, .height = 64, .content = content.path()});
  }
  // Lets reads that still wait come to an end, for instance after a failed check, before the
  // engine is destroyed.
  void TearDown() override { disk.release(2); }

  VirtualDisplay display;
  TemporaryFolder content;
  std::optional<Engine> engine;
};

TEST_F(SlowLoad, TheOldSceneGoesOnUntilAllFilesOfTheNewOneAreRead) {
  Scenes::Load("Home");
  engine->Frame(0.02f);
  std::shared_ptr<SceneLoad> load = Scenes::LoadAsync("Street");
  disk.release();
  while (load->progress == 0) engine->Frame(0.02f);
  // One file is through and the other is held back. More frames must change nothing: the old scene
  // stays and the load isn't done.
  for (int i = 0; i < 5; ++i) engine->Frame(0.02f);
  EXPECT_FALSE(load->done);
  EXPECT_LT(load->progress, 0.5f);
  EXPECT_NE(Scenes::FindObject("Door"), nullptr);

  disk.release();
  while (!load->done) engine->Frame(0.02f);
  EXPECT_EQ(Scenes::FindObject("Door"), nullptr);
  EXPECT_EQ(Scenes::FindObject("Board")->Find<Poster>()->text, "text of b");
  EXPECT_EQ(filesRead, 2);
}

TEST_F(SlowLoad, ALoadThatCannotWaitStillComesLast) {
  std::shared_ptr<SceneLoad> load = Scenes::LoadAsync("Street");
  engine->Frame(0.02f);
  Scenes::Load("Home");
  // The next frame has to finish Street before Home and waits for the disk in the meantime, so the
  // permits must come from another thread. Without it the test would hang.
  std::jthread later([] {
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    disk.release(2);
  });
  engine->Frame(0.02f);
  EXPECT_TRUE(load->done);
  EXPECT_EQ(Scenes::Active().name(), "Home");
}

TEST_F(SlowLoad, ANewSceneForgetsWhatTheLastOneNeverTook) {
  disk.release(3);
  const int before = filesRead;
  for (const char* file : {"old", "both"}) ReadAhead::Begin(ReadSlowly, std::string(file));
  // What is begun again inside the call is kept, the rest is dropped. So "both" costs no second
  // read, while "old" has to be read anew when it is taken.
  ReadAhead::BeginAnew([] { ReadAhead::Begin(ReadSlowly, std::string("both")); });
  ReadAhead::Take(ReadSlowly, "both");
  EXPECT_EQ(filesRead, before + 2);
  ReadAhead::Take(ReadSlowly, "old");
  EXPECT_EQ(filesRead, before + 3);
}

}  // namespace
