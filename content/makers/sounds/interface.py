"""Taps, rewards and the calls of a race; file names are the sounds' ids. Each subject has a material of its own, so that a
player knows it unseen: cash is paper and a till, gold is coins, tech is electric, fuel is liquid, reputation is a harp,
boxes are wood, bikes are tools and engines, and a rider's triumphs are guitars and brass."""
import numpy as np

from band import beat, perform, phrase
from engines import PETROL
from master import save_shot
from riding import bubbles
from synth import (between, burst, curve, dice, fade, glide, grains, harmonics, metal, mix, noise, normal, room, row, seconds, struck, swoosh,
                   thud, wood)


def tap(pitch, length=0.07):
    return np.tanh(2 * mix(wood(pitch, length), 0.5 * burst(pitch, 6000, 0.015, pitch)))


def blip(start, end, length):
    return normal(harmonics(glide(start, end, length), 1, 0.2, 0.3) * fade(length, 0.003, 2 * length))


def beep(pitch, length):
    return normal(harmonics(2 * np.pi * pitch * seconds(length), 1, 0.35, 0.3, 0.1) * fade(length, 0.004, 8 * length))


def coins(many, length, pitch):
    random = dice("coins", many, pitch)
    coin = lambda: struck(pitch * random.uniform(0.85, 1.2), 0.25, (1, 1.73, 2.33), 0.6) * random.uniform(0.5, 1)
    return normal(mix(*[(coin(), length * (i / many) ** 1.4) for i in range(many)]))


def banknotes(many, gap):
    return row([mix(burst(1500 + 90 * i, 7000, 0.05, i, 0.006), 0.3 * wood(700 + 30 * i, 0.03)) for i in range(many)], gap)


def till():
    return mix(0.7 * tap(520), (0.5 * burst(900, 5000, 0.09, "drawer"), 0.04), (struck(2093, 0.8, (1, 1.5, 2.7), 0.5), 0.1))


def ratchet(clicks, gap=0.03):
    return row([mix(metal(1900 + 25 * i, 0.03), 0.5 * burst(2000, 7000, 0.01, i)) for i in range(clicks)], gap)


def air_wrench(length):
    hammer = np.maximum(np.sin(glide(28, 44, length)), 0) ** 4
    motor = harmonics(glide(700, 1500, length, 0.4), 0.3, 0.15)
    return normal((hammer * noise(length, between(700, 4500), "wrench") + motor) * curve(length, 0, 1, 1, 1, 1, 1, 0))


def cloth(length):
    return normal(noise(length, between(900, 5000), "cloth") * curve(length, 0, 1, 0.2, 0.8, 0.3, 0))


def zipper(length):
    return normal(noise(length, between(1500, 6000), "zip") * np.maximum(np.sin(glide(90, 260, length)), 0) ** 3 * curve(length, 0, 0.7, 1, 1, 0))


def glugs(many):
    return row([normal(np.sin(glide(300 + 55 * i, 620 + 90 * i, 0.09)) * fade(0.09, 0.008, 0.2)) for i in range(many)], 0.085)


def sparks(length):
    return normal(np.tanh(grains(length, 260, between(2000, 8000), "sparks")) * fade(length, 0.005, 1.5 * length))


def rev(engine, length, *revolutions):
    return normal(PETROL[engine].run(curve(length, *revolutions), 0.9, "rev")) * curve(length, 0, 1, 1, 1, 0.8, 0.4, 0)


def drums(step=0.06, **patterns):
    return normal(perform("power drums", beat(1, **patterns), step).mean(axis=0))


def stab(instrument, text, length, step=0.06):
    """A phrase that is over after `length` seconds."""
    return over(phrase(instrument, text, step), length)


def over(sound, length):
    ending = curve(length, 1, 1, 1, 0.5, 0) ** 2
    return sound[:len(ending)] * ending[:len(sound)]


def hall(*parts):
    return room(mix(*parts), 0.7, 0.25)


def guitar(text, length, step=0.06):
    return np.tanh(2 * stab("distortion", text, length, step))


