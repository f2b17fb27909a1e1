"""Lays the rocks and logs of the Forest's crawls, which lie there only during these missions (`adds` in missions.txt).

    /usr/bin/python3 art/levels/crawls.py

Places are metres along the way of the group's first mission, and to the right of it.
"""
import re
import sys

import numpy as np
from scipy import ndimage

from missions import CONTENT, Level
from stories import beside, way_of

LEVEL = 'Forest'
# How high the middle of a rock's top lies in its model.
TOPS = {'LedgeGrey': .98, 'BlockGrey': 1.24, 'Log': .5}
# Metres from the middle of a truck to its wheels.
WHEEL = .75


class Trail:
    def __init__(self, land, mission):
        self.land, self.way = land, way_of(LEVEL, mission)[0]
        self.chance, self.lines = np.random.default_rng(5), []

    def ground(self, metres, off=0):
        spot, _ = beside(self.way, metres, off)
        return float(ndimage.map_coordinates(self.land.h, (spot[::-1] * self.land.cells)[:, None], order=1)[0])

    def lay(self, name, metres, off, top, scale=1, turn=None):
        """One thing whose top is at a height; without a turn it lies as chance will have it."""
        spot, heading = beside(self.way, metres, off)
        heading += self.chance.uniform(0, 360) if turn is None else turn + self.chance.uniform(-5, 5)
        y = top - TOPS[name] * scale - self.ground(metres, off)
        self.lines.append(f'Nature/{name} {spot[0]:.2f} ~{y:.2f} {spot[1]:.2f} {heading % 360:.0f} {scale:.2f}')

    def step(self, metres, up, slant=0, half=4.6, scale=1):
        """A ledge across the way, so high above the ground before it. With a slant one wheel gets there first."""
        count = int(np.ceil(2 * half / 3.9 / scale))
        # They are highest at the edge that wheels meet.
        up -= .08 * scale
        for k in range(count):
            off = (k - (count - 1) / 2) * 3.9 * scale
            self.lay('LedgeGrey', metres + 1.7 * scale + slant * off / half, off, self.ground(metres) + up + self.chance.uniform(-.03, .03), scale, 180)

    def stair(self, metres, count, up, every):
        for k in range(count):
            self.step(metres + k * every, up, slant=(.5, -.5)[k % 2])

    def boulders(self, metres, count, up, every=2.8, scale=.66):
        """Boulders under the left and the right wheels by turns, with higher ones outside, so that nobody drives round them."""
        for k in range(count):
            at, side = metres + k * every, 1 if k % 2 else -1
            # Their tops rise along the way: wheels roll up and drop off behind.
            self.lay('BlockGrey', at, side * (WHEEL + .1), self.ground(at) + up + self.chance.uniform(-.05, .05), scale, -90)
            self.lay('BlockGrey', at + .5, side * 3.2, self.ground(at, side * 3.2) + up + .6, scale * 1.4)

    def gate(self, metres, gap=2.9, middle=0, size=1.1, reach=6):
        """Large boulders with a gap between them."""
        for side in (-1, 1):
            for off in np.arange(gap / 2 + 1.35 * size, reach, 2.2 * size):
                at = metres + self.chance.uniform(-.4, .4)
                # Its lower side is in the ground, too.
                foot = min(self.ground(at, middle + side * (off + aside)) for aside in (-1, 0, 1.2))
                self.lay('BlockGrey', at, middle + side * off, foot + 1.15 * size, size)

    def lean(self, metres, length, up, side):
        """Ledges under the wheels of one side only."""
        for k, at in enumerate(places := np.arange(metres, metres + length, 2.3)):
            self.lay('LedgeGrey', at, side * 2.1, self.ground(at) + up * (.5 if k in (0, len(places) - 1) else 1), .75, 90 * side)

    def log(self, metres, up, turn=90):
        """A trunk across the way."""
        for off in (-2.4, 2.4):
            # Its outer end doesn't hang in the air.
            rests = min(self.ground(metres, off), self.ground(metres, 2 * off) + .15)
            self.lay('Log', metres, off, rests + up, 1, turn - 90)


def steps(trail):
    trail.stair(12, 3, .32, 3.4)
    trail.gate(27)
    trail.step(34, .28, slant=1.6)
    trail.lean(43, 8, .26, -1)
    trail.stair(58, 3, .27, 3.4)
    trail.gate(73, 3.1, middle=.3)
    trail.log(79, .26)
    trail.log(84, .26, 80)
    trail.step(93, .25, slant=-1.2)
    trail.stair(100, 3, .28, 3.4)
    trail.boulders(109.5, 3, .2)


def garden(trail):
    trail.boulders(18, 4, .2)
    trail.step(44, .26, slant=1.2)
    trail.gate(53)
    trail.lean(60, 8, .24, 1)
    trail.boulders(74, 5, .2)
    trail.log(94, .26)
    trail.log(99, .26, 80)
    trail.gate(110, 3.1, middle=-.3)
    trail.stair(117, 3, .27, 3.4)
    trail.boulders(133, 5, .2)
    trail.gate(153)
    trail.step(161, .26, slant=-1.2)


# Group: the mission along whose way it lies, and what lies there.
TRAILS = {'stonesteps': ('CrawlSteps', steps), 'bouldergarden': ('CrawlGarden', garden)}


def main():
    land = Level(LEVEL)
    path = f'{CONTENT}/Levels/{LEVEL}/level.txt'
    text = open(path).read()
    for group, (mission, lay) in TRAILS.items():
        trail = Trail(land, mission)
        lay(trail)
        text = re.sub(rf'\n\[place {group}\]\n.*?(?=\n\n|\Z)', '', text, flags=re.S).rstrip('\n')
        text += f'\n\n[place {group}]\n' + '\n'.join(trail.lines) + '\n'
        print(f'{mission}: {len(trail.lines)} things')
    with open(path, 'w') as f:
        f.write(text)


if __name__ == '__main__':
    main()
