#!/usr/bin/python3
"""Engines, each from its own firing order: pulses of burnt gas run through pipes and a muffler, over intake, valves and knock."""

from dataclasses import dataclass
from multiprocessing import Pool

import numpy as np

from ring import OUT, RATE, band, chance, even, high, level, low, noise, peak, pipe, ring, save


@dataclass
class Engine:
    # Crank angle of each cylinder's firing (0 to 720 degrees) and the exhaust pipe that it blows into.
    fires: list
    # Metres of each pipe from head to muffler.
    pipes: list
    speeds: dict
    # Deepest boom of muffler and tail pipe, hertz.
    boom: float
    # How high the muffled exhaust reaches, hertz.
    bright: float
    # How differently the cylinders burn, and how loud the second pipe is for who stands beside the first.
    uneven: float = 0.1
    other: float = 0.82
    knock: float = 0.0
    intake: float = 0.5
    valves: float = 0.3
    rasp: float = 1.0


PETROL = dict(idle=850, off=3200, low=1900, mid=3500, high=5400)
SMALL = dict(idle=950, off=3500, low=2100, mid=3900, high=6000)
DIESEL = dict(idle=720, off=2000, low=1300, mid=2200, high=3200)


def every(step, count, banks=(0,)):
    return [(i * step, banks[i % len(banks)]) for i in range(count)]


# The order in which a cross-plane V8 fires its banks: the two doubled sides make its burble.
V8_BANKS = (0, 1, 0, 0, 1, 0, 1, 1)
ENGINES = {
    "I4": Engine(every(180, 4), [1.1], SMALL, 105, 1500, valves=0.4, rasp=1.5, intake=0.7),
    "I6": Engine(every(120, 6), [1.9], PETROL, 88, 1150, uneven=0.07, valves=0.3, rasp=0.8, intake=0.6),
    "V6": Engine(every(120, 6, (0, 1)), [0.9, 1.45], PETROL, 96, 1400, uneven=0.1, rasp=1.3, intake=0.8),
    "V8": Engine(every(90, 8, V8_BANKS), [1.3, 2.1], PETROL, 62, 950, uneven=0.12, other=0.6, rasp=1.1, intake=0.5),
    "H4": Engine(every(180, 4, (0, 1)), [0.6, 1.9], SMALL, 78, 1700, uneven=0.16, valves=0.9, rasp=0.9, intake=0.3),
    "I4d": Engine(every(180, 4), [1.5], DIESEL, 92, 700, uneven=0.1, knock=1.2, valves=0.5, intake=0.3),
    "I6d": Engine(every(120, 6), [2.3], DIESEL, 70, 620, uneven=0.06, knock=0.8, valves=0.4, intake=0.4),
    "V6d": Engine(every(120, 6, (0, 1)), [1.2, 1.8], DIESEL, 80, 680, uneven=0.1, knock=0.7, valves=0.4, intake=0.4),
    "V8d": Engine(every(90, 8, V8_BANKS), [1.6, 2.6], DIESEL, 50, 560, uneven=0.12, other=0.65, knock=0.95, valves=0.4, intake=0.4),
}
# Throttle of each recording.
LOADS = dict(idle=0.12, off=0.0, low=0.75, mid=0.9, high=1.0)
# Motor speeds of the electric drive, which has no muffler either.
ELECTRIC = dict(idle=700, off=2200, low=1300, mid=2300, high=3500)


def impulses(count, places, strengths):
    """Short pushes between the samples of a loop."""
    x = np.zeros(count)
    at = np.floor(places).astype(int)
    part = places - at
    np.add.at(x, at % count, strengths * (1 - part))
    np.add.at(x, (at + 1) % count, strengths * part)
    return x


def decay(rise, fall):
    """The spectrum of a push that rises and falls within so many seconds."""
    return lambda f: 1 / ((1 + 2j * np.pi * f * rise) * (1 + 2j * np.pi * f * fall))


