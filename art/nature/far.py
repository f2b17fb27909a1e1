"""Takes the pictures that stand for plants in the distance: leaves without light, cut out.

    blender -b --factory-startup -P art/nature/far.py
"""
import os
import sys
import tempfile
import bpy
import numpy as np
from mathutils import Vector

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
import foliage
import plants
import sheet

SIDE = 256


def take(trees, columns, rows, file, side=SIDE):
    """Pictures of models, named by their paths below Nature or by whole ones, `columns` in a row. `trees` says how each was built."""
    bpy.ops.wm.read_factory_settings(use_empty=True)
    scene, made, textures = bpy.context.scene, {}, sheet.library()
    scene.render.engine, scene.cycles.samples, scene.cycles.use_denoising = 'CYCLES', 20, False
    scene.cycles.transparent_max_bounces, scene.cycles.max_bounces = 32, 32
    scene.render.film_transparent, scene.view_settings.view_transform = True, 'Standard'
    scene.render.resolution_x = scene.render.resolution_y = side
    scene.cycles.pixel_filter_type = 'BOX'
    camera = bpy.data.cameras.new('camera')
    camera.type = 'ORTHO'
    eye = bpy.data.objects.new('camera', camera)
    scene.collection.objects.link(eye)
    scene.camera = eye
    out = np.zeros((side * rows, side * columns, 4))
    with tempfile.TemporaryDirectory() as folder:
        for i, (name, build) in enumerate(trees.items()):
            sheet.load(os.path.join(sheet.CONTENT, 'Nature', name + '.glb'), 0, textures, made, flat=True)
            points = build(True).shape.p
            wide, tall = np.abs(points[:, [0, 2]]).max(), points[:, 1].max()
            size = max(2 * wide, tall)
            camera.ortho_scale = size / .98
            eye.location, eye.rotation_euler = Vector((0, -100, size * (.49 - .0) / .98 + 0)), (np.pi / 2, 0, 0)
            scene.render.filepath = os.path.join(folder, name + '.png')
            bpy.ops.render.render(write_still=True)
            picture = bpy.data.images.load(scene.render.filepath)
            pixels = np.array(picture.pixels[:]).reshape(side, side, 4)[::-1]
            pixels[:, :, 3] = np.clip(pixels[:, :, 3] * 1.35, 0, 1)      # thin twigs would vanish under the cut
            out[i // columns * side:(i // columns + 1) * side, i % columns * side:(i % columns + 1) * side] = foliage.spread(pixels)
            for o in list(bpy.data.objects):
                if o is not eye:
                    bpy.data.objects.remove(o)
    foliage.write(os.path.join(foliage.OUT, file), out, 84)


if __name__ == '__main__':
    take({name: build for name, (build, _) in plants.PLANTS.items()}, plants.FAR, plants.FAR_ROWS, 'far.webp')
