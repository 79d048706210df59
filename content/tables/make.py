#!/usr/bin/env python3
"""Writes the tables of bikes, their physics, clothing and levels. Their texts stand in each language's tables.csv."""
import csv
import json
import pathlib

TABLES = pathlib.Path(__file__).parent
LANGUAGES = TABLES.parent / "Data/Localization"
names = {}


def text(key, name=""):
    """The key of a text. A new name stands as it is in every language until somebody translates it there."""
    names[key] = name
    return key


def write(name, table):
    (TABLES / f"{name}.json").write_text(lines(table) + "\n", encoding="utf-8")


def lines(value, indent=0, width=110):
    """JSON with one record a line as far as lines go."""
    flat = json.dumps(value, ensure_ascii=False)
    if len(flat) + indent <= width or not isinstance(value, (dict, list)):
        return flat
    pad = " " * (indent + 1)
    if isinstance(value, dict):
        inner = [f"{json.dumps(key)}: {lines(entry, indent + 1, width)}" for key, entry in value.items()]
    else:
        inner = [lines(entry, indent + 1, width) for entry in value]
    return "[{"[isinstance(value, dict)] + f"\n{pad}" + f",\n{pad}".join(inner) + "\n" + " " * indent + "]}"[isinstance(value, dict)]


# Levels: four landscapes, three difficulties.
LEVELS = [
    ("TRACK_DESERT_LOW_1", "Desert", "EASY", "Dune Hop"),
    ("TRACK_DESERT_MED_2", "Desert", "MEDIUM", "Mesa Run"),
    ("TRACK_DESERT_HIGH_3", "Desert", "HARD", "Rattler Ridge"),
    ("TRACK_FOREST_LOW_3", "Forest", "EASY", "Fern Alley"),
    ("TRACK_FOREST_MED_1", "Forest", "MEDIUM", "Timberline"),
    ("TRACK_FOREST_HIGH_2", "Forest", "HARD", "Black Root"),
    ("TRACK_CITY_LOW_2", "CityOutskirts", "EASY", "Lot Nine"),
    ("TRACK_CITY_MED_3", "CityOutskirts", "MEDIUM", "Freight Yard"),
    ("TRACK_CITY_HIGH_1", "CityOutskirts", "HARD", "Quarry Drop"),
    ("TRACK_SWAMP_LOW_2", "Swamp", "EASY", "Frog Hop"),
    ("TRACK_SWAMP_MED_1", "Swamp", "MEDIUM", "Boardwalk"),
    ("TRACK_SWAMP_HIGH_3", "Swamp", "HARD", "Gator Teeth"),
]
# A duel's title is its opponent's name.
TUTORIAL_SCENES = {"Tutorial": None, "Tutorial2": None,
                   "Desert_low_04_FTUE1": "OPPONENT_DOG_NAME", "Desert_low_04_FTUE2": "OPPONENT_DALEN_NAME"}


def levels():
    ladder = [dict(id=id, scene=id, name=text(id + "_NAME", name), difficulty=difficulty, inRandomPool=True, biome=biome)
              for id, biome, difficulty, name in LEVELS]
    school = text("TRACK_TUTORIAL_NAME", "Riding School")
    return ladder + [dict(id=scene.upper(), scene=scene, name=name or school, difficulty="EASY", inRandomPool=False,
                          biome="Tutorial") for scene, name in TUTORIAL_SCENES.items()]


# Bikes. Statistics are points of 870, which the best bike reaches with all its upgrades. Each part has five steps: the
# first ones are cheap and felt at once, the last ones are for those who love the bike. None may be so small that the
# luck of the next jump hides it.
FULL = 870
STEPS = [0.28, 0.19, 0.18, 0.175, 0.175]  # shares of what a part can gain
PRICES = [1.0, 1.9, 3.4, 6.0, 10.0]     # times the tier's first price
SHARES = {  # every part also carries some speed: alone, tires and suspension save little time
    "ENGINE": {"topspeed": 0.55, "acceleration": 0.25},
    "TIRES": {"traction": 1.0, "acceleration": 0.15, "topspeed": 0.25},
    "SUSPENSION": {"suspension": 1.0, "topspeed": 0.32},
    "GEARBOX": {"acceleration": 0.80, "topspeed": 0.20},
}
# The first bikes fly past their landings when they only get faster, so that a beginner would gain nothing.
FIRST_ENGINE = {"topspeed": 0.37, "acceleration": 0.43}
TIERS = {  # base statistic, gain a part, gain of all five ranks, first price, rank tokens of the first rank
    0: (110, 0, 0, 0, 0),
    1: (110, 160, 50, 120, 5),
    2: (250, 150, 45, 300, 6),
    3: (365, 150, 40, 700, 8),
    4: (492, 145, 40, 1300, 10),
    5: (600, 158, 40, 2600, 12),
}
# Engines as content/makers/bikes builds them: class and revolutions.
ENGINES = {
    "2stroke_85": ("ENGINE_CLASS_2STROKE_SMALL", (2600, 12000, 8200, 9900)),
    "2stroke_125": ("ENGINE_CLASS_2STROKE_MEDIUM", (2200, 11500, 7600, 9300)),
    "2stroke_250": ("ENGINE_CLASS_2STROKE_LARGE", (1900, 9500, 6200, 7700)),
    "4stroke_250": ("ENGINE_CLASS_4STROKE_SMALL", (1900, 13500, 9000, 11000)),
    "4stroke_350": ("ENGINE_CLASS_4STROKE_MEDIUM", (1800, 12500, 8200, 10200)),
    "4stroke_450": ("ENGINE_CLASS_4STROKE_LARGE", (1700, 11000, 7000, 9000)),
    "electric": ("ENGINE_CLASS_ELECTRIC", (1000, 14000, 8500, 11500)),
}

