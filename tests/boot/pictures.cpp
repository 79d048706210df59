/*
 * Walks through the game and saves a picture of each stop, for one window size and one language.
 * It starts an engine and a local server, points the client at that server, and only then loads
 * the first scene. TestDriver presses the buttons, and save lets the screen settle before it
 * writes a file. The covers and the error at the end are called up directly, without a touch that
 * leads to them.
 */
#include <cstdio>
#include <filesystem>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/render/screenshot.h"
#include "engine/ui/test_driver.h"
#include "game/backend/network_client.h"
#include "game/boot/local_server.h"
#include "game/data/fuel.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/scene_loader.h"
#include "game/foundation/settings.h"
#include "game/ui/fullscreen_busy_indicator.h"
#include "game/ui/loading_screen.h"

using namespace engine;
using namespace game;

// Takes a folder, a size and a language, all optional: "out 1080x1920 de" writes files such as
// out/menu-1080-de.png. Returns 1 if the menu doesn't appear in time.
int main(int count, char** arguments) {
  EngineOptions options{.width = 540, .height = 960};
  std::filesystem::path folder = count > 1 ? arguments[1] : ".";
  // Text that doesn't fit the pattern leaves the defaults of 540 by 960 as they are.
  if (count > 2) std::sscanf(arguments[2], "%dx%d", &options.width, &options.height);
  std::string language = count > 3 ? arguments[3] : "en";
  Engine engine(options);
  LocalServer server(LocalServer::ProgramBesideGame(), engine.options().data / "server", options.content);
  NetworkClient::SERVER_ADDRESS = server.Address();
  Settings::SetLanguage(Language::Deserialize(language));

  TestDriver player(engine);
  std::string end = "-" + std::to_string(options.width) + "-" + language + ".png";
  auto save = [&](const std::string& name) {
    // Eight frames of 0.1 make 0.8 seconds of game time.
    for (int i = 0; i < 8; ++i) engine.Frame(0.1f);  // until nothing moves any more
    Screenshot::Save(folder / (name + end));
  };

  Scenes::Load(0);
  // In the first frames there may be no loading screen yet, so its instance is checked before use.
  auto booting = [] { return LoadingScreen::Instance() && LoadingScreen::Instance()->Visible(); };
  player.StepUntil(booting);
  // Saved without the helper, whose extra frames would let the boot move on.
  Screenshot::Save(folder / ("splash" + end));
  auto menuStands = [] {
    return SceneLoader::IsMainMenuLoaded() && !LoadingScreen::Instance()->BlockInput();
  };
  if (!player.StepUntil(menuStands, 60)) return 1;
  save("menu");

  player.Back();
  save("message");
  player.Back();
  std::pair<const char*, const char*> pages[] = {
      {"reputation", "Safe/Reputation"}, {"workshop", "Next/Garage"}, {"gear", "Next/Rider"}};
  for (auto [name, button] : pages) {
    // The buttons belong to the menu, so each page is closed again before the next one is opened.
    player.Press(button);
    save(name);
    player.Back();
  }
  player.Press("Bar/Settings");
  save("settings");
  player.Press("Scroll/Help");
  save("help");
  player.Back();
  player.Press("Scroll/Language");
  save("languages");
  player.Back();
  player.Back();

  while (Fuel::ConsumeFuel()) continue;
  // The tank has just been emptied, so this opens the prompt for fuel instead of a race.
  player.Press("Next/Race");
  save("fuel");
  player.Back();

  LoadingScreen::Instance()->Show(LoadingSource::LoadTrack, false);
  save("loading");
  LoadingScreen::Instance()->Hide();
  FullscreenBusyIndicator::Enabled(true);
  save("busy");
  FullscreenBusyIndicator::Enabled(false);
  // Comes last, as nothing here takes the popup away again.
  NetworkClient::Instance()->ErrorHandler()->HandleNetworkError(
      10000, LocalizationHelper::Find("NETWORK_ERROR_NO_INTERNET"), RequestEntry());
  save("error");
  return 0;
}
