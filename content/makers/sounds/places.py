"""What the landscapes sound like: a bed in two channels for each, loops for places beside the track, and single calls."""
import numpy as np

from band import Note, perform
from engines import PETROL
from master import save_loop, save_shot
from riding import bubbles, ringing, wet
from synth import (between, burst, count, curve, dice, even, fade, filtered, glide, harmonics, low, metal, mix, noise, normal, panned,
                   phase, room, row, seconds, shape, thud, wander, wood, wrapped)

BED, LOOP = 24, 6  # seconds


def hump(length):
    return np.abs(np.sin(np.linspace(0, np.pi, count(length)))) ** 0.7


def call(length, pitches, *overtones, trill=0, rough=0.0):
    """A voice that follows the pitches. `trill` is in hertz; `rough` makes it hoarse."""
    frequencies = curve(length, *pitches) * (1 + rough * 0.03 * noise(length, low(250), pitches))
    voice = harmonics(phase(frequencies), 1, *overtones) * hump(length)
    return normal(voice * (1 + 0.8 * np.sin(2 * np.pi * trill * seconds(length))))


def throat(length, pitches, vowel, rough=1.0, trill=0):
    return normal(filtered(call(length, pitches, *[1 / k ** 0.6 for k in range(2, 16)], rough=rough, trill=trill), ringing(vowel, 4)))


def songbird(take):
    random = dice("bird", take)
    pitch = random.uniform(2600, 3800)
    verse = lambda: row([call(random.uniform(0.04, 0.1), tuple(pitch * random.uniform(0.75, 1.35, 3)), 0.1)] * random.integers(2, 6), 0.11)
    return mix(verse(), (verse(), 0.55), (0.7 * call(0.3, (pitch * 1.3, pitch), trill=32), 1.15))


def frog(pitch):
    return row([throat(0.11, (pitch, pitch * 1.1), (pitch * 5, pitch * 11), trill=55), throat(0.16, (pitch * 1.2, pitch), (pitch * 6, pitch * 12), trill=45)], 0.17)


def horn(pitches, length):
    t = seconds(length)
    blare = sum(np.tanh(4 * np.sin(2 * np.pi * pitch * t) + 1) for pitch in pitches)
    return normal(filtered(blare * np.minimum(np.minimum(t, length - t) / 0.02, 1), between(350, 3000)))


def calls():
    bark = lambda pitch: throat(0.14, (pitch, pitch * 1.3, pitch * 0.7), (650, 1300), 3)
    return {
        "hawk": call(1.1, (2300, 3100, 2900, 2600, 2300, 1900), 0.5, 0.15, rough=1.2),
        "coyote": mix(row([call(0.12, (700, 1050, 800), 0.5, 0.2)] * 2, 0.2), (call(1.5, (600, 1000, 1060, 1040, 980, 700), 0.45, 0.15), 0.45)),
        "rattlesnake": noise(1.3, between(4000, 8000), "snake") * (1 + np.sin(2 * np.pi * 52 * seconds(1.3))) * hump(1.3),
        "crow": row([throat(0.26, (430, 520, 400), (1100, 1700), 3, 70)] * 3, 0.4),
        "finch": songbird(1), "wren": songbird(2),
        "cuckoo": row([mix(call(0.16, (690, 700, 670), 0.08), (call(0.28, (555, 560, 540), 0.08), 0.3))] * 2, 1.0),
        "woodpecker": row([wood(900, 0.04) * (1 - i / 22) for i in range(17)], 0.052),
        "bullfrog": row([throat(0.45, (95, 118, 105), (330, 1250), 0.5)] * 3, 0.65),
        "heron": row([throat(0.35, (260, 300, 190), (800, 1500, 2400), 5)] * 2, 0.6),
        "splash": mix(wet(500, 5000)(0.6, "fish"), 0.6 * np.sin(glide(260, 620, 0.1)) * fade(0.1)),
        "dog": mix(bark(380), (bark(400), 0.28), (bark(360), 0.85)),
        "car_horn": mix(horn((410, 515), 0.16), (horn((410, 515), 0.45), 0.25)),
        "girder": mix(metal(310, 1.4), (0.6 * metal(330, 1.0), 0.33), 0.3 * thud(90, 0.3)),
        "siren": call(3.2, (600, 980, 1050, 650, 980, 1050, 620), 0.1, 0.3),
        "air_horn": mix(horn((466, 469), 0.22), (horn((466, 469), 0.7), 0.32)),
        "whistle": mix(call(0.2, (1700, 2700, 2800)), (call(0.5, (1700, 2800, 2600, 1600)), 0.26)),
    }


def strewn(length, sounds, name):
    """A loop in two channels with the sounds here and there, far away."""
    random = dice("strewn", name)
    parts = [(panned(sound * random.uniform(0.3, 1), random.uniform(-0.9, 0.9)), (i + random.random()) / len(sounds) * length)
             for i, sound in enumerate(sounds)]
    return normal(wrapped(room(mix(*parts), 1.2, 0.6), length))


def air(lowest, highest, gusts, name):
    """Its two sides have noise of their own, and the same gusts one after the other."""
    strength = np.exp(gusts * wander(BED, 0.3, name))
    return even(np.stack([noise(BED, between(lowest, highest, 1.5), name, side) * np.roll(strength, side * count(0.4)) for side in (0, 1)]))


