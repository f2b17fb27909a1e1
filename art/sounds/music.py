#!/usr/bin/python3
"""Three pieces of music. Everything is laid on a ring, so that tails run on into the start."""

import numpy as np

from interface import note
from ring import RATE, band, chance, high, low, peak, ring, save


class Tape:
    """A stereo loop that sounds are laid on by bar and beat. A piece that ends has silence before and behind it."""

    def __init__(self, speed, bars, beats=4, ends=False):
        self.beat = 60 / speed
        self.beats = beats
        self.lead, tail = (int(0.9 * RATE), 5 * RATE) if ends else (0, 0)
        self.count = round(bars * beats * self.beat * RATE) + self.lead + tail
        self.sound = np.zeros((self.count, 2))

    def lay(self, place, x, loud=1.0, side=0.0):
        """Place in beats; side from -1 (left) to 1 (right)."""
        at = (round(place * self.beat * RATE) + self.lead + np.arange(len(x))) % self.count
        angle = (side + 1) * np.pi / 4
        np.add.at(self.sound[:, 0], at, x * loud * np.cos(angle) * 1.41)
        np.add.at(self.sound[:, 1], at, x * loud * np.sin(angle) * 1.41)

    def room(self, name, long, share):
        """Echoes of a hall, different for each ear."""
        wet = np.zeros_like(self.sound)
        t = np.arange(self.count) / RATE
        for ear in (0, 1):
            hall = chance(f"{name} {ear}").standard_normal(self.count) * np.exp(-t / long) * (t > 0.012) * (t < long * 7)
            hall = np.fft.rfft(ring(hall, band(180, 5200, 1)))
            wet[:, ear] = np.fft.irfft(np.fft.rfft(self.sound[:, ear] * 0.7 + self.sound[:, 1 - ear] * 0.3) * hall, self.count)
        self.sound += wet * (share * np.sqrt(np.mean(self.sound**2)) / np.sqrt(np.mean(wet**2)))

    def save(self, name, loud, quality=3):
        x = self.sound - self.sound.mean(axis=0)
        x = x / np.sqrt(np.mean(x * x)) * loud
        save(name, np.tanh(x / 0.95) * 0.95, quality)


def string(key, length, random, damping=0.996, bright=0.5, pick=0.18):
    """A plucked string: noise that runs round and loses its edge on each way."""
    period = RATE / note(key)
    size = int(period)
    wave = random.uniform(-1, 1, size)
    wave = wave * bright + np.roll(wave, 1) * (1 - bright)
    wave -= np.roll(wave, int(size * pick))
    wave -= wave.mean()
    turns = int(length * RATE / size) + 1
    # Each turn is the last one, smoothed and a little weaker: the same as a power of one filter.
    f = np.fft.rfftfreq(size)
    spectrum = np.fft.rfft(wave)
    keep = damping * (0.5 + 0.5 * np.cos(2 * np.pi * f)) ** 0.35
    out = np.concatenate([np.fft.irfft(spectrum * keep**n, size) for n in range(turns)])
    # Its true pitch lies between two whole periods.
    count = int(length * RATE)
    out = np.interp(np.arange(count) * (size / period), np.arange(len(out)), out)
    out[-960:] *= np.linspace(1, 0, 960)
    return out


def organ(keys, length, random, cutoff=900, attack=0.6):
    """Soft, slightly detuned waves that swell and fade."""
    t = np.arange(int(length * RATE)) / RATE
    x = np.zeros(len(t))
    for key in keys:
        for off in (-0.06, 0.0, 0.07):
            phase = 2 * np.pi * note(key + off) * t + random.uniform(0, 6)
            x += sum(np.sin(k * phase) / k / (1 + (k * note(key) / cutoff) ** 2) for k in range(1, 9))
    return x * np.clip(t / attack, 0, 1) * np.clip((length - t) / attack, 0, 1)


def kick(random):
    t = np.arange(int(0.32 * RATE)) / RATE
    return np.sin(2 * np.pi * np.cumsum(48 + 120 * np.exp(-t / 0.018)) / RATE) * np.exp(-t / 0.1) + 0.1 * random.standard_normal(len(t)) * np.exp(-t / 0.002)


def snare(random):
    t = np.arange(int(0.28 * RATE)) / RATE
    return 0.5 * np.sin(2 * np.pi * 188 * t) * np.exp(-t / 0.05) + 0.5 * ring(random.standard_normal(len(t)), band(900, 9000, 1)) * np.exp(-t / 0.07)


def hat(random, open_for=0.025):
    t = np.arange(int((open_for * 5 + 0.01) * RATE)) / RATE
    return ring(random.standard_normal(len(t)), high(7000, 2)) * np.exp(-t / open_for)


def shaker(random):
    t = np.arange(int(0.1 * RATE)) / RATE
    return ring(random.standard_normal(len(t)), band(3500, 9000, 1)) * np.sin(np.pi * t / 0.1) ** 2


