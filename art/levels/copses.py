"""Gathers what grows and lies in the cold and the dry levels, so that one sees something in the middle distance and little stands alone: firs in copses with young ones at their rims, rocks with rubble and bushes at their feet, cabins in the snow.

    python3 art/levels/copses.py [Tundra ...]

It comes last, and once: each time it adds more.
"""
import os
import sys
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from groups import is_open  # noqa: E402
from strewn import Place  # noqa: E402
import level as forge  # noqa: E402

# What a group consists of, from its middle outwards: kind, least and most pieces, metres from the middle, metres between two of
# a kind, scale, and how deep it is sunk at scale 1.
COPSE = (
    ('SpruceSnowTall', (2, 7), 3.5, 2.6, (.75, 1.15), .2), ('SpruceSnow', (4, 12), 6, 2.2, (.6, 1.15), .2),
    ('SpruceSnowYoung', (4, 12), 9, 1.7, (.45, 1.1), .2), ('WillowLow', (2, 8), 9, 1.2, (.6, 1.1), .08),
)
DESERT_ROCKS = (
    ('OutcropRed', (1, 1), .1, 9, (.6, 1.2), 1.0), ('BoulderRed', (1, 4), 5, 2.4, (.5, 1.5), .45), ('StoneRed', (3, 9), 6, 1.2, (.5, 1.2), .2),
    ('RubbleRed', (2, 5), 5.5, 1.8, (.7, 1.4), 0), ('DesertBush', (3, 8), 6.5, 1.6, (.6, 1.4), .04), ('Sagebrush', (5, 14), 8, 1.0, (.7, 1.4), .02), ('DryGrass', (6, 18), 8, .7, (.6, 1.2), .02),
)
DESERT_WASH = (('DesertBush', (5, 12), 4.5, 1.6, (.6, 1.5), .04), ('Sagebrush', (9, 22), 6.5, .9, (.7, 1.4), .02), ('DryGrass', (9, 24), 7, .7, (.6, 1.2), .02), ('StoneRed', (0, 4), 6, 1.2, (.5, 1.0), .2))
BADLANDS_ROCKS = (
    ('BlockLarge', (1, 2), 2.5, 4.5, (.5, 1.2), .5), ('Block', (2, 6), 5, 2.2, (.5, 1.4), .25), ('BlockSmall', (6, 16), 6.5, 1, (.4, 1.2), .1),
    ('RubbleRed', (3, 7), 6, 1.6, (.6, 1.4), 0), ('DesertBush', (2, 6), 6.5, 1.6, (.6, 1.2), .04), ('Sagebrush', (5, 14), 8, 1.0, (.7, 1.4), .02), ('DryGrass', (5, 14), 8, .7, (.6, 1.2), .02),
)
BADLANDS_WASH = (('DesertBush', (5, 12), 4.5, 1.6, (.6, 1.2), .04), ('Sagebrush', (10, 24), 6.5, .9, (.7, 1.5), .02), ('DryGrass', (9, 24), 7, .7, (.6, 1.25), .02), ('Yucca', (0, 3), 6, 1.6, (.6, 1.2), .02))

# For each level: groups, how many there may be, metres between two of them and from a way, and the ground on which they stand.
GROUPS = {
    'Tundra': ((COPSE, 90, 30, (14, 95), ('snow', 'heath', 'drift')),),
    'Desert': ((DESERT_ROCKS, 46, 42, (16, 85), ('dirt', 'gravel', 'sand')), (DESERT_WASH, 110, 20, (9, 60), ('dirt', 'gravel'))),
    'Badlands': ((BADLANDS_ROCKS, 60, 36, (14, 80), ('redearth', 'redsand', 'scree')), (BADLANDS_WASH, 110, 20, (9, 60), ('redearth', 'redsand'))),
}
# What goes where it stands alone: kinds, metres around, and how many others of them have to be there.
ALONE = {'Tundra': ((('Willow',), 8, 3), (('SnowCrag', 'SnowBoulder', 'SnowStone'), 8, 3)), 'Badlands': ((('PebbleRed',), 3, 2),), 'Desert': ((('PebbleRed',), 3, 2),)}


def without_lone(place, kinds, metres, least):
    """Takes away what stands alone on open ground; on slopes stones may lie as they fell, and scenes stay whole."""
    scatter = place.level.scatter
    all_ = cKDTree(np.vstack([scatter[f'Nature/{kind}'][:, [0, 2]] for kind in kinds]))
    for kind in kinds:
        pieces = scatter[f'Nature/{kind}']
        spots = pieces[:, [0, 2]].astype(float)
        company = np.array([len(near) - 1 for near in all_.query_ball_point(spots, metres)])
        kept = (company >= least) | (place.at(spots, place.slope) > .4) | (place.sights.query(spots)[0] < 14)
        scatter[f'Nature/{kind}'] = pieces[kept]
        print(f'{kind}: {len(pieces) - kept.sum()} of {len(pieces)} stood alone')


