"""Pictures of vehicles on their stock wheels and with their parts, to judge them.

    blender -b --factory-startup -P art/vehicles/look.py -- OUT.png [ids, other bodies as 11_2] [--views 35,90,215] [--size WxH] [--lod N] [--bare] [--tilt DEG] [--samples N] [--parts A,B]
"""
import glob
import math
import os
import re
import sys
import bpy
from mathutils import Vector

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
import dimensions  # noqa: E402
import fleet  # noqa: E402,F401
import sheet  # noqa: E402
from specs import VEHICLES  # noqa: E402

CONTENT = os.path.join(HERE, '..', '..', 'content')
# What stock vehicles wear, by model: rim, tyre and paint.
STOCK = '0 23_4 0 0 7 0 0 2 10 26_2 27_2 24_4 27_2 26_2 24_6 5 13 28_0 0 0 23_4 13 17 23_8 5 20 27_2 28_4 27_0 7 55'.split()
TYRES = [1, 1, 1, 3, 1, 1, 1, 3, 1, 1, 1, 1, 1, 1, 1, 1, 5, 1, 1, 0, 1, 1, 1, 1, 5, 3, 1, 1, 1, 1, 1]
PAINT = [
    (0.667, 0.667, 0.667), (0.157, 0.169, 0.067), (0.494, 0.412, 0.282), (0.196, 0.333, 0.255), (0.255, 0.412, 0.882), (0.157, 0.169, 0.067), (0.157, 0.169, 0.067),
    (0.725, 0.627, 0.431), (0.373, 0.216, 0.0), (0.663, 0.031, 0.031), (0.0, 0.0, 0.0), (0.137, 0.278, 0.145), (0.294, 0.294, 0.294), (0.525, 0.471, 0.353),
    (0.259, 0.188, 0.11), (0.035, 0.176, 0.047), (0.035, 0.212, 0.502), (0.651, 0.608, 0.424), (0.063, 0.157, 0.612), (0.06, 0.09, 0.12), (0.33, 0.33, 0.33),
    (0.43, 0.43, 0.43), (0.56, 0.51, 0.44), (0.035, 0.212, 0.502), (1.0, 0.784, 0.0), (0.118, 0.196, 0.843), (0.23, 0.24, 0.25), (0.314, 0.392, 0.451), (0.314, 0.392, 0.451),
    (0.969, 0.906, 0.808), (0.129, 0.388, 0.882)]
from stock import SPARES as SPARE  # noqa: E402


def put(key, lod, bare, chosen):
    made, textures = {}, sheet.library()
    number, title = (key, str(key)) if isinstance(key, int) else (key[0], f'{key[0]}_{key[1]}')
    root, corners = sheet.load(os.path.join(CONTENT, 'Vehicles', f'{title}.glb'), lod, textures, made)
    if not bare:
        own = {os.path.basename(f)[:-4]: f for folder in dict.fromkeys((str(number), title)) for f in sorted(glob.glob(os.path.join(CONTENT, 'Vehicles', folder, '*.glb')))}
        for name, f in own.items():
            if (name in chosen) if chosen else name not in SPARE.get(number, ()):
                corners += sheet.load(f, lod, textures, made, root=root)[1]
        s = VEHICLES[number]
        for name, (x, y, z) in dimensions.wheels(key).items():
            r, w, rim = s.tyre if 'F' in name[5] else s.rear_tyre
            holder = bpy.data.objects.new(name, None)
            bpy.context.scene.collection.objects.link(holder)
            for f in (f'Rims/{STOCK[number]}.glb', f'Tyres/{TYRES[number]}.glb'):
                sheet.load(os.path.join(CONTENT, f), lod, textures, made, wheel=(r, w, rim, w), root=holder)
            holder.location, holder.rotation_euler = (x, z, y), (0, 0, -math.pi / 2 if x > 0 else math.pi / 2)
            holder.parent = root
            corners += [Vector((x, z + k * r, y - r)) for k in (-1, 1)]
    for name, m in made.items():
        if 'aintable' in name:
            nodes = m.node_tree.nodes
            colour = [c ** 2.2 for c in PAINT[number]]
            for n in nodes:
                if n.type == 'VECT_MATH' and n.operation == 'MULTIPLY' and not n.inputs[0].is_linked:
                    n.inputs[0].default_value = colour
            nodes['Principled BSDF'].inputs['Clearcoat'].default_value = .7
            m.name = f'paint {number}'
    return root, corners


