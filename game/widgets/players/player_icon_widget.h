#pragma once

#include <string>

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "game/data/player/icons.h"
#include "game/foundation/scenes/ui_observables.h"

namespace game {

// A player's symbol in his two colours, with the best badge that his teams have earned.
class PlayerIconWidget : public ObserverBase {
 public:
  FIELDS(PlayerIconWidget, isLocalPlayer, foregroundImage, backgroundImage, badgeImage, badgeBorder,
         badgeCanvasGroup)
  bool isLocalPlayer = false;  // it follows the player's own record by itself
  Ref<Image> foregroundImage, backgroundImage, badgeImage, badgeBorder;
  Ref<CanvasGroup> badgeCanvasGroup;  // by default the border's

  // Without an icon it hides. Of the badges it shows the best.
  void SetContent(const PlayerIcon* icon, const std::vector<SeasonBadgeData>& badges);
  void SetContent(const PlayerIcon* icon, const std::vector<SeasonBadgeData>& badges, bool localPlayer);
  void SetupBadge(const std::string& badge);

  engine::Routine task_Refresh() override;

 private:
  void ShowBadge(bool shown);
};

}  // namespace game
