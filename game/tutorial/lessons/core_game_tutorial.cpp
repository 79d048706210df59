/*
 * Works through a queue of lessons on a track, of which the front one is current. Beginning a
 * lesson sets up its star count, the bike's stats and the allowed flags; then the bike either
 * rides on or is put at a start point, where film, dialogue and the wait for a touch follow. The
 * midpoint trigger or the summary drops the front lesson and begins the next, and the last one
 * leads on to another tutorial step or the menu. The queue and the note of what was explained are
 * static, so they outlive the component and a reload of the track.
 */
#include "game/tutorial/lessons/core_game_tutorial.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/audio/music_player.h"
#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/dialogue/script.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/race/control_button.h"
#include "game/menus/race/pause_menu.h"
#include "game/race/camera/game_camera.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/race/race_setup.h"
#include "game/telemetry/analytics_hit.h"
#include "game/tutorial/ftue_controller.h"
#include "game/tutorial/lessons/core_game_tutorial_ui.h"
#include "game/tutorial/tutorial_phases.h"

namespace game {

COMPONENT(CoreGameTutorial);

const std::vector<Lesson>& CoreGameTutorial::BasicLessonList() {
  static const std::vector<Lesson> list{Lesson::Accelerate, Lesson::Air, Lesson::Land, Lesson::Cornering};
  return list;
}

void CoreGameTutorial::OnCreated() {
  Only::OnCreated();
  // Both stay off until the intro, which switches on the animator and has the game camera follow
  // this one.
  if (tutorialCamera) tutorialCamera->SetEnabled(false);
  if (tutorialCameraAnimator) tutorialCameraAnimator->SetEnabled(false);
}

// The reference points into lessonData. A later call for a lesson that isn't listed may grow the
// vector and leave it dangling, so don't keep it.
LessonData& CoreGameTutorial::DataOf(Lesson lesson) {
  auto found = std::ranges::find(lessonData, lesson, &LessonData::type);
  if (found != lessonData.end()) return *found;
  Log::Warning("CoreGameTutorial",
               "This track says nothing of the lesson " + TextOf(TypeOf<Lesson>(), &lesson) + ".");
  // The new entry with default values lets callers go on without a check, and the next search
  // finds it and doesn't warn again.
  lessonData.emplace_back().type = lesson;
  return lessonData.back();
}

// ---------------------------------------------------------------- the start of a lesson

void CoreGameTutorial::Initialize(Bike& bike) {
  if (instance_) instance_->bike_ = bike;
}

void CoreGameTutorial::BeginLesson(Lesson lesson) {
  if (instance_ && instance_->bike_) instance_->Begin(instance_->DataOf(lesson));
}

void CoreGameTutorial::Begin(LessonData& lesson) {
  GameCamera::ToggleWSHudCamera(true);
  // Make gives null for a lesson that counts no stars, such as Trick, so whoever uses logic_ has
  // to test it.
  logic_ = LessonLogicBase::Make(lesson);
  if (logic_) logic_->Begin();
  // Each lesson may report its end once; see NoteThatItIsDone.
  reported_ = false;

  GameSession::PhysicsMapperData().SetStatsForTutorial(static_cast<float>(lesson.bikePerformance));
  GameSession::PhysicsMapperData().RequestRemap();
  // Everything is set to false first, so a flag that the lesson before allowed doesn't carry over
  // into this one.
  Flags::SetTemporaryFlagsToFalse();
  for (Flags::Flag flag : lesson.availableFlags) Flags::SetTemporaryFlag(flag, true);

  // After a crash or a restart there is no ride that could go on.
  if (lesson.seamlessStart && bike_->BikeState() == Bike::State::Running) return;
  const LessonStartPoint* start = LessonStartPoint::FindStartPoint(lesson.type);
  bike_->InitializeSimulation(start ? &start->object() : nullptr);
  task_ShowTutorialDialogue(lesson);
}

// Takes the lesson by value: it sleeps over many frames, and a reference into lessonData could be
// stale by the time it wakes.
Routine CoreGameTutorial::task_ShowTutorialDialogue(LessonData lesson) {
  co_await Until(GameSessionSetup::AllLoaded);
  if (!lesson.videClipName.empty()) task_ShowVideo(lesson);
  // wait_ is set by task_ShowVideo and cleared after the film, or for the initial lesson after the
  // first look round.
  auto ready = [this] { return !wait_ && GameSessionSetup::GameplayReady(); };
  co_await Until(ready);
  if (!MusicPlayer::IsPlaying()) MusicPlayer::Play();
  GameSession::SetSessionState(GameSession::State::Tutorial);
  Introduce(lesson);
}

void CoreGameTutorial::Introduce(const LessonData& lesson) {
  Ref<CoreGameTutorial> self = this;
  // The script's steps run later, so they hold a Ref and test it in case the component is gone by
  // then.
  auto start = [self] {
    if (self) self->WaitToStart();
  };
  Script script;
  // The initial lesson shows just its first line, in the mentor's box, and stops there. Once that
  // goes on, the rider mounts while the camera moves to his view, and the wait lasts as long as
  // that move. Other lessons say all their lines, but only if explained_ held another lesson: a
  // second try at Air finds Air there and goes straight to the start.
  if (lesson.initialLesson && !lesson.tutorialDialogue.empty()) {
    script
        .DoAndStop([line = lesson.tutorialDialogue.front()] {
          CoreGameTutorialUI::ShowSmallMentorDialogue(line, "TEXT_ACCENT");
        })
        .Do([self] {
          if (!self) return;
          self->ToggleBikeRiderVisibility(true);
          GameCamera::ToggleWSHudCamera(true);
          self->task_StopIntroCameraSequence();
        })
        .Wait(TUTORIAL_CAMERA_LERP_TIME);
  } else if (std::exchange(explained_, lesson.type) != lesson.type) {
    for (const std::string& line : lesson.tutorialDialogue) script.Say(line);
  }
  script.Do(start).Run();
}

void CoreGameTutorial::WaitToStart() {
  ControlButton::SetVisibility(true);
  // In the lessons of the first ride the button "Skip" stands in the pause button's place.
  if (CurrentLesson() == Lesson::Scrub || CurrentLesson() == Lesson::Trick) PauseMenu::SetButtonEnabled(true);
  // A finger that is already down needs no prompt, as OnFrame launches the bike for it.
  if (!Controls::ControlDown()) ShowHowToRide();
  GameSession::WaitToStart();
}

void CoreGameTutorial::ShowHowToRide() {
  CoreGameTutorialUI::Show(CoreGameTutorialUI::FingerMode::Down,
                           LocalizationHelper::Find("INGAME_MESSAGE_TAP_TO_START"));
}

// ---------------------------------------------------------------- the ride

// Who holds on since he was told to is off at once. Who has let go and waits is told how it goes on.
void CoreGameTutorial::OnFrame() {
  constexpr float kPatience = 1.5f;  // seconds
  if (GameSession::SessionState() == GameSession::State::WaitToStart && Controls::ControlDown())
    PlayerSession::LaunchIntercept();
  // Only a running bike counts as standing, so waiting for the start or lying after a crash
  // doesn't add to the time.
  const bool stands = bike_ && bike_->BikeState() == Bike::State::Running && !bike_->FingerDown() &&
                      bike_->Speed() < Bike::STANDSTILL_THRESHOLD;
  const float before = std::exchange(idleFor_, stands ? idleFor_ + Time::delta : 0);
  // True just in the frame that crosses the limit, so the prompt comes once per stop. With frames
  // of 0.5 s, idleFor_ goes 0.5, 1.0, 1.5 and the third frame shows it; in the fourth, before is
  // 1.5 already. Any movement or touch starts again from 0.
  if (before < kPatience && idleFor_ >= kPatience) ShowHowToRide();
}

void CoreGameTutorial::OnStarsEarned(LessonData::ScoringType type, int stars) {
  if (IsTutorial() && instance_->logic_) instance_->logic_->AddScore(type, stars);
}

// Also touched by a bike that is only put to the start of the next lesson; that one isn't running yet.
void CoreGameTutorial::OnMidpointTrigger() {
  if (!IsTutorial() || !instance_->bike_ || instance_->bike_->BikeState() != Bike::State::Running) return;
  CoreGameTutorialUI::Hide();
  // In the last lesson the trigger just hides the prompt, because that one ends through
  // FinishTutorial.
  if (!AllLessonsCompleted()) CompleteLesson();
}

void CoreGameTutorial::CompleteLesson() {
  // From Accelerate, Air, Land, Cornering the first goes and Air begins. If the queue runs empty,
  // nothing begins and IsTutorial turns false.
  if (!lessons_.empty()) lessons_.erase(lessons_.begin());
  if (!lessons_.empty()) BeginLesson(CurrentLesson());
}

// The track's triggers fire once, so it is loaded anew.
void CoreGameTutorial::RetryLesson() { GameSession::ReloadLevel(); }

LessonSummaryData CoreGameTutorial::SummaryData() {
  if (!IsTutorial() || !instance_->logic_) return {};
  const LessonLogicBase& logic = *instance_->logic_;
  // The scores began as a copy of the lesson's maxScores, so both lists have the same kinds in the
  // same order and the summary can pair them by index.
  return {logic.Score(), instance_->Current().maxScores, logic.SummaryHintText()};
}

// ---------------------------------------------------------------- the end

void CoreGameTutorial::FinishTutorial() {
  // With a closing dialogue this runs twice: the first pass has SayGoodbye speak the lines, whose
  // script calls it again, and the second pass leads on. What stands before the last line must
  // therefore bear being repeated.
  if (!IsTutorial()) return;
  LessonData& lesson = instance_->Current();
  if (instance_->bike_) instance_->bike_->OnTutorialLessonFinished();
  NoteThatItIsDone();
  Flags::ClearTemporaries();
  GameSession::SetSessionState(GameSession::State::RaceFinished);
  lesson.EndLessonDialogueShown() ? LeadOn() : instance_->SayGoodbye(lesson);
}

void CoreGameTutorial::NoteThatItIsDone() {
  // The exchange lets the first call through and stops later ones. The second pass of
  // FinishTutorial relies on it, as does a retry from the summary, which notes the end beforehand.
  if (IsTutorial() && !std::exchange(instance_->reported_, true)) instance_->Report();
}

void CoreGameTutorial::Report() {
  if (CurrentLesson() == Lesson::Scrub)
    PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_SCRUBS_LESSON_DONE);
  if (CurrentLesson() == Lesson::Trick)
    PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_TRICKS_LESSON_DONE);
  const RaceEvent* race = RaceEvent::Current();
  AnalyticsHit::RaceFinish(-1, -1, race && race->Level ? race->Level->scene : "", "");
}

void CoreGameTutorial::SayGoodbye(LessonData& lesson) {
  // Set before the script runs; otherwise FinishTutorial at its end would come back here and the
  // farewell would go round in circles.
  lesson.endLessonDialogueShown = true;
  Script script;
  for (const std::string& line : lesson.endLessonDialogue) script.Say(line);
  script.Do(FinishTutorial).Run();
}

void CoreGameTutorial::LeadOn() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (player && !player->IsFtueCompleted()) {
    // Cases that return load the next step themselves. The others, like a player who has completed
    // the FTUE or has no data, go on to the menu below.
    switch (player->FtueProgress()) {
      case FTUEProgress::FirstRide:
        TutorialPhases::LaunchTutorial(FTUEProgress::SelectBike);
        return;
      case FTUEProgress::ScrubsFtue:
        return FtueController::LoadTricksTutorial();
      case FTUEProgress::TricksFtue:
        RaceEvent::ClearCurrentBikeOverride();
        FtueController::SetUpPersonalSeasonInfoAfterTricks();
        break;
      case FTUEProgress::Cornering:
        return FtueController::LoadFirstRaceTutorial();
      default:
        break;
    }
  }
  GameSession::ReturnToMenu();
}

}  // namespace game
