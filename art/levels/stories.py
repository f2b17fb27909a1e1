"""Sets beside the ways of the stories' missions what their people speak of. Groups of that name stand only during the mission (`adds` and `renews` in missions.txt).

    /usr/bin/python3 art/levels/stories.py [LEVEL ...]
"""
import os
import re
import sys

import numpy as np
from missions import CONTENT, Level

# Lost parts lie in the woods, and nothing shows the way to them: where, their heading, and what else a level may say of them.
HIDDEN = {
    'Arena': ('lostparts', (('LostLamps', 581, 463, 200, ''), ('LostBonnet', 545, 460, 200, 'Lacquer.colour=#1c46e6'), ('LostAxle', 583, 418, 70, 'GroundRest.depth=.10'), ('LostBlanket', 611, 432, 20, ''))),
}
# A hidden part is found from so many metres away.
FOUND = 6
# Rides over ramps and rows of old cars, most in a monster truck, by stretches: metres from the start of each ramp and each row, how many pairs of cars wide the rows are, and where people stand who also gather round ramps and rows; without any, full stands are near.
RIDES = {'Arena': {'cheers': ('StoryMicCheck', ((145, 452, 842), (50, 228, 235, 600, 607, 930, 1133, 1140), 3, (20, 95, 300, 340, 560, 700, 860, 1012, 1165)),
                              # Through the gate and once round before the stands.
                              ((1526,), (1381, 1388, 1711, 1718), 2, ())),
                   'honour': ('StoryLapOfHonour', ((286,), (138, 145), 2, ()))},
         'Desert': {'longroad': ('StoryLastDrive', ((297,), (), 3, (25, 30, 386, 391, 396))),
                    'highwayjump': ('HighwaySprint', ((405,), (), 3, (20, 60, 430, 436, 445)))}}
# Crates of fireworks inside a ride's round, out of everybody's reach: where, after how many checkpoints (one more than there are: at the finish) and further seconds their fuses are lit, and how long these burn.
FIREWORKS = {'honour': ((548.9, 919.4, 2, 0, 3.5), (448.5, 861.4, 9, 0, 3), (446.3, 850.8, 9, 2, 3), (452.7, 868.5, 9, 5, 3), (519.9, 884.8, 11, 0, 1), (524.8, 895.4, 11, 1, 1.4), (510, 881.9, 11, 3, 1), (556, 900, 12, 0, 0.6), (551, 908, 12, 1, 0.6), (553, 894, 12, 2, 0.6), (557, 906, 12, 3, 0.6), (548, 900, 12, 4, 0.6), (552, 914, 12, 5, 0.6), (549, 893, 12, 6, 0.6))}

# What a lorry has lost on a mission's way, set up like skittles for trucks to run into: metres along the way of the first of each heap. It belongs to the group of the ride.
FREIGHT = {'longroad': (55, 350, 600, 690)}

# Things at a mission's end: metres beyond it, metres to the right of the way, and the heading against the way's.
ENDS = {
    'Arena': {'enginetrade': ('StoryLastMile', (('EngineHoist', 4, 5, 30), ('Friends1', 6, 6.5, 200)))},
    'Badlands': {'leftbehind': ('StoryReturnToSender', (('LostAxle', 1, 4, 180), ('LostBonnet', 4, 4, 0), ('LostAxle', 1, -4, 180)))},
}

# Thin logs lie across a mission's way, half in the ground: metres along it. They belong to the group of its end.
LOGS = {'StoryLastMile': (95, 99, 190, 262, 266, 270, 350, 430, 434, 520, 524, 528, 600, 680, 684)}

# Walls of tyres beside a mission's way, where it is easy to slide into deep water: from and to which metre, and metres to the right.
WALLS = {'Desert': {'lakeside': ('StoryTheBet', 350, 462, -8)}}

# Pairs of marker poles beside a mission's way where sand shows no road: from and to which metre, and metres from its middle.
POLES = {'Desert': {'dunepoles': ('DuneSea', 20, 820, 6.5), 'dunepolesRace': ('DuneRace', 20, 860, 9.5)}}
# Metres from pair to pair.
POLES_APART = 25


def way_of(level, mission):
    """A mission's way with a point each half metre, and the metres at which its checkpoints are."""
    text = open(f'{CONTENT}/Levels/{level}/missions.txt').read()
    lines = re.search(rf'^\[\S+ {mission}\]\n(.*?)(?:\n\n|\Z)', text, re.M | re.S)[1].splitlines()
    points, stops = [], []
    for word, *numbers in (line.split() for line in lines):
        spots = np.array([float(n) for n in numbers]).reshape(-1, 2) if word in ('way', 'check', 'end') else ()
        points += [*spots] if word == 'way' else []
        stops += [*spots] if word in ('check', 'end') else []
    points = np.array([*points, stops[-1]])
    far = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(points, axis=0).T))])
    metres = np.arange(0, far[-1], .5)
    way = np.column_stack([np.interp(metres, far, points[:, k]) for k in (0, 1)])
    at, last = [], 0
    for stop in stops:
        last += int(np.argmin(np.hypot(*(way[last:last + 500] - stop).T)))
        at.append(last / 2)
    return way, at


