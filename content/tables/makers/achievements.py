"""Achievements: what is counted (server/achievements/challenges.cpp), and how much of it each level takes. Texts stand
in each language's achievements.csv, pictures in the UI's bank, and the track of rewards that their points open in
custom_reward_tracks.json."""
from collections import namedtuple

from makers.writing import write

Achievement = namedtuple("Achievement", "id counted targets")
ACHIEVEMENTS = {
    "RIDING": [
        Achievement("RACES", "RacesFinished", [10, 50, 200, 600, 1500]),
        Achievement("WINS", "RacesWon", [5, 25, 100, 300, 750]),
        Achievement("LEVELS", "LevelsWon", [4, 8, 12]),
        Achievement("CLOSE", "CloseWins", [3, 15, 50]),
        Achievement("SMALL", "WinsOnFirstBikes", [5, 30, 100]),
        Achievement("STORY", "MissionsDone", [6, 18, 30]),
        Achievement("CHALLENGES", "ChallengesWon", [5, 25, 75]),
    ],
    "SKILL": [
        Achievement("STARS", "Stars", [100, 750, 3000, 9000]),
        Achievement("SHOW", "StarsInOneRace", [15, 25, 35]),
        Achievement("BOOSTS", "Boosts", [50, 300, 1200, 3000]),
        Achievement("CORNERS", "FlawlessCorners", [15, 75, 300, 800]),
        Achievement("LANDINGS", "DownhillLandings", [15, 100, 400, 1000]),
        Achievement("SCRUBS", "Scrubs", [10, 75, 300]),
        Achievement("TRICKS", "Tricks", [10, 60, 250]),
        Achievement("PERFECT", "PerfectMoves", [5, 40, 150]),
    ],
    "GARAGE": [
        Achievement("PARTS", "PartsUpgraded", [5, 25, 75, 160, 300]),
        Achievement("TUNED", "BikesFinished", [1, 3, 6]),
        Achievement("BIKES", "BikesOwned", [3, 6, 12]),
        Achievement("PAINT", "PaintJobs", [2, 5, 12]),
        Achievement("MENTORS", "MentorLevels", [5, 15, 30]),
    ],
}
POINTS_OF_LEVELS = [5, 10, 20, 40, 80]
LONG = 10  # of what takes more the game tells level by level


def make():
    write("tables/achievements", dict(rewardTrackId="ACHIEVEMENTS", achievements=[
        dict(id=one.id, category=category, challenge=one.counted, onlyLevelProgress=one.targets[-1] > LONG, levels=[
            dict(target=target, reward=dict(achievementPoints=points), title="ACHIEVEMENT_" + one.id,
                 description=f"ACHIEVEMENT_{one.id}_TEXT", localizationVariables=[str(target)])
            for target, points in zip(one.targets, POINTS_OF_LEVELS)])
        for category, achievements in ACHIEVEMENTS.items() for one in achievements]))
