"""Puts guard rails outside the bends of roads from which one would fall, for drives that newcomers meet early. Done again it changes nothing.

    /usr/bin/python3 art/levels/guards.py
"""
import re

import numpy as np
from bends import height
from missions import CONTENT, Level
from stories import beside, thing, way_of

DRIVES = {'Badlands': ('PostRoad',)}
# A bend needs a rail if the way turns by so many degrees within so many metres, and the ground beside it is so much lower so far out.
TURN, WITHIN, DROP, OUT = 20, 30, 3.5, 15
# Length of a rail, and how far from the way's middle it stands at best: where the road is still as high as in its middle.
LONG, OFF, LEVEL = 4, (5.6, 5, 4.4, 3.9), .9
# Metres before and behind a bend that have rails, too.
MORE = 24


def rails(land, way):
    d = np.gradient(way, axis=0)
    heading = np.degrees(np.unwrap(np.arctan2(*d.T)))
    turn = np.zeros(len(way))
    turn[WITHIN:-WITHIN] = heading[2 * WITHIN:] - heading[:-2 * WITHIN]
    found = []
    for metres in np.arange(MORE, len(way) / 2 - MORE, LONG):
        here = turn[int(2 * (metres - MORE)):int(2 * (metres + MORE))]
        sharpest = here[np.abs(here).argmax()]
        side = -np.sign(sharpest)
        road, ahead = beside(way, metres, 0)
        if abs(sharpest) < TURN or height(land, road) - min(height(land, beside(way, metres, side * out)[0]) for out in (9, OUT)) < DROP:
            continue
        for off in OFF:
            spot, _ = beside(way, metres, side * off)
            if abs(height(land, spot) - height(land, road)) < LEVEL and np.hypot(*(way - spot).T).min() > off - .5:
                found.append((metres, thing('GuardRail', spot, ahead + 90)))
                break
    # One alone holds nobody.
    return [line for at, line in found if sum(abs(at - other) <= 3 * LONG for other, _ in found) > 2]


def main():
    for name, drives in DRIVES.items():
        land = Level(name)
        file = f'{CONTENT}/Levels/{name}/level.txt'
        text = open(file).read()
        for drive in drives:
            group = 'rails' + drive
            text = re.sub(rf'\[place {group}\]\n.*?\n(\n|\Z)', '', text, flags=re.S)
            lines = rails(land, way_of(name, drive)[0])
            first = text.index('[light ')
            text = f'{text[:first]}[place {group}]\n' + '\n'.join(lines) + f'\n\n{text[first:]}'
            print(f'{name} {drive}: {len(lines)} rails')
        with open(file, 'w') as f:
            f.write(text)


if __name__ == '__main__':
    main()
