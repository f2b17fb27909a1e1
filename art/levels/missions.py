"""Lays out what missions.txt lists: figures, markers and checkpoints for the levels.

    /usr/bin/python3 art/levels/missions.py [Badlands_PostRoad ...]

With names only those missions are laid out anew, and all others stay as they are.
"""
import glob
import gzip
import json
import os
import re
import struct
import sys
import zlib

import numpy as np
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), '../forge'))
import level as forge

HERE = os.path.dirname(os.path.abspath(__file__))
CONTENT = os.path.join(HERE, '../../content')
KINDS = {'run': 0, 'crawl': 0, 'race': 1, 'derby': 2}
LEVELS = 7
# Metres from the middle of a race's and of a mission's way within which nothing grows or lies that holds a truck, and within which snow beside races is shallow.
BESIDE_RACES, BESIDE_RUNS, SHALLOW = 6.8, 3.5, 10
# The same for stones and mud beside ways that are firm for newcomers, who leave the road in bends.
BESIDE_EASY = 13
# What wheels roll over.
LOW = ('Fern', 'Flower', 'Grass', 'Pebble', 'Bush', 'Reed', 'Thicket', 'Sagebrush', 'Ling', 'Rushes', 'Buttercups', 'Bracken', 'Thistles', 'BogCotton', 'Willow', 'Rubble')


