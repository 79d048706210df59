"""Plays scores on sampled instruments (FluidSynth with the General MIDI sound font) and mixes them. Time is counted in
steps, sixteen to a bar; the notations stand with `melody`, `figure` and `beat`."""
import dataclasses
import pathlib
import re
import struct
import subprocess
import tempfile

import numpy as np

from master import loudness
from synth import RATE, between, bump, count, dice, echoes, filtered, gain, mix, normal, pad, panned

SOUND_FONT = "/usr/share/sounds/sf2/FluidR3_GM.sf2"
BAR = 16
PROGRAMS = {"piano": 0, "electric piano": 4, "celesta": 8, "glockenspiel": 9, "vibraphone": 11, "marimba": 12, "xylophone": 13,
            "bells": 14, "organ": 16, "rock organ": 18, "harmonica": 22, "steel guitar": 25, "clean guitar": 27,
            "overdrive": 29, "distortion": 30, "finger bass": 33, "picked bass": 34, "synth bass": 38, "harp": 46, "timpani": 47,
            "strings": 48, "choir": 52, "trumpet": 56, "trombone": 57, "brass": 61, "alto sax": 65, "whistle": 78, "square": 80,
            "saw": 81, "polysynth": 90, "steel drum": 114, "applause": 126,
            "dry drums": 0, "room drums": 8, "power drums": 16, "electronic drums": 24}
DRUMS = {"kick": 36, "stick": 37, "snare": 38, "clap": 39, "floor": 43, "hat": 42, "tom": 47, "open": 46, "high_tom": 50,
         "crash": 49, "ride": 51, "tambourine": 54, "cowbell": 56, "shaker": 70}
LETTERS = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


@dataclasses.dataclass
class Note:
    at: float
    length: float
    key: int
    force: float = 100
    slide: bool = False  # bent up from a whole tone below


def key_of(name):
    letter, sign, octave = re.fullmatch(r"([A-G])([#b]?)(\d)", name).groups()
    return 12 * (int(octave) + 1) + LETTERS[letter] + {"#": 1, "b": -1, "": 0}[sign]


def melody(text, shift=0):
    """ "E4:2 G4 /A4:8 -:4 | ...": notes with their steps, which hold until the next are given. "-" rests, "/" slides in,
    "+" joins the notes of a chord, "|" ends a bar."""
    notes, at, length = [], 0, 2
    for word in text.split():
        if word == "|":
            assert at % BAR == 0, f"a bar ends after {at % BAR} steps in: {text}"
            continue
        names, _, steps = word.partition(":")
        length = float(steps) if steps else length
        if names != "-":
            force = 108 if at % 4 == 0 or length >= 3 else 98
            notes += [Note(at, length * 0.94, key_of(name) + shift, force, names[0] == "/") for name in names.lstrip("/").split("+")]
        at += length
    return notes


def chord_of(name, lowest):
    """The keys of "F#m" or "G7" by their degree, with the root in the octave from `lowest`."""
    root, kind = re.fullmatch(r"([A-G][#b]?)(m?7?)", name).groups()
    root = lowest + (key_of(root + "0") - lowest) % 12
    minor = "m" in kind
    steps = {"1": 0, "3": 3 if minor else 4, "4": 5, "5": 7, "6": 9, "7": 10, "8": 12, "0": 15 if minor else 16}
    degrees = {degree: root + step for degree, step in steps.items()}
    # Whole chords stay within one octave, so that they move by small steps.
    whole = sorted(lowest + (degrees[degree] - lowest) % 12 for degree in ("1357" if "7" in kind else "135"))
    return {**{degree: [key] for degree, key in degrees.items()}, "c": whole + [whole[0] + 12], "p": [root, root + 7, root + 12]}


