/*
 * Lists the tracks of the level table and starts a race on the one clicked. The list is built once
 * loading is done, one ProtoSceneItem for each level, and a click leads back to
 * ProtoSceneLoader::Load.
 */
#include "game/devtools/scenes/proto_scene_loader.h"

#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "game/data/data_context.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/tables.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/scenes/scene_loader.h"

namespace game {

COMPONENT(ProtoSceneLoader);
COMPONENT(ProtoSceneItem);

void ProtoSceneLoader::OnStarted() {
  if (Scenes::Active().name() == "SceneSelector") task_Initialize();
}

Routine ProtoSceneLoader::task_Initialize() {
  co_await Until(BootState::AllLoaded);
  // The rows are made before the loading screen goes, so the list is not seen empty.
  PopulateScenes();
  AndroidBackListener::AddListener(this);
  Upstairs<UiCalls>().HideLoadingScreen();
}

void ProtoSceneLoader::PopulateScenes() {
  for (const LevelData& level : *DataContext::Current().tables->levels) {
    AddRow<ProtoSceneItem>(prototype->object(), *container, level.id).Initialize(level);
  }
}

void ProtoSceneLoader::Load(const LevelData& level) {
  constexpr int kOpponents = 3;
  // The race event is set up before the scene that will run it is requested.
  RaceEvent::CreateNewRaceEvent(level.id, GameMode::PvpLadder, kOpponents, true, "");
  SceneLoader::LoadGameplay(level.scene);
}

void ProtoSceneLoader::OnClickQuitToMenu() {
  // Presses during a scene change are ignored, so no second one starts.
  if (SceneLoader::SceneLoading()) return;
  Upstairs<UiCalls>().ShowLoadingScreen(LoadingSource::Debug, false);
  SceneManagementWrapper::ChangeScene("MainMenu");
}

void ProtoSceneItem::Initialize(const LevelData& level) {
  levelId_ = level.id;
  levelIdText->text = level.id;
  levelNameText->text = level.LocalizedName();
  trackImageWidget->SetContent(&level);
}

void ProtoSceneItem::OnClick() {
  // Looked up again by id at the click; an unknown id does nothing.
  if (const LevelData* level = LevelData::FindLevel(levelId_)) ProtoSceneLoader::Load(*level);
}

}  // namespace game
