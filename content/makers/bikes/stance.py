"""Where a motocross bike's joints are, with unloaded suspension and tyres standing on z = 0. All bikes share them, so
that any part fits any bike and every rider fits every saddle."""
import math

import numpy as np

RAKE = 26.5
WHEELBASE = 1.45
FRONT_RADIUS, REAR_RADIUS = 0.34, 0.33

FRONT_AXLE = np.array([0, 0.73, FRONT_RADIUS])
REAR_AXLE = np.array([0, 0.73 - WHEELBASE, REAR_RADIUS])
SWINGARM = np.array([0, -0.145, 0.44])
UP = np.array([0, -math.sin(math.radians(RAKE)), math.cos(math.radians(RAKE))])
AHEAD = np.array([0, math.cos(math.radians(RAKE)), math.sin(math.radians(RAKE))])


def steering(height, ahead=0.0):
    """A point on the steering axis, `height` metres up from the axle along the fork."""
    return FRONT_AXLE + UP * height + AHEAD * (ahead - 0.050)


def leg(height, side=1, ahead=0.0):
    """A point on a fork leg."""
    return steering(height, ahead + 0.022) + np.array([side * 0.102, 0, 0])


LOWER_CLAMP, TOP_CLAMP = 0.655, 0.865
HEAD = steering(LOWER_CLAMP)
SHOCK_TOP, SHOCK_FOOT = np.array([0, -0.085, 0.80]), np.array([0, -0.185, 0.47])
BAR = steering(TOP_CLAMP + 0.05, 0.022)
GRIP = np.array([0.345, BAR[1] - 0.062, BAR[2] + 0.098])
PEG = np.array([0.185, -0.185, 0.415])
SEAT = np.array([0, -0.22, 0.95])
# The physics body's middle: the game stands the bike there, 0.60 above the road with the suspension settled.
ORIGIN = np.array([0, 0, 0.66])
