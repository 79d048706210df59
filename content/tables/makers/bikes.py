"""The bikes, their upgrades and their paint jobs."""
import json
from collections import namedtuple

from makers.perks import perk_of_paint
from makers.writing import CONTENT, text, write, write_database

# Statistics are points of 870, which the best bike reaches with all its upgrades. Each part has five steps: the first
# ones are cheap and felt at once, the last ones are for those who love the bike. None may be so small that the luck of
# the next jump hides it.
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
# All steps of a part share their icon and their texts.
ICONS = {"ENGINE": "engine", "TIRES": "wheel", "SUSPENSION": "suspension", "GEARBOX": "gearbox", "RANK": "star"}

# What a new bike has of each statistic, and what the steps of a part and all ranks add; then prices: the first step of a
# part, the first rank, and the bike, which tech points unlock.
Tier = namedtuple("Tier", "statistic part_gain rank_gain step_price rank_tokens tech_points price")
TIERS = [
    Tier(110, 0, 0, 0, 0, 0, 0),  # the tutorial's
    Tier(110, 160, 50, 120, 5, 60, 500),
    Tier(250, 150, 45, 300, 6, 250, 2850),
    Tier(365, 150, 40, 700, 8, 900, 12000),
    Tier(492, 145, 40, 1300, 10, 4500, 28000),
    Tier(600, 158, 40, 2600, 12, 11000, 165000),
]

# Engines as content/makers/bikes builds them, with their revolutions.
Engine = namedtuple("Engine", "kind idle redline whiteline greenline")
ENGINES = {
    "2stroke_85": Engine("ENGINE_CLASS_2STROKE_SMALL", 2600, 12000, 8200, 9900),
    "2stroke_125": Engine("ENGINE_CLASS_2STROKE_MEDIUM", 2200, 11500, 7600, 9300),
    "2stroke_250": Engine("ENGINE_CLASS_2STROKE_LARGE", 1900, 9500, 6200, 7700),
    "4stroke_250": Engine("ENGINE_CLASS_4STROKE_SMALL", 1900, 13500, 9000, 11000),
    "4stroke_350": Engine("ENGINE_CLASS_4STROKE_MEDIUM", 1800, 12500, 8200, 10200),
    "4stroke_450": Engine("ENGINE_CLASS_4STROKE_LARGE", 1700, 11000, 7000, 9000),
    "electric": Engine("ENGINE_CLASS_ELECTRIC", 1000, 14000, 8500, 11500),
}

# The folder has its parts, the engine is what it sounds like, the paint its own paint job, the size is in cm3. Character:
# where top speed, acceleration, suspension and traction are better and worse than usual in the tier. New ones go to the
# end: their place decides which perks their paint jobs have.
Bike = namedtuple("Bike", "id maker model nickname folder engine paint size tier character")
BIKES = [
    Bike("BIKE_TIER_1_KTM_125XC", "HALBREK", "HX 125", "Magpie", "hx125", "2stroke_125", "ember", 125, 1, (8, 0, -4, -4)),
    Bike("BIKE_TIER_1_KTM_85SX", "HALBREK", "HX 85", "Wasp", "hx85", "2stroke_85", "ember", 85, 1, (-10, 10, 0, 0)),
    Bike("BIKE_TIER_2_HALBREK_150", "HALBREK", "HX 150", "Lynx", "hx150", "2stroke_125", "ember", 150, 2, (0, 10, 0, -10)),
    Bike("BIKE_TIER_3_HALBREK_250", "HALBREK", "HX 250", "Coyote", "hx250", "4stroke_250", "ember", 250, 3, (5, 5, -15, 5)),
    Bike("BIKE_TIER_4_HALBREK_350", "HALBREK", "HX 350", "Stag", "hx350", "4stroke_350", "ember", 350, 4, (0, -10, 20, -10)),
    Bike("BIKE_TIER_5_HALBREK_450", "HALBREK", "HX 450", "Thunderhead", "hx450", "4stroke_450", "ember", 450, 5, (20, 10, -20, -10)),
    Bike("BIKE_TIER_1_UNBRANDED_125", "TARNWICK", "Rill 125", "Sparrow", "rill125", "2stroke_125", "pine", 125, 1, (-5, -5, 5, 5)),
    Bike("BIKE_TIER_2_UNBRANDED_250", "TARNWICK", "Rill 250", "Otter", "rill250", "4stroke_250", "pine", 250, 2, (-10, -10, 10, 10)),
    Bike("BIKE_TIER_3_UNBRANDED_250", "TARNWICK", "Brook 250", "Badger", "brook250", "2stroke_250", "pine", 250, 3, (15, 15, -15, -15)),
    Bike("BIKE_TIER_4_UNBRANDED_VOLT", "TARNWICK", "Volt", "Hummingbird", "volt", "electric", "pine", 0, 4, (-20, 40, 0, -20)),
    Bike("BIKE_TIER_5_UNBRANDED_450", "TARNWICK", "Torrent 450", "Grizzly", "torrent450", "4stroke_450", "pine", 450, 5, (-10, -10, 0, 20)),
    Bike("TUTORIAL_BIKE_BRESKO", "TARNWICK", "Bresko", "Bresko", "bresko", "2stroke_125", "pine", 125, 0, (0, 0, 0, 0)),
    Bike("BIKE_TIER_2_HALBREK_TRIALS", "HALBREK", "Tor 200", "Ibex", "tor200", "2stroke_125", "ember", 200, 2, (-15, 5, -5, 15)),
    Bike("BIKE_TIER_3_HALBREK_TRACKER", "HALBREK", "Oval 450", "Cheetah", "oval450", "4stroke_450", "ember", 450, 3, (20, 5, -5, -20)),
    Bike("BIKE_TIER_5_HALBREK_TWIN", "HALBREK", "Colossus 900", "Bison", "colossus900", "4stroke_450", "ember", 900, 5, (5, -25, 25, -5)),
    Bike("BIKE_TIER_1_UNBRANDED_BALLOON", "TARNWICK", "Puddle 110", "Bullfrog", "puddle110", "4stroke_250", "pine", 110, 1, (-10, -5, 10, 5)),
    Bike("BIKE_TIER_2_UNBRANDED_SCRAMBLER", "TARNWICK", "Weir 250", "Heron", "weir250", "4stroke_350", "pine", 250, 2, (15, -5, -10, 0)),
    Bike("BIKE_TIER_4_UNBRANDED_RALLY", "TARNWICK", "Tideway 450", "Albatross", "tideway450", "4stroke_450", "pine", 450, 4, (25, -25, 10, -10)),
]

