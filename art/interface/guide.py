"""The guide: the mechanic who explains the game to newcomers, photographed as one of the people who stand about in levels. Writes Interface/Guide.webp.

    blender -b --factory-startup -P art/interface/guide.py -- [OUT.webp]
"""
import os
import sys
import bmesh
import bpy
import numpy as np
from mathutils import Vector
from PIL import Image, ImageEnhance

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, '..', 'props'), os.path.join(HERE, '..', 'forge'), os.path.join(HERE, '..', 'nature')]
import looks  # noqa: E402
from bodies import Body  # noqa: E402

OUT = os.path.join(HERE, '..', '..', 'content', 'Interface', 'Guide.webp')
WIDE, HIGH = 500, 600
# One sees him from much nearer than anybody in a level, so his looks are painted this many times as fine.
FINE = 4
ORANGE, NIGHT = (.62, .20, .022), (.045, .052, .062)
FACE, TOP, BOTTOM, SHOES, HAT, TURN = 'rico', 'shell', 'dark jeans', 'boots', 'cap red', 12


def paint():
    """The picture that he wears, with a cap and a jacket in colours of his own."""
    picture = np.full((looks.TALL * FINE, looks.WIDE * FINE, 3), .2, np.float32)

    def put(room, colour):
        c = np.clip(colour, .003, .88).reshape(room.high * FINE, room.wide * FINE, 3)
        picture[room.top * FINE:(room.top + room.high) * FINE, room.left * FINE:(room.left + room.wide) * FINE] = c

    looks.FINER, looks.Room.put = FINE, put
    hat, top = looks.HATS[HAT], looks.TOPS[TOP]
    hat.colour, hat.second, top.paint = np.array(ORANGE), NIGHT, looks.jacket((.085, .105, .130), None, ORANGE, NIGHT)
    for k, look in enumerate((looks.FACES[FACE], top, looks.BOTTOMS[BOTTOM], *looks.LOCKS.values(), hat)):
        look.draw(np.random.default_rng(k))
    path = f'{bpy.app.tempdir}guide-looks.png'
    Image.fromarray((np.sqrt(picture) * 255).astype(np.uint8)).save(path)
    return path


def lamp(energy, at, size, colour):
    light = bpy.data.lights.new('lamp', 'AREA')
    light.energy, light.color, light.size = energy, colour, size
    o = bpy.data.objects.new('lamp', light)
    o.location, o.rotation_euler = at, (Vector((0, 0, 1.5)) - Vector(at)).to_track_quat('-Z', 'Y').to_euler()
    bpy.context.scene.collection.objects.link(o)


def person():
    s = Body(FACE, TOP, BOTTOM, SHOES, HAT, right='hang', left='hip', legs='ease', look=-np.radians(TURN) * .9, nod=.02, sway=.5, seed=4).shape(True).turn('y', TURN)
    m = bpy.data.meshes.new('person')
    m.from_pydata((s.p[:, [0, 2, 1]] * (-1, -1, 1)).tolist(), [], s.f.tolist())
    m.uv_layers.new(name='own').data.foreach_set('uv', (s.uv[s.f.reshape(-1)] * (1, -1) + (0, 1)).reshape(-1))
    # From so near one would see the triangles: they are joined and rounded.
    b = bmesh.new()
    b.from_mesh(m)
    bmesh.ops.remove_doubles(b, verts=b.verts, dist=.0004)
    b.to_mesh(m)
    m.polygons.foreach_set('use_smooth', np.ones(len(m.polygons), bool))
    cloth = bpy.data.materials.new('looks')
    cloth.use_nodes = True
    tree = cloth.node_tree
    colour = tree.nodes.new('ShaderNodeTexImage')
    colour.image = bpy.data.images.load(paint())
    surface = tree.nodes['Principled BSDF']
    tree.links.new(colour.outputs[0], surface.inputs['Base Color'])
    surface.inputs['Roughness'].default_value, surface.inputs['Specular'].default_value = .75, .25
    m.materials.append(cloth)
    o = bpy.data.objects.new('person', m)
    rounded = o.modifiers.new('rounded', 'SUBSURF')
    rounded.levels = rounded.render_levels = 2
    bpy.context.scene.collection.objects.link(o)


def photograph(out):
    for o in list(bpy.data.objects):
        bpy.data.objects.remove(o)
    scene = bpy.context.scene
    person()
    world = bpy.data.worlds.new('sky')
    scene.world = world
    world.use_nodes = True
    world.node_tree.nodes['Background'].inputs[0].default_value = (.80, .88, 1, 1)
    world.node_tree.nodes['Background'].inputs[1].default_value = .6
    lamp(60, (-1.5, -2.1, 2.5), .8, (1, .93, .84))
    lamp(45, (1.6, 1.4, 2.2), .6, (1, .80, .58))
    lamp(14, (.5, -2.6, 1.5), 1.2, (1, .95, .9))
    eye = bpy.data.cameras.new('eye')
    eye.lens, eye.sensor_fit, eye.sensor_height = 85, 'VERTICAL', 36
    camera = bpy.data.objects.new('eye', eye)
    camera.location, camera.rotation_euler = (0, -1.30, 1.535), (np.pi / 2, 0, 0)
    scene.collection.objects.link(camera)
    scene.camera = camera
    r = scene.render
    r.engine, r.film_transparent, r.resolution_x, r.resolution_y, r.filepath = 'CYCLES', True, WIDE, HIGH, f'{bpy.app.tempdir}photo.png'
    r.threads_mode, r.threads = 'FIXED', 3
    scene.cycles.samples, scene.cycles.use_denoising, scene.view_settings.view_transform = 64, False, 'Standard'
    bpy.ops.render.render(write_still=True)
    picture = Image.open(r.filepath)
    cover = picture.getchannel('A')
    picture = ImageEnhance.Color(ImageEnhance.Contrast(ImageEnhance.Brightness(picture.convert('RGB')).enhance(1.12)).enhance(1.12)).enhance(1.3)
    picture.putalpha(cover)
    picture.save(out, quality=88)


if __name__ == '__main__':
    photograph(sys.argv[sys.argv.index('--') + 1] if '--' in sys.argv else OUT)
