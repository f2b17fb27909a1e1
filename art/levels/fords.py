"""Poles on both sides of a track where it runs under water, so that drivers see where the deep begins.

    python3 art/levels/fords.py     sets them anew into the finished Swamp
"""
import os
import re
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from missions import Level  # noqa: E402

HEAD = '# Poles along flooded tracks: art/levels/fords.py'
WATER = 10
WET = .15       # metres of water on the track from which on its edges can't be seen
DEEP = .7       # metres of water beside it in which a truck drowns
GAP = 7.5       # metres from one pair of poles to the next
ASIDE = 3.7     # from the middle of the track


def mark(name):
    level = Level(name)
    file = f'{level.folder}/level.txt'
    text = re.sub(r'\n*' + re.escape(HEAD) + r'\n\[place\]\n(?:Props/MarkerOrange .*\n)*', '\n', open(file).read()).rstrip('\n')
    roads = {number: np.array(points) for number, points in level.roads.items() if len(points) > 3}
    # Posts for winches and signs keep their places.
    taken = [(float(x), float(z)) for x, z in re.findall(r'^Props/\S+ (\S+) \S+ (\S+)', text, re.M)]

    def depth(at):
        return WATER - level.h[int(round(at[1] * level.cells)), int(round(at[0] * level.cells))]

    lines = []
    for number, way in sorted(roads.items()):
        others = np.vstack([np.array([a * (1 - t) + b * t for a, b in zip(other, other[1:]) for t in (0, .25, .5, .75)]) for key, other in roads.items() if key != number])
        far = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(way, axis=0).T))])
        last = -GAP
        for along in np.arange(1, far[-1] - 1, .5):
            here, ahead = (np.array([np.interp(along + d, far, way[:, i]) for i in (0, 1)]) for d in (0, 1))
            if along - last < GAP or depth(here) < WET:
                continue
            ahead = (ahead - here) / np.hypot(*(ahead - here))
            right = np.array([ahead[1], -ahead[0]])
            if max(depth(here + side * right) for side in (-6, -5, 5, 6)) < DEEP:
                continue
            last = along
            for side in (-ASIDE, ASIDE):
                at = here + side * right
                if np.hypot(*(others - at).T).min() < ASIDE - .2 or any(np.hypot(*(at - other)) < 1.2 for other in taken):
                    continue
                taken.append(tuple(at))
                lines.append(f'Props/MarkerOrange {at[0]:.2f} ~ {at[1]:.2f} {np.degrees(np.arctan2(*ahead)) % 360:.0f} 1')
    with open(file, 'w') as f:
        f.write('\n'.join([text, '', HEAD, '[place]', *lines]) + '\n')
    print(name, len(lines))


if __name__ == '__main__':
    mark('Swamp')
