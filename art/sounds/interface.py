#!/usr/bin/python3
"""Sounds of the interface: one family of soft wooden and metal tones, short where they come often."""

import numpy as np

from ring import RATE, band, chance, fade, level, noise, peak, quiet_start, ring, save, seconds


def note(key):
    """Hertz of a key, 69 being the A of 440."""
    return 440 * 2 ** ((key - 69) / 12)


def bar(key, length, bright=1.0, fall=None):
    """A struck bar: its overtones are no multiples, and die first."""
    t = seconds(length)
    fall = fall or length / 5
    x = np.zeros(len(t))
    for ratio, strength, part in ((1, 1, 1), (2.76, 0.35 * bright, 0.4), (5.4, 0.16 * bright, 0.2), (8.9, 0.06 * bright, 0.1)):
        tone = note(key) * ratio
        if tone < 16000:
            x += strength * np.sin(2 * np.pi * tone * t) * np.exp(-t / (fall * part))
    return x


def mix(length, *parts):
    """Places (time, sound) after one another."""
    x = np.zeros(int(length * RATE))
    for at, sound in parts:
        start = int(at * RATE)
        part = sound[: len(x) - start]
        x[start : start + len(part)] += part
    return x


def put(name, x, loud=0.5):
    save(f"Interface/{name}", fade(x / np.max(np.abs(x)) * loud, 0.0015, min(0.08, len(x) / RATE / 4)), 3)


def call(key, length):
    """The horn of a start light: two reeds a little apart, heard over an engine without hurting."""
    t = seconds(length + 0.15)
    x = sum(np.tanh(1.6 * np.sin(2 * np.pi * note(key) * part * t)) for part in (1, 1.004)) + 0.5 * np.sin(np.pi * note(key) * t)
    shape = np.minimum(1, t / 0.006) * (0.6 + 0.4 * np.exp(-t / 0.09)) * np.clip((length - t) / 0.06 + 1, 0, 1)
    return ring(x * shape, lambda f: peak(note(key), 0.8)(f) + 0.4 * peak(2 * note(key), 1)(f) + 0.05)


def slide(a, b, length):
    t = seconds(length)
    tone = note(a) + (note(b) - note(a)) * (t / length)
    return np.sin(2 * np.pi * np.cumsum(tone) / RATE) * np.exp(-t / (length / 3))


def click(random, tone, length=0.05):
    t = seconds(length)
    return np.sin(2 * np.pi * tone * t) * np.exp(-t / 0.006) + 0.3 * noise(len(t), random, band(1500, 7000, 1)) * np.exp(-t / 0.003)


