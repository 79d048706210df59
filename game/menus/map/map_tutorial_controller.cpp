/*
 * Places the two lesson badges, opens the lesson panel for a touched one and starts its race. A
 * badge's race id runs through the whole path: CreateBadges sets it, Open passes it to the panel,
 * and the panel's button returns it to StartTutorialRace.
 */
#include "game/menus/map/map_tutorial_controller.h"

#include "game/data/races/race_event.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/menus/map/map_badge_tutorial.h"
#include "game/menus/map/map_view.h"
#include "game/race/lesson_calls.h"
#include "game/race/player_session.h"

namespace game {

COMPONENT(MapTutorialController);

namespace {

constexpr const char* kLessonBike = "TUTORIAL_BIKE_BRESKO";

}  // namespace

void MapTutorialController::CreateBadges() {
  for (const char* id : {MapBadgeTutorial::TUTORIAL_TRICK_ID, MapBadgeTutorial::TUTORIAL_SCRUB_ID}) {
    auto* badge = MapView::CreateBadge<MapBadgeTutorial>(BadgeType::Tutorial, MapView::GetMapPoint(id));
    // No badge is made when the map has no point for this id, and the lesson is then left out.
    if (badge) badge->SetContent(id);
  }
}

std::optional<float> MapTutorialController::Open(MapBadgeBase& badge, std::function<void()> closed) {
  // The cast to a reference throws on another kind of badge, so Open may be called only for badges
  // whose type Owns accepts.
  const auto& lesson = dynamic_cast<MapBadgeTutorial&>(badge);
  tutorialInfo->Initialize(lesson.RaceId(), lesson.Locked(), std::move(closed));
  return MapController::OPEN_DURATION_REGULATION_RACE;
}

void MapTutorialController::ClosePanels() { tutorialInfo->Hide(); }

std::optional<Vec2> MapTutorialController::FocusPoint(BadgeType) const { return tutorialInfo->FocusPoint(); }

void MapTutorialController::StartTutorialRace(const std::string& raceId) {
  // Any id other than the trick lesson's is treated as the scrub lesson.
  const bool trick = raceId == MapBadgeTutorial::TUTORIAL_TRICK_ID;
  if (trick) PlayerSession::SetTrick(true);
  Upstairs<LessonCalls>().SetLessons(trick ? LessonCalls::Lessons::Trick : LessonCalls::Lessons::Scrub);
  // Both lessons share a track, so the lesson choice, the event and the bike are set before the
  // scene is loaded.
  RaceEvent::CreateNewRaceEvent(TUTORIAL_LEVEL, GameMode::Tutorial, 0, false, "");
  RaceEvent::SetOverrideBikeVisuals(kLessonBike);
  SceneLoader::LoadGameplay(TUTORIAL_LEVEL);
}

}  // namespace game
