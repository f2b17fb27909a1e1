#!/usr/bin/python3
"""The air of the levels: wind that comes in gusts, and who lives there, each with a song of his own from his own place."""

import numpy as np

from music import Tape
from ring import RATE, band, chance, even, fade, high, level, low, noise, peak, ring, save, seconds

LENGTH = 40


def whistle(tone, shape=2, breath=0.0, random=None):
    """One note along a line of frequencies in hertz, a number for each sample."""
    part = np.linspace(0, 1, len(tone))
    x = np.sin(2 * np.pi * np.cumsum(tone) / RATE) * np.sin(np.pi * part) ** shape
    return x + breath * random.standard_normal(len(x)) * x if breath else x


def note(length, begin, end, wobble=0.0, shape=2):
    t = seconds(length)
    return whistle(begin + (end - begin) * t / length + wobble * np.sin(2 * np.pi * 30 * t), shape)


def phrase(notes):
    """Notes one after the other: (pause before it, sound)."""
    x = np.zeros(0)
    for pause, sound in notes:
        x = np.concatenate([x, np.zeros(int(pause * RATE)), sound])
    return x


def finch(r):
    """A trill that falls and quickens, with a flourish at its end."""
    pitch = r.uniform(0.93, 1.07)
    trill = [(0.075 - 0.004 * i, note(0.07, pitch * (5000 - 170 * i), pitch * (3700 - 130 * i))) for i in range(11)]
    return phrase([*trill, (0.03, note(0.12, 2600 * pitch, 4300 * pitch)), (0.02, note(0.16, 3900 * pitch, 2500 * pitch))])


def tit(r):
    bright, deep = r.uniform(4700, 5300), r.uniform(3500, 3900)
    return phrase([(p, note(l, f, 0.98 * f, shape=1)) for _ in range(r.integers(4, 7)) for p, l, f in ((0.05, 0.1, bright), (0.03, 0.14, deep))])


def blackbird(r):
    """Slow flute notes, never quite the same."""
    return phrase(
        [(r.uniform(0.03, 0.12), note(r.uniform(0.14, 0.34), r.uniform(1700, 2500), r.uniform(1700, 2700), 25)) for _ in range(r.integers(4, 7))]
        + [(0.06, 0.4 * note(0.15, 5200, 6300, 300))]
    )


def cuckoo(_):
    return phrase([(0, note(0.2, 690, 680, shape=1)), (0.09, note(0.26, 560, 545, shape=1))])


def owl(_):
    long = note(0.75, 365, 340, 5, 1)
    return phrase([(0, note(0.4, 360, 345, shape=1)), (1.6, 0.6 * note(0.14, 350, 345)), (0.14, long)])


def woodpecker(r):
    x = np.zeros(int(0.9 * RATE))
    for i in range(15):
        knock = r.standard_normal(900) * np.exp(-np.arange(900) / 90)
        at = int((0.05 * i - 0.0007 * i * i) * RATE)
        x[at : at + 900] += knock * np.exp(-i / 9)
    return level(ring(x, lambda f: peak(950, 6)(f) + 0.7 * peak(1500, 8)(f)), 0.25)


def raven(r):
    """Two or three hoarse calls."""
    calls = []
    for _ in range(r.integers(2, 4)):
        t = seconds(0.32)
        throat = np.maximum(np.sin(2 * np.pi * np.cumsum(240 - 60 * t) / RATE), 0) ** 3 * (1 + 0.7 * r.standard_normal(len(t)))
        calls.append((0.25, level(ring(throat, lambda f: peak(900, 3)(f) + 0.8 * peak(1500, 4)(f)), 0.3) * np.sin(np.pi * t / 0.32)))
    return phrase(calls)


def hawk(r):
    t = seconds(1.1)
    tone = 3300 - 900 * (t / 1.1) ** 2 + 60 * r.standard_normal(1)
    return whistle(tone, 0.7, 0.5, r) + 0.3 * whistle(2 * tone, 0.7)


def wren(r):
    """Clear whistles that tumble down a canyon wall, slower and slower."""
    pitch = r.uniform(0.94, 1.05)
    return phrase([(0.03 + 0.012 * i, note(0.1 + 0.012 * i, pitch * 5200 * 0.92**i, pitch * 4300 * 0.92**i, shape=1)) for i in range(14)])


