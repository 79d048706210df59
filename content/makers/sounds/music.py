"""The songs: desert rock from a few riffs. Guitars are plucked strings driven hard, drums are shaped noise."""
import numpy as np

from synth import RATE, band, fade, glide, high, low, noise, save, shape

STEPS = 16  # a bar


def string(frequency, length, seed, damping=0.996):
    """A plucked string: a burst of noise running round a loop that swallows its high tones."""
    period = max(int(RATE / frequency), 2)
    wave = np.random.default_rng(seed).uniform(-1, 1, period)
    pieces = []
    for _ in range(int(length * RATE / period) + 1):
        pieces.append(wave)
        wave = damping * 0.5 * (wave + np.roll(wave, 1))
    return np.concatenate(pieces)[:int(length * RATE)]


def power_chord(half_tones, length, seed, muted):
    base = 82.4 * 2 ** (half_tones / 12)  # the low E string
    damping = 0.93 if muted else 0.997
    raw = sum(string(base * ratio, length, seed + i, damping) for i, ratio in enumerate((1, 1.498, 2)))
    driven = np.tanh(7 * raw)
    cabinet = lambda f: low(3600, 3)(f) * high(75)(f) * (1 + 0.7 * band(1500, 900)(f))
    return shape(driven, cabinet) * fade(length, 0.002, length * (0.7 if muted else 3))


def drum(kind, seed):
    if kind == "kick":
        return np.sin(glide(150, 48, 0.28, 0.35)) * fade(0.28, 0.001, 0.3) * 1.3
    if kind == "snare":
        body = np.sin(glide(260, 180, 0.18, 0.5)) * fade(0.18, 0.001, 0.12)
        return 0.8 * body + 0.9 * shape(noise(0.18, seed), band(3000, 4500)) * fade(0.18, 0.001, 0.17)
    length = 0.05 if kind == "hat" else 0.9
    return shape(noise(length, seed), high(6500, 3)) * fade(length, 0.001, length) * 0.45


def song(name, tempo, riffs, order, lead, seed):
    beat = 60 / tempo
    step = beat / 4
    total = np.zeros((2, int(len(order) * STEPS * step * RATE)))
    cache = {}

    def add(sound, at, left, right):
        """Sounds that ring over the end go on at the beginning: the song is a loop."""
        index = (int(at * RATE) + np.arange(len(sound))) % total.shape[1]
        np.add.at(total[0], index, sound * left)
        np.add.at(total[1], index, sound * right)

    def sound(key, build):
        if key not in cache:
            cache[key] = build()
        return cache[key]

    for bar, part in enumerate(order):
        riff, drums = riffs[part]
        start = bar * STEPS * step
        for at, half_tones, length, muted in riff:
            for side, (left, right) in enumerate(((0.5, 0.16), (0.16, 0.5))):
                chord = sound((half_tones, length, muted, side),
                              lambda: power_chord(half_tones, length * step * 1.05, seed + 10 * side + half_tones, muted))
                add(chord, start + at * step + side * 0.008, left, right)
            bass = sound(("bass", half_tones, length), lambda: shape(
                np.tanh(3 * string(41.2 * 2 ** (half_tones / 12), length * step, seed + half_tones, 0.9985)), low(700)) * fade(length * step, 0.003, length * step * 2.5))
            add(bass, start + at * step, 0.75, 0.75)
        for kind, pattern in drums.items():
            for at, letter in enumerate(pattern):
                if letter != ".":
                    loud = 1.0 if letter == "X" else 0.55
                    hit = sound(kind, lambda: drum(kind, seed + len(kind)))
                    add(hit, start + at * step, loud * (0.9 if kind != "hat" else 0.6), loud * (0.9 if kind != "hat" else 0.9))
        if bar % 8 == 0 and bar:
            add(sound("crash", lambda: drum("crash", seed)), start, 0.7, 0.9)
        for at, half_tones, length in lead.get(bar % 8, ()):
            tone = sound(("lead", half_tones, length), lambda: shape(np.tanh(4 * string(
                330 * 2 ** (half_tones / 12), length * step, seed + 77, 0.9985)), low(2600)) * fade(length * step, 0.004, length * step * 3))
            add(tone, start + at * step, 0.20, 0.26)
            add(tone * 0.4, start + (at + 3) * step, 0.22, 0.08)
    save(f"music/{name}", np.tanh(total / np.max(np.abs(total)) * 2.0), 0.85, 2, soft_end=False)


def make():
    rock = {"kick": "X.....X.X.......", "snare": "....X.......X...", "hat": "x.x.x.x.x.x.x.x."}
    drive = {"kick": "X...X.X.X...X.X.", "snare": "....X.......X..x", "hat": "xxxxxxxxxxxxxxxx"}
    rest = {"kick": "X.......X.......", "hat": "x...x...x...x..."}
    gallop = lambda tone, last: [(0, tone, 2, False), (2, tone, 1, True), (3, tone, 1, True), (4, tone, 2, True), (6, tone, 1, True),
                                 (7, tone, 1, True), (8, tone + 3, 3, False), (11, tone, 1, True), (12, last, 4, False)]
    riffs = {"a": (gallop(0, 5), rock), "b": (gallop(0, 7), rock), "c": (gallop(3, 5), drive), "d": (gallop(5, 7), drive),
             "r": ([(0, 0, 12, False), (12, 3, 4, False)], rest), "s": ([(0, 5, 8, False), (8, 7, 8, False)], rest)}
    lead = {4: [(0, 12, 3), (3, 10, 3), (6, 7, 6)], 5: [(0, 10, 3), (3, 7, 3), (6, 5, 8)], 6: [(0, 12, 3), (3, 15, 3), (6, 12, 8)],
            7: [(0, 10, 4), (4, 7, 4), (8, 5, 2), (10, 3, 6)]}
    song("dust_line", 148, riffs, "abababab" "cdcdcdcd" "ababcdcd" "rsababcd", lead, 11)
    calm = {"kick": "X.........X.....", "snare": "........X.......", "hat": "..x...x...x...x."}
    slow = {"a": ([(0, 0, 6, False), (6, 0, 2, True), (8, 3, 6, False), (14, 5, 2, True)], calm),
            "b": ([(0, 5, 8, False), (8, 3, 4, False), (12, 0, 4, False)], calm)}
    quiet = {1: [(0, 7, 6), (6, 10, 6)], 3: [(0, 12, 4), (4, 10, 4), (8, 7, 8)], 5: [(0, 5, 6), (6, 7, 10)], 7: [(0, 3, 6), (6, 0, 10)]}
    song("paddock_sun", 104, slow, "aabaaabb" "aabaaabb", quiet, 23)


if __name__ == "__main__":
    make()
