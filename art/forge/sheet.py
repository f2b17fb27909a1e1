"""A contact sheet of models, to look at them: faces seen from behind show in pink.

    blender -b --factory-startup -P art/forge/sheet.py -- OUT.png [options] FILE.glb ...

`A.glb+B.glb` shows both in one place. Options: `--lod N` (0..2, or `all` side by side), `--turn DEG`, `--tilt DEG`, `--size WxH`,
`--samples N`, `--columns N`, `--same` (one scale for all), `--keys` (with each shape key),
`--wheel RADIUS,WIDTH,RIM,RIMWIDTH` (draws wheels at that size, in metres),
`--ground` (stands on sand), `--mud` (tyres with their mud), `--clear` (without a background)
"""
import math
import os
import re
import sys
import bpy
import numpy as np
from mathutils import Quaternion, Vector

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import glb

SUN = Vector((-.45, .55, .7)).normalized()
CONTENT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content')


def library():
    """Textures and tints that Materials/library.txt names."""
    found, name = {}, None
    path = os.path.join(CONTENT, 'Materials', 'library.txt')
    for line in open(path) if os.path.exists(path) else ():
        line = line.split('#')[0].strip()
        if line.startswith('['):
            name = line[1:-1]
        elif '=' in line:
            key, value = (part.strip() for part in line.split('='))
            found.setdefault(name, {})[key] = value
    return found


