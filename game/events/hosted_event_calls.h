#pragma once

#include "game/events/timed/hosted_event_calls.h"
