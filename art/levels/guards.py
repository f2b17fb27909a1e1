"""Puts guard rails outside the bends of roads from which one would fall, for drives that newcomers meet early. Done again it changes nothing.

    /usr/bin/python3 art/levels/guards.py
"""
import re

import numpy as np
from bends import height
from missions import CONTENT, Level
from scipy import ndimage
from stories import beside, thing, way_of

DRIVES = {'Badlands': ('PostRoad',), 'Forest': ('BridgeSprint',)}
# A bend needs rails if the way turns by so many degrees within so many metres before and behind, and the ground beside it is so much lower so far out.
TURN, WITHIN, DROP, OUT = 14, 30, 2.2, (9, 12, 15)
# Length of a rail, less a little so that nothing catches between two of them, and how far they stand from the way's middle: where the ground is still as high.
LONG, OFF, LEVEL = 3.85, 5.8, .9
# Metres before and behind a bend that have rails, too, and the shortest gap between two rows.
MORE, GAP = 16, 24
# Drives that need them just on some stretches: from which metre to which, on the left (-1) or right side, and how far they stand from the middle of the widened road there.
ONLY = {'BridgeSprint': (((604, 686, -1), (868, 946, -1)), 6.4)}
# The first and the last rail of a row lead away from the road by so many degrees: nobody meets an end.
ASIDE = 16


def rails(land, way, stretches, off):
    d = np.gradient(way, axis=0)
    d /= np.hypot(*d.T)[:, None]
    right = np.column_stack([d[:, 1], -d[:, 0]])
    heading = np.degrees(np.unwrap(np.arctan2(*d.T)))
    turn = np.zeros(len(way))
    turn[2 * WITHIN:-2 * WITHIN] = heading[4 * WITHIN:] - heading[:-4 * WITHIN]
    at = lambda spots: np.array([height(land, spot) for spot in spots])
    road, lines, metres = at(way), [], np.arange(len(way)) / 2
    for side in (-1, 1):
        deep = road - np.min([at(way + side * out * right) for out in OUT], axis=0) > DROP
        needed = ndimage.binary_dilation((-side * turn > TURN) & deep, iterations=2 * MORE)
        if stretches:
            needed = np.any([(metres > first) & (metres < last) & (side == at_side) for first, last, at_side in stretches], axis=0)
        needed = ndimage.binary_closing(np.pad(needed, 2 * GAP), iterations=GAP)[2 * GAP:-2 * GAP]
        edge = way + side * off * right
        needed &= np.abs(at(edge) - road) < LEVEL
        runs, count = ndimage.label(needed)
        for run in range(1, count + 1):
            row = edge[runs == run]
            far = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(row, axis=0).T))])
            # One alone holds nobody.
            if far[-1] < 3 * LONG:
                continue
            ends = np.arange(0, far[-1], LONG)
            ends = np.column_stack([np.interp(ends, far, row[:, k]) for k in (0, 1)])
            for k, (start, end) in enumerate(zip(ends, ends[1:])):
                ahead = np.degrees(np.arctan2(*(end - start)))
                aside = side * ASIDE * ((k == len(ends) - 2) - (k == 0))
                # It turns about the end where the next one stands.
                fixed, way_out = (end, -1) if k == 0 else (start, 1)
                turned = np.radians(ahead + aside)
                lines.append(thing('GuardRail', fixed + way_out * LONG / 2 * np.array([np.sin(turned), np.cos(turned)]), ahead + aside + side * 90))
    return lines


def main():
    for name, drives in DRIVES.items():
        land = Level(name)
        file = f'{CONTENT}/Levels/{name}/level.txt'
        text = open(file).read()
        for drive in drives:
            group = 'rails' + drive
            text = re.sub(rf'\[place {group}\]\n.*?\n(\n|\Z)', '', text, flags=re.S)
            lines = rails(land, way_of(name, drive)[0], *ONLY.get(drive, (None, OFF)))
            first = text.index('[light ')
            text = f'{text[:first]}[place {group}]\n' + '\n'.join(lines) + f'\n\n{text[first:]}'
            print(f'{name} {drive}: {len(lines)} rails')
        with open(file, 'w') as f:
            f.write(text)


if __name__ == '__main__':
    main()
