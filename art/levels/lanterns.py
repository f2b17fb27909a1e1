"""Storm lamps that somebody has set down beside a level's roads: by night their lights lead on into the dark.

    python3 art/levels/lanterns.py [Desert ...]     sets them anew into a finished level
"""
import os
import re
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from decor import courses  # noqa: E402
from missions import Level  # noqa: E402

HEAD = '# Lamps along the roads: art/levels/lanterns.py'
LEVELS = ('Forest', 'Desert', 'Tundra', 'Hills', 'Arena', 'Swamp', 'Badlands', 'Creek')
GAP = 62        # metres from one lamp to the next
ASIDE = (8.4, -8.4, 7, -7, 5.6, -5.6)     # from the middle of the road, clear of who races there and, where there is room, of who takes a photo from its edge
APART = 34      # between lamps of different roads


def water(text):
    """Boxes of water: where their middles are, half their larger side, and how high they stand."""
    found = re.search(r'^\[water\]\n((?:\S.*\n)*)', text, re.M)
    rows = [line.split() for line in found[1].splitlines() if not line.startswith(('#', '['))] if found else []
    return [(float(r[0]), float(r[2]), max(float(r[3]), float(r[5])) / 2, float(r[1])) for r in rows if '~' not in r[1]]


def light(name):
    level = Level(name)
    file = f'{level.folder}/level.txt'
    text = re.sub(r'\n*' + re.escape(HEAD) + r'\n\[place\]\n(?:Props/StormLamp .*\n)*', '\n', open(file).read()).rstrip('\n')
    pools = water(text)
    # Its lamps of last time are in no way.
    others = level.stands[:, :2]
    for x, z in re.findall(r'^Props/StormLamp (\S+) ~ (\S+)', open(file).read(), re.M):
        others = others[np.hypot(*(others - (float(x), float(z))).T) > .05]
    roads = {number: np.array(points) for number, points in level.roads.items() if len(points) > 3}
    races = courses(level)
    every = np.vstack([(a * (1 - t) + b * t) for way in roads.values() for a, b in zip(way, way[1:]) for t in (0, .5)])
    taken = [np.array([float(line.split()[i]) for i in (1, 3)]) for line in re.findall(r'^Props/(?:StormLamp|Lantern|Campfire|StreetLamp) .*', text, re.M)]

    def fits(at, aside):
        if not (8 < at.min() and at.max() < level.size - 8) or np.hypot(*(every - at).T).min() < aside - .7:
            return False
        if any(np.hypot(*(other - at)) < APART for other in taken) or np.hypot(*(others - at).T).min() < 1.1 or len(races) and np.hypot(*(races - at).T).min() < 4.5:
            return False
        x, z = at
        row, column = int(z * level.cells), int(x * level.cells)
        high = level.h[row, column]
        # On a steep slope its stones would hang in the air.
        return np.ptp(level.h[row - 1:row + 2, column - 1:column + 2]) < .35 and not any(abs(x - a) < half and abs(z - b) < half and high < top + .15 for a, b, half, top in pools)

    lines = []
    for number, way in sorted(roads.items()):
        far = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(way, axis=0).T))])
        for k, along in enumerate(np.arange(GAP / 2, far[-1], GAP)):
            here, ahead = (np.array([np.interp(along + d, far, way[:, i]) for i in (0, 1)]) for d in (-1, 1))
            ahead = (ahead - here) / max(np.hypot(*(ahead - here)), .01)
            right = np.array([ahead[1], -ahead[0]]) * (1 if k % 2 else -1)
            at = next((at for aside in ASIDE if fits(at := here + ahead + aside * right, abs(aside))), None)
            if at is None:
                continue
            x, z = at
            taken.append(at)
            lines.append(f'Props/StormLamp {x:.2f} ~ {z:.2f} {(37 * k) % 360} 1')
    with open(file, 'w') as f:
        f.write('\n'.join([text, '', HEAD, '[place]', *lines]) + '\n')
    print(name, len(lines))


if __name__ == '__main__':
    for name in sys.argv[1:] or LEVELS:
        light(name)