class Level:
    """What of a level matters here: its ground, its roads, and what stands on it."""

    def __init__(self, name):
        self.folder = f'{CONTENT}/Levels/{name}'
        with open(f'{self.folder}/heights.bin', 'rb') as f:
            data = zlib.decompress(f.read())
        side, low, high = struct.unpack('<iff', data[:12])
        count = side * side
        change = (np.frombuffer(data, np.uint8, count, 12).astype(np.int64) | np.frombuffer(data, np.uint8, count, 12 + count).astype(np.int64) << 8).reshape(side, side).copy()
        change[:, 0] = np.cumsum(change[:, 0])
        self.h = low + (np.cumsum(change, axis=1) & 65535) * (high - low) / 65535
        self.roads, self.starts, self.mud, stands, self.size = {}, [], [], [], 1024
        section = ''
        for line in open(f'{self.folder}/level.txt'):
            words = line.split()
            if line.startswith('['):
                section = line.strip()[1:-1]
            elif section == 'level' and words and words[0] == 'size':
                self.size = float(words[2])
            elif section.startswith('points road') and words:
                self.roads.setdefault(int(section[11:]), []).append((float(words[0]), float(words[2])))
            elif section == 'start' and words:
                self.starts.append((float(words[0]), float(words[2]), float(words[3])))
            elif section == 'mud' and words:
                self.mud.append((float(words[0]), float(words[2]), max(float(words[3]), float(words[5]))))
            elif section == 'water' and 'isMud=true' in line:
                self.mud.append((float(words[0]), float(words[2]), max(float(words[3]), float(words[5])) / 2))
            elif section == 'place' and words and words[0] != '#':
                stands.append((float(words[1]), float(words[3]), 5))
        self.cells = (side - 1) / self.size
        with open(f'{self.folder}/scatter.bin', 'rb') as f:
            data = zlib.decompress(f.read())
        at, self.scatter = 4, {}
        for _ in range(struct.unpack_from('<i', data)[0]):
            length, = struct.unpack_from('<i', data, at)
            name = data[at + 4:at + 4 + length].decode()
            count, = struct.unpack_from('<i', data, at + 4 + length)
            at += 8 + length
            pieces = self.scatter[name] = np.frombuffer(data, '<f4', count * 5, at).reshape(-1, 5)
            at += count * 20
            if not any(low in name for low in LOW):
                stands += [(x, z, 3) for x, _, z, _, _ in pieces]
        self.walls = []
        for walls in sorted(glob.glob(f'{self.folder}/Walls*.glb')):
            with gzip.open(walls) as f:
                data = f.read()
            nodes = json.loads(data[20:20 + struct.unpack_from('<I', data, 12)[0]])['nodes']
            self.walls += [(n['translation'][0], n['translation'][2]) for n in nodes if n['name'].startswith('Box_')]
        stands += [(x, z, 3) for x, z in self.walls]
        self.stands = np.array(stands)

    def surfaces(self):
        """The names of its ground layers, and the share that each has in every part of the land."""
        with open(f'{self.folder}/surfaces.bin', 'rb') as f:
            data = zlib.decompress(f.read())
        side, count = struct.unpack('<ii', data[:8])
        names = re.findall(r'^\[layer (\w+)\]', open(f'{self.folder}/level.txt').read(), re.M)
        return names, np.frombuffer(data, np.uint8, count * side * side, 8).reshape(count, side, side) / 255

    def clear(self, ways, courses, markers, easy=None):
        """Takes away what has grown where a mission cuts from road to road, and pebbles from under those who start. Arches and gates stand over their ways. Who races drives wider: whatever stands close beside his road would hold him up, and low cars hang on large pebbles."""
        roads, found = cKDTree(np.vstack(ways)), 0
        raced = cKDTree(np.vstack(courses)) if courses else None
        for name, pieces in self.scatter.items():
            if len(pieces) and name.startswith('Nature/') and not any(over in name for over in ('Arch', 'Gate', 'Window', *LOW)):
                stays = roads.query(pieces[:, [0, 2]])[0] > BESIDE_RUNS
                if raced:
                    stays &= raced.query(pieces[:, [0, 2]])[0] > BESIDE_RACES
                if easy and 'Stone' in name:
                    stays &= cKDTree(np.vstack(easy)).query(pieces[:, [0, 2]])[0] > BESIDE_EASY
                found += (~stays).sum()
                self.scatter[name] = pieces[stays]
            elif raced and len(pieces) and 'PebbleRed' in name:
                stays = (raced.query(pieces[:, [0, 2]])[0] > 4.8) | (pieces[:, 4] < .8)
                stays &= cKDTree(markers).query(pieces[:, [0, 2]])[0] > 3.5
                found += (~stays).sum()
                self.scatter[name] = pieces[stays]
            elif len(pieces) and 'Pebble' in name:
                stays = cKDTree(markers).query(pieces[:, [0, 2]])[0] > 3.5
                found += (~stays).sum()
                self.scatter[name] = pieces[stays]
        if found:
            print(f'{self.folder}: {found} plants and stones cleared from the ways')
            forge.scatter(self.folder, self.scatter)

    def firm_up(self, courses):
        """Makes deep snow beside the roads of races shallow: who slips off gets back by himself."""
        names, weights = self.surfaces()
        if not courses or 'drift' not in names:
            return
        drift, snow, side = names.index('drift'), names.index('snow'), weights.shape[1]
        rows, columns = np.mgrid[:side, :side] * (self.size / side)
        off = cKDTree(np.vstack(courses)).query(np.column_stack([columns.ravel(), rows.ravel()]), distance_upper_bound=20)[0].reshape(side, side)
        taken = weights[drift] * np.clip((SHALLOW + 3 - off) / 3, 0, 1)
        if taken.sum() > 1:
            weights = weights.copy()
            weights[drift] -= taken
            weights[snow] += taken
            forge.surfaces(self.folder, weights)

    def dry(self, ways):
        """Turns the mud below ways into dirt, for players who are new here."""
        names, weights = self.surfaces()
        side = weights.shape[1]
        rows, columns = np.mgrid[:side, :side] * (self.size / side)
        off = cKDTree(np.vstack(ways)).query(np.column_stack([columns.ravel(), rows.ravel()]), distance_upper_bound=20)[0].reshape(side, side)
        mud, dirt = names.index('mud'), names.index('dirt')
        taken = np.maximum(weights[mud] - np.clip((off - BESIDE_EASY) / 3 + 1, 0, 1), 0)
        if taken.sum() > 1:
            weights = weights.copy()
            weights[mud] -= taken
            weights[dirt] += taken
            forge.surfaces(self.folder, weights)

    def at(self, x, z):
        return float(self.h[int(round(z * self.cells)), int(round(x * self.cells))])

    def is_free_of_things(self, spot, room):
        return not np.any(np.hypot(*(self.stands[:, :2] - spot).T) < room + self.stands[:, 2] - 3)

    def is_free(self, x, z, room):
        """Level ground without trees and stones, for a vehicle to wait on."""
        if not self.is_free_of_things((x, z), room):
            return False
        return self.steepness(x, z) < .7

    def steepness(self, x, z):
        """Metres between the highest and the lowest ground below a vehicle."""
        around = [self.at(x + a, z + b) for a in (-2.5, 0, 2.5) for b in (-2.5, 0, 2.5)]
        return max(around) - min(around)

    def is_open(self, a, b, room=3.2):
        """Neither a wall nor anything that stands there is between two spots."""
        length = np.hypot(*(b - a))
        along = (self.stands[:, :2] - a) @ ((b - a) / length)
        off = np.hypot(*(self.stands[:, :2] - a - along[:, None] * (b - a) / length).T)
        way = [self.at(*(a + (b - a) * t)) for t in np.linspace(0, 1, int(length) + 2)]
        return np.abs(np.diff(way)).max() < .75 and not np.any((along > 0) & (along < length) & (off < room + self.stands[:, 2] - 3))


