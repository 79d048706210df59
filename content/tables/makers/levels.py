"""The levels: four landscapes, three difficulties."""
from collections import namedtuple

from makers.writing import text, write, write_database

Level = namedtuple("Level", "id landscape difficulty title")
LEVELS = [
    Level("TRACK_DESERT_LOW_1", "Desert", "EASY", "Dune Hop"),
    Level("TRACK_DESERT_MED_2", "Desert", "MEDIUM", "Mesa Run"),
    Level("TRACK_DESERT_HIGH_3", "Desert", "HARD", "Rattler Ridge"),
    Level("TRACK_FOREST_LOW_3", "Forest", "EASY", "Fern Alley"),
    Level("TRACK_FOREST_MED_1", "Forest", "MEDIUM", "Timberline"),
    Level("TRACK_FOREST_HIGH_2", "Forest", "HARD", "Black Root"),
    Level("TRACK_CITY_LOW_2", "CityOutskirts", "EASY", "Lot Nine"),
    Level("TRACK_CITY_MED_3", "CityOutskirts", "MEDIUM", "Freight Yard"),
    Level("TRACK_CITY_HIGH_1", "CityOutskirts", "HARD", "Quarry Drop"),
    Level("TRACK_SWAMP_LOW_2", "Swamp", "EASY", "Frog Hop"),
    Level("TRACK_SWAMP_MED_1", "Swamp", "MEDIUM", "Boardwalk"),
    Level("TRACK_SWAMP_HIGH_3", "Swamp", "HARD", "Gator Teeth"),
]
# A duel's title is its opponent's name.
TUTORIAL_SCENES = {"Tutorial": None, "Tutorial2": None,
                   "Desert_low_04_FTUE1": "OPPONENT_DOG_NAME", "Desert_low_04_FTUE2": "OPPONENT_DALEN_NAME"}


def make():
    ladder = [dict(id=level.id, scene=level.id, name=text(level.id + "_NAME", level.title), difficulty=level.difficulty,
                   inRandomPool=True, biome=level.landscape) for level in LEVELS]
    school = text("TRACK_TUTORIAL_NAME", "Riding School")
    tutorial = [dict(id=scene.upper(), scene=scene, name=name or school, difficulty="EASY", inRandomPool=False,
                     biome="Tutorial") for scene, name in TUTORIAL_SCENES.items()]
    write("tables/levels", ladder + tutorial)
    write_database("ImageData/TrackImageDatabase", ["id", "texture", "sprite"],
                   [[level["id"]] * 3 for level in ladder + tutorial])
