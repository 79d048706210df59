/*
 * Keeps a list of the markers from their creation to their destruction and switches each one's
 * object by its flags, so that one call also reaches those that are switched off.
 */
#include "game/widgets/markers/attention_marker.h"

#include <algorithm>

namespace game {

COMPONENT(AttentionMarker);

void AttentionMarker::RegisterMarker(AttentionMarker& marker) {
  UnRegisterMarker(marker);
  markers_.emplace_back(marker);
}

void AttentionMarker::UnRegisterMarker(AttentionMarker& marker) {
  std::erase_if(markers_,
                [&marker](const Ref<AttentionMarker>& known) { return !known || known == &marker; });
}

void AttentionMarker::RefreshMarkers() {
  // Goes through a copy, as switching an object on may create markers that register themselves.
  for (const Ref<AttentionMarker>& marker : std::vector(markers_))
    if (marker) marker->Refresh();
}

void AttentionMarker::OnEnabled() {
  // SetActive in Show can lead here; a refresh then would hide a marker whose flags are off.
  if (!showing_) Refresh();
}

void AttentionMarker::Refresh() {
  auto isOn = [](Flags::Flag flag) { return Flags::GetFlag(flag) > 0; };
  if (std::ranges::any_of(markerListenerFlags, isOn)) return Show();
  object().SetActive(false);
}

void AttentionMarker::Show() {
  if (text) text->text = DEFAULT_STRING;
  showing_ = true;
  object().SetActive(true);
  showing_ = false;
}

void AttentionMarker::SetMarkerListenerFlags(const std::vector<Flags::Flag>& flags) {
  markerListenerFlags = flags;
  Refresh();
}

}  // namespace game
