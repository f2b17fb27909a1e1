"""Turns a piece of the Desert's canyon road into Scrap hill: stones across it, a line between them, and half a workshop that somebody threw down there.

    /usr/bin/python3 art/levels/scrap.py

Prints the line as spots for `missions.txt`. The stones are there only during the story's mission.
"""
import re

import numpy as np
from missions import CONTENT, Level, way_of
from stories import thing

ROAD = '4:23-45'
# Where the line leads: metres along the road, and metres to the right of its middle.
LINE = ((0, 0), (14, 0), (24, -3), (38, 3), (52, -2.8), (66, 0), (80, 3), (94, -3), (108, 0), (122, 3), (136, -3), (150, 0), (164, -2.8), (178, 2.8), (192, 0), (214, 0))
# Rocks as high as a truck leave a gap on the line: metres along the road.
GAPS = (24, 38, 52, 80, 94, 122, 136, 164, 178)
GAP = 3.4
# What lies on the line between them: steps right across it, and pairs of slabs that lift one side after the other.
STEPS = (31, 66, 101, 143, 185)
TWISTS = (45, 59, 73, 87, 112, 130, 150, 157, 171, 199)
STEP, TWIST = .16, .17
# Parts lie at the feet of the rocks, or between the steps: metres along the line and to its right, their heading against the road's, and how deep they stick in the sand or how many degrees they lean up and to the left. Each has a checkpoint.
PARTS = (('LostSprings', 35, 3.3, 20, ''), ('LostSeat', 49, -3.3, 160, ''), ('LostAxle', 62, 3.2, 70, 'GroundRest.depth=.14'), ('LostLamps', 77, -3.4, 190, ''), ('LostBonnet', 91.4, 3.2, 0, 'GroundRest.lean=48,0'),
         ('LostSprings', 119, -3.3, 100, ''), ('LostAxle', 133.6, 3.3, 90, 'GroundRest.lean=0,16'), ('LostSeat', 161, -3.2, 130, 'GroundRest.depth=.16'), ('LostKettle', 205, -2.6, 120, ''))
# A part is loaded up at a checkpoint from so many metres away.
FOUND = 9
# On the side of the drop stones keep trucks from sliding into a hollow that they wouldn't get out of: metres along the road.
EDGE = np.arange(104, 192, 3.3)
# Height of a slab's upper face.
SLAB = .9


def main():
    rng = np.random.default_rng(4)
    level = Level('Desert')
    road = way_of(level, [ROAD])

    def at(metres, off):
        i = int(np.clip(round(metres), 2, len(road) - 3))
        ahead = road[i + 2] - road[i - 2]
        ahead /= np.hypot(*ahead)
        return road[i] + off * np.array([ahead[1], -ahead[0]]), np.degrees(np.arctan2(*ahead))

    def line(metres):
        return float(np.interp(metres, *np.array(LINE).T))

    def slab(metres, off, high, size):
        spot, heading = at(metres, off)
        sunk = SLAB * size - high
        return f'Nature/SlabRed {spot[0]:.2f} ~{-sunk:.2f} {spot[1]:.2f} {(heading + rng.uniform(-14, 14) + 180 * rng.integers(2)) % 360:.0f} {size:.2f}'

    stones = []
    for metres in GAPS:
        for side in (-1, 1):
            off = line(metres) + side * (GAP + 1.0)
            while abs(off) < 9:
                # Some are upright, others broad; none is so low that a truck climbs it and hangs there.
                name, size, wide = (('CragRed', rng.uniform(.48, .66), 4.0), ('OutcropRed', rng.uniform(.38, .46), 7.0))[rng.choice(2, p=(.6, .4))]
                spot, heading = at(metres + rng.uniform(-.9, .9), off + side * (wide * size / 2 - 1))
                stones.append(f'Nature/{name} {spot[0]:.2f} ~{-rng.uniform(.15, .4):.2f} {spot[1]:.2f} {rng.uniform(0, 360):.0f} {size:.2f}')
                off += side * wide * size * 1.05
    for metres in STEPS:
        stones += [slab(metres + rng.uniform(-.3, .3), off, STEP + rng.uniform(-.04, .04), 1.3) for off in np.arange(-6.5, 6.6, 2.6)]
    for metres in TWISTS:
        middle = line(metres)
        for side, on in ((-1, 0), (1, 2.6)):
            stones += [slab(metres + on, middle + side * out, TWIST + rng.uniform(-.04, .06), 1.0) for out in (1.0, 3.1, 5.2)]
    stones += [slab(metres + rng.uniform(-.6, .6), rng.uniform(7, 7.8), rng.uniform(1, 1.15), rng.uniform(1.3, 1.5)) for metres in EDGE]
    parts = []
    for name, metres, off, turn, values in PARTS:
        spot, heading = at(metres, line(metres) + off)
        parts.append(thing(name, spot, heading + turn, ' '.join([f'LostPart.reach={FOUND}', values, 'Lacquer.colour=#b05a1c' if name == 'LostBonnet' else '']).strip()))
    file = f'{CONTENT}/Levels/Desert/level.txt'
    text = open(file).read()
    for group, lines in (('scrapstones', stones), ('scraphill', parts)):
        text = re.sub(rf'\[place {group}\]\n.*?(\n\n|\Z)', '', text, flags=re.S).rstrip('\n') + f'\n\n[place {group}]\n' + '\n'.join(lines) + '\n'
        print(f'{group}: {len(lines)} things')
    with open(file, 'w') as f:
        f.write(text)
    print(' '.join('%.1f,%.1f' % tuple(at(metres, line(metres))[0]) for metres in range(0, 215, 6)))
    return at, line


if __name__ == '__main__':
    main()
