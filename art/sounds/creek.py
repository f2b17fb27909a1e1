#!/usr/bin/python3
"""The air beside a river: water that talks over stones, and who fishes in it."""

import numpy as np

from ambience import air, breeze, close_ring, cricket, note, owl, phrase, raven, swell, tit, whistle
from ring import RATE, band, chance, even, level, low, noise, peak, ring, save


def brook(r, gusts):
    """Thousands of bubbles, each a small bell that rises as it shrinks, over the rush of rapids farther up."""
    count = len(gusts)
    x = np.zeros(count + RATE)
    rate = swell(r, 0.1, 0.8, 0.35)
    for at in np.flatnonzero(r.random(count) < 150 * rate / RATE):
        tone = 420 * 2 ** r.exponential(0.85)
        long = int(min(r.uniform(5, 13) / tone, 0.07) * RATE)
        t = np.arange(long) / RATE
        x[at : at + long] += np.sin(2 * np.pi * tone * t * (1 + 2.2 * t * r.uniform(0, 4))) * np.exp(-5 * t * RATE / long) * r.uniform(0.1, 1) ** 2 * (700 / tone) ** 0.5
    x = x[:count]
    rush = noise(count, r, lambda f: band(280, 1500, 1)(f) * low(5200, 1)(f)) * swell(r, 0.3, 2.5, 0.2)
    deep = noise(count, r, lambda f: band(90, 260, 1)(f))
    return 1.5 * level(x, 0.3) + 0.5 * rush + 0.22 * deep


def lapping(r, gusts):
    """Small waves that run up a bank, each a slap and a few bubbles."""
    waves = swell(r, 0.35, 1.1, 0.9) ** 2
    return noise(len(gusts), r, lambda f: peak(330, 1.5)(f) + 0.5 * peak(900, 2)(f)) * waves + 0.25 * brook(r, gusts)


def dipper(r):
    """It sings against the water: short bright words, each said twice or more."""
    words = []
    for _ in range(r.integers(5, 9)):
        begin, end, long = r.uniform(2600, 4800), r.uniform(2600, 5400), r.uniform(0.05, 0.13)
        for _ in range(r.integers(2, 5)):
            words.append((r.uniform(0.02, 0.05), note(long, begin, end, r.choice((0, 400)), 1)))
    return phrase(words)


def kingfisher(r):
    """A dry rattle that flies past."""
    knocks = []
    for i in range(r.integers(16, 28)):
        t = np.arange(int(0.028 * RATE)) / RATE
        knocks.append((0.012 + 0.004 * np.sin(i / 3), whistle(np.full(len(t), 2900 + 300 * np.sin(i / 4)), 1, 0.9, r) * (0.4 + 0.6 * np.sin(np.pi * i / 28))))
    return phrase(knocks)


def tail(r):
    """A beaver has seen somebody: its tail hits the pond, then it dives."""
    x = np.zeros(int(1.3 * RATE))
    long = int(0.3 * RATE)
    slap = r.standard_normal(long) * np.exp(-np.arange(long) / RATE / 0.035)
    x[:long] += ring(slap, lambda f: peak(170, 2)(f) + 0.7 * peak(520, 2)(f))
    for _ in range(60):
        at, tone = int((0.05 + r.exponential(0.18)) * RATE), r.uniform(500, 2200)
        t = np.arange(int(0.03 * RATE)) / RATE
        if at + len(t) < len(x):
            x[at : at + len(t)] += 0.03 * np.sin(2 * np.pi * tone * t * (1 + 6 * t)) * np.exp(-t / 0.008)
    return level(x, 0.12)


DAY = ((dipper, 3, 0.12), (kingfisher, 2, 0.1), (tit, 2, 0.08), (raven, 1, 0.12))
NIGHT = ((owl, 2, 0.24), (tail, 2, 0.55), (cricket, 5, 0.07))

if __name__ == "__main__":
    air("creek", breeze, DAY, 0.05)
    air("creeknight", breeze, NIGHT, 0.045)
    # Heard from the nearest water only.
    for name, water, loud in (("brook", brook, 0.24), ("shore", lapping, 0.1)):
        r = chance(name)
        save(f"Ambience/{name}", even(close_ring(water(r, swell(r, 0.04, 0.3, 0.1))[: 14 * RATE]), loud), 3)
