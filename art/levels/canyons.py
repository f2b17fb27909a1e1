"""Lays what lies in the way of crawls over red rock: groups of rocks that stand only during the mission (`adds` in missions.txt).

    /usr/bin/python3 art/levels/canyons.py [LEVEL ...]

All places are metres along the mission's way and to the right of it; `up` is how far a rock's middle sticks out of the ground.
"""
import re
import sys

import numpy as np
from missions import CONTENT, Level, forge
from stories import beside, way_of

# Metres from the middle of a truck to its wheels.
WHEEL = .75
# How high the middle of a rock's top lies in its model.
TOPS = {'Block': 1.24, 'BlockFlat': .98}
# Its underside there, and half its width and length.
BELOW = {'Block': (-.65, 1.2, 1.1), 'BlockFlat': (-.45, 2.1, 1.7)}


class Trail:
    """The rocks along a mission's way."""

    def __init__(self, land, level, mission):
        self.land, self.way = land, way_of(level, mission)[0]
        self.chance, self.lines = np.random.default_rng(7), []

    def ground(self, x, z):
        """The ground's height, between the four places around it that are known."""
        x, z = x * self.land.cells, z * self.land.cells
        i, k = int(x), int(z)
        u, v = x - i, z - k
        h = self.land.h
        return (h[k, i] * (1 - u) + h[k, i + 1] * u) * (1 - v) + (h[k + 1, i] * (1 - u) + h[k + 1, i + 1] * u) * v

    def rock(self, name, metres, off, up, scale=1, turn=None, foot=None):
        """One rock. Its height counts from the ground below it, or from that of the way at another place, the foot."""
        spot, heading = beside(self.way, metres, off)
        heading += self.chance.uniform(0, 360) if turn is None else turn + self.chance.uniform(-6, 6)
        rise = 0 if foot is None else self.ground(*beside(self.way, foot, 0)[0]) - self.ground(*spot)
        y = up + rise - TOPS[name] * scale
        # On a slope it sinks in until nothing of it hangs in the air; in a wall there is no room for it.
        hang = self.hang(name, spot, heading, scale) + y
        if hang > .7:
            return
        y -= max(hang, 0)
        self.lines.append(f'Nature/{name} {spot[0]:.2f} ~{y:.2f} {spot[1]:.2f} {heading % 360:.0f} {scale:.2f}')

    def hang(self, name, spot, heading, scale):
        """How far the underside of a rock would be above the lowest ground around it, if its origin lay on the ground."""
        bottom, wide, long = BELOW[name]
        turn = np.radians(heading)
        right, ahead = np.array([np.cos(turn), -np.sin(turn)]), np.array([np.sin(turn), np.cos(turn)])
        around = [self.ground(*(spot + scale * (a * wide * right + b * long * ahead))) for a in (-1, 0, 1) for b in (-1, 0, 1)]
        return self.ground(*spot) + bottom * scale - min(around)

    def step(self, metres, up, half=4.2, slant=0, scale=1, sheer=True, foot=None):
        """A bed of rock across the way: flat blocks side by side. Wheels meet their sheer edges, or else the worn ones."""
        count = int(np.ceil(2 * half / 3.8 / scale))
        # They are highest at their sheer edge.
        up -= .08 * scale if sheer else 0
        for k in range(count):
            off = (k - (count - 1) / 2) * 3.8 * scale
            self.rock('BlockFlat', metres + 1.6 * scale + slant * off / half, off, up + self.chance.uniform(-.03, .03), scale, 180 if sheer else 0, metres if foot is None else foot)

    def garden(self, metres, count, up, every=2.8, scale=.66):
        """Boulders below the left and the right wheels by turns, which twist a truck's axles, and higher ones outside of them."""
        for k in range(count):
            at, side = metres + k * every, 1 if k % 2 else -1
            # Their tops rise along the way: wheels roll up and drop off behind.
            self.rock('Block', at, side * (WHEEL + .1), up + self.chance.uniform(-.05, .05), scale, -90 + self.chance.uniform(-20, 20))
            self.rock('Block', at + .5, side * 3, up + .55, scale * 1.4)

    def gate(self, metres, gap=2.9, size=1.1, middle=0, reach=5.5):
        """Large boulders leave a gap to steer through."""
        for side in (-1, 1):
            for off in np.arange(gap / 2 + 1.35 * size, reach, 2.2 * size):
                self.rock('Block', metres + self.chance.uniform(-.4, .4), middle + side * off, 1.1 * size, size)

    def lean(self, metres, length, up, side):
        """Slabs below the wheels of one side only."""
        places = np.arange(metres, metres + length, 2.3)
        for k, at in enumerate(places):
            self.rock('BlockFlat', at, side * 2.1, up * (.5 if k in (0, len(places) - 1) else 1), .75, 90 * side)

    def edge(self, metres, length):
        """Boulders to the right, where the land falls away: who is pushed aside stays on the way."""
        for at in np.arange(metres, metres + length, 2.8):
            self.rock('Block', at, 4.7, 1, 1)

    def drop(self, metres, high, half=4.2):
        """A ledge on a slope that leads down: level with the way where wheels come on to it, and so high above it at its end."""
        count = int(np.ceil(2 * half / 3.8))
        for k in range(count):
            off = (k - (count - 1) / 2) * 3.8
            self.rock('BlockFlat', metres, off, high + self.chance.uniform(-.03, .03), turn=0, foot=metres + 1.8)


