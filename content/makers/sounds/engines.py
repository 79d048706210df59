"""Engines: pulses of the exhaust through the resonances of pipe and silencer, with the intake's breath. Each class has
seven loops, recorded (so to speak) at the revolutions in LOOPS, and four short sounds."""
import numpy as np

from synth import RATE, band, fade, glide, high, low, mix, noise, save, seconds, shape

# name: revolutions, load
LOOPS = {"idle": (1800, 0.15), "off_low": (3200, 0.12), "on_low": (3200, 0.8), "off_mid": (6000, 0.15),
         "on_mid": (6000, 0.9), "off_high": (9000, 0.2), "on_high": (9000, 1.0)}

# strokes, body (deep resonance), pipe resonances, how much the pipe rings, roughness
CLASSES = {
    "two_stroke_small": (2, 190, (720, 1500, 2900), 1.5, 0.30),
    "two_stroke_medium": (2, 150, (560, 1180, 2400), 1.4, 0.34),
    "two_stroke_large": (2, 120, (430, 920, 2000), 1.3, 0.38),
    "four_stroke_small": (4, 130, (310, 690, 1500), 0.9, 0.30),
    "four_stroke_medium": (4, 100, (240, 560, 1250), 0.9, 0.36),
    "four_stroke_large": (4, 78, (180, 430, 1000), 0.9, 0.42),
}


def pulses(revolutions, strokes, length, rough, seed):
    """One spike a firing; times and strengths scatter a little. The length holds whole firings."""
    period = 60 / revolutions * strokes / 2
    count = max(int(round(length / period)), 4)
    signal = np.zeros(int(round(count * period * RATE)))
    random = np.random.default_rng(seed)
    for i in range(count):
        at = (i + random.normal(0, 0.012 * (1 + rough))) / count * len(signal)
        strength = 1 + random.normal(0, 0.10 * (1 + rough))
        whole = int(np.floor(at))
        part = at - whole
        signal[whole % len(signal)] += strength * (1 - part)
        signal[(whole + 1) % len(signal)] += strength * part
    return signal


def loop(kind, revolutions, load, seed):
    strokes, body, pipe, ring, rough = CLASSES[kind]
    hits = pulses(revolutions, strokes, 1.3, rough, seed)
    # The blow of the exhaust: deep at rest, brighter the harder the engine works.
    bright = 500 + 3800 * load + revolutions * 0.12
    tone = lambda f: (1.6 * band(body, body * 0.9)(f) + sum(
        ring * (0.25 + load) * band(frequency, frequency * 0.22)(f) / (1 + i) for i, frequency in enumerate(pipe)) +
        0.12) * low(bright, 1.5)(f) * high(45)(f)
    exhaust = shape(hits, tone)
    exhaust /= np.max(np.abs(exhaust))
    # The intake breathes in step with the engine; chain and valves tick above it.
    breath = shape(np.random.default_rng(seed + 1).uniform(-1, 1, len(hits)), lambda f: band(900 + 900 * load, 1400)(f))
    beat = shape(hits, low(300, 1))
    breath *= 0.4 + np.maximum(beat / np.max(np.abs(beat)), 0)
    breath /= np.max(np.abs(breath))
    ticks = shape(hits * np.random.default_rng(seed + 2).uniform(0.4, 1, len(hits)), band(5200, 2600))
    ticks /= np.max(np.abs(ticks))
    signal = exhaust + (0.05 + 0.22 * load) * breath + 0.06 * ticks
    return np.tanh(signal * (3 + 5 * load))


def electric(revolutions, load, seed):
    """A motor's whine: the gear's tone with its overtones, and the inverter's high song."""
    length = 1.2
    base = round(revolutions / 60 * 11 * length) / length  # whole waves a loop
    t = seconds(length)
    signal = sum(np.sin(2 * np.pi * base * k * t + k) * amount
                 for k, amount in ((1, 1), (2, 0.5 + load * 0.4), (3, 0.25), (5, 0.18 * load), (7, 0.1)))
    song = round(base * 4.5 * length) / length
    signal += 0.10 * np.sin(2 * np.pi * song * t) * (1 + 0.3 * np.sin(2 * np.pi * round(6 * length) / length * t))
    hum = shape(np.random.default_rng(seed).uniform(-1, 1, len(t)), band(240, 300))
    return np.tanh(signal * (0.5 + 0.6 * load) + 0.5 * load * hum / np.max(np.abs(hum)))


def swept(kind, start, end, length, load):
    """The engine while its speed changes: short loops of rising or falling pitch, played through."""
    strokes, body, pipe, ring, _ = CLASSES[kind]
    phase = glide(start / 60 * 2 / strokes, end / 60 * 2 / strokes, length, 0.6) / (2 * np.pi)
    hits = np.diff(np.floor(phase), prepend=0)
    tone = lambda f: (1.4 * band(body, body)(f) + sum(ring * load * band(p, p * 0.25)(f) for p in pipe) + 0.1) * high(50)(f)
    return np.tanh(3 * shape(hits, tone) / np.max(np.abs(shape(hits, tone))))


def make():
    for index, kind in enumerate(CLASSES):
        for number, (name, (revolutions, load)) in enumerate(LOOPS.items()):
            save(f"engine/{kind}/{name}", loop(kind, revolutions, load, 100 * index + 10 * number), 0.75, soft_end=False)
        crank = mix(*[(shape(noise(0.09, i), band(300, 260)) * fade(0.09, 0.004, 0.08), i * 0.11) for i in range(4)])
        save(f"engine/{kind}/ignition", mix((0.35 * crank / np.max(np.abs(crank)), 0),
                                            (swept(kind, 900, 4200, 0.5, 0.7) * fade(0.5, 0.03, 1.2), 0.4),
                                            (swept(kind, 4200, 1900, 0.6, 0.3) * fade(0.6, 0.02, 1.0) * 0.8, 0.86)))
        save(f"engine/{kind}/gear_up", swept(kind, 9500, 6200, 0.16, 0.9) * fade(0.16, 0.004, 0.25), 0.6)
        save(f"engine/{kind}/gear_neutral", shape(noise(0.08, 7), band(1900, 1500)) * fade(0.08, 0.001, 0.05), 0.35)
        bang = shape(noise(0.25, 3 + index), lambda f: band(160, 200)(f) + 0.3 * band(900, 900)(f)) * fade(0.25, 0.001, 0.16)
        save(f"engine/{kind}/backfire", np.tanh(5 * bang / np.max(np.abs(bang))), 0.8)
    for number, (name, (revolutions, load)) in enumerate(LOOPS.items()):
        save(f"engine/electric/{name}", electric(revolutions, load, 900 + number), 0.55, soft_end=False)
    t = seconds(0.45)
    save("engine/electric/ignition", np.sin(glide(220, 880, 0.45)) * fade(0.45, 0.08, 0.5) * 0.7, 0.5)
    save("engine/electric/gear_up", np.sin(2 * np.pi * 1400 * t[:3000]) * fade(3000 / RATE, 0.004, 0.06), 0.2)


if __name__ == "__main__":
    make()
