#pragma once

#include "game/events/timed/map_event_calls.h"