def burn(name, engine, kind, muffled):
    random = chance(f"{name} {kind}")
    speed, load = engine.speeds[kind], LOADS[kind]
    cycle = 120 / speed
    # An idle is heard alone and for long: nobody should notice that it repeats.
    cycles = max(12, round((4.7 if kind == "idle" else 1.9) / cycle))
    count = round(cycles * cycle * RATE)
    degree = cycle / 720

    cylinders = len(engine.fires)
    angles = np.array([a for a, _ in engine.fires], float)
    banks = np.array([b for _, b in engine.fires])
    steady = 1 + engine.uneven * random.standard_normal(cylinders)
    # At idle and on the overrun combustion is ragged, under load it is regular.
    ragged = 0.05 + 0.22 * (1 - load) ** 2
    strength = np.clip(steady * (1 + ragged * random.standard_normal((cycles, cylinders))), 0.1, 2)
    late = random.standard_normal((cycles, cylinders)) * (0.6 + 2.2 * (1 - load))
    places = ((np.arange(cycles)[:, None] * 720 + angles + late) * degree * RATE)

    exhaust = np.zeros(count)
    flow = np.zeros(count)
    for bank, length in enumerate(engine.pipes):
        gas = np.zeros(count)
        for cylinder in np.flatnonzero(banks == bank):
            # No two ports are alike: each has its own length of pipe and its own valve, and so a pulse of its own.
            port = random.normal(0, engine.uneven * 0.0012) * RATE
            wide = 1 + engine.uneven * random.standard_normal()
            rise = (9 - 4 * load) * degree * wide * (0.8 if muffled else 0.45) + 0.00005
            fall = (34 - 14 * load) * degree * wide
            blow = ring(impulses(count, places[:, cylinder] + port, strength[:, cylinder]), decay(rise, fall))
            gas += blow
            flow += np.maximum(blow, 0)
        gas -= gas.mean()
        exhaust += ring(gas, pipe(length, 0.55 if muffled else 0.68, 1800 if muffled else 4200)) * (1 if bank == 0 else engine.other)
    exhaust = level(exhaust)
    # Steep waves steepen further on their way through the pipe: this is what rasps.
    steep = engine.rasp * (0.35 + 0.9 * load) * (1 if muffled else 1.9)
    exhaust = level(np.tanh(steep * exhaust + 0.3 * steep) - np.tanh(0.3 * steep))
    exhaust -= exhaust.mean()
    # Gas that rushes past the valves hisses in time with the pulses.
    hiss = noise(count, random, band(260, 3800 if muffled else 6500, 1)) * (flow / flow.mean()) ** 1.5
    exhaust += level(hiss, (0.14 + 0.22 * load) * (1 if muffled else 1.6))
    reach = engine.bright * (0.9 + 1.1 * load)
    # Petrol engines keep some of their rasp behind a muffler; diesels have their knock instead.
    muffler = low(reach * 3.2, 1) if not muffled else low(reach, 2) if engine.knock else lambda f: low(reach, 1)(f) * low(reach * 3, 1)(f)
    tail = lambda f: (
        muffler(f)
        + peak(engine.boom, 1.4, 0.4)(f)
        + peak(engine.boom * 2.7, 2.2, 0.45)(f)
        + peak(engine.boom * 6.7, 2.5, 0.4 if muffled else 0.7)(f)
        + peak(engine.boom * 11, 4, 0.25 if muffled else 0.6)(f)
    ) * high(45, 2)(f) * (0.14 + high(480, 1)(f))
    # Small speakers carry no boom: what makes an engine heard there lies above it.
    sound = level(ring(exhaust, tail))

    # Air that is torn off at the intake valves: a hollow growl, loud with an open throttle.
    sucks = impulses(count, (places + 250 * degree * RATE).ravel(), strength.ravel())
    growl = ring(sucks, lambda f: decay(0.0006, 0.003)(f) * (peak(185, 2.5)(f) + peak(430, 3, 0.7)(f) + peak(900, 3, 0.3)(f)))
    sound += level(growl - growl.mean(), engine.intake * (0.08 + 0.5 * load**2))

    # Valve gear: a tick for each valve, in a metal case.
    ticks = impulses(count, np.concatenate([(places + d * degree * RATE).ravel() for d in (130, 360)]), random.uniform(0.4, 1, places.size * 2))
    case = lambda f: peak(2300, 5)(f) + peak(3900, 7, 0.8)(f) + peak(5600, 8, 0.6)(f)
    quiet = 0.16 if kind == "idle" else 0.07
    sound += level(ring(ticks, case), engine.valves * quiet)
    whirr = noise(count, random, band(500, 5000, 1))
    sound += whirr * 0.02 * engine.valves * speed / 2000

    if engine.knock:
        # Fuel that ignites by itself hits the block like a hammer.
        hard = np.clip(random.normal(1, 0.35, places.shape) * steady, 0.1, 2.5)
        blows = impulses(count, (places - 12 * degree * RATE).ravel(), hard.ravel())
        block = lambda f: peak(780, 6)(f) + peak(1350, 7, 0.9)(f) + peak(2150, 8, 0.9)(f) + peak(3300, 9, 0.6)(f) + peak(4700, 9, 0.3)(f)
        sound += level(ring(blows, block), engine.knock * (0.42 if kind == "idle" else 0.12 if kind == "off" else 0.3))
    return sound


def hum(kind):
    """An electric drive: poles and gear teeth sing in fixed ratios to its speed."""
    speed, load = ELECTRIC[kind], LOADS[kind]
    random = chance(f"EV {kind}")
    turns = max(20, round(2 * speed / 60))
    count = round(turns * 60 / speed * RATE)
    turn = 2 * np.pi * turns * np.arange(count) / count
    sound = np.zeros(count)
    for order, strength in ((6, 0.2), (9, 0.5), (18, 0.35), (24, 1.0), (48, 0.4), (72, 0.15), (31, 0.3)):
        if order * speed / 60 < 15000:
            side = 1 + 0.12 * np.cos(turn + order)
            sound += strength * (0.35 + 0.65 * load) * side * np.sin(order * turn + random.uniform(0, 6))
    sound += noise(count, random, band(90, 900, 1)) * (0.25 if kind == "idle" else 0.12)
    return level(sound)


# The ear hears more in the bright sounds than in the deep ones; they are made equally loud first.
LOUD = dict(idle=0.13, off=0.12, low=0.17, mid=0.18, high=0.19)


def make(job):
    name, kind, muffled = job
    sound = hum(kind) if name == "EV" else burn(name, ENGINES[name], kind, muffled)
    loud = LOUD[kind] * (1 if muffled else 1.25)
    # All begin with the first cylinder's stroke, so that the game can blend them in step.
    save(f"Engines/{name}/{kind}" + ("" if muffled else "Open"), even(sound, loud))


def main():
    jobs = [(name, kind, muffled) for name in ENGINES for kind in LOADS for muffled in (True, False)]
    jobs += [("EV", kind, True) for kind in LOADS]
    with Pool(3) as pool:
        pool.map(make, jobs, chunksize=4)
    lines = ["# Engine speed of each recording in turns a minute. Sounds that end in Open have no muffler."]
    for name in [*ENGINES, "EV"]:
        speeds = ELECTRIC if name == "EV" else ENGINES[name].speeds
        lines += ["", f"[{name}]", *(f"{kind} = {speed}" for kind, speed in speeds.items())]
    (OUT / "Engines" / "recorded.txt").write_text("\n".join(lines) + "\n")


if __name__ == "__main__":
    main()
