"""What wind and rain have made of finished levels where no way leads: waves of sand and snow with a sharp crest, gullies in slopes,
and peaks on which no tree grows.

    /usr/bin/python3 art/levels/weather.py [Desert ...]

It comes last, and once: each time it wears the land down more. `--look FILE` only draws what the land would look like, lit from the
upper left.
"""
import os
import re
import sys
import numpy as np
from scipy import ndimage

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from decor import courses  # noqa: E402
from dunes import settle  # noqa: E402
from land import smooth  # noqa: E402
from strewn import Place  # noqa: E402
from talus import to_wall  # noqa: E402
import level as forge  # noqa: E402

# What waves are made of and how long and high they are; how deep gullies are, and the slopes from which on and up to which
# they are: canyons keep smooth walls.
LEVELS = {
    'Desert': ((('sand',), 13, .75), (1.2, .30)),
    'Tundra': ((('snow', 'drift'), 17, .70), (1.4, .35)),
    'Badlands': ((('redsand',), 11, .40), (1.6, .24, 1.0)),
    'Hills': (None, (1.5, .22)),
    'Forest': (None, (1.6, .35)),
    'Creek': (None, (1.4, .35)),
}
# What gathers at the feet of walls: how many pieces, within how many metres, and their least and greatest size.
FEET = {
    'Badlands': {'RubbleRed': (1600, 2, .7, 1.5), 'BlockSmall': (1500, 1.5, .5, 1.7), 'PebbleRed': (1800, 3, .5, 1.5), 'Sagebrush': (2200, 3, .7, 1.5), 'DesertBush': (700, 2.5, .5, 1.1)},
    'Desert': {'RubbleRed': (1000, 2, .7, 1.5), 'StoneRed': (500, 2, .5, 1.3), 'PebbleRed': (1200, 3, .5, 1.5), 'Sagebrush': (1600, 3, .7, 1.5), 'DesertBush': (600, 2.5, .5, 1.1)},
}
TREES = ('Aspen', 'Birch', 'Broadleaf', 'Cottonwood', 'DeadTree', 'Hawthorn', 'Juniper', 'Larch', 'Pine', 'Pinyon', 'Rowan', 'Spruce')
WIND = np.radians(28)


