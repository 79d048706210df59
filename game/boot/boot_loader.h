#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/routine.h"
#include "game/boot/performance_tuner_controller.h"
#include "game/boot/wiring.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/scenes/loading_source.h"

namespace game {

// Brings the game up: session, tables, player record, language, menu. Brings it up anew on ReloadGame. Every
// wait ends with its signal, with a way on, or with the error popup, whose button reloads. The rooms below
// reach it through BootCalls and BootState.
class BootLoader : public engine::Component {
 public:
  FIELDS(BootLoader)
  // Real seconds that the boot waits while no request is on its way and the player is asked nothing.
  static constexpr float kPatience = 60;

  static BootLoader* Instance() { return instance_.Get(); }
  static bool AllLoaded() { return BootState::allLoaded; }
  static bool PlayerDataLoaded() { return BootState::playerDataLoaded; }
  static inline bool ShouldDownloadRepTrack = false;  // past the cache, once after each reload

  // Starts the game's own server when it doesn't run. Abandoned when it can't, with the cause on the screen
  // unless `quietly`.
  static Routine WakeServer(Component& host, bool quietly = false);

  void Initialize(bool reloadData);
  void ReloadGame(bool reloadData);
  // From the order to the end of the scene that stands, which no longer comes into sight.
  bool Reloading() const { return reload_.Running(); }
  // Hands over to the first lessons or the menu. Only while "BootStrap" is the one scene.
  void FinishLoading();
  void HandleIdfaConsentAndDeepLinking();
  void AskConsentForReturningPlayer();
  void SetNotifications(bool hasFocus);

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void OnAppPaused(bool paused) override { SetNotifications(!paused); }
  void OnAppFocus(bool focused) override { SetNotifications(focused); }
  void OnAppQuit() override { SetNotifications(false); }

 private:
  using Signal = std::function<bool()>;

  engine::Routine task_Reload(bool reloadData);
  void ResetGame(bool reloadData);
  engine::Routine task_Initialize();
  engine::Routine task_InitializeAnalytics();
  engine::Routine task_PromoteEventAndFinish();
  engine::Routine HandleRedirect(LoadingSource source);
  engine::Routine ShowLoadingScreen(LoadingSource source);

  // boot_data_loading.cpp
  engine::Routine task_LoadData();
  engine::Routine HandlePlayerDataLoadedTutorialNotStarted();
  engine::Routine task_LoadReputationTrack();
  bool AdoptPlayersLanguage();  // true when it is another one than the game speaks
  engine::Routine task_LoadServices();
  engine::Routine task_LoadCampaigns();

  // What the game can do without: when patience ends, the boot goes on.
  engine::Routine Expect(std::string what, Signal signal);
  // What it can't: when patience ends, the error popup comes.
  engine::Routine Require(std::string what, Signal signal);

  static inline Ref<BootLoader> instance_;
  AndroidPerformanceTunerController tuner_;
  std::optional<Wiring> wiring_;
  engine::Routine reload_;
  bool initialized_ = false;
};

}  // namespace game
