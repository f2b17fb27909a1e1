"""The proving ground: flat strips of each surface, ramps, a ledge, a pool, a wall and, on the fine terrain only, rough tracks, to tune vehicles on."""
import gzip
import math
import os
import sys
import numpy as np

root = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..')
sys.path[:0] = [os.path.join(root, 'forge'), os.path.join(root, 'levels')]
import glb
import level
from layers import sections

SIDE, SIZE = 1401, 1400
FOLDER = 'content/Levels/ProvingGround'
STRIPS = ['tarmac', 'gravel', 'dirt', 'grass', 'mud', 'sand', 'snow', 'ice']


def solid(name, profile, width):
    """A closed block through a profile of (z, y) points that runs clockwise seen from +x, `width` metres wide."""
    n = len(profile)
    points, faces = [], []
    for i in range(n):
        (z0, y0), (z1, y1) = profile[i], profile[(i + 1) % n]
        a = len(points)
        points += [(-width / 2, y0, z0), (width / 2, y0, z0), (width / 2, y1, z1), (-width / 2, y1, z1)]
        faces += [(a, a + 2, a + 1), (a, a + 3, a + 2)]
    for side in (-1, 1):
        a = len(points)
        points += [(side * width / 2, y, z) for z, y in profile]
        faces += [(a, a + i + 1, a + i) if side > 0 else (a, a + i, a + i + 1) for i in range(1, n - 1)]
    p, f = np.array(points, float), np.array(faces)
    middle = p.mean(0)
    normal = np.cross(p[f[:, 1]] - p[f[:, 0]], p[f[:, 2]] - p[f[:, 0]])
    out = np.einsum('ij,ij->i', normal, p[f].mean(1) - middle) < 0
    f[out] = f[out][:, ::-1]
    corners = f.reshape(-1)
    normal = np.cross(p[f[:, 1]] - p[f[:, 0]], p[f[:, 2]] - p[f[:, 0]])
    normal /= np.linalg.norm(normal, axis=1, keepdims=True)
    part = glb.Part(glb.material('PropConcrete', (.55, .54, .52, 1), 0, .9), np.arange(len(corners)).reshape(-1, 3), p[corners],
                    np.repeat(normal, 3, 0), p[corners][:, [2, 0]] / 4)
    glb.write(f'{FOLDER}/{name}.glb', [glb.Node('Block', [part], [glb.Node('Solid_Block', [part])])])


os.makedirs(FOLDER, exist_ok=True)
for degrees in (10, 20, 30, 40):
    a = math.radians(degrees)
    run, rise = 60 * math.cos(a), 60 * math.sin(a)
    # A level top 20 m long, then straight down.
    solid(f'Ramp{degrees}', [(0, -.5), (0, 0), (run, rise), (run + 20, rise), (run + 20, -.5)], 20)
solid('Ledge', [(-40, -.5), (-40, 0), (-20, 2), (0, 2), (0, -.5)], 12)
solid('Wall', [(-.5, -.5), (-.5, 3), (.5, 3), (.5, -.5)], 20)

z, x = np.mgrid[0:SIDE, 0:SIDE].astype(float) * SIZE / (SIDE - 1)
ground = np.zeros((SIDE, SIDE))
# The world's origin must not be drivable: the border rises.
edge = np.minimum.reduce([x, z, SIZE - x, SIZE - z])
ground += np.clip(40 - edge, 0, 40) ** 2 / 40
bank = np.clip(np.minimum(z - 150, 200 - z) / 12, 0, 1) * np.clip((12 - abs(x - 1160)) / 4, 0, 1)
ground -= 1.05 * bank * bank * (3 - 2 * bank)
level.heights(FOLDER, ground)

# Rough tracks, 12 m wide, from south to north; the game reads these heights in place of the flat ones.
turn, left = 2 * np.pi * z, np.sign(x % 40 - 20)
lanes = {
    460: .05 * np.sin(turn / 4),                                          # washboard
    500: -.28 * np.clip(np.sin(turn / 9) * np.cos((x - 500) * .5 + np.floor(z / 9) * 2), 0, 1) ** 2,   # potholes
    540: .32 * np.clip(np.sin(turn / 8) * left, 0, 1) ** 2,               # humps under one wheel after the other
    580: .45 * (1 - np.cos(turn / 16)) / 2,                               # long waves
    620: .9 * (1 - np.cos(turn / 60)) / 2,                                # crests
}
fine = ground.copy()
for middle, rough in lanes.items():
    edge = np.clip((7 - abs(x - middle)) / 2, 0, 1) * np.clip(np.minimum(z - 400, 900 - z) / 8, 0, 1)
    fine += np.round(rough * edge, 3)
os.makedirs('content/ter', exist_ok=True)
with open('content/ter/ProvingGround.bytes.gz', 'wb') as file, gzip.GzipFile('', 'wb', 9, file, mtime=0) as packed:
    packed.write(np.array([SIDE, SIDE], '<i4').tobytes() + (fine / 200).astype('<f4').tobytes())

cells = 1024
z, x = (np.mgrid[0:cells, 0:cells] + .5) * SIZE / cells
weights = [np.zeros((cells, cells)) for _ in STRIPS]
weights[1] += .01
for i in range(8):
    weights[i][(abs(x - 100 - 40 * i) <= 15) & (z >= 100) & (z <= 1000)] = 10
weights[0][(abs(x - 700) <= 100) & (abs(z - 200) <= 100)] = 10
level.surfaces(FOLDER, weights)
level.scatter(FOLDER, {})
P = 'Levels/ProvingGround'
level.text(FOLDER, f'''
# Made by art/levels/proving.py
[level]
number = 0
size = {SIZE}

[light day]
sunHeading = 140
sunHeight = 42
sun = 1.0 0.95 0.86
fogDensity = 0.0006
clouds = 0.3

[light night]
sunHeading = 200
sunHeight = 35
sun = 0.05 0.06 0.09
zenith = 0.004 0.007 0.016
horizon = 0.012 0.016 0.026
ground = 0.004 0.005 0.006
fog = 0.01 0.013 0.02
fogDensity = 0.001
stars = 1

{sections(STRIPS, grass=dict(grass=.2), snow=dict(deform=150, rut=.2))}
[start]
100 0 110 0
''' + ''.join(f'{140 + 40 * i} 0 110 0\n' for i in range(7)) + f'''700 0 200 0
1100 0 140 0

[water]
1160 -0.05 175 24 1.2 50 0

[place]
''' + ''.join(f'{P}/Ramp{d} {900 + 40 * i} 0 100 0 1\n' for i, d in enumerate((10, 20, 30, 40))) + f'''{P}/Ledge 1100 0 200 0 1
{P}/Wall 1220 0 300 0 1
Props/SpringGate 120 0 150 0 1
Towables/Runabout 106 0.1 112 0 1 BasicCarController.torque=450 BasicCarController.antiRollForce=1500
''')
