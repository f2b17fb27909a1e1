"""Power lines: a row of poles with wires that hang between them, as one model for the level.

    python3 art/levels/wires.py Desert ...          hangs the wires of finished levels anew, after their ground has changed
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, '..', 'forge'), os.path.join(HERE, '..', 'props')]
from shape import Shape, levels, save, tube
from outpost import WIRES
from land import even, heading

SAG, PARTS = 1.1, 7


def span(here, there):
    """The wires between two poles. Their fourth colour value, 0, has the game widen them from afar, or they would break into dashes."""
    t = np.linspace(0, 1, PARTS)[:, None]
    s = Shape()
    for a, b in zip(here, there):
        s = s + tube(a + (b - a) * t - np.array((0, 4 * SAG, 0)) * t * (1 - t), .022, 3, False, material='medGrey', crease=180)
    return s.paint(free=0)


def hang(name, poles):
    """Writes the wires between poles, each of them x, z, height and heading."""
    ends = []
    for x, z, y, turn in poles:
        a = np.radians(turn)
        ends.append([np.array((x + np.cos(a) * aside, y + up, z - np.sin(a) * aside)) for aside, up in WIRES])
    save(f'Levels/{name}/Wires', [node for k, (here, there) in enumerate(zip(ends, ends[1:])) for node in levels(f'Wires{k}', [span(here, there)])])


def power_line(land, folder, way, gap=42):
    """Writes the wires and returns places for level.txt, with the poles' x and z. `way` is a line of points x, z."""
    line = even(np.asarray(way, float))
    stops = np.linspace(0, len(line) - 1, max(2, round(len(line) / gap) + 1)).astype(int)
    poles = [(*line[i], land.at(*line[i]), heading(line, i, 8)) for i in stops]
    name = os.path.basename(folder)
    hang(name, poles)
    return [f'Levels/{name}/Wires 0 0 0 0 1'] + [f'Props/PowerPole {x:.2f} ~ {z:.2f} {turn:.0f} 1' for x, z, _, turn in poles], [(x, z) for x, z, *_ in poles]


if __name__ == '__main__':
    from missions import Level
    for name in sys.argv[1:]:
        level = Level(name)
        rows = [line.split() for line in open(f'{level.folder}/level.txt') if line.startswith('Props/PowerPole')]
        hang(name, [(float(x), float(z), level.at(float(x), float(z)), float(turn)) for _, x, _, z, turn, *_ in rows])
