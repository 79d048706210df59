/*
 * Shows the next race and leads into it or to other pages. On start, Refresh writes the player's
 * name and the current track, after BeginGently may have moved the rotation on to an easy one. A
 * press on the race button goes through the fuel prompt to StartRace, which creates the race event
 * for the current level and then loads its scene.
 */
#include "game/menus/main/main_menu.h"

#include "engine/render/texture.h"
#include "game/audio/audio_system.h"
#include "game/audio/music_player.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_manager.h"
#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/foundation/flags.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/scene_loader.h"
#include "game/garage/shop/fuel_prompt_controller.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(MainMenu);

namespace {
constexpr int kOpponents = 3;

// The rotation is random, but nobody's first races should be the hardest.
void BeginGently(const PlayerData& player) {
  // With 0 or 1 races finished the rotation is moved on; with 2 it is left alone. The number of
  // attempts is bounded, so the loop ends even when no easy track turns up.
  constexpr int firstRaces = 2, attempts = 20;
  if (player.statistics.gameplay.racesFinished >= firstRaces) return;
  for (int i = 0; i < attempts; ++i) {
    const LevelData* level = LevelData::CurrentLevel();
    if (!level || level->LevelDifficulty() == LevelData::Difficulty::Easy) return;
    LevelData::AdvanceRandomLevelsList();
  }
}

// Texts that aren't set in the scene are skipped.
void Write(const Ref<Text>& text, std::string words) {
  if (text) text->text = std::move(words);
}
}  // namespace

void MainMenu::OnStarted() {
  Refresh();
  if (Flags::IsFlagEnabled(Flags::ForceLeanplumUpdateOnMenuEnter)) AnalyticsService::ForceContentUpdate();
  AnalyticsService::SKAdNetworkAnalytics();
  task_PlayMusic();
}

Routine MainMenu::task_PlayMusic() {
  co_await Until(MusicPlayer::Initialized);
  AudioSystem::TransitionToMixerSnapshot("Diorama", 0.3f);
  // Music that plays already goes on instead of starting anew; the mixer snapshot is set in either
  // case.
  if (MusicPlayer::IsPlaying()) co_return;
  co_await Seconds(1);
  MusicPlayer::Play();
}

void MainMenu::Refresh() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  if (playerName) playerName->SetText(player->playerName);
  // Has to come before the level is read, or the menu would show a track that has just been passed
  // over.
  BeginGently(*player);
  if (const LevelData* level = LevelData::CurrentLevel()) {
    Write(trackName, level->LocalizedName());
    Write(trackInfo, LocalizationHelper::Find("TRACK_DIFFICULTY_" + level->difficulty));
    if (trackPicture)
      trackPicture->Show(Texture::Load(DataManager::TrackImageDatabase().FindSprite(level->id)));
  }
}

void MainMenu::Open(const char* pageId) {
  Page* page = PagesStack::Find(pageId);
  // A page that is in the stack already isn't shown a second time.
  if (page && !PagesStack::IsInStack(page)) page->Show();
}

void MainMenu::OnClick_Race() {
  // The prompt may answer when the menu is gone, so the callback holds a reference that it can
  // test.
  FuelPromptController::ShowMainMenuRaceButtonPrompt([menu = Ref<MainMenu>(this)] {
    if (menu) menu->StartRace();
  });
}

void MainMenu::StartRace() {
  const LevelData* level = LevelData::CurrentLevel();
  if (starting_ || !level) return;
  // Stays set from here on, so a second press while the scene loads doesn't create a second race
  // event.
  starting_ = true;
  AnalyticsService::SendCachedBrandImpressions();
  RaceEvent::CreateNewRaceEvent(level->id, GameMode::PvpLadder, kOpponents, true, "");
  SceneLoader::LoadGameplay(level->scene);
}

}  // namespace game
