"""Building blocks of the game's sounds. A sound is a numpy array at RATE, one channel or two of shape (2, n). Loops close
without a seam because they are filtered in a circle."""
import zlib

import numpy as np

RATE = 44100


def count(length):
    return int(round(length * RATE))


def seconds(length):
    return np.arange(count(length)) / RATE


def dice(*names):
    """Random numbers that are the same whenever the names are."""
    return np.random.default_rng(zlib.crc32(repr(names).encode()))


def normal(signal):
    """At a peak of 1."""
    return signal / max(np.max(np.abs(signal)), 1e-9)


def even(signal):
    """At a mean power of 1: how steady sounds are weighed against each other."""
    return signal / max(np.sqrt(np.mean(signal ** 2)), 1e-9)


def gain(decibels):
    return 10 ** (decibels / 20)


def fade(length, attack=0.001, decay=None):
    """Rises for `attack` seconds, then falls to a thousandth within `decay`, which is its length unless told."""
    t = seconds(length)
    return np.minimum(t / attack, 1) * 10 ** (-3 * np.maximum(t - attack, 0) / (decay or length)) * np.minimum((length - t) / 0.004, 1)


def curve(length, *values):
    """Straight lines through values at equal distances."""
    return np.interp(np.linspace(0, 1, count(length)), np.linspace(0, 1, len(values)), values)


def shape(signal, response):
    """Filters in a circle; `response` tells how much of each frequency stays."""
    size = signal.shape[-1]
    return np.fft.irfft(np.fft.rfft(signal) * response(np.fft.rfftfreq(size, 1 / RATE)), size)


def pad(signal, size):
    """Cut or filled with silence to so many samples."""
    missing = [(0, 0)] * (signal.ndim - 1) + [(0, max(size - signal.shape[-1], 0))]
    return np.pad(signal, missing)[..., :size]


def convolved(signal, kernel):
    """Piece by piece, which for a song is many times quicker than all at once."""
    size = 2 << (kernel.shape[-1] - 1).bit_length()
    step, spectrum = size - kernel.shape[-1], np.fft.rfft(kernel, size)
    total = np.zeros(np.broadcast_shapes(signal.shape[:-1], kernel.shape[:-1]) + (signal.shape[-1] + size,))
    for at in range(0, signal.shape[-1], step):
        total[..., at:at + size] += np.fft.irfft(np.fft.rfft(signal[..., at:at + step], size) * spectrum)
    return total[..., :signal.shape[-1] + kernel.shape[-1]]


def filtered(signal, response):
    """Filters a sound that has a beginning and an end."""
    reach = 2048
    kernel = shape(np.eye(1, 2 * reach, reach)[0], response)
    return convolved(signal, kernel)[..., reach:reach + signal.shape[-1]]


def low(frequency, slope=2):
    return lambda f: 1 / (1 + (f / frequency) ** (2 * slope)) ** 0.5


def high(frequency, slope=2):
    return lambda f: (f / frequency) ** slope / (1 + (f / frequency) ** (2 * slope)) ** 0.5


def between(lowest, highest, slope=2):
    return lambda f: high(lowest, slope)(f) * low(highest, slope)(f)


def resonance(centre, sharpness):
    """Rings after it is struck, the longer the sharper it is."""
    return lambda f: 1j * f / centre / sharpness / (1 - (f / centre) ** 2 + 1j * f / centre / sharpness)


def bump(centre, decibels, octaves=1.0):
    return lambda f: gain(decibels * np.exp(-(np.log2(np.maximum(f, 1) / centre) / octaves) ** 2))


def noise(length, response, *names):
    return even(shape(dice("noise", length, names).normal(size=count(length)), response))


def wander(length, speed, *names):
    """Drifts about 0 by about 1, `speed` times a second, and ends where it began."""
    return noise(length, between(0.2 / length, speed, 3), "wander", names)


