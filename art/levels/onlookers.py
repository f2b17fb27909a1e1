"""Mixes who stands along the tracks of a finished level: a few groups over and over would look like one.

    python3 art/levels/onlookers.py
"""
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from missions import Level  # noqa: E402
import level as forge  # noqa: E402

# Groups of `props/people.py`, and how many of a hundred are of each. Every kind costs draws, so there are few.
GROUPS = {'Fans0': 30, 'Fans1': 27, 'Friends4': 13, 'Friends0': 14, 'Family': 16}
FEW = ('Fans0', 'Fans1')


def main(name):
    level, rng = Level(name), np.random.default_rng(5)
    at = lambda group: level.scatter.get(f'Props/{group}', np.zeros((0, 5), np.float32))
    stand = np.vstack([at(group) for group in FEW])
    stand = stand[np.lexsort(stand[:, :3].T)]
    stand[:, 3] = (stand[:, 3] + rng.uniform(-16, 16, len(stand))) % 360
    stand[:, 4] = rng.uniform(.93, 1.05, len(stand))
    kinds = rng.choice(list(GROUPS), len(stand), p=np.array(list(GROUPS.values())) / 100)
    for group in GROUPS:
        others = at(group)[:0] if group in FEW else at(group)
        level.scatter[f'Props/{group}'] = np.vstack([others, stand[kinds == group]]).astype(np.float32)
    forge.scatter(level.folder, level.scatter)


if __name__ == '__main__':
    main('Arena')
