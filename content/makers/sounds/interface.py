"""Taps, swooshes, rewards and the calls of a race. File names are the words of the sound ids."""
import numpy as np

from synth import band, fade, glide, high, low, mix, noise, room, save, seconds, shape

A = 440.0


def note(step, length, attack=0.004, bright=0.5, decay=None):
    """A plucked tone, `step` half tones above A."""
    t = seconds(length)
    frequency = A * 2 ** (step / 12)
    tone = sum(np.sin(2 * np.pi * frequency * k * t) * bright ** (k - 1) / k * np.exp(-t * k * 2) for k in range(1, 7))
    return tone * fade(length, attack, decay or length)


def thud(pitch, length):
    return np.sin(glide(pitch * 2.2, pitch, length, 0.4)) * fade(length, 0.001, length)


def click(tone, length=0.03, seed=1):
    burst = shape(noise(length, seed), band(tone, tone))
    return burst / np.max(np.abs(burst)) * fade(length, 0.0005, length * 0.8)


def swoosh(start, end, length, seed=2):
    """Air that rushes past: noise through a moving band, made of short overlapping pieces."""
    total = np.zeros(int(length * 44100) + 2048)
    window = np.hanning(2048)
    source = noise(length + 0.1, seed)
    for at in range(0, int(length * 44100) - 512, 512):
        share = at / (length * 44100)
        centre = start * (end / start) ** share
        piece = shape(source[at:at + 2048], band(centre, centre * 0.8)) * window
        total[at:at + 2048] += piece * np.sin(np.pi * share) ** 1.5
    return total / np.max(np.abs(total))


def chord(steps, length, gap=0.0, **how):
    return mix(*[(note(step, length, **how), i * gap) for i, step in enumerate(steps)])


def make():
    tap = mix((click(2600), 0), (0.5 * thud(190, 0.05), 0))
    sounds = {
        "menu_click": (tap, 0.45),
        "menu_click2": (mix((click(3400, seed=3), 0), (0.4 * thud(260, 0.04), 0)), 0.4),
        "accept_click": (mix((tap, 0), (0.35 * note(7, 0.16), 0.01)), 0.5),
        "tab_change": (mix((click(1800, seed=5), 0), (0.35 * swoosh(500, 1600, 0.12), 0)), 0.4),
        "page_change": (swoosh(350, 1500, 0.22), 0.35),
        "popup_open": (mix((swoosh(300, 1400, 0.16), 0), (0.5 * thud(150, 0.1), 0.08)), 0.45),
        "popup_close": (mix((swoosh(1300, 300, 0.14), 0), (0.3 * click(1500), 0.1)), 0.35),
        "tooltip_open": (note(12, 0.1), 0.3),
        "tooltip_close": (note(5, 0.1), 0.25),
        "start_race": (room(mix((thud(70, 0.4), 0), (0.6 * swoosh(200, 2600, 0.5), 0), (0.4 * chord((0, 7, 12), 0.6), 0.05))), 0.8),
        "start_level_button": (room(mix((thud(85, 0.3), 0), (0.5 * swoosh(300, 2200, 0.35), 0))), 0.75),
        "main_menu_race_button_swoosh": (swoosh(250, 2400, 0.4), 0.5),
        "collect_reward": (room(chord((0, 4, 7, 12), 0.35, 0.05)), 0.6),
        "cash_count_loop": (mix(*[(0.8 * click(4200 + 300 * (i % 3), 0.03, i), i * 0.06) for i in range(4)]), 0.35),
        "tech_count_loop": (mix(*[(0.6 * note(19 + (i % 2) * 5, 0.05), i * 0.07) for i in range(4)]), 0.3),
        "reach_goal": (room(mix((chord((-12, 0, 7, 12, 16), 1.2, 0.03, bright=0.7), 0), (0.5 * swoosh(200, 3000, 0.6), 0)), 0.9, 0.4), 0.85),
        "hud_feedback_positive": (chord((7, 14), 0.25, 0.06, bright=0.6), 0.5),
        "hud_feedback_negative": (mix((note(-8, 0.3, bright=0.8), 0), (note(-9, 0.3, bright=0.8), 0.07)), 0.5),
        "race_countdown": (mix((note(0, 0.28, bright=0.7), 0), (0.6 * thud(110, 0.15), 0)), 0.7),
        "race_countdown_go": (room(mix((chord((12, 19, 24), 0.7, bright=0.75), 0), (thud(75, 0.35), 0))), 0.85),
        "start_minigame_perfect": (room(chord((12, 16, 19, 24), 0.4, 0.04)), 0.65),
        "engage_boost": (mix((swoosh(180, 3200, 0.4), 0), (0.7 * thud(95, 0.25), 0)), 0.65),
        "boost_jump": (mix((swoosh(300, 3600, 0.45), 0), (0.3 * note(12, 0.3), 0.05)), 0.55),
        "boost_land": (mix((thud(70, 0.3), 0), (0.6 * swoosh(250, 2600, 0.35), 0.03), (0.3 * chord((7, 12), 0.3), 0.05)), 0.7),
        "boost_slide": (mix((swoosh(600, 2000, 0.4, 8), 0), (0.3 * note(9, 0.25), 0.08)), 0.55),
        "boost_trick": (room(mix((chord((12, 16, 19), 0.4, 0.05), 0), (0.6 * swoosh(300, 3000, 0.4), 0))), 0.65),
        "show_track_title": (room(mix((thud(60, 0.5), 0), (0.7 * swoosh(150, 1800, 0.7), 0))), 0.7),
        "results_1st_place": (room(mix((chord((0, 4, 7), 0.5), 0), (chord((0, 4, 7), 0.4), 0.22), (chord((5, 9, 12), 0.4), 0.44),
                                       (chord((7, 12, 16, 19), 1.6, bright=0.7), 0.66)), 1.0, 0.4), 0.8),
        "results_other_place": (room(mix((chord((0, 7), 0.5), 0), (chord((3, 10), 0.9), 0.25))), 0.6),
        "continue_button": (mix((tap, 0), (0.4 * swoosh(400, 1500, 0.15), 0.01)), 0.5),
        "exclamation": (chord((7, 12), 0.18, 0.07), 0.45),
        "unlocked_popup_appear": (room(mix((chord((0, 7, 12, 16), 0.8, 0.07), 0), (0.5 * swoosh(250, 2600, 0.5), 0))), 0.7),
    }
    for name, (sound, level) in sounds.items():
        save(f"ui/{name}", sound, level)


if __name__ == "__main__":
    make()
