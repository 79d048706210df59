"""The last steps of every sound: its loudness, its peaks, and the file. Loudness is in LUFS."""
import pathlib
import subprocess

import numpy as np

from synth import RATE, count, filtered, gain, high, pad

OUTPUT = pathlib.Path(__file__).resolve().parents[2] / "audio"
RAW = ["--raw", "--raw-rate", str(RATE)]


def heard_power(signal, window):
    """The power as the ear weighs it, in each stretch of so many seconds."""
    ear = lambda f: high(60, 1.4)(f) * np.sqrt((1 + 2.51 * (f / 1650) ** 4) / (1 + (f / 1650) ** 4))
    size = count(window)
    power = np.sum(filtered(pad(np.atleast_2d(signal), max(signal.shape[-1], size) + 1), ear) ** 2, axis=0)
    total = np.concatenate([[0], np.cumsum(power)])
    return (total[size:] - total[:-size])[::size // 8] / size


def loudness(signal):
    """Over the whole sound, its pauses left out."""
    power = heard_power(signal, 0.4)
    return 10 * np.log10(np.mean(power[power >= 0.1 * np.mean(power)])) - 0.69


def loudest_moment(signal):
    """In its loudest tenth of a second: what counts for a short sound."""
    return 10 * np.log10(np.max(heard_power(signal, 0.1))) - 0.69


def limited(signal, ceiling, release=0.03):
    """Turns down just before each peak above so many decibels, and comes back softly."""
    block = 32
    size = signal.shape[-1]
    peaks = pad(np.max(np.abs(np.atleast_2d(signal)), axis=0), -(-size // block) * block).reshape(-1, block).max(axis=1)
    allowed = np.minimum(gain(ceiling) / np.maximum(peaks, 1e-9), 1)
    allowed = np.min([np.roll(allowed, shift) for shift in range(-2, 3)], axis=0)
    recovery = gain(6 * block / RATE / release)
    for i in range(1, len(allowed)):
        allowed[i] = min(allowed[i], allowed[i - 1] * recovery)
    allowed = np.mean([np.roll(allowed, shift) for shift in (-1, 0, 1)], axis=0)
    return signal * np.interp(np.arange(size), np.arange(len(allowed)) * block + block / 2, allowed)


def leveled(signal, level, ceiling, measure, release=0.03):
    for _ in range(2):  # the second time makes up for what the limiter took
        signal = limited(signal * gain(level - measure(signal)), ceiling, release)
    return signal


def write(name, signal, quality):
    signal = np.atleast_2d(signal)
    target = OUTPUT / f"{name}.ogg"
    target.parent.mkdir(parents=True, exist_ok=True)
    subprocess.run(["oggenc", "--quiet", "--serial", "1", *RAW, "--raw-chan", str(len(signal)), "-q", str(quality), "-o", target, "-"],
                   input=(signal.T * 32767).astype("<i2").tobytes(), check=True)
    return target


def read(file, channels):
    raw = subprocess.run(["oggdec", "--quiet", "--raw", "-o", "-", file], stdout=subprocess.PIPE, check=True).stdout
    return np.frombuffer(raw, "<i2").reshape(-1, channels).T / 32768


def trimmed(signal):
    """Without the silence at its end, which would hold a channel for nothing."""
    size = np.max(np.abs(np.atleast_2d(signal)), axis=0)
    signal = signal[..., :np.nonzero(size > size.max() * gain(-46))[0][-1] + 1].copy()
    end = min(count(0.03), signal.shape[-1] // 4)
    signal[..., -end:] *= np.linspace(1, 0, end)
    return signal


def save_shot(name, signal, level, ceiling=-4, quality=3):
    """A sound that plays once. Two channels have 3 dB less room, because one channel is shared out to both speakers."""
    signal = trimmed(filtered(signal, high(45)))
    write(name, leveled(signal, level, ceiling - 3 * (signal.ndim - 1), loudest_moment), quality)


def save_song(name, signal, level, ceiling, quality=2):
    write(name, leveled(trimmed(signal), level, ceiling, loudness, 0.12), quality)


def seam(loop):
    """By how many decibels the treble where a loop closes exceeds that of the moments around it."""
    reach, block = 4096, 64
    joint = np.concatenate([loop[:, -reach - block // 2:], loop[:, :reach + block // 2 + 2]], axis=1)
    power = np.sum(np.diff(joint, 2) ** 2, axis=0).reshape(-1, block).mean(axis=1)
    middle = len(power) // 2
    return 10 * np.log10(power[middle] / np.percentile(np.delete(power, middle), 90))


def save_loop(name, signal, level, ceiling=-4, quality=3, turn=True):
    """The encoder doesn't know that the ends meet, so the loop is turned until they still do afterwards."""
    signal = np.atleast_2d(leveled(signal, level, ceiling, loudness))
    for attempt in range(60 if turn else 1):
        file = write(name, np.roll(signal, attempt * 997, axis=1), quality)
        if seam(read(file, len(signal))) < 1:
            return
    raise SystemExit(f"{name} clicks where it closes")
