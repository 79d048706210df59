#pragma once

#include <string>

#include "engine/core/routine.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/player/league.h"

namespace game {

// The player's league: its emblem, and its name in its colour.
class PlayerLeagueWidget : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(PlayerLeagueWidget, leagueImage, baseImage, leagueText, defaultSprite, defaultText, tierOnly,
         leagueOnly, colorText, automatic, dirtLeagueText, toolTipSprite)
  ACTIONS(OnClick)
  Ref<Image> leagueImage, baseImage;
  Ref<Text> leagueText, dirtLeagueText;
  std::string defaultSprite, defaultText;  // without a league; the text is a key
  bool tierOnly = false, leagueOnly = false, colorText = false;
  bool automatic = false;  // it fills itself whenever it is switched on
  std::string toolTipSprite;

  // Of an id such as "GOLD_3".
  static std::string FindLeagueKey(std::string_view leagueId) {
    return std::string(leagueId.substr(0, leagueId.find('_')));
  }
  static int FindLeagueNumber(std::string_view leagueId) { return League::Step(leagueId); }
  static std::string FindLeagueName(std::string_view leagueId, bool onlyTier, bool onlyLeague) {
    return League::Name(leagueId, onlyTier, onlyLeague);
  }
  static engine::Color FindLeagueColor(std::string_view leagueId) { return League::Color(leagueId); }
  static std::string FindLeagueSprite(std::string_view leagueId) { return League::Sprite(leagueId); }

  void SetContent();
  void ShowLeague(std::string_view leagueId);
  void OnClick();
  void OnEnabled() override;

 private:
  engine::Routine task_SetContent();
};

}  // namespace game
