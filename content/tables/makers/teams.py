"""What teams do together: tiers of four boards, each with six missions and three boxes. Targets are for somebody alone;
the server raises them with the size of the team."""
from collections import namedtuple

from makers.levels import LEVELS
from makers.writing import write

# A challenge is a deed that the server counts (server/subjects/deed.h), and what follows "On" only chooses the text.
Deed = namedtuple("Deed", "icon in_a_race")  # how many of them a plain rider does in a race
DEEDS = {
    "RaceFinished": Deed("RACE", 1), "RaceWon": Deed("WIN", 0.4), "Stars": Deed("STARS", 15),
    "Boosts": Deed("BOOSTS", 4), "FlawlessCorners": Deed("CORNERS", 1.2), "DownhillLandings": Deed("LANDINGS", 1.5),
    "Scrubs": Deed("SCRUBS", 1), "Tricks": Deed("TRICKS", 0.6), "CashEarned": Deed("CASH", 90),
    "TechPointsEarned": Deed("TECH", 15), "ReputationEarned": Deed("REPUTATION", 18),
}
# What everybody has: nobody is kept from a board by his garage.
LIMITS = {"": {}, "Tier": dict(bikeTier="1"), "Make": dict(manufacturer="MANUFACTURER_HALBREK"),
          "Bike": dict(bike="BIKE_TIER_1_KTM_125XC"), "Level": {}}
Tier = namedtuple("Tier", "races points boxes")  # races that a board takes somebody alone, points a mission
TIERS = [
    Tier(7, 10, ("LOOTBOX_SMALL", "LOOTBOX_CASH", "LOOTBOX_MEDIUM")),
    Tier(10, 15, ("LOOTBOX_SMALL", "LOOTBOX_TECH", "LOOTBOX_MEDIUM")),
    Tier(13, 20, ("LOOTBOX_FUEL", "LOOTBOX_CASH", "LOOTBOX_SPECIAL")),
    Tier(16, 30, ("LOOTBOX_BOOSTERS", "LOOTBOX_TECH", "LOOTBOX_SPECIAL")),
    Tier(20, 40, ("LOOTBOX_CASH", "LOOTBOX_MEDIUM", "LOOTBOX_EPIC")),
]
BOARDS = [  # the last one asks for what newcomers haven't learnt yet: in the first tier, its second half replaces it
    ["RaceFinished", "Stars", "CashEarned", "DownhillLandings", "Boosts", "RaceWon"],
    ["RaceFinishedOnMake", "Stars", "TechPointsEarned", "FlawlessCorners", "RaceWon", "Scrubs/Boosts"],
    ["RaceFinishedOnTier", "StarsOnMake", "ReputationEarned", "Boosts", "DownhillLandings", "RaceFinishedOnLevel/RaceWon"],
    ["RaceFinishedOnBike", "Stars", "CashEarned", "BoostsOnTier", "RaceWon", "Tricks/FlawlessCorners"],
]
# At a season's end: the last place that gets it, badge, box and gold.
PRIZES = [(1, "GOLD", "quadruple_chest", 100), (3, "SILVER", "double_chest", 60), (10, "BRONZE", "double_chest", 30)]


def mission(tier, board, number, challenge, races):
    name, _, limit = challenge.partition("On")
    deed, limits = DEEDS[name], LIMITS[limit]
    if limits:
        races *= 0.5  # it is also ridden on other bikes
    target = max(round(races * deed.in_a_race), 2)
    if limit == "Level":  # each comes once in a dozen races
        limits, target = dict(level=LEVELS[(5 * tier + board) % len(LEVELS)].id), 1
    elif target > 20:
        target = round(target / 5) * 5
    return dict(mission=number, challenge=challenge, icon="TEAM_MISSION_" + deed.icon, target=target,
                **limits, reward=f"T{tier}B{board}M{number}")


def make():
    tiers = []
    for number, tier in enumerate(TIERS, 1):
        boards = []
        for board, challenges in enumerate(BOARDS, 1):
            chosen = [challenge.split("/")[-1 if number == 1 else 0] for challenge in challenges]
            rewards = [dict(type="CompleteBoard" if needed == len(chosen) else "CompleteMissions", target=needed,
                            reward=f"T{number}B{board}BOX{place}", visualization=box)
                       for place, (needed, box) in enumerate(zip((2, 4, len(chosen)), tier.boxes), 1)]
            missions = [mission(number, board, place, challenge, tier.races)
                        for place, challenge in enumerate(chosen, 1)]
            boards.append(dict(board=board, rewardLootboxes=rewards, missions=missions))
        tiers.append(dict(tier=number, missionPointValue=tier.points, name=f"TEAM_COOP_TIER_{number}", boards=boards))
    season_end = [dict(maxLeaderBoardPosition=place, badgeId="SEASON_BADGE_" + badge,
                       currencyRewards=dict(HARD_CURRENCY=gold),
                       lootBoxRewards=[dict(type="", target=0, reward=chest, visualization=chest)])
                  for place, badge, chest, gold in PRIZES]
    write("tables/team_coop", dict(rewards=dict(completeMission=dict(SOFT_CURRENCY=100)), tiers=tiers,
                                   seasonEnd=dict(minDaysInTeam=7, tiers=season_end)))
