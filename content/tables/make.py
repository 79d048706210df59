#!/usr/bin/env python3
"""Writes the tables of bikes, their physics, clothing and levels, and the names in them for every language."""
import csv
import json
import pathlib

TABLES = pathlib.Path(__file__).parent
LANGUAGES = TABLES.parent / "Data/Localization"
ORDER = ["en", "de", "fr", "es", "it", "pt", "ru", "ja", "ko", "zh-hans", "zh-hant"]

texts = {}


def text(key, *translations):
    """A text in the order of ORDER; a single one is a name that every language shares."""
    texts[key] = translations if len(translations) > 1 else translations * len(ORDER)
    assert len(texts[key]) == len(ORDER), key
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
TUTORIAL_SCENES = ["Tutorial", "Tutorial2", "Desert_low_04_FTUE1", "Desert_low_04_FTUE2"]


def levels():
    ladder = [dict(id=id, scene=id, name=text(id + "_NAME", name), difficulty=difficulty, inRandomPool=True, biome=biome)
              for id, biome, difficulty, name in LEVELS]
    school = text("TRACK_TUTORIAL_NAME", "Riding School", "Fahrschule", "École de pilotage", "Escuela de pilotos",
                  "Scuola di guida", "Escola de pilotos", "Школа гонщиков", "ライディングスクール", "라이딩 스쿨", "骑行学校", "騎行學校")
    return ladder + [dict(id=scene.upper(), scene=scene, name=school, difficulty="EASY", inRandomPool=False, biome="Tutorial")
                     for scene in TUTORIAL_SCENES]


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
    2: (215, 170, 55, 300, 6),
    3: (325, 180, 60, 700, 8),
    4: (430, 185, 60, 1500, 10),
    5: (525, 190, 65, 3000, 12),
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

# id, tree, maker, model, nickname, folder and engine of its parts, own paint job, cm3, tier, character: where top speed,
# acceleration, suspension and traction are better and worse than usual in the tier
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
]
PRICE_OF_PAINT = [{}, {"HARD_CURRENCY": 60}, {"HARD_CURRENCY": 120}]  # times the tier
PERKS_OF_PAINT = [[], ["PERK_CASH"], ["PERK_TECH"]]


