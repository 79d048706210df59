#pragma once

#include "game/events/event_answers.h"
#include "game/garage/garage_answers.h"
#include "game/menus/menu_answers.h"
#include "game/ui/ui_answers.h"

namespace game {

// The screens answer each other as in the game, though nothing boots.
struct ConnectedScreens {
  Connected<UiCalls, UiAnswers> ui;
  Connected<GarageCalls, GarageAnswers> garage;
  Connected<EventCalls, EventAnswers> events;
  Connected<MenuCalls, MenuAnswers> menus;
  Connected<RaceMenuCalls, RaceMenuAnswers> raceMenus;
};

}  // namespace game
