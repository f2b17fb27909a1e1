"""Players, drums and a mixing desk for music. A score is text: notes as "e4:1.5" (beats), drums as "x..o"."""

import re
from functools import lru_cache

import numpy as np

from interface import bar, note
from ring import RATE, band, chance, high, low, peak, ring, save, seconds

OPEN_STRINGS = (40, 45, 50, 55, 59, 64)
STROKES = {"X": 1.0, "x": 0.78, "o": 0.55, "-": 0.3}


def key_of(name):
    """The key of a name such as f#3 or bb4."""
    letter, sign, octave = re.fullmatch(r"([a-g])([#b]?)(\d)", name).groups()
    return {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}[letter] + {"": 0, "#": 1, "b": -1}[sign] + 12 * int(octave) + 12


def shape(frets, fret=0):
    """The keys of a guitar chord, from the deepest string: x32010 is C."""
    return [string + int(f) + fret for string, f in zip(OPEN_STRINGS, frets) if f != "x"]


def keys(names):
    return [key_of(name) for name in names.split()]


def read(line, bar=4):
    """Notes of a line: (place, keys, beats, how hard). A length holds until the next one, - rests, ! is hard, ? soft, | ends a bar."""
    notes, place, beats = [], 0.0, 1.0
    for word in line.split():
        if word == "|":
            if place % bar:
                raise ValueError(f"a bar ends after {place} beats in: {line}")
            continue
        names, _, length = word.partition(":")
        beats = float(length) if length else beats
        hard = 0.95 if "!" in names else 0.45 if "?" in names else 0.7
        if not names.startswith("-"):
            notes.append((place, [key_of(n) for n in names.strip("!?").split("+")], beats, hard))
        place += beats
    return notes


def rolled(notes, step):
    """Each note struck again and again."""
    return [(place + i * step, struck, step, hard * (1 if i == 0 else 0.75)) for place, struck, beats, hard in notes for i in range(round(beats / step))]


# Strings.


@lru_cache(maxsize=None)
def wood(name, count, deep, lowest=420, highest=4200, modes=26):
    """What a body adds to its strings: a few deep tones of its air and top, many small ones above."""
    r = chance(f"wood {name}")
    f = np.fft.rfftfreq(count, 1 / RATE)
    out = 0.35 + sum(peak(tone, q, gain)(f) for tone, q, gain in deep)
    for tone in np.geomspace(lowest, highest, modes) * r.uniform(0.95, 1.05, modes):
        out = out + peak(tone, r.uniform(9, 22), r.choice((-1, 1)) * r.uniform(0.25, 0.7))(f)
    return out


GUITAR = ("guitar", ((102, 9, 0.9), (204, 12, 0.9), (390, 14, 0.5)))
STEEL = ("steel cone", ((160, 7, 0.4), (330, 9, 0.8), (620, 8, 1.1), (1350, 6, 1.2), (2300, 6, 0.9)))
DRUMHEAD = ("banjo", ((290, 5, 0.9), (540, 6, 1.1), (960, 7, 0.9), (2700, 3, 0.8)))
UPRIGHT = ("upright", ((62, 5, 0.8), (110, 7, 0.9), (190, 9, 0.6)))


