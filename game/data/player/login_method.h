#pragma once

#include "engine/core/type.h"

namespace game {

// How the player has logged in to the brand account.
enum class LoginMethod { None, Facebook, Apple, Kelvora };
ENUM_NAMES(LoginMethod, None, Facebook, Apple, Kelvora)

}  // namespace game