def beside(way, metres, off):
    """A place so many metres along the way and to the right of it, and the way's heading there."""
    i = int(np.clip(metres * 2, 2, len(way) - 3))
    d = way[i + 2] - way[i - 2]
    d /= np.hypot(*d)
    return way[i] + off * np.array([d[1], -d[0]]), np.degrees(np.arctan2(*d)) % 360


def thing(name, spot, heading, values='', scale=1):
    return f'Props/{name} {spot[0]:.2f} ~ {spot[1]:.2f} {heading % 360:.0f} {scale:g} {values}'.strip()


def ride(land, way, ramps, rows, wide, people):
    lines, count = [], 0

    def fans(metres, off):
        nonlocal count
        spot, heading = beside(way, metres, off)
        if np.hypot(*(land.stands[:, :2] - spot).T).min() > 1.5:
            lines.append(thing(('Fans0', 'Friends1', 'Fans1', 'Friends4', 'Fans2', 'Friends2')[count % 6], spot, heading - 90 * np.sign(off)))
        count += 1

    edge = 2.2 * wide + 3
    for metres in ramps:
        lines.append(thing('WideTop', *beside(way, metres, 0)))
    for metres in rows:
        for k in range(wide):
            lines.append(thing('OldCars', *beside(way, metres, 4.45 * (k - (wide - 1) / 2))))
    for metres in (*ramps, *rows):
        if not people or metres - 7 in rows:
            continue
        for side in (-1, 1):
            lines.append(thing('FeatherRed' if side < 0 else 'FeatherYellow', *beside(way, metres - 11, side * (edge - 1))))
            for a in (-3.5, 1, 5.5):
                fans(metres + a, side * edge)
    for k, metres in enumerate(people):
        fans(metres, -7.5 if k % 2 else 7.5)
    return lines


def freight(way, heaps):
    """Light things in rows that grow wider along the way."""
    return [thing(('BarrelRed', 'Crate', 'BarrelBlue')[(row + k) % 3], *beside(way, metres + 1.3 * row, 1.4 * (k - row / 2))) for metres in heaps for row in range(4) for k in range(row + 1)]


def ends(way, things):
    last, heading = beside(way, len(way), 0)
    t = np.radians(heading)
    ahead, right = np.array([np.sin(t), np.cos(t)]), np.array([np.cos(t), -np.sin(t)])
    return [thing(name, last + far * ahead + off * right, heading + turn, 'Lacquer.colour=#b8b4a4' if name == 'LostBonnet' else '', 1.2 if name.startswith('Lost') else 1) for name, far, off, turn in things]


def main(levels):
    for name in levels or sorted({*HIDDEN, *RIDES, *ENDS, *WALLS, *POLES}):
        land, groups = Level(name), {}
        if name in HIDDEN:
            group, parts = HIDDEN[name]
            groups[group] = [thing(part, (x, z), heading, f'LostPart.reach={FOUND} {values}') for part, x, z, heading, values in parts]
        for group, (mission, *stretches) in RIDES.get(name, {}).items():
            way = way_of(name, mission)[0]
            groups[group] = [line for things in stretches for line in ride(land, way, *things)]
            groups[group] += freight(way, FREIGHT.get(group, ()))
            groups[group] += [thing('FireworkCrate', spot, 45, f'RocketCrate.checkpoints={stops} TriggerEnabler.timeToEnable={lit} RocketCrate.burning={burns}', 1.3) for *spot, stops, lit, burns in FIREWORKS.get(group, ())]
        for group, (mission, things) in ENDS.get(name, {}).items():
            way = way_of(name, mission)[0]
            groups[group] = ends(way, things)
            for metres in LOGS.get(mission, ()):
                # Two side by side are as wide as the road.
                for off in (-1.85, 1.85):
                    spot, heading = beside(way, metres + .15 * off, off)
                    groups[group].append(f'Nature/LogThin {spot[0]:.2f} ~-0.13 {spot[1]:.2f} {(heading + 3 * off) % 360:.0f} 1')
        for group, (mission, first, last, off) in WALLS.get(name, {}).items():
            way = way_of(name, mission)[0]
            walls = [beside(way, metres, off) for metres in range(first, last, 6)]
            groups[group] = [thing('TyreWall', spot, heading + 90) for spot, heading in walls]
        for group, (mission, first, last, off) in POLES.get(name, {}).items():
            way = way_of(name, mission)[0]
            groups[group] = [thing('MarkerOrange', *beside(way, metres, side * off)) for metres in range(first, last, POLES_APART) for side in (-1, 1)]
        file = f'{CONTENT}/Levels/{name}/level.txt'
        text = open(file).read()
        for group, lines in groups.items():
            text = re.sub(rf'\[place {group}\]\n.*?(\n\n|\Z)', '', text, flags=re.S)
            text = text.rstrip('\n') + f'\n\n[place {group}]\n' + '\n'.join(lines) + '\n'
            print(f'{name} {group}: {len(lines)} things')
        with open(file, 'w') as f:
            f.write(text)


if __name__ == '__main__':
    main(sys.argv[1:])