def folders():
    """Folders of all levels that one can drive in."""
    return [name for name in sorted(os.listdir(f'{CONTENT}/Levels')) if name not in ('Yard', 'ProvingGround') and os.path.exists(f'{CONTENT}/Levels/{name}/heights.bin')]


def way_of(level, words):
    """A way as points a metre apart."""
    points = []
    for word in words:
        if ':' in word:
            road, part = word.split(':')
            first, last = map(int, part.split('-'))
            line = level.roads[int(road)]
            step = 1 if last >= first else -1
            points += line[first:last + 1] if step > 0 else line[last:first + 1][::-1]
        else:
            points.append(tuple(map(float, word.split(','))))
    points = np.array(points)
    for _ in range(2):        # rounds the corners
        inner = np.column_stack([points[:-1] * .75 + points[1:] * .25, points[:-1] * .25 + points[1:] * .75]).reshape(-1, 2)
        points = np.vstack([points[:1], inner, points[-1:]])
    gone = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(points, axis=0).T))])
    return np.column_stack([np.interp(np.arange(0, gone[-1], 1.0), gone, points[:, i]) for i in (0, 1)])


def firm(level, way, stations):
    """Moves the places of checkpoints out of mud holes: who is put back to one has to get away from it."""
    mud = np.array(level.mud or [(-999, -999, 0)])
    for k, station in enumerate(stations[:-1]):
        for away in (0, 4, -4, 8, -8, 12, -12, 16, -16):
            if np.all(np.hypot(*(mud[:, :2] - way[station + away]).T) > mud[:, 2] + 2):
                stations[k] += away
                break
    return stations


def is_apart(spot, others, least=9):
    """Far enough from other markers that only one of them speaks to who stands there."""
    return all(np.hypot(*(spot - other)) > least for other in others)


def from_own_start(way, circuit, others, least):
    """The same way, begun a little later if another race starts at its beginning."""
    for gone in range(0, 80, 10):
        if is_apart(way[gone], others, least):
            break
    if circuit:
        closing = np.linspace(way[-1], way[0], max(int(np.hypot(*(way[0] - way[-1]))), 1) + 1)[1:-1]
        return np.vstack([way[gone:], closing, way[:gone]]) if gone else way
    return way[gone:]


def marker_of(level, way, kind, first, others):
    """Beside the way's beginning, so that nobody else drives through it, if from there one sees the first checkpoint."""
    if kind == 'race':
        return way[0]
    ahead = way[12] - way[0]
    ahead /= np.hypot(*ahead)
    for back in (0, 4, 8, -4, -8, 12, -12):
        for aside in (6.5, -6.5, 8, -8, 10, -10):
            spot = way[0] + ahead * back + np.array([ahead[1], -ahead[0]]) * aside
            if np.hypot(*(way - spot).T).min() > 5.5 and level.is_free(*spot, 4) and level.is_open(spot, first) and is_apart(spot, others):
                return spot
    return next((way[gone] for gone in range(0, 80, 10) if is_apart(way[gone], others)), way[0])