def shader(m, textures, made, flat=False):
    if m['name'] in made:
        return made[m['name']]
    out = made[m['name']] = bpy.data.materials.new(m['name'])
    out.use_nodes = True
    t, b = out.node_tree, out.node_tree.nodes['Principled BSDF']
    p = m.get('pbrMetallicRoughness', {})
    colour = p.get('baseColorFactor', (1, 1, 1, 1))
    b.inputs['Base Color'].default_value = (*colour[:3], 1)
    b.inputs['Alpha'].default_value = colour[3]
    b.inputs['Metallic'].default_value, b.inputs['Roughness'].default_value = p.get('metallicFactor', 1), p.get('roughnessFactor', 1)
    if 'emissiveFactor' in m:
        b.inputs['Emission'].default_value = (*m['emissiveFactor'], 1)
    tint = t.nodes.new('ShaderNodeVertexColor')
    tint.layer_name = 'Colour'
    part = t.nodes.new('ShaderNodeSeparateColor')
    t.links.new(tint.outputs[0], part.inputs[0])
    mix = t.nodes.new('ShaderNodeVectorMath')
    mix.operation = 'MULTIPLY'
    mix.inputs[0].default_value = colour[:3]
    known = textures.get(m['name'], {})
    file = os.path.join(CONTENT, known.get('texture', '?') + '.webp')
    if os.path.exists(file):
        image = t.nodes.new('ShaderNodeTexImage')
        image.image = bpy.data.images.load(file, check_existing=True)
        tinted = t.nodes.new('ShaderNodeVectorMath')
        tinted.operation, tinted.inputs[1].default_value = 'MULTIPLY', [float(v) for v in known.get('colour', '1 1 1').split()]
        t.links.new(image.outputs['Color'], tinted.inputs[0])
        t.links.new(tinted.outputs[0], mix.inputs[0])
        if 'cutout' in known:
            cut = t.nodes.new('ShaderNodeMath')
            cut.operation, cut.inputs[1].default_value = 'GREATER_THAN', .45
            t.links.new(image.outputs['Alpha'], cut.inputs[0])
            t.links.new(cut.outputs[0], b.inputs['Alpha'])
    t.links.new(part.outputs[0], mix.inputs[1])
    t.links.new(mix.outputs[0], b.inputs['Base Color'])
    if m['name'].startswith('Foliage'):
        # The game lights leaves by the normals they bring, whichever way they face. `flat` has only a little, from above.
        def node(kind, operation=None, *values):
            n = t.nodes.new(kind)
            if operation:
                n.operation = operation
            for k, v in enumerate(values):
                if hasattr(v, 'links'):
                    t.links.new(v, n.inputs[k])
                elif v is not None:
                    n.inputs[k].default_value = v
            return n
        normal = node('ShaderNodeAttribute')
        normal.attribute_name = 'Given'
        sun = node('ShaderNodeVectorMath', 'DOT_PRODUCT', normal.outputs['Vector'], (0, 0, 1) if flat else tuple(SUN))
        sun = node('ShaderNodeMath', 'MULTIPLY_ADD', node('ShaderNodeMath', 'MAXIMUM', sun.outputs['Value'], 0).outputs[0], .42 if flat else 1.0, .74 if flat else .42)
        if flat:
            # Trunks and cacti, which this part of the colour marks, are darker at their sides, or they would look like boards.
            round_ = node('ShaderNodeVectorMath', 'DOT_PRODUCT', normal.outputs['Vector'], (0, -1, 0))
            round_ = node('ShaderNodeMath', 'MULTIPLY_ADD', node('ShaderNodeMath', 'MAXIMUM', round_.outputs['Value'], 0).outputs[0], .65, -.60)
            wood = node('ShaderNodeMath', 'GREATER_THAN', part.outputs[1], .275)
            sun = node('ShaderNodeMath', 'MULTIPLY', sun.outputs[0], node('ShaderNodeMath', 'MULTIPLY_ADD', round_.outputs[0], wood.outputs[0], 1).outputs[0])
        lit = node('ShaderNodeVectorMath', 'SCALE', mix.outputs[0])
        t.links.new(sun.outputs[0], lit.inputs['Scale'])
        glow, clear, both = t.nodes.new('ShaderNodeEmission'), t.nodes.new('ShaderNodeBsdfTransparent'), t.nodes.new('ShaderNodeMixShader')
        t.links.new(lit.outputs[0], glow.inputs[0])
        t.links.new(cut.outputs[0], both.inputs[0])
        t.links.new(clear.outputs[0], both.inputs[1])
        t.links.new(glow.outputs[0], both.inputs[2])
        t.links.new(both.outputs[0], t.nodes['Material Output'].inputs[0])
    elif not m.get('doubleSided'):
        back = t.nodes.new('ShaderNodeNewGeometry')
        pink = t.nodes.new('ShaderNodeEmission')
        pink.inputs[0].default_value = (1, 0, .6, 1)
        both = t.nodes.new('ShaderNodeMixShader')
        path, seen = t.nodes.new('ShaderNodeLightPath'), t.nodes.new('ShaderNodeMath')
        seen.operation = 'MULTIPLY'
        t.links.new(path.outputs['Is Camera Ray'], seen.inputs[0])
        t.links.new(back.outputs['Backfacing'], seen.inputs[1])
        t.links.new(seen.outputs[0], both.inputs[0])
        t.links.new(b.outputs[0], both.inputs[1])
        t.links.new(pink.outputs[0], both.inputs[2])
        t.links.new(both.outputs[0], t.nodes['Material Output'].inputs[0])
    return out