# id, tree, maker, model, nickname, folder of its parts, engine that it sounds like, own paint job, cm3, tier, character: where
# top speed, acceleration, suspension and traction are better and worse than usual in the tier. New ones go to the end: their
# place decides which perks their paint jobs have.
BIKES = [
    ("BIKE_TIER_1_KTM_125XC", "KTM_1", "HALBREK", "HX 125", "Magpie", "hx125", "2stroke_125", "ember", 125, 1, (8, 0, -4, -4)),
    ("BIKE_TIER_1_KTM_85SX", "KTM_1", "HALBREK", "HX 85", "Wasp", "hx85", "2stroke_85", "ember", 85, 1, (-10, 10, 0, 0)),
    ("BIKE_TIER_2_HALBREK_150", "KTM_1", "HALBREK", "HX 150", "Lynx", "hx150", "2stroke_125", "ember", 150, 2, (0, 10, 0, -10)),
    ("BIKE_TIER_3_HALBREK_250", "KTM_1", "HALBREK", "HX 250", "Coyote", "hx250", "4stroke_250", "ember", 250, 3, (5, 5, -15, 5)),
    ("BIKE_TIER_4_HALBREK_350", "KTM_1", "HALBREK", "HX 350", "Stag", "hx350", "4stroke_350", "ember", 350, 4, (0, -10, 20, -10)),
    ("BIKE_TIER_5_HALBREK_450", "KTM_1", "HALBREK", "HX 450", "Thunderhead", "hx450", "4stroke_450", "ember", 450, 5, (20, 10, -20, -10)),
    ("BIKE_TIER_1_UNBRANDED_125", "UNBRANDED_2", "TARNWICK", "Rill 125", "Sparrow", "rill125", "2stroke_125", "pine", 125, 1, (-5, -5, 5, 5)),
    ("BIKE_TIER_2_UNBRANDED_250", "UNBRANDED_2", "TARNWICK", "Rill 250", "Otter", "rill250", "4stroke_250", "pine", 250, 2, (-10, -10, 10, 10)),
    ("BIKE_TIER_3_UNBRANDED_250", "UNBRANDED_2", "TARNWICK", "Brook 250", "Badger", "brook250", "2stroke_250", "pine", 250, 3, (15, 15, -15, -15)),
    ("BIKE_TIER_4_UNBRANDED_VOLT", "UNBRANDED_2", "TARNWICK", "Volt", "Hummingbird", "volt", "electric", "pine", 0, 4, (-20, 40, 0, -20)),
    ("BIKE_TIER_5_UNBRANDED_450", "UNBRANDED_2", "TARNWICK", "Torrent 450", "Grizzly", "torrent450", "4stroke_450", "pine", 450, 5, (-10, -10, 0, 20)),
    ("TUTORIAL_BIKE_BRESKO", "", "TARNWICK", "Bresko", "Bresko", "bresko", "2stroke_125", "pine", 125, 0, (0, 0, 0, 0)),
    ("BIKE_TIER_2_HALBREK_TRIALS", "KTM_1", "HALBREK", "Tor 200", "Ibex", "tor200", "2stroke_125", "ember", 200, 2, (-15, 5, -5, 15)),
    ("BIKE_TIER_3_HALBREK_TRACKER", "KTM_1", "HALBREK", "Oval 450", "Cheetah", "oval450", "4stroke_450", "ember", 450, 3, (20, 5, -5, -20)),
    ("BIKE_TIER_5_HALBREK_TWIN", "KTM_1", "HALBREK", "Colossus 900", "Bison", "colossus900", "4stroke_450", "ember", 900, 5, (5, -25, 25, -5)),
    ("BIKE_TIER_1_UNBRANDED_BALLOON", "UNBRANDED_2", "TARNWICK", "Puddle 110", "Bullfrog", "puddle110", "4stroke_250", "pine", 110, 1, (-10, -5, 10, 5)),
    ("BIKE_TIER_2_UNBRANDED_SCRAMBLER", "UNBRANDED_2", "TARNWICK", "Weir 250", "Heron", "weir250", "4stroke_350", "pine", 250, 2, (15, -5, -10, 0)),
    ("BIKE_TIER_4_UNBRANDED_RALLY", "UNBRANDED_2", "TARNWICK", "Tideway 450", "Albatross", "tideway450", "4stroke_450", "pine", 450, 4, (25, -25, 10, -10)),
]
# What the two paint jobs for sale cost, from the tier of their bike: a ladder racer earns some gold a week and a few store
# tokens a day.
PRICE_OF_PAINT = [lambda tier: {}, lambda tier: {"HARD_CURRENCY": 10 + 10 * tier},
                  lambda tier: {"TOKEN_STORE_CURRENCY": 20 + 20 * tier, "HARD_CURRENCY": 15 + 20 * tier}]
# The perks of these two, bike after bike: every kind is somewhere, and the useful ones are early.
PERKS_OF_PAINT = ["CASH", "TECH", "BIKE_TOKEN", "REPUTATION", "FUEL", "CASH_BOOST", "SMALL_CHANGE", "TECH_BOOST", "MENTOR_TOKEN", "GOLD",
                  "STORE_TOKENS", "TEAM", "TICKETS"]


def perks_of_paint(bike, place):
    """One perk for each paint job that is sold."""
    return ["PERK_" + PERKS_OF_PAINT[(2 * [each[0] for each in BIKES].index(bike) + place - 1) % len(PERKS_OF_PAINT)]] if place else []


def bike_parts(folder, paint):
    """What content/makers/bikes put together; the ending names the colours."""
    parts = json.loads((TABLES.parent / "models/Streamable/Bikeparts" / folder / "parts.json").read_text())
    return [dict(attachPoint="BIKE_" + part.upper(), prefabsList=[f"{parts[part]}.{folder}_{paint}"])
            for part in ("frame", "engine", "body", "cockpit", "fork", "front_wheel", "rear_wheel", "swingarm", "rear_coilspring")]


