#pragma once

#include "engine/core/routine.h"
#include "game/foundation/calls/widget_calls.h"

namespace game {

// Stands once in a scene with attention markers, and works their flags out from the player's record.
class AttentionMarkersHelper : public engine::Component {
 public:
  FIELDS(AttentionMarkersHelper)
  static void Refresh();

  void OnCreated() override;
  void OnStarted() override { Refresh(); }

 private:
  engine::Routine task_Refresh();
  static inline Ref<AttentionMarkersHelper> instance_;
};

// What the rooms below ask of the widgets.
struct WidgetAnswers : WidgetCalls {
  void RefreshMarkers() override;
  void EvaluateMarkers() override { AttentionMarkersHelper::Refresh(); }
};

}  // namespace game
