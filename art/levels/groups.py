"""Gathers what lies about in finished levels: one large stone, some of middle size and many small ones sink into the ground
together, with open ground between the groups; and beside roads and in open country the ground is worn in patches.

    python3 art/levels/groups.py [Forest ...]
"""
import os
import sys
import numpy as np
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from land import smooth  # noqa: E402
import level as forge  # noqa: E402
from decor import courses  # noqa: E402
from strewn import Place  # noqa: E402

# For each level: its stones from large to small, and (what covers the ground, what shows where it is worn).
GROUPS = {
    'Forest': (('BoulderGrey', 'StoneGrey', 'PebbleGrey'), (('grass', 'dirt'), ('forest', 'dirt'), ('grass', 'forest'))),
    'Desert': (('BoulderRed', 'StoneRed', 'PebbleRed'), (('sand', 'dirt'), ('dirt', 'gravel'))),
    'Tundra': (('SnowBoulder', 'SnowStone', 'PebbleGrey'), (('snow', 'heath'),)),
    'Hills': (('BoulderPale', 'StonePale', 'PebblePale'), (('turf', 'dirt'), ('turf', 'moor'), ('moor', 'dirt'), ('grass', 'dirt'))),
    'Arena': (('BoulderGrey', 'StoneGrey', 'PebbleGrey'), (('meadow', 'dirt'), ('grass', 'dirt'), ('grass', 'meadow'), ('stubble', 'dirt'))),
    'Swamp': ((), (('sphagnum', 'peat'), ('needles', 'peat'), ('grass', 'peat'))),
    'Badlands': (('Block', 'BlockSmall', 'PebbleRed'), (('redearth', 'scree'), ('redsand', 'redearth'))),
    'Creek': ((), (('meadow', 'dirt'), ('litter', 'dirt'), ('meadow', 'litter'))),
}

# The least number of small stones, where a level has few.
LEAST = {'Arena': (0, 1100, 2600)}

# Metres between the hedges of a level's fields.
FIELDS = {'Arena': 84}


def is_open(place, spots):
    """Where the ground is natural, and no derby is held."""
    layers, weights = place.level.surfaces()
    built = sum(weights[layers.index(layer)] for layer in ('tarmac', 'concrete', 'clay', 'ice', 'piste') if layer in layers) + np.zeros(weights.shape[1:])
    cells = (np.clip(spots, 0, place.level.size - 1) * len(built) / place.level.size).astype(int)
    return (cKDTree(courses(place.level, '[derby')).query(spots)[0] > 38) & (built[tuple(cells.T[::-1])] < .1)


def hedge(place, apart):
    """Overgrown hedges part the fields of a plain, with gaps where one drives through; thistles and rushes gather along them."""
    rng, size = place.rng, place.level.size
    rows = []
    for first in np.arange(apart / 2, size, apart):
        along = np.arange(15, size - 15, 1.9)
        bend = first + 9 * np.sin(along / 90 + first) + 5 * np.sin(along / 37 + 2 * first)
        rows += [np.column_stack([along, bend]), np.column_stack([bend[::-1], along])]
    spots = np.vstack(rows)
    spots += rng.normal(0, .35, spots.shape)
    stands = cKDTree(place.level.stands[:, :2])
    grows = is_open(place, spots) & place.free(spots, 8, 16) & (stands.query(spots)[0] > 7) & (place.at(spots, place.slope) < .3) & (place.clumps(spots, 30) > -.7)
    spots = spots[grows]
    draw = rng.random(len(spots))
    for kind, low, high, least, most in (('Thicket', 0, .34, .45, .8), ('Bush', .34, .52, .5, .95), ('Hawthorn', .52, .585, .7, 1.1), ('HawthornMay', .585, .62, .7, 1.0), ('Gorse', .62, .74, .6, 1.0), ('Thistles', .74, 1, .7, 1.2)):
        new = spots[(draw >= low) & (draw < high)]
        pieces = np.column_stack([new[:, 0], place.at(new) - .05, new[:, 1], rng.uniform(0, 360, len(new)), rng.uniform(least, most, len(new))])
        old = place.level.scatter.get(f'Nature/{kind}', np.zeros((0, 5)))
        place.level.scatter[f'Nature/{kind}'] = np.vstack([old, pieces]).astype(np.float32)
    print(f'{len(spots)} plants stand in hedges')