def bike_tables():
    bikes, upgrades, skins = [], [], []
    for id, _, maker, model, nickname, folder, engine, own, size, tier, character in BIKES:
        engine_class, (idle, redline, whiteline, greenline) = ENGINES[engine]
        bikes.append(dict(id=id, name=text(id + "_NAME", model), nickname=text(id + "_NICKNAME", nickname),
                          rpmLimits=dict(idle=idle, redline=redline, whiteline=whiteline, greenline=greenline),
                          engineSize=size, engineClass=engine_class, tier=tier,
                          manufacturer=text("MANUFACTURER_" + maker, maker.capitalize()), upgradeId=id,
                          alwaysUnlocked=False, hidden=tier == 0))
        upgrades.append(upgrade_table(id, tier, character))
        for place, paint in enumerate([own, "glacier", "nightfall"] if tier else [own]):
            skin = f"{id}_{paint.upper()}"
            skins.append(dict(id=skin, name=text("PAINT_" + paint.upper(), paint.capitalize()), bikeId=id,
                              defaultSkin=place == 0, price=PRICE_OF_PAINT[place](tier),
                              avatarAssembly=dict(id=skin, assemblyPoints=bike_parts(folder, paint)), perks=perks_of_paint(id, place)))
    return dict(maxBikePerformance=FULL, maxBikeVisualPower=FULL, bikes=bikes), dict(bikes=upgrades), dict(skins=skins)