def lark(r):
    """Hangs in the sky and hardly draws breath: runs of short notes, each run on another pitch."""
    notes = []
    for _ in range(r.integers(9, 15)):
        top, fall, quick = r.uniform(2900, 5600), r.uniform(0.75, 1.3), r.uniform(0.045, 0.085)
        notes += [(0.012, r.uniform(0.6, 1) * note(quick, top, top * fall, 180)) for _ in range(r.integers(3, 9))]
    return phrase(notes)


def curlew(r):
    """Slow calls that rise, then a long bubbling trill."""
    pitch = r.uniform(0.94, 1.06)
    calls = [(0.22, note(0.42, pitch * 1150, pitch * 1950, shape=1)) for _ in range(r.integers(2, 4))]
    bubble = [(0.035, note(0.1, pitch * (1500 + 45 * i), pitch * (2150 + 30 * i), shape=1)) for i in range(r.integers(9, 16))]
    return phrase(calls + bubble)


def sheep(r):
    """One bleats, some way off; at times another answers."""
    calls = []
    for _ in range(r.integers(1, 3)):
        length, pitch = r.uniform(0.6, 1.1), r.choice((r.uniform(190, 250), r.uniform(330, 430)))
        t = seconds(length)
        x = voice(r, length, pitch, lambda p: 0.1 * np.sin(np.pi * np.clip(p * 2, 0, 1)) - 0.14 * p, 0.25, (800, 1500, 2600))
        shake = 0.62 + 0.38 * np.sin(2 * np.pi * r.uniform(7.5, 9.5) * t[: len(x)])
        calls.append((r.uniform(0.2, 0.9), level(x * shake * np.sin(np.pi * t[: len(x)] / length) ** 0.5, 0.2)))
    return phrase(calls)


def bell(_):
    """The church strikes, down in the village."""
    t = seconds(6)
    return level(sum(a * np.sin(2 * np.pi * 392 * f * t) * np.exp(-t * d) for f, a, d in ((0.5, 0.7, 0.45), (1, 1, 0.7), (1.19, 0.7, 0.9), (1.5, 0.4, 1.2), (2, 0.8, 1.6), (2.52, 0.3, 2.4), (3.01, 0.2, 3))), 0.12)


def pebbles(r):
    """A few stones come loose somewhere above."""
    x = np.zeros(int(1.8 * RATE))
    at = 0.0
    for i in range(r.integers(5, 11)):
        knock = r.standard_normal(1400) * np.exp(-np.arange(1400) / r.uniform(40, 130))
        start = int(at * RATE)
        if start + 1400 > len(x):
            break
        x[start : start + 1400] += ring(knock, peak(r.uniform(1100, 2900), 5)) * 0.86**i * r.uniform(0.5, 1)
        at += r.uniform(0.05, 0.3)
    return level(x, 0.1)


def coyote(r):
    """Rises, holds and breaks; others answer in yelps."""
    t = np.linspace(0, 1, int(1.9 * RATE))
    tone = 520 + 420 * np.minimum(t / 0.25, 1) ** 0.6 - 260 * np.clip(t - 0.75, 0, 1) * 4 + 9 * np.sin(2 * np.pi * 5.5 * t * 1.9)
    howl = whistle(tone, 0.6) + 0.35 * whistle(2 * tone, 0.7) + 0.12 * whistle(3 * tone, 0.8)
    yelps = [(r.uniform(0.04, 0.2), 0.5 * (note(0.12, 700, 1250, shape=1) + 0.4 * note(0.12, 1400, 2500, shape=1))) for _ in range(r.integers(2, 6))]
    return phrase([(0, howl), *yelps])


def poorwill(r):
    """A nightjar on the warm ground says its name, over and over."""
    pitch = r.uniform(0.96, 1.05)
    call = phrase([(0, note(0.13, 1180 * pitch, 1500 * pitch, shape=1)), (0.04, note(0.2, 1950 * pitch, 1280 * pitch)), (0.03, 0.5 * note(0.07, 1050 * pitch, 1000 * pitch))])
    return phrase([(r.uniform(0.62, 0.7), call) for _ in range(r.integers(5, 10))])


def dune(r):
    """A slope that slides: its grains fall into step, and the whole dune hums."""
    t = seconds(r.uniform(6, 8))
    tone = r.uniform(86, 96) * (1 + 0.06 * np.sin(np.pi * t / t[-1]))
    phase = 2 * np.pi * np.cumsum(tone) / RATE
    hum = (np.sin(phase) + 0.6 * np.sin(2 * phase + 1) + 0.3 * np.sin(3 * phase)) * (1 + 0.25 * np.sin(2 * np.pi * 3.7 * t))
    sand = noise(len(t), r, lambda f: band(1500, 4500, 1)(f) * low(7000, 2)(f))
    return level(hum + 0.12 * sand, 0.2) * np.sin(np.pi * t / t[-1]) ** 1.5


