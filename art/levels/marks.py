"""Tracks, puddles, litter and whatever else lies on the ground of a level: one model that follows the land, in squares that aren't drawn from afar."""
import os
import sys
import numpy as np

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', 'forge'))
from shape import Shape, levels, save  # noqa: E402
from land import even  # noqa: E402

SQUARE, LIFT = 56, .012
# Where `textures/marks.py` draws them: left edge, width, and how many metres the whole height of the picture covers.
STRIPS = {'tread': (0, .125, 2.9), 'worn': (.125, .125, 5.0), 'rubber': (.25, .125, 6.0), 'swept': (.375, .125, 5.0)}
PATCHES = {'puddle': (.5, 0), 'puddleLong': (.75, 0), 'oil': (.5, .25), 'straw': (.75, .25), 'litter': (.5, .5), 'clods': (.75, .5), 'steps': (.5, .75), 'shade': (.75, .75)}
WET = {'puddle', 'puddleLong'}


class Marks:
    def __init__(self, land, material='MarkEarth', seed=5, free=None, step=.9):
        """`free` tells for x and z where marks show: 0 where water lies. Every `step` metres they follow the ground: on level ground a few do."""
        self.land, self.material, self.rng, self.squares, self.free, self.step = land, material, np.random.default_rng(seed), {}, free, step

    def _keep(self, points, uv, strength, wet, rows, columns):
        """Cuts a sheet into its squares."""
        y = self.land.at(points[..., 0], points[..., 1]) + LIFT
        p = np.stack([points[..., 0], y, points[..., 1]], -1)
        if self.free:
            strength = strength * self.free(points[..., 0], points[..., 1])
        keys = (points[:-1, 0] // SQUARE).astype(int)
        first = 0
        while first < rows - 1:
            last = first + 1
            while last < rows - 1 and (keys[last] == keys[first]).all():
                last += 1
            n = (last - first + 1) * columns
            i, j = np.meshgrid(np.arange(last - first), np.arange(columns - 1), indexing='ij')
            a = (i * columns + j).ravel()
            f = np.concatenate([np.column_stack([a, a + 1, a + columns + 1]), np.column_stack([a, a + columns + 1, a + columns])])
            part = slice(first, last + 1)
            q = p[part].reshape(-1, 3)
            if np.cross(q[f[0, 1]] - q[f[0, 0]], q[f[0, 2]] - q[f[0, 0]])[1] < 0:
                f = f[:, ::-1]
            colour = np.column_stack([strength[part].reshape(-1), np.zeros(n), np.zeros(n), np.ones(n)])
            self.squares.setdefault(tuple(keys[first]), []).append(Shape(q, f, 'MarkWater' if wet else self.material, uv[part].reshape(-1, 2), colour, normal=np.tile((0, 1.0, 0), (n, 1))))
            first = last

    def strip(self, line, kind='tread', wide=.34, strength=1.0, fade=2.5, columns=2, flip=False, step=None):
        """Along a line; it fades out at its ends."""
        step = step or self.step
        line = even(np.asarray(line, float), step)
        if len(line) < 4:
            return
        way = np.gradient(line, axis=0)
        way /= np.hypot(*way.T)[:, None]
        side = np.column_stack([way[:, 1], -way[:, 0]])
        t = np.linspace(-.5, .5, columns)
        points = line[:, None] + side[:, None] * (t * wide)[None, :, None]
        far = np.arange(len(line)) * step
        x, w, long = STRIPS[kind]
        u = x + w * (.02 + .96 * (.5 - t if flip else t + .5))
        uv = np.stack(np.broadcast_arrays(u[None], (far / long + self.rng.random())[:, None]), -1)
        ends = np.clip(np.minimum(far, far[-1] - far) / max(fade, .01), 0, 1)
        self._keep(points, uv, np.broadcast_to((strength * ends)[:, None], points.shape[:2]), False, len(line), columns)

    def wheels(self, line, gauge=1.62, kind='tread', wide=.34, strength=1.0):
        """Both tracks of a vehicle."""
        line = even(np.asarray(line, float), .8)
        way = np.gradient(line, axis=0)
        way /= np.maximum(np.hypot(*way.T), 1e-6)[:, None]
        side = np.column_stack([way[:, 1], -way[:, 0]]) * gauge / 2
        for s in (-1, 1):
            self.strip(line + s * side, kind, wide, strength, flip=s < 0)

    def patch(self, kind, x, z, size, heading=None, stretch=1.0, strength=1.0, cell=None):
        """A spot of `size` metres, turned by chance unless told otherwise; it follows the ground every `cell` metres."""
        a = np.radians(self.rng.uniform(0, 360) if heading is None else heading)
        cell = cell or 1.9 * self.step
        n = max(2, int(np.ceil(size * max(stretch, 1) / cell)) + 1)
        t = np.linspace(-.5, .5, n)
        v, u = np.meshgrid(t, t, indexing='ij')
        ahead, side = np.array((np.sin(a), np.cos(a))), np.array((np.cos(a), -np.sin(a)))
        points = np.array((x, z)) + u[..., None] * size * side + v[..., None] * size * stretch * ahead
        i, j = PATCHES[kind]
        uv = np.stack([i + .25 * (.012 + .976 * (u + .5)), j + .25 * (.012 + .976 * (v + .5))], -1)
        # A patch stays whole, in the square of its middle.
        middle = np.array((x, z)) // SQUARE
        before = self.squares
        self.squares = {}
        self._keep(points, uv, np.full((n, n), float(strength)), kind in WET, n, n)
        parts = sum(self.squares.values(), [])
        self.squares = before
        self.squares.setdefault(tuple(middle.astype(int)), []).extend(parts)

    def build(self, folder, model='Marks'):
        """Writes the model, and returns its place for level.txt."""
        objects = []
        for i, parts in enumerate(self.squares.values()):
            objects += levels(f'Marks{i}', [sum(parts, Shape()), Shape()])
        name = f'Levels/{os.path.basename(folder)}/{model}'
        save(name, objects, '\n\n'.join(f'[Marks{i}]\nMeshRenderer.CastShadows = false' for i in range(len(self.squares))))
        print(f'{name}: {sum(p.triangles for parts in self.squares.values() for p in parts)} triangles in {len(self.squares)} pieces')
        return f'{name} 0 0 0 0 1'
