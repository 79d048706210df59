"""What paint jobs bring besides their looks, when the race begins. The server applies it (server/races/perks.cpp)."""
from collections import namedtuple

from makers.writing import text, write, write_database

# The chance is in per cent; the value is what a perk multiplies by, or gives.
Perk = namedtuple("Perk", "icon color category chance value")
PERKS = {
    "CASH": Perk("cash", "SOFT_CURRENCY", "MULTIPLY_SOFT_CURRENCY", 100, "1.1"),
    "TECH": Perk("wrench", "TECH_POINTS", "MULTIPLY_TECH_POINTS", 100, "1.1"),
    "REPUTATION": Perk("trophy", "BIKE_REPUTATION", "MULTIPLY_REPUTATION", 100, "1.1"),
    "CASH_BOOST": Perk("cash", "HARD_CURRENCY", "MULTIPLY_CASH_BOOST", 100, "1.25"),
    "TECH_BOOST": Perk("wrench", "HARD_CURRENCY", "MULTIPLY_TECH_BOOST", 100, "1.25"),
    "TICKETS": Perk("flag", "EVENT_ORANGE", "MULTIPLY_EVENT_TICKETS", 100, "1.5"),
    "TEAM": Perk("team", "TEAMS_MISSION_TARGET", "MULTIPLY_TEAM_MISSIONS", 100, "1.1"),
    "SMALL_CHANGE": Perk("cash", "SOFT_CURRENCY", "SoftCurrency", 30, "40"),
    "GOLD": Perk("gold", "HARD_CURRENCY", "HardCurrency", 10, "1"),
    "STORE_TOKENS": Perk("token", "TOKEN_STORE_CURRENCY", "StoreTokens", 20, "1"),
    "FUEL": Perk("fuel", "BOOSTER_FUEL", "Fuel", 15, "1"),
    "MENTOR_TOKEN": Perk("person", "UNLOCK_MENTOR", "MentorToken", 20, "1"),
    "BIKE_TOKEN": Perk("star", "HIGHLIGHT_YELLOW", "BikeToken", 25, "1"),
}
# Their turns on the paint jobs for sale, bike after bike: every kind is somewhere, and the useful ones are early.
TURNS = ["CASH", "TECH", "BIKE_TOKEN", "REPUTATION", "FUEL", "CASH_BOOST", "SMALL_CHANGE", "TECH_BOOST", "MENTOR_TOKEN",
         "GOLD", "STORE_TOKENS", "TEAM", "TICKETS"]


def perk_of_paint(number):
    return "PERK_" + TURNS[number % len(TURNS)]


def make():
    write_database("ImageData/PerkIconDatabase", ["id", "texture", "sprite"],
                   [["PERK_" + id, "icons", perk.icon] for id, perk in PERKS.items()])
    write("tables/perks", [
        dict(id="PERK_" + id, title=text(f"PERK_{id}_TITLE"), description=text(f"PERK_{id}_DESCRIPTION"),
             simpleDescription=f"PERK_{id}_DESCRIPTION", icon="PERK_" + id, color=perk.color, category=perk.category,
             rollChance=perk.chance, value=perk.value) for id, perk in PERKS.items()])