def is_in_view(way, marker, spot):
    """Whether something there stands before the camera that follows who starts: behind him, or right beside him."""
    ahead = (way[10] - way[0]) / np.hypot(*(way[10] - way[0]))
    offs = [spot - start for start in (way[0], marker)]
    return any(-18 < off @ ahead < 1 and abs(off[0] * ahead[1] - off[1] * ahead[0]) < 6 for off in offs)


def waiting_of(level, marker, ways, vehicle):
    """Where somebody waits who looks at a marker: 2 to 3 m beside its ring, as far from all ways as there is room."""
    best, found = 3.0, None
    for away in (4.6, 5.0, 5.4):
        for a in np.linspace(0, 2 * np.pi, 36, endpoint=False):
            spot = marker + away * np.array([np.sin(a), np.cos(a)])
            room = np.hypot(*(ways - spot).T).min()
            ground = [level.at(*(spot + (x, z))) for x in (-.5, 0, .5) for z in (-.5, 0, .5)]
            if room > best and max(ground) - min(ground) < .4 and level.is_free_of_things(spot, 1.2) and level.is_open(marker, spot, 1.2) and np.hypot(*(spot - vehicle)) > 5:
                best, found = room, (*spot, np.degrees(a))
    return found


def list_of(level, markers):
    """Where the level shows the list of its missions: near its start, beside all roads and markers."""
    x, z, heading = level.starts[0]
    roads, others = np.vstack([*level.roads.values(), [(-999, -999)]]), np.array(markers)
    for away in range(12, 40, 2):
        for aside in range(-90, 91, 10):
            turn = np.radians(heading + aside)
            spot = np.array([x + away * np.sin(turn), z + away * np.cos(turn)])
            if (level.is_free(*spot, 5) and np.hypot(*(roads - spot).T).min() > 7 and np.hypot(*(others - spot).T).min() > 14
                    and min(np.hypot(a - spot[0], b - spot[1]) for a, b, _ in level.starts) > 10):
                return ['[list MissionInfo]\nmarker %.1f %.1f\n' % tuple(spot)]
    return []


def read(path):
    section = None
    for number, line in enumerate(open(path), 1):
        words = line.split('#')[0].split()
        if line.startswith('['):
            section = line.strip()[1:-1].split()
        elif words:
            yield section, number, words