def insects(length, pitch, buzz, chirps, name):
    t = seconds(length)
    tone = noise(length, between(pitch * 0.97, pitch * 1.03, 12), name)
    return even(tone * np.maximum(np.sin(2 * np.pi * buzz * t), 0) * np.maximum(np.sin(2 * np.pi * chirps * t) + 0.3, 0))


def hum(length, pitch):
    return even(harmonics(2 * np.pi * pitch * seconds(length), 0.6, 1, 0.7, 0.5, 0.2, 0.3))


def crowd(length):
    random = dice("crowd")
    vowels = ((730, 1150), (550, 1800), (450, 850), (650, 1650))
    def shout():
        pitch = random.uniform(170, 430)
        return throat(random.uniform(0.5, 1.4), (pitch * 0.8, pitch * 1.15, pitch * 1.1, pitch * 0.85), vowels[random.integers(4)], 0.6)
    voices = mix(*[(shout() * random.uniform(0.3, 1), random.uniform(0, length)) for _ in range(int(22 * length))])
    hands = perform("applause", [Note(0, length + 2, 60)], 1).mean(axis=0)[count(1):count(length + 2)]
    hands *= np.sqrt(np.clip(np.minimum(seconds(length + 1), length + 1 - seconds(length + 1)), 0, 1))
    return even(wrapped(room(voices, 0.9, 0.7), length)) + 0.6 * even(wrapped(hands, length))


def passing_bike(engine, name):
    revs = curve(5, 5000, 9000, 6500, 9500, 7000, 10000, 9000, 4000)
    return filtered(normal(engine.run(revs, 0.9, name)) * hump(5) ** 3, low(1300))


def beds(voices):
    two = lambda left, right: mix(panned(left, -0.7), panned(right, 0.7))
    cars = [noise(5, between(200, 1300), "car", i) * hump(5) ** 5 for i in range(6)]
    return {
        "desert": air(150, 900, 0.4, 1) + 0.25 * air(2500, 7000, 0.7, 1) + 0.3 * even(shape(air(300, 1500, 0.7, 2), ringing((620, 930), 30))) +
                  0.15 * two(insects(BED, 5200, 90, 1 / 8, 1), insects(BED, 4700, 75, 1 / 6, 2)),
        "forest": 0.6 * air(150, 700, 0.3, 3) + 0.5 * air(1500, 6000, 0.5, 4) + 7 * strewn(BED, [songbird(i) for i in range(10, 26)], "birds"),
        "swamp": 0.5 * air(130, 600, 0.25, 5) + 0.4 * two(insects(BED, 4300, 30, 2.5, 3), insects(BED, 3600, 24, 1.75, 4)) +
                 8 * strewn(BED, [frog(130 + 23 * (i * 7 % 9)) for i in range(44)] + [voices["bullfrog"]], "frogs"),
        "city": air(90, 600, 0.15, 6) + 0.15 * hum(BED, 100) + 5 * strewn(BED, cars, "cars") +
                3 * strewn(BED, [voices["girder"], 0.5 * voices["car_horn"], voices["girder"][::2], 0.5 * voices["dog"]], "yards"),
        "paddock": 0.7 * air(150, 900, 0.3, 7) + 6 * strewn(BED, [passing_bike(PETROL[i], i) for i in (1, 5, 0, 4)], "practice") +
                   2 * strewn(BED, [songbird(30), row([metal(2400, 0.03)] * 9, 0.04), songbird(31), metal(1300, 0.5)], "tools"),
    }


def loops():
    every = lambda gap, sound: wrapped(row([sound] * round(LOOP / gap), gap), LOOP)
    creak = throat(0.45, (420, 640, 560), (1300, 2600), 1.5, 38)
    return {
        "crowd": crowd(9),
        "brook": bubbles(LOOP, 130, 450, 2400, "brook") + 0.6 * noise(LOOP, between(700, 5000), "brook"),
        "generator": shape(even(PETROL[3].run(np.full(count(LOOP), 2770.0), 0.5, "generator")), low(1500)) + 0.3 * hum(LOOP, 100),
        "factory": 0.5 * hum(LOOP, 75) + 0.5 * noise(LOOP, between(200, 1500), "fans") + 5 * every(1.5, room(mix(thud(80, 0.3), 0.7 * metal(260, 0.7),
                   (0.3 * burst(2000, 6000, 0.5, "steam", 0.05), 0.6)), 0.9, 0.5)),
        "windpump": every(1.5, mix(creak, (0.7 * metal(520, 0.2), 0.8))) + 0.05 * noise(LOOP, between(300, 1200), "vanes"),
        "cicadas": insects(LOOP, 5000, 110, 1 / 3, 5) + 0.7 * insects(LOOP, 4100, 85, 1 / 2, 6),
        "frogs": strewn(LOOP, [frog(140 + 31 * (i * 5 % 7)) for i in range(22)], "pond").mean(axis=0),
    }


def make():
    voices = calls()
    for name, sound in voices.items():
        save_shot(f"places/calls/{name}", room(sound, 0.9, 0.3), -13, quality=1)
    for name, sound in beds(voices).items():
        save_loop(f"places/beds/{name}", sound, -19, quality=0)
    for name, sound in loops().items():
        save_loop(f"places/loops/{name}", sound, -16, quality=1)


if __name__ == "__main__":
    make()