def bike_parts(folder, engine, paint):
    """Body and cockpit are the bike's own, the rest is shared; the ending names the colours."""
    small = "_small" if engine == "2stroke_85" else ""
    parts = {"BIKE_FRAME": "common/frame", "BIKE_ENGINE": "engines/" + engine, "BIKE_BODY": folder + "/body",
             "BIKE_COCKPIT": folder + "/cockpit", "BIKE_FORK": "common/fork", "BIKE_FRONT_WHEEL": "common/front_wheel" + small,
             "BIKE_REAR_WHEEL": "common/rear_wheel" + small, "BIKE_SWINGARM": "common/swingarm",
             "BIKE_REAR_COILSPRING": "common/rear_coilspring"}
    return [dict(attachPoint=slot, prefabsList=[f"{part}.{folder}_{paint}"]) for slot, part in parts.items()]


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
                              defaultSkin=place == 0, price={c: a * tier for c, a in PRICE_OF_PAINT[place].items()},
                              avatarAssembly=dict(id=skin, assemblyPoints=bike_parts(folder, engine, paint)), perks=PERKS_OF_PAINT[place]))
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
# Penalties must fall as their statistic rises. Down-force hardly rises: it drops a rider who always holds short of the
# landing, and a better suspension would cost him time. A worn-out bike must still clear the canyons with the finger down.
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
        minDownforce=span(12, 14), maxDownforce=span(25, 28),
        minLandingBoost=span(12, 44.6), maxLandingBoost=span(98, 139.3), landingPenaltyForce=span(90, 33.5),
        scrubBoostForce=span(10, 16),
        minCornerBoostForce=span(50, 72), maxCornerBoostForce=span(116, 164),
        cornerPenaltyMin=span(42, 37.5), cornerPenaltyMax=span(85, 77.5),
        softTerrainEnginePowerLoss=span(0.35, 0.1), hillClimbEnginePowerLoss=span(0.45, 0.18),
        trickBoostTier1=span(100, 141.5), trickBoostTier2=span(120, 165.5), trickBoostTier3=span(145, 196))
    ground = dict(enginePowerCurve=curve((0, 0.35), (1, 1)), launchSpeed=span(20, 50), hillClimbAngle=40,
                  hillClimbEnginePowerLossCurve=rising)
    air = dict(airControlTime=0.5, downforceCurve=curve((0, 0.25), (1, 1)), airbrakeNormal=5, airbrakeScrub=1,
               airTorqueFree=14, airTorqueAirControl=14, angularDragDefault=2, angularDragAirControl=20,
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


# Texts and icons of the upgrade steps; all steps of a part share them.
PARTS_OF_UPGRADES = {
    "ENGINE": ("engine", ("Engine", "Motor", "Moteur", "Motor", "Motore", "Motor", "Двигатель", "エンジン", "엔진", "引擎", "引擎"),
               ("More top speed on every straight", "Mehr Höchstgeschwindigkeit auf jeder Geraden",
                "Plus de vitesse de pointe sur chaque ligne droite", "Más velocidad punta en cada recta",
                "Più velocità di punta su ogni rettilineo", "Mais velocidade máxima em cada reta",
                "Выше предельная скорость на каждой прямой", "すべての直線で最高速がアップ", "모든 직선에서 최고 속도 상승", "每段直道极速更高", "每段直道極速更高")),
    "TIRES": ("wheel", ("Tires", "Reifen", "Pneus", "Neumáticos", "Gomme", "Pneus", "Шины", "タイヤ", "타이어", "轮胎", "輪胎"),
              ("Bite in corners and on soft ground", "Biss in Kurven und auf weichem Boden", "Du mordant en virage et sur sol mou",
               "Agarre en curvas y suelo blando", "Presa in curva e sul terreno morbido", "Aderência em curvas e solo macio",
               "Хватка в поворотах и на мягком грунте", "コーナーと柔らかい路面でしっかり食いつく", "코너와 무른 땅에서 강한 접지력", "弯道和松软地面抓地更牢", "彎道和鬆軟地面抓地更牢")),
    "SUSPENSION": ("suspension", ("Suspension", "Fahrwerk", "Suspension", "Suspensión", "Sospensioni", "Suspensão", "Подвеска",
                                  "サスペンション", "서스펜션", "悬挂", "懸吊"),
                   ("Land softer and carry the speed on", "Weicher landen und den Schwung mitnehmen",
                    "Des atterrissages souples qui gardent l'élan", "Aterriza suave y conserva la velocidad",
                    "Atterra morbido e conserva lo slancio", "Pouse suave e mantenha o embalo",
                    "Мягче приземление, больше хода", "着地はやわらかく、勢いはそのまま", "부드럽게 착지하고 속도는 그대로", "落地更柔，速度不减", "落地更柔，速度不減")),
    "GEARBOX": ("gearbox", ("Gearbox", "Getriebe", "Boîte de vitesses", "Caja de cambios", "Cambio", "Câmbio", "Коробка передач",
                            "ギアボックス", "변속기", "变速箱", "變速箱"),
                ("Out of corners like a shot", "Aus der Kurve wie aus der Kanone", "Des sorties de virage canon",
                 "Sal disparado de las curvas", "Fuori dalle curve come un proiettile", "Saia das curvas como um foguete",
                 "Из поворота пулей", "コーナーから弾丸のように加速", "코너를 총알처럼 탈출", "出弯快如子弹", "出彎快如子彈")),
    "RANK": ("star", ("Rank", "Rang", "Rang", "Rango", "Rango", "Ranque", "Ранг", "ランク", "랭크", "等级", "等級"),
             ("The whole bike gets better", "Das ganze Bike wird besser", "Toute la moto progresse", "Toda la moto mejora",
              "Migliora tutta la moto", "A moto inteira melhora", "Весь мотоцикл становится лучше", "バイク全体がレベルアップ",
              "바이크 전체가 좋아집니다", "整车全面提升", "整車全面提升")),
}


def upgrade_parts():
    icons = [dict(id=part, outline=icon, fill=icon) for part, (icon, _, _) in PARTS_OF_UPGRADES.items()]
    (TABLES.parent / "Data/ImageData/UpradeIconDatabase.json").write_text(lines(icons) + "\n")
    folder = TABLES.parent / "Data/Definitions"
    folder.mkdir(exist_ok=True)
    with open(folder / "UpgradePartDefinitionDatabase.csv", "w", newline="") as file:
        rows = csv.writer(file, lineterminator="\n")
        rows.writerows([("id", "icons", "header", "description"), ("DEFAULTS", "", "", "")])
        for part, (_, header, description) in PARTS_OF_UPGRADES.items():
            keys = text("UPGRADE_" + part, *header), text(f"UPGRADE_{part}_DESCRIPTION", *description)
            rows.writerows((f"UPGRADE_{part}_{step}", part, *keys) for step in range(1, 6))


def tech_trees():
    """Each tree is a road from its first bike upwards."""
    unlock = {1: 60, 2: 250, 3: 900, 4: 2500, 5: 6000}
    price = {1: 500, 2: 2500, 3: 9000, 4: 25000, 5: 60000}
    trees = []
    for tree, name, color in (("KTM_1", "Ridgeline", "MANUFACTURER_KTM"), ("UNBRANDED_2", "Outland", "UNBRANDED")):
        bikes = [bike for bike in BIKES if bike[1] == tree]
        nodes = [dict(id="NODE_" + bike[0], unlockBikeId=bike[0], unlockPrice=unlock[bike[9]],
                      purchasePrice={"SOFT_CURRENCY": price[bike[9]]}, visualSlotId=f"SLOT_{i + 1}",
                      connectedNodes=["NODE_" + bikes[i + 1][0]] if i + 1 < len(bikes) else [], comingSoon=False)
                 for i, bike in enumerate(bikes)]
        trees.append(dict(id=tree, name=text("TECH_TREE_" + tree, name), icon=tree, color=color, rootNodes=[nodes[0]["id"]], nodeData=nodes, hidden=False))
    return dict(techTrees=trees)


# Clothing. An outfit dresses the whole rider below the helmet; the body comes with it.
def rider(gender, slots):
    return [dict(attachPoint="RIDER_" + slot, prefabsList=[f"{gender}/{part}" if "/" not in part else part])
            for slot, part in slots if part != "braid" or gender == "female"]


def item(id, group, unlock_group, name, slots):
    icon = {"male": id.lower(), "female": id.lower() + "_female" * (group in ("Outfit", "Top"))}
    genders = {gender: dict(icon=icon[gender], assembly=dict(id=f"{id}_{gender.upper()}", assemblyPoints=rider(gender, slots)))
               for gender in ("male", "female")}
    return dict(id=id, group=group, unlockGroup=unlock_group, name=text(id + "_NAME", name), **genders)


def outfit(id, unlock_group, name, gear, *more):
    body = [("HEAD", "head"), ("EYES", "eyes"), ("HAIR", "hair"), ("ACCESSORY", "braid"), *more]
    return item(id, "Outfit", unlock_group, name, body + [
        ("JERSEY", "jersey-" + gear), ("TROUSERS", "trousers-" + gear), ("GLOVES", "gloves-" + gear), ("BOOTS", "boots-" + gear)])


def clothing():
    items = [
        outfit("CLOTHING_OUTFIT_SKARN", "START", "Skarn", "skarn", ("ARMOR_NECKBRACE", "neckbrace-skarn")),
        outfit("CLOTHING_OUTFIT_TORVEK", "START", "Torvek", "torvek", ("ARMOR_NECKBRACE", "neckbrace-torvek"),
               ("ARMOR_CHEST", "chest-torvek")),
        outfit("CLOTHING_OUTFIT_BRAKK", "START", "Brakk", "brakk"),
        item("CLOTHING_TOP_CANYON", "Top", "START", "Dustline", [("TOP", "tee-canyon"), ("ARMS", "arms")]),
        item("CLOTHING_HELMET_CORVO", "Helmet", "START", "Corvo", [("HELMET", "Helmet/corvo")]),
        item("CLOTHING_HELMET_TALON", "Helmet", "START", "Talon", [("HELMET", "Helmet/talon")]),
        item("CLOTHING_HELMET_DUSK", "Helmet", "START", "Dusk", [("HELMET", "Helmet/dusk")]),
        item("CLOTHING_GOGGLES_AMBER", "Goggles", "START", "Amber", [("GOGGLES", "Goggles/amber")]),
        item("CLOTHING_GOGGLES_LAGOON", "Goggles", "GOGGLES_LAGOON", "Lagoon", [("GOGGLES", "Goggles/lagoon")]),
        item("CLOTHING_GOGGLES_VIOLET", "Goggles", "GOGGLES_VIOLET", "Violet", [("GOGGLES", "Goggles/violet")]),
    ]
    sets = [dict(id="FTUE_OUTFIT_" + outfit, name=f"CLOTHING_OUTFIT_{outfit}_NAME", icon="clothing_outfit_" + outfit.lower(),
                 clothing=["CLOTHING_OUTFIT_" + outfit, "CLOTHING_HELMET_" + helmet, "CLOTHING_GOGGLES_AMBER"])
            for outfit, helmet in (("SKARN", "CORVO"), ("TORVEK", "TALON"), ("BRAKK", "DUSK"))]
    return dict(defaultOutfit=sets[0]["id"], clothing=items), dict(outfits=sets)


# How winners celebrate; the numbers are those of the podium's movements.
def victory_animations():
    names = [
        ("FIST_PUMP", "Fist pump", "Siegesfaust", "Poing levé", "Puño en alto", "Pugno al cielo", "Punho no ar", "Кулак вверх", "ガッツポーズ", "주먹 불끈", "振臂", "振臂"),
        ("BIG_JUMP", "Big jump", "Luftsprung", "Grand saut", "Gran salto", "Salto di gioia", "Salto alegre", "Прыжок", "大ジャンプ", "점프", "高高跃起", "高高躍起"),
        ("TO_THE_SKY", "To the sky", "Zum Himmel", "Vers le ciel", "Al cielo", "Verso il cielo", "Para o céu", "К небу", "空へ", "하늘로", "指向天空", "指向天空"),
        ("SALUTE", "Salute", "Salut", "Salut", "Saludo", "Saluto", "Saudação", "Салют", "敬礼", "경례", "敬礼", "敬禮"),
        ("STRONG_ARMS", "Strong arms", "Starke Arme", "Gros bras", "Brazos fuertes", "Braccia forti", "Braços fortes", "Силач", "力こぶ", "알통 자랑", "秀肌肉", "秀肌肉"),
        ("VICTORY_DANCE", "Victory dance", "Siegestanz", "Danse de la victoire", "Baile de victoria", "Danza della vittoria", "Dança da vitória", "Танец победы",
         "勝利のダンス", "승리의 춤", "胜利之舞", "勝利之舞"),
        ("TAKE_A_BOW", "Take a bow", "Verbeugung", "Révérence", "Reverencia", "Inchino", "Reverência", "Поклон", "おじぎ", "인사", "鞠躬", "鞠躬"),
        ("KELVORA_CAN", "Cold can", "Kalte Dose", "Canette fraîche", "Lata fría", "Lattina fresca", "Lata gelada", "Холодная банка", "冷えた缶", "시원한 캔", "冰镇罐装", "冰鎮罐裝")]
    return dict(victoryAnimations=[dict(index=i + 1, id=id, title=text("VICTORY_ANIMATION_" + id, *title)) for i, (id, *title) in enumerate(names)])


def perks():
    def perk(id, icon, color, category, title, description):
        return dict(id=id, title=text(id + "_TITLE", *title), description=text(id + "_DESCRIPTION", *description),
                    simpleDescription=id + "_DESCRIPTION", icon=icon, color=color, category=category, rollChance=100, value="1.1")
    return [
        perk("PERK_CASH", "PERK_CASH", "SOFT_CURRENCY", "MULTIPLY_SOFT_CURRENCY",
             ("Sponsored", "Gesponsert", "Sponsorisé", "Patrocinado", "Sponsorizzato", "Patrocinado", "Спонсор", "スポンサー", "스폰서",
              "赞助", "贊助"),
             ("10% more cash from ladder races", "10 % mehr Geld aus Ranglistenrennen", "10 % d'argent en plus dans les courses classées",
              "10 % más de dinero en carreras de liga", "10% di soldi in più dalle gare di classifica",
              "10% mais dinheiro em corridas da liga", "На 10 % больше денег за рейтинговые гонки", "ラダーレースの賞金が10%アップ",
              "래더 레이스 상금 10% 증가", "天梯赛奖金增加10%", "天梯賽獎金增加10%")),
        perk("PERK_TECH", "PERK_TECH", "TECH_POINTS", "MULTIPLY_TECH_POINTS",
             ("Works engineer", "Werksingenieur", "Ingénieur d'usine", "Ingeniero de fábrica", "Ingegnere ufficiale", "Engenheiro de fábrica",
              "Заводской инженер", "ワークスエンジニア", "공장 엔지니어", "厂队工程师", "廠隊工程師"),
             ("10% more tech points from ladder races", "10 % mehr Technikpunkte aus Ranglistenrennen",
              "10 % de points techniques en plus dans les courses classées", "10 % más de puntos técnicos en carreras de liga",
              "10% di punti tecnici in più dalle gare di classifica", "10% mais pontos técnicos em corridas da liga",
              "На 10 % больше техочков за рейтинговые гонки", "ラダーレースのテックポイントが10%アップ", "래더 레이스 기술 점수 10% 증가",
              "天梯赛科技点增加10%", "天梯賽科技點增加10%")),
    ]


def reputation_track():
    """Leagues of five steps each, with something to collect at nearly every step."""
    leagues = ["BRONZE", "REGIONAL", "SILVER", "GOLD", "INTERNATIONAL", "VETERAN", "CHAMPION", "BIKEHERO", "MASTER",
               "GRANDMASTER", "KELVORA"]
    extras = {20: ("UNLOCK_CLOTHING", "CLOTHING_GOGGLES_LAGOON"), 100: ("UNLOCK_SCRUB", ""),
              400: ("UNLOCK_CLOTHING", "CLOTHING_GOGGLES_VIOLET")}
    items = [dict(score=10, type="SOFT_CURRENCY", parameter="150", lootboxTier=0)]
    items += [dict(score=score, type=type, parameter=parameter, lootboxTier=0) for score, (type, parameter) in extras.items()]
    score = 0
    for place, league in enumerate(leagues):
        for step in range(1, 6):
            items.append(dict(score=score, type="RANK", parameter=f"{league}_{step}", lootboxTier=0))
            if score:
                gold = step == 1
                items.append(dict(score=score, type="HARD_CURRENCY" if gold else "SOFT_CURRENCY",
                                  parameter=str(10 + 5 * place if gold else 200 * (place + 1)), lootboxTier=0))
            score += 60 * (place + 1)
    return sorted(items, key=lambda item: item["score"])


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
    for place, language in enumerate(ORDER):
        with open(LANGUAGES / language / "tables.csv", "w", newline="", encoding="utf-8") as file:
            rows = csv.writer(file, lineterminator="\n")
            rows.writerows([("key", "text"), ("DEFAULTS", "")])
            rows.writerows((key, texts[key][place]) for key in texts)


if __name__ == "__main__":
    main()