def cricket(r):
    """Chirps of three or four strokes of the wings, with a rest now and then."""
    tone, pause = r.uniform(3900, 4800), r.uniform(0.28, 0.5)
    strokes = phrase([(0.009, whistle(np.full(int(0.016 * RATE), tone), 1)) for _ in range(r.integers(3, 5))])
    return phrase([(pause * r.uniform(0.95, 1.05), strokes) for _ in range(r.integers(9, 22))])


def frog(r):
    """A rattle of the throat, twenty-odd pulses a second, in a few short calls."""
    tone, rate = r.uniform(900, 1900), r.uniform(22, 42)
    calls = []
    for _ in range(r.integers(2, 6)):
        t = seconds(r.uniform(0.16, 0.42))
        pulses = np.maximum(np.sin(2 * np.pi * rate * t), 0) ** 3
        croak = pulses * (np.sin(2 * np.pi * tone * t) + 0.5 * np.sin(2 * np.pi * 1.52 * tone * t + 1))
        calls.append((r.uniform(0.12, 0.5), croak * np.abs(np.sin(np.pi * t / t[-1])) ** 0.4))
    return phrase(calls)


def bullfrog(r):
    """A deep string, plucked once or twice."""
    calls = []
    for _ in range(r.integers(1, 4)):
        t = seconds(r.uniform(0.5, 0.8))
        throat = np.maximum(np.sin(2 * np.pi * np.cumsum(112 - 16 * t) / RATE), 0) ** 4
        calls.append((r.uniform(0.25, 0.7), level(ring(throat, lambda f: peak(230, 3)(f) + 0.7 * peak(480, 4)(f)), 0.3) * np.abs(np.sin(np.pi * t / t[-1])) ** 0.7))
    return phrase(calls)


def bittern(r):
    """Somebody blows over the neck of a large bottle, far out in the reeds."""
    return phrase([(0.9 if i else 0, whistle(np.linspace(172, 158, int(0.5 * RATE)), 1.2, 0.25, r) + 0.25 * whistle(np.linspace(344, 318, int(0.5 * RATE)), 1.5)) for i in range(r.integers(3, 5))])


def crane(r):
    """Trumpets in pairs, on their way south."""
    calls = []
    for i in range(r.integers(4, 8)):
        t = seconds(r.uniform(0.28, 0.5))
        tone = (760 if i % 2 else 930) * (1 + 0.10 * np.abs(np.sin(np.pi * t / t[-1])))
        horn_ = np.tanh(2.2 * np.sin(2 * np.pi * np.cumsum(tone) / RATE)) * (1 + 0.5 * np.sin(2 * np.pi * 27 * t))
        calls.append((r.uniform(0.05, 0.22), level(ring(horn_, lambda f: peak(1300, 3)(f) + 0.6 * peak(2300, 4)(f)), 0.3) * np.abs(np.sin(np.pi * t / t[-1])) ** 0.5))
    return phrase(calls)


def drip(r):
    """Fog gathers on twigs and falls into the water: each drop closes a bubble that rings upwards."""
    drops = []
    for _ in range(r.integers(2, 6)):
        t = seconds(0.09)
        tone = r.uniform(700, 1900) * (1 + 3.2 * t)
        drops.append((r.uniform(0.1, 1.3), np.sin(2 * np.pi * np.cumsum(tone) / RATE) * np.exp(-t / 0.018) * r.uniform(0.4, 1)))
    return phrase(drops)


def plop(r):
    """A fish, or a turtle that has seen somebody."""
    t = seconds(0.5)
    bubble = np.sin(2 * np.pi * np.cumsum(260 + 500 * t) / RATE) * np.exp(-t / 0.05)
    splash = noise(len(t), r, band(600, 3500, 1)) * np.exp(-t / 0.09)
    return level(bubble + 0.5 * splash, 0.2)