def load(path, lod, textures, made, key=None, muddy=False, wheel=None, root=None, flat=False):
    """Builds a file's drawn meshes; returns them and their bounds in the scene's space."""
    doc, blob = glb.read(path)
    objects = []

    def visit(index, parent):
        n = doc['nodes'][index]
        if re.match('(Hull|Box|Solid)_', n['name']) or ('Mud' in n['name'] and 'mesh' in n and not muddy):
            return
        level = re.search(r'_LOD(\d)$', n['name'])
        holder = bpy.data.objects.new(n['name'], None)
        x, y, z = n.get('translation', (0, 0, 0))
        qx, qy, qz, qw = n.get('rotation', (0, 0, 0, 1))
        sx, sy, sz = n.get('scale', (1, 1, 1))
        holder.location, holder.rotation_mode = (x, z, y), 'QUATERNION'
        holder.rotation_quaternion, holder.scale = Quaternion((qw, -qx, -qz, -qy)), (sx, sz, sy)
        holder.parent = parent
        bpy.context.scene.collection.objects.link(holder)
        siblings = names.get(re.sub(r'_LOD\d$', '', n['name']), 0)
        if 'mesh' in n and (int(level.group(1)) if level else 0) == min(lod, siblings):
            for p in doc['meshes'][n['mesh']]['primitives']:
                a = {k: glb.values(doc, blob, v) for k, v in p['attributes'].items()}
                at = a['POSITION'].copy()
                keys = doc['meshes'][n['mesh']].get('extras', {}).get('targetNames', [])
                if key in keys:
                    at += glb.values(doc, blob, p['targets'][keys.index(key)]['POSITION'])
                if wheel:
                    r, w, rim, rimw = wheel
                    far = a['COLOR_0'][:, 3:] if 'Tyres' in path else 0
                    at = at * ((1 - far) * np.array((4 * rim, 4 * rim, 4 * rimw)) + far * np.array((2 * r, 2 * r, 2 * w)))
                faces = glb.values(doc, blob, p['indices']).reshape(-1, 3)[:, ::-1]
                mesh = bpy.data.meshes.new(n['name'])
                mesh.from_pydata(at[:, [0, 2, 1]].tolist(), [], faces.tolist())
                corner = faces.reshape(-1)
                if len(mesh.loops) == len(corner):
                    if 'TEXCOORD_0' in a:
                        uv = a['TEXCOORD_0'][corner].astype(np.float32)
                        uv[:, 1] = 1 - uv[:, 1]
                        mesh.uv_layers.new().data.foreach_set('uv', uv.reshape(-1))
                    layer = mesh.color_attributes.new('Colour', 'FLOAT_COLOR', 'CORNER')
                    colour = a.get('COLOR_0', np.ones((len(at), 4)))[corner].astype(np.float32)
                    layer.data.foreach_set('color', colour.reshape(-1))
                    given = mesh.attributes.new('Given', 'FLOAT_VECTOR', 'CORNER')
                    given.data.foreach_set('vector', a['NORMAL'][corner][:, [0, 2, 1]].astype(np.float32).reshape(-1))
                    mesh.polygons.foreach_set('use_smooth', [True] * len(mesh.polygons))
                    mesh.use_auto_smooth = True
                    mesh.normals_split_custom_set(a['NORMAL'][corner][:, [0, 2, 1]].tolist())
                mesh.materials.append(shader(doc['materials'][p['material']], textures, made, flat))
                o = bpy.data.objects.new(n['name'], mesh)
                o.parent = holder
                bpy.context.scene.collection.objects.link(o)
                objects.append(o)
        for c in n.get('children', ()):
            visit(c, holder)

    names = {}
    for n in doc['nodes']:
        level = re.search(r'_LOD(\d)$', n['name'])
        if level:
            stem = n['name'][:level.start()]
            names[stem] = max(names.get(stem, 0), int(level.group(1)))
    if not root:
        root = bpy.data.objects.new(os.path.basename(path), None)
        bpy.context.scene.collection.objects.link(root)
    for r in doc['scenes'][0]['nodes']:
        visit(r, root)
    bpy.context.view_layer.update()
    if not objects:
        return root, [Vector()]
    return root, [o.matrix_world @ Vector(c) for o in objects for c in o.bound_box]


