"""The ground under the wheels: for each surface a rolling and a scrubbing loop and three impacts; landings and the crash."""
import numpy as np

from master import save_loop, save_shot
from synth import (between, burst, count, curve, dice, even, fade, glide, grains, harmonics, metal, mix, noise, normal, pad, resonance,
                   room, row, seconds, shape, thud, wander, wood, wrapped)

LENGTH = 2.0  # seconds of a loop


def hiss(lowest, highest, name):
    return noise(LENGTH, between(lowest, highest), name)


def stones(rate, lowest, highest, name):
    return grains(LENGTH, rate, between(lowest, highest), name, lowest)


def ringing(frequencies, sharpness):
    return lambda f: sum(resonance(frequency, sharpness)(f) for frequency in frequencies)


def flutter(speed, depth, name):
    return np.maximum(1 + depth * wander(LENGTH, speed, name), 0.1)


def tread(rate, name):
    """The hum of a tyre's knobs on hard ground."""
    return even(harmonics(2 * np.pi * rate * seconds(LENGTH) + 0.8 * wander(LENGTH, 25, name), 0.6, 1, 0.8, 0.5, 0.35, 0.2))


def joints(rate, response, name):
    """Planks or plates, which the front wheel and then the rear wheel cross."""
    signal = np.zeros(count(LENGTH))
    for delay in (0.1, 0.42):
        places = ((np.arange(rate * LENGTH) + delay) / (rate * LENGTH) * len(signal)).astype(int)
        signal[places] = dice(name, delay).uniform(0.6, 1, len(places))
    return even(shape(signal, response))


def bubbles(length, rate, lowest, highest, name):
    random = dice("bubbles", name)
    pitches = lowest * (highest / lowest) ** random.random(int(rate * length))
    drops = [(np.sin(glide(pitch, pitch * 1.6, 0.05)) * fade(0.05, 0.002) * random.uniform(0.2, 1), random.uniform(0, length)) for pitch in pitches]
    return even(wrapped(mix(*drops), length))


def squeal(pitch, name):
    """Rubber that sticks and slips."""
    return even(harmonics(2 * np.pi * pitch * seconds(LENGTH) + 5 * wander(LENGTH, 14, name), 1, 0.4, 0.2)) * flutter(12, 0.35, name)


def spray(length, rate, lowest, highest, name):
    """What a wheel throws up and that patters down."""
    return normal(np.tanh(0.5 * grains(length, rate, between(lowest, highest), name)) * fade(length, 0.004, length * 1.5))


def loose(lowest, highest, rate):
    return lambda size, name: mix(0.7 * burst(lowest * 0.5, highest * 0.4, 0.15 + 0.15 * size, name), spray(0.2 + 0.3 * size, rate, lowest, highest, name))


def hard(pitch):
    return lambda size, name: mix(burst(pitch * 0.5, pitch * 4, 0.05 + 0.04 * size, name), 0.4 * np.sin(glide(pitch * 1.3, pitch, 0.12)) * fade(0.12, 0.01))


def hollow(body, pitch, ring):
    """Both wheels knock on it."""
    knock = lambda size, name, shift: mix(body(pitch * shift * (1.15 - 0.3 * size), ring * (0.6 + size)), 0.4 * burst(500, 3500, 0.03, name))
    return lambda size, name: mix(knock(size, name, 1), (0.8 * knock(size, name, 0.9), 0.075))


def wet(lowest, highest):
    def splash(size, name):
        length = 0.3 + 0.4 * size
        return mix(burst(lowest, highest, length, name, 0.012), 0.6 * normal(bubbles(length, 70, lowest, highest / 2.5, name)) * fade(length, 0.03, 2 * length))
    return splash


