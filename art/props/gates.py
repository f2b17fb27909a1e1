"""A field gate on a spring: pushed from its front it swings away and falls shut behind who drove through; from behind it holds.

    blender -b --factory-startup -P art/props/gates.py
"""
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from people import dyed
from props import Shape, bake, plank, rod
from shape import block, levels, node, save

WIDE, HIGH = 3.2, 1.25


def leaf(fine):
    """Five bars and their braces; it hangs at x = 0."""
    s = sum((plank((WIDE - .12, .085, .030), (WIDE / 2 + .02, y, 0), 'PropPaleWood') for y in ((.28, .46, .66, .90, HIGH - .04) if fine else (.37, .66, 1.06))), Shape())
    for x in (.09, WIDE - .07, WIDE / 2) if fine else (.09, WIDE - .07):
        s = s + plank((.085, HIGH - .20, .045), (x, .72, .012), 'PropPaleWood')
    if fine:
        for a, b in (((.10, .26), (WIDE / 2, 1.18)), ((WIDE / 2, 1.18), (WIDE - .10, .26))):
            s = s + rod((a[0], a[1], -.028), (b[0], b[1], -.028), .024, 4, material='PropPaleWood')
        # The spring that pulls it shut, and a red board on the side that opens.
        s = s + rod((-.06, 1.02, -.05), (.62, 1.02, -.045), .018, 6, material='PropSteel') + props.plain_box((.46, .17, .012), (WIDE / 2, .78, -.040), material='PropRed') + props.plain_box((.30, .045, .004), (WIDE / 2, .78, -.049), material='PropWhite')
    return s


if __name__ == '__main__':
    props.rng = np.random.default_rng(5)
    posts = [sum((props.pole((x, -.5, 0), (x, 1.48, 0), .095, n) for x in (-WIDE / 2 - .10, WIDE / 2 + .10)), Shape()) for n in (9, 5)]
    posts = [bake(posts[0], .5), posts[1]]
    hinge = (-WIDE / 2, 0., 0.)
    hung = levels('Leaf', [bake(leaf(True), .5), leaf(False)])
    hung[0].position = hinge
    text = '''[.]
OneSidedColliderTrigger.ColliderToManipulate = Bar
OneSidedColliderTrigger.leaf = Leaf

[Bar]
layer = 2'''
    save('Props/SpringGate', levels('Model', posts, [block(f'{i}', (.2, 1.6, .2), (x, .7, 0)) for i, x in enumerate((-WIDE / 2 - .1, WIDE / 2 + .1))]) + hung + [node('Bar', children=[block('Bar', (WIDE, HIGH, .08), (0, HIGH / 2, 0))])], text)
    size = np.ptp(posts[0].p, axis=0)
    print(f'Props/SpringGate: {posts[0].triangles + leaf(True).triangles} {posts[1].triangles + leaf(False).triangles}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m')
