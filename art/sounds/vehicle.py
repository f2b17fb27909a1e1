#!/usr/bin/python3
"""What else is heard of a vehicle: gears, charger, starter, tyres on each kind of ground, blows, scrapes, water and wind."""

import numpy as np

from ring import (
    RATE, band, chance, even, fade, high, level, low, loudness, noise, peak, quiet_start, ring, save, seconds,
)


def loop(name, sound, loud):
    save(name, quiet_start(even(sound, loud)))


def once(name, sound, loud, begin=0.0008, end=0.03):
    """A sound that is played through; silence behind it keeps filters from wrapping round."""
    sound = sound / max(1e-9, np.max(np.abs(sound)))
    save(name, fade(np.tanh(sound * 2.2) / np.tanh(2.2) * loud, begin, end), 3)


def dry(x, response):
    """Filters a sound that ends, on a ring long enough that nothing comes round."""
    return ring(np.concatenate([x, np.zeros(RATE // 2)]), response)[: len(x)]


def grains(count, rate, random, lowest, highest, ring_time, spread=0.8):
    """Many small knocks: stones, twigs, drops. Each has its own pitch and weight."""
    x = np.zeros(count)
    for _ in range(int(rate * count / RATE)):
        tone = np.exp(random.uniform(np.log(lowest), np.log(highest)))
        long = int(RATE * ring_time * random.uniform(0.5, 1.6) * 5)
        t = np.arange(long) / RATE
        hit = np.exp(-t / (long / RATE / 5)) * np.sin(2 * np.pi * tone * t) * random.lognormal(0, spread)
        x[(random.integers(count) + np.arange(long)) % count] += hit
    return x


def sway(count, random, slowest=0.5, fastest=6, depth=0.35):
    """Slow, uneven changes of loudness that close on themselves."""
    return np.clip(1 + depth * level(noise(count, random, band(slowest, fastest, 1))), 0.15, 3)


def gears():
    count = 2 * RATE
    t = np.arange(count) / count
    random = chance("gears")
    x = np.zeros(count)
    # Teeth of two pairs of wheels, with the wobble of their shafts.
    for tone, strength in ((420, 1), (840, 0.45), (1260, 0.2), (612, 0.5), (1224, 0.2), (290, 0.35)):
        wobble = 0.5 * np.sin(2 * np.pi * 14 * t + tone)
        x += strength * (1 + 0.25 * np.sin(2 * np.pi * 22 * t + tone)) * np.sin(2 * np.pi * tone * 2 * t + wobble)
    loop("Vehicle/transmission", x + 0.25 * noise(count, random, band(300, 2500, 1)), 0.12)


def chargers():
    count = 2 * RATE
    t = np.arange(count) / count
    random = chance("turbo")
    x = np.sin(2 * np.pi * 8400 * t + 0.6 * np.sin(2 * np.pi * 6 * t)) + 0.3 * np.sin(2 * np.pi * 16800 * t)
    loop("Vehicle/turbo", x * 0.5 + 0.9 * noise(count, random, band(2200, 7000, 1)) * sway(count, random), 0.09)
    x = sum(s * np.sin(2 * np.pi * f * 2 * t + f) for f, s in ((760, 1), (1520, 0.7), (2280, 0.35), (3040, 0.2), (95, 0.3)))
    loop("Vehicle/supercharger", x * (1 + 0.2 * np.sin(2 * np.pi * 95 * t)) + 0.4 * noise(count, random, band(700, 5000, 1)), 0.1)
    t = seconds(0.75)
    random = chance("blowoff")
    rush = noise(len(t), random, band(900, 7000, 1)) * np.minimum(t / 0.012, 1) * np.exp(-t / 0.16)
    # The valve flutters as the pressure falls.
    flutter = 1 + 0.55 * np.sin(2 * np.pi * np.cumsum(38 - 22 * t) / RATE)
    once("Vehicle/blowoff", dry(rush * flutter, lambda f: 0.4 + peak(2600, 2)(f)), 0.6)


def starter():
    # Two seconds hold a whole number of the starter's strokes: each compression slows it down.
    count = 2 * RATE
    t = np.arange(count) / count
    random = chance("starter")
    strokes = 18
    labour = np.sin(2 * np.pi * strokes * t)
    phase = 2 * np.pi * 2 * 310 * t + 9 * labour
    motor = sum(np.sin(phase * k) / k for k in (1, 2, 3, 5)) * (1 + 0.3 * labour)
    gear = ring(np.maximum(np.sin(phase * 2), 0) ** 6 * noise(count, random), band(900, 5000, 1))
    huff = np.maximum(labour, 0) ** 3 * noise(count, random, band(60, 420, 1))
    loop("Vehicle/starter", level(motor) * 0.7 + level(gear) * 0.5 + level(huff) * 0.9, 0.15)


def small_noises():
    random = chance("shift")
    t = seconds(0.22)
    clunk = dry(np.exp(-t / 0.004) * noise(len(t), random), lambda f: peak(180, 4)(f) + peak(620, 6, 0.6)(f) + peak(1900, 8, 0.4)(f))
    second = np.roll(clunk, int(0.055 * RATE)) * (t > 0.055) * 0.6
    once("Vehicle/shift", clunk + second, 0.5)

    t = seconds(0.4)
    random = chance("misfire")
    bang = noise(len(t), random, low(4200, 1)) * np.exp(-t / 0.011) + 0.9 * np.sin(2 * np.pi * 95 * t) * np.exp(-t / 0.03)
    # Small speakers carry no deep tones: what makes a bang heard there lies above them.
    bang += 1.1 * knock(random, len(t), 330, 900, 0.022)
    once("Vehicle/misfire", dry(bang, lambda f: 0.7 + peak(130, 3)(f) + 0.6 * peak(850, 4)(f)), 0.85)

    # Single pops of a shut throttle, several times a second in a fast engine.
    t = seconds(0.16)
    random = chance("pop")
    pop = noise(len(t), random, band(150, 2400, 1)) * np.exp(-t / 0.006) + 0.8 * knock(random, len(t), 260, 700, 0.014)
    once("Vehicle/pop", dry(pop, lambda f: 0.5 + peak(310, 3)(f) + 0.5 * peak(760, 4)(f)), 0.6, end=0.05)

    t = seconds(0.9)
    random = chance("fart")
    flap = 2 * np.pi * np.cumsum(82 - 34 * t + 9 * np.sin(2 * np.pi * 7 * t)) / RATE
    lips = np.maximum(np.sin(flap), 0) ** 4 * (1 + 0.4 * noise(len(t), random, low(900)))
    once("Vehicle/fart", dry(lips * np.exp(-t / 0.4), lambda f: peak(240, 2)(f) + peak(620, 3, 0.6)(f)), 0.6)

    t = seconds(2.5)
    random = chance("nitrous")
    gas = noise(len(t), random, band(1800, 9000, 1)) * np.minimum(t / 0.05, 1) * np.exp(-t / 1.5)
    once("Vehicle/nitrous", gas, 0.35, end=0.2)

    count = 2 * RATE
    t = np.arange(count) / count
    random = chance("brakes")
    rub = noise(count, random, lambda f: band(300, 2200, 1)(f) * low(4500, 2)(f)) * (1 + 0.4 * np.sin(2 * np.pi * 16 * t))
    loop("Vehicle/brakes", rub + 0.5 * np.sin(2 * np.pi * 4300 * t + 2 * np.sin(2 * np.pi * 16 * t)), 0.1)

    count = 5 * RATE
    random = chance("wind")
    low_roar = noise(count, random, lambda f: band(70, 420, 1)(f) * low(1400, 2)(f)) * sway(count, random, 0.3, 3, 0.3)
    rush = noise(count, random, lambda f: band(500, 1900, 1)(f) * low(3200, 2)(f)) * sway(count, random, 0.4, 5, 0.4)
    loop("Vehicle/wind", low_roar + 0.5 * rush, 0.14)


def winches():
    """The motor free and under load, both over the same turns so that one can fade into the other; then rope and hook."""
    count = 2 * RATE
    t = np.arange(count) / count
    random = chance("winch")
    # Brushes on a commutator, the planets of the gearbox, and the drum that is never quite round.
    wobble = 0.6 * np.sin(2 * np.pi * 5 * t) + 0.3 * np.sin(2 * np.pi * 11 * t)

    def turning(parts):
        return sum(s * np.sin(2 * np.pi * f * 2 * t + wobble * f / 300 + f) for f, s in parts)

    brushes = noise(count, random, band(1800, 6500, 1)) * (1 + 0.6 * np.sin(2 * np.pi * 310 * t))
    teeth = ring(np.maximum(np.sin(2 * np.pi * 2 * 92 * t + wobble), 0) ** 8 * (1 + 0.5 * noise(count, random, low(60))), band(300, 3200, 1))
    free = turning(((155, 1), (310, 0.8), (620, 0.5), (1085, 0.45), (1860, 0.25)))
    loop("Vehicle/winch", level(free) + 0.5 * level(brushes) + 0.35 * level(teeth), 0.13)
    # Under load the motor draws hard: its hum grows, the teeth grind, and the whole frame drones.
    groan = turning(((52, 1), (104, 0.9), (155, 0.8), (208, 0.55), (310, 0.5), (465, 0.3)))
    grind = level(teeth) * (1 + 0.45 * np.sin(2 * np.pi * 10 * t)) + 0.5 * noise(count, random, band(150, 1100, 1)) * (1 + 0.5 * np.sin(2 * np.pi * 20 * t))
    loop("Vehicle/winchLoad", np.tanh(level(groan) * 0.9) + 0.7 * level(grind), 0.16)

    # Fibres that slip over each other: short creaks that begin low and rise, unevenly spread, over a taut hum.
    count = 3 * RATE
    random = chance("rope")
    creaks = np.zeros(count)
    for _ in range(46):
        long = int(RATE * random.uniform(0.03, 0.16))
        u = np.arange(long) / long
        beat = random.uniform(55, 150) * (1 + random.uniform(0.2, 1.1) * u)
        ticks = np.maximum(np.sin(2 * np.pi * np.cumsum(beat) / RATE), 0) ** 12
        creaks[(random.integers(count) + np.arange(long)) % count] += ticks * np.sin(np.pi * u) * random.lognormal(0, 0.6)
    wood = ring(creaks, lambda f: peak(430, 5)(f) + peak(980, 6, 0.8)(f) + peak(2100, 7, 0.5)(f))
    loop("Vehicle/ropeStrain", level(wood) + 0.25 * noise(count, random, band(70, 210)) * sway(count, random), 0.1)

    # Let go under load: the rope cracks like a whip and its end lashes the ground.
    t = seconds(0.9)
    random = chance("slip")
    crack = noise(len(t), random, band(900, 9000, 1)) * np.exp(-t / 0.006) * 2.2
    twang = sum(s * np.sin(2 * np.pi * np.cumsum(f * (1 + 0.5 * np.exp(-t / 0.05))) / RATE) for f, s in ((138, 1), (281, 0.6), (433, 0.35))) * np.exp(-t / 0.12)
    lash = noise(len(t), random, band(300, 4200, 1)) * np.exp(-((t - 0.24) / 0.035) ** 2) * 0.7
    once("Vehicle/ropeSlip", dry(crack + 0.7 * twang + lash, lambda f: 0.5 + peak(700, 2)(f)), 0.7, end=0.2)

    # Steel that falls into a shackle, and the latch a moment later.
    t = seconds(0.5)
    random = chance("hook")

    def clink(at, tones, length):
        u = np.maximum(t - at, 0)
        return (t >= at) * (sum(s * np.sin(2 * np.pi * f * u) * np.exp(-u / (length * 900 / f)) for f, s in tones) + 0.8 * noise(len(t), random, band(1500, 8000, 1)) * np.exp(-u / 0.002))

    heavy = clink(0, ((640, 1), (1530, 0.9), (2710, 0.7), (4380, 0.4)), 0.07)
    latch = clink(0.085, ((1980, 0.8), (3650, 0.7), (5900, 0.4)), 0.04)
    once("Vehicle/winchHook", heavy + 0.6 * latch, 0.5, end=0.1)


def trumpets():
    """Air horns: a valve opens, two diaphragms speak a moment apart, and their bells colour them."""
    t = seconds(1.5)
    random = chance("trumpets")
    x = np.zeros(len(t))
    for tone, begin, share in ((311, 0.012, 1), (392, 0.030, 0.9)):
        u = np.maximum(t - begin, 0)
        # The pressure has to build up, and falls when the valve closes.
        press = np.minimum(u / 0.05, 1) * np.clip((1.16 - t) / 0.10, 0, 1)
        phase = 2 * np.pi * np.cumsum(tone * (0.965 + 0.035 * press) * (1 + 0.0012 * np.sin(2 * np.pi * 31 * t))) / RATE
        x += share * press * sum(np.cos(k * phase + 0.7 * k * k) * np.exp(-k / (2 + 9 * press)) for k in range(1, 26))
    air = noise(len(t), random, band(1800, 9000, 1)) * (0.5 * np.exp(-t / 0.03) + 0.05) * np.clip((1.22 - t) / 0.1, 0, 1)
    bell = lambda f: 0.25 + peak(880, 1.2)(f) + 0.9 * peak(1650, 1.5)(f) + 0.5 * peak(2900, 2)(f)
    once("Vehicle/airHorn", dry(level(x) + 0.25 * air, bell), 0.7, end=0.2)


def tyres():
    count = 3 * RATE

    def ground(name, loud, *parts):
        loop(f"Tyres/{name}", sum(parts), loud)

    # Each ground has a band and a rhythm of its own, and some of it lies above what engines cover.
    r = chance("grass")
    stalks = noise(count, r, band(3500, 8000, 1)) * sway(count, r, 2, 9, 0.9)
    ground("grass", 0.13, noise(count, r, band(120, 700, 1)) * sway(count, r, 2, 12, 0.4), 0.35 * level(stalks), 0.4 * noise(count, r, band(40, 110)))
    r = chance("sand")
    ground("sand", 0.13, noise(count, r, lambda f: band(2600, 7000, 2)(f)), 0.5 * noise(count, r, band(60, 200)))
    r = chance("offroad")
    crunch = noise(count, r, band(500, 2400, 1)) * sway(count, r, 9, 34, 0.6)
    ground("offroad", 0.15, 1.3 * level(grains(count, 150, r, 1600, 7500, 0.0016, 1.2)), 0.7 * level(crunch), 0.5 * level(grains(count, 14, r, 70, 190, 0.02)))
    r = chance("snow")
    # Snow swallows the highest tones; it creaks and crunches as it is pressed together.
    creaks = ring(grains(count, 60, r, 800, 1500, 0.012, 0.9), band(700, 1800, 2))
    pressed = noise(count, r, band(1300, 3200, 2)) * sway(count, r, 10, 24, 0.9)
    ground("snow", 0.2, 1.2 * level(creaks), 0.8 * level(pressed), 0.4 * noise(count, r, band(200, 900, 1)) * sway(count, r, 6, 20, 0.7))
    r = chance("wood")
    # A hollow deck: one board after another gives way, and all of them drum together.
    boards = np.zeros(count)
    t = np.arange(int(0.09 * RATE)) / RATE
    for k in range(3 * 26):
        blow = sum(s * np.sin(2 * np.pi * f * r.uniform(0.94, 1.06) * t) * np.exp(-t / long) for f, s, long in ((135, 1, 0.022), (310, 0.9, 0.012), (520, 0.8, 0.009), (890, 0.5, 0.005)))
        at = int((k + r.uniform(-0.14, 0.14)) * count / 78)
        boards[(at + np.arange(len(t))) % count] += blow * r.lognormal(0, 0.35)
    ground("wood", 0.15, 1.4 * level(boards), 0.3 * noise(count, r, band(180, 800, 1)), 0.2 * level(grains(count, 30, r, 900, 2600, 0.004)))
    r = chance("mud")
    # Bubbles and suction: short tones that slide upwards.
    slaps = np.zeros(count)
    for _ in range(130):
        long = int(RATE * r.uniform(0.02, 0.07))
        t = np.arange(long) / long
        tone = r.uniform(110, 420)
        glide = np.sin(2 * np.pi * np.cumsum(tone * (1 + 1.4 * t)) / RATE) * np.sin(np.pi * t) ** 2
        slaps[(r.integers(count) + np.arange(long)) % count] += glide * r.lognormal(0, 0.6)
    # Clods that the tread throws against the wheel arches.
    clods = np.zeros(count)
    for _ in range(27):
        long = int(RATE * r.uniform(0.03, 0.08))
        t = np.arange(long) / RATE
        clods[(r.integers(count) + np.arange(long)) % count] += r.standard_normal(long) * np.exp(-t / 0.012) * r.lognormal(0, 0.5)
    ground("mud", 0.2, 1.2 * level(slaps), 0.7 * noise(count, r, band(120, 900, 1)) * sway(count, r, 3, 20, 0.55), 0.9 * level(ring(clods, band(700, 3600, 1))))
    r = chance("asphalt")
    t = np.arange(count) / count
    blocks = sum(np.sin(2 * np.pi * 96 * 3 * k * t + k) / k for k in (1, 2, 3, 4)) * (1 + 0.3 * np.sin(2 * np.pi * 15 * t))
    ground("asphalt", 0.12, level(blocks), 0.9 * noise(count, r, lambda f: band(350, 1300, 1)(f) * low(2600, 2)(f)))
    r = chance("rocks")
    ground("rocks", 0.13, level(grains(count, 95, r, 900, 5200, 0.003, 1.1)), 0.25 * noise(count, r, band(900, 5000, 1)))
    r = chance("skid")
    ground("skid", 0.14, noise(count, r, band(280, 2600, 1)) * sway(count, r, 6, 30, 0.45), 0.8 * level(grains(count, 320, r, 600, 3800, 0.0025, 1)))
    r = chance("squeal")
    # Rubber that sticks and lets go: the whole voice wanders up and down, breaks off and catches again.
    glide = noise(count, r, band(0.7, 5, 1)) + 0.5 * noise(count, r, band(8, 22, 1))
    voice = np.zeros(count)
    for tone, strength in ((690, 1), (745, 0.8), (1030, 0.45)):
        drift = np.cumsum(tone * 0.075 * glide) / RATE
        drift -= np.linspace(drift[0], drift[-1], count)
        phase = 2 * np.pi * (tone * 3 * t + drift)
        harsh = np.tanh(2.2 * np.sin(phase) + 0.5 * np.sin(2 * phase + 1))
        voice += strength * harsh * sway(count, r, 2, 16, 0.5)
    squeal = ring(voice, lambda f: peak(760, 1.5)(f) + 0.8 * peak(1500, 2)(f) + 0.35 * peak(2700, 2)(f) + 0.05)
    scrub = noise(count, r, band(350, 3200, 1)) * sway(count, r, 9, 40, 0.4)
    ground("asphaltSkid", 0.13, level(squeal), 0.6 * level(scrub))


def knock(random, count, lowest, highest, long):
    """A short wooden knock of a few tones close together."""
    t = np.arange(count) / RATE
    tones = np.geomspace(lowest, highest, 4) * random.uniform(0.93, 1.07, 4)
    return sum(np.sin(2 * np.pi * f * t + random.uniform(0, 6)) * np.exp(-t / (long * (lowest / f) ** 0.5)) for f in tones) / 2


def thump(random, length, tone, fall, hiss, modes=(), sweep=0.5):
    """A deep blow that falls in pitch, the crack of its start, and what rings on."""
    t = seconds(length)
    deep = np.sin(2 * np.pi * np.cumsum(tone * (1 + sweep * np.exp(-t / 0.03))) / RATE) * np.exp(-t / fall)
    crack = noise(len(t), random, band(200, 4200, 1)) * np.exp(-t / 0.018) * hiss
    for f, strength, long in modes:
        deep += strength * np.sin(2 * np.pi * f * t + random.uniform(0, 6)) * np.exp(-t / long)
    return deep + crack


def rattle(random, length, pieces, lowest, highest, last, ringing=0.01):
    """Loose pieces that come to rest, fewer and softer with time."""
    t = seconds(length)
    x = np.zeros(len(t))
    for _ in range(pieces):
        at = random.exponential(last)
        if at > length - 0.05:
            continue
        tone = np.exp(random.uniform(np.log(lowest), np.log(highest)))
        rest = t[: len(t) - int(at * RATE)]
        x[int(at * RATE) :] += np.exp(-at / last) * random.uniform(0.3, 1) * np.sin(2 * np.pi * tone * rest) * np.exp(-rest / (ringing * random.uniform(0.4, 2)))
    return x


def sheet(random, count, lowest, highest, long):
    """The many tones of a struck panel."""
    return [(np.exp(random.uniform(np.log(lowest), np.log(highest))), random.uniform(0.05, 0.28), long * random.uniform(0.4, 1.3)) for _ in range(count)]


def impacts():
    # Three of each, or a row of blows would sound like one recording.
    for n in (1, 2, 3):
        r = chance(f"crash high {n}")
        t = seconds(1.5)
        # Sheet metal folds in bursts, each lower than the last, and rings.
        folds = sum(r.uniform(0.4, 1) * np.exp(-np.maximum(t - at, 0) / 0.035) * (t >= at) for at in np.append(0, r.exponential(0.07, 5)))
        crunch = noise(len(t), r, band(170, 2300, 1)) * folds
        metal = thump(r, 1.5, r.uniform(56, 70), 0.16, 0.5, [(f, 3 * s, long) for f, s, long in sheet(r, 24, 240, 3400, 0.24)])
        once(f"Impacts/crashHiSpeed{n}", metal + 1.5 * crunch + 0.3 * rattle(r, 1.5, 60, 1300, 6000, 0.3), 0.95, end=0.2)
        r = chance(f"crash soft high {n}")
        soft = thump(r, 1.1, r.uniform(50, 62), 0.13, 0.45, sheet(r, 8, 120, 700, 0.07)) + 1.1 * knock(r, int(1.1 * RATE), 300, 820, 0.05)
        once(f"Impacts/crashSoftHiSpeed{n}", soft + 0.6 * rattle(r, 1.1, 60, 500, 2800, 0.2, 0.003), 0.42, end=0.2)
        r = chance(f"crash low {n}")
        dent = thump(r, 0.8, r.uniform(80, 100), 0.06, 0.35, [(f, 3 * s, long) for f, s, long in sheet(r, 14, 300, 2600, 0.11)])
        once(f"Impacts/crashLowSpeed{n}", dent, 0.75, end=0.1)
        r = chance(f"crash soft low {n}")
        pat = thump(r, 0.55, r.uniform(68, 84), 0.06, 0.3, sheet(r, 5, 130, 600, 0.04)) + 0.9 * knock(r, int(0.55 * RATE), 320, 880, 0.03)
        once(f"Impacts/crashSoftLowSpeed{n}", pat, 0.28, end=0.1)
    for name, tone, fall, pieces in (("landingSmall1", 82, 0.05, 10), ("landingSmall2", 68, 0.08, 22), ("landingBig", 52, 0.14, 45)):
        r = chance(name)
        # Springs bottom out, then everything loose in the vehicle follows.
        stop = thump(r, 0.9, tone, fall, 0.35, sheet(r, 6, 150, 900, 0.05)) + knock(r, int(0.9 * RATE), 310, 850, 0.035 + 0.2 * fall)
        once(f"Impacts/{name}", stop + 0.3 * rattle(r, 0.9, pieces, 900, 4200, 0.12), 0.5, end=0.2)
    for name in ("glassBreak1", "glassBreak2"):
        r = chance(name)
        once(f"Impacts/{name}", thump(r, 1.3, 900, 0.004, 1) + 0.8 * rattle(r, 1.3, 260, 2600, 11000, 0.17, 0.02), 0.7, end=0.2)

    # Wood cracks, groans while it leans, and the crown comes down with a rustle. Heard at half to double speed.
    r = chance("tree")
    t = seconds(2.6)
    cracks = rattle(r, 2.6, 34, 500, 3200, 0.5, 0.006)
    groan = noise(len(t), r, lambda f: sum(peak(c, 18)(f) for c in (170, 260, 430, 690))) * np.minimum(t / 0.5, 1) * np.exp(-np.maximum(t - 0.8, 0) / 0.35)
    crown = noise(len(t), r, band(900, 9000, 1)) * np.exp(-(((t - 1.55) / 0.42) ** 2))
    fall = np.where(t > 1.6, np.sin(2 * np.pi * 58 * t) * np.exp(-np.maximum(t - 1.6, 0) / 0.14), 0)
    once("Impacts/treeFall", 1.2 * cracks + 0.5 * groan + 0.6 * crown + 0.9 * fall, 0.7, end=0.4)

    count = 2 * RATE
    r = chance("scrape hard")
    drag = noise(count, r) * sway(count, r, 8, 60, 0.6)
    panel = lambda f: sum(peak(c, 14, s)(f) for c, s in ((640, 1), (1130, 0.9), (1870, 0.9), (2640, 0.7), (3900, 0.5), (5300, 0.3)))
    loop("Impacts/scrapeHard", level(ring(drag, panel)) + 0.5 * noise(count, r, band(700, 6000, 1)), 0.16)
    r = chance("scrape soft")
    loop("Impacts/scrapeSoft", noise(count, r, band(110, 1300, 1)) * sway(count, r, 5, 40, 0.5) + 0.6 * level(grains(count, 140, r, 300, 1900, 0.004)), 0.15)

    r = chance("splash")
    t = seconds(1.4)
    burst = noise(len(t), r, band(250, 5500, 1)) * np.minimum(t / 0.03, 1) * np.exp(-t / 0.24)
    drops = rattle(r, 1.4, 190, 700, 3600, 0.34, 0.006)
    once("Impacts/splash", burst + 0.6 * np.sin(2 * np.pi * 66 * t) * np.exp(-t / 0.09) + 0.35 * drops, 0.7, end=0.3)
    count = 3 * RATE
    r = chance("wading")
    rush = noise(count, r, band(900, 6500, 1)) * sway(count, r, 1.5, 7, 0.5)
    loop("Tyres/water", level(rush) + 0.5 * noise(count, r, band(150, 500, 1)) * sway(count, r, 1, 5, 0.6) + 0.6 * level(grains(count, 110, r, 500, 2400, 0.006)), 0.2)


if __name__ == "__main__":
    for make in (gears, chargers, starter, small_noises, winches, trumpets, tyres, impacts):
        make()
