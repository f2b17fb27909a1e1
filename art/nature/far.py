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

bpy.ops.wm.read_factory_settings(use_empty=True)
scene, made, textures = bpy.context.scene, {}, sheet.library()
scene.render.engine, scene.cycles.samples, scene.cycles.use_denoising = 'CYCLES', 32, False
scene.cycles.transparent_max_bounces, scene.cycles.max_bounces = 32, 32
scene.render.film_transparent, scene.view_settings.view_transform = True, 'Standard'
scene.render.resolution_x = scene.render.resolution_y = SIDE
scene.cycles.pixel_filter_type = 'BOX'
camera = bpy.data.cameras.new('camera')
camera.type = 'ORTHO'
eye = bpy.data.objects.new('camera', camera)
scene.collection.objects.link(eye)
scene.camera = eye
out = np.zeros((SIDE * plants.FAR_ROWS, SIDE * plants.FAR, 4))
with tempfile.TemporaryDirectory() as folder:
    for i, name in enumerate(plants.PLANTS):
        root, corners = sheet.load(os.path.join(sheet.CONTENT, 'Nature', name + '.glb'), 0, textures, made, flat=True)
        points = plants.PLANTS[name][0](True).shape.p
        wide, tall = np.abs(points[:, [0, 2]]).max(), points[:, 1].max()
        size = max(2 * wide, tall)
        camera.ortho_scale = size / .98
        eye.location, eye.rotation_euler = Vector((0, -100, size * (.49 - .0) / .98 + 0)), (np.pi / 2, 0, 0)
        scene.render.filepath = os.path.join(folder, name + '.png')
        bpy.ops.render.render(write_still=True)
        picture = bpy.data.images.load(scene.render.filepath)
        pixels = np.array(picture.pixels[:]).reshape(SIDE, SIDE, 4)[::-1]
        pixels[:, :, 3] = np.clip(pixels[:, :, 3] * 1.35, 0, 1)      # thin twigs would vanish under the cut
        out[i // plants.FAR * SIDE:(i // plants.FAR + 1) * SIDE, i % plants.FAR * SIDE:(i % plants.FAR + 1) * SIDE] = foliage.spread(pixels)
        for o in list(bpy.data.objects):
            if o is not eye:
                bpy.data.objects.remove(o)
foliage.write(os.path.join(foliage.OUT, 'far.webp'), out, 84)