def upgrade_table(id, tier, character):
    base, gain, rank_gain, first_price, first_tokens = TIERS[tier]
    stats = dict(zip(("topSpeed", "acceleration", "suspension", "traction"), (base + c for c in character)))

    def line(part):
        shares = FIRST_ENGINE if (part, tier) == ("ENGINE", 1) else SHARES[part]
        return [dict(definitionId=f"UPGRADE_{part}_{i + 1}", price={"SOFT_CURRENCY": round(first_price * price / 10) * 10},
                     statChanges={stat: round(gain * step * share) for stat, share in shares.items()})
                for i, (step, price) in enumerate(zip(STEPS, PRICES))]

    ranks = [dict(definitionId=f"UPGRADE_RANK_{i + 1}", price={"BIKE_RANK_TOKEN": first_tokens * 2 ** i},
                  statChanges={stat.lower(): rank_gain // 5 for stat in stats}) for i in range(5)]
    lines_ = dict(engine=line("ENGINE"), tires=line("TIRES"), suspension=line("SUSPENSION"), gearbox=line("GEARBOX"), rank=ranks)
    return dict(id=id, baseStats=stats, upgrades=lines_ if tier else dict.fromkeys(lines_, []))


# How bikes ride. Forces are newtons on a bike of 5 kg; at racing speed its rear tire holds it back with about 25 of
# them. After a change, `./test ride` tells whether skill still pays on every level, and every upgrade too.
# Penalties must fall as their statistic rises. Down-force grows while the finger stays down. In the first half second it
# hardly depends on the suspension, or a better one would drop a rider who always holds short of the landing, and a worn-out
# bike into the canyons. After that it is strong: the best bikes fly for two seconds, and skill only pays on them when they
# still come down on their slopes.
def physics():
    def span(low, high):
        return dict(minValue=low, maxValue=high)

    def curve(*points):
        """Straight lines through (time, value)."""
        slopes = [round((b[1] - a[1]) / (b[0] - a[0]), 6) for a, b in zip(points, points[1:])]
        return dict(keypoints=[dict(time=time, value=value, inTangent=before, outTangent=after, inWeight=0, outWeight=0, weightMode="none")
                               for (time, value), before, after in zip(points, slopes[:1] + slopes, slopes + slopes[-1:])])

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
                   cornerEnginePowerLoss=0.2, cornerEnginePowerLossAfterPenalty=0.9, cornerOvershootDistance=span(19, 26),
                   cornerPeakDriftAngle=50,  # below 45 no wheel ever reaches the edge
                   cornerDriftCurve=curve((0, 0), (0.5, 0.55), (1, 1)), cornerPointsCurve=curve((0, 0), (0.3, 0.018), (1, 0.08)),
                   cornerCounterSteerWeight=0.3, cornerPenaltyDuration=1.4, cornerPenaltyCurve=curve((0, 1), (1, 0.3)))
    moves = dict(scrubFromSpeed=curve((0, 0.4), (1, 1)), scrubFailLimit=0.8, scrubTriggerSpeed=span(0.3, 0.9),
                 scrubDuration=span(0.45, 0.68), scrubDownforce=7, scrubBoostForce=26,
                 tricksBoostCurve=boost, tricksBoostDuration=2)
    return dict(by_statistic, staticPhysicsData=ground | air | landings | corners | moves)


# Icons of the upgrade steps; all steps of a part share their icon and their texts.
PARTS_OF_UPGRADES = {"ENGINE": "engine", "TIRES": "wheel", "SUSPENSION": "suspension", "GEARBOX": "gearbox", "RANK": "star"}


def upgrade_parts():
    icons = [dict(id=part, outline=icon, fill=icon) for part, icon in PARTS_OF_UPGRADES.items()]
    (TABLES.parent / "Data/ImageData/UpradeIconDatabase.json").write_text(lines(icons) + "\n")
    folder = TABLES.parent / "Data/Definitions"
    folder.mkdir(exist_ok=True)
    with open(folder / "UpgradePartDefinitionDatabase.csv", "w", newline="") as file:
        rows = csv.writer(file, lineterminator="\n")
        rows.writerows([("id", "icons", "header", "description"), ("DEFAULTS", "", "", "")])
        for part in PARTS_OF_UPGRADES:
            keys = text("UPGRADE_" + part), text(f"UPGRADE_{part}_DESCRIPTION")
            rows.writerows((f"UPGRADE_{part}_{step}", part, *keys) for step in range(1, 6))


# The tech trees as they are drawn: three columns, rows from the bottom up. A bike leads to those named after it, which
# stand one row higher. A name without a bike is one that is announced. The first bike of a tree is open to everybody.
# A new bike is a line here; nothing else has to be drawn.
TREES = {
    "KTM_1": ("Ridgeline", "MANUFACTURER_KTM", [
        ("BIKE_TIER_1_KTM_125XC", 1, 0, ["BIKE_TIER_1_KTM_85SX", "BIKE_TIER_2_HALBREK_150", "BIKE_TIER_2_HALBREK_TRIALS"]),
        ("BIKE_TIER_1_KTM_85SX", 0, 1, ["BIKE_TIER_3_HALBREK_250"]),
        ("BIKE_TIER_2_HALBREK_150", 1, 1, ["BIKE_TIER_3_HALBREK_250"]),
        ("BIKE_TIER_2_HALBREK_TRIALS", 2, 1, ["BIKE_TIER_3_HALBREK_TRACKER"]),
        ("BIKE_TIER_3_HALBREK_250", 0, 2, ["BIKE_TIER_4_HALBREK_350"]),
        ("BIKE_TIER_3_HALBREK_TRACKER", 2, 2, ["BIKE_TIER_4_HALBREK_350", "SOON_RIDGELINE"]),
        ("BIKE_TIER_4_HALBREK_350", 1, 3, ["BIKE_TIER_5_HALBREK_450", "BIKE_TIER_5_HALBREK_TWIN"]),
        ("SOON_RIDGELINE", 2, 3, ["BIKE_TIER_5_HALBREK_TWIN"]),
        ("BIKE_TIER_5_HALBREK_450", 0, 4, []),
        ("BIKE_TIER_5_HALBREK_TWIN", 2, 4, []),
    ]),
    "UNBRANDED_2": ("Outland", "UNBRANDED", [
        ("BIKE_TIER_1_UNBRANDED_125", 1, 0, ["BIKE_TIER_1_UNBRANDED_BALLOON", "BIKE_TIER_2_UNBRANDED_250", "BIKE_TIER_2_UNBRANDED_SCRAMBLER"]),
        ("BIKE_TIER_1_UNBRANDED_BALLOON", 0, 1, ["SOON_OUTLAND"]),
        ("BIKE_TIER_2_UNBRANDED_250", 1, 1, ["BIKE_TIER_3_UNBRANDED_250"]),
        ("BIKE_TIER_2_UNBRANDED_SCRAMBLER", 2, 1, ["BIKE_TIER_3_UNBRANDED_250"]),
        ("SOON_OUTLAND", 0, 2, ["BIKE_TIER_4_UNBRANDED_VOLT"]),
        ("BIKE_TIER_3_UNBRANDED_250", 1, 2, ["BIKE_TIER_4_UNBRANDED_VOLT", "BIKE_TIER_4_UNBRANDED_RALLY"]),
        ("BIKE_TIER_4_UNBRANDED_VOLT", 0, 3, ["BIKE_TIER_5_UNBRANDED_450"]),
        ("BIKE_TIER_4_UNBRANDED_RALLY", 2, 3, ["BIKE_TIER_5_UNBRANDED_450", "SOON_OUTLAND_SUMMIT"]),
        ("BIKE_TIER_5_UNBRANDED_450", 1, 4, []),
        ("SOON_OUTLAND_SUMMIT", 2, 4, []),
    ]),
}


def tech_trees():
    unlock = {1: 60, 2: 250, 3: 900, 4: 4500, 5: 11000}
    price = {1: 500, 2: 2850, 3: 12000, 4: 28000, 5: 165000}
    tiers = {bike[0]: bike[9] for bike in BIKES}

    def node(bike, slot, leads_to):
        known = bike in tiers
        return dict(id="NODE_" + bike, unlockBikeId=bike if known else "", unlockPrice=unlock[tiers[bike]] if known else 0,
                    purchasePrice={"SOFT_CURRENCY": price[tiers[bike]]} if known else {}, visualSlotId=slot,
                    connectedNodes=["NODE_" + other for other in leads_to], comingSoon=not known)

    trees = []
    for tree, (name, color, bikes) in TREES.items():
        draw_tree(tree, bikes)
        nodes = [node(bike, f"SLOT_{column}_{row}", leads_to) for bike, column, row, leads_to in bikes]
        trees.append(dict(id=tree, name=text("TECH_TREE_" + tree, name), icon="TECH_TREE_" + tree, color=color, rootNodes=[nodes[0]["id"]], nodeData=nodes, hidden=False))
    return dict(techTrees=trees)


def draw_tree(tree, bikes):
    """The layout that the garage fills: a slot for each card, and the paths between them behind the cards."""
    wide, high, gap_x, gap_y, left, line = 142, 130, 13, 38, 14, 6
    places = {bike: (column, row) for bike, column, row, _ in bikes}
    rows = 1 + max(row for _, row in places.values())

    def middle(column):
        return left + column * (wide + gap_x) + wide // 2

    def bottom(row):
        return 16 + row * (high + gap_y)

    def stroke(x, y, width, height):
        return f'      <use template="garage/path" x="{x}" y="{y}" width="{width}" height="{height}"/>\n'

    paths = []
    for bike, column, row, leads_to in bikes:
        for other in leads_to:
            to, above = places[other]
            assert above == row + 1, f"{other} must stand one row above {bike}"
            start, bend, end = bottom(row) + high, bottom(row) + high + gap_y // 2, bottom(above)
            strokes = [stroke(middle(column) - line // 2, start - 4, line, bend - start + 4 + line // 2),
                       stroke(middle(to) - line // 2, bend - line // 2, line, end - bend + 4 + line // 2)]
            if to != column:
                strokes.append(stroke(min(middle(column), middle(to)) - line // 2, bend - line // 2, abs(middle(to) - middle(column)) + line, line))
            paths.append(f'    <object name="Path">\n      <TechTreeConnector connections="NODE_{bike}, NODE_{other}"/>\n' + "".join(strokes) + "    </object>\n")
    slots = [f'    <object name="SLOT_{column}_{row}" anchor="bottom left" size="{wide} {high}" margin="{left + column * (wide + gap_x)} 0 0 {bottom(row)}">'
             f'<TechTreeSlot id="SLOT_{column}_{row}"/></object>\n' for _, column, row, _ in bikes]
    folder = TABLES.parent / "garage/trees"
    folder.mkdir(parents=True, exist_ok=True)
    (folder / f"{tree.lower()}.xml").write_text(
        "<!-- Drawn by content/tables/make.py. -->\n<template name=\"Tree\">\n"
        f'  <object name="{{name}}" anchor="top" size="480 {bottom(rows) - gap_y + 20}">\n' + "".join(paths + slots) + "  </object>\n</template>\n")


# Clothing. An outfit dresses the whole rider below the helmet; the body comes with it. A place that an item names without a
# part is cleared when the item is put on.
def rider(gender, slots):
    return [dict(attachPoint="RIDER_" + slot, prefabsList=[part if part[0].isupper() else f"{gender}/{part}" for part in parts])
            for slot, *parts in slots if parts != ["braid"] or gender == "female"]


def item(id, group, unlock_group, name, slots):
    icon = {"male": id.lower(), "female": id.lower() + "_female" * (group in ("Outfit", "Top"))}
    genders = {gender: dict(icon=icon[gender], assembly=dict(id=f"{id}_{gender.upper()}", assemblyPoints=rider(gender, slots)))
               for gender in ("male", "female")}
    return dict(id=id, group=group, unlockGroup=unlock_group, name=text(id + "_NAME", name), **genders)


def outfit(unlock_group, name, neck_brace=False, chest_guard=False):
    gear = name.lower()
    body = [("HEAD", "head"), ("EYES", "eyes"), ("HAIR", "hair"), ("ACCESSORY", "braid"),
            ("ARMOR_NECKBRACE", *["neckbrace-" + gear] * neck_brace), ("ARMOR_CHEST", *["chest-" + gear] * chest_guard)]
    return item("CLOTHING_OUTFIT_" + name.upper(), "Outfit", unlock_group, name, body + [
        (slot, f"{slot.lower()}-{gear}") for slot in ("JERSEY", "TROUSERS", "GLOVES", "BOOTS")])


# Who begins has what belongs to "START"; the README beside this file tells where the rest comes from.
def clothing():
    def top(id, unlock_group, name, *parts):
        return item("CLOTHING_TOP_" + id, "Top", unlock_group, name, [("TOP", *parts)])

    def on_back(id, unlock_group, name, *parts):
        return item("CLOTHING_ACCESSORY_" + id, "Accessory", unlock_group, name, [("ARMOR_BACK", *parts)])

    def worn(group, name, unlock_group=None):
        id = f"{group}_{name}".upper()
        return item("CLOTHING_" + id, group, unlock_group or id, name, [(group.upper(), f"{group}/{name.lower()}")])

    items = [
        outfit("START", "Skarn", neck_brace=True),
        outfit("START", "Torvek", neck_brace=True, chest_guard=True),
        outfit("START", "Brakk"),
        outfit("OUTFIT_NIGHTCREW", "Nightcrew"),
        outfit("OUTFIT_BENGAL", "Bengal"),
        outfit("OUTFIT_ORBIT", "Orbit", neck_brace=True, chest_guard=True),
        outfit("OUTFIT_MARROW", "Marrow"),
        top("NONE", "START", "Race jersey"),
        top("CANYON", "START", "Dustline", "tops/tee-canyon", "arms"),
        top("TIMBER", "TOP_TIMBER", "Timber", "tops/shirt-timber", "arms"),
        top("RIDGEBACK", "TOP_RIDGEBACK", "Ridgeback", "tops/hoodie-ridgeback", "arms"),
        top("OUTLAW", "TOP_OUTLAW", "Outlaw", "tops/vest-outlaw", "arms"),
        top("CAFE", "TOP_CAFE", "Rocket Cafe", "tops/jacket-cafe", "arms"),
        on_back("NONE", "START", "Nothing"),
        on_back("SCARF", "START", "Checkered scarf", "back/checked-scarf"),
        on_back("PACK", "ACCESSORY_PACK", "Far Out pack", "back/trail-pack"),
        on_back("FOX_TAIL", "ACCESSORY_FOX_TAIL", "Fox tail", "back/fox-tail"),
        on_back("CAPE", "ACCESSORY_CAPE", "Hero's cape", "back/hero-cape"),
        on_back("ROCKET", "ACCESSORY_ROCKET", "Rocket pack", "back/rocket-pack"),
        on_back("WINGS", "ACCESSORY_WINGS", "Raven wings", "back/raven-wings"),
        worn("Helmet", "Corvo", "START"),
        worn("Helmet", "Talon", "START"),
        worn("Helmet", "Dusk", "START"),
        worn("Helmet", "Heritage"),
        worn("Helmet", "Vixen"),
        worn("Helmet", "Rex"),
        worn("Helmet", "Ram"),
        worn("Goggles", "Amber", "START"),
        worn("Goggles", "Lagoon"),
        worn("Goggles", "Violet"),
        worn("Goggles", "Glacier"),
        worn("Goggles", "Aviator"),
        worn("Goggles", "Viper"),
        worn("Helmet", "Laurel"),
        worn("Goggles", "Midas"),
    ]
    sets = [dict(id="FTUE_OUTFIT_" + outfit, name=f"CLOTHING_OUTFIT_{outfit}_NAME", icon="clothing_outfit_" + outfit.lower(),
                 clothing=["CLOTHING_OUTFIT_" + outfit, "CLOTHING_HELMET_" + helmet, "CLOTHING_GOGGLES_AMBER"])
            for outfit, helmet in (("SKARN", "CORVO"), ("TORVEK", "TALON"), ("BRAKK", "DUSK"))]
    return dict(defaultOutfit=sets[0]["id"], clothing=items), dict(outfits=sets)


# How winners celebrate; the numbers are those of the podium's movements.
def victory_animations():
    ids = ["FIST_PUMP", "BIG_JUMP", "TO_THE_SKY", "SALUTE", "STRONG_ARMS", "VICTORY_DANCE", "TAKE_A_BOW", "KELVORA_CAN"]
    return dict(victoryAnimations=[dict(index=place, id=id, title=text("VICTORY_ANIMATION_" + id)) for place, id in enumerate(ids, 1)])


# What paint jobs bring besides their looks, when the race begins: a chance in per cent, and what it multiplies or gives.
# The server applies them (server/races/perks.cpp).
PERKS = {  # icon, colour, category, chance, value
    "CASH": ("cash", "SOFT_CURRENCY", "MULTIPLY_SOFT_CURRENCY", 100, "1.1"),
    "TECH": ("wrench", "TECH_POINTS", "MULTIPLY_TECH_POINTS", 100, "1.1"),
    "REPUTATION": ("trophy", "BIKE_REPUTATION", "MULTIPLY_REPUTATION", 100, "1.1"),
    "CASH_BOOST": ("cash", "HARD_CURRENCY", "MULTIPLY_CASH_BOOST", 100, "1.25"),
    "TECH_BOOST": ("wrench", "HARD_CURRENCY", "MULTIPLY_TECH_BOOST", 100, "1.25"),
    "TICKETS": ("flag", "EVENT_ORANGE", "MULTIPLY_EVENT_TICKETS", 100, "1.5"),
    "TEAM": ("team", "TEAMS_MISSION_TARGET", "MULTIPLY_TEAM_MISSIONS", 100, "1.1"),
    "SMALL_CHANGE": ("cash", "SOFT_CURRENCY", "SoftCurrency", 30, "40"),
    "GOLD": ("gold", "HARD_CURRENCY", "HardCurrency", 10, "1"),
    "STORE_TOKENS": ("token", "TOKEN_STORE_CURRENCY", "StoreTokens", 20, "1"),
    "FUEL": ("fuel", "BOOSTER_FUEL", "Fuel", 15, "1"),
    "MENTOR_TOKEN": ("person", "UNLOCK_MENTOR", "MentorToken", 20, "1"),
    "BIKE_TOKEN": ("star", "HIGHLIGHT_YELLOW", "BikeToken", 25, "1"),
}


def perks():
    write_pictures("PerkIconDatabase", ["id", "texture", "sprite"], [["PERK_" + id, "icons", icon] for id, (icon, *_) in PERKS.items()])
    return [dict(id="PERK_" + id, title=text(f"PERK_{id}_TITLE"), description=text(f"PERK_{id}_DESCRIPTION"),
                 simpleDescription=f"PERK_{id}_DESCRIPTION", icon="PERK_" + id, color=color, category=category, rollChance=chance, value=value)
            for id, (_, color, category, chance, value) in PERKS.items()]


def reputation_track():
    """Leagues of five steps each, and something to collect at each of them and between."""
    leagues = ["BRONZE", "REGIONAL", "SILVER", "GOLD", "INTERNATIONAL", "VETERAN", "CHAMPION", "BIKEHERO", "MASTER",
               "GRANDMASTER", "KELVORA"]
    between = [
        # In the first hour every other of them is something to wear, to ride or to learn, because ranks come only now and then.
        (10, "SOFT_CURRENCY", "150"), (20, "UNLOCK_CLOTHING", "CLOTHING_GOGGLES_LAGOON"), (40, "UNLOCK_SCRUB", ""), (90, "TRAIL_EFFECT", "AUTUMN"),
        (150, "LOOTBOX_FUEL", ""), (210, "UNLOCK_TRICK", ""), (270, "TRAIL_EFFECT", "BUBBLE"),
        (330, "UNLOCK_CLOTHING", "CLOTHING_TOP_TIMBER"), (360, "LOOTBOX_MENTOR_FIXED", "MENTOR_DORVEN"), (390, "LOOTBOX_FUEL", ""),
        (440, "UNLOCK_CLOTHING", "CLOTHING_TOP_RIDGEBACK"), (450, "TRAIL_EFFECT", "FROST"), (480, "LOOTBOX_SMALL", ""), (510, "UNLOCK_CLOTHING", "CLOTHING_ACCESSORY_PACK"),
        (570, "TRAIL_EFFECT", "COSMOS_BLUE"), (600, "UNLOCK_CLOTHING", "CLOTHING_HELMET_HERITAGE"), (630, "TOKEN_STORE_CURRENCY", "15"),
        (690, "UNLOCK_CLOTHING", "CLOTHING_GOGGLES_GLACIER"), (720, "TRAIL_EFFECT", "WISPS_CYAN"),
        (790, "LOOTBOX_BADGER", ""), (810, "LOOTBOX_BOOSTERS", ""), (850, "UNLOCK_DAILY", ""), (1000, "LOOTBOX_MENTOR_FIXED", "MENTOR_MIRSOL"),
        (1300, "UNLOCK_CLOTHING", "CLOTHING_GOGGLES_VIOLET"), (1650, "TRAIL_EFFECT", "RAY_YELLOW"), (1850, "LOOTBOX_CHEETAH", ""),
        (2200, "LOOTBOX_MENTOR_FIXED", "MENTOR_ZAVIRO"), (2500, "TRAIL_EFFECT", "CHERRY"), (2900, "TOKEN_STORE_CURRENCY", "40"),
        (3450, "TRAIL_EFFECT", "DUCKS"), (4000, "HARD_CURRENCY", "30"), (4250, "LOOTBOX_STAG", ""), (4600, "TRAIL_EFFECT", "COMET_ORANGE"),
        (5400, "TOKEN_STORE_CURRENCY", "60"), (5600, "LOOTBOX_ALBATROSS", ""), (5800, "HARD_CURRENCY", "35"), (6100, "UNLOCK_CLOTHING", "CLOTHING_OUTFIT_NIGHTCREW"),
        (6600, "LOOTBOX_SPECIAL", ""), (7400, "LOOTBOX_EPIC", ""), (8300, "TOKEN_STORE_CURRENCY", "70"), (9200, "LOOTBOX_SPECIAL", ""),
        (10500, "TOKEN_STORE_CURRENCY", "80"), (12000, "UNLOCK_CLOTHING", "CLOTHING_ACCESSORY_FOX_TAIL"),
        (14000, "TRAIL_EFFECT", "SPIN_CYAN"), (17500, "LOOTBOX_EPIC", ""), (20000, "UNLOCK_CLOTHING", "CLOTHING_HELMET_VIXEN")]
    tiers = [1, 2, 3, 3, 4, 4, 5, 5, 5, 5, 5]  # of the boxes: the bikes that most have in each league
    # Bikes tell their own, and who meets a mentor gets the same few tokens from each.
    fixed_tiers = {"LOOTBOX_BADGER": 3, "LOOTBOX_CHEETAH": 3, "LOOTBOX_STAG": 4, "LOOTBOX_ALBATROSS": 4, "LOOTBOX_MENTOR_FIXED": 1}
    items, starts = [], []
    mentors = {"INTERNATIONAL_4": "MENTOR_ODRIM", "VETERAN_4": "MENTOR_GRELDA"}  # they come with a rank: their own badge stays hidden
    score = 0
    for place, league in enumerate(leagues):
        box = "LOOTBOX_MEDIUM" if place < 3 else "LOOTBOX_SPECIAL" if place < 8 else "LOOTBOX_EPIC"
        steps = [(box, ""), ("SOFT_CURRENCY", str(200 * (place + 1))), ("LOOTBOX_SMALL", ""),
                 ("HARD_CURRENCY", str(10 + 5 * place)), (("LOOTBOX_TECH", "LOOTBOX_CASH")[place % 2], "")]
        if not place:  # everybody begins with the first mentor
            steps[0] = ("LOOTBOX_MENTOR_FIXED", "MENTOR_KELUNE")
        for step, (type, parameter) in enumerate(steps, 1):
            if mentor := mentors.get(f"{league}_{step}"):
                type, parameter = "UNLOCK_MENTOR", mentor
            items.append(dict(score=score, type="RANK", parameter=f"{league}_{step}", lootboxTier=0))
            items.append(dict(score=score, type=type, parameter=parameter, lootboxTier=tiers[place]))
            starts.append((score, tiers[place]))
            score += 60 * (place + 1)
    for score, type, parameter in between:
        tier = fixed_tiers.get(type) or [tier for start, tier in starts if start <= score][-1]
        items.append(dict(score=score, type=type, parameter=parameter, lootboxTier=tier))
    return sorted(items, key=lambda item: item["score"])


# What teams do together: tiers of four boards, each with six missions and three boxes. Targets are for somebody alone; the
# server raises them with the size of the team. A challenge is a deed that the server counts (server/subjects/deed.h), and what
# follows "On" only chooses the text.
TEAM_DEEDS = {  # icon, how many of them a plain rider does in a race
    "RaceFinished": ("RACE", 1), "RaceWon": ("WIN", 0.4), "Stars": ("STARS", 15), "Boosts": ("BOOSTS", 4),
    "FlawlessCorners": ("CORNERS", 1.2), "DownhillLandings": ("LANDINGS", 1.5), "Scrubs": ("SCRUBS", 1), "Tricks": ("TRICKS", 0.6),
    "CashEarned": ("CASH", 90), "TechPointsEarned": ("TECH", 15), "ReputationEarned": ("REPUTATION", 18),
}
# What everybody has: nobody is kept from a board by his garage.
TEAM_LIMITS = {"": {}, "OnTier": dict(bikeTier="1"), "OnMake": dict(manufacturer="MANUFACTURER_HALBREK"),
               "OnBike": dict(bike="BIKE_TIER_1_KTM_125XC"), "OnLevel": {}}
TEAM_TIERS = [  # races that a board takes somebody alone, points a mission, boxes
    (7, 10, ("LOOTBOX_SMALL", "LOOTBOX_CASH", "LOOTBOX_MEDIUM")),
    (10, 15, ("LOOTBOX_SMALL", "LOOTBOX_TECH", "LOOTBOX_MEDIUM")),
    (13, 20, ("LOOTBOX_FUEL", "LOOTBOX_CASH", "LOOTBOX_SPECIAL")),
    (16, 30, ("LOOTBOX_BOOSTERS", "LOOTBOX_TECH", "LOOTBOX_SPECIAL")),
    (20, 40, ("LOOTBOX_CASH", "LOOTBOX_MEDIUM", "LOOTBOX_EPIC")),
]
TEAM_BOARDS = [  # the last one asks for what newcomers haven't learnt yet: in the first tier, its second half replaces it
    ["RaceFinished", "Stars", "CashEarned", "DownhillLandings", "Boosts", "RaceWon"],
    ["RaceFinishedOnMake", "Stars", "TechPointsEarned", "FlawlessCorners", "RaceWon", "Scrubs/Boosts"],
    ["RaceFinishedOnTier", "StarsOnMake", "ReputationEarned", "Boosts", "DownhillLandings", "RaceFinishedOnLevel/RaceWon"],
    ["RaceFinishedOnBike", "Stars", "CashEarned", "BoostsOnTier", "RaceWon", "Tricks/FlawlessCorners"],
]


def team_mission(tier, board, number, challenge, races):
    deed, _, limit = challenge.partition("On")
    icon, in_a_race = TEAM_DEEDS[deed]
    limits = dict(TEAM_LIMITS[limit and "On" + limit])
    if limits:
        races *= 0.5  # it is also ridden on other bikes
    target = max(round(races * in_a_race), 2)
    if limit == "Level":  # each comes once in a dozen races
        limits, target = dict(level=LEVELS[(5 * tier + board) % len(LEVELS)][0]), 1
    elif target > 20:
        target = round(target / 5) * 5
    return dict(mission=number, challenge=challenge, icon="TEAM_MISSION_" + icon, target=target,
                **limits, reward=f"T{tier}B{board}M{number}")


def team_coop():
    tiers = []
    for tier, (races, points, boxes) in enumerate(TEAM_TIERS, 1):
        boards = []
        for board, challenges in enumerate(TEAM_BOARDS, 1):
            chosen = [challenge.split("/")[-1 if tier == 1 else 0] for challenge in challenges]
            rewards = [dict(type="CompleteBoard" if needed == len(chosen) else "CompleteMissions", target=needed,
                            reward=f"T{tier}B{board}BOX{place}", visualization=box)
                       for place, (needed, box) in enumerate(zip((2, 4, len(chosen)), boxes), 1)]
            boards.append(dict(board=board, rewardLootboxes=rewards,
                               missions=[team_mission(tier, board, number, challenge, races) for number, challenge in enumerate(chosen, 1)]))
        tiers.append(dict(tier=tier, missionPointValue=points, name=f"TEAM_COOP_TIER_{tier}", boards=boards))
    prizes = [(1, "GOLD", "quadruple_chest", 100), (3, "SILVER", "double_chest", 60), (10, "BRONZE", "double_chest", 30)]
    return dict(rewards=dict(completeMission=dict(SOFT_CURRENCY=100)), tiers=tiers, seasonEnd=dict(minDaysInTeam=7, tiers=[
        dict(maxLeaderBoardPosition=place, badgeId="SEASON_BADGE_" + badge, currencyRewards=dict(HARD_CURRENCY=gold),
             lootBoxRewards=[dict(type="", target=0, reward=chest, visualization=chest)]) for place, badge, chest, gold in prizes]))


# Achievements: what is counted (server/achievements/challenges.cpp), and how much of it each level takes. Texts stand in
# each language's achievements.csv, pictures in the UI's bank.
POINTS_OF_LEVELS = [5, 10, 20, 40, 80]
ACHIEVEMENTS = {
    "RIDING": [
        ("RACES", "RacesFinished", 10, 50, 200, 600, 1500),
        ("WINS", "RacesWon", 5, 25, 100, 300, 750),
        ("LEVELS", "LevelsWon", 4, 8, 12),
        ("CLOSE", "CloseWins", 3, 15, 50),
        ("SMALL", "WinsOnFirstBikes", 5, 30, 100),
        ("STORY", "MissionsDone", 6, 18, 30),
        ("CHALLENGES", "ChallengesWon", 5, 25, 75),
    ],
    "SKILL": [
        ("STARS", "Stars", 100, 750, 3000, 9000),
        ("SHOW", "StarsInOneRace", 15, 25, 35),
        ("BOOSTS", "Boosts", 50, 300, 1200, 3000),
        ("CORNERS", "FlawlessCorners", 15, 75, 300, 800),
        ("LANDINGS", "DownhillLandings", 15, 100, 400, 1000),
        ("SCRUBS", "Scrubs", 10, 75, 300),
        ("TRICKS", "Tricks", 10, 60, 250),
        ("PERFECT", "PerfectMoves", 5, 40, 150),
    ],
    "GARAGE": [
        ("PARTS", "PartsUpgraded", 5, 25, 75, 160, 300),
        ("TUNED", "BikesFinished", 1, 3, 6),
        ("BIKES", "BikesOwned", 3, 6, 12),
        ("PAINT", "PaintJobs", 2, 5, 12),
        ("MENTORS", "MentorLevels", 5, 15, 30),
    ],
}
LONG = 10  # of what takes more the game tells level by level


def achievements():
    """The track of rewards that their points open stands in custom_reward_tracks.json."""
    return dict(rewardTrackId="ACHIEVEMENTS", achievements=[
        dict(id=id, category=category, challenge=counted, onlyLevelProgress=targets[-1] > LONG, levels=[
            dict(target=target, reward=dict(achievementPoints=points), title="ACHIEVEMENT_" + id,
                 description=f"ACHIEVEMENT_{id}_TEXT", localizationVariables=[str(target)])
            for target, points in zip(targets, POINTS_OF_LEVELS)])
        for category, items in ACHIEVEMENTS.items() for id, counted, *targets in items])


def write_pictures(name, columns, rows):
    """A table of pictures below content/pictures: the row DEFAULTS fills blank cells."""
    folder = TABLES.parent / "Data" / "ImageData"
    folder.mkdir(parents=True, exist_ok=True)
    lines = [columns, ["DEFAULTS"] + [""] * (len(columns) - 1)] + rows
    (folder / f"{name}.csv").write_text("".join(",".join(line) + "\n" for line in lines))


def bike_pictures():
    """bikepictures takes them, one a paint job."""
    owns = {bike[0]: f"{bike[5]}_{bike[7]}" for bike in BIKES}
    write_pictures("BikeImageDatabase", ["id", "portrait", "reward", "special"],
                   [[id, picture, "rewards/" + picture, "specials/" + picture] for id, picture in owns.items()])
    paints = [(bike, paint) for bike in BIKES for paint in ([bike[7], "glacier", "nightfall"] if bike[9] else [bike[7]])]
    write_pictures("BikeSkinImageDatabase", ["id", "texture", "sprite"],
                   [[f"{bike[0]}_{paint.upper()}", f"{bike[5]}_{paint}", f"{bike[5]}_{paint}"] for bike, paint in paints])


def add_names():
    for table in LANGUAGES.glob("*/tables.csv"):
        with open(table, "r+", newline="", encoding="utf-8") as file:
            known = {row[0] for row in csv.reader(file)}
            new = [(key, name) for key, name in names.items() if key not in known]
            if missing := [key for key, name in new if not name]:
                raise SystemExit(f"{table} lacks {', '.join(missing)}")
            csv.writer(file, lineterminator="\n").writerows(new)


def main():
    write("levels", levels())
    write_pictures("TrackImageDatabase", ["id", "texture", "sprite"], [[level["id"]] * 3 for level in levels()])
    bikes, upgrades, skins = bike_tables()
    bike_pictures()
    write("bikes_2_3_2", bikes)
    write("bike_upgrades", upgrades)
    write("physics_mapper", physics())
    write("bike_skins", skins)
    write("tech_tree", tech_trees())
    upgrade_parts()
    clothes, outfits = clothing()
    write("clothing_1_1_0", clothes)
    write("ftue_outfits_1_1_0", outfits)
    write("perks", perks())
    write("victory_animations", victory_animations())
    write("reputation_track_rewards_1_1_0", reputation_track())
    write("team_coop", team_coop())
    write("achievements", achievements())
    add_names()



if __name__ == "__main__":
    main()
