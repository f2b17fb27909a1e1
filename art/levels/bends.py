"""Puts up boards with arrows outside the sharp bends of races and of a mountain road, where whoever looks at the next mark would drive straight on, and old tyres before the ends of stone walls. They stand only during the mission (`adds bends...` in missions.txt).

    /usr/bin/python3 art/levels/bends.py [LEVEL ...]
"""
import re
import sys

import numpy as np
from missions import CONTENT, Level
from stories import beside, thing, way_of

RACES = {
    'Forest': ('PitCircuit', 'BridgeSprint', 'ForestCircuit', 'RidgeRace'),
    'Desert': ('HighwaySprint', 'CanyonRace', 'SandCircuit', 'DuneRace', 'StoryTheBet'),
    'Tundra': ('LakeSprint', 'DriftRace', 'GlacierRace', 'IceCircuit'),
    'Hills': ('VillageSprint', 'MeadowSprint', 'HairpinRace', 'MoorRace', 'LaneRace'),
    'Arena': ('MeadowSprint', 'JumpOval', 'WoodRound', 'FirstFlag', 'GrandTour'),
    'Badlands': ('PostRoad', 'StoryExpress'),
}
# A bend is sharp if the way turns by so many degrees within so many metres.
TURN, WITHIN = 38, 40
# Wide bends that need boards all the same, as a steep descent leads to them: metres from the start, and to which side they turn.
WIDE = {'PostRoad': [(298, -1), (432, 1), (546, 1)], 'StoryTheBet': [(352, 1)], 'HighwaySprint': [(814, 1)], 'SandCircuit': [(386, 1)], 'LakeSprint': [(478, 1)], 'BridgeSprint': [(666, 1)], 'PitCircuit': [(167, -1)]}
# Metres from the way's middle to the boards, nearer where the road is a shelf, from one board to the next, and the least from them to another piece of the way.
OFF, APART, CLEAR = (7.5, 6.5, 5.5), 7, 5
# The same beside tracks that are wider in their bends.
WIDER = {'PitCircuit': (10, 9)}
# A board stands no higher above the way than so many metres, and no lower: neither on a rock nor in a gorge.
LEVEL = 2.2
# Nothing solid may stand so near to a board, in metres.
ROOM = 1.6

# Stone walls beside a way: so far from its middle, with a box each 5 m. Tyres before an end lead back to the road at this angle.
WALLS, BOX, ASIDE = (5, 9.5), 5, 30


def bends(way):
    """Metres along the way of each sharp bend's middle, and the degrees by which it turns to the right."""
    d = np.gradient(way, axis=0)
    heading = np.degrees(np.unwrap(np.arctan2(*d.T)))
    half = WITHIN
    turn = np.zeros(len(way))
    turn[half:-half] = heading[2 * half:] - heading[:-2 * half]
    found = []
    for i in np.argsort(-np.abs(turn)):
        if abs(turn[i]) < TURN:
            break
        if all(abs(i / 2 - metres) > 30 for metres, _ in found):
            found.append((i / 2, turn[i]))
    return sorted(found)


def one_way(way):
    """A circuit's way goes on beyond its last checkpoint, to which way_of leads back: this cuts the way back off."""
    d = np.diff(way, axis=0)
    back = np.flatnonzero((d[1:] * d[:-1]).sum(1) < 0)
    return way[:back[0]] if len(back) else way


def height(land, spot):
    x, z = np.clip((spot * land.cells).astype(int), 0, len(land.h) - 1)
    return land.h[z, x]


def boards(land, way, wide, offs):
    lines = []
    for middle, turn in sorted(bends(way) + wide):
        side = -np.sign(turn)
        for along in (-APART, 0, APART):
            road, _ = beside(way, middle + along, 0)
            _, coming = beside(way, middle + along - 12, 0)
            for off in offs:
                spot, _ = beside(way, middle + along, side * off)
                if abs(height(land, spot) - height(land, road)) < LEVEL and np.hypot(*(way - spot).T).min() > CLEAR and np.hypot(*(land.stands[:, :2] - spot).T).min() > ROOM:
                    lines.append(thing('BendRight' if turn > 0 else 'BendLeft', spot, coming))
                    break
    return lines


def tyres(land, way):
    """Before each wall that begins beside the way: whoever has slipped off the road would end there."""
    lines = []
    if not land.walls:
        return lines
    walls = np.array(land.walls)
    far = np.hypot(*(walls[:, None] - way[None, ::4]).transpose(2, 0, 1))
    at, far = far.argmin(1) * 4, far.min(1)
    d = np.gradient(way, axis=0)
    right = ((walls - way[at]) * np.column_stack([d[at, 1], -d[at, 0]])).sum(1) > 0
    for side in (1, -1):
        beside_way = (far > WALLS[0]) & (far < WALLS[1]) & (right == (side > 0))
        along = sorted(zip(at[beside_way] / 2, far[beside_way]))
        for k, (metres, off) in enumerate(along[:-2]):
            if (k == 0 or metres - along[k - 1][0] > 2 * BOX) and along[k + 2][0] - metres < 3 * BOX and metres > 3 * BOX:
                spot, heading = beside(way, metres - BOX, side * (off - .6))
                if np.hypot(*(way - spot).T).min() > off - 1:
                    lines.append(thing('TyreWall', spot, heading + 90 - side * ASIDE))
    return lines


def main(levels):
    for name in levels or RACES:
        land = Level(name)
        file = f'{CONTENT}/Levels/{name}/level.txt'
        text = open(file).read().rstrip('\n') + '\n'
        for race in RACES[name]:
            way = one_way(way_of(name, race)[0])
            lines = boards(land, way, WIDE.get(race, []), WIDER.get(race, OFF)) + tyres(land, way)
            group = 'bends' + race
            text = re.sub(rf'\[place {group}\]\n.*?\n(\n|\Z)', '', text, flags=re.S)
            if lines:
                first = text.index('[light ')
                text = f'{text[:first]}[place {group}]\n' + '\n'.join(lines) + f'\n\n{text[first:]}'
            print(f'{name} {race}: {len(way) / 2:.0f} m, {len(lines)} boards and tyres, bends at', *(f'{metres:.0f}:{turn:.0f}' for metres, turn in bends(way)))
        with open(file, 'w') as f:
            f.write(text)


if __name__ == '__main__':
    main(sys.argv[1:])
