/*
 * Fades a hint in while the session waits to start and out otherwise, and lets it pulse by 4
 * percent in size.
 */
#include "game/race/start_hint.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "game/race/game_session.h"

namespace game {

COMPONENT(StartHint);

void StartHint::OnFrame() {
  bool waits = GameSession::SessionState() == GameSession::State::WaitToStart;
  // A full fade takes 0.2 seconds.
  shown_ = Clamp01(shown_ + (waits ? Time::delta : -Time::delta) * 5);
  object().Find<CanvasGroup>()->alpha = shown_;
  float size = 1 + 0.04f * std::sin(static_cast<float>(Time::now) * 5);
  object().SetLocalScale({size, size, 1});
}

}  // namespace game
