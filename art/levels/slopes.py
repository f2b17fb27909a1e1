"""Clothes the open country of finished levels: turf creeps over bare earth, and shrubs stand there in thickets. Boulders on
snow are left in groups only.

    python3 art/levels/slopes.py [Arena ...]
"""
import os
import sys
import numpy as np
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from land import smooth  # noqa: E402
import level as forge  # noqa: E402
from decor import courses  # noqa: E402
from groups import is_open  # noqa: E402
from strewn import Place  # noqa: E402

# For each level: (bare ground, what creeps over it on level ground and on slopes), and its shrubs with their shares and sizes.
SLOPES = {
    'Arena': ((('dirt', 'meadow', 'grass'), ('stubble', 'stubble', 'grass')), (('Gorse', .30, .5, 1.1), ('Thicket', .25, .4, .9), ('Bush', .30, .5, 1.1), ('Hawthorn', .15, .6, 1.1)), 5200),
    'Swamp': ((('peat', 'needles', 'grass'), ('needles', 'needles', 'sphagnum')), (('FernRust', .7, .7, 1.3), ('Heather', .3, .7, 1.2)), 6000),
}


def creep(place, covers):
    """Leaves bare earth only near ways and in single patches."""
    layers, weights = place.level.surfaces()
    weights, side = weights.copy(), weights.shape[1]
    middles = (np.arange(side) + .5) * place.level.size / side
    spots = np.stack(np.meshgrid(middles, middles), -1).reshape(-1, 2)
    away = place.ways.query(spots, distance_upper_bound=12)[0]
    away = np.minimum(away, cKDTree(courses(place.level)).query(spots, distance_upper_bound=12)[0])
    left = 1 - smooth(4.5, 7, away) * smooth(1.3, .7, place.clumps(spots, 9) + .5 * place.clumps(spots, 2.5))
    steep = smooth(.10, .22, place.at(spots, place.slope))
    left, steep = left.reshape(side, side), steep.reshape(side, side)
    for bare, level_cover, slope_cover in covers:
        grown = np.maximum(weights[layers.index(bare)] - left, 0)
        weights[layers.index(bare)] -= grown
        weights[layers.index(level_cover)] += grown * (1 - steep)
        weights[layers.index(slope_cover)] += grown * steep
        print(f'{grown.sum() * (place.level.size / side) ** 2:.0f} m2 of {bare} are overgrown')
    forge.surfaces(place.level.folder, list(weights))


def thickets(place, kinds, count):
    """Shrubs gather on slopes, and keep clear of all ways and of what stands there."""
    rng, size = np.random.default_rng(count), place.level.size
    spots = rng.uniform(14, size - 14, (count * 30, 2))
    slope = place.at(spots, place.slope)
    chance = smooth(.10, .28, slope) * smooth(1.3, .9, slope) * smooth(.3, 1.2, place.clumps(spots, 12) + .4 * place.clumps(spots, 4))
    spots = spots[rng.random(len(spots)) < chance][:count]
    raced = cKDTree(courses(place.level)).query(spots)[0]
    spots = spots[is_open(place, spots) & place.free(spots, 9, 16) & (raced > 10) & (cKDTree(place.level.stands[:, :2]).query(spots)[0] > 2.5)]
    kind = rng.choice(len(kinds), len(spots), p=[share for _, share, _, _ in kinds])
    for i, (name, _, least, most) in enumerate(kinds):
        new = spots[kind == i]
        pieces = np.column_stack([new[:, 0], place.at(new) - .06, new[:, 1], rng.uniform(0, 360, len(new)), rng.uniform(least, most, len(new))])
        old = place.level.scatter.get(f'Nature/{name}', np.zeros((0, 5)))
        place.level.scatter[f'Nature/{name}'] = np.vstack([old, pieces]).astype(np.float32)
        print(f'{name}: {len(new)} more')


def snowed_in(place):
    """Boulders lie in groups on the snow, with open slopes between them; below cliffs, and in scenes, all stay."""
    for path in ('SnowCrag', 'SnowBoulder', 'SnowStone'):
        pieces = place.level.scatter['Nature/' + path]
        spots = pieces[:, [0, 2]].astype(float)
        stays = (place.clumps(spots, 22) > .45) | (place.at(spots, place.slope) > .68) | (place.sights.query(spots)[0] < 14)
        place.level.scatter['Nature/' + path] = pieces[stays]
        print(f'{path}: {(~stays).sum()} of {len(stays)} are under the snow')


if __name__ == '__main__':
    for name in sys.argv[1:] or (*SLOPES, 'Tundra'):
        place = Place(name)
        if name == 'Tundra':
            snowed_in(place)
            forge.scatter(place.level.folder, place.level.scatter)
            continue
        covers, kinds, count = SLOPES[name]
        creep(place, covers)
        thickets(place, kinds, count)
        forge.scatter(place.level.folder, place.level.scatter)
