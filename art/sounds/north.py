#!/usr/bin/python3
"""The air of the far north: wind that whistles round ropes and legs of steel, snow that hisses along, ice that sings and cracks."""

import numpy as np

from ambience import RATE, air, note, phrase, raven, swell, whistle
from ring import band, level, low, noise, peak, ring, seconds


def plains(r, gusts):
    """Nothing holds it off: a broad moan, whistles that climb with each gust, and dry snow over crust."""
    x = 0.5 * noise(len(gusts), r, lambda f: band(60, 280, 1)(f) * low(1000, 2)(f)) * gusts
    for tone in (310, 465, 620, 930):
        x += 0.20 * noise(len(gusts), r, peak(tone, 30)) * swell(r, 0.05, 0.4, 1.1) * gusts**2
    return x + 0.22 * noise(len(gusts), r, lambda f: band(3500, 8000, 2)(f) * low(10000, 2)(f)) * gusts**3


def ice(r):
    """A crack that runs through a lake: high tones arrive first, so it falls like a shot in a film, and echoes."""
    t = seconds(1.6)
    tone = 260 + 3200 * np.exp(-t * 15)
    shot = whistle(tone, 0.02) * np.exp(-t * 5)
    boom = ring(r.standard_normal(len(t)) * np.exp(-t * 9), peak(84, 3))
    parts = level(shot, 0.12) + level(boom, 0.10)
    out = np.zeros(int(3.4 * RATE))
    for delay, loud in ((0, 1), (0.42, 0.45), (0.95, 0.25), (1.6, 0.12)):
        at = int(delay * RATE)
        out[at : at + len(parts)] += loud * parts
    return out


def sing(_):
    """Ice that bends under its own weight."""
    return note(1.8, 230, 74, shape=0.3)


def calve(r):
    """Far off a piece of the glacier comes down."""
    t = seconds(4.5)
    rumble = noise(len(t), r, lambda f: band(35, 170, 1)(f) * low(500, 2)(f))
    return level(rumble * np.minimum(t / 0.5, 1) * np.exp(-np.maximum(t - 0.9, 0) * 1.1) * (1 + 0.5 * swell(r, 3, 12, 0.6)[: len(t)]), 0.14)


def tern(r):
    """Harsh cries of a bird that is always on its way."""
    pitch = r.uniform(0.94, 1.08)
    return phrase([(r.uniform(0.08, 0.22), whistle(np.linspace(3300, 2500, int(0.16 * RATE)) * pitch + 260 * np.sign(np.sin(2 * np.pi * 70 * seconds(0.16)[: int(0.16 * RATE)])), 0.6)) for _ in range(r.integers(2, 5))])


def wolf(r):
    """Rises slowly and holds; another joins a little higher."""

    def howl(pitch, length):
        t = np.linspace(0, 1, int(length * RATE))
        tone = pitch * (0.72 + 0.28 * np.minimum(t / 0.18, 1) ** 0.7 - 0.16 * np.clip(t - 0.7, 0, 1) * 3.3) + 5 * np.sin(2 * np.pi * 4.6 * t * length)
        return whistle(tone, 0.5) + 0.45 * whistle(2 * tone, 0.6) + 0.16 * whistle(3 * tone, 0.8)

    first, second = howl(r.uniform(380, 440), 3.4), howl(r.uniform(470, 540), 2.8)
    out = np.zeros(int(5 * RATE))
    out[: len(first)] += first
    out[int(1.5 * RATE) : int(1.5 * RATE) + len(second)] += 0.7 * second
    return out


def ropes(r):
    """A halyard knocks against its mast."""
    x = np.zeros(int(2.2 * RATE))
    at = 0.0
    while at < 1.9:
        knock = ring(r.standard_normal(5000) * np.exp(-np.arange(5000) / 700), peak(r.uniform(1480, 1530), 40))
        x[int(at * RATE) : int(at * RATE) + 5000] += knock[: len(x) - int(at * RATE)][:5000] * r.uniform(0.4, 1)
        at += r.uniform(0.16, 0.5)
    return level(x, 0.1)


if __name__ == "__main__":
    air("tundra", plains, ((ice, 2, 0.5), (tern, 2, 0.06), (raven, 1, 0.1), (ropes, 2, 0.12), (calve, 1, 0.8)), 0.065)
    air("tundranight", plains, ((ice, 3, 0.6), (wolf, 1, 0.12), (ropes, 1, 0.1), (sing, 2, 0.2)), 0.055)
