/*
 * Builds a lesson's badge from the table row that its race id picks. SetContent keeps the id, and
 * the marker and the touch find the row again by it, so it has to run before them. An id without a
 * row gives no marker and sends no event. The static texts use the same lookup and need no badge.
 */
#include "game/menus/map/map_badge_tutorial.h"

#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "game/foundation/scenes/optional_parts.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(MapBadgeTutorial);

namespace {

// The title and description are localization keys, not words to show. Of the flags, complete
// outranks open.
struct Lesson {
  const char *id, *icon, *title, *description;
  Flags::Flag isNew, open, complete;
  std::string_view viewed;  // the event that takes the marker away
};

constexpr Lesson kLessons[] = {
    {MapBadgeTutorial::TUTORIAL_SCRUB_ID, "MAP_ICON_SCRUB", "MAP_TUTORIAL_SCRUB_TITLE",
     "MAP_TUTORIAL_SCRUB_DESC", Flags::NewMapItemScrubs, Flags::ScrubTutorial, Flags::ScrubLessonComplete,
     Flags::GameEvents::EVENT_SCRUB_TUTORIAL_VIEWED},
    {MapBadgeTutorial::TUTORIAL_TRICK_ID, "MAP_ICON_TRICK", "MAP_TUTORIAL_TRICK_TITLE",
     "MAP_TUTORIAL_TRICK_DESC", Flags::NewMapItemTricks, Flags::TrickTutorial, Flags::TrickLessonComplete,
     Flags::GameEvents::EVENT_TRICK_TUTORIAL_VIEWED},
};

// The id is compared with a std::string, so by its characters and not by address. The row found
// lives as long as the program.
const Lesson* Find(const std::string& raceId) {
  for (const Lesson& lesson : kLessons)
    if (lesson.id == raceId) return &lesson;
  return nullptr;
}

}  // namespace

std::string MapBadgeTutorial::TitleOf(const std::string& raceId) {
  const Lesson* lesson = Find(raceId);
  return lesson ? LocalizationHelper::Find(lesson->title) : "";
}

std::string MapBadgeTutorial::DescriptionOf(const std::string& raceId) {
  const Lesson* lesson = Find(raceId);
  return lesson ? LocalizationHelper::Find(lesson->description) : "";
}

std::string MapBadgeTutorial::UnlockHintOf(const std::string& raceId, bool onPanel) {
  // The trick lesson has a fixed sentence, the same on badge and panel. The hint for the scrub
  // lesson is made from the reputation it needs.
  if (raceId == TUTORIAL_TRICK_ID) return LocalizationHelper::Find("UNLOCK_TRICKS_TUTORIAL_DESCRIPTION");
  return UnlockHint(UnlockScore(), onPanel);
}

int MapBadgeTutorial::UnlockScore() {
  const ReputationTrackItemData* item =
      DataContext::Current().tables->reputationTrack->FindItemOfType(KEY_TYPE_UNLOCK_SCRUB);
  // Without such an item on the track, the score falls back to 100.
  return item ? item->score : BACKUP_UNLOCK_POINTS;
}

void MapBadgeTutorial::SetContent(const std::string& raceId) {
  raceId_ = raceId;
  const Lesson* lesson = Find(raceId);
  const bool complete = lesson && Flags::IsFlagEnabled(lesson->complete);
  // A completed lesson counts as unlocked even if its open flag is off. So at most one of locked
  // and complete holds, and just one of the three pictures below is shown.
  locked_ = lesson && !complete && !Flags::IsFlagEnabled(lesson->open);

  const Color color = UIBank::FindColor("MENTOR_TRICK_ICON_ACTIVE");
  icon->sprite = lesson ? UIBank::FindSprite(lesson->icon) : "";
  icon->color = locked_ ? Color{0.5f, 0.5f, 0.5f, 1} : color;
  completedCheckmark->color = color;
  Show(icon, !locked_ && !complete);
  Show(completedCheckmark, complete);
  Show(lockImage, locked_);
  title->text = TitleOf(raceId);
  description->text = locked_ ? UnlockHintOf(raceId) : DescriptionOf(raceId);
  if (complete) {  // only its tick is left, in a square
    words->SetActive(false);
    // The width takes the height's value: 300 by 120 becomes 120 by 120.
    layout->size.x = layout->size.y;
  }
  Interactable(true);
  Initialize_Shared();
}

void MapBadgeTutorial::SetAttentionMarker() {
  const Lesson* lesson = Find(raceId_);
  ShowMarker(lesson && Flags::IsFlagEnabled(lesson->isNew));
}

void MapBadgeTutorial::OnClick_Impl() {
  const Lesson* lesson = Find(raceId_);
  // The flag is not changed here; the event is what takes the marker away. It is sent only while
  // the lesson is marked as new.
  if (lesson && Flags::IsFlagEnabled(lesson->isNew)) PlayerDataService::SendGameFlagEvent(lesson->viewed);
}

}  // namespace game
