#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/render/camera.h"
#include "engine/render/pictures/picture.h"
#include "engine/ui/text.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/shipped/localization_database.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/device/back_key.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/text/localization_helper.h"
#include "game/race/autopilot/simulated_rider.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/player_session.h"
#include "game/race/start/start_minigame.h"
#include "tests/english_texts.h"
#include "tests/pages/connected_screens.h"
#include "tests/riding_finger.h"

// Races without menus and server, for tools.
namespace game {

// A simulated rider's finger on the screen.
class Autopilot : public Component {
 public:
  FIELDS(Autopilot)
  const SimulatedRider::Habits* habits = &SimulatedRider::kGood;
  float crashTime = 1e9f;  // seconds of the race

  void OnPhysicsStep() override {
    Bike* bike = PlayerSession::Bike();
    if (!bike) return;
    if (bike != bike_) rider_.emplace(*(bike_ = bike), *habits);
    bool hold = bike->BikeState() == Bike::State::Running ? rider_->Think()
                : StartMinigameController::Running()      ? StartMinigameController::Result() < 1
                                                          : MayStart();
    if (bike->RaceTime() > crashTime) {
      crashTime = 1e9f;
      bike->Kill(false);
    }
    finger_.Hold(hold);
  }

 private:
  // Only a new touch starts a race, so the finger waits for riders who are slow to load.
  static bool MayStart() {
    return Time::now > 4 && GameSession::SessionState() == GameSession::State::WaitToStart;
  }

  Ref<Bike> bike_;
  std::optional<SimulatedRider> rider_;
  RidingFinger finger_{7};
};

// Some of the recorded opponents, without a server.
class Opponents : public Component {
 public:
  FIELDS(Opponents)
  static inline size_t count = 3;

  void OnFrame() override {
    const RaceEvent* race = RaceEvent::Current();
    if (done_ || !Scenes::FindComponent<GhostsManager>()) return;
    done_ = true;
    auto opponents = std::make_shared<std::vector<OpponentData>>();
    std::vector<std::string> files = Resources::List("generated/ghosts/" + race->Level->id, ".ghost");
    for (size_t i = 0; i < count && i < files.size(); ++i) {
      OpponentData opponent;
      opponent.url = opponent.playerName = files[i];
      opponent.replayData = *Resources::ReadBytes(files[i]);
      opponent.characterCustomization = DataContext::Current().player->characterCustomization;
      opponents->push_back(std::move(opponent));
    }
    GhostsManager::OnGhostDataDownloaded(opponents);
  }

 private:
  bool done_ = false;
};

// Loads a level with a bike of a tier for a player made up here. False when there is no such level.
inline bool StartRace(const std::string& level, int tier) {
  ReadShippedTables();
  static std::optional<EnglishTexts> texts;
  texts.emplace();  // a game that has ended meanwhile took its own along
  struct Words : GameCalls {
    std::string FindText(std::string_view key) override { return LocalizationHelper::Find(key); }
  };
  static Words words;
  DataContext::Current().calls = &words;
  static ConnectedScreens screens;
  static PlayerData player;
  const BikeData* bike = BikeData::FindByTier(tier);
  player.playerName = "Test";
  player.ftueProgress.ftueStepCompleted = FTUEProgress::Done;
  player.recentBike = bike ? bike->id : "";
  player.fuel.capacity = player.fuel.value = 10;
  DataContext::Current().player = &player;
  CharacterCustomizationData& look = player.characterCustomization;
  look.selectedGender = "male";
  using Group = ClothingData::ClothingGroup;
  for (Group group : {Group::Outfit, Group::Helmet, Group::Goggles})
    for (const ClothingData* item : ClothingData::FindSet(group, ClothingData::Gender::Male)) {
      look.male.clothing.push_back(item->id);
      break;
    }
  for (Flags::Flag flag :
       {Flags::Cornering, Flags::Scrubs, Flags::Tricks, Flags::BigAir, Flags::LandingBoost})
    Flags::SetTemporaryFlag(flag, true);
  RaceEvent::CreateNewRaceEvent(level, GameMode::PvpLadder, 3, false, "");
  LevelData::InitializeRandomLevels();
  if (!RaceEvent::Current()->Level) return false;
  BootState::allLoaded = true;
  Scenes::Load(RaceEvent::Current()->Level->scene);
  Scenes::Persistent("Opponents").Add<Opponents>();
  Scenes::Persistent("SceneLoader").Add<SceneLoader>();
  Scenes::Persistent("BackKey").Add<AndroidBackListener>();
  return true;
}

// What a camera drew. Dust and glass leave their alpha in it, which viewers would show as white.
inline void SaveView(const RenderTexture& view, const std::string& file) {
  Picture picture = view.Read();
  for (size_t alpha = 3; alpha < picture.pixels.size(); alpha += 4) picture.pixels[alpha] = 255;
  picture.SavePng(file);
}

}  // namespace game