def slot(trail):
    """What floods have wedged between the walls."""
    trail.gate(24, 3.2, 1.3)
    trail.step(42, .38, slant=1)
    trail.gate(56)
    trail.garden(64, 6, .36)
    trail.gate(82)
    trail.step(92, .38)
    trail.step(94.7, .63, foot=92)
    trail.step(97.4, .38)
    trail.lean(112, 8, .5, -1)
    trail.gate(128)
    trail.garden(135, 5, .36)
    trail.step(158, .33, slant=-1.4)
    trail.gate(170)
    trail.lean(180, 8, .55, -1)
    trail.garden(200, 6, .36)
    trail.step(230, .55, sheer=False)


def shelf(trail):
    """Beds of rock that the cliff is made of, and what has fallen on to them."""
    trail.gate(14, 3.6, reach=4)
    trail.step(33, .38, half=3, sheer=False)
    trail.gate(43, 2.8)
    trail.step(52, .38, sheer=False)
    trail.step(54.4, .38, sheer=False)
    trail.garden(68, 4, .26, 3.2)
    trail.gate(88, 2.8)
    trail.step(100, .4, slant=-1, sheer=False)
    trail.garden(112, 4, .28, 3.2)
    trail.step(132, .38, sheer=False)
    trail.step(134.4, .38, sheer=False)
    trail.step(136.8, .38, sheer=False)
    trail.lean(152, 8, .5, -1)
    trail.step(172, .34, slant=1.2)
    trail.garden(184, 5, .34, 3)


def stairs(trail):
    """Flights of steps up to the chimneys, with single ones between them."""
    for k, metres in enumerate(range(14, 170, 26)):
        for step in range(3):
            trail.step(metres + step * 1.4, .36 + .006 * k, scale=.8, sheer=False)
        for step in (9, 14, 19):
            trail.step(metres + step, .42 + .006 * k, scale=.8, sheer=False)


def posts(land):
    """Posts for winches beside each flight of the stairs. They always stand there: the game marks only what is part of the land."""
    trail, stand = Trail(land, 'Badlands', 'CrawlChimneys'), []
    for metres in range(23, 180, 13):
        spots = [beside(trail.way, metres, off)[0] for off in (-3.9, 3.9)]
        spot = min(spots, key=lambda spot: abs(trail.ground(*spot) - trail.ground(*beside(trail.way, metres, 0)[0])))
        stand.append((spot[0], trail.ground(*spot), spot[1], metres * 50 % 360, 1))
    stand, known = np.array(stand), land.scatter.get('Props/WinchPost', np.zeros((0, 5)))
    # Others stand beside mud holes.
    away = np.hypot(*(known[:, None, [0, 2]] - trail.way[::8][None]).transpose(2, 0, 1)).min(1) > 12
    land.scatter['Props/WinchPost'] = np.vstack([known[away], stand])
    forge.scatter(land.folder, land.scatter)