def gnats(r):
    """A cloud of wings that drifts past."""
    t = seconds(r.uniform(3, 6))
    tone = r.uniform(480, 640) * (1 + 0.02 * np.sin(2 * np.pi * 0.7 * t) + 0.01 * np.sin(2 * np.pi * 5 * t))
    phase = 2 * np.pi * np.cumsum(tone) / RATE
    return (np.sin(phase) + 0.5 * np.sin(2 * phase) + 0.3 * np.sin(3 * phase + 1)) * np.abs(np.sin(np.pi * t / t[-1])) ** 2 * (1 + 0.3 * np.sin(2 * np.pi * 3.1 * t))


def swell(r, slowest, fastest, depth):
    return np.clip(1 + depth * level(noise(LENGTH * RATE, r, band(slowest, fastest, 2))), 0.3, 3)


def leaves(r, gusts):
    """A crown rustles the brighter, the harder the wind."""
    deep = noise(len(gusts), r, lambda f: band(160, 700, 1)(f) * low(2500, 2)(f))
    rustle = noise(len(gusts), r, lambda f: band(1200, 3200, 2)(f) * low(5500, 2)(f))
    return 0.8 * deep * gusts + 0.42 * rustle * gusts**2 * swell(r, 0.8, 5, 0.25)


def moan(r, gusts):
    """Open land: wind whistles round stones, on tones that come and go."""
    x = 0.5 * noise(len(gusts), r, lambda f: band(70, 320, 1)(f) * low(1200, 2)(f)) * gusts
    for tone in (190, 262, 345, 470):
        x += 0.28 * noise(len(gusts), r, peak(tone, 14)) * swell(r, 0.05, 0.35, 0.9) * gusts
    return x + 0.1 * noise(len(gusts), r, lambda f: band(1800, 4500, 2)(f) * low(6000, 2)(f)) * gusts**3


def canyons(r, gusts):
    """Wind that has to squeeze through: slots and holes in the rock sing on low tones, sand hisses over ledges."""
    x = 0.4 * noise(len(gusts), r, lambda f: band(55, 260, 1)(f) * low(900, 2)(f)) * gusts
    for tone in (98, 131, 196, 294, 392):
        x += 0.3 * noise(len(gusts), r, peak(tone, 24)) * swell(r, 0.04, 0.25, 1.1) * gusts
    return x + 0.16 * noise(len(gusts), r, lambda f: band(3000, 7000, 2)(f) * low(9000, 2)(f)) * gusts**3


def dunes(r, gusts):
    """Nothing stands in its way: hardly a tone, only sand that runs up the slopes and over their crests."""
    grains = noise(len(gusts), r, lambda f: band(2600, 6500, 1)(f) * low(9000, 2)(f))
    return 0.4 * noise(len(gusts), r, lambda f: band(60, 240, 1)(f) * low(800, 2)(f)) * gusts + 0.07 * grains * gusts**2 * swell(r, 0.2, 1.5, 0.5)


def reeds(r, gusts):
    """Dry leaves that rub on each other, and water that laps at wood."""
    hiss = noise(len(gusts), r, lambda f: band(2200, 5200, 1)(f) * low(7500, 2)(f)) * gusts**2 * swell(r, 0.3, 2, 0.4)
    lapping = noise(len(gusts), r, peak(420, 3)) * swell(r, 0.7, 2.2, 0.9) ** 2
    return 0.13 * noise(len(gusts), r, lambda f: band(110, 500, 1)(f) * low(1600, 2)(f)) * gusts + 0.07 * hiss + 0.05 * lapping


def close_ring(x, blend=RATE):
    """Cuts a loop out of a longer sound: its end fades into what came before its start."""
    part = np.sin(np.linspace(0, np.pi / 2, blend))
    y = x[blend:].copy()
    y[-blend:] = y[-blend:] * part[::-1] + x[:blend] * part
    return y


def breeze(r, gusts):
    return 0.45 * noise(len(gusts), r, lambda f: band(90, 420, 1)(f) * low(1500, 2)(f)) * gusts


