#include "game/race/results/race_intro_root.h"

#include "game/audio/audio_system.h"
#include "game/audio/global_audio_listener.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/ui/full_screen_fader.h"

namespace game {

COMPONENT(RaceIntroRoot);

namespace {
constexpr float kServerPatience = 20, kDressingPatience = 5;  // seconds
}

void RaceIntroRoot::OnCreated() {
  if (!instance_) instance_ = this;
}

void RaceIntroRoot::PrepareResultScreen() {
  if (!stage_ && !stageTemplate.empty())
    stage_ = Object::Instantiate(stageTemplate, &object()).Find<ResultStage>();
}

Routine RaceIntroRoot::task_ShowResultScreen() {
  PrepareResultScreen();
  GameMode mode = GameSession::CurrentMode();
  if (mode == GameMode::Event || mode == GameMode::CustomEvent)
    co_await Until(GhostsManager::GhostDataResponseReceived, kServerPatience);
  auto dressed = [this] { return !stage_ || stage_->Ready(); };
  co_await Until(dressed, kDressingPatience);
  if (stage_) stage_->Show();
  Object::Instantiate(resultScreenTemplate, &object());
  GlobalAudioListener::followTarget = nullptr;
  AudioSystem::TransitionToMixerSnapshot("Diorama", RESULT_SCREEN_FADEIN_DURATION);
  FullScreenFader::FadeOut(RESULT_SCREEN_FADEIN_DURATION);
}

}  // namespace game