# What the own paint job and the two for sale cost, from the tier of their bike: a ladder racer earns some gold a week and
# a few store tokens a day.
PRICE_OF_PAINT = [lambda tier: {}, lambda tier: {"HARD_CURRENCY": 10 + 10 * tier},
                  lambda tier: {"TOKEN_STORE_CURRENCY": 20 + 20 * tier, "HARD_CURRENCY": 15 + 20 * tier}]


def make():
    write("tables/bikes_2_3_2", dict(maxBikePerformance=FULL, maxBikeVisualPower=FULL,
                                     bikes=[entry(bike) for bike in BIKES]))
    write("tables/bike_upgrades", dict(bikes=[upgrades(bike) for bike in BIKES]))
    upgrade_texts()
    paint_jobs()


def entry(bike):
    engine = ENGINES[bike.engine]
    return dict(id=bike.id, name=text(bike.id + "_NAME", bike.model),
                nickname=text(bike.id + "_NICKNAME", bike.nickname),
                rpmLimits=dict(idle=engine.idle, redline=engine.redline, whiteline=engine.whiteline,
                               greenline=engine.greenline),
                engineSize=bike.size, engineClass=engine.kind, tier=bike.tier,
                manufacturer=text("MANUFACTURER_" + bike.maker, bike.maker.capitalize()), upgradeId=bike.id,
                alwaysUnlocked=False, hidden=bike.tier == 0)


def upgrades(bike):
    tier = TIERS[bike.tier]
    stats = dict(zip(("topSpeed", "acceleration", "suspension", "traction"),
                     (tier.statistic + better for better in bike.character)))

    def steps(part):
        shares = FIRST_ENGINE if (part, bike.tier) == ("ENGINE", 1) else SHARES[part]
        return [dict(definitionId=f"UPGRADE_{part}_{i}",
                     price={"SOFT_CURRENCY": round(tier.step_price * price / 10) * 10},
                     statChanges={stat: round(tier.part_gain * step * share) for stat, share in shares.items()})
                for i, (step, price) in enumerate(zip(STEPS, PRICES), 1)]

    ranks = [dict(definitionId=f"UPGRADE_RANK_{i + 1}", price={"BIKE_RANK_TOKEN": tier.rank_tokens * 2 ** i},
                  statChanges={stat.lower(): tier.rank_gain // 5 for stat in stats}) for i in range(5)]
    parts = {part.lower(): steps(part) for part in SHARES} | dict(rank=ranks)
    return dict(id=bike.id, baseStats=stats, upgrades=parts if bike.tier else dict.fromkeys(parts, []))


def upgrade_texts():
    write("Data/ImageData/UpradeIconDatabase", [dict(id=part, outline=icon, fill=icon) for part, icon in ICONS.items()])
    write_database("Definitions/UpgradePartDefinitionDatabase", ["id", "icons", "header", "description"],
                   [[f"UPGRADE_{part}_{step}", part, text("UPGRADE_" + part), text(f"UPGRADE_{part}_DESCRIPTION")]
                    for part in ICONS for step in range(1, 6)])


def paint_jobs():
    """bikepictures takes a picture of each."""
    skins, pictures = [], []
    for number, bike in enumerate(BIKES):
        for place, paint in enumerate([bike.paint, "glacier", "nightfall"] if bike.tier else [bike.paint]):
            id, picture = f"{bike.id}_{paint.upper()}", f"{bike.folder}_{paint}"
            skins.append(dict(id=id, name=text("PAINT_" + paint.upper(), paint.capitalize()), bikeId=bike.id,
                              defaultSkin=place == 0, price=PRICE_OF_PAINT[place](bike.tier),
                              avatarAssembly=dict(id=id, assemblyPoints=assembly(bike.folder, paint)),
                              perks=[perk_of_paint(2 * number + place - 1)] if place else []))
            pictures.append([id, picture, picture])
    write("tables/bike_skins", dict(skins=skins))
    write_database("ImageData/BikeSkinImageDatabase", ["id", "texture", "sprite"], pictures)
    owns = [(bike.id, f"{bike.folder}_{bike.paint}") for bike in BIKES]
    write_database("ImageData/BikeImageDatabase", ["id", "portrait", "reward", "special"],
                   [[id, picture, "rewards/" + picture, "specials/" + picture] for id, picture in owns])


def assembly(folder, paint):
    """What content/makers/bikes put together; the ending names the colours."""
    parts = json.loads((CONTENT / "models/Streamable/Bikeparts" / folder / "parts.json").read_text())
    return [dict(attachPoint="BIKE_" + part.upper(), prefabsList=[f"{parts[part]}.{folder}_{paint}"])
            for part in ("frame", "engine", "body", "cockpit", "fork", "front_wheel", "rear_wheel", "swingarm",
                         "rear_coilspring")]
