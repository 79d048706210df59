"""Writes the joints that all bikes share as a template of empty objects, for the game to hang parts and riders on."""
import os

import numpy as np

from kit.export import MODELS
from stance import AHEAD, FRONT_AXLE, GRIP, HEAD, ORIGIN, PEG, RAKE, REAR_AXLE, SEAT, SWINGARM, UP, steering

TEXT = """<!-- Written by content/makers/bikes/skeleton.py. The root is the middle of the physics body, x right, y up, z forward.
     Parts named BIKE_... go below the object of that name without an offset of their own. ForkLine's x axis points up
     along the fork, SwingArm's z axis to the right. -->
<template name="models/Streamable/Bikeparts/skeleton">
  <object name="Bike">
    <object name="BIKE_FRAME"/>
    <object name="BIKE_ENGINE"/>
    <object name="BIKE_BODY"/>
    <object name="BIKE_REAR_COILSPRING"/>
    <object name="Cockpit" position="{head}">
      <object name="BIKE_COCKPIT"/>
      <object name="GripLeft" position="{grip_left}"/>
      <object name="GripRight" position="{grip_right}"/>
      <object name="Headlight" position="{lamp}" rotation="4 0 0"/>
      <object name="ForkLine" rotation="-{rake} 0 90">
        <object name="FrontPivot" position="{fork}" rotation="0 0 -90">
          <object name="BIKE_FORK" rotation="{rake} 0 0"/>
          <object name="FrontAxle">
            <object name="BIKE_FRONT_WHEEL"/>
          </object>
        </object>
      </object>
    </object>
    <object name="SwingArm" position="{swingarm}" rotation="0 90 0">
      <object name="BIKE_SWINGARM" rotation="0 -90 0"/>
      <object name="SwingArmEnd" position="{rear}"/>
      <object name="RearAxle" position="{rear}" rotation="0 -90 0">
        <object name="BIKE_REAR_WHEEL"/>
      </object>
    </object>
    <object name="Seat" position="{seat}"/>
    <object name="PegLeft" position="{peg_left}"/>
    <object name="PegRight" position="{peg_right}"/>
    <object name="Exhaust" position="{exhaust}"/>
  </object>
</template>
"""


def make():
    def text(x, y, z):
        return " ".join(f"{value + 0:.4f}".rstrip("0").rstrip(".") for value in (x, y, z))

    def place(point, origin=ORIGIN):
        x, y, z = np.asarray(point) - origin
        return text(x, z, y)

    left = np.array([-1, 1, 1])
    fork, arm = FRONT_AXLE - HEAD, REAR_AXLE - SWINGARM
    values = dict(head=place(HEAD), grip_left=place(GRIP * left, HEAD), grip_right=place(GRIP, HEAD), rake=RAKE,
                  fork=text(fork @ UP, 0, fork @ AHEAD), swingarm=place(SWINGARM), rear=text(-arm[1], arm[2], 0),
                  seat=place(SEAT), peg_left=place(PEG * left), peg_right=place(PEG),
                  lamp=place(steering(0.715, 0.022) + AHEAD * 0.115, HEAD),
                  exhaust=place((0.128, -0.81, 0.848)))
    path = os.path.join(MODELS, "Streamable", "Bikeparts", "skeleton.xml")
    with open(path, "w") as file:
        file.write(TEXT.format(**values))
    print("  Streamable/Bikeparts/skeleton.xml")