def string(key, random, hard, length=3.2, rings=4.0, dull=1800, at=0.17, pick=3500, stiff=3e-5, body=None):
    """A plucked string: a loop as long as its pitch, solved at once. Each turn costs high tones more than deep ones; it swings in two planes."""
    count = 1 << int(np.ceil(np.log2(length * RATE + 4800)))
    f = np.fft.rfftfreq(count, 1 / RATE)
    # Everything is worked out as if it died sooner, so that the end does not run into the start.
    sooner = np.log(30) / count
    s = sooner * RATE + 2j * np.pi * f
    soft = 1 / (1 + (f / (pick * (0.45 + 0.9 * hard))) ** 2) / (1 + (f / 13000) ** 8)
    scratch = random.standard_normal(int(RATE / note(key)) + 60) * 0.1 * hard
    blow = (1 + np.fft.rfft(scratch, count)) * soft * (1 - np.exp(-s * at * random.uniform(0.9, 1.1) / note(key)))
    out = 0
    for tone, share, long in ((note(key) * 1.0002, 0.75, 1.0), (note(key) * 0.9994, 0.45, 0.35)):
        lives = rings * long / (1 + (f / dull) ** 1.3)
        turn = 10 ** (-3 / (tone * lives)) * np.exp(-s / tone / np.sqrt(1 + stiff * np.minimum(f / tone, 80) ** 2))
        out = out + share * blow / (1 - turn)
    if body:
        out = out * wood(body[0], count, body[1])
    out = out * high(note(key) * 0.5, 1)(f)
    x = np.fft.irfft(out, count)[: int(length * RATE)] * np.exp(sooner * np.arange(int(length * RATE)))
    return x / np.sqrt(np.mean(x[: RATE // 3] ** 2))


class Instrument:
    """Plays keys from a few takes of each, loud and soft, and damps them when their time is over."""

    def __init__(self, name, make, attack=0.0, release=0.07, takes=3, levels=2):
        self.name, self.make, self.attack, self.release, self.takes, self.levels = name, make, attack, release, takes, levels
        self.known = {}

    def __call__(self, key, length, hard, random):
        take, loud = int(random.integers(self.takes)), min(int(hard * self.levels), self.levels - 1)
        if (key, loud, take) not in self.known:
            made = self.make(key, chance(f"{self.name} {key} {loud} {take}"), (loud + 0.6) / self.levels)
            self.known[key, loud, take] = made
        x = self.known[key, loud, take][: int((length + 5 * self.release) * RATE)]
        t = np.arange(len(x)) / RATE
        x = x * np.exp(-np.maximum(t - length, 0) / self.release)
        if self.attack:
            x *= 1 - np.exp(-t / self.attack)
        x[-480:] *= np.linspace(1, 0, min(480, len(x)))
        return x * hard


def plucked(name, release=0.07, **how):
    return Instrument(name, lambda key, r, hard: string(key, r, hard, **how), release=release)


def held(name, overtones, attack=0.02, release=0.05, apart=(0.0,), tremble=0.0, length=9.0):
    """Pipes, reeds and bows that play chords: overtones(hertz) gives the strength of each."""

    def make(key, r, hard):
        t = seconds(length)
        x = np.zeros(len(t))
        for off in apart:
            pitch = note(key + off) * t + tremble * np.sin(2 * np.pi * r.uniform(4.8, 5.8) * t + r.uniform(0, 6)) + r.uniform(0, 1)
            for ratio, strength in overtones(note(key), hard):
                if ratio * note(key) < 12000 and strength > 0.001:
                    x += strength * np.sin(2 * np.pi * (ratio * pitch + r.uniform(0, 1)))
        return x / np.sqrt(np.mean(x * x))

    return Instrument(name, make, attack, release, takes=1, levels=1)


def reed(tone, hard):
    return [(k, 1 / k**0.75 / (1 + (k * tone / 2600) ** 2)) for k in range(1, 25)]


def bow(tone, hard):
    return [(k, 1 / k / (1 + (k * tone / 1700) ** 2)) for k in range(1, 20)]


def drawbars(*pulled):
    """A tone-wheel organ: how far each bar is pulled, of eight."""
    ratios = (0.5, 1.5, 1, 2, 3, 4, 5, 6, 8)
    return lambda tone, hard: [(ratio, (p / 8) ** 1.6) for ratio, p in zip(ratios, pulled)]


def electric(key, r, hard):
    """An electric piano: a tine with a bell in its stroke, heard by a coil that bends loud tones."""
    t = seconds(4)
    turn = 2 * np.pi * note(key) * t
    x = np.sin(turn) * np.exp(-t / (2.2 - key / 70)) + 0.22 * hard * np.sin(6.27 * turn) * np.exp(-t / 0.11) * (key < 84)
    x = (x + 0.55 * hard * x * x) * np.minimum(t / 0.002, 1)
    return (x - x.mean()) / np.sqrt(np.mean(x[: RATE // 3] ** 2))


def glass(key, r, hard):
    """A bowl of glass, touched with a soft mallet."""
    t = seconds(5)
    x = np.zeros(len(t))
    for ratio, strength, lives in ((1, 1, 1.6), (1.0023, 0.5, 1.2), (2.32, 0.4 * hard, 0.8), (4.25, 0.22 * hard, 0.4), (6.6, 0.1 * hard, 0.2)):
        if ratio * note(key) < 14000:
            x += strength * np.sin(2 * np.pi * ratio * note(key) * t + r.uniform(0, 6)) * np.exp(-t / lives)
    return x * np.minimum(t / 0.006, 1) / np.sqrt(np.mean(x[: RATE // 3] ** 2))


acoustic = lambda: plucked("acoustic", rings=8, dull=2000, at=0.19, pick=5200, body=GUITAR)
nylon = lambda: plucked("nylon", 0.12, rings=5.5, dull=1300, at=0.24, pick=2300, stiff=1e-5, body=GUITAR)
banjo = lambda: plucked("banjo", 0.05, length=1.5, rings=2, dull=3000, at=0.13, pick=8000, body=DRUMHEAD)
mandolin = lambda: plucked("mandolin", 0.03, length=1.4, rings=3, dull=3200, at=0.12, pick=8000, body=GUITAR)
dobro = lambda: plucked("dobro", 0.1, length=4, rings=9, dull=2200, at=0.12, pick=6500, body=STEEL)
electric_guitar = lambda: plucked("electric guitar", 0.04, length=4.5, rings=15, dull=2600, at=0.13, pick=5200)
baritone = lambda: plucked("baritone", 0.09, length=4, rings=11, dull=3000, at=0.08, pick=5500)
upright = lambda: plucked("upright", 0.09, length=2.6, rings=4.5, dull=480, at=0.3, pick=1100, stiff=1e-5, body=UPRIGHT)
bass_guitar = lambda: plucked("bass guitar", 0.05, length=2.6, rings=10, dull=800, at=0.2, pick=1900)
harp = lambda: plucked("harp", 0.5, length=4.5, rings=9, dull=1500, at=0.42, pick=2800, stiff=1e-5, body=GUITAR)
felt = lambda: plucked("felt piano", 0.25, length=5, rings=13, dull=1100, at=0.12, pick=1200, stiff=2.5e-4)
clavinet = lambda: plucked("clavinet", 0.025, length=1.6, rings=4.5, dull=3400, at=0.06, pick=6000)
accordion = lambda: held("accordion", reed, 0.035, 0.05, (-0.07, 0.0, 0.08))
strings = lambda: held("strings", bow, 0.45, 0.5, (-0.1, -0.04, 0.03, 0.09), 0.03, 11)
organ = lambda *bars: held(f"organ {bars}", drawbars(*bars), 0.004, 0.012, tremble=0.0, length=8)
piano = lambda: Instrument("electric piano", electric, release=0.09, levels=3, takes=1)
bowls = lambda: Instrument("bowls", glass, release=0.9, takes=1)


# Voices: one note at a time, with breath.


class Voice:
    """One who sings a line: pitch slides from note to note and begins to tremble, the tone brightens with the breath."""

    def __init__(self, overtones, slide=0.03, scoop=0.0, tremble=0.18, rate=5.3, attack=0.03, release=0.05, air=0.0, bend=0.0):
        self.overtones, self.slide, self.scoop, self.tremble, self.rate = overtones, slide, scoop, tremble, rate
        self.attack, self.release, self.air, self.bend = attack, release, air, bend

    def __call__(self, key, length, hard, random, before=None):
        t = seconds(length + self.release * 4)
        # From the last key if it has just ended, else from a little below.
        came = (before - key if before is not None else -self.scoop * random.uniform(0.6, 1.2)) * np.exp(-t / self.slide)
        if self.bend and hard > 0.85:
            came = came - self.bend * np.exp(-(((t - 0.16) / 0.1) ** 2))
        swell = np.clip((t - 0.22) / 0.35, 0, 1)
        pitch = note(key) * 2 ** ((came + self.tremble * swell * np.sin(2 * np.pi * self.rate * random.uniform(0.95, 1.05) * t)) / 12)
        phase = np.cumsum(pitch) / RATE + random.uniform(0, 1)
        breath = (1 - np.exp(-t / self.attack)) * np.exp(-np.maximum(t - length, 0) / self.release)
        breath = breath * (1 - 0.18 * np.clip(t / max(length, 0.3), 0, 1)) * (1 + 0.12 * self.tremble * swell * np.sin(2 * np.pi * self.rate * t))
        x = np.zeros(len(t))
        for k, strength, edge in self.overtones(note(key)):
            if k * note(key) < 11000:
                x += strength * np.sin(2 * np.pi * k * phase) * breath ** (1 + edge) * hard ** (edge / 2)
        if self.air:
            x += self.air * ring(random.standard_normal(len(t)), band(1200, 7000, 1)) * breath * (0.35 + np.exp(-t / 0.05))
        x[-480:] *= np.linspace(1, 0, 480)
        return x * hard


harmonica = lambda: Voice(
    lambda tone: [(k, (1.0 if k % 2 else 0.75) / k**0.6 / (1 + (k * tone / 3200) ** 2), 0.12 * k) for k in range(1, 16)],
    slide=0.035, scoop=0.7, tremble=0.22, rate=5.6, attack=0.025, air=0.05, bend=1.3,
)
fiddle = lambda: Voice(
    lambda tone: [(k, 1 / k**0.9, 0.06 * k) for k in range(1, 24)], slide=0.022, scoop=0.35, tremble=0.2, rate=5.9, attack=0.035, air=0.035
)
whistle = lambda: Voice(lambda tone: [(1, 1, 0), (2, 0.22, 0.4), (3, 0.09, 0.8), (4, 0.03, 1)], slide=0.012, scoop=0.25, tremble=0.13, attack=0.02, air=0.07)
lips = lambda: Voice(lambda tone: [(1, 1, 0), (2, 0.05, 0.3)], slide=0.05, scoop=0.5, tremble=0.3, rate=5.2, attack=0.06, release=0.08, air=0.05)


class Slide:
    """A steel tube on a string: it comes from below, and shakes when it has arrived."""

    def __init__(self, on, come=2.0, fast=0.06, shake=0.22):
        self.on, self.come, self.fast, self.shake = on, come, fast, shake

    def __call__(self, key, length, hard, random, before=None):
        x = self.on(key, length + 0.3, hard, random)
        t = np.arange(len(x)) / RATE
        start = np.clip(before - key, -5, 5) if before is not None else -self.come * random.uniform(0.3, 1)
        off = start * np.exp(-((t / self.fast) ** 1.5)) + self.shake * np.clip((t - 0.2) / 0.3, 0, 1) * np.sin(2 * np.pi * 5.4 * t)
        way = np.cumsum(2 ** (off / 12))
        return np.interp(way, np.arange(len(x)), x, right=0) * np.exp(-np.maximum(t - length, 0) / 0.08)


# Drums. Each makes a stroke from how hard it is.


def tuned(length, random, *modes):
    """Tones that die away: (hertz, strength, seconds)."""
    t = seconds(length)
    return sum(strength * np.sin(2 * np.pi * tone * t + 0.3) * np.exp(-t / lives) for tone, strength, lives in modes)


def hiss(length, random, lives, lowest, highest, order=2):
    t = seconds(length)
    return ring(random.standard_normal(len(t)), band(lowest, highest, order)) * np.exp(-t / lives)


def kick(r, hard, tone=50, lives=0.13, click=1.0):
    t = seconds(0.5)
    body = np.sin(2 * np.pi * np.cumsum(tone + tone * 2.2 * hard * np.exp(-t / 0.02)) / RATE) * np.exp(-t / lives)
    return body + click * 0.35 * hard * hiss(0.5, r, 0.004, 1200, 6000, 1)


def snare(r, hard):
    return 0.55 * tuned(0.4, r, (186, 1, 0.05), (332, 0.6, 0.03)) + (0.35 + 0.4 * hard) * hiss(0.4, r, 0.09 + 0.05 * hard, 1300, 8000, 1)


def stick(r, hard):
    return tuned(0.15, r, (420, 0.5, 0.012), (1150, 0.7, 0.012), (1720, 1, 0.009)) + 0.3 * hiss(0.15, r, 0.006, 1500, 7000)


def tom(tone):
    def stroke(r, hard):
        t = seconds(0.8)
        fall = 2 * np.pi * np.cumsum(tone * (1 + 0.25 * hard * np.exp(-t / 0.05))) / RATE
        return np.sin(fall) * np.exp(-t / 0.2) + 0.35 * np.sin(1.59 * fall) * np.exp(-t / 0.09) + 0.12 * hiss(0.8, r, 0.02, 500, 4000, 1)

    return stroke


def metal(length, random, lives, lowest, count=36):
    """Many tones that belong together by no rule."""
    t = seconds(length)
    x = np.zeros(len(t))
    for tone in lowest * np.exp(random.uniform(0, 1.5, count)):
        x += random.uniform(0.3, 1) * np.sin(2 * np.pi * min(tone, 14000) * t + random.uniform(0, 6)) * np.exp(-t / (lives * random.uniform(0.4, 1.3)))
    return x / np.sqrt(count)


def hat(r, hard):
    return (0.5 * metal(0.12, r, 0.02, 4200) + 0.6 * hiss(0.12, r, 0.018 + 0.012 * hard, 6000, 12000)) * 0.6


def wide_hat(r, hard):
    return (0.6 * metal(0.7, r, 0.2, 4000) + 0.4 * hiss(0.7, r, 0.16, 6000, 12000)) * 0.6


def ride(r, hard):
    return 0.45 * metal(1.2, r, 0.4, 2600) + 0.5 * tuned(1.2, r, (3150, 0.5, 0.05), (4700, 0.4, 0.04))


def crash(r, hard):
    return 0.8 * metal(2.4, r, 0.7, 1900, 60) + 0.3 * hiss(2.4, r, 0.45, 3000, 11000, 1)


def brush(r, hard):
    """Wires that sweep over a drum and land."""
    t = seconds(0.34)
    sweep = ring(r.standard_normal(len(t)), band(1300, 6500, 1)) * np.sin(np.pi * (t / 0.34) ** 0.5) ** 2
    return 0.3 * sweep + hard * (0.4 * hiss(0.34, r, 0.04, 900, 7000, 1) + 0.25 * tuned(0.34, r, (190, 1, 0.05)))


def shaker(r, hard):
    t = seconds(0.11)
    return 0.6 * ring(r.standard_normal(len(t)), band(3800, 10000, 1)) * np.sin(np.pi * t / 0.11) ** 2


def tambourine(r, hard):
    return 0.7 * metal(0.3, r, 0.07, 5200) + 0.4 * hiss(0.3, r, 0.03, 5000, 12000)


def hands(r, hard, people=9, apart=0.012):
    """Many hands that clap together, nearly."""
    x = np.zeros(int(0.35 * RATE))
    for _ in range(people):
        at = int(abs(r.normal(0, apart)) * RATE)
        tone = r.uniform(900, 1900)
        part = ring(r.standard_normal(9600) * np.exp(-np.arange(9600) / RATE / 0.012), lambda f: peak(tone, 1.6)(f) + 0.15)
        x[at : at + 9600] += part[: len(x) - at]
    return x / np.sqrt(people) * 1.6


def boots(r, hard, people=5, apart=0.009):
    """Heels on boards."""
    x = np.zeros(int(0.5 * RATE))
    for _ in range(people):
        at = int(abs(r.normal(0, apart)) * RATE)
        tone = r.uniform(62, 88)
        part = tuned(0.4, r, (tone, 1, 0.07), (tone * 2.3, 0.5, 0.04), (tone * 5.1, 0.3, 0.015)) + 0.15 * hiss(0.4, r, 0.008, 400, 3000, 1)
        x[at : at + len(part)] += part[: len(x) - at]
    return x / np.sqrt(people)


def skin(r, hard):
    """A frame drum, beaten with a small stick."""
    return tuned(0.6, r, (88, 1, 0.16), (141, 0.6, 0.1), (203, 0.35, 0.07)) + 0.35 * hard * hiss(0.6, r, 0.01, 500, 3500, 1)


def block(r, hard):
    return tuned(0.2, r, (790, 1, 0.03), (1980, 0.4, 0.012))


DRUMS = {
    "kick": kick, "deep": lambda r, h: kick(r, h, 42, 0.28, 0.3), "soft": lambda r, h: kick(r, h, 56, 0.09, 0.15), "snare": snare, "stick": stick,
    "tom1": tom(150), "tom2": tom(112), "tom3": tom(78), "hat": hat, "wide": wide_hat, "ride": ride, "crash": crash, "brush": brush, "shaker": shaker,
    "tambourine": tambourine, "hands": hands, "boots": boots, "skin": skin, "block": block,
}  # fmt: skip
PLACES = {"hat": 0.4, "wide": 0.4, "ride": -0.45, "crash": 0.3, "tom1": 0.3, "tom3": -0.4, "shaker": 0.5, "tambourine": -0.4, "stick": -0.15, "block": 0.4}
SHARES = {"hat": 0.22, "wide": 0.24, "ride": 0.2, "crash": 0.3, "shaker": 0.22, "tambourine": 0.2, "stick": 0.5, "block": 0.25, "hands": 0.8}


# The desk.


def amp(drive, cabinet=4300):
    """A valve stage that bends one half of the wave sooner, and a paper cone that takes the edge off."""

    def through(x):
        x = ring(x, lambda f: high(90, 1)(f) * (0.6 + peak(900, 0.6)(f)))
        x = x / (3.6 * weigh(x)) * drive
        x = np.tanh(x + 0.18) - np.tanh(0.18)
        return ring(x, lambda f: (peak(115, 1.2, 0.7)(f) + peak(480, 0.8, 0.5)(f) + peak(2300, 1.1, 1.1)(f) + 0.25) * low(cabinet, 3)(f) * high(70, 1)(f))

    return through


def tone(response):
    return lambda x: ring(x, response)


def pulse(rate, depth):
    """Loudness that comes and goes; a whole number of times in the loop."""

    def through(x):
        times = round(rate * len(x) / RATE)
        return x * (1 - depth * (0.5 + 0.5 * np.sin(2 * np.pi * times * np.arange(len(x)) / len(x))))

    return through


def echo(delay, share, again=0.35):
    """Repeats that get duller, on and on round the loop."""

    def through(x):
        back = lambda f: again * low(2600, 1)(f) * np.exp(-2j * np.pi * f * delay)
        return ring(x, lambda f: 1 + share / again * back(f) / (1 - back(f)))

    return through


def horn(x):
    """A horn that turns before the ear: nearer and farther, louder and softer."""
    n = np.arange(len(x))
    times = round(0.8 * len(x) / RATE) + round(0.2 * len(x) / RATE) * 4
    turn = 2 * np.pi * times * n / len(x)
    ears = []
    for side in (0, 1.9):
        way = n - 14 * (1 + np.sin(turn + side))
        ears.append(np.interp(way % len(x), n, x) * (0.8 + 0.2 * np.cos(turn + side)))
    return np.stack(ears, axis=1)


def weigh(x):
    """As loud as an ear finds the parts in which anything is heard."""
    y = ring(x, lambda f: high(45, 1)(f) * (1 + 0.6 * (f / 1500) ** 2 / (1 + (f / 1500) ** 2)))
    each = np.add.reduceat(y * y, np.arange(0, len(y), RATE // 3)) / (RATE // 3)
    return np.sqrt(np.mean(each[each > each.max() * 0.02]) + 1e-12)


# Samples of silence before a piece that ends, while the game fades it in, and behind it.
LEAD, TAIL = int(0.9 * RATE), 5 * RATE


class Piece:
    """So many bars. Parts are laid on rings; a piece that ends has silence before and behind it, in which it rings out."""

    def __init__(self, name, speed, bars, beats=4, swing=0.5, loose=0.008, ends=True):
        self.name, self.beat, self.beats, self.swing, self.loose = name, 60 / speed, beats, swing, loose
        self.lead, tail = (LEAD, TAIL) if ends else (0, 0)
        self.count = round(bars * beats * self.beat * RATE) + self.lead + tail
        self.random = chance(name)
        self.parts, self.strokes = {}, {}
        self.dry, self.wet = np.zeros((self.count, 2)), np.zeros((self.count, 2))

    def when(self, place):
        """Seconds of a place in beats; in swing the second half of a beat comes late."""
        whole, part = np.floor(place), place % 1
        return (whole + (part * 2 * self.swing if part < 0.5 else self.swing + (part - 0.5) * 2 * (1 - self.swing))) * self.beat

    def lay(self, part, at, x):
        """At so many seconds."""
        to = self.parts.setdefault(part, np.zeros(self.count))
        start = (round(at * RATE) + self.lead) % self.count
        first = min(len(x), self.count - start)
        to[start : start + first] += x[:first]
        to[: len(x) - first] += x[first:]

    def play(self, part, who, line, bar=0, hard=1.0, spread=0.012, up=0):
        """Plays a line, text or notes, from a bar on. Keys of a chord are struck one after the other."""
        last, ended = None, -9.0
        for place, struck, beats, loud in read(line, self.beats) if isinstance(line, str) else line:
            place += bar * self.beats
            at = self.when(place) + self.random.normal(0, self.loose)
            length = self.when(place + beats) - self.when(place)
            # The hand breathes: first beats weigh more.
            loud = np.clip(loud * hard * self.random.uniform(0.88, 1.1) * (1.06 if place % self.beats < 0.1 else 1), 0.05, 1)
            for i, key in enumerate(struck):
                if isinstance(who, Instrument):
                    x = who(key + up, length, loud, self.random)
                else:
                    x = who(key + up, length * 0.94, loud, self.random, last if at - ended < 0.05 else None)
                    last, ended = key + up, at + length
                self.lay(part, at + i * spread, x)

    def pick(self, part, who, chord, pattern, bar, hold=1.5, hard=0.7):
        """Fingers go over a chord's keys, by number from the deepest; the pattern fills a bar. They lift when the chord changes."""
        step = self.beats / len(pattern)
        self.play(part, who, [(i * step, [chord[int(c)]], min(hold, self.beats - i * step), hard * (1 if i == 0 else 0.8)) for i, c in enumerate(pattern) if c != "."], bar)

    def strum(self, part, who, frets, pattern, bar, beats=None, hard=1.0, fret=0):
        """d and u are strokes down and up, D and U hard ones, x a damped one; the pattern fills its beats."""
        beats = beats or self.beats
        chord = shape(frets, fret)
        step = beats / len(pattern)
        marks = [i for i, c in enumerate(pattern) if c != "."] + [len(pattern)]
        for i, following in zip(marks, marks[1:]):
            stroke = pattern[i]
            keys = chord if stroke in "dD" else chord[:-5:-1] if stroke in "uU" else chord[1:4]
            length = 0.04 / self.beat if stroke == "x" else (following - i) * step
            loud = (0.9 if stroke in "DU" else 0.6) * hard * (0.8 if stroke in "uU" else 1)
            self.play(part, who, [(bar * self.beats + i * step, keys, length, loud)], 0, 1, self.random.uniform(0.007, 0.013))

    def drum(self, bar, many=1, hard=1.0, **lines):
        """Each drum's strokes over one bar."""
        for b in range(bar, bar + many):
            for name, line in lines.items():
                for i, mark in enumerate(line):
                    if mark in STROKES:
                        loud = np.clip(STROKES[mark] * hard * self.random.uniform(0.88, 1.1), 0.05, 1)
                        known = self.strokes.setdefault((name, round(loud * 3)), [])
                        if len(known) < 4:
                            known.append(DRUMS[name](chance(f"{name} {round(loud * 3)} {len(known)}"), round(loud * 3) / 3 + 0.1))
                        at = self.when(b * self.beats + i * self.beats / len(line)) + self.random.normal(0, self.loose * 0.6)
                        self.lay(name, at, known[self.random.integers(len(known))] * loud)

    def mix(self, part, loud, side=0.0, room=0.25, *through):
        """Sets a part's place: decibels as an ear weighs them, -1 left to 1 right, share of the room."""
        x = self.parts.pop(part)
        for effect in through:
            x = effect(x)
        x = x * (10 ** (loud / 20) / weigh(x if x.ndim == 1 else x.mean(axis=1)))
        angle = (side + 1) * np.pi / 4
        x = x if x.ndim == 2 else np.outer(x, (np.cos(angle), np.sin(angle))) * 1.41
        self.dry += x
        self.wet += x * room

    def kit(self, loud, room=0.2, drive=0.0):
        """All drums together, as they stand."""
        x = np.zeros((self.count, 2))
        for name in [n for n in self.parts if n in DRUMS]:
            angle = (PLACES.get(name, 0) + 1) * np.pi / 4
            x += np.outer(self.parts.pop(name) * SHARES.get(name, 1), (np.cos(angle), np.sin(angle))) * 1.41
        if drive:
            x = np.tanh(x * drive / np.max(np.abs(x)))
        x *= 10 ** (loud / 20) / weigh(x.mean(axis=1))
        self.dry += x
        self.wet += x * room

    def save(self, loud, hall=1.2, quality=0.5, air=0.7):
        """Adds the room, evens out the whole a little, and writes it as loud as the rest of the music."""
        if self.parts:
            raise ValueError(f"{self.name}: nobody mixes {', '.join(self.parts)}")
        t = np.arange(self.count) / RATE
        sent = self.wet.copy()
        for ear in (0, 1):
            r = chance(f"hall {ear}")
            tail = np.zeros(self.count)
            for lives, response in ((hall, band(160, 1400, 1)), (hall * 0.55, band(1400, 6000, 1))):
                long = min(int(hall * 1.3 * RATE), self.count)
                tail[:long] += ring(r.standard_normal(long), response) * np.exp(-6.9 * t[:long] / lives) * (t[:long] > 0.018)
            for at, share in zip(r.uniform(0.007, 0.05, 7), r.uniform(2, 5, 7)):
                tail[int(at * RATE)] += share * r.choice((-1, 1))
            tail /= np.sqrt(np.sum(tail * tail))
            both = sent[:, ear] * 0.75 + sent[:, 1 - ear] * 0.25
            self.dry[:, ear] += np.fft.irfft(np.fft.rfft(both) * np.fft.rfft(tail), self.count)
        x = np.stack([ring(self.dry[:, ear], lambda f: high(32, 2)(f) * (1 + air * high(3000, 1)(f)) / (1 + (f / 14500) ** 8)) for ear in (0, 1)], axis=1)
        around = np.sqrt(np.maximum(ring(np.mean(x * x, axis=1), lambda f: np.exp(-((f / 1.2) ** 2))), 0)) + 1e-6
        x *= ((around / np.median(around) + 0.25) ** -0.3)[:, None]
        x *= loud / np.sqrt(weigh(x[:, 0]) ** 2 / 2 + weigh(x[:, 1]) ** 2 / 2)
        save(f"Music/{self.name}", np.tanh(x / 0.9) * 0.9, quality)
