#include "game/menus/main/main_menu.h"

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/render/texture.h"
#include "engine/ui/ui.h"
#include "game/audio/audio_system.h"
#include "game/audio/music_player.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/data_manager.h"
#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/foundation/flags.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/scene_loader.h"
#include "game/foundation/ui_observables.h"
#include "game/garage/shop/fuel_prompt_controller.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/rider/rider_animation_events.h"
#include "game/presentation/rider/rider_animations.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/ui/message_box.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(MainMenu);

namespace {
constexpr int kOpponents = 3;
constexpr float kIdleTurn = 9;  // degrees a second

// The rotation is random, but nobody's first races should be the hardest.
void BeginGently(const PlayerData& player) {
  constexpr int firstRaces = 2, attempts = 20;
  if (player.statistics.gameplay.racesFinished >= firstRaces) return;
  for (int i = 0; i < attempts; ++i) {
    const LevelData* level = LevelData::CurrentLevel();
    if (!level || level->LevelDifficulty() == LevelData::Difficulty::Easy) return;
    LevelData::AdvanceRandomLevelsList();
  }
}

void Write(const Ref<Text>& text, std::string words) {
  if (text) text->text = std::move(words);
}
}  // namespace

void MainMenu::OnCreated() {
  AndroidBackListener::AddListener(this);
  instance_ = this;
}

// The tabs that have a page already.
void MainMenu::RedirectTab(const MenuRedirect::RedirectData& redirect) {
  if (redirect.id == "GARAGE") Open("OVERLAY_BIKE_UPGRADE");
  if (redirect.id == "GEAR") Open("GEAR");
}

void MainMenu::ShowRider() {
  if (instance_) instance_->task_ShowRider();
}

MainMenu::~MainMenu() { AndroidBackListener::RemoveListener(this); }

bool MainMenu::CameraSceneVisible() const { return menuCamera && menuCamera->enabled(); }

void MainMenu::ShowCameraScene() {
  if (menuCamera) menuCamera->SetEnabled(true);
}

void MainMenu::HideCameraScene() {
  if (menuCamera) menuCamera->SetEnabled(false);
}

void MainMenu::OnStarted() {
  turn_ = kIdleTurn;
  Refresh();
  if (Flags::IsFlagEnabled(Flags::ForceLeanplumUpdateOnMenuEnter)) AnalyticsService::ForceContentUpdate();
  AnalyticsService::SKAdNetworkAnalytics();
  task_ShowRider();
  task_PlayMusic();
}

Routine MainMenu::task_PlayMusic() {
  co_await Until(MusicPlayer::Initialized);
  AudioSystem::TransitionToMixerSnapshot("Diorama", 0.3f);
  if (MusicPlayer::IsPlaying()) co_return;
  co_await Seconds(1);
  MusicPlayer::Play();
}

void MainMenu::Refresh() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  if (playerName) playerName->SetText(player->playerName);
  BeginGently(*player);
  if (const LevelData* level = LevelData::CurrentLevel()) {
    Write(trackName, level->LocalizedName());
    Write(trackInfo, LocalizationHelper::Find("TRACK_DIFFICULTY_" + level->difficulty));
    if (trackPicture)
      trackPicture->Show(Texture::Load(DataManager::TrackImageDatabase().FindSprite(level->id)));
  }
}

Routine MainMenu::task_ShowRider() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (avatar && player) {
    avatar->SetVisible(false);
    avatar->AssignAvatarAssembly(AvatarSubsetType::Bike, player->BikeAssembly(), -1);
    avatar->gender = player->SelectedGender();
    avatar->AssignRiderAvatarAssembly(avatar->GetRiderSubsetType(), &player->RiderAssembly(),
                                      player->SkinTone());
    avatar->StreamAll();
    AnalyticsService::CheckClothingBrandImpressions(player->characterCustomization);
    if (const BikeData* bike = player->RecentBike()) AnalyticsService::CheckBikeBrandImpression(bike->id);
    auto complete = [set = avatar] { return !set || !set->IsStreaming(); };
    co_await Until(complete, 5);
    if (avatar) {
      if (auto* rider = avatar->object().Find<RiderAnimations>()) rider->Initialize(avatar->gender, true);
      if (auto* rider = avatar->object().FindInChildren<RiderAnimationEvents>()) rider->FadeInAimIK(1);
      avatar->SetVisible(true);
    }
  }
  riderShown_ = true;
}

void MainMenu::OnBackKeyPressed() {
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  if (!box) return;
  auto say = [](const char* key) { return LocalizationHelper::Find(key); };
  box->SetContent(say("APPLICATION_QUIT_TITLE"), say("APPLICATION_QUIT_DESCRIPTION"), say("BUTTON_YES"),
                  say("BUTTON_NO"), MessageBoxPopup::Buttons::OkCancel, [] { Engine::Get().Quit(); });
  box->Show();
}

// A finger on the free part of the screen turns rider and bike.
void MainMenu::OnFrame() {
  if (!turntable) return;
  float wanted = kIdleTurn;
  for (const Touch& touch : Input::Touches()) {
    if (touch.id == Touch::kSpaceBar || Ui::IsOverUi(touch.position)) continue;
    wanted = -touch.movement.x / Screen::Size().x * 220 / std::max(Time::unscaledDelta, 0.001f);
    turn_ = wanted;
  }
  turn_ = LerpUnclamped(turn_, wanted, std::min(Time::unscaledDelta * 2.5f, 1.0f));
  turntable->Rotate({0, turn_ * Time::unscaledDelta, 0});
}

void MainMenu::Open(const char* pageId) {
  Page* page = PagesStack::Find(pageId);
  if (page && !PagesStack::IsInStack(page)) page->Show();
}

// A new league calls the player to the track until he has been there.
void MainMenu::OnClick_OpenRepTrack() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (player && player->HasAlert(DataConstants::ALERT_TYPE_RANKUP)) {
    std::vector<Alert> rankUps = player->alerts;
    std::erase_if(rankUps,
                  [](const Alert& alert) { return alert.category != DataConstants::ALERT_TYPE_RANKUP; });
    PlayerDataService::SendClearAlerts(rankUps);
    UIObservables::Refresh();
  }
  Open("REPTRACK");
}

void MainMenu::OnClick_Race() {
  FuelPromptController::ShowMainMenuRaceButtonPrompt([menu = Ref<MainMenu>(this)] {
    if (menu) menu->StartRace();
  });
}

void MainMenu::StartRace() {
  const LevelData* level = LevelData::CurrentLevel();
  if (starting_ || !level) return;
  starting_ = true;
  AnalyticsService::SendCachedBrandImpressions();
  RaceEvent::CreateNewRaceEvent(level->id, GameMode::PvpLadder, kOpponents, true, "");
  SceneLoader::LoadGameplay(level->scene);
}

}  // namespace game