def noise(rng, shape, cells):
    """Soft chance with forms of about this many cells: mean 0, deviation 1."""
    coarse = max(int(cells / 4), 1)
    small = ndimage.gaussian_filter(rng.standard_normal([n // coarse + 4 for n in shape]), cells / coarse / 2)
    at = np.meshgrid(*(np.arange(n) / coarse + 1 for n in shape), indexing='ij')
    return ndimage.map_coordinates(small / small.std(), at, order=1)


def free(place):
    """1 where the land may change, 0 on ways, around what people have built, below water and at the border."""
    level, side = place.level, len(place.level.h)

    def off(spots, near, far):
        taken = np.ones((side, side), bool)
        i, j = np.round(np.asarray(spots)[:, ::-1] * level.cells).astype(int).clip(0, side - 1).T
        taken[i, j] = False
        return smooth(near, far, ndimage.distance_transform_edt(taken) / level.cells)

    built = [level.stands[level.stands[:, 2] == 5, :2]]
    built += [pieces[:, [0, 2]] for kind, pieces in level.scatter.items() if not kind.startswith('Nature/') and len(pieces)]
    built += [level.walls] if len(level.walls) else []
    # Missions may lead straight from one of their places to the next.
    led = courses(level)
    step = np.diff(led, axis=0)
    near = np.hypot(*step.T) < 90
    led = np.vstack([led, *(led[:-1][near] + part * step[near] for part in np.arange(.04, 1, .04))])
    room = off(np.vstack([place.ways.data, led]), 4.5, 10) * off(place.sights.data, 3, 8) * off(np.vstack(built), 5, 10)
    z, x = np.mgrid[0:side, 0:side] / level.cells
    text = open(f'{level.folder}/level.txt').read()
    for line in re.search(r'\[water\]\n(.*?)\n\n', text + '\n\n', re.S)[1].splitlines() if '[water]' in text else ():
        px, y, pz, wide, _, long = (float(word) for word in line.split()[:6])
        room *= np.where(np.hypot(x - px, z - pz) < np.hypot(wide, long) / 2 + 3, smooth(y + .4, y + 1.6, level.h), 1)
    return room * smooth(14, 26, np.minimum(np.minimum(x, z), level.size - np.maximum(x, z)))


def waves(place, kinds, long, high):
    """Wind heaps up sand and snow in waves: they rise slowly and fall steeply behind a sharp crest, which winds and ends somewhere."""
    level, rng = place.level, place.rng
    side = len(level.h)
    layers, weights = level.surfaces()
    loose = sum(weights[layers.index(kind)] for kind in kinds)
    loose = ndimage.zoom(ndimage.gaussian_filter(loose, 1.5), side / len(loose), order=1)[:side, :side]
    z, x = np.mgrid[0:side, 0:side] / level.cells
    total = np.zeros_like(level.h)
    for part, turn, share in ((1, 0, 1), (.43, .35, .34)):
        a, size = WIND + turn, long * part
        way = (x * np.cos(a) + z * np.sin(a)) / size
        way += .55 * noise(rng, (side, side), 3.2 * size * level.cells) + .16 * noise(rng, (side, side), 1.1 * size * level.cells)
        t = way % 1
        wave = np.where(t < .74, (t / .74) ** 1.5, ((1 - t) / .26).clip(0, 1) ** 1.2)
        total += share * high * (wave - .4) * smooth(-1.0, .7, noise(rng, (side, side), 3.5 * size * level.cells))
    steep = np.hypot(*np.gradient(ndimage.gaussian_filter(level.h, 3 * level.cells), 1 / level.cells))
    return ndimage.gaussian_filter(total, .5) * smooth(.55, .9, loose) * smooth(.62, .40, steep)


def gullies(place, deep, least, most=99):
    """Water runs down and digs where much of it meets: the more, the deeper."""
    level, rng = place.level, place.rng
    h, side = level.h, len(level.h)
    broad = ndimage.gaussian_filter(h, 3 * level.cells)
    slope = np.hypot(*np.gradient(broad, 1 / level.cells))
    steep = smooth(least, least + .22, slope) * smooth(most + .35, most, ndimage.maximum_filter(place.slope, int(4 * level.cells)))
    # Water finds the first furrows by chance.
    bed = broad + .8 * noise(rng, h.shape, 9 * level.cells) + .25 * noise(rng, h.shape, 3.5 * level.cells)
    starts = np.flatnonzero(steep > .02)
    dug = np.zeros_like(h)
    for _ in range(3):
        gz, gx = np.gradient(bed - dug, 1 / level.cells)
        p = rng.choice(starts, min(len(starts) // 3, 220_000))
        i, j = p // side + rng.random(len(p)), p % side + rng.random(len(p))
        di, dj = np.zeros_like(i), np.zeros_like(j)
        met = np.zeros(side * side)
        for _ in range(90):
            at = i.astype(int) * side + j.astype(int)
            met += np.bincount(at, minlength=side * side)
            di, dj = .5 * di - gz.ravel()[at], .5 * dj - gx.ravel()[at]
            pace = np.maximum(np.hypot(di, dj), 1e-6)
            i, j = (i + di / pace).clip(0, side - 1), (j + dj / pace).clip(0, side - 1)
        met = ndimage.gaussian_filter(met.reshape(side, side), .9)
        usual = ndimage.gaussian_filter(met, 7 * level.cells) + .5
        dug = .4 * dug + .6 * deep * np.log2(1 + met / usual).clip(0, 3) / 1.6
    # What is gone from the gullies doesn't lower the whole slope.
    return -(ndimage.gaussian_filter(dug, .7) - .6 * ndimage.gaussian_filter(dug, 7 * level.cells)) * steep


def bare_peaks(place):
    """No tree grows on a pointed summit or in a wall, and none stands alone on a ridge."""
    level = place.level
    small = ndimage.gaussian_filter(level.h, 10 * level.cells)
    large = ndimage.gaussian_filter(level.h, 25 * level.cells)
    steep = ndimage.maximum_filter(place.slope, int(16 * level.cells))
    for kind, pieces in level.scatter.items():
        if kind.startswith('Nature/') and kind[7:].startswith(TREES) and len(pieces):
            spots = pieces[:, [0, 2]].astype(float)
            pointed = place.at(spots) - place.at(spots, small) > 1.3
            ridge = place.at(spots) - place.at(spots, large) > 4.5
            gone = (place.at(spots, steep) > .7) & (pointed | ridge) | (place.at(spots, place.slope) > .85)
            # Beside roads a wood stays dense.
            gone &= (place.sights.query(spots)[0] > 14) & (place.ways.query(spots)[0] > 45)
            level.scatter[kind] = pieces[~gone]
            if gone.any():
                print(f'{kind[7:]}: {gone.sum()} of {len(pieces)} gone')


def feet(place, kinds):
    """Fallen stone lies along the feet of rock walls, where bushes find water: one sees no seam between wall and ground."""
    level, rng = place.level, place.rng
    away = to_wall(level.h, level.cells)
    above = ndimage.maximum_filter(level.h, int(7 * level.cells)) - level.h
    foot = np.argwhere((away > .3) & (away < 6) & (above > 2.5) & (place.slope < 1))[:, ::-1] / level.cells
    for kind, (count, reach, least, most) in kinds.items():
        spots = foot[rng.integers(len(foot), size=count * 8)] + rng.uniform(-.4, .4, (count * 8, 2))
        chance = np.exp(-place.at(spots, away) / reach) * smooth(-1.2, .8, place.clumps(spots, 6)) * smooth(70, 20, place.ways.query(spots)[0])
        spots = spots[(rng.random(len(spots)) < 2 * chance) & place.free(spots, 4.8, 6)][:count]
        scale = least + (most - least) * rng.random(len(spots)) ** 2
        sunk = scale * (.06 + .3 * place.at(spots, place.slope))
        pieces = np.column_stack([spots[:, 0], place.at(spots) - sunk, spots[:, 1], rng.uniform(0, 360, len(spots)), scale])
        level.scatter[f'Nature/{kind}'] = np.vstack([level.scatter[f'Nature/{kind}'], pieces]).astype(np.float32)
        print(f'{kind}: {len(pieces)} more below walls')
    forge.scatter(level.folder, level.scatter)


def seen_from_above(h, cells):
    gz, gx = np.gradient(h, 1 / cells)
    light = (.45 * gx + .45 * gz + .6) / np.sqrt(1 + gx * gx + gz * gz)
    return (light.clip(0, 1.1) / 1.1 * 255).astype(np.uint8)


def main(name, look=None):
    place = Place(name)
    level = place.level
    blown, worn = LEVELS[name]
    change = gullies(place, *worn)
    if blown:
        change += waves(place, *blown)
    change *= free(place)
    if look:
        from PIL import Image
        Image.fromarray(seen_from_above(level.h + change, level.cells)).save(look)
        return
    bare_peaks(place)
    settle(place, level.h + change)
    if name in FEET:
        feet(place, FEET[name])


if __name__ == '__main__':
    words = sys.argv[1:]
    look = words.pop(words.index('--look') + 1) if '--look' in words else None
    for name in [word for word in words if word != '--look'] or LEVELS:
        main(name, look)