def slot_end(trail):
    """The canyon beyond the place to which the post goes."""
    trail.gate(172)
    trail.step(186, .36)
    trail.step(188.7, .62, foot=186)
    trail.step(191.4, .36)
    trail.garden(208, 6, .36)
    trail.lean(230, 8, .5, -1)
    trail.step(250, .36, slant=1.2)


def table(trail):
    """What has broken off the great table."""
    trail.step(52, .38, sheer=False)
    trail.gate(64)
    trail.garden(74, 4, .26, 3)
    trail.step(95, .34, sheer=False)
    trail.step(97.4, .34, sheer=False)
    trail.step(99.8, .34, sheer=False)
    trail.lean(116, 8, .5, 1)
    trail.gate(134)
    trail.step(146, .42, slant=1.2, sheer=False)
    trail.garden(160, 6, .3)
    trail.gate(184)
    trail.step(195, .35, sheer=False)
    trail.step(197.6, .35, sheer=False)
    trail.lean(212, 8, .5, -1)
    trail.garden(232, 5, .26, 3)
    trail.step(256, .42, slant=-1.2, sheer=False)
    trail.gate(268)
    trail.step(280, .42, sheer=False)


def domes(trail):
    """Beds of rock up to the domes, and boulders between them."""
    trail.step(16, .4, sheer=False)
    trail.lean(30, 8, .5, 1)
    trail.gate(50)
    trail.step(62, .4, slant=1.2, sheer=False)
    trail.garden(76, 6, .32)
    trail.step(100, .38, sheer=False)
    trail.step(102.5, .38, sheer=False)
    trail.gate(118)
    trail.garden(128, 5, .3, 3)
    trail.step(156, .4)
    trail.step(158.7, .7, foot=156)
    trail.step(161.4, .4)
    trail.lean(176, 8, .55, -1)
    trail.garden(196, 8, .38)
    trail.step(228, .38, slant=-1.3)


def chute(trail):
    """Ledges over which water falls after rain."""
    trail.step(20, .38, half=3, sheer=False)
    trail.gate(38, reach=4)
    trail.garden(48, 4, .28)
    trail.step(74, .4, half=3, sheer=False)
    trail.step(98, .38, sheer=False)
    trail.step(99.8, .38, sheer=False)
    trail.gate(112)
    trail.garden(122, 5, .28)
    trail.step(146, .4, slant=1.2, sheer=False)
    trail.lean(158, 8, .45, -1)
    trail.step(176, .36, sheer=False)
    trail.step(177.8, .36, sheer=False)
    trail.step(179.6, .36, sheer=False)
    trail.gate(194)
    trail.garden(204, 4, .26, 3)


def fallen(trail):
    """What has come down on to the post road: gates of boulders, and slabs over which a truck leaps. The bends above the drop stay free."""
    for metres in (640, 800):
        trail.gate(metres, 6.4, reach=8)
    for metres in (85, 720, 870):
        trail.step(metres, .3, sheer=False)
        trail.step(metres + 9, .34, sheer=False)


def washed_down(trail):
    """Slabs and boulders on the clay."""
    for metres in (95, 260, 430, 610):
        trail.step(metres, .32, sheer=False)
    for metres in (180, 345, 520, 690):
        trail.gate(metres, 4.4, reach=7)


def chockstones(trail):
    """What has fallen into the slot and got stuck between its walls."""
    trail.garden(41, 4, .3)
    trail.step(58, .32, half=1.9)
    trail.lean(68, 8, .55, 1)
    trail.step(84, .3, half=1.9)
    trail.step(102, .3, half=1.9)
    trail.step(104.7, .52, half=1.9, foot=102)
    trail.step(107.4, .3, half=1.9)
    trail.lean(113, 7, .5, 1)
    trail.step(123, .32, half=1.9)
    trail.step(130, .36, half=1.9)
    trail.lean(138, 8, .55, -1)


