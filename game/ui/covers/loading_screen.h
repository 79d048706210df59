#pragma once

#include "engine/core/routine.h"
#include "engine/ui/text.h"
#include "game/foundation/scenes/loading_source.h"

namespace game {

// Covers the game while scenes load and while it boots, and reports how long each of that took.
class LoadingScreen : public engine::Component {
 public:
  enum class State { Undefined, Hidden, Visible, FadeOut, FadingIn };
  FIELDS(LoadingScreen, fadeOutDuration, fadeInDuration, connectionLostImage, loadingText, splashObject)
  float fadeOutDuration = 0.2f, fadeInDuration = 0.2f;  // seconds
  Ref<Object> connectionLostImage;
  Ref<Text> loadingText;
  Ref<Object> splashObject;  // the title, until the first fade-out has ended

  static LoadingScreen* Instance() { return instance_.Get(); }
  void Show(LoadingSource loadingSource, bool fadeIn);
  void Hide();
  bool Visible() const { return state_ == State::Visible; }
  static bool CoversScene() { return instance_ && instance_->Visible(); }
  bool BlockInput() const { return Visible() || state_ == State::FadeOut || state_ == State::FadingIn; }
  State state() const { return state_; }
  void ToggleConnectionImage(bool on);
  static void ConnectionLost();
  static void ConnectionEstablished();

  void OnCreated() override;
  void OnStarted() override { Initialize(); }

 private:
  void Initialize();
  void ReportLoadingTime();
  void LetOldSceneRest();
  engine::Routine FadeIn();
  engine::Routine FadeOut();
  void SetAlpha(float alpha);

  static inline Ref<LoadingScreen> instance_;
  State state_ = State::Undefined;
  bool initialized_ = false;
  engine::Routine fade_;
  double loadingStart_ = 0;  // real seconds
  LoadingSource currentLoadingSource_ = LoadingSource::Undefined;
};

}  // namespace game