def gather(place, kinds, least):
    """Moves stones of each kind to groups. Most groups lie where one sees them from a road; none lies on a way, or in a scene."""
    rng, size = place.rng, place.level.size
    # The large stones that lie there already come first.
    large = place.level.scatter.get(f'Nature/{kinds[0]}', np.zeros((0, 5)))[:, [0, 2]].astype(float)
    spots = np.vstack([rng.permutation(large), rng.uniform(20, size - 20, (60000, 2))])
    away = place.ways.query(spots)[0]
    open_ = is_open(place, spots) & (away > 8.5) & (place.sights.query(spots)[0] > 9) & (place.at(spots, place.slope) < .45)
    middles = spots[open_ & (rng.random(len(spots)) < smooth(60, 14, away) + .08) & (place.clumps(spots, 22) > .1)]
    # Groups keep 12 m between them, and have some fifteen stones each.
    count = sum(max(len(place.level.scatter.get(f'Nature/{kind}', ())), few) for kind, few in zip(kinds, least)) // 15
    kept = []
    for spot in middles:
        if len(kept) < count and (not kept or np.min(np.hypot(*(np.array(kept) - spot).T)) > 12):
            kept.append(spot)
    middles = np.array(kept)
    others = place.level.stands[:, :2]
    # Who races leaves the roads, too. The points of his way are 8 m apart.
    raced = courses(place.level)
    beside = np.hypot(*np.diff(raced, axis=0).T) < 12
    raced = cKDTree(np.vstack([raced, *(raced[:-1][beside] + part * np.diff(raced, axis=0)[beside] for part in (.25, .5, .75))]))
    for number, (kind, wide, way, sunk) in enumerate(zip(kinds, (.6, 2.6, 4.2), (8, 6, 4.8), ((.35, .7), (.12, .3), (.03, .12)))):
        pieces = place.level.scatter.get(f'Nature/{kind}', np.zeros((0, 5), np.float32)).copy()
        if len(pieces) < least[number]:
            more = np.zeros((least[number] - len(pieces), 5), np.float32)
            more[:, 3], more[:, 4] = rng.uniform(0, 360, len(more)), rng.uniform(.6, 1.3, len(more))
            pieces, fresh = np.vstack([pieces, more]), np.arange(len(pieces) + len(more)) >= len(pieces)
        else:
            fresh = np.zeros(len(pieces), bool)
        here = pieces[:, [0, 2]].astype(float)
        moves = fresh | (place.sights.query(here)[0] > 12) & (place.at(here, place.slope) < .45) & (rng.random(len(pieces)) < (.25, .55, .8)[number])
        # A third of the groups has most of the stones.
        rich = rng.pareto(1.6, len(middles)) + .25
        chosen = rng.choice(len(middles), len(pieces), p=rich / rich.sum())
        off = rng.normal(0, 1, (len(pieces), 2)) * wide * rng.uniform(.5, 1.2, (len(pieces), 1))
        there = middles[chosen] + off
        stands = others[cKDTree(here).query(others)[0] > .05] if len(here) else others
        moves &= place.free(there, way, 6) & (raced.query(there)[0] > way) & is_open(place, there) & (cKDTree(stands).query(there)[0] > .9)
        down = rng.uniform(*sunk, len(pieces))
        pieces[moves] = np.column_stack([there[:, 0], place.at(there) - down * pieces[:, 4], there[:, 1], pieces[:, 3], pieces[:, 4]])[moves]
        place.level.scatter[f'Nature/{kind}'] = pieces[moves | ~fresh].astype(np.float32)
        print(f'{kind}: {moves.sum()} of {len(pieces)} lie in {len(middles)} groups')


def wear(place, covers):
    """Patches of other cover, 2 to 8 m wide, and a worn strip along roads."""
    layers, weights = place.level.surfaces()
    weights, side = weights.copy(), weights.shape[1]
    middles = (np.arange(side) + .5) * place.level.size / side
    spots = np.stack(np.meshgrid(middles, middles), -1).reshape(-1, 2)
    away = place.ways.query(spots, distance_upper_bound=12)[0]
    verge = smooth(5.2, 3.0, away) * smooth(1.6, 2.6, away)
    for cover, below in covers:
        if cover not in layers or below not in layers:
            continue
        fields = .35 * place.clumps(spots, 16) + .70 * place.clumps(spots, 3.4) + .55 * place.clumps(spots, 1.6)
        share = (.72 * smooth(1.05, 1.6, fields + .9 * verge)).reshape(side, side)
        worn = weights[layers.index(cover)] * share
        weights[layers.index(cover)] -= worn
        weights[layers.index(below)] += worn
        print(f'{cover}: {worn.sum() * (place.level.size / side) ** 2:.0f} m2 show {below}')
    forge.surfaces(place.level.folder, list(weights))


if __name__ == '__main__':
    for name in sys.argv[1:] or GROUPS:
        place = Place(name)
        stones, covers = GROUPS[name]
        if stones:
            gather(place, stones, LEAST.get(name, (0, 0, 0)))
        if name in FIELDS:
            hedge(place, FIELDS[name])
        wear(place, covers)
        forge.scatter(place.level.folder, place.level.scatter)
