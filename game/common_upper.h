// Instead of common.h in the rooms that show things and read the player's record.
#pragma once

#include "engine/animation/animator.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/common.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/data/tables.h"
