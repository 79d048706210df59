/*
 * Shows a track's picture, its name or both, given the track's id. The picture widgets look up a
 * sprite in the track image database, the name widget looks up the level, and the combined widget
 * passes the id on to those of its parts that are set.
 */
#include "game/widgets/pictures/track_widgets.h"

#include "game/data/races/level_data.h"
#include "game/data/shipped/data_manager.h"

namespace game {

COMPONENT(TrackImageWidget);
COMPONENT(TrackUIImageWidget);
COMPONENT(TrackNameWidget);
COMPONENT(TrackNameAndImageWidget);

void TrackImageWidget::SetContent(const LevelData* level) {
  if (level) SetContent(level->id);
}

void TrackImageWidget::SetContent(const std::string& levelId) {
  // An empty id leaves the former picture standing.
  if (levelId.empty() || !image) return;
  image->sprite = DataManager::TrackImageDatabase().FindSprite(levelId);
  // An id without a picture hides the image, and a later one that has a picture brings it back.
  image->SetEnabled(!image->sprite.empty());
}

void TrackUIImageWidget::SetContent(const LevelData* level) {
  if (level) SetContent(level->id);
}

void TrackUIImageWidget::SetContent(const std::string& levelId) {
  if (levelId.empty() || !image) return;
  image->picture = DataManager::TrackImageDatabase().FindSprite(levelId);
  image->SetEnabled(!image->picture.empty());
}

void TrackNameWidget::SetContent(const std::string& trackId) {
  const LevelData* level = LevelData::FindLevel(trackId);
  // An unknown track clears the text, so that no earlier track's name stays.
  if (trackNameText) trackNameText->text = level ? level->LocalizedNameOnOneLine() : "";
}

void TrackNameAndImageWidget::SetContent(const std::string& trackId) {
  SetTrackImage(trackId);
  SetTrackName(trackId);
}

void TrackNameAndImageWidget::SetTrackImage(const std::string& trackId) {
  if (trackImageWidget) trackImageWidget->SetContent(trackId);
  if (trackUIImageWidget) trackUIImageWidget->SetContent(trackId);
}

void TrackNameAndImageWidget::SetTrackName(const std::string& trackId) {
  if (trackNameWidget) trackNameWidget->SetContent(trackId);
}

}  // namespace game