# Who sings: how often in the loop, and how loud.
FOREST = ((finch, 4, 0.16), (tit, 3, 0.12), (blackbird, 4, 0.2), (cuckoo, 4, 0.16), (woodpecker, 2, 0.3), (raven, 1, 0.2))
DESERT = ((hawk, 1, 0.07), (raven, 1, 0.12))
DESERT_NIGHT = ((poorwill, 4, 0.12), (dune, 2, 0.5), (coyote, 1, 0.05), (cricket, 4, 0.06))
BADLANDS = ((wren, 3, 0.15), (raven, 2, 0.13), (hawk, 1, 0.06), (pebbles, 2, 0.35))
BADLANDS_NIGHT = ((coyote, 2, 0.11), (owl, 1, 0.2), (cricket, 7, 0.09), (pebbles, 1, 0.25))
SWAMP = ((frog, 7, 0.07), (bittern, 2, 0.10), (crane, 2, 0.07), (woodpecker, 2, 0.22), (raven, 1, 0.12), (drip, 8, 0.05), (plop, 3, 0.25), (gnats, 2, 0.012))
SWAMP_NIGHT = ((frog, 9, 0.09), (frog, 8, 0.07), (frog, 10, 0.06), (frog, 9, 0.05), (bullfrog, 6, 0.22), (bullfrog, 5, 0.15), (bittern, 1, 0.12), (owl, 1, 0.2), (cricket, 8, 0.07), (drip, 9, 0.06), (plop, 3, 0.28))
HILLS = ((lark, 4, 0.07), (curlew, 3, 0.11), (sheep, 7, 0.16), (raven, 1, 0.1), (cuckoo, 3, 0.06))
HILLS_NIGHT = ((owl, 2, 0.22), (sheep, 2, 0.08), (curlew, 1, 0.06), (bell, 2, 0.1))
NIGHT = ((cricket, 22, 0.16), (owl, 2, 0.3))