def figure(pattern, chords, lowest):
    """An accompaniment to one chord a bar. A character is a step: a digit plays that degree of the chord (0 the tenth), "C" the
    whole chord, "P" a power chord, "c" and "p" the same short and soft; "-" holds, "." rests. The pattern goes round."""
    pattern = pattern.replace(" ", "")
    steps = (pattern * len(chords))[:BAR * len(chords)]
    notes = []
    for found in re.finditer(r"([^.-])(-*)", steps):
        sign, at = found[1], found.start()
        keys = chord_of(chords[at // BAR], key_of(lowest))[sign.lower()]
        length, force = (0.7, 78) if sign.islower() else (len(found[0]) - 0.15, 102 if at % 4 == 0 else 94)
        notes += [Note(at + 0.035 * string, length, key, force) for string, key in enumerate(keys)]
    return notes


def beat(bars, fill=None, crash=False, **patterns):
    """Drums: "X" is a hard stroke, "x" a light one, "o" hardly one. A `fill` takes the place of the last steps."""
    force = {"X": 118, "x": 90, "o": 52}
    end = bars * BAR - max(map(len, fill.values())) if fill else bars * BAR
    lines = [(drum, 0, (pattern.replace(" ", "") * bars)[:end]) for drum, pattern in patterns.items()]
    lines += [(drum, end, pattern) for drum, pattern in (fill or {}).items()]
    lines += [("crash", at, "X") for at in range(0, bars * BAR, 4 * BAR) if crash]
    return [Note(start + at, 4, DRUMS[drum], force[sign]) for drum, start, line in lines for at, sign in enumerate(line) if sign != "."]


def midi_file(instrument, notes, step, vibrato):
    """A tick is a millisecond."""
    channel = 9 if instrument.endswith("drums") else 0
    events = [(0, bytes([0xC0 | channel, PROGRAMS[instrument]]))]
    bend = lambda share: bytes([0xE0 | channel, 0, int(64 - 64 * share)])
    for note in notes:
        start, length = max(note.at * step, 0), note.length * step
        events += [(start, bytes([0x90 | channel, note.key, int(np.clip(note.force, 1, 127))])),
                   (start + length, bytes([0x80 | channel, note.key, 0]))]
        if note.slide:
            events += [(start + share * min(0.11, length / 2), bend((1 - share) ** 2)) for share in np.linspace(0, 1, 12)]
        if vibrato and length > 0.4:
            events += [(start + at, bytes([0xB0 | channel, 1, int(depth * vibrato)])) for at, depth in ((0.2, 0.4), (0.35, 1), (length, 0))]
    events.sort(key=lambda event: event[0])
    events.append((events[-1][0] + 2.5, b"\xff\x2f\x00"))
    track, before = b"", 0
    for at, message in events:
        wait, before = round(at * 1000) - before, round(at * 1000)
        track += bytes([wait >> 14 | 128, wait >> 7 & 127 | 128, wait & 127]) + message
    return b"MThd" + struct.pack(">IHHH", 6, 0, 1, 500) + b"MTrk" + struct.pack(">I", len(track)) + track


def perform(instrument, notes, step, vibrato=0):
    """In two channels, dry. `step` is in seconds."""
    with tempfile.TemporaryDirectory() as folder:
        score, sound = pathlib.Path(folder, "score.mid"), pathlib.Path(folder, "sound.raw")
        score.write_bytes(midi_file(instrument, notes, step, vibrato))
        subprocess.run(["fluidsynth", "-niq", "-R0", "-C0", "-r", str(RATE), "-o", "synth.dynamic-sample-loading=1",
                        "-T", "raw", "-O", "float", "-F", sound, SOUND_FONT, score], check=True, stderr=subprocess.DEVNULL)
        return np.fromfile(sound, "<f4").reshape(-1, 2).T.astype(float)


def phrase(instrument, text, step=0.06):
    """A few notes for a short sound, in one channel and at a peak of 1."""
    return normal(perform(instrument, melody(text), step, 40).mean(axis=0))


@dataclasses.dataclass
class Player:
    instrument: str
    level: float  # decibels against the lead, while playing
    side: float = 0  # -1 left .. 1 right; only drums stay in stereo
    range: tuple = (110, 9000)  # hertz
    drive: float = 0  # through an amplifier that distorts the whole chord
    room: float = 0.15
    echo: float = 0  # repeats after three steps
    vibrato: int = 0
    backing: bool = True  # leaves room for the lead
    soften: float = 0  # decibels off a lead's shrillest range

    def play(self, name, notes, step):
        hand = dice(name)  # nobody is quite on time, or plays two notes alike
        notes = [dataclasses.replace(note, at=note.at + hand.normal(0, 0.003) / step, force=note.force + hand.normal(0, 4)) for note in notes]
        sound = perform(self.instrument, notes, step, self.vibrato)
        if not self.instrument.endswith("drums"):
            sound = sound.mean(axis=0)
        if self.drive:
            sound = np.tanh(self.drive * normal(sound))
        tone = bump(900, -3) if self.backing else bump(3200, -self.soften)
        sound = filtered(sound, lambda f: between(*self.range)(f) * tone(f))
        sound = sound * gain(self.level - loudness(sound))
        if sound.ndim == 2:
            return sound
        repeats = [(self.echo * 0.55 ** i * panned(sound, 0.7 * (-1) ** i), 3 * step * (i + 1)) for i in range(3 if self.echo else 0)]
        return mix(panned(sound, self.side), *repeats)


class Song:
    def __init__(self, tempo, swing=0.0, **players):
        """With `swing`, each second eighth comes so many steps late."""
        self.step, self.swing, self.players = 15 / tempo, swing, players
        self.notes = {name: [] for name in players}
        self.bars = 0

    def section(self, chords, force=1.0, **parts):
        """Adds a bar for each chord. A part is a list of notes, the keywords of a `beat`, or a `figure` with its lowest note."""
        chords = chords.split()
        swung = lambda at: at // 4 * 4 + np.interp(at % 4, (0, 2, 4), (0, 2 + self.swing, 4))
        for name, part in parts.items():
            notes = part if isinstance(part, list) else beat(len(chords), **part) if isinstance(part, dict) else figure(part[0], chords, part[1])
            assert all(note.at < BAR * len(chords) for note in notes), f"{name} plays beyond {chords}"
            self.notes[name] += [dataclasses.replace(note, at=self.bars * BAR + swung(note.at), force=note.force * force,
                                                     length=swung(note.at + note.length) - swung(note.at)) for note in notes]
        self.bars += len(chords)

    def length(self):
        return self.bars * BAR * self.step

    def render(self):
        size = count(self.length() + 2.5)
        dry, send = np.zeros((2, size)), np.zeros(size)
        for name, player in self.players.items():
            if self.notes[name]:
                sound = pad(player.play(name, self.notes[name], self.step), size)
                dry += sound
                send += player.room * sound.mean(axis=0)
        return dry + pad(echoes(send, 1.4), size)
