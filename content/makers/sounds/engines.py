"""Engines. Each class has seven loops, recorded (so to speak) at the revolutions in LOOPS, and its short sounds.

A two-stroke fires at every turn into a thin expansion chamber: a nasal buzz that rings like tin, and with the throttle
closed it misses most firings. A four-stroke fires at every other turn into a long pipe: single thumps that merge into a
bark, with the intake's honk between them and the valves' clatter. The electric motor only whines, and its chain is heard."""
import dataclasses

import numpy as np

from master import save_loop, save_shot
from synth import (RATE, between, burst, curve, dice, even, fade, glide, grains, harmonics, high, low, metal, mix, noise,
                   normal, phase, resonance, room, row, seconds, shape, thud, wander)

# name: revolutions (as in content/audio/engines), load, loudness
LOOPS = {"idle": (1700, 0.1, -21), "off_low": (3400, 0.0, -21), "on_low": (3400, 0.8, -17), "off_mid": (6200, 0.05, -19.5),
         "on_mid": (6200, 0.9, -15.5), "off_high": (9600, 0.1, -18), "on_high": (9600, 1.0, -14.5)}
LOOP_LENGTH = 1.8


def firings(rates, scatter, random):
    """The samples, with fractions, at which an engine fires that does so many firings a second."""
    turns = np.cumsum(rates) / RATE
    whole = int(round(turns[-1]))
    return np.interp(np.arange(whole) + 0.5 + random.normal(0, scatter, whole), turns * whole / turns[-1], np.arange(len(rates)))


def spikes(size, places, strengths):
    signal = np.zeros(size)
    first, share = np.floor(places).astype(int), places % 1
    np.add.at(signal, first % size, strengths * (1 - share))
    np.add.at(signal, (first + 1) % size, strengths * share)
    return signal


def blow(width):
    """A push of gas that is strongest after `width` seconds."""
    return lambda f: 1 / (1 + 2j * np.pi * f * width) ** 2


def pipe(round_trip, reflection, damping):
    """A wave runs to the pipe's end and back, again and again; an open end turns it over."""
    return lambda f: 1 / (1 - reflection * low(damping, 1)(f) * np.exp(-2j * np.pi * f * round_trip))


def modes(*frequencies, sharpness):
    return lambda f: sum(resonance(frequency, sharpness)(f) for frequency in frequencies)


@dataclasses.dataclass
class TwoStroke:
    name: str
    revving: float  # how fast it really turns, against the game's one scale of revolutions
    chamber: float  # hertz
    tin: tuple  # hertz at which the chamber's wall rings

    def run(self, revolutions, load, take):
        random, size, length = dice(self.name, take), len(revolutions), len(revolutions) / RATE
        places = firings(revolutions / 60 * self.revving, 0.006 + 0.012 * (1 - load), random)
        # With little fresh gas it takes several turns until there is enough to burn.
        burns = random.random(len(places)) < 0.22 + 0.78 * min(load * 1.3, 1)
        strengths = np.where(burns, random.normal(1, 0.07, len(places)), 0.3)
        hits = spikes(size, places, strengths)
        gust = np.maximum(shape(hits, blow(0.0005)), 0)
        flow = even(shape(hits, blow(0.00011 - 0.00005 * load))) + 0.16 * even(gust * noise(length, between(500, 3500), self.name, take))
        buzz = even(shape(flow, lambda f: pipe(1 / self.chamber, 0.35, 3000)(f) * high(130, 1)(f) *
                          (1 + modes(2.4 * self.chamber, 4.5 * self.chamber, sharpness=2)(f))))
        ring = even(shape(spikes(size, places, strengths ** 2), modes(*self.tin, sharpness=45)))
        return shape(np.tanh((0.3 + 0.55 * load) * (buzz + (0.5 - 0.3 * load) * ring)), between(110, 5200))

    def starter(self):
        """A boot on the kick-starter."""
        return mix(0.5 * row([metal(1500 + 40 * i, 0.03) for i in range(6)], 0.018), (0.6 * thud(130, 0.1), 0.1))

    def bang(self, take):
        pops = [(0.6 ** i * mix(burst(500, 4000, 0.09, (self.name, take, i)), 0.7 * metal(self.tin[0] * 0.8, 0.16)), at)
                for i, at in enumerate((0, 0.07 + 0.03 * take, 0.2))]
        return np.tanh(6 * mix(*pops))