def crowd(name, length, people, rise):
    """Many voices, each a wandering buzz through two resonances of a mouth, and clapping hands."""
    r = chance(name)
    count = int(length * RATE)
    t = seconds(length)
    x = np.zeros(count)
    for _ in range(people):
        tone = r.uniform(140, 420) * (1 + 0.25 * np.sin(np.pi * t / length) + 0.02 * np.sin(2 * np.pi * r.uniform(4, 7) * t + r.uniform(0, 6)))
        phase = 2 * np.pi * np.cumsum(tone) / RATE
        voice = sum(np.sin(k * phase) / k**0.7 for k in range(1, 9))
        begin, long = r.uniform(0, 0.35 * length), r.uniform(0.4, 0.7) * length
        shape = np.clip((t - begin) / rise, 0, 1) * np.exp(-np.maximum(t - begin, 0) / long * 2.5)
        x += voice * shape * r.uniform(0.4, 1)
    mouth = lambda f: sum(s / (1 + 1j * 4 * (f / c - c / np.maximum(f, 1))) for c, s in ((650, 1), (1150, 0.8), (2500, 0.3)))
    x = ring(np.concatenate([x, np.zeros(RATE // 4)]), mouth)[:count]
    hall = noise(count, r, band(400, 2600, 1)) * np.minimum(t / rise, 1) * np.exp(-t / (length / 3))
    claps = np.zeros(count)
    for _ in range(people * 9):
        at = int(r.uniform(0.1, 0.95) * count)
        long = min(count - at, 700)
        claps[at : at + long] += r.standard_normal(long) * np.exp(-np.arange(long) / 90) * np.exp(-at / count * 3) * r.uniform(0.3, 1)
    return level(x) + 0.5 * level(hall) + 0.5 * level(ring(claps, band(700, 4000, 1)))


def main():
    r = chance("interface")
    put("navigation", mix(0.12, (0, click(r, 720)), (0.028, 0.6 * click(r, 1080))), 0.3)
    put("tap", click(r, 900), 0.4)
    put("toggleOn", mix(0.2, (0, bar(72, 0.15, 0.5)), (0.05, bar(79, 0.15, 0.5))), 0.32)
    put("toggleOff", mix(0.2, (0, bar(79, 0.15, 0.5)), (0.05, bar(72, 0.15, 0.5))), 0.32)
    put("sliderUp", mix(0.1, (0, click(r, 1250)), (0.005, 0.5 * slide(74, 81, 0.08))), 0.28)
    put("sliderDown", mix(0.1, (0, click(r, 950)), (0.005, 0.5 * slide(81, 74, 0.08))), 0.28)
    coins = [(0.12 + 0.06 * i, 0.5 * bar(k, 0.7, 1.6)) for i, k in enumerate((96, 100, 103, 98))]
    put("kaching", mix(1.1, (0, click(r, 400)), (0.06, bar(91, 1, 1.6)), *coins), 0.4)
    put("star", mix(1.3, *[(0.07 * i, bar(k, 1.1, 1.2)) for i, k in enumerate((72, 76, 79, 84, 88))]), 0.45)
    put("trophy", mix(1.8, *[(t, bar(k, 1.2) + 0.5 * bar(k - 12, 1.2)) for t, k in ((0, 67), (0.14, 72), (0.28, 76), (0.5, 79), (0.5, 84), (0.5, 72))]), 0.5)
    put("finish", mix(2.2, *[(t, bar(k, 1.6) + 0.6 * bar(k - 12, 1.6)) for t, k in ((0, 72), (0.16, 72), (0.32, 72), (0.48, 79), (0.48, 76), (0.48, 84))]), 0.5)
    put("lose", mix(1.8, *[(0.26 * i, bar(k, 1.1, 0.4) + 0.7 * bar(k - 12, 1.1, 0.3)) for i, k in enumerate((67, 63, 60, 55))]), 0.45)
    put("error", mix(0.36, (0, bar(52, 0.2, 2)), (0.12, bar(51, 0.24, 2))), 0.4)
    put("beep", mix(0.3, (0, bar(84, 0.25, 0.3)), (0.09, bar(84, 0.2, 0.3))), 0.35)
    put("beep1", call(76, 0.32), 0.8)
    put("beep2", call(88, 0.8), 0.8)
    t = seconds(0.7)
    spray = noise(len(t), r, band(2500, 10000, 1)) * np.minimum(t / 0.04, 1) * np.minimum(1, (0.6 - t).clip(0) * 12)
    put("paint", mix(0.8, (0, click(r, 1800)), (0.03, 0.5 * spray)), 0.3)
    # A ratchet, an air wrench and a bolt that goes home.
    put("upgrade1", mix(0.7, *[(0.045 * i, click(r, 1700 + 60 * (i % 2))) for i in range(9)], (0.46, bar(60, 0.2, 2))), 0.4)
    t = seconds(0.5)
    blows = np.maximum(np.sin(2 * np.pi * 31 * t), 0) ** 8
    air = noise(len(t), r, band(900, 6000, 1)) * (0.35 + 1.4 * blows) * np.minimum(1, (0.42 - t).clip(0) * 25)
    put("upgrade2", mix(0.75, (0, 0.5 * air), (0.5, bar(67, 0.22, 2))), 0.4)
    put("upgrade3", mix(0.6, (0, bar(48, 0.3, 3)), (0.17, bar(55, 0.3, 3)), (0.3, click(r, 2300))), 0.42)
    put("crowdSmall", crowd("small crowd", 2.2, 26, 0.25), 0.5)
    put("crowdLarge", crowd("large crowd", 4.0, 60, 0.4), 0.65)
    # Blows in a derby, heard through the crash itself: an anvil for one that the player lands, a kick in the stomach for one that he takes.
    put("blowLanded", mix(0.5, (0, bar(79, 0.4, 2.2)), (0, 0.6 * bar(91, 0.3, 1.6)), (0.0, 0.5 * click(chance("landed"), 2600))), 0.42)
    put("blowTaken", mix(0.55, (0, slide(52, 36, 0.5)), (0, 0.7 * bar(38, 0.3, 0.6)), (0, 0.4 * click(chance("taken"), 300))), 0.75)


if __name__ == "__main__":
    main()
