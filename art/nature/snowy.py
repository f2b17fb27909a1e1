"""Plants of the north under snow: spruces that carry it, willow twigs, grass that stands out of it. Their pictures are their own.

    python3 art/nature/snowy.py
"""
import math
import os
import numpy as np
from scipy.ndimage import gaussian_filter
import far
import foliage
import plants
import shape
from foliage import FIELD, FIELDS, Sheet
from shape import hull, lathe, save
import glb

for name in ('FoliageSnow', 'FoliageSnowFar'):
    shape.MATERIALS[name] = glb.material(name, (1, 1, 1, 1), 0, .85, double=True)
SIDE = 384                  # of a whole plant's picture
PLANTS = {
    'SpruceSnow': (lambda f: plants.spruce(61, 8.6, 2.1, .08, 19, .62, .80, .22, .1, hanging=30 * f), (.18, 8)),
    'SpruceSnowTall': (lambda f: plants.spruce(62, 12.5, 2.6, .08, 25, .66, .80, .22, .1, hanging=40 * f), (.24, 12)),
    'SpruceSnowYoung': (lambda f: plants.spruce(63, 3.6, 1.2, .08, 13, .55, .85, .2, .2, hanging=18 * f), (.10, 3)),
    'Willow': (lambda f: twigs(64, 1.5, 11 if f else 4), None),
}
GROUND = {'GrassFrost': ('drygrass', .8, .55, 3), 'WillowLow': ('twig', .9, .55, 3)}


def twigs(seed, tall, count):
    """Rods that stand up in a star from one foot."""
    q = plants.Plant(seed)
    q.crown((0, tall * .3, 0), (tall * .8, tall * .8, tall * .8))
    for i in range(count):
        a = i * 2.39996
        way = np.array((math.cos(a) * .55, 1, math.sin(a) * .55)) * ((.3, 1, .3) if i % 3 == 0 else (1, 1, 1))
        q.card('twig', np.array((math.cos(a), 0, math.sin(a))) * .12 - (0, .06, 0), way, (-math.sin(a), 0, math.cos(a)), tall * q.rng.uniform(.7, 1.05), tall * .75, tone=q.rng.uniform(.85, 1.1), wind=.8)
    return q


def heap(s, x, y, size):
    """A pillow of snow: blue where it turns away from the light."""
    for part, tone in ((1, (.74, .81, .90)), (.84, (.88, .92, .96)), (.6, (.97, .98, .99))):
        turn = np.linspace(0, 2 * math.pi, 9)[:-1]
        r = size * part * s.rng.uniform(.85, 1.12, 8)
        s.shape([(x + a * math.cos(t) - size * .12 * (1 - part), y + a * math.sin(t) + size * .2 * (1 - part)) for a, t in zip(r, turn)], tone)


