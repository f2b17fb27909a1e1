"""Gathers trees of finished levels in copses: none stands alone on a summit or on a lawn, and bushes grow at their feet. Moves what
stands there already and adds nothing, so that it can be run again.

    /usr/bin/python3 art/levels/woods.py [Hills ...]
"""
import os
import sys
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from decor import courses  # noqa: E402
from groups import is_open  # noqa: E402
from strewn import Place  # noqa: E402
import level as forge  # noqa: E402

# For each level: the trees that are gathered, the bushes and the grass that follow them.
WOODS = {
    'Arena': (('Broadleaf', 'BroadleafTall', 'Birch', 'BirchYoung', 'Hawthorn', 'HawthornMay', 'PineBroad'), ('Bush', 'Thicket'), ('GrassTall', 'Fern')),
    'Hills': (('Broadleaf', 'BroadleafTall', 'Birch', 'Hawthorn', 'HawthornMay', 'Rowan', 'Spruce'), ('Thicket', 'Gorse'), ('GrassTall', 'Fern', 'FellBracken')),
    'Forest': (('Broadleaf', 'BroadleafTall', 'Birch', 'BirchYoung', 'Pine', 'PineBroad', 'Spruce', 'SpruceYoung', 'SpruceOld'), ('Bush', 'Thicket'), ('GrassTall',)),
    'Creek': (('Aspen', 'AspenYoung', 'Larch', 'LarchYoung', 'Spruce', 'SpruceOld', 'Pine', 'Cottonwood'), ('WillowGold', 'Dogwood'), ('TawnyGrass', 'Bracken')),
}

# Metres within which two trees belong together, and metres by which a summit rises above the land around it.
TOGETHER, SUMMIT = 11, 2.2


class Grown:
    """All plants of some kinds as one table, which remembers where each belongs."""

    def __init__(self, place, kinds):
        self.place = place
        self.kinds = [f'Nature/{kind}' for kind in kinds if len(place.level.scatter.get(f'Nature/{kind}', ()))]
        self.pieces = np.vstack([place.level.scatter[kind] for kind in self.kinds]).astype(float)
        self.of = np.repeat(np.arange(len(self.kinds)), [len(place.level.scatter[kind]) for kind in self.kinds])

    @property
    def spots(self):
        return self.pieces[:, [0, 2]]

    def move(self, which, spots):
        """Keeps how deep each stands in the ground."""
        sunk = self.pieces[which, 1] - self.place.at(self.spots[which])
        self.pieces[which, 0], self.pieces[which, 2] = spots.T
        self.pieces[which, 1] = self.place.at(spots) + np.minimum(sunk, 0)

    def write(self):
        for number, kind in enumerate(self.kinds):
            self.place.level.scatter[kind] = self.pieces[self.of == number].astype(np.float32)


def raced(level):
    """Where races lead, with a point every few metres."""
    way = courses(level)
    step = np.diff(way, axis=0)
    near = np.hypot(*step.T) < 16
    return cKDTree(np.vstack([way, *(way[:-1][near] + part * step[near] for part in (.2, .4, .6, .8))]))


def around(rng, hosts, near, far):
    a, d = rng.uniform(0, 2 * np.pi, len(hosts)), rng.uniform(near, far, len(hosts))
    return hosts + np.stack([np.cos(a), np.sin(a)], -1) * d[:, None]


def gather(place, trees):
    """Single trees move to the nearest ones that have company, or to another single one; those on summits always do."""
    rng = place.rng
    broad = ndimage.gaussian_filter(place.level.h, 22 * place.level.cells)
    races = raced(place.level)
    built = cKDTree(np.vstack([place.level.stands[place.level.stands[:, 2] == 5, :2], *(pieces[:, [0, 2]] for kind, pieces in place.level.scatter.items() if kind.startswith('Props/'))]))
    moved = 0
    for _ in range(6):
        spots = trees.spots
        company = np.array([len(near) - 1 for near in cKDTree(spots).query_ball_point(spots, TOGETHER)])
        high = place.at(spots) - place.at(spots, broad) > SUMMIT
        # What hides or frames a scene stays.
        alone = (company < np.where(high, 4, 2)) & (place.sights.query(spots)[0] > 14)
        hosts = np.flatnonzero(~high & ((company >= 2) | (rng.random(len(spots)) < .25)))
        which = np.setdiff1d(np.flatnonzero(alone), hosts)
        if not len(which) or not len(hosts):
            break
        # One of the three nearest, so that copses grow alike.
        nearest = cKDTree(spots[hosts]).query(spots[which], 3)[1][np.arange(len(which)), rng.integers(0, 3, len(which))]
        there = around(rng, spots[hosts[nearest]], 3.2, 7.5)
        others = place.level.stands[:, :2]
        fits = place.free(there, 9, 12) & (built.query(there)[0] > 18) & (races.query(there)[0] > 11) & is_open(place, there) & (cKDTree(others).query(there)[0] > 2.8)
        fits &= (place.at(there, place.slope) < .55) & (np.abs(place.at(there) - place.at(spots[hosts[nearest]])) < 2.5) & (place.at(there) - place.at(there, broad) < SUMMIT)
        # Two that move at once may meet.
        fits &= cKDTree(there).query(there, 2)[0][:, 1] > 2.5
        trees.move(which[fits], there[fits])
        place.level.stands = np.vstack([place.level.stands, np.column_stack([there[fits], np.full(fits.sum(), 3)])])
        moved += fits.sum()
    print(f'{moved} of {len(trees.pieces)} trees moved')


def undergrow(place, trees, bushes, reach):
    """Bushes or grass in the open or amid many others move to the feet of trees that have none within `reach` metres."""
    rng = place.rng
    bare = np.flatnonzero(cKDTree(bushes.spots).query(trees.spots)[0] > reach)
    company = np.array([len(near) - 1 for near in cKDTree(bushes.spots).query_ball_point(bushes.spots, 5)])
    spare = np.flatnonzero(((company >= 4) | (company == 0)) & (cKDTree(trees.spots).query(bushes.spots)[0] > reach) & (place.sights.query(bushes.spots)[0] > 14) & (rng.random(len(company)) < .5))
    count = min(len(bare), len(spare))
    # Trees at the edge of a copse come first: there one sees them.
    edge = np.array([len(near) for near in cKDTree(trees.spots).query_ball_point(trees.spots[bare], 14)])
    hosts, which = bare[np.argsort(edge + rng.uniform(0, 4, len(bare)))][:count], rng.permutation(spare)[:count]
    there = around(rng, trees.spots[hosts], .22 * reach, .65 * reach)
    fits = place.free(there, 5.5, 9) & (raced(place.level).query(there)[0] > 7.5) & is_open(place, there) & (np.abs(place.at(there) - place.at(trees.spots[hosts])) < 1.5)
    bushes.move(which[fits], there[fits])
    print(f'{fits.sum()} of {len(bushes.pieces)} lower plants moved to {len(bare)} bare feet')


if __name__ == '__main__':
    for name in sys.argv[1:] or WOODS:
        place = Place(name)
        trees, bushes, grass = (Grown(place, kinds) for kinds in WOODS[name])
        print(name)
        gather(place, trees)
        undergrow(place, trees, bushes, 4)
        undergrow(place, trees, grass, 1.8)
        for grown in (trees, bushes, grass):
            grown.write()
        forge.scatter(place.level.folder, place.level.scatter)