def cymbal(length):
    return over(drums(crash=True, kick="X"), length)


def taps():
    """name: sound, loudness"""
    return {
        "menu_click": (tap(1250, 0.11), -12),
        "menu_click2": (mix(tap(1750), (0.8 * tap(2200), 0.035)), -12.5),
        "accept_click": (mix(tap(1100), (stab("marimba", "G5:1 D6:3", 0.35), 0.01)), -12),
        "continue_button": (mix(tap(900), (0.7 * blip(660, 990, 0.12), 0.03), 0.4 * swoosh(700, 2600, 0.2)), -12),
        "tab_change": (mix(0.6 * swoosh(1500, 3200, 0.07), (tap(820, 0.1), 0.05)), -12.5),
        "page_change": (mix(swoosh(500, 2600, 0.24), (0.6 * tap(620), 0.17)), -13),
        "popup_open": (mix(0.6 * swoosh(400, 1800, 0.14), (blip(380, 900, 0.13), 0.07)), -13.5),
        "popup_close": (mix(0.5 * swoosh(1900, 450, 0.15), (blip(760, 340, 0.12), 0.03)), -15),
        "tooltip_open": (blip(1100, 1650, 0.08), -15),
        "tooltip_close": (blip(1400, 950, 0.07), -17),
        "exclamation": (stab("vibraphone", "E6:1.5 E6:4", 0.55), -13),
        "change_clothing": (mix(0.7 * cloth(0.25), (zipper(0.22), 0.12), (0.6 * tap(1900, 0.03), 0.34)), -13),
        "mentor_select_trick": (mix(0.6 * tap(1400), stab("clean guitar", "A4:1 E5:4", 0.4)), -13),
        "mentor_unselect_trick": (mix(0.6 * tap(1000), stab("clean guitar", "D5:1 G4:2", 0.25)), -14.5),
        "hud_feedback_positive": (stab("xylophone", "C6:1 E6 G6:3", 0.45, 0.05), -12),
        "hud_feedback_negative": (row([np.tanh(3 * (beep(pitch, 0.13) + beep(pitch * 1.06, 0.13))) for pitch in (392, 311)], 0.16), -13),
        "main_menu_race_button_swoosh": (mix(swoosh(300, 3400, 0.4, width=0.8), 0.35 * rev(0, 0.4, 11000, 10500, 7000)), -15),
        "start_race": (hall(tap(700), 0.6 * thud(80, 0.3), rev(1, 0.9, 3500, 9000, 5500, 11000, 10500, 6000)), -11),
        "start_level_button": (hall(metal(620, 0.25), 0.6 * thud(90, 0.25), (rev(5, 0.7, 3000, 9500, 11000, 7000), 0.05)), -11),
        "challenges_race_button": (hall(over(drums(0.045, snare="xxxX"), 0.5), (0.8 * rev(3, 0.55, 5000, 11000, 9000), 0.13)), -11.5),
    }