def write_daily(events, lists):
    """A line for each day: kind, level, place in that level's list of the kind, vehicle, and the mission's name for who reads it."""
    places = {name: (i % 3, i // 3 + 1, place) for i, names in enumerate(lists) for place, (_, _, name) in enumerate(sorted(names))}
    os.makedirs(f'{CONTENT}/Daily', exist_ok=True)
    with open(f'{CONTENT}/Daily/events.txt', 'w') as f:
        f.write('# Made by art/levels/missions.py: kind, level, place in its list, vehicle, mission\n[events]\n')
        for mission, vehicle in events:
            f.write('%d %d %d ' % places[mission] + f'{vehicle} {mission}\n')


def renew(path, texts):
    """Puts missions in the place of those that had their names."""
    text = open(path).read()
    for new in texts:
        head = re.escape(new.split('\n')[0])
        text, found = re.subn(rf'^{head}\n.*?(?=\n\n|\n?\Z)', lambda _: new.rstrip('\n'), text, flags=re.M | re.S)
        if not found:
            raise SystemExit(f'{path} has no {head}')
    with open(path, 'w') as f:
        f.write(text)


def markers_of(path, but):
    """Where the missions of a level begin, but for some."""
    found = re.findall(r'^\[\S+ (\w+)\]\n(?:.+\n)*?marker (\S+) (\S+)', open(path).read(), re.M)
    return [np.array([float(x), float(z)]) for title, x, z in found if title not in but]


def main(only=()):
    levels, markers, ways, courses, firm_ways, daily, lists = {}, {}, {}, {}, {}, [], []
    for section, line, words in read(f'{HERE}/missions.txt'):
        if section == ['Daily']:
            daily.append(words)
            continue
        number, name = section
        kind, index, title = words[:3]
        if only and f'{name}_{title}' not in only:
            continue
        values = dict(word.split('=') for word in words[3:] if '=' in word)
        value = lambda key, missing=0: int(values.get(key, missing))
        story = kind == 'story'
        kind = values.get('kind', kind)
        if int(number) not in levels:
            levels[int(number)] = Level(name), [], ([], [], [])
        level, texts, infos = levels[int(number)]
        if kind == 'derby':
            # Everybody starts on a ring round the marker.
            middle, radius = np.array([float(v) for v in words[-1].split(',')]), value('radius')
            way = middle + .43 * radius * np.column_stack([np.sin(np.linspace(0, 2 * np.pi, 80)), np.cos(np.linspace(0, 2 * np.pi, 80))])
        else:
            way = way_of(level, [word for word in words[3:] if '=' not in word])
        laps = value('laps')
        circuit = laps > 1
        if only and int(number) not in markers:
            markers[int(number)] = markers_of(f'{level.folder}/missions.txt', [name_.split('_')[1] for name_ in only])
        others = markers.setdefault(int(number), [])
        if kind == 'race':
            # Who drives to somebody who waves at him often stops a little before him.
            way = from_own_start(way, circuit, others, 15 if story else 9)
        every = value('every', 100)
        # The first is near enough to show which way it goes. The last stands at the end; on a circuit a little before the marker, which closes the round.
        first, last = min(every, 40), len(way) - 1 - (25 if circuit else 0)
        count = max(1, round((last - first) / every))
        stations = np.linspace(first, last, count + 1).astype(int)
        if 'lorry' in values or value('search'):
            stations = stations[-1:]
        if kind == 'run':
            stations = firm(level, way, stations)
        spots = way[stations]
        if kind == 'derby':
            # In this order the places stay 14 m apart when the game moves each vehicle by its offset on a grid.
            spots, marker = way[np.linspace(0, len(way) - 1, 9).astype(int)[[5, 0, 3, 2, 6, 4, 1, 7, 8]]], middle
        if 'marker' in values:
            marker = np.array([float(v) for v in values['marker'].split(',')])
        elif kind != 'derby':
            marker = marker_of(level, way, kind, spots[0], others)
        others.append(marker)
        if kind in ('run', 'race'):        # who crawls wants stones
            whole = np.vstack([way, np.linspace(way[-1], way[0], 20)]) if circuit else way
            ways.setdefault(int(number), []).append(whole)
        if kind == 'race' or value('firm'):
            courses.setdefault(int(number), []).append(whole)
        if value('firm'):
            firm_ways.setdefault(int(number), []).append(whole)
        stops = [(x, level.at(x, z), z) for x, z in [marker, *spots[:-1]]]
        distance = len(way) if 'lorry' in values else round(float(np.linalg.norm(np.diff(stops, axis=0), axis=1).sum()))
        figures = [f'{key} {values[key]}' for key in ('time', 'monster', 'snowtyres', 'stock', 'par', 'reward', 'rivals', 'skill', 'laps', 'wide') if key in values]
        out = [f'[{kind} {title}]', f'number {index}', *figures, f'distance {distance}', 'marker %.1f %.1f %.0f' % (*marker, np.degrees(np.arctan2(*(way[10] - way[0]))) % 360)]
        stops = ['check %.1f %.1f' % tuple(spot) for spot in spots[:-1]] + ['end %.1f %.1f' % tuple(spots[-1])]
        if kind == 'derby':
            out += stops[:-1] + ['arena %.1f %.1f %d' % (*middle, radius + 4)]
        else:
            # The way to each checkpoint stands before it, with a point each 8 m; on a circuit there is one more, back to the marker.
            line, gone = range(0, len(way), 8), -1
            for station, stop in zip([*stations, len(way)], [*stops, None]):
                leg = [i for i in line if gone < i <= station]
                out += ['way ' + '  '.join('%.1f %.1f' % tuple(way[i]) for i in leg)] * bool(leg) + [stop] * bool(stop)
                gone = station
        if value('search'):
            out = [line for line in out if not line.startswith('way ')]
        out += [how for how in ('once', 'strict', 'night', 'search', 'trailer', 'unmarked', 'wreck') if value(how)]
        for spot in values.get('slides', '').split(',') if 'slides' in values else []:
            road, point = map(int, spot.split(':'))
            out.append('slide %.1f %.1f' % level.roads[road][point])
        out += [f'{how} {name_}' for how in ('adds', 'hides', 'renews') for name_ in values.get(how, '').split(',') if name_]
        if story:
            out[:2] = [f'[story-{kind} {title}]', f'number {index}'] + [f'{key} {value(key)}' for key in ('track', 'id', 'stage')]
            out += ['wants ' + wish.replace(':', ' ') for wish in values.get('wants', '').split(',') if wish]
            out.append('who ' + values['who'].replace(':', ' '))
            if 'against' in values:
                out.append(f'against {values["against"]}')
            if 'enough' in values:
                out.append(f'enough {values["enough"]}')
            if 'lorry' in values:
                out.append(f'lorry {values["lorry"]}')
            vehicle = np.array((-999, -999))
            if 'vehicle' in values:
                ring = [marker + 9 * np.array([np.sin(a), np.cos(a)]) for a in np.linspace(0, 2 * np.pi, 24)]
                beside = [spot for spot in ring if level.is_free(*spot, 4) and np.hypot(*(way - spot).T).min() > 5 and (spot - marker) @ (spots[0] - marker) < 4 * np.hypot(*(spots[0] - marker))]
                # The player's own truck waits there during the mission.
                beside.sort(key=lambda spot: is_in_view(way, marker, spot))
                # Between cliffs there may only be room on the way that leads to the marker.
                vehicle = beside[0] if beside else min((spot for spot in ring if np.hypot(*(way - spot).T).min() > 5), key=lambda spot: level.steepness(*spot))
                if 'parked' in values:
                    vehicle = np.array([float(v) for v in values['parked'].split(',')])
                out.append('vehicle %s %.1f %.1f' % (values['vehicle'], *vehicle))
            if 'afterwards' in values:
                out.append('afterwards ' + values['afterwards'].replace(',', ' '))
            roads = [way_of(level, [f'{road}:0-{len(line) - 1}']) for road, line in level.roads.items() if len(line) > 1]
            place = waiting_of(level, marker, np.vstack([way, *roads, *ways.get(int(number), [])]), vehicle)
            if place:
                out.append('person %.1f %.1f %.0f' % place)
            texts.append('\n'.join(out) + '\n')
            print(f'{name} {title}: {len(way)} m, part of track {value("track")}')
            continue
        texts.append('\n'.join(out) + '\n')
        # Menus list runs and crawls by number, races and derbies from the easiest on.
        infos[KINDS[kind]].append((value('skill') if KINDS[kind] else 0, int(index), f'{name}_{title}'))
        print(f'{name} {title}: {len(way)} m, {len(spots)} checkpoints, marker {np.hypot(*(way - marker).T).min():.0f} m beside')
    if only:
        for number, (level, texts, _) in levels.items():
            if number in ways:
                level.clear(ways[number], courses.get(number), markers[number])
            renew(f'{level.folder}/missions.txt', texts)
        return
    for number in range(1, LEVELS + 1):
        lists += levels[number][2] if number in levels else ([], [], [])
        if number in levels:
            level, texts, _ = levels[number]
            level.clear(ways[number], courses.get(number), markers[number], firm_ways.get(number))
            level.firm_up(courses.get(number))
            if number in firm_ways:
                level.dry(firm_ways[number])
            with open(f'{level.folder}/missions.txt', 'w') as f:
                f.write('# Made by art/levels/missions.py\n' + '\n'.join(texts + list_of(level, markers[number])))
    write_daily(daily, lists)


if __name__ == '__main__':
    sys.exit(main(sys.argv[1:]))
