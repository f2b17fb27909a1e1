"""Pictures of what people elsewhere give for the stories, as the results of missions show them. Writes Interface/Favour<name>.webp.

    blender -b --factory-startup -P art/interface/favours.py -- [NAME ...]
"""
import glob
import os
import sys
import bpy
import numpy as np
from mathutils import Vector
from PIL import Image, ImageEnhance

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, '..', 'forge'))
import sheet  # noqa: E402

CONTENT = os.path.join(HERE, '..', '..', 'content')
SIDE = 256


def lamp(energy, at, size, colour):
    o = bpy.data.objects.new('lamp', bpy.data.lights.new('lamp', 'AREA'))
    o.data.energy, o.data.color, o.data.size = energy, colour, size
    o.location, o.rotation_euler = at, (-Vector(at)).to_track_quat('-Z', 'Y').to_euler()
    bpy.context.scene.collection.objects.link(o)


def photograph(name):
    bpy.ops.wm.read_factory_settings(use_empty=True)
    scene = bpy.context.scene
    root, corners = sheet.load(f'{CONTENT}/Props/{name}.glb', 0, sheet.library(), {})
    # The sheet marks the backs of faces, which show in the gaps between edges.
    for m in bpy.data.materials:
        if m.node_tree:
            m.node_tree.links.new(m.node_tree.nodes['Principled BSDF'].outputs[0], m.node_tree.nodes['Material Output'].inputs[0])
    low, high = (Vector(f(c[i] for c in corners) for i in range(3)) for f in (min, max))
    root.scale = (1 / (high - low).length,) * 3
    root.location = -(low + high) / 2 / (high - low).length
    scene.world = bpy.data.worlds.new('sky')
    scene.world.use_nodes = True
    scene.world.node_tree.nodes['Background'].inputs[0].default_value = (.72, .82, 1, 1)
    scene.world.node_tree.nodes['Background'].inputs[1].default_value = .7
    lamp(42, (1.6, 1.9, 2.1), .7, (1, .93, .82))
    lamp(30, (-2.2, -1.2, 1.4), .9, (1, .85, .65))
    lamp(10, (-1.8, 2.2, .4), 1.4, (.8, .9, 1))
    camera = bpy.data.objects.new('eye', bpy.data.cameras.new('eye'))
    camera.data.lens = 90
    # What lies flat is seen from higher up.
    flat = high.z - low.z < .25 * (high.y - low.y)
    camera.location = Vector((1.05, 2.0, 2.6 if flat else .95)).normalized() * 2.75
    camera.rotation_euler = camera.location.to_track_quat('Z', 'Y').to_euler()
    scene.collection.objects.link(camera)
    scene.camera = camera
    r = scene.render
    r.engine, r.film_transparent, r.resolution_x, r.resolution_y, r.filepath = 'CYCLES', True, SIDE * 2, SIDE * 2, f'{bpy.app.tempdir}thing.png'
    r.threads_mode, r.threads = 'FIXED', 3
    scene.cycles.samples, scene.cycles.use_denoising, scene.view_settings.view_transform = 48, False, 'Standard'
    bpy.ops.render.render(write_still=True)
    picture = Image.open(r.filepath)
    # The thing fills its picture.
    left, top, right, bottom = picture.getchannel('A').getbbox()
    half = max(right - left, bottom - top) / 2 + 6
    x, y = (left + right) / 2, (top + bottom) / 2
    picture = picture.crop(tuple(int(v) for v in np.round((x - half, y - half, x + half, y + half)))).resize((SIDE, SIDE), Image.LANCZOS)
    cover = picture.getchannel('A')
    picture = ImageEnhance.Color(picture.convert('RGB')).enhance(1.15)
    picture.putalpha(cover)
    picture.save(f'{CONTENT}/Interface/{name}.webp', quality=88)


if __name__ == '__main__':
    for one in (sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else None) or sorted(os.path.basename(f)[:-4] for f in glob.glob(f'{CONTENT}/Props/Favour*.glb')):
        photograph(one)