def group(place, pieces, most, apart, ways, grounds):
    rng, level = place.rng, place.level
    layers, weights = level.surfaces()
    ground = sum(weights[layers.index(name)] for name in grounds)
    spots = rng.uniform(25, level.size - 25, (60000, 2))
    cells = (spots * len(ground) / level.size).astype(int)
    away = place.ways.query(spots)[0]
    sights = place.sights.query(spots)[0]
    spots = spots[(ground[tuple(cells.T[::-1])] > .8) & (away > ways[0]) & (away < ways[1]) & (sights > 14) & (place.at(spots, place.slope) < .38) & is_open(place, spots) & (place.clumps(spots, 34) > -.4)]
    middles = []
    for spot in spots:
        if len(middles) < most and (not middles or np.min(np.hypot(*(np.array(middles) - spot).T)) > apart):
            middles.append(spot)
    stands = [level.stands[:, :2]]
    for kind, (few, many), wide, between, scale, sunk in pieces:
        new = []
        for middle in middles:
            for _ in range(rng.integers(few, many + 1)):
                spot = middle + rng.normal(0, wide / 1.6, 2)
                if not new or np.min(np.hypot(*(np.array(new)[-40:] - spot).T)) > between:
                    new.append(spot)
        new = np.array(new)
        small = kind in ('DryGrass', 'Sagebrush', 'WillowLow', 'RubbleRed')
        new = new[place.free(new, 4 if small else 7.5, 5) & (place.at(new, place.slope) < .6) & (cKDTree(np.vstack(stands)).query(new)[0] > (.5 if small else 1.1))]
        size = rng.uniform(*scale, len(new))
        rows = np.column_stack([new[:, 0], place.at(new) - sunk * size, new[:, 1], rng.uniform(0, 360, len(new)), size])
        level.scatter[f'Nature/{kind}'] = np.vstack([level.scatter[f'Nature/{kind}'], rows]).astype(np.float32)
        stands.append(new)
        print(f'{kind}: {len(new)} more in {len(middles)} groups')


def cabins(place, most, apart):
    """Cabins that snow has half buried stand beside roads, far from any ice, each with its door towards the road and the rest of a fence before it."""
    rng, level = place.rng, place.level
    layers, weights = level.surfaces()
    ground = weights[layers.index('snow')] + weights[layers.index('drift')]
    frozen = ndimage.gaussian_filter(weights[layers.index('ice')] + weights[layers.index('glacier')], 30)
    spots = rng.uniform(40, level.size - 40, (40000, 2))
    cells = (spots * len(ground) / level.size).astype(int)
    away, nearest = place.ways.query(spots)
    round_ = np.array([(np.cos(a), np.sin(a)) for a in np.arange(8) * np.pi / 4]) * 9
    uneven = np.ptp([place.at(spots + off) for off in round_], axis=0)
    fit = (ground[tuple(cells.T[::-1])] > .7) & (frozen[tuple(cells.T[::-1])] < .02) & (away > 20) & (away < 38) & (uneven < 1.6) & (place.sights.query(spots)[0] > 24) & is_open(place, spots)
    houses, fences = [], []
    for spot, near in zip(spots[fit], nearest[fit]):
        if len(houses) == most or houses and np.min(np.hypot(*(np.array(houses)[:, [0, 2]] - spot).T)) < apart:
            continue
        # Doors look to -z.
        turn = np.arctan2(*(spot - place.ways.data[near])) + rng.uniform(-.5, .5)
        right, ahead = np.array([np.cos(turn), -np.sin(turn)]), np.array([np.sin(turn), np.cos(turn)])
        houses.append((spot[0], place.at(spot[None])[0] - .35, spot[1], np.degrees(turn) % 360, 1))
        for k in (-3, -2, -1, 1, 2, 3):
            rail = spot - 9.5 * ahead + 3 * k * right
            if place.free(rail[None], 6)[0]:
                fences.append(f'Props/FenceRail {rail[0]:.2f} ~{-rng.uniform(.5, .9):.2f} {rail[1]:.2f} {np.degrees(turn) % 360:.0f} 1')
    houses = np.array(houses, np.float32)
    for path, pieces in level.scatter.items():
        if path.startswith('Nature/') and len(pieces):
            level.scatter[path] = pieces[cKDTree(houses[:, [0, 2]]).query(pieces[:, [0, 2]])[0] > 11]
    level.scatter['Props/CabinSnow'] = houses
    file = f'{level.folder}/level.txt'
    with open(file) as f:
        text = f.read()
    with open(file, 'w') as f:
        f.write(text.replace('[place]\n', '[place]\n' + '\n'.join(fences) + '\n', 1))
    print(f'{len(houses)} cabins, {len(fences)} pieces of fence')


if __name__ == '__main__':
    for name in sys.argv[1:] or GROUPS:
        place = Place(name)
        for lone in ALONE[name]:
            without_lone(place, *lone)
        for values in GROUPS[name]:
            group(place, *values)
        if name == 'Tundra':
            cabins(place, 9, 95)
        forge.scatter(place.level.folder, place.level.scatter)
