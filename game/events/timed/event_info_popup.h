#pragma once

#include "game/ui/page.h"

namespace game {

// Invites to an event: what it is about, its rules, and the button that joins.
class EventInfoPopup : public Page {
 public:
  FIELDS_OF(EventInfoPopup, Page)
  bool AutoNavigateToJoin = false;  // it opens on its last page
};

}  // namespace game
