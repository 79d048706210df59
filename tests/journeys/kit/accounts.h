#pragma once

#include "tests/journeys/kit/player.h"

namespace journeys {

// Signing in to the login service by touch, wherever the game asks for it.
void OpenTheAccount(Player& player, const std::string& kind);  // in the settings, as "New" or "Returning"
void OpenTheLoginPage(Player& player);
void FillInANewAccount(Player& player, const char* email = "ada@dust.example");

// From anywhere to the main page, signed in.
void CreateAnAccount(Player& player);

}  // namespace journeys
