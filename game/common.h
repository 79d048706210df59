// Compiled once, and read before every file of the game. Files still include what they use.
#pragma once

#include "engine/common.h"

namespace game {
using namespace engine;
}