def main(arguments):
    out, ids, options, rest = arguments[0], [], {}, iter(arguments[1:])
    for a in rest:
        if a == '--bare':
            options['bare'] = True
        elif a.startswith('--'):
            options[a[2:]] = next(rest)
        else:
            model, _, variant = a.partition('_')
            ids.append((int(model), int(variant)) if variant else int(model))
    ids = ids or [n for n in VEHICLES if os.path.exists(os.path.join(CONTENT, 'Vehicles', f'{n}.glb'))]
    views = [float(v) for v in options.get('views', '35,90,215').split(',')]
    width, height = (int(v) for v in options.get('size', '1600x900').split('x'))
    tilt = math.radians(float(options.get('tilt', 10)))
    bpy.ops.wm.read_factory_settings(use_empty=True)
    scene = bpy.context.scene
    sand = bpy.data.materials.new('sand')
    sand.use_nodes = True
    sand.node_tree.nodes['Principled BSDF'].inputs['Base Color'].default_value = (.27, .22, .15, 1)
    sand.node_tree.nodes['Principled BSDF'].inputs['Roughness'].default_value = .95
    bpy.ops.mesh.primitive_plane_add(size=400)
    bpy.context.object.data.materials.append(sand)
    sun = bpy.data.objects.new('sun', bpy.data.lights.new('sun', 'SUN'))
    sun.data.energy, sun.data.angle = 3.6, .03
    scene.collection.objects.link(sun)
    scene.world = bpy.data.worlds.new('sky')
    scene.world.use_nodes = True
    t = scene.world.node_tree
    ramp, split, way = (t.nodes.new('ShaderNode' + n) for n in ('ValToRGB', 'SeparateXYZ', 'TexCoord'))
    for at, colour in ((.0, (.10, .08, .06)), (.49, (.25, .21, .16)), (.51, (.8, .83, .86)), (.62, (.45, .58, .78)), (1, (.2, .32, .6))):
        stop = ramp.color_ramp.elements[0] if at == 0 else ramp.color_ramp.elements[-1] if at == 1 else ramp.color_ramp.elements.new(at)
        stop.color = (*colour, 1)
    half = t.nodes.new('ShaderNodeMapRange')
    half.inputs[1].default_value = -1
    t.links.new(way.outputs['Generated'], split.inputs[0])
    t.links.new(split.outputs[2], half.inputs[0])
    t.links.new(half.outputs[0], ramp.inputs[0])
    t.links.new(ramp.outputs[0], t.nodes['Background'].inputs[0])
    t.nodes['Background'].inputs[1].default_value = .8
    camera = bpy.data.objects.new('camera', bpy.data.cameras.new('camera'))
    camera.data.lens = 70
    scene.collection.objects.link(camera)
    scene.camera = camera
    scene.render.engine, scene.cycles.samples, scene.cycles.use_denoising = 'CYCLES', int(options.get('samples', 10)), False
    scene.cycles.max_bounces, scene.cycles.transparent_max_bounces = 4, 12
    scene.view_settings.view_transform = 'Filmic'
    scene.view_settings.look = 'Medium High Contrast'
    columns = int(options.get('columns', len(views) * max(1, round(math.sqrt(len(ids) * 1.1 / len(views))))))
    rows = math.ceil(len(ids) * len(views) / columns)
    scene.render.resolution_x, scene.render.resolution_y = width // columns, min(height // rows, int(width / columns * .62))
    tiles, parts = [], [p for p in options.get('parts', '').split(',') if p]
    for number in ids:
        root, _ = put(number, int(options.get('lod', 0)), options.get('bare', False), parts)
        b = dimensions.BODIES[number]
        size = max(b['nose'] - b['tail'] + .5, b['roof'] * 1.55 + (1 if b['roof'] > 2.4 else 0))
        for view in views:
            a = math.radians(view)
            eye = Vector((math.sin(a) * math.cos(tilt), math.cos(a) * math.cos(tilt), math.sin(tilt)))
            target = Vector((0, (b['nose'] + b['tail']) / 2, b['roof'] * .46))
            camera.location = target + eye * size * (1.95 if abs(math.sin(a)) > .95 else 1.72)
            camera.rotation_euler = eye.to_track_quat('Z', 'Y').to_euler()
            light = Vector((math.sin(a + .75), math.cos(a + .75), 1.05))
            sun.rotation_euler = light.to_track_quat('Z', 'Y').to_euler()
            tile = f'{out}.{len(tiles):03}.png'
            scene.render.filepath = os.path.abspath(tile)
            bpy.ops.render.render(write_still=True)
            tiles.append(tile)
        for o in list(root.children_recursive) + [root]:
            bpy.data.objects.remove(o)
    os.system(f"montage {' '.join(tiles)} -tile {columns}x{rows} -geometry +1+1 {out}")
    for tile in tiles:
        os.remove(tile)


if __name__ == '__main__':
    main(sys.argv[sys.argv.index('--') + 1:])