def trail():
    """For the yard and for roaming: a picked steel guitar over slow chords, 88 beats a minute."""
    r = chance("trail")
    tape = Tape(88, 24, ends=True)
    # D, Bm, G, A; then Em, G, D, A.
    chords = [(50, 57, 62, 66, 69), (47, 54, 59, 62, 66), (43, 50, 55, 59, 62), (45, 52, 57, 61, 64)]
    other = [(40, 52, 55, 59, 64), (43, 50, 55, 59, 62), (50, 57, 62, 66, 69), (45, 52, 57, 61, 64)]
    order = chords * 2 + other * 2 + chords * 2
    picking = (0, 2, 3, 4, 1, 3, 2, 4)
    tune = {0: [(0, 78), (1.5, 76), (2, 74)], 1: [(0, 71), (2, 74)], 2: [(0, 74), (1, 71), (2.5, 69)], 3: [(0, 73), (2, 76)],
            4: [(0, 78), (1, 81), (2.5, 78)], 5: [(0, 74), (2, 78)], 6: [(0, 76), (1.5, 74), (3, 71)], 7: [(0, 69)]}
    for bar, chord in enumerate(order):
        start = bar * 4
        for i, voice in enumerate(picking):
            late = r.normal(0, 0.012)
            tape.lay(start + i / 2 + late, string(chord[voice], 2.2, r, 0.9955, 0.45), r.uniform(0.75, 1) * (1.15 if i in (0, 4) else 0.8), -0.35)
        tape.lay(start, organ(chord[1:4], 4 * tape.beat + 0.9, r, 700), 0.055, 0.1)
        tape.lay(start, string(chord[0] - 12 if chord[0] > 45 else chord[0], 2.4, r, 0.997, 0.15, 0.4), 1.0)
        tape.lay(start + 2.5, string(chord[0] - 12 if chord[0] > 45 else chord[0], 1.4, r, 0.997, 0.15, 0.4), 0.7)
        if bar >= 4:
            for i in range(8):
                tape.lay(start + i / 2 + (0.04 if i % 2 else 0), shaker(r), 0.10 if i % 2 else 0.16, 0.5)
            for beat in (0, 2.5):
                tape.lay(start + beat, kick(r), 0.45)
        if bar >= 8:
            for beat in (1, 3):
                tape.lay(start + beat, snare(r), 0.16, -0.1)
        if 8 <= bar < 24 and bar % 8 in tune:
            for place, key in tune[bar % 8]:
                tape.lay(start + place + r.normal(0, 0.01), string(key, 2.6, r, 0.9975, 0.6, 0.3), 0.75, 0.4)
    tape.room("trail", 0.7, 0.28)
    tape.save("Music/trail", 0.13)


def keys(key, length, hard=1.0):
    """An electric piano: a soft tone with a bell in its stroke."""
    t = np.arange(int(length * RATE)) / RATE
    turn = 2 * np.pi * note(key) * t
    bell = 0.18 * hard * np.exp(-t / 0.09) * np.sin(14 * turn) * (note(key) < 900)
    tone = np.sin(turn + (0.9 * hard * np.exp(-t / 0.5) + 0.15) * np.sin(turn)) + bell
    return tone * np.exp(-t / (1.9 - key / 80)) * np.minimum(t / 0.003, 1) * np.clip((length - t) / 0.08, 0, 1)


def brush(random, long):
    t = np.arange(int(long * RATE)) / RATE
    return ring(random.standard_normal(len(t)), band(1400, 6500, 1)) * np.sin(np.pi * np.minimum(t / long, 1) ** 0.6) ** 2


