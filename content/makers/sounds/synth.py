"""Building blocks of the game's sounds. A sound is a numpy array at RATE, -1..1; loops close without a seam because
they are filtered in a circle."""
import pathlib
import subprocess
import tempfile
import wave

import numpy as np

RATE = 44100
OUTPUT = pathlib.Path(__file__).resolve().parents[2] / "audio"


def seconds(length):
    return np.arange(int(length * RATE)) / RATE


def noise(length, seed):
    return np.random.default_rng(seed).uniform(-1, 1, int(length * RATE))


def fade(length, attack, decay):
    """Rises for `attack` seconds, then falls to a thousandth within `decay`."""
    t = seconds(length)
    return np.minimum(t / max(attack, 1e-4), 1) * 10 ** (-3 * np.maximum(t - attack, 0) / decay)


def shape(signal, gain):
    """Filters in a circle; `gain` tells how much of each frequency stays."""
    spectrum = np.fft.rfft(signal)
    return np.fft.irfft(spectrum * gain(np.fft.rfftfreq(len(signal), 1 / RATE)), len(signal))


def low(frequency, slope=2):
    return lambda f: 1 / (1 + (f / frequency) ** (2 * slope)) ** 0.5


def high(frequency, slope=2):
    return lambda f: 1 - 1 / (1 + (f / frequency) ** (2 * slope)) ** 0.5


def band(centre, width):
    return lambda f: 1 / (1 + ((f - centre) / (width / 2)) ** 2)


def glide(start, end, length, curve=1.0):
    """The phase of a tone that moves from one frequency to another."""
    t = seconds(length)
    return 2 * np.pi * np.cumsum(start * (end / start) ** ((t / length) ** curve)) / RATE


def mix(*parts):
    """Adds sounds that begin at the given seconds: (sound, at)."""
    total = np.zeros(max(int(at * RATE) + len(sound) for sound, at in parts))
    for sound, at in parts:
        total[int(at * RATE):int(at * RATE) + len(sound)] += sound
    return total


def room(signal, length=0.5, amount=0.25, seed=1, tone=3500):
    """A short tail of reflections."""
    tail = shape(noise(length, seed), low(tone)) * fade(length, 0.005, length)
    tail /= np.sqrt(np.sum(tail ** 2))
    size = len(signal) + len(tail)
    wet = np.fft.irfft(np.fft.rfft(signal, size) * np.fft.rfft(tail, size), size)
    return np.pad(signal, (0, len(tail))) + amount * wet


def save(name, signal, level=0.8, quality=4, soft_end=True):
    """Writes content/audio/NAME.ogg at a peak of `level`. One channel, or two as an array of shape (2, n)."""
    signal = np.atleast_2d(signal).astype(float)
    signal = signal / max(np.max(np.abs(signal)), 1e-9) * level
    if soft_end:
        end = min(int(0.01 * RATE), signal.shape[1])
        signal[:, -end:] *= np.linspace(1, 0, end)
    target = OUTPUT / f"{name}.ogg"
    target.parent.mkdir(parents=True, exist_ok=True)
    with tempfile.TemporaryDirectory() as folder:
        path = pathlib.Path(folder) / "sound.wav"
        with wave.open(str(path), "wb") as file:
            file.setnchannels(signal.shape[0])
            file.setsampwidth(2)
            file.setframerate(RATE)
            file.writeframes((signal.T * 32767).astype("<i2").tobytes())
        subprocess.run(["oggenc", "--quiet", "--serial", "1", "-q", str(quality), "-o", target, path], check=True)
    print(f"{name}  {signal.shape[1] / RATE:.2f} s")
