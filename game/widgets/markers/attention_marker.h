#pragma once

#include <vector>

#include "engine/ui/text.h"
#include "game/foundation/flags.h"

namespace game {

// The "!" on a button behind which something waits. It is shown while one of its flags is on.
class AttentionMarker : public engine::Component {
 public:
  FIELDS(AttentionMarker, text, markerListenerFlags)
  static constexpr const char* DEFAULT_STRING = "!";
  Ref<Text> text;
  std::vector<Flags::Flag> markerListenerFlags;

  static void RegisterMarker(AttentionMarker& marker);
  static void UnRegisterMarker(AttentionMarker& marker);
  static void RefreshMarkers();

  void Refresh();
  void Show();  // whatever its flags say, until the next refresh
  void SetMarkerListenerFlags(const std::vector<Flags::Flag>& flags);  // only tests call it

  void OnCreated() override { RegisterMarker(*this); }
  void OnEnabled() override;
  void OnDestroyed() override { UnRegisterMarker(*this); }

 private:
  static inline std::vector<Ref<AttentionMarker>> markers_;
  bool showing_ = false;  // Show is switching it on
};

}  // namespace game