def balconies(trail):
    """Beds of rock, and blocks on which trucks lean out over the drop."""
    trail.step(10, .38, sheer=False)
    trail.garden(17, 4, .34)
    trail.step(34, .36, slant=1)
    trail.step(46, .36)
    trail.lean(52, 5, .45, -1)
    trail.gate(65, 3.8, reach=5)
    trail.step(72, .38, slant=1)
    trail.garden(79, 6, .36)
    trail.step(99, .4, sheer=False)
    trail.step(101.6, .4, sheer=False)
    trail.step(104.2, .4, sheer=False)
    trail.lean(111, 7, .55, -1)
    trail.gate(122, 3.6, reach=5)
    trail.step(130, .42, slant=-1)
    trail.garden(137, 4, .4)


def canyon_stair(trail):
    """A stair of ledges down to the canyon's floor, and between its flights gates of boulders, now on one side and now on the other."""
    for k, metres in enumerate((12, 31, 61, 84, 112, 144)):
        trail.gate(metres, 3.1, middle=-1 if k % 2 else 1)
    for metres in (18, 22, 52, 67, 71, 75, 118, 122, 126, 150):
        trail.drop(metres, .95)
    trail.garden(37, 4, .45)
    trail.lean(89, 7, .55, -1)
    trail.garden(99, 4, .45)
    trail.garden(133, 3, .45)


def knobs(trail):
    """Boulders with hardly a gap between them, and slabs that tip trucks to one side and then to the other."""
    trail.edge(4, 14)
    trail.edge(34, 10)
    trail.edge(68, 50)
    trail.garden(15, 4, .26)
    trail.lean(32, 6, .45, -1)
    trail.garden(44, 5, .3)
    trail.gate(63, 3.4, middle=.5)
    trail.lean(69, 6, .5, 1)
    trail.garden(79, 4, .32)
    trail.lean(93, 6, .5, 1)
    trail.garden(103, 5, .34)
    trail.garden(128, 5, .34)


def hollows(trail):
    """Beds of rock that lie bare in the hollows between the domes."""
    for k, metres in enumerate((18.5, 31.5, 83.5, 96.5)):
        trail.step(metres, .3, slant=1 if k % 2 else -1, sheer=False)


def long_road(trail):
    """Pairs of slabs that have slid on to the canyon road, over which a truck leaps. Nothing there is high enough to hold it."""
    for metres in (80, 380):
        trail.step(metres, .18, sheer=False)
        trail.step(metres + 9, .22, sheer=False)


# For each level its groups: mission and what lies there.
TRAILS = {
    'Badlands': {
        'fallen': ('PostRoad', fallen),
        'washeddown': ('Window', washed_down),
        'slotrocks': ('StoryReturnToSender', slot),
        'shelfrocks': ('CrawlShelf', shelf),
        'stairs': ('CrawlChimneys', stairs),
        'slotend': ('CrawlSlots', slot_end),
        'tablerocks': ('CrawlTable', table),
        'domes': ('CrawlDomes', domes),
        'chute': ('CrawlChute', chute),
    },
    'Desert': {
        'chockstones': ('CrawlSlickRock', chockstones),
        'balconies': ('CrawlBalconies', balconies),
        'hollows': ('CrawlDomes', hollows),
        'knobs': ('CrawlKnobs', knobs),
        'canyonstair': ('CrawlCanyonEnd', canyon_stair),
        'longroadrocks': ('StoryLastDrive', long_road),
    },
}


def main(levels):
    for level in levels or TRAILS:
        land = Level(level)
        path = f'{CONTENT}/Levels/{level}/level.txt'
        text = open(path).read()
        for group, (mission, lay) in TRAILS[level].items():
            trail = Trail(land, level, mission)
            lay(trail)
            text = re.sub(rf'\[place {group}\]\n.*?(\n\n|\Z)', '', text, flags=re.S)
            text = text.rstrip('\n') + f'\n\n[place {group}]\n' + '\n'.join(trail.lines) + '\n'
            print(f'{level} {mission}: {len(trail.lines)} rocks')
        with open(path, 'w') as f:
            f.write(text)
        if level == 'Badlands':
            posts(land)


if __name__ == '__main__':
    main(sys.argv[1:])
