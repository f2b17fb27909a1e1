"""Finds places beside each level's start where something festive can stand on holidays, and writes them to `decor.txt`."""
import os
import sys

import numpy as np

from crates import boxes, rivers
from missions import CONTENT, Level, folders

APART = 5.5
# What stands at the first places, and how much room it needs; what has no place of its own stands where the thing before it does.
SETS = {
    'winter': ((('Nature/SpruceYoung', 'Props/TreeLights'), 2.6), (('Props/Wreath',), 1.4), (('Nature/SpruceYoung', 'Props/TreeLights'), 2.6), (('Props/Wreath',), 1.4)),
    'july': ((('Props/Pennants',), 3.4), (('Props/FeatherRed',), 1.2), (('Props/FeatherYellow',), 1.2), (('Props/Pennants',), 3.4), (('Props/FeatherRed',), 1.2), (('Props/FeatherYellow',), 1.2)),
    'halloween': ((('Props/Pumpkins',), 1.4), (('Props/Ghost',), 1.2), (('Props/Pumpkins',), 1.4), (('Props/Ghost',), 1.2), (('Props/Pumpkins',), 1.4)),
}

# Where snow lies somebody has built a snowman.
SNOWY = ('Tundra',)


def is_wet(level, waters, x, z):
    for wx, wy, wz, half, long, turn in waters:
        a, b = x - wx, z - wz
        along, across = a * np.sin(turn) + b * np.cos(turn), a * np.cos(turn) - b * np.sin(turn)
        if abs(across) < half + 1 and abs(along) < long + 1 and level.at(x, z) < wy + .3:
            return True
    return False


def courses(level, kind=''):
    """Where missions, or only those of a kind, begin and lead along."""
    found, counts = [(0, 0)], True
    if os.path.exists(f'{level.folder}/missions.txt'):
        for line in open(f'{level.folder}/missions.txt'):
            words = line.split()
            if line.startswith('['):
                counts = kind in line
            if counts and words and words[0] in ('marker', 'check', 'end', 'way', 'grid', 'start'):
                try:
                    numbers = [float(word) for word in words[1:]]
                    # A way has many places in a line; others have more to say after theirs.
                    found += zip(numbers[0::2], numbers[1::2]) if words[0] == 'way' else [(numbers[0], numbers[1])]
                except (ValueError, IndexError):
                    pass
    return np.array(found)


def spots(level):
    """Places in view of who starts, the best first: x, z, and the heading away from him."""
    waters = [*boxes(level.folder, 'water'), *rivers(level.folder)]
    roads = np.array([p for road in level.roads.values() for p in road])
    busy = courses(level)
    sx, sz, turn = level.starts[0]
    a = np.radians(turn)
    found = []
    for ahead in np.arange(5, 40, 1.5):
        for side in np.arange(4.5, 19, .75):
            for way in (-1, 1):
                x, z = sx + ahead * np.sin(a) + way * side * np.cos(a), sz + ahead * np.cos(a) - way * side * np.sin(a)
                if np.hypot(*(roads - (x, z)).T).min() < 4.6 or np.hypot(*(busy - (x, z)).T).min() < 7.5 or is_wet(level, waters, x, z):
                    continue
                if any(abs((x - bx) * np.cos(np.radians(t)) - (z - bz) * np.sin(np.radians(t))) < 2.6 and (x - bx) * np.sin(np.radians(t)) + (z - bz) * np.cos(np.radians(t)) > -5 for bx, bz, t in level.starts):
                    continue
                found.append((abs(ahead - 15) / 2 + side, x, z, np.degrees(np.arctan2(x - sx, z - sz)) % 360))
    return [spot[1:] for spot in sorted(found)]


def main():
    for name in sys.argv[1:] or folders():
        level = Level(name)
        places = spots(level)
        text = ''
        for season, things in SETS.items():
            taken = []
            text += f'\n[{season}]\n'
            for models, room in things:
                if name in SNOWY:
                    models = tuple(model.replace('Wreath', 'Snowman') for model in models)
                for x, z, turn in places:
                    if all(np.hypot(x - a, z - b) > APART for a, b in taken) and level.is_free(x, z, room):
                        taken.append((x, z))
                        text += ''.join(f'{model} {x:.1f} {z:.1f} {turn:.0f}\n' for model in models)
                        break
            print(name, season, len(taken))
        with open(f'{level.folder}/decor.txt', 'w') as f:
            f.write('# Made by art/levels/decor.py\n' + text[1:])
    # The yard's winter and July stand in its own text.
    for line in open(f'{CONTENT}/Levels/Yard/level.txt'):
        if line.startswith('Props/TreeLights'):
            x, z, turn = float(line.split()[1]), float(line.split()[3]), float(line.split()[4])
            with open(f'{CONTENT}/Levels/Yard/decor.txt', 'w') as f:
                f.write(f'# Made by art/levels/decor.py\n[halloween]\nProps/Pumpkins {x:.1f} {z:.1f} {turn:.0f}\nProps/Ghost {x - 2.4:.1f} {z + .8:.1f} {turn:.0f}\nProps/Pumpkins {x + 2.6:.1f} {z + .9:.1f} {turn:.0f}\n')


if __name__ == '__main__':
    sys.exit(main())
