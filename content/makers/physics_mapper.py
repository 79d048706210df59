#!/usr/bin/env python3
"""Writes content/tables/physics_mapper.json: how bikes ride.

Change a number, run this, start a race. `./test ride` shows what it does to every level.
Forces are newtons on a bike of 5 kg, speeds km/h, times seconds, angles degrees.
"""
import json
import pathlib

# From a bike with nothing to one with a full statistic.
RANGES = {
    "maxSpeed": (78, 116),
    "accelerationTime": (0.6, 0.25),
    "enginePower": (46, 55),
    "minDownforce": (4, 6),
    "maxDownforce": (12, 20),
    "minLandingBoost": (24, 30),
    "maxLandingBoost": (140, 155),
    "landingPenaltyForce": (80, 95),
    "scrubBoostForce": (10, 16),
    "minCornerBoostForce": (52, 62),
    "maxCornerBoostForce": (120, 145),
    "cornerPenaltyMin": (34, 46),
    "cornerPenaltyMax": (72, 92),
    "softTerrainEnginePowerLoss": (0.35, 0.12),
    "hillClimbEnginePowerLoss": (0.45, 0.2),
    "trickBoostTier1": (70, 90),
    "trickBoostTier2": (95, 120),
    "trickBoostTier3": (120, 155),
}

# The same for every bike. Lists of pairs are curves: time and value, straight between.
STATIC = {
    "enginePowerCurve": [(0, 0.35), (1, 1)],
    "launchSpeed": {"minValue": 20, "maxValue": 50},
    "airControlTime": 0.5,
    "downforceCurve": [(0, 0.25), (1, 1)],
    "airbrakeNormal": 5,
    "airbrakeScrub": 1,
    "airTorqueFree": 14,
    "airTorqueAirControl": 14,
    "angularDragDefault": 2,
    "angularDragAirControl": 20,
    "takeOffAngularMomentumInertia": 0.2,
    "minStabilizationAngle": 38,
    "minAirStabilizationAngle": 25,
    "maxStabilizationAngle": 80,
    "stabilizationTorque": {"minValue": 30, "maxValue": 100},
    "stabilizationCurve": [(0, 0), (1, 1)],
    "landingAimCurve": [(0, 0), (0.25, 0.7), (0.45, 1), (0.65, 0.7), (1, 0)],
    "landingBoostDuration": 1.35,
    "landingBoostCurve": [(0, 1), (0.6, 0.8), (1, 0)],
    "landingPenaltyDuration": 0.5,
    "cornerBoostCurve": [(0, 1), (0.6, 0.8), (1, 0)],
    "cornerRelativeSpeed": {"minValue": 0.5, "maxValue": 0.9},
    "cornerBoostDuration": 1.15,
    "cornerEnginePowerLoss": 0.2,
    "cornerEnginePowerLossAfterPenalty": 0.9,
    "cornerOvershootDistance": {"minValue": 20, "maxValue": 28},
    "cornerPeakDriftAngle": 50,
    "cornerDriftCurve": [(0, 0), (0.5, 0.55), (1, 1)],
    "cornerPointsCurve": [(0, 0), (0.3, 0), (1, 0.033)],
    "cornerCounterSteerWeight": 0.3,
    "cornerPenaltyDuration": 1.4,
    "cornerPenaltyCurve": [(0, 1), (1, 0.3)],
    "scrubFromSpeed": [(0, 0.4), (1, 1)],
    "scrubFailLimit": 0.8,
    "scrubTriggerSpeed": {"minValue": 0.3, "maxValue": 0.9},
    "scrubDuration": {"minValue": 0.5, "maxValue": 0.8},
    "scrubDownforce": 5,
    "scrubBoostForce": 12,
    "hillClimbAngle": 40,
    "hillClimbEnginePowerLossCurve": [(0, 0), (1, 1)],
    "tricksBoostCurve": [(0, 1), (0.6, 0.8), (1, 0)],
    "tricksBoostDuration": 0.6,
}


def curve(points):
    slopes = [(b[1] - a[1]) / (b[0] - a[0]) for a, b in zip(points, points[1:])]
    return {"keypoints": [
        {"time": time, "value": value, "inTangent": round(slopes[max(i - 1, 0)], 5),
         "outTangent": round(slopes[min(i, len(slopes) - 1)], 5), "inWeight": 0, "outWeight": 0, "weightMode": "none"}
        for i, (time, value) in enumerate(points)]}


table = {name: {"minValue": low, "maxValue": high} for name, (low, high) in RANGES.items()}
table["staticPhysicsData"] = {name: curve(value) if isinstance(value, list) else value
                              for name, value in STATIC.items()}
target = pathlib.Path(__file__).parent.parent / "tables" / "physics_mapper.json"
target.parent.mkdir(exist_ok=True)
target.write_text(json.dumps(table, indent=1) + "\n")