def surfaces():
    """name: rolling, scrubbing, and the impact for a size from 0 to 1."""
    planks, sheet = ringing((310, 520, 880, 1400), 9), ringing((430, 790, 1230, 1870, 2650), 60)
    return {
        "gravel": (stones(900, 1400, 6000, 1) + 0.6 * stones(60, 600, 2500, 1) + 0.5 * hiss(150, 700, 1),
                   (stones(2600, 1000, 7000, 2) + 0.7 * hiss(400, 2200, 2)) * flutter(18, 0.35, 2), loose(1200, 6000, 700)),
        "dirt": (hiss(160, 900, 3) * flutter(22, 0.4, 3) + 0.6 * stones(130, 500, 2200, 3),
                 (hiss(350, 2000, 4) + 0.6 * stones(700, 700, 3500, 4)) * flutter(26, 0.4, 4), loose(500, 2400, 300)),
        "sand": (hiss(1800, 6500, 5) * flutter(5, 0.25, 5) + 0.7 * hiss(140, 500, 5), hiss(900, 7500, 6) * flutter(8, 0.3, 6), loose(1600, 7000, 6000)),
        "rock": (stones(45, 350, 2000, 7) + 0.5 * tread(130, 7) * flutter(15, 0.5, 7) + 0.4 * stones(250, 2000, 5000, 7),
                 stones(500, 600, 4500, 8) + 0.7 * hiss(700, 1800, 8) * flutter(35, 0.6, 8), hollow(wood, 760, 0.06)),
        "mud": (bubbles(LENGTH, 45, 220, 750, 9) + 0.8 * hiss(150, 1100, 9) * flutter(9, 0.6, 9),
                0.7 * bubbles(LENGTH, 110, 300, 1100, 10) + hiss(400, 2400, 10) * flutter(11, 0.6, 10), wet(250, 1800)),
        "water": (0.7 * bubbles(LENGTH, 160, 600, 2600, 11) + hiss(900, 6000, 11) * flutter(7, 0.35, 11),
                  0.4 * bubbles(LENGTH, 220, 800, 3200, 12) + hiss(600, 8000, 12) * flutter(5, 0.3, 12), wet(600, 7000)),
        "tarmac": (tread(190, 13) + 0.6 * hiss(600, 2200, 13), squeal(880, 14) + 0.5 * hiss(700, 3000, 14), hard(820)),
        "concrete": (0.8 * tread(230, 15) + 0.6 * hiss(1000, 3800, 15) + 0.5 * joints(2, between(250, 1200), 15),
                     0.6 * squeal(1100, 16) + hiss(1000, 4500, 16) * flutter(30, 0.3, 16), hard(1150)),
        "solid_wood": (even(shape(tread(150, 17) + hiss(150, 2000, 17), planks)) + 0.3 * hiss(800, 2500, 17),
                       0.6 * squeal(520, 18) + hiss(400, 2000, 18) * flutter(40, 0.5, 18), hollow(wood, 420, 0.1)),
        "wood_construct": (joints(9, planks, 19) + 0.4 * hiss(200, 1500, 19),
                           0.7 * joints(12, planks, 20) + 0.5 * squeal(600, 20) + 0.6 * hiss(500, 2400, 20), hollow(wood, 310, 0.2)),
        "plywood_ramp": (even(shape(hiss(120, 2500, 21), ringing((210, 380, 640, 1050), 14))) + 0.7 * tread(170, 21) + 0.4 * joints(3, planks, 21),
                         0.8 * squeal(700, 22) + even(shape(hiss(200, 3000, 22), planks)), hollow(wood, 245, 0.32)),
        "sheet_metal": (even(shape(stones(300, 200, 4000, 23), sheet)) + 0.6 * joints(5, sheet, 23) + 0.3 * tread(200, 23),
                        0.6 * squeal(1500, 24) + even(shape(hiss(400, 5000, 24), sheet)), hollow(metal, 340, 0.6)),
        "dense_metal": (tread(310, 25) + 0.6 * even(shape(hiss(500, 5000, 25), ringing((1450, 2380, 3700), 90))),
                        squeal(1900, 26) + 0.6 * hiss(1500, 5500, 26), hollow(metal, 880, 0.3)),
    }


def chain_slap(length, name):
    random = dice("chain", name)
    return mix(*[(metal(random.uniform(1500, 2600), 0.05) * (1 - at / length), at) for at in random.uniform(0, length, int(45 * length))])


def landing(size, take):
    """From 0 to 1. A phone has no bass: the weight is in the slap of tyres and plastic, the fork's gasp and the chain."""
    name = ("landing", size, take)
    wheel = lambda pitch: mix(0.4 * thud(pitch, 0.14 + 0.1 * size), burst(330, 1700, 0.2 + 0.2 * size, name + (pitch,)), 0.6 * wood(pitch * 4.6, 0.2))
    fork = noise(0.3, between(1500, 3800), name) * curve(0.3, 0, 0.1, 0.05, 0.02, 0, 0)
    parts = [wheel(120 - 40 * size + 6 * take), (0.7 * wheel(150 - 40 * size), 0.035 + 0.015 * take), size * fork,
             (0.25 * chain_slap(0.12 + 0.2 * size, name), 0.03), (0.3 * spray(0.2 + 0.4 * size, 400, 700, 4500, name), 0.02)]
    if size == 1:
        parts.append((0.7 * metal(560 + 40 * take, 0.25), 0.02))  # the suspension hits its end
    return np.tanh((1.7 + 1.1 * size) * mix(*parts))


def crash(take):
    random = dice("crash", take)
    blows = [(mix(0.5 * thud(95 + 15 * i, 0.2), burst(300, 3000, 0.3, (take, i)), 0.7 * metal(random.uniform(420, 900), 0.5),
                  0.5 * wood(random.uniform(500, 800), 0.08)) / (1 + 0.6 * i), at + random.uniform(0, 0.05) * i)
             for i, at in enumerate((0, 0.15, 0.36, 0.6, 0.85))]
    scrape = pad(stones(1500, 600, 5000, take), count(1.5)) * curve(1.5, 0, 0.13, 0.1, 0.06, 0.02, 0)
    wheel_runs_out = row([0.1 * 0.85 ** i * metal(2100, 0.03) for i in range(9)], 0.075)
    return room(np.tanh(1.6 * mix(*blows, scrape, (0.3 * chain_slap(0.9, take), 0.1), (wheel_runs_out, 1.2))), 0.5, 0.15)


def make():
    for name, (roll, scrub, impact) in surfaces().items():
        save_loop(f"surfaces/{name}/roll", np.tanh(0.3 * even(roll)), -17, -4, 1)
        save_loop(f"surfaces/{name}/scrub", np.tanh(0.3 * even(scrub)), -14, -4, 1)
        for weight, size, level in (("light", 0, -21), ("medium", 0.5, -17.5), ("heavy", 1, -14.5)):
            save_shot(f"surfaces/{name}/{weight}", mix(impact(size, (name, weight)), 0.4 * size * thud(110, 0.15)), level, -7.5, 1)
    for take in (1, 2, 3):
        for weight, size, level in (("light", 0, -10.3), ("medium", 0.5, -9), ("heavy", 1, -7.5)):
            save_shot(f"impacts/landing_{weight}_{take}", landing(size, take), level, -4.5)
    for take in (1, 2):
        save_shot(f"impacts/crash_{take}", crash(take), -8.5, -3)


if __name__ == "__main__":
    make()
