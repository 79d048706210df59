"""The reputation track: leagues of five steps each, and something to collect at each of them and between."""
from makers.writing import write

LEAGUES = {  # and the tier of their boxes: that of the bikes that most have there
    "BRONZE": 1, "REGIONAL": 2, "SILVER": 3, "GOLD": 3, "INTERNATIONAL": 4, "VETERAN": 4, "CHAMPION": 5, "BIKEHERO": 5,
    "MASTER": 5, "GRANDMASTER": 5, "KELVORA": 5,
}
# Bikes tell their own, and who meets a mentor gets the same few tokens from each.
FIXED_TIERS = {"LOOTBOX_BADGER": 3, "LOOTBOX_CHEETAH": 3, "LOOTBOX_STAG": 4, "LOOTBOX_ALBATROSS": 4,
               "LOOTBOX_MENTOR_FIXED": 1}
# They come with a rank: their own badge stays hidden.
MENTORS = {"INTERNATIONAL_4": "MENTOR_ODRIM", "VETERAN_4": "MENTOR_GRELDA"}
# Score, type and parameter. In the first hour every other of them is something to wear, to ride or to learn, because
# ranks come only now and then.
BETWEEN = [
    (10, "SOFT_CURRENCY", "150"), (20, "UNLOCK_CLOTHING", "CLOTHING_GOGGLES_LAGOON"), (40, "UNLOCK_SCRUB", ""),
    (90, "TRAIL_EFFECT", "AUTUMN"), (150, "LOOTBOX_FUEL", ""), (210, "UNLOCK_TRICK", ""), (270, "TRAIL_EFFECT", "BUBBLE"),
    (330, "UNLOCK_CLOTHING", "CLOTHING_TOP_TIMBER"), (360, "LOOTBOX_MENTOR_FIXED", "MENTOR_DORVEN"),
    (390, "LOOTBOX_FUEL", ""), (440, "UNLOCK_CLOTHING", "CLOTHING_TOP_RIDGEBACK"), (450, "TRAIL_EFFECT", "FROST"),
    (480, "LOOTBOX_SMALL", ""), (510, "UNLOCK_CLOTHING", "CLOTHING_ACCESSORY_PACK"), (570, "TRAIL_EFFECT", "COSMOS_BLUE"),
    (600, "UNLOCK_CLOTHING", "CLOTHING_HELMET_HERITAGE"), (630, "TOKEN_STORE_CURRENCY", "15"),
    (690, "UNLOCK_CLOTHING", "CLOTHING_GOGGLES_GLACIER"), (720, "TRAIL_EFFECT", "WISPS_CYAN"),
    (790, "LOOTBOX_BADGER", ""), (810, "LOOTBOX_BOOSTERS", ""), (850, "UNLOCK_DAILY", ""),
    (1000, "LOOTBOX_MENTOR_FIXED", "MENTOR_MIRSOL"), (1300, "UNLOCK_CLOTHING", "CLOTHING_GOGGLES_VIOLET"),
    (1650, "TRAIL_EFFECT", "RAY_YELLOW"), (1850, "LOOTBOX_CHEETAH", ""), (2200, "LOOTBOX_MENTOR_FIXED", "MENTOR_ZAVIRO"),
    (2500, "TRAIL_EFFECT", "CHERRY"), (2900, "TOKEN_STORE_CURRENCY", "40"), (3450, "TRAIL_EFFECT", "DUCKS"),
    (4000, "HARD_CURRENCY", "30"), (4250, "LOOTBOX_STAG", ""), (4600, "TRAIL_EFFECT", "COMET_ORANGE"),
    (5400, "TOKEN_STORE_CURRENCY", "60"), (5600, "LOOTBOX_ALBATROSS", ""), (5800, "HARD_CURRENCY", "35"),
    (6100, "UNLOCK_CLOTHING", "CLOTHING_OUTFIT_NIGHTCREW"), (6600, "LOOTBOX_SPECIAL", ""), (7400, "LOOTBOX_EPIC", ""),
    (8300, "TOKEN_STORE_CURRENCY", "70"), (9200, "LOOTBOX_SPECIAL", ""), (10500, "TOKEN_STORE_CURRENCY", "80"),
    (12000, "UNLOCK_CLOTHING", "CLOTHING_ACCESSORY_FOX_TAIL"), (14000, "TRAIL_EFFECT", "SPIN_CYAN"),
    (17500, "LOOTBOX_EPIC", ""), (20000, "UNLOCK_CLOTHING", "CLOTHING_HELMET_VIXEN"),
]


def make():
    items, starts = [], []
    score = 0
    for place, (league, tier) in enumerate(LEAGUES.items()):
        box = "LOOTBOX_MEDIUM" if place < 3 else "LOOTBOX_SPECIAL" if place < 8 else "LOOTBOX_EPIC"
        steps = [(box, ""), ("SOFT_CURRENCY", str(200 * (place + 1))), ("LOOTBOX_SMALL", ""),
                 ("HARD_CURRENCY", str(10 + 5 * place)), (("LOOTBOX_TECH", "LOOTBOX_CASH")[place % 2], "")]
        if not place:  # everybody begins with the first mentor
            steps[0] = ("LOOTBOX_MENTOR_FIXED", "MENTOR_KELUNE")
        starts.append((score, tier))
        for step, (type, parameter) in enumerate(steps, 1):
            if mentor := MENTORS.get(f"{league}_{step}"):
                type, parameter = "UNLOCK_MENTOR", mentor
            items.append(dict(score=score, type="RANK", parameter=f"{league}_{step}", lootboxTier=0))
            items.append(dict(score=score, type=type, parameter=parameter, lootboxTier=tier))
            score += 60 * (place + 1)
    for score, type, parameter in BETWEEN:
        tier = FIXED_TIERS.get(type) or [tier for start, tier in starts if start <= score][-1]
        items.append(dict(score=score, type=type, parameter=parameter, lootboxTier=tier))
    write("tables/reputation_track_rewards_1_1_0", sorted(items, key=lambda item: item["score"]))