def ridge():
    """For the evening: an electric piano over a slow bass, 74 beats a minute."""
    r = chance("ridge")
    tape = Tape(74, 28, ends=True)
    # Am9, Fmaj7, C, G6; then Dm9, Am, F, E7; each as bass and four voices.
    verse = [(45, 60, 64, 67, 71), (41, 57, 60, 64, 69), (48, 55, 60, 64, 67), (43, 59, 62, 64, 67)]
    bridge = [(50, 57, 60, 64, 65), (45, 57, 60, 64, 67), (41, 57, 60, 65, 69), (40, 56, 62, 64, 71)]
    order = verse * 3 + bridge * 2 + verse * 2
    phrases = [
        [(0.5, 76, 1), (1.5, 74, 0.7), (2, 72, 0.9), (3.5, 71, 0.6)],
        [(0, 72, 0.9), (2.5, 69, 0.7), (3, 72, 0.8)],
        [(0.5, 79, 1), (1, 76, 0.8), (2.5, 74, 0.8)],
        [(0, 74, 0.8), (1.5, 71, 0.7), (2, 67, 0.8)],
        [(1, 81, 0.9), (1.5, 79, 0.7), (2.5, 77, 0.9)],
        [(0, 76, 0.9), (2, 72, 0.7), (3.5, 74, 0.6)],
        [(0.5, 77, 0.9), (1.5, 76, 0.8), (3, 72, 0.8)],
        [(0, 71, 0.9), (1, 74, 0.7), (2, 76, 0.9), (3, 80, 0.6)],
    ]
    for bar, chord in enumerate(order):
        start = bar * 4
        # Hands are never quite together, and swing a little.
        for place, hard in ((0, 0.8), (1.5, 0.45), (2.56, 0.6)) if bar % 4 != 3 else ((0, 0.8), (2.56, 0.5), (3.5, 0.5)):
            for voice, key in enumerate(chord[1:]):
                tape.lay(start + place + r.normal(0, 0.012) + voice * 0.012, keys(key, 3.2 if place == 0 else 1.5, hard), 0.30 * hard, -0.45 + 0.3 * voice)
        for place, step, loud in ((0, 0, 1), (2.5, 7, 0.6), (3.5, 12, 0.5)) if 4 <= bar < 24 else ((0, 0, 0.9),):
            low_note = chord[0] - 12 if chord[0] > 43 else chord[0]
            tape.lay(start + place + 0.02, string(low_note + step, 2.6 if place == 0 else 0.9, r, 0.998, 0.08, 0.45), 1.1 * loud)
        tape.lay(start, organ(chord[2:], 4 * tape.beat + 1.6, r, 480, 0.9), 0.05, 0.3)
        if 4 <= bar < 26:
            for beat in range(4):
                tape.lay(start + beat, brush(r, 0.34 if beat % 2 else 0.2), 0.075 if beat % 2 else 0.04, 0.25)
                tape.lay(start + beat + 0.62, brush(r, 0.1), 0.025, 0.4)
            tape.lay(start, kick(r), 0.28)
            tape.lay(start + 2.56, kick(r), 0.16)
        if bar >= 8:
            for place, key, hard in phrases[bar % 4 + (4 if 12 <= bar < 20 else 0)]:
                if bar % 8 < 6 or bar % 2:
                    tape.lay(start + place + r.normal(0, 0.012), keys(key, 2.4, hard), 0.42 * hard, 0.2)
                    # An echo, a beat and a half later on the other side.
                    tape.lay(start + place + 1.5, keys(key, 1.8, 0.4 * hard), 0.12, -0.6)
    tape.room("ridge", 0.9, 0.3)
    for ear in (0, 1):
        tape.sound[:, ear] = ring(tape.sound[:, ear], low(7500, 1))
    tape.save("Music/ridge", 0.12, 2)


def drive(x, strength):
    return np.tanh(x / np.max(np.abs(x)) * strength)


def chase():
    """For races and missions: a driven riff in E, 132 beats a minute."""
    r = chance("chase")
    tape = Tape(132, 32)
    riff = [(0, 0), (0.5, 0), (1, 3), (1.5, 0), (2, 5), (2.5, 3), (3, 0), (3.5, -2)]
    roots = [40, 40, 43, 45, 40, 40, 48, 47]
    lead = [(0, 76), (0.75, 79), (1.5, 81), (3, 79), (4, 76), (5.5, 74), (6, 76), (7, 71)]
    cab = lambda f: (peak(420, 1.2) (f) + peak(1900, 1.4, 0.9)(f)) * low(4600, 2)(f)
    for bar in range(32):
        start = bar * 4
        root = roots[bar % 8]
        part = bar // 8
        for place, step in riff:
            long = 0.26 if place not in (1, 2) else 0.42
            for side in (-0.75, 0.75):
                power = string(root + step, long, r, 0.994, 0.7) + string(root + step + 7, long, r, 0.994, 0.7)
                if part != 2 or bar % 2 == 0:
                    tape.lay(start + place + r.normal(0, 0.006), ring(drive(power, 7), cab), 0.5, side)
            tape.lay(start + place, drive(string(root + step - 12 if root + step > 40 else root + step, 0.24, r, 0.997, 0.3, 0.3), 2), 0.5)
        for beat in (0, 1.5, 2, 3.5) if bar % 4 != 3 else (0, 1, 2, 2.5, 3, 3.5):
            tape.lay(start + beat, kick(r), 0.95)
        for beat in (1, 3) if part != 2 else (2,):
            tape.lay(start + beat, snare(r), 0.75)
        if bar % 8 == 7:
            for i in range(4):
                tape.lay(start + 3 + i / 4, snare(r), 0.35 + 0.1 * i, -0.3 + 0.2 * i)
        for i in range(8):
            tape.lay(start + i / 2, hat(r, 0.07 if i == 7 else 0.022), 0.3 if i % 2 == 0 else 0.2, 0.35)
        if bar % 8 == 0:
            tape.lay(start, hat(r, 0.5), 0.5, -0.4)
        if part in (1, 3) and bar % 2 == 0:
            for place, key in lead:
                tape.lay(start + place, ring(drive(string(key, 0.9, r, 0.9985, 0.8), 4), cab), 0.38, 0.15)
        if part == 2:
            tape.lay(start, organ((root + 12, root + 19, root + 24), 4 * tape.beat + 0.3, r, 1500, 0.15), 0.05)
    tape.room("chase", 0.25, 0.12)
    tape.save("Music/chase", 0.17)


if __name__ == "__main__":
    trail()
    ridge()
    chase()