def rewards():
    tech = lambda *pitches: row([beep(pitch, 0.05) for pitch in pitches], 0.055)
    rise = lambda: 0.5 * swoosh(500, 5000, 0.35)
    return {
        "collect_reward": (mix(0.6 * banknotes(3, 0.045), (till(), 0.08)), -13),
        "collect_reward_gold": (hall(coins(9, 0.4, 3100)), -13),
        "cash_count_loop": (banknotes(16, 0.06), -17),
        "tech_count_loop": (tech(*[1320 * 2 ** (step / 12) for step in (0, 7, 3, 10) * 4]), -19),
        "fuel_hoover": (glugs(5), -14),
        "rep_hoover": (stab("harp", "G5:1 A5 B5 D6 E6 G6:5", 0.75, 0.04), -14),
        "store_token_hoover": (row([wood(1500 + 170 * (i % 3) + 50 * i, 0.07) for i in range(7)], 0.05), -14),
        "vvl_hoover": (mix(tech(880, 1109, 1319, 1760), 0.3 * sparks(0.3)), -15),
        "ktm_hoover": (row([metal(pitch, 0.16) for pitch in (980, 1240, 1100, 1470, 1650)], 0.06), -14),
        "new_lootbox": (hall(0.6 * swoosh(2200, 350, 0.25), (mix(thud(85, 0.3), wood(260, 0.3), 0.5 * ratchet(3, 0.06)), 0.2),
                             (0.6 * stab("celesta", "D5:2 A5 E6:6", 0.9), 0.35)), -11),
        "lootbox_tap": (np.tanh(2 * mix(wood(330, 0.18), (0.7 * wood(390, 0.14), 0.07), (0.4 * metal(1700, 0.12), 0.08))), -12),
        "lootbox_open": (hall(0.7 * ratchet(2, 0.05), (0.8 * wood(240, 0.2), 0.1), (0.7 * swoosh(350, 4200, 0.45), 0.08),
                              (stab("strings", "E5+B5+E6:8", 0.8), 0.18), (0.7 * stab("glockenspiel", "B6:1 E7:6", 0.8), 0.22)), -11.5),
        "lootbox_reward_cash": (hall(banknotes(6, 0.035), (stab("piano", "C5+E5+G5:6", 0.6), 0.16)), -12.5),
        "lootbox_reward_cash_boost": (hall(rise(), banknotes(9, 0.03), (till(), 0.25), (stab("piano", "E5+G5:2 G5+C6+E6:8", 0.8), 0.2)), -11.5),
        "lootbox_reward_tech": (hall(0.5 * sparks(0.3), stab("square", "D5:1 A5 D6:4", 0.5)), -13),
        "lootbox_reward_tech_boost": (hall(0.6 * blip(200, 2400, 0.3), (0.6 * sparks(0.6), 0.2), (stab("saw", "D5:1 F#5 A5 D6 A5+F#6:6", 0.8, 0.05), 0.2)), -12),
        "lootbox_reward_gas": (hall(metal(420, 0.3), (glugs(3), 0.1), (0.4 * normal(bubbles(0.4, 60, 700, 2000, "can")) * fade(0.4, 0.02, 1), 0.3)), -13),
        "lootbox_reward_mentor": (hall(stab("steel guitar", "E3:0.5 B3 E4 G#4+B4+E5:12", 1.0)), -12.5),
        "lootbox_reward_gold": (hall(0.8 * coins(18, 0.7, 2700), stab("glockenspiel", "E6:2 B6:8", 0.9)), -11.5),
        "lootbox_reward_other": (hall(0.6 * blip(300, 800, 0.07), (stab("steel drum", "F5:1.5 A5 C6:5", 0.65), 0.04)), -13),
        "unlocked_popup_appear": (hall(0.7 * swoosh(300, 4000, 0.45), (stab("strings", "A4+E5+A5+C#6:12", 1.1), 0.15), (0.8 * stab("bells", "A5:12", 1.2), 0.35)), -12),
        "unlock_collect_popup": (hall(tap(1500), stab("celesta", "G5:1 C6 E6 G6:5", 0.7, 0.05)), -13),
        "unlock_collect_bike": (hall(0.6 * coins(5, 0.2, 4200), (rev(4, 0.8, 2000, 8000, 4500, 2500), 0.2), (0.5 * stab("brass", "C5+G5:6", 0.6), 0.25)), -11.5),
        "techtree_unlock_bike": (hall(0.7 * ratchet(2, 0.09), (metal(480, 0.5), 0.2), (0.8 * stab("vibraphone", "F5:1.5 C6 F6:8", 0.9), 0.3)), -12),
        "techtree_purchase_bike": (hall(air_wrench(0.35), (metal(1150, 0.5), 0.36), (0.5 * thud(120, 0.15), 0.36)), -12),
        "mentor_upgrade": (hall(stab("overdrive", "A4:1.5 C5 /E5:9", 0.9), (0.5 * over(drums(clap="X"), 0.3), 0.18)), -12),
        "bike_rank_up": (hall(0.7 * ratchet(8), (guitar("G2+D3+G3:2 A2+E3+A3 D3+A3+D4:14", 1.4), 0.25), (0.7 * cymbal(1.2), 0.49),
                              (0.6 * metal(1470, 0.8), 0.49)), -10.5),
        "player_rank_up": (hall(stab("trumpet", "G4:1.5 C5 E5 G5:3 E5:1.5 G5:14", 1.8, 0.07), (0.7 * stab("brass", "C4+G4+C5+E5:14", 1.2, 0.07), 0.63),
                                0.5 * stab("timpani", "G2:1.5 G2 G2 G2:4.5 C3:12", 1.6, 0.07)), -10.5),
    }


