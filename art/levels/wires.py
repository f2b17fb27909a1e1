"""Power lines: a row of poles with wires that hang between them, as one model for the level."""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, '..', 'forge'), os.path.join(HERE, '..', 'props')]
from shape import Shape, levels, save, tube
from outpost import WIRES
from land import even, heading

SAG, PARTS = 1.1, 7

# Radius and material from near to far: a wire thinner than a pixel would break into dots, so it gets thicker and paler.
LOOKS = (.05, 'medGrey'), (.08, 'medGrey'), (.12, 'lightgrey 1s')


def span(here, there, radius, material):
    """The wires between two poles."""
    t = np.linspace(0, 1, PARTS)[:, None]
    s = Shape()
    for a, b in zip(here, there):
        s = s + tube(a + (b - a) * t - np.array((0, 4 * SAG, 0)) * t * (1 - t), radius, 3, False, material=material)
    return s


def power_line(land, folder, way, gap=42):
    """Writes the wires and returns places for level.txt, with the poles' x and z. `way` is a line of points x, z."""
    line = even(np.asarray(way, float))
    stops = np.linspace(0, len(line) - 1, max(2, round(len(line) / gap) + 1)).astype(int)
    poles = [(*line[i], land.at(*line[i]), heading(line, i, 8)) for i in stops]
    ends = []
    for x, z, y, turn in poles:
        a = np.radians(turn)
        ends.append([np.array((x + np.cos(a) * aside, y + up, z - np.sin(a) * aside)) for aside, up in WIRES])
    spans = []
    for here, there in zip(ends, ends[1:]):
        spans += levels(f'Wires{len(spans)}', [span(here, there, *look) for look in LOOKS])
    name = f'Levels/{os.path.basename(folder)}/Wires'
    save(name, spans)
    return [f'{name} 0 0 0 0 1'] + [f'Props/PowerPole {x:.2f} ~ {z:.2f} {turn:.0f} 1' for x, z, _, turn in poles], [(x, z) for x, z, *_ in poles]