def main(arguments):
    out, files, options = arguments[0], [], {}
    rest = iter(arguments[1:])
    for a in rest:
        if a in ('--same', '--keys', '--ground', '--mud', '--clear'):
            options[a[2:]] = True
        elif a.startswith('--'):
            options[a[2:]] = next(rest)
        else:
            files.append(a)
    bpy.ops.wm.read_factory_settings(use_empty=True)
    scene, textures, made = bpy.context.scene, library(), {}
    lods = (0, 1, 2) if options.get('lod') == 'all' else (int(options.get('lod', 0)),)
    keys = (None, 'TireBlend.Fat', 'TireBlend.LowProfile') if 'keys' in options else (None,)
    width, height = (int(v) for v in options.get('size', '1600x900').split('x'))
    turn, tilt = math.radians(float(options.get('turn', 30))), math.radians(float(options.get('tilt', 20)))
    view = Vector((math.sin(turn) * math.cos(tilt), math.cos(turn) * math.cos(tilt), math.sin(tilt)))
    right = Vector((-math.cos(turn), math.sin(turn), 0))
    up = view.cross(right) * (1 if view.cross(right).z > 0 else -1)
    SUN.xy = Vector((view.x + right.x * .9, view.y + right.y * .9)) * .8
    SUN.z = .75
    SUN.normalize()
    wheel = [float(v) for v in options['wheel'].split(',')] if 'wheel' in options else None
    items = []
    for f in files:
        for lod in lods:
            for k in keys:
                root, corners = None, []
                for part in f.split('+'):
                    root, more = load(part, lod, textures, made, k, 'mud' in options, wheel, root)
                    corners += more
                items.append((root, corners))
    columns = int(options.get('columns', 0)) or math.ceil(math.sqrt(len(items) * width / height))
    rows = math.ceil(len(items) / columns)
    cell, boxes = 1.0, []
    for _, corners in items:
        flat = [[c.dot(axis) for c in corners] for axis in (right, up, view)]
        boxes.append([((max(f) + min(f)) / 2, max(f) - min(f)) for f in flat])
    sizes = [max(b[0][1], b[1][1], 1e-3) for b in boxes]
    for i, (root, corners) in enumerate(items):
        scale = .94 * cell / (max(sizes) if 'same' in options else sizes[i])
        place = right * ((i % columns) - (columns - 1) / 2) * cell - up * (i // columns - (rows - 1) / 2) * cell
        root.scale = (scale,) * 3
        root.location = place - sum((axis * b[0] for axis, b in zip((right, up, view), boxes[i])), Vector()) * scale
        if 'ground' in options:
            bpy.ops.mesh.primitive_plane_add(size=.9 * cell, location=root.location)
            sand = bpy.data.materials.get('sand') or bpy.data.materials.new('sand')
            sand.diffuse_color = (.3, .25, .18, 1)
            bpy.context.object.data.materials.append(sand)
    camera = bpy.data.cameras.new('camera')
    camera.type, camera.ortho_scale = 'ORTHO', cell * max(columns, rows * width / height) * 1.02
    eye = bpy.data.objects.new('camera', camera)
    eye.location = view * 30
    eye.rotation_euler = view.to_track_quat('Z', 'Y').to_euler()
    scene.collection.objects.link(eye)
    scene.camera = eye
    sun = bpy.data.objects.new('sun', bpy.data.lights.new('sun', 'SUN'))
    sun.data.energy, sun.data.angle, sun.rotation_euler = 3.2, .03, SUN.to_track_quat('Z', 'Y').to_euler()
    scene.collection.objects.link(sun)
    scene.world = bpy.data.worlds.new('sky')
    scene.world.use_nodes = True
    t = scene.world.node_tree
    ramp, split, way = (t.nodes.new('ShaderNode' + n) for n in ('ValToRGB', 'SeparateXYZ', 'TexCoord'))
    for at, colour in ((.0, (.10, .08, .06)), (.47, (.20, .17, .13)), (.5, (.75, .78, .8)), (.65, (.42, .55, .75)), (1, (.2, .32, .6))):
        stop = ramp.color_ramp.elements[0] if at == 0 else ramp.color_ramp.elements[-1] if at == 1 else ramp.color_ramp.elements.new(at)
        stop.color = (*colour, 1)
    half = t.nodes.new('ShaderNodeMapRange')
    half.inputs[1].default_value = -1
    t.links.new(way.outputs['Generated'], split.inputs[0])
    t.links.new(split.outputs[2], half.inputs[0])
    t.links.new(half.outputs[0], ramp.inputs[0])
    t.links.new(ramp.outputs[0], t.nodes['Background'].inputs[0])
    scene.render.film_transparent = True
    scene.render.engine, scene.cycles.samples, scene.cycles.use_denoising = 'CYCLES', int(options.get('samples', 24)), False
    scene.cycles.max_bounces, scene.cycles.transparent_max_bounces = 3, 24
    scene.view_settings.view_transform = 'Standard'
    scene.render.resolution_x, scene.render.resolution_y = width, height
    scene.render.filepath = os.path.abspath(out)
    bpy.ops.render.render(write_still=True)
    if 'clear' not in options:
        os.system(f'convert "{scene.render.filepath}" -background "#8f9aa3" -flatten "{scene.render.filepath}"')


if __name__ == '__main__':
    main(sys.argv[sys.argv.index('--') + 1:])
