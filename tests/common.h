// Compiled once, and read before every test.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/common.h"
