#!/usr/bin/python3
"""A crate that bursts: boards crack and fly, and something rings in it."""

import numpy as np

from interface import bar, mix
from ring import band, chance, noise, seconds
from vehicle import once, rattle, thump


def main():
    for number, keys in enumerate(((76, 83, 88, 95), (74, 81, 86, 93), (79, 86, 91, 98))):
        random = chance(f"crate {number}")
        length = 1.9
        blow = thump(random, length, 92, 0.07, 0.55, ((310, 0.5, 0.05), (520, 0.4, 0.035), (870, 0.3, 0.025)))
        t = seconds(length)
        crack = noise(len(t), random, band(900, 6500, 1)) * (np.exp(-t / 0.018) + 0.45 * np.exp(-np.abs(t - 0.055) / 0.012))
        boards = rattle(random, length, 34, 380, 1700, 0.42, 0.012)
        chime = mix(length, *((0.10 + 0.075 * i, (0.9 - 0.1 * i) * bar(key, length - 0.4, 0.5, 0.34)) for i, key in enumerate(keys)))
        part = lambda x: x / np.max(np.abs(x))
        once(f"Impacts/crate{number}", part(blow) + 0.55 * part(crack) + 0.42 * part(boards) + 0.34 * part(chime), 0.72, end=0.35)


if __name__ == "__main__":
    main()
