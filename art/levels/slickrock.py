"""Shapes the Desert's bare rock along two crawls: a slot between walls, and a row of domes. Once: a second time the domes would grow.

    /usr/bin/python3 art/levels/slickrock.py
"""
import numpy as np
from land import even
from missions import BESIDE_RUNS, LOW, Level, forge
from scipy import ndimage
from scipy.spatial import cKDTree
from stories import beside, way_of

# From and to which metre of its way the slot has walls, half its width, and how high they are at least.
SLOT = 28, 152
HALF, WALL = 2.1, 3.6
# Metres from dome to dome, and how high they are over the rock around them.
DOMES, HIGH = 13, 2.4


def smooth(a, b, x):
    t = np.clip((x - a) / (b - a), 0, 1)
    return t * t * (3 - 2 * t)


def ground(h, cells, spots):
    return ndimage.map_coordinates(h, np.asarray(spots).T[::-1] * cells, order=1)


def off_roads(level, x, z, near=4.5, far=7):
    """0 on the roads, and 1 where nothing that is done to the land harms them."""
    roads = np.vstack([even(np.array(road, float)) for road in level.roads.values() if len(road) > 1])
    return smooth(near, far, np.minimum(cKDTree(roads).query(np.stack([x, z], -1), distance_upper_bound=far)[0], far))


def dig_slot(level, x, z):
    """A level floor along the way, between walls that are nearly upright."""
    way = way_of('Desert', 'CrawlSlickRock')[0]
    d, along = cKDTree(way).query(np.stack([x, z], -1), distance_upper_bound=14)
    near, d = np.isfinite(d), np.minimum(d, 14)
    metres = np.where(near, along, 0) / 2
    floor = ndimage.gaussian_filter1d(ground(level.h, level.cells, way), 8)
    # Floods have washed it out, wider here and narrower there.
    half = HALF + .35 * np.sin(metres / 3.1) + .2 * np.sin(x * 1.3 + z)
    inside = smooth(SLOT[0] - 5, SLOT[0] + 3, metres) * smooth(SLOT[1] + 5, SLOT[1] - 3, metres) * near
    bed = floor[np.where(near, along, 0)]
    out = np.maximum(d - half, 0)
    # It opens like a funnel towards the road, from where people come in at a slant.
    steep = .45 + 2.75 * smooth(SLOT[0] + 4, SLOT[0] + 18, metres)
    # Its walls sink towards roads, and none grows on to them.
    apart = off_roads(level, x, z, 5, 13)
    wall = np.where(apart > .03, bed + np.minimum(3.2 * out, WALL + .35 * (out - 1.1)) * smooth(12, 5, d) * apart, -99)
    shaped = np.where(out == 0, bed, np.minimum(np.maximum(level.h, np.where(d < 9, wall, level.h)), bed + steep * out))
    level.h = np.where(near, level.h + (shaped - level.h) * inside, level.h)


def raise_domes(level, x, z):
    way = way_of('Desert', 'CrawlDomes')[0]
    domes = np.zeros_like(level.h)
    for k, metres in enumerate(range(DOMES, len(way) // 2, DOMES)):
        # One wheel is always higher than the other.
        top, heading = beside(way, metres, .8 if k % 2 else -.8)
        # Beside a road its foot would be a wall.
        high = (HIGH + .25 * np.sin(2.4 * k)) * off_roads(level, *top, 8, 14)
        turn = np.radians(heading)
        ahead = (x - top[0]) * np.sin(turn) + (z - top[1]) * np.cos(turn)
        aside = (x - top[0]) * np.cos(turn) - (z - top[1]) * np.sin(turn)
        far = np.minimum(np.hypot(ahead, aside / 1.4) / DOMES * 2, 1)
        domes = np.maximum(domes, high * (1 + np.cos(np.pi * far)) / 2)
    level.h = level.h + domes * off_roads(level, x, z)


def main():
    level = Level('Desert')
    before = level.h
    side = np.arange(len(level.h)) / level.cells
    x, z = np.meshgrid(side, side)
    dig_slot(level, x, z)
    raise_domes(level, x, z)
    level.h = forge.heights(level.folder, level.h)
    # What stands there keeps its place on the ground; nothing stands in the way.
    ways = cKDTree(np.vstack([way_of('Desert', mission)[0] for mission in ('CrawlSlickRock', 'CrawlDomes')]))
    for name, pieces in level.scatter.items():
        if len(pieces):
            pieces, spots = pieces.copy(), pieces[:, [0, 2]]
            pieces[:, 1] += ground(level.h - before, level.cells, spots)
            level.scatter[name] = pieces[ways.query(spots)[0] > (1.5 if any(low in name for low in LOW) else BESIDE_RUNS)]
    forge.scatter(level.folder, level.scatter)


if __name__ == '__main__':
    main()
