#pragma once

#include "engine/core/routine.h"
#include "game/foundation/localization_database.h"
#include "platform/performance_tuner.h"

namespace game {

// Makes sure that the big files which come beside the app are there, and fetches them otherwise. Outlives
// scenes.
class OBBHandler : public engine::Component {
 public:
  FIELDS(OBBHandler)
  static inline bool Ready = false;
  static void Initialize(std::function<void()> onComplete);

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void CheckObb();
  engine::Routine task_WaitObb();
  static void Complete();

  static inline OBBHandler* instance_ = nullptr;
  static inline std::function<void()> cb_OnComplete_;
};

// Tells the statistics how long each load of a scene took.
class AndroidPerformanceTunerController {
 public:
  void Initialize(engine::Component& owner);

 private:
  platform::PerformanceTuner tuner_;
};

// The first scene: goes on to "BootStrap" as soon as the game's files are there.
class FirstBoot : public engine::Component {
 public:
  FIELDS(FirstBoot)
  void OnStarted() override;
};

// Brings the game up: session, tables, player record, language, menu. Brings it up anew on ReloadGame. Every
// wait ends with its signal, with a way on, or with the error popup, whose button reloads.
class BootLoader : public engine::Component {
 public:
  FIELDS(BootLoader)
  static BootLoader* Instance() { return instance_; }

  void Initialize(bool reloadData);
  void ReloadGame(bool reloadData);

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void OnAppPaused(bool paused) override { SetNotifications(!paused); }
  void OnAppFocus(bool focused) override { SetNotifications(focused); }

 private:
  void ResetGame(bool reloadData);
  engine::Routine task_Initialize();
  engine::Routine task_LoadData();
  engine::Routine task_Reload(bool reloadData);
  engine::Routine FinishLoading();
  void SetNotifications(bool hasFocus);
  void SpeakLanguage();  // the one of the settings

  static inline BootLoader* instance_ = nullptr;
  LocalizationDatabase texts_;
  AndroidPerformanceTunerController tuner_;
  bool initialized_ = false;
  bool shouldDownloadRepTrack_ = false;
};

}  // namespace game
