/*
 * Takes a card through its whole appearance. Begin sets the texts and the old score and starts
 * task_Show, which waits for a clear screen, slides the card in, fills the bar, lingers and slides
 * out. While canDismiss_ is set, a tap stops that routine and runs task_Cancel in its place. Both
 * ways end in Leave, which hides the card and calls onDisappeared_.
 */
#include "game/widgets/progress/progress_item_base.h"

#include <algorithm>
#include <cmath>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/audio/ui_sounds.h"
#include "game/ui/covers/full_screen_fader.h"
#include "game/ui/covers/loading_screen.h"

namespace game {

COMPONENT(ProgressItemBase);

// The answer to a race comes shortly before the screen fades to the results. Cards that have filled by then
// leave behind that cover, and the winner is seen; the others wait for its end.
static bool Covered() {
  const LoadingScreen* loading = LoadingScreen::Instance();
  return FullScreenFader::Covers() || (loading && loading->state() == LoadingScreen::State::Visible);
}

void ProgressItemBase::Begin(Type type, const std::string& titleText, const std::string& descriptionText,
                             Progress progress, float predelay, Disappeared onDisappeared) {
  type_ = type;
  onDisappeared_ = std::move(onDisappeared);
  // Read before task_Show moves the content to start_x, so the content must stand at its resting
  // place when Begin is called.
  anchor_ = content->position.x;
  canvasGroup->SetVisible(false);
  if (title) title->text = titleText;  // a narrow card only says what was done
  description->text = descriptionText;
  // ShowScore only switches the check mark on, so it is cleared before the first score.
  completedCheckmark->SetActive(false);
  ShowScore(static_cast<float>(progress.from), progress.target);
  showRoutine_ = task_Show(predelay, progress);
}

Routine ProgressItemBase::task_Show(float predelay, Progress progress) {
  content->position.x = start_x;
  co_await task_WaitInSight(predelay);
  canvasGroup->SetVisible(true);
  UISounds::Play(AudioEnum::TooltipOpen);
  co_await task_Slide(start_x, anchor_, APPEAR_DURATION);
  canDismiss_ = true;
  co_await task_WaitInSight(SHOW_DURATION_BEFORE_FILL);
  for (float time = 0; time < SHOW_DURATION_FILL; time += Time::unscaledDelta) {
    ShowScore(Lerp(float(progress.from), float(progress.to), time / SHOW_DURATION_FILL), progress.target);
    co_await NextFrame();
  }
  // The loop ends without a step at exactly the full time, so the final score is set here.
  ShowScore(static_cast<float>(progress.to), progress.target);
  for (float time = 0; time < SHOW_DURATION_AFTER_FILL && !Covered(); time += Time::unscaledDelta)
    co_await NextFrame();
  canDismiss_ = false;
  UISounds::Play(AudioEnum::TooltipClose);
  co_await task_Slide(anchor_, start_x, APPEAR_DURATION);
  Leave();
}

Routine ProgressItemBase::task_WaitInSight(float seconds) {
  // Time stands still under a cover, and even a wait of zero seconds lasts until the cover is
  // gone.
  for (float time = 0; time < seconds || Covered(); time += Covered() ? 0 : Time::unscaledDelta)
    co_await NextFrame();
}

Routine ProgressItemBase::task_Slide(float from, float to, float duration) {
  for (float time = 0; time < duration; time += Time::unscaledDelta) {
    content->position.x = Lerp(from, to, Clamp01(movementCurve.Evaluate(Clamp01(time / duration))));
    co_await NextFrame();
  }
  content->position.x = to;
}

void ProgressItemBase::ShowScore(float score, int target) {
  // A score beyond the target is written as the target: 7 of 5 reads "5/5".
  const int shown = std::min(static_cast<int>(std::nearbyint(score)), target);
  points->text = std::to_string(shown) + "/" + std::to_string(target);
  float share = target > 0 ? Clamp01(score / static_cast<float>(target)) : 1;
  fill->Set(share, false);
  if (Approximately(share, 1)) completedCheckmark->SetActive(true);
}

void ProgressItemBase::BeginDismiss() {
  UISounds::Play(AudioEnum::TooltipClose);
  canDismiss_ = false;
  task_Cancel();
}

Routine ProgressItemBase::task_Cancel() {
  // Stopped first, or two routines would move the content at once.
  showRoutine_.Stop();
  co_await task_Slide(content->position.x, start_x, CANCEL_DURATION);
  Leave();
}

void ProgressItemBase::Leave() {
  canvasGroup->SetVisible(false);
  if (onDisappeared_) onDisappeared_(*this);
}

}  // namespace game
