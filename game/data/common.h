// Instead of game/common.h in the server and in the rooms that work on the records.
#pragma once

#include "game/common.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