def grains(length, rate, response, *names):
    """Small knocks at random times, `rate` a second."""
    random = dice("grains", length, names)
    signal = np.zeros(count(length))
    many = max(int(rate * length), 1)
    signal[random.integers(0, len(signal), many)] = random.uniform(0.3, 1, many) ** 2 * random.choice((-1, 1), many)
    return even(shape(signal, response))


def phase(frequencies):
    """Of a tone whose frequency is given for each sample."""
    return 2 * np.pi * np.cumsum(frequencies) / RATE


def glide(start, end, length, bend=1.0):
    """The phase of a tone that moves from one frequency to another."""
    return phase(start * (end / start) ** ((seconds(length) / length) ** bend))


def harmonics(angle, *amounts):
    return sum(amount * np.sin(angle * (number + 1)) for number, amount in enumerate(amounts))


def struck(frequency, length, ratios, dullness=0.7):
    """A body that rings at these multiples of a frequency; the high ones die first."""
    t = seconds(length)
    return normal(sum(dullness ** i * np.sin(2 * np.pi * frequency * ratio * t) * fade(length, 0.0004, length / ratio ** 0.5)
                      for i, ratio in enumerate(ratios) if frequency * ratio < 16000))


def metal(frequency, length):
    return struck(frequency, length, (1, 1.59, 2.14, 2.76, 3.52, 4.43), 0.8)


def wood(frequency, length):
    return struck(frequency, length, (1, 1.83, 2.92, 4.1), 0.6)


def burst(lowest, highest, length, name=0, attack=0.001):
    """A puff of noise."""
    return normal(np.tanh(noise(length, between(lowest, highest), lowest, name)) * fade(length, attack))


def thud(frequency, length):
    """A blow, with overtones for speakers too small for its depth."""
    return normal(np.tanh(3 * np.sin(glide(frequency * 2.6, frequency, length, 0.35)) * fade(length)))


def swoosh(start, end, length, name=0, width=0.5):
    """Air that rushes past: narrow noise carried by a gliding tone."""
    angle = glide(start, end, length)
    spread = low(width * 0.5 * (start * end) ** 0.5, 2)
    air = noise(length, spread, name, start) * np.sin(angle) + noise(length, spread, name, end, 1) * np.cos(angle)
    return normal(np.tanh(0.5 * air) * np.sin(np.linspace(0, np.pi, len(air))) ** 2)


def mix(*parts):
    """Adds sounds; (sound, at) begins after so many seconds. One channel joins two in the middle."""
    parts = [part if isinstance(part, tuple) else (part, 0) for part in parts]
    size = max(count(at) + sound.shape[-1] for sound, at in parts)
    total = np.zeros((2, size) if any(sound.ndim == 2 for sound, _ in parts) else size)
    for sound, at in parts:
        total[..., count(at):count(at) + sound.shape[-1]] += sound
    return total


def row(sounds, gap, at=0.0):
    """One after the other."""
    return mix(*[(sound, at + i * gap) for i, sound in enumerate(sounds)])


def wrapped(signal, length):
    """A loop: what rings beyond its end goes on at its beginning."""
    size = count(length)
    rounds = -(-signal.shape[-1] // size)
    return pad(signal, rounds * size).reshape(*signal.shape[:-1], rounds, size).sum(axis=-2)


def panned(signal, side):
    """From -1, left, to 1, right."""
    angle = (side + 1) * np.pi / 4
    return np.array([[np.cos(angle)], [np.sin(angle)]]) * signal


def echoes(signal, length, tone=4000):
    """Only the reflections of a room, in two channels."""
    tail = np.stack([noise(length, between(200, tone, 1), "room", side) * fade(length, 0.012) for side in (0, 1)])
    tail /= np.sqrt(np.sum(tail ** 2) / 2)
    return convolved(signal, tail)


def room(signal, length=0.5, amount=0.25, tone=4000):
    """In a room, with as many channels as before."""
    wet = echoes(signal, length, tone)
    return mix(signal, amount * (wet if signal.ndim == 2 else wet[0]))
