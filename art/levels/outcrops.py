"""Ground that was shaped by hand in finished levels: rock that breaks off in ledges, heaps that people have levelled, and brooks."""
import numpy as np
from scipy import ndimage
import level as forge

# Kinds of mounds: the layer they are made of, and how many metres they drop over how many metres outwards, bed by bed.
KINDS = {
    'ledges': ('redrock', ((.15, .5), (2.7, .5), (.2, 1.3), (3.1, .5), (.2, 1.1), (2.3, .5), (.3, 1.3), (1.2, 2.0), (30, 12))),
    'heap': ('gravel', ((30, 42),)),
    'cut': ('gravel', ((30, 1),)),               # not raised, but dug out
    'stream': ('gravel', ((2.6, 4), (30, 24))),  # dug out too, with banks that rise to its sides
    'ford': ('gravel', ((2.2, 5.5), (30, 24))),
    'culvert': ('gravel', ((2.2, .9), (30, 6))),
    'yard': ('dirt', ((30, 90),)),
    'wall': ('gravel', ((30, 4),)),              # logs hold it
}


def lumps(x, z, seed, long):
    """Waves of about `long` metres, mean 0 and deviation 1, which are the same for any part of the land."""
    r = np.random.default_rng(seed)
    turn, wide, start = r.uniform(0, 2 * np.pi, 7), long * r.uniform(.6, 1.6, 7), r.uniform(0, 2 * np.pi, 7)
    return sum(np.sin((x * np.cos(a) + z * np.sin(a)) * 2 * np.pi / w + s) for a, w, s in zip(turn, wide, start)) / 3.5 ** .5


def risen(x, z, mound):
    """How high a mound stands at each place."""
    kind, at, heading, (wide, deep), top, tilt, rough = mound
    a = np.radians(heading)
    right, ahead = (x - at[0]) * np.cos(a) - (z - at[1]) * np.sin(a), (x - at[0]) * np.sin(a) + (z - at[1]) * np.cos(a)
    round_ = min(wide, deep) * .45
    u, v = np.abs(right) - wide + round_, np.abs(ahead) - deep + round_
    out = np.hypot(np.maximum(u, 0), np.maximum(v, 0)) + np.minimum(np.maximum(u, v), 0) - round_
    out += rough * (lumps(x, z, 3, 9) + .35 * lumps(x, z, 4, 2.6))
    drops, runs = np.cumsum([(0, 0), *KINDS[kind][1]], 0).T
    return np.where(out < runs[-1], top + tilt * ahead + .12 * rough * lumps(x, z, 5, 5) - np.interp(out, runs, drops), -np.inf)


DUG = ('stream', 'ford', 'culvert')


def shape(level, mounds):
    """Raises or digs out the ground of a level to what `mounds` say: kind, middle, heading, half width and depth, height, how it rises ahead, and how rough its outline is. What grew there rises with it, but not on walls. Done again, it changes nothing."""
    zs, xs = np.mgrid[0:level.h.shape[0], 0:level.h.shape[1]] / level.cells
    layers, weights = level.surfaces()
    side, before = weights.shape[1], level.h.copy()
    middles = ((np.arange(side) + .5) * level.size / side * level.cells).round().astype(int)
    weights = weights.copy()
    for mound in mounds:
        high = risen(xs, zs, mound)
        raised = np.clip((high - level.h) / .3, 0, 1)
        if mound[0] == 'cut':
            raised = (high >= mound[4]) * 1.0
            high = np.where(raised > 0, np.minimum(level.h, mound[4]), level.h)
        if mound[0] in DUG:
            high = np.where(np.isfinite(high), np.minimum(level.h, 2 * mound[4] - high), level.h)
            raised = np.clip((level.h - high) / .3, 0, 1)
        level.h = high if mound[0] in ('cut', *DUG) else np.maximum(level.h, high)
        cover = raised[np.ix_(middles, middles)]
        weights *= 1 - cover
        weights[layers.index(KINDS[mound[0]][0])] += cover
    change = level.h - before
    if np.abs(change).max() < .02:
        return
    gz, gx = np.gradient(ndimage.gaussian_filter(level.h, 1), 1 / level.cells)
    slope = np.hypot(gx, gz)
    for path, pieces in level.scatter.items():
        if len(pieces):
            spot = tuple((pieces[:, [2, 0]] * level.cells).round().astype(int).T)
            pieces = pieces.copy()
            pieces[:, 1] += change[spot]
            level.scatter[path] = pieces[(np.abs(change[spot]) < .05) | (slope[spot] < .45) & (change[spot] > -.5)]
    forge.scatter(level.folder, level.scatter)
    forge.surfaces(level.folder, list(weights))
    level.h = forge.heights(level.folder, level.h)
