"""How bikes ride. Forces are newtons on a bike of 5 kg; at racing speed its rear tire holds it back with about 25 of
them. After a change, `./test ride` tells whether skill still pays on every level, and every upgrade too.

Penalties must fall as their statistic rises. Down-force grows while the finger stays down. In the first half second it
hardly depends on the suspension, or a better one would drop a rider who always holds short of the landing, and a
worn-out bike into the canyons. After that it is strong: the best bikes fly for two seconds, and skill only pays on them
when they still come down on their slopes."""
from makers.writing import write


def span(low, high):
    return dict(minValue=low, maxValue=high)


def curve(*points):
    """Straight lines through (time, value)."""
    slopes = [round((b[1] - a[1]) / (b[0] - a[0]), 6) for a, b in zip(points, points[1:])]
    return dict(keypoints=[dict(time=time, value=value, inTangent=before, outTangent=after, inWeight=0, outWeight=0,
                                weightMode="none")
                           for (time, value), before, after in zip(points, slopes[:1] + slopes, slopes + slopes[-1:])])


def make():
    rising = curve((0, 0), (1, 1))
    boost = curve((0, 1), (0.6, 0.8), (1, 0))
    by_statistic = dict(  # with 0 points of it, and with all
        maxSpeed=span(78, 119.3), accelerationTime=span(0.6, 0.22), enginePower=span(45, 58),
        minDownforce=span(12, 14), maxDownforce=span(60, 110),
        minLandingBoost=span(12, 44.6), maxLandingBoost=span(98, 139.3), landingPenaltyForce=span(90, 33.5),
        scrubBoostForce=span(10, 16),
        minCornerBoostForce=span(50, 72), maxCornerBoostForce=span(116, 164),
        cornerPenaltyMin=span(42, 37.5), cornerPenaltyMax=span(85, 77.5),
        softTerrainEnginePowerLoss=span(0.35, 0.1), hillClimbEnginePowerLoss=span(0.45, 0.18),
        trickBoostTier1=span(100, 141.5), trickBoostTier2=span(120, 165.5), trickBoostTier3=span(145, 196))
    ground = dict(enginePowerCurve=curve((0, 0.35), (1, 1)), launchSpeed=span(20, 50), hillClimbAngle=40,
                  hillClimbEnginePowerLossCurve=rising)
    air = dict(airControlTime=1, downforceCurve=curve((0, 0.06), (0.5, 0.2), (1, 1)), airbrakeNormal=5, airbrakeScrub=1,
               airTorqueFree=14, airTorqueAirControl=82, angularDragDefault=2, angularDragAirControl=20,
               takeOffAngularMomentumInertia=0.2, minStabilizationAngle=38, minAirStabilizationAngle=25,
               maxStabilizationAngle=80, stabilizationTorque=span(30, 100), stabilizationCurve=rising)
    landings = dict(landingAimCurve=curve((0, 0), (0.2, 0.15), (0.4, 0.9), (0.5, 1), (0.65, 0.9), (1, 0.25)),
                    landingBoostDuration=1.6, landingBoostCurve=boost, landingPenaltyDuration=0.5)
    corners = dict(cornerBoostCurve=boost, cornerRelativeSpeed=span(0.5, 0.9), cornerBoostDuration=1.7,
                   cornerEnginePowerLoss=0.2, cornerEnginePowerLossAfterPenalty=0.9,
                   cornerOvershootDistance=span(19, 26),
                   cornerPeakDriftAngle=50,  # below 45 no wheel ever reaches the edge
                   cornerDriftCurve=curve((0, 0), (0.5, 0.55), (1, 1)),
                   cornerPointsCurve=curve((0, 0), (0.3, 0.018), (1, 0.08)),
                   cornerCounterSteerWeight=0.3, cornerPenaltyDuration=1.4, cornerPenaltyCurve=curve((0, 1), (1, 0.3)))
    moves = dict(scrubFromSpeed=curve((0, 0.4), (1, 1)), scrubFailLimit=0.8, scrubTriggerSpeed=span(0.3, 0.9),
                 scrubDuration=span(0.45, 0.68), scrubDownforce=7, scrubBoostForce=26,
                 tricksBoostCurve=boost, tricksBoostDuration=2)
    write("tables/physics_mapper", dict(by_statistic, staticPhysicsData=ground | air | landings | corners | moves))