def air(name, wind, singers, loud):
    r = chance(name)
    tape = Tape(60, LENGTH // 4)
    for sing, times, volume in singers:
        # One bird keeps to its tree; it is heard again after a while.
        side = r.uniform(-0.85, 0.85)
        first = r.uniform(0, LENGTH)
        for n in range(times):
            if sing is cricket:
                side, first = r.uniform(-0.95, 0.95), r.uniform(0, LENGTH)
            gap = 1.6 if sing is cuckoo else LENGTH / times * r.uniform(0.85, 1.15)
            tape.lay(first + n * gap, sing(r), volume * r.uniform(0.6, 1), side)
    tape.room(name, 0.45, 0.55)
    # Gusts of a few decibels: stronger ones sound like surf, and hide the animals.
    gusts = swell(r, 0.04, 0.3, 0.1)
    for ear in (0, 1):
        tape.sound[:, ear] += 0.09 * wind(r, np.roll(gusts, ear * RATE // 3))
    tape.save(f"Ambience/{name}", loud, 2)


# Mouths of open vowels: their three resonances in hertz.
VOWELS = ((730, 1090, 2440), (570, 840, 2410), (530, 1840, 2480), (640, 1190, 2390), (300, 870, 2240))


def voice(r, length, pitch, bend, rasp, vowel):
    """One throat on a line of pitch: pulses through a mouth, with breath in them."""
    t = seconds(length)
    tone = pitch * (1 + bend(t / length) + 0.006 * np.sin(2 * np.pi * r.uniform(4, 6) * t + r.uniform(0, 6)))
    phase = np.cumsum(tone) / RATE % 1
    x = (phase < 0.12) * np.sin(np.pi * phase / 0.12) - 0.076
    x = x * (1 + rasp * r.standard_normal(len(x)))
    # Lips let high tones out more easily than deep ones.
    return ring(x, lambda f: sum(peak(c, 6, g)(f) for c, g in zip(vowel, (1, 0.8, 0.5))) * high(420, 1)(f) * low(4200, 2)(f))


def talk(r):
    """Half a sentence: syllables that rise and fall."""
    pitch = r.choice((r.uniform(95, 150), r.uniform(170, 250)))
    parts = []
    for _ in range(r.integers(3, 9)):
        length = r.uniform(0.09, 0.24)
        sound = voice(r, length, pitch * r.uniform(0.85, 1.2), lambda p, a=r.uniform(-0.15, 0.1): a * p, 0.12, VOWELS[r.integers(5)])
        parts.append((r.uniform(0.01, 0.07), sound * np.sin(np.pi * seconds(length)[: len(sound)] / length) ** 0.6))
    return level(phrase(parts), 0.2)


def shout(r, length=None):
    """Joy: up at once, and slowly down."""
    length = length or r.uniform(0.7, 2.2)
    pitch = r.choice((r.uniform(210, 330), r.uniform(330, 520)))
    x = voice(r, length, pitch, lambda p: 0.22 * np.sin(np.pi * np.clip(p * 1.6, 0, 1)) - 0.25 * p, 0.2, VOWELS[r.integers(4)])
    t = seconds(length)[: len(x)]
    return level(x, 0.2) * np.minimum(t / 0.08, 1) * (1 - t / length) ** 0.7


def whistle_up(r):
    t = np.linspace(0, 1, int(r.uniform(0.4, 0.8) * RATE))
    return whistle(1700 + 1500 * np.sin(np.pi * t) ** 2 + 300 * t, 0.6, 0.2, r)


def horn(r):
    """An air horn from a can."""
    t = seconds(r.uniform(0.5, 1.1))
    x = sum(np.tanh(3 * np.sin(2 * np.pi * f * t + k)) for k, f in enumerate((392, 494)))
    return level(x, 0.2) * np.minimum(t / 0.02, 1) * np.minimum((t[-1] - t) / 0.06, 1)


def clapping(count, r, crowd):
    """Many hands; `crowd` says how many clap a second, for each part of the sound."""
    x = np.zeros(count)
    at = np.flatnonzero(r.random(count) < np.interp(np.linspace(0, 1, count), np.linspace(0, 1, len(crowd)), crowd) / RATE)
    clap = r.standard_normal((24, 700)) * np.exp(-np.arange(700) / r.uniform(50, 130, (24, 1)))
    for i in at[at < count - 700]:
        x[i : i + 700] += clap[r.integers(24)] * r.uniform(0.2, 1)
    return ring(x, band(700, 3200, 1))


def babble(name, loud):
    """Stands full of people who wait for the next one."""
    r = chance(name)
    tape = Tape(60, 24 // 4)
    for _ in range(420):
        tape.lay(r.uniform(0, 24), talk(r), 0.05 * r.uniform(0.3, 1) ** 2, r.uniform(-0.9, 0.9))
    for _ in range(9):
        tape.lay(r.uniform(0, 24), shout(r), 0.05 * r.uniform(0.3, 0.8), r.uniform(-0.9, 0.9))
    for _ in range(3):
        tape.lay(r.uniform(0, 24), whistle_up(r), 0.012, r.uniform(-0.9, 0.9))
    tape.lay(r.uniform(0, 24), horn(r), 0.03, 0.5)
    tape.room(name, 0.6, 0.7)
    for ear in (0, 1):
        tape.sound[:, ear] += 0.0035 * noise(len(tape.sound), r, lambda f: band(250, 900, 1)(f) * low(2200, 2)(f))
    tape.save(f"Ambience/{name}", loud, 2)


def cheer(name, length, loud):
    """It breaks out within a third of a second and dies down in claps."""
    r = chance(name)
    count = int(length * RATE)
    x = np.zeros(count + 3 * RATE)
    for _ in range(150):
        sound, at = shout(r), int(min(r.exponential(0.35) + 0.04, length * 0.6) * RATE)
        x[at : at + len(sound)] += sound * r.uniform(0.2, 1)
    for _ in range(4):
        sound, at = whistle_up(r), int(r.uniform(0.2, length * 0.6) * RATE)
        x[at : at + len(sound)] += 0.12 * sound
    x = x[:count] + 1.1 * clapping(count, r, (0, 500, 900, 700, 350, 90, 0))
    save(f"Ambience/{name}", fade(even(x, loud), 0.02, 0.8), 2)


if __name__ == "__main__":
    r = chance("leaves")
    # Heard among trees only, on top of the level's air.
    once_round = leaves(r, swell(r, 0.05, 0.4, 0.16))[: 16 * RATE]
    save("Ambience/leaves", even(close_ring(once_round), 0.05), 3)
    air("forest", breeze, FOREST, 0.055)
    air("desert", moan, DESERT, 0.06)
    air("desertnight", dunes, DESERT_NIGHT, 0.045)
    air("badlands", canyons, BADLANDS, 0.06)
    air("badlandsnight", canyons, BADLANDS_NIGHT, 0.045)
    air("swamp", reeds, SWAMP, 0.05)
    air("swampnight", reeds, SWAMP_NIGHT, 0.05)
    air("hills", moan, HILLS, 0.055)
    air("hillsnight", moan, HILLS_NIGHT, 0.042)
    air("night", breeze, NIGHT, 0.045)
    air("arena", breeze, ((finch, 1, 0.05), (tit, 1, 0.04), (raven, 1, 0.08)), 0.03)
    air("arenaNight", breeze, ((cricket, 10, 0.08),), 0.025)
    babble("crowd", 0.17)
    cheer("cheer0", 4.5, 0.16)
    cheer("cheer1", 6, 0.16)
