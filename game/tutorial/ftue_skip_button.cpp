/*
 * Ends the tutorial early. The button and the counted taps meet in OnClickSkipTutorial, which sees
 * to the bike and the consent before SkipFtue records the end and leaves for the menu. OnFrame
 * takes the object away once the player is past Race1Lost or a flag forbids skipping.
 */
#include "game/tutorial/ftue_skip_button.h"

#include "engine/ui/canvas.h"
#include "game/data/player/tutorial_helper.h"
#include "game/foundation/flags.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/race/game_session.h"
#include "game/tutorial/ftue_controller.h"
#include "game/tutorial/steps.h"
#include "game/tutorial/tutorial_phases.h"

namespace game {

COMPONENT(FtueSkipButton);

void FtueSkipButton::OnFrame() {
  if (!TutorialHelper::IsFtueProgressCurrentOrLower(FTUEProgress::Race1Lost, false) ||
      Flags::IsFlagEnabled(Flags::DisableFtueSkip))
    object().SetActive(false);
  // Over an open crate it would look like a way past the crate.
  object().Find<engine::Canvas>()->SetEnabled(!LootboxController::LootboxOpen);
}

void FtueSkipButton::OnClickSecretButton() {
  if (++clicked_ >= clickAmount) OnClickSkipTutorial();
}

void FtueSkipButton::OnClickSkipTutorial() {
  // Only the first press goes through; another one while the consent is open would ask for it
  // again.
  if (std::exchange(done_, true)) return;
  if (TutorialHelper::IsFtueProgressCurrentOrLower(FTUEProgress::SelectBike, false))
    FtueController::GetInitialBike();
  if (TutorialHelper::IsFtueStepCompleted(FTUEProgress::IdfaV2)) return SkipFtue();
  TutorialPhases::ShowIdfaConsent(SkipFtue);
}

void FtueSkipButton::SkipFtue() {
  Record(FTUEProgress::Skipped);
  Report("FTUE_SKIP");
  GameSession::ReturnToMenu();
}

}  // namespace game
