#include <cstdio>
#include <filesystem>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/render/screenshot.h"
#include "engine/ui/canvas.h"
#include "engine/ui/font.h"
#include "engine/ui/text.h"
#include "game/data/ghosts.h"
#include "game/data/race_event.h"
#include "game/foundation/back_key.h"
#include "game/foundation/localization_database.h"
#include "game/foundation/localization_helper.h"
#include "game/race/results/session_score.h"
#include "game/ui/page_manager.h"
#include "game/widgets/counters/currency_view.h"
#include "tests/pages/connected_screens.h"

using namespace engine;
using namespace game;

namespace {

void Run(float seconds) {
  for (int i = 0; i < int(seconds * 30); ++i) Engine::Get().Frame(1.0f / 30);
}

}  // namespace

int main(int count, char** arguments) {
  EngineOptions options{.width = 540, .height = 960};
  std::filesystem::path folder = count > 1 ? arguments[1] : ".";
  if (count > 2) std::sscanf(arguments[2], "%dx%d", &options.width, &options.height);
  std::string language = count > 3 ? arguments[3] : "en";
  Engine engine(options);
  LocalizationDatabase texts;
  texts.SetLanguange(Language::Deserialize(language));
  LocalizationHelper::database = &texts;
  Text::localize = [](const std::string& key) { return LocalizationHelper::Find(key); };
  Fonts::SetLanguage(language);

  std::string end = "-" + std::to_string(options.width) + "-" + language + ".png";
  auto save = [&](const char* name) { Screenshot::Save(folder / (name + end)); };
  Object::Make("BackKey").Add<AndroidBackListener>();
  Object::Make("Manager").Add<PageManager>();
  ConnectedScreens screens;
  Object::Instantiate("ui/overlays");
  Run(0.1f);

  Scenes::Load("Showcase", LoadMode::Additive);
  Run(0.5f);

  RaceEvent::CreateNewRaceEvent("", GameMode::PvpLadder, 3, false, "");
  RaceEvent::Current()->RaceRewardsPvp.emplace().placement.resize(4);
  RewardPlacement& reward = RaceEvent::Current()->RaceRewardsPvp->placement[0];
  reward.reputationGain.baseGain = 24;
  reward.currencyGain.push_back({"SOFT_CURRENCY", {.baseGain = 180}});
  SessionScore::CreateResultScores(49.318f, false);
  for (const char* name : {"Dusty Pat", "Mikkel", "Ana-Sofía de la Montaña"}) {
    auto opponent = std::make_shared<OpponentData>();
    opponent->playerName = name;
    SessionScore::AddScore({49 + 2 * float(SessionScore::Scores().size()), opponent});
  }
  Object& results = Object::Instantiate("race/results");
  Run(1.2f);
  save("results");
  results.DestroyNow();

  Object& gains = Object::Make("Gains");
  gains.Add<engine::Canvas>().sortingOrder = 60;
  Object& counter = Object::Instantiate("ui/counter", &gains);
  UiRect::Of(counter).position = {150, 380};
  Object::Instantiate("ui/flying-icons", &gains);
  Run(0.1f);
  counter.Find<CurrencyView>()->UpdateValue(250);
  counter.Find<CurrencyView>()->UpdateValue(430);
  Run(0.6f);
  save("gains1");
  Run(0.7f);
  save("gains2");
  gains.DestroyNow();
  return 0;
}
