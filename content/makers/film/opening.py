"""The opening film, content/videos/opening.ogv: shots of real rides, cut on the beat of the game's own music.

Needs ffmpeg, xvfb, python3-numpy and the program opening_film (in tests/ride), which knows the shots:

    python3 content/makers/film/opening.py [SHOT...]

Named shots are filmed anew, the others come from the last time.
"""
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

import numpy as np

ROOT = Path(__file__).resolve().parents[3]
PROGRAM = ROOT / "build/play/tests/ride/opening_film"
TAKES = ROOT / "build/film"
RESULT = ROOT / "content/videos/opening.ogv"

# Each shot with its engine's pitch from beginning to end: low in slow motion, falling when it flies past.
SHOTS = dict(pack=(0.85, 1.15), wheel=(1.05, 1.25), face=(1.0, 1.2), over=(1.2, 0.8), forest=(1.0, 0.8), swamp=(1.1, 0.95),
             city=(1.15, 0.95), flight=(0.8, 0.65), trick=(0.75, 0.65), logo=(0.7, 0.55))
ENGINE, ENGINE_GAIN = "engines/four_stroke_large/on_high", 0.3
LEVEL = 0.7  # as loud as the songs

# The music's last chorus, eight bars of 144 beats a minute, and its last beat, on which the name comes.
MUSIC, CHORUS = "music/dust_line", 52 * 4 * 60 / 144
RATE = 44100
WIDTH, HEIGHT, PICTURES = 540, 960, 30  # pictures a second


def take(shot):
    """On a display of its own: a game that loses the focus pauses."""
    subprocess.run(["xvfb-run", "-a", "-s", "-screen 0 1200x2000x24", PROGRAM, TAKES, shot], check=True, stderr=subprocess.DEVNULL)


def read(sound, start=0):
    samples = subprocess.run(["ffmpeg", "-v", "error", "-i", ROOT / f"content/audio/{sound}.ogg", "-ss", str(start), "-f", "f32le",
                              "-ac", "2", "-ar", str(RATE), "-"], check=True, capture_output=True).stdout
    return np.frombuffer(samples, np.float32).reshape(-1, 2)


def ride(count, pitch, loop):
    """The engine's loop for so many samples, with short ends, so that no cut clicks."""
    place = np.cumsum(np.linspace(*pitch, count)) % (len(loop) - 1)
    before = place.astype(int)
    part = (place - before)[:, None]
    heard = loop[before] * (1 - part) + loop[before + 1] * part
    edge = np.linspace(0, 1, RATE // 50)[:, None]
    heard[:len(edge)] *= edge
    heard[-len(edge):] *= edge[::-1]
    return heard


def soundtrack():
    loop = read(ENGINE)
    pictures = {shot: (TAKES / f"{shot}.rgba").stat().st_size // (4 * WIDTH * HEIGHT) for shot in SHOTS}
    rides = np.concatenate([ride(pictures[shot] * RATE // PICTURES, pitch, loop) for shot, pitch in SHOTS.items()])
    mix = ENGINE_GAIN * rides
    music = read(MUSIC, CHORUS)[:len(mix)]
    mix[:len(music)] += music
    end = np.linspace(1, 0, RATE // 2)[:, None]
    mix[-len(end):] *= end
    return (LEVEL * mix / max(1, np.abs(mix).max())).astype(np.float32)


def main():
    TAKES.mkdir(parents=True, exist_ok=True)
    missing = [shot for shot in SHOTS if shot in sys.argv[1:] or not (TAKES / f"{shot}.rgba").exists()]
    with ThreadPoolExecutor(2) as pool:
        list(pool.map(take, missing))
    soundtrack().tofile(TAKES / "sound.f32")
    encoder = subprocess.Popen(
        ["ffmpeg", "-v", "error", "-y", "-f", "rawvideo", "-pix_fmt", "rgba", "-s", f"{WIDTH}x{HEIGHT}", "-r", str(PICTURES), "-i", "-",
         "-f", "f32le", "-ar", str(RATE), "-ac", "2", "-i", TAKES / "sound.f32",
         "-c:v", "libtheora", "-q:v", "4", "-g", "90", "-pix_fmt", "yuv420p", "-c:a", "libvorbis", "-q:a", "3",
         "-map_metadata", "-1", "-fflags", "+bitexact", RESULT], stdin=subprocess.PIPE)
    for shot in SHOTS:
        encoder.stdin.write((TAKES / f"{shot}.rgba").read_bytes())
    encoder.stdin.close()
    if encoder.wait() != 0:
        sys.exit("the film could not be written")


if __name__ == "__main__":
    main()
