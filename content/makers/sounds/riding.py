"""Ground under the wheels, landings, slides, wind and crashes."""
import numpy as np

from synth import band, fade, high, low, mix, noise, room, save, shape

# What rolls under the tyres: tone of the hiss, how many stones, how heavy they are.
SURFACES = {"gravel": (2600, 900, 0.8), "dirt": (900, 260, 0.6), "sand": (1700, 40, 0.3), "tarmac": (1200, 25, 0.25),
            "rock": (1500, 320, 0.9), "mud": (420, 160, 0.5), "wood": (620, 90, 0.7), "water": (1900, 700, 0.5),
            "metal": (2300, 70, 0.8)}


def grains(length, count, tone, seed):
    """Small knocks at random times, on a loop."""
    random = np.random.default_rng(seed)
    signal = np.zeros(int(length * 44100))
    signal[random.integers(0, len(signal), int(count * length))] += random.exponential(1, int(count * length)) * random.choice((-1, 1), int(count * length))
    return shape(signal, band(tone, tone * 1.2))


def normal(signal):
    return signal / np.max(np.abs(signal))


def make():
    for seed, (name, (tone, stones, weight)) in enumerate(SURFACES.items()):
        hiss = normal(shape(noise(1.6, seed), lambda f: band(tone, tone * 1.4)(f) + 0.5 * band(110, 120)(f)))
        save(f"surface/{name}_roll", hiss + weight * normal(grains(1.6, stones + 20, tone * 0.8, seed)), 0.5, soft_end=False)
        scrape = normal(shape(noise(1.2, seed + 50), lambda f: band(tone * 0.7, tone * 0.9)(f) + 0.3 * band(200, 160)(f)))
        flutter = 0.75 + 0.25 * np.sin(2 * np.pi * 15 / 1.2 * np.arange(len(scrape)) / 44100)
        save(f"surface/{name}_slide", scrape * flutter + 0.5 * weight * normal(grains(1.2, stones + 60, tone, seed + 9)), 0.6, soft_end=False)
    for name, depth, length, level in (("light", 150, 0.22, 0.5), ("medium", 105, 0.34, 0.7), ("heavy", 70, 0.5, 0.9)):
        thump = normal(shape(noise(length, 31), lambda f: band(depth, depth)(f))) * fade(length, 0.002, length * 0.7)
        dirt = normal(shape(noise(length, 32), band(1300, 1500))) * fade(length, 0.004, length * 0.5)
        springs = normal(shape(noise(length, 33), band(2600, 300))) * fade(length, 0.01, length * 0.4)
        save(f"impact/landing_{name}", np.tanh(2.2 * thump) + 0.35 * dirt + 0.06 * springs, level)
    crash = []
    for i, at in enumerate((0, 0.13, 0.31, 0.52, 0.8)):
        size = 1 / (1 + 0.5 * i)
        body = normal(shape(noise(0.4, 60 + i), lambda f: band(90 + 30 * i, 110)(f) + 0.25 * band(1700, 2000)(f))) * fade(0.4, 0.001, 0.3)
        metal = normal(shape(noise(0.5, 70 + i), lambda f: sum(band(p, 25)(f) for p in (830, 1370, 2210, 3490)))) * fade(0.5, 0.001, 0.35)
        crash += [(size * body, at), (0.25 * size * metal, at)]
    save("impact/crash", room(np.tanh(2 * mix(*crash)), 0.4, 0.15), 0.9)
    wind = shape(noise(4, 80), lambda f: band(420, 520)(f) * high(90)(f))
    gusts = 0.7 + 0.3 * np.sin(2 * np.pi * np.arange(len(wind)) / len(wind) * 2) * np.cos(2 * np.pi * np.arange(len(wind)) / len(wind) * 3)
    save("ambient/wind", wind * gusts, 0.35, 2, soft_end=False)
    for name, tone, birds in (("desert", 300, 0), ("forest", 800, 9), ("city", 180, 2)):
        air = normal(shape(noise(12, 90 + birds), lambda f: band(tone, tone * 1.5)(f)))
        air *= 0.6 + 0.4 * np.sin(2 * np.pi * np.arange(len(air)) / len(air) * 3) ** 2
        calls = np.zeros_like(air)
        random = np.random.default_rng(birds + 5)
        for _ in range(birds):
            at, pitch = random.uniform(0, 11), random.uniform(2400, 4200)
            length = random.uniform(0.08, 0.2)
            t = np.arange(int(length * 44100)) / 44100
            chirp = np.sin(2 * np.pi * (pitch * t + 900 * np.sin(2 * np.pi * 18 * t) / (2 * np.pi * 18))) * np.sin(np.pi * t / length)
            for repeat in range(random.integers(1, 4)):
                start = int((at + repeat * length * 1.4) * 44100)
                end = min(start + len(chirp), len(calls))
                calls[start:end] += chirp[:end - start] * random.uniform(0.1, 0.35)
        save(f"ambient/{name}", 0.5 * air + calls, 0.35, 2, soft_end=False)


if __name__ == "__main__":
    make()