def frosted(image, seed):
    """Snow lies on twigs in soft drifts that follow them, thick in one place and gone in the next."""
    r, side = np.random.default_rng(seed), len(image)
    patches = lambda size: (lambda n: n / n.std())(gaussian_filter(r.normal(0, 1, (side, side)), side * size, mode='wrap'))  # noqa: E731
    green = image[:, :, 3]
    thick = gaussian_filter(green, side * .007)
    lies = np.clip(.34 + .62 * patches(.020) + .36 * patches(.008) + 1.0 * (thick - .55), 0, 1) * np.clip((thick - .25) * 5, 0, 1)
    lies = lies * lies * (3 - 2 * lies)
    # Blue where it turns away from the light.
    bulge = gaussian_filter(lies, side * .006)
    lit = np.clip(.62 + 26 * (np.roll(bulge, -side // 160, 0) - bulge) + .10 * patches(.005), 0, 1)[:, :, None]
    snow = np.array((.78, .85, .93)) * (1 - lit) + np.array((.97, .98, .99)) * lit
    share = lies[:, :, None] * (1 - .15 * green[:, :, None] * np.clip(patches(.004), 0, 1)[:, :, None])
    return np.dstack([image[:, :, :3] * (1 - share) + snow * share, np.maximum(green, np.clip(lies * 2 - .7, 0, 1))])


def twig(s):
    """Willow rods, reddish brown where they are young."""
    def grow(x, y, a, long, wide, depth):
        s.blade(x, y, a, long, wide, s.vary(((.30, .25, .215), (.35, .26, .21), (.40, .275, .215), (.45, .33, .26))[3 - depth], .12), curl=s.rng.uniform(-.25, .25), tip=1.15, base=.85)
        if depth:
            for k in range(5):
                t = .2 + .17 * k + s.rng.uniform(-.05, .05)
                grow(x + math.cos(a) * long * t, y + math.sin(a) * long * t, a + (1 if k % 2 else -1) * s.rng.uniform(.3, .6), long * (1 - t * .5) * .56, wide * .66, depth - 1)
    for lean in (-.34, 0, .3):
        grow(.5 + lean * .1, 0, math.pi / 2 - lean, .86, .026, 3)


def drygrass(s):
    foliage.tuft(s, np.array((.60, .535, .43)), 70, .93, .016, .6, 1.25)
    for _ in range(26):
        heap(s, .5 + s.rng.normal(0, .17), s.rng.uniform(0, .07), s.rng.uniform(.03, .06))


def dress(s):
    s = s.copy()
    s.m = np.where(s.m == 'FoliageFar', 'FoliageSnowFar', 'FoliageSnow').astype(object)
    s.c[:, :3] = s.c[:, :3].clip(0, 1)
    return s


def main():
    picture = np.zeros((FIELD * 4, FIELD * 4, 4))
    for name, paint in (('spruce', foliage.spruce), ('twig', twig), ('drygrass', drygrass), ('bark', None)):
        i = FIELDS.index(name)
        if paint:
            sheet = Sheet(i + 60)
            paint(sheet)
            image = sheet.image()
            field = foliage.spread(frosted(image, i) if name == 'spruce' else image)
        else:
            field = foliage.bark(np.random.default_rng(i))
        picture[i // 4 * FIELD:i // 4 * FIELD + FIELD, i % 4 * FIELD:i % 4 * FIELD + FIELD] = field
    picture = picture.reshape(FIELD * 2, 2, FIELD * 2, 2, 4).mean((1, 3))
    foliage.write(os.path.join(foliage.OUT, 'snowy.webp'), picture)
    # All whole plants stand in one row.
    whole = np.zeros((SIDE, SIDE * len(PLANTS), 4))
    for i, (name, (build, trunk)) in enumerate(PLANTS.items()):
        near = build(True)
        # Seen whole, a fir shows its tiers: the twigs that hang before the trunk would hide them.
        whole[:, i * SIDE:(i + 1) * SIDE] = foliage.spread(far.paint((build(False) if trunk else near).shape, picture, SIDE, .013 if trunk else .018, True))
        last = dress(plants.far(i, near, len(PLANTS), 1))
        mid = last if trunk else dress(build(False).shape)
        children = [hull('Trunk', lathe([(trunk[0], -.2), (trunk[0] * .5, trunk[1] * .8)], 6, 'y'))] if trunk else []
        text = f'[.]\nPhysicalTree.isRock = false\n\n[Tree]\nDestructibleTree.scaleMult = {trunk[1] / 10:g}' if trunk else None
        save(f'Nature/{name}', shape.levels('Tree' if trunk else 'Plant', [dress(near.shape), mid, last], children), text)
        size = np.ptp(near.shape.p, axis=0)
        print(f'Nature/{name}: {near.shape.triangles} {mid.triangles} {last.triangles}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m')
    foliage.write(os.path.join(foliage.OUT, 'snowyfar.webp'), whole, 84)
    for k, (name, (field, wide, tall, count)) in enumerate(GROUND.items()):
        near, mid, last = (dress(plants.bush(70 + k, field, wide, tall, n, True).shape) for n in (count, 2, 1))
        save(f'Nature/{name}', shape.levels('Plant', [near, mid, last]))
        print(f'Nature/{name}: {near.triangles} {mid.triangles} {last.triangles}  {wide:.1f} x {tall:.1f} m')


if __name__ == '__main__':
    main()