@dataclasses.dataclass
class FourStroke:
    name: str
    revving: float
    header: float  # hertz of the pipe's lowest tone
    airbox: float  # hertz

    def run(self, revolutions, load, take):
        random, size, length = dice(self.name, take), len(revolutions), len(revolutions) / RATE
        places = firings(revolutions / 120 * self.revving, 0.005 + 0.008 * (1 - load), random)
        cycle = np.gradient(places)
        strengths = random.normal(1, 0.09 + 0.12 * (1 - load), len(places))
        hits = spikes(size, places, strengths)
        # Coasting, petrol that hasn't burnt crackles in the pipe.
        crackle = spikes(size, places + 0.2 * cycle, (random.random(len(places)) < 0.1) * 0.6 * (load < 0.3))
        gust = np.maximum(shape(hits + 3 * crackle, blow(0.0011)), 0)
        flow = even(shape(hits, blow(0.00042 - 0.0002 * load)) + shape(crackle, blow(0.00015)))
        flow += 0.22 * even(gust * noise(length, between(300, 1900), self.name, take))
        bark = even(shape(flow, lambda f: pipe(0.5 / self.header, -0.45, 1800)(f) * high(170, 1)(f) *
                          (0.7 + modes(5 * self.header, 9 * self.header, sharpness=1.5)(f))))
        honk = even(shape(spikes(size, places + 0.42 * cycle, strengths), lambda f: modes(self.airbox, 2.6 * self.airbox, sharpness=3)(f) * blow(0.0001)(f)))
        valves = even(shape(sum(spikes(size, places + share * cycle, random.uniform(0.5, 1, len(places))) for share in (0.31, 0.7)),
                            modes(2900, 4300, sharpness=14)))
        return shape(np.tanh((0.35 + 0.6 * load) * (bark + (0.15 + 0.3 * load) * honk)) + 0.025 * valves, between(75, 4200))

    def starter(self):
        """The electric starter labours against two compressions."""
        labour = curve(0.24, 0.5, 1, 0.7, 1.05, 0.75, 1.2)
        return 0.3 * harmonics(phase(620 * labour), 1, 0.6, 0.5, 0.3) * curve(0.24, 0, 1, 1, 1, 1, 0)

    def bang(self, take):
        shot = np.tanh(7 * mix(burst(300, 2400, 0.24, (self.name, take)), 0.5 * thud(self.header, 0.12)))
        return room(mix(shot, (0.4 * burst(300, 2500, 0.06, take), 0.09 + 0.04 * take)), 0.35, 0.25)


PETROL = [TwoStroke("two_stroke_small", 1.32, 610, (2350, 3300, 4450)), TwoStroke("two_stroke_medium", 1.1, 470, (1900, 2750, 3900)),
          TwoStroke("two_stroke_large", 0.88, 350, (1500, 2250, 3200)), FourStroke("four_stroke_small", 1.3, 175, 560),
          FourStroke("four_stroke_medium", 1.12, 138, 460), FourStroke("four_stroke_large", 0.92, 108, 370)]


def electric(revolutions, load, take):
    whole = lambda frequency: 2 * np.pi * round(frequency * LOOP_LENGTH) / LOOP_LENGTH * seconds(LOOP_LENGTH)
    turns = revolutions / 60
    sway = 0.5 * wander(LOOP_LENGTH, 5, take)
    # It is held at its limit for most of a race, so no one tone may rule: each swells and sinks by itself.
    order = lambda times, amount: amount * np.sin(whole(times * turns) + times * sway / 6) * np.exp(0.3 * wander(LOOP_LENGTH, 6, take, times))
    field = sum(order(times, amount) for times, amount in ((4, 0.45), (6, 0.4), (8, 0.3), (12, 0.25), (17, 0.12), (24, 0.06)))
    growl = load * sum(order(times, amount) for times, amount in ((1, 0.3), (2, 0.45), (3, 0.5), (5, 0.25), (9, 0.15)))
    links = np.tanh(grains(LOOP_LENGTH, 6 * turns, modes(1300, 2300, 3400, sharpness=7), take)) * (1 + 0.6 * np.sin(whole(turns / 4)))
    return shape(field + growl + (0.2 - 0.08 * load) * links, between(90, 6000))


def gearbox(pitch, take):
    """The dogs of two gear wheels meet."""
    return mix(0.5 * metal(pitch * 1.7, 0.03), (metal(pitch, 0.11), 0.028), (0.8 * burst(500, 3500, 0.04, take), 0.028), (0.5 * thud(210, 0.07), 0.028))


def make_petrol(engine):
    folder = f"engines/{engine.name}"
    for name, (revolutions, load, level) in LOOPS.items():
        unsteady = 1 + (0.02 if name == "idle" else 0.002) * wander(LOOP_LENGTH, 4, engine.name, name)
        save_loop(f"{folder}/{name}", engine.run(revolutions * unsteady, load, name), level, -2)
    blip = engine.run(curve(0.9, 1200, 5200, 7000, 5200, 3800, 2800, 2100), 0.7, "blip") * curve(0.9, 0.5, 1, 1, 0.6, 0.35, 0.15, 0)
    save_shot(f"{folder}/ignition", mix(engine.starter(), (normal(blip), 0.16)), -13)
    pitch = (1100 if isinstance(engine, TwoStroke) else 800) * engine.revving
    for take in (1, 2):
        chop = normal(engine.run(curve(0.14, 10000, 7000), 0.9, take)) * fade(0.14, 0.003, 0.3)
        save_shot(f"{folder}/gear_up_{take}", np.tanh(2.5 * mix(gearbox(pitch * (0.93 + 0.07 * take), take), (0.7 * chop, 0.03))), -10.5, -3)
        save_shot(f"{folder}/backfire_{take}", engine.bang(take), -10.3, -6)
    save_shot(f"{folder}/gear_neutral", gearbox(pitch * 0.7, engine.name), -17)


def make():
    for engine in PETROL:
        make_petrol(engine)
    for name, (revolutions, load, level) in LOOPS.items():
        save_loop(f"engines/electric/{name}", electric(revolutions, load, name), level - (5 if name == "idle" else 1.5))
    ready = harmonics(glide(180, 1100, 0.5, 0.6), 1, 0.3, 0.15) * curve(0.5, 0, 0.4, 0.5, 0.4, 0)
    beeps = row([np.sin(2 * np.pi * pitch * seconds(0.12)) * fade(0.12, 0.004, 0.4) for pitch in (1320, 1760)], 0.11)
    save_shot("engines/electric/ignition", mix(gearbox(700, 9), (ready, 0.05), (0.5 * beeps, 0.45)), -16)


if __name__ == "__main__":
    make()