def race():
    jet = lambda start, end, length: np.tanh(2 * swoosh(start, end, length, width=0.9))
    return {
        "race_countdown": (beep(660, 0.2), -11),
        "race_countdown_go": (hall(beep(1320, 0.5), 0.5 * metal(390, 0.4), 0.5 * thud(90, 0.25)), -10),
        "start_minigame_perfect": (hall(stab("glockenspiel", "C6:1 E6 G6 C7:6", 0.7, 0.045), 0.5 * jet(600, 4000, 0.45)), -11),
        "show_track_title": (hall(0.7 * swoosh(250, 2400, 0.35), (over(drums(floor="X", kick="X"), 0.6), 0.27), (0.5 * metal(330, 0.9), 0.27)), -13),
        "engage_boost": (mix(0.7 * thud(100, 0.2), jet(350, 3000, 0.6), 0.4 * blip(300, 1500, 0.5)), -12),
        "boost_jump": (mix(jet(900, 4500, 0.22), (0.8 * jet(4000, 1200, 0.25), 0.17)), -12.5),
        "boost_land": (mix((0.7 * jet(600, 3800, 0.5), 0.08), (row([beep(1175, 0.06), blip(1760, 1800, 0.25)], 0.07), 0.12)), -12),
        "boost_slide": (mix(jet(1300, 2600, 0.5) * (0.7 + 0.3 * np.sin(glide(18, 40, 0.5))), (0.6 * blip(880, 1480, 0.3), 0.05)), -12.5),
        "boost_trick": (hall(0.5 * jet(700, 5000, 0.4), stab("saw", "E5:1 B5 /E6:6", 0.6, 0.05)), -12),
        "reach_goal": (hall(guitar("E3+B3+E4:2 E3+B3+E4 A3+E4+A4:16", 1.6), 0.6 * over(drums(snare="X.X", kick="X.X"), 0.5), (0.8 * cymbal(1.4), 0.24)), -10.5),
        "results_1st_place": (hall(stab("brass", "D4+A4+D5:1.5 D4+A4+D5 D4+A4+D5 F4+Bb4+F5:4.5 G4+C5+G5 A4+D5+F#5+A5:16", 2.6, 0.075),
                                   0.5 * over(drums(0.1125, snare="xxxX..X..X", kick="X..X..X..X"), 1.6), (0.5 * cymbal(1.5), 1.01)), -9.5),
        "results_other_place": (hall(stab("overdrive", "E5:2 D5 B4 /A4:12", 1.4, 0.075), (0.6 * stab("rock organ", "D4+G4+A4:4 D4+F#4+A4:9", 1.1, 0.075), 0.45)), -11.5),
        "tutorial_camera_pan": (swoosh(250, 1300, 1.4, width=1.0), -16),
        "tutorial_bullet_time_begin": (hall(0.6 * swoosh(3500, 250, 0.8), blip(900, 110, 0.9), (0.7 * row([thud(70, 0.2)] * 2, 0.22), 0.6)), -13),
        "tutorial_bullet_time_end": (mix(0.8 * swoosh(250, 4000, 0.35), blip(1400, 130, 0.33)[::-1], (0.7 * tap(1600), 0.32)), -13),
    }


def make():
    for name, (sound, level) in {**taps(), **rewards(), **race()}.items():
        save_shot(f"ui/{name}", sound, level, -2, 2)


if __name__ == "__main__":
    make()
