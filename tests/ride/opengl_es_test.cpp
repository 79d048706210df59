#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>

#include "engine/core/temporary_folder.h"
#include "engine/math/numbers.h"
#include "engine/render/driver.h"
#include "engine/render/pictures/screenshot.h"
#include "tests/render/virtual_display.h"
#include "tests/ride/quick_start.h"

// Phones draw through OpenGL ES. Here Mesa pretends that there is nothing better.
namespace game {
namespace {

bool DriverSpeaksEs() {
  constexpr unsigned kVersion = 0x1F02;
  auto describe = Driver<const char*(unsigned)>("glGetString");
  return describe && std::string_view(describe(kVersion)).starts_with("OpenGL ES");
}

// A process has only one window in its life, so each picture of the race gets a process of its own.
std::optional<Picture> DrawRace(bool throughEs, const std::filesystem::path& file) {
  pid_t child = fork();
  if (child == 0) {
    setenv("force_gl_renderer", "Card", 1);  // without the shortcuts for drawing on the processor
    // Mesa's newer releases draw things of one colour black with this filter, which the game never asks of
    // them without a card.
    setenv("MESA_EXTENSION_OVERRIDE", "-GL_EXT_texture_filter_anisotropic -GL_ARB_texture_filter_anisotropic",
           1);
    if (throughEs) {
      setenv("MESA_GL_VERSION_OVERRIDE", "2.1", 1);
      setenv("MESA_GLSL_VERSION_OVERRIDE", "120", 1);
      setenv("MESA_GLES_VERSION_OVERRIDE", "3.0", 1);
    }
    Engine engine({.content = CONTENT_DIR});
    Random::Seed(3);  // the same weather
    StartRace("TRACK_DESERT_LOW_1", 1);
    Scenes::Persistent("Autopilot").Add<Autopilot>();
    Screenshot::hurrying = true;
    auto isAway = [] { return PlayerSession::Bike() && PlayerSession::Bike()->RaceTime() > 2; };
    while (!isAway() && Time::now < 20) engine.Frame(0.02f);
    Screenshot::hurrying = false;
    engine.Frame(0.02f);
    bool drawn = isAway() && DriverSpeaksEs() == throughEs && Screenshot::Save(file);
    std::fflush(nullptr);
    _exit(drawn ? 0 : 1);
  }
  int status = 0;
  waitpid(child, &status, 0);
  std::optional<std::string> png = ReadFile(file);
  if (status != 0 || !png) return std::nullopt;
  return Picture::Decode({reinterpret_cast<const uint8_t*>(png->data()), png->size()});
}

// How many bytes of the two pictures differ by more than rounding.
size_t Differences(const TemporaryFolder& folder) {
  std::optional<Picture> desktop = DrawRace(false, folder / "desktop.png"),
                         phone = DrawRace(true, folder / "phone.png");
  if (!desktop || !phone || desktop->pixels.size() != phone->pixels.size())
    throw std::runtime_error("a picture is missing");
  constexpr int kRounding = 3;
  size_t different = 0;
  for (size_t i = 0; i < phone->pixels.size(); ++i)
    different += std::abs(int(desktop->pixels[i]) - int(phone->pixels[i])) > kRounding;
  return different;
}

TEST(OpenGlEs, DrawsARaceAsDesktopOpenGlDoes) {
  VirtualDisplay display;
  ASSERT_TRUE(display.IsOpen()) << "Xvfb is missing";
  TemporaryFolder folder;
  // On a busy machine the rider's things may arrive a frame later in one of the two. A fault would always
  // show.
  size_t different = Differences(folder);
  for (int again = 0; again < 2 && different >= 100; ++again) different = Differences(folder);
  EXPECT_LT(different, 100u);
}

}  // namespace
}  // namespace game
