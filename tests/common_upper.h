// Instead of common.h for the tests of the game.
#pragma once

#include "game/common_upper.h"
#include "tests/common.h"
