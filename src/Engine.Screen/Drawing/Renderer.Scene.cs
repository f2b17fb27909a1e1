using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

public static unsafe partial class Renderer
{
    /// <summary>One part of a visible mesh. It is drawn from its own buffer, or from the mesh pool if <c>Mesh</c> is null.</summary>
    internal readonly record struct Item(
        int Key,
        float Distance,
        MeshBuffer? Mesh,
        (int First, int Count) Run,
        SurfaceLook Look,
        Matrix4x4 Place,
        FaceSieve? Sieve,
        bool Lit = false
    );

    static readonly List<Item> solid = [];
    static readonly List<Item> seeThrough = [];
    static readonly List<Item> casters = [];

    /// <summary>Renderers that belong to no <see cref="DrawingGroup"/>.</summary>
    static readonly List<MeshRenderer> single = [];

    /// <summary>The terrain of the scene that is being drawn, and the render target it is drawn into.</summary>
    static (TerrainRenderer? Ground, SceneTarget Target) scene;

    /// <summary>Background work: finds the visible ground and water, and the objects in the foreground that hide others.</summary>
    static readonly SideWork lookingOut = new(static () =>
    {
        if (view.IsMain)
            full.LookBack(view, targets);
        WaterSurface.Choose(view);
        scene.Ground?.Choose(view, scene.Target);
    });

    /// <summary>Background work: finds the visible trees and stones.</summary>
    static readonly SideWork choosingNature = new(static () =>
    {
        lookingOut.End();
        Scatter.Choose(view);
    });

    /// <summary>Background work: finds the visible triangles of vehicles.</summary>
    static readonly SideWork pickingFaces = new(static () => DrawingGroup.PickFaces(view));

    static void DrawScene(SceneTarget target)
    {
        bool main = view.IsMain;
        view.Size = new Vector2(target.Width, target.Height);
        TerrainRenderer? ground = TerrainRenderer.Current;
        bool hasLand = (view.LayerMask & 1u << Layers.Terrain) != 0;
        if (!hasLand || ground is { HeightSide: < 2 })
            ground = null;
        ground?.Prepare(view);
        FillValues(ground);
        // The horizon tells which objects are hidden by hills. Only a software renderer uses it: a graphics card draws hidden
        // objects faster than they can be found.
        view.Horizon.Stand(main && Gpu.IsSoftware ? ground : null, view.Eye);
        view.Foreground.Forget();
        if (hasLand)
        {
            scene = (ground, target);
            WaterSurface.Gather(view);
            lookingOut.Begin();
            Scatter.Gather(view);
            choosingNature.Begin();
        }
        DrawingGroup.Gather(view, single);
        DrawingGroup.Choose(view);
        pickingFaces.Begin();
        bool shadows = main && ShadowDistance > 0 && values.Sun != default;
        if (shadows)
        {
            if (shadow is null || !shadow.Fits(ShadowSize))
                shadow = new SunShadow(ShadowSize);
            Vector4 sun = values.ToSun;
            shadow.Draw(view, new Vector3(sun.X, sun.Y, sun.Z), DrawCasters);
            Mark("shadows");
        }
        if (main && !Gpu.IsSoftware && hasLand)
            DrawLampShadow();
        uint groundLight = 0;
        if (ground is not null)
        {
            Vector4 sun = values.ToSun;
            groundLight = ground.LightPicture(new Vector3(sun.X, sun.Y, sun.Z), DrawCasters);
        }
        values.View = view.ToSamples;
        values.Land.W = main ? full.Number % 4 : 0;
        if (shadows)
            shadow!.Tell(ref values);
        else
            values.Cascade[0] = values.Cascade[1] = values.Cascade[2] = SunShadow.Outside;
        SendValues();
        Gpu.Bind(ShaderProgram.Unit("uNoise"), noise);
        if (shadow is not null)
            Gpu.Bind(ShaderProgram.Unit("uShadow"), shadow.Picture, TextureTarget.Texture2DArray);

        if (ground is not null)
            Gpu.Bind(ShaderProgram.Unit("uGroundLight"), groundLight);

        if (hasLand)
        {
            lookingOut.End();
            BeginWater(target);
        }
        target.Face();
        Gpu.Blend(false);
        Gpu.Gl.Enable(EnableCap.DepthTest);
        Gpu.Gl.Enable(EnableCap.CullFace);
        Gpu.Gl.DepthMask(true);
        Color back = view.BackgroundColour;
        Gpu.Gl.ClearColor(back.R, back.G, back.B, 0);
        Gpu.Gl.Clear(
            view.Background == Camera.Clearing.DepthOnly
                ? ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit
                : ClearBufferMask.DepthBufferBit
                    | ClearBufferMask.StencilBufferBit
                    | ClearBufferMask.ColorBufferBit
        );
        Collect();
        if (pool is not null && hasLand)
        {
            choosingNature.End();
            Scatter.AddPooled(pool, solid);
        }
        solid.Sort(static (a, b) => (a.Key, a.Lit).CompareTo((b.Key, b.Lit)));
        PickFaces(solid, view);
        pickingFaces.End();
        DrawingGroup.DrawAll(view, false);
        DrawItems(solid);
        Mark("meshes");
        if (hasLand)
        {
            choosingNature.End();
            Scatter.DrawNear(view);
        }
        Mark("nature");
        // Let the driver begin with what was drawn so far, while the game prepares the rest of the frame.
        Gpu.Gl.Flush();
        ground?.Draw(view, target);
        if (main && (view.LayerMask & 1u << Layers.Default) != 0)
            DrawingGroup.DrawShades(view, ground, shadows && ground is not null);
        Mark("ground");
        if (hasLand)
            Scatter.DrawFar(view);
        Mark("far nature");
        if (main)
        {
            ground?.DrawLitter(view);
            Mark("litter");
            ground?.DrawGrass(view);
        }
        Mark("grass");
        if (main && !Gpu.IsSoftware)
        {
            occlusion.Draw(target, view, full.Shift.X + 0.5f);
            target.Face();
            Mark("occlusion");
        }
        if (view.Background == Camera.Clearing.Sky)
        {
            target.Use();
            DrawSky();
            target.Face();
        }
        Mark("sky");
        DrawRibbons();
        if (hasLand)
            WaterSurface.DrawAll(view, target);
        Mark("water");
        Gpu.Blend(true);
        Gpu.Gl.DepthMask(false);
        PickFaces(seeThrough, view);
        DrawItems(seeThrough);
        DrawingGroup.DrawAll(view, true);
        Gpu.Gl.DepthMask(true);
        Gpu.Blend(false);
        Mark("see-through");
        DrawParticles();
        DrawFlares(target);
        if (main)
            toSceneBefore = view.ToSamples;
        Mark("particles");
    }

    static readonly AmbientOcclusion occlusion = new();
    static LampShadow? lampShadow;

    /// <summary>Draws the shadow map of the lamp that lights the scene most, if it is a headlamp.</summary>
    static void DrawLampShadow()
    {
        if (lampShadow is null || !lampShadow.Fits)
            lampShadow = new LampShadow();
        (Vector4 place, Vector4 aim) = (values.LampPlace[0], values.LampAim[0]);
        bool shines = lampCount > 0 && aim.W > -1 && 1 / place.W > 20;
        lampShadow.Draw(place.AsVector3(), aim.AsVector3(), shines, DrawCasters);
        // Hills and ridges aren't in the shadow map. Shaders look up the ground's heights instead.
        scene.Ground?.BindHeights();
        Gpu.Bind(ShaderProgram.Unit("uLampShadow"), lampShadow.Picture);
    }

    /// <summary>
    /// Converts world positions to positions in the previous frame of the player's view. The water reflects that frame's
    /// image.
    /// </summary>
    static Matrix4x4 toSceneBefore;

    static void BeginWater(SceneTarget target)
    {
        SceneTarget? before = Gpu.IsSoftware && view.IsMain ? full.SceneBefore(view) : null;
        // The water reflects the last frame. Without it (null) there is no mirror image: its render target may have been
        // freed, or be the one that is now being drawn into.
        if (before == target || before is not null && !targets.Contains(before))
            before = null;
        Gpu.Gl.Enable(EnableCap.DepthTest);
        WaterSurface.Begin(view, before, toSceneBefore);
    }

    static void SendValues()
    {
        Gpu.Gl.BindBuffer(BufferTargetARB.UniformBuffer, valuesBuffer);
        fixed (FrameValues* p = &values)
            Gpu.Gl.BufferData(
                BufferTargetARB.UniformBuffer,
                (nuint)sizeof(FrameValues),
                p,
                BufferUsageARB.StreamDraw
            );
        Gpu.Gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, valuesBuffer);
    }

    /// <summary>Time in seconds for all animated shaders. It starts again every hour, to stay precise.</summary>
    internal static float Seconds => (float)(Clock.Time % 3600);

    static readonly Eyes eyes = new();

    static void FillValues(TerrainRenderer? ground)
    {
        Light? sun = null;
        foreach (Light light in Light.All)
            if (light.Type == Light.Kind.Sun && (sun is null || light.Intensity > sun.Intensity))
                sun = light;
        Vector3 toSun = sun is null ? Maths.Normal(Sky.ToSun) : -sun.Object.Forward;
        Vector3 shine = sun is null ? Sky.SunColour : Linear(sun.Colour) * sun.Intensity;
        values.Eye = new Vector4(view.Eye, Seconds);
        // ToSun.W is the strength with which surfaces reflect the disc of the sun or moon. By moonlight it falls to 0,
        // because the reflection would spread over a whole windscreen and look like daylight.
        values.ToSun = new Vector4(toSun, 24 * (1 - Sky.Stars * Sky.Unlit));
        // Brightens dark scenes, as eyes adapt to the dark. The factor is limited, so that night still looks darker than day.
        float bright = Vector3.Dot(shine + Sky.Zenith + Sky.Horizon, new Vector3(0.33f));
        float adapted = Math.Clamp(MathF.Pow(MathF.Max(bright, 0.01f), -0.42f), 1, 3.2f);
        if (view.IsMain)
            eyes.Look(view, ground);
        values.Sun = new Vector4(shine, Sky.Exposure * adapted * eyes.Width);
        values.Zenith = new Vector4(Sky.Zenith, Sky.Clouds);
        values.Horizon = new Vector4(Sky.Horizon, Sky.Stars * 1.4f);
        // Sunlight reflected by the surroundings brightens shadows too.
        Vector3 spread = shine * 0.09f;
        values.Bounce = new Vector4((Sky.Ground + spread) * Sky.AmbientIntensity, adapted - 1);
        values.Above = new Vector4(
            ((Sky.Zenith * 0.6f + Sky.Horizon * 0.4f) * 0.78f + spread * 0.55f)
                * Sky.AmbientIntensity,
            Sky.CloudShade
        );
        // By moonlight, everything takes on some of the sky's colour.
        values.Night = new Vector4(
            Vector3.Lerp(
                Vector3.One,
                Sky.Horizon / MathF.Max(Vector3.Dot(Sky.Horizon, seenInTheDark), 1e-6f),
                0.75f
            ),
            Sky.Stars * Sky.Unlit
        );
        values.Fog = new Vector4(Sky.Fog, Sky.FogOn ? Sky.FogDensity : 0);
        values.FogShape = new Vector4(
            Sky.FogBase,
            1 / MathF.Max(Sky.FogFade, 0.1f),
            Sky.FogStart,
            Sky.FogOn && Sky.FogEnd > Sky.FogStart ? 1 / (Sky.FogEnd - Sky.FogStart) : 0
        );
        // The fraction of the sunlight or moonlight that haze in the air scatters. It is reduced for moonlight, which would
        // otherwise turn land and sky into one grey.
        float inAir =
            Sky.Unlit
            * (Sky.Stars > 0 ? MoonInAir : MathF.Min(1, SunInAir / MathF.Max(shine.Y, 0.1f)));
        values.Wind = new Vector4(Sky.Wind, inAir, Sky.Aurora);
        values.Land = ground is null
            ? default
            : new Vector4(1 / ground.Size, ground.HeightSide, ground.Cell, 0);
        values.Heights = ground is null
            ? default
            : new Vector4(ground.Range, WaterSurface.LevelNear(view.Eye), KeepsPlantsWhole ? 1 : 0);
        values.River = WaterSurface.RiverNear(view.Eye);
        values.Wall = ground?.Wall ?? default;
        values.Subject = Subject is { } seen ? new Vector4(seen.Middle, seen.Size) : default;
        float lampStrength = MathF.Pow(adapted, -0.5f);
        if (Sky.Lamps > 0)
            lampStrength *= Sky.LampLight.X;
        values.Lamps.X = Sky.Lamps * lampStrength;
        // Avoid a division by zero: a player's level may have lamps whose light contains no red.
        float red = MathF.Max(Sky.LampLight.X, 0.01f);
        (values.Lamps.Z, values.Lamps.W) = (Sky.LampLight.Y / red, Sky.LampLight.Z / red);
        FillLamps(bright, lampStrength);
    }

    /// <summary>
    /// The greatest brightness of sunlight in haze. A low sun is made brighter than this so that it still lights the ground,
    /// but the haze shouldn't get brighter too.
    /// </summary>
    const float SunInAir = 1.5f;

    /// <summary>The fraction of moonlight that is scattered in the air; for sunlight see <see cref="SunInAir"/>.</summary>
    const float MoonInAir = 0.45f;

    /// <summary>Weights of red, green and blue in how bright things look by moonlight.</summary>
    static readonly Vector3 seenInTheDark = new(0.08f, 0.52f, 0.40f);

    static Vector3 Linear(Color c) => new(c.R * c.R, c.G * c.G, c.B * c.B);

    static readonly List<(float Weight, Light Light)> lamps = [];

    /// <summary>The number of lamps that were chosen to light the scene, at most four.</summary>
    static int lampCount;

    /// <summary>The headlamps' colour: warm, and far brighter than moonlight on the road ahead.</summary>
    static readonly Vector3 halogen = new(3.4f, 3f, 2.4f);

    /// <summary>
    /// Chooses the four most important lamps in sight, without those that are weak compared with daylight. "strength" is a
    /// factor on their light: it dims them in dark scenes, which are brightened as a whole.
    /// </summary>
    static void FillLamps(float daylight, float strength)
    {
        lamps.Clear();
        foreach (Light light in Light.All)
            if (
                light.Type != Light.Kind.Sun
                && light.Intensity > daylight * 0.4f
                && light.Range > 0
                && view.Sees(light.Position, light.Range)
            )
                lamps.Add(
                    (
                        light.Intensity
                            * light.Range
                            / (Vector3.Distance(light.Position, view.Eye) + 5),
                        light
                    )
                );
        lamps.Sort(static (a, b) => b.Weight.CompareTo(a.Weight));
        lampCount = Math.Min(lamps.Count, FrameValues.MostLamps);
        for (int i = 0; i < lampCount; i++)
        {
            Light light = lamps[i].Light;
            float edge = -1;
            float width = 2;
            if (light.Type == Light.Kind.Spot)
            {
                edge = MathF.Cos(light.Angle / 2 * Angles.ToRadians);
                width = MathF.Max(MathF.Cos(light.Angle / 4 * Angles.ToRadians) - edge, 0.001f);
            }
            else
                width = 0.001f;
            values.LampPlace[i] = new Vector4(light.Position, 1 / light.Range);
            values.LampAim[i] = new Vector4(light.Object.Forward, edge);
            values.LampColour[i] = new Vector4(
                Linear(light.Colour)
                    * (light.Type == Light.Kind.Spot ? halogen : Vector3.One)
                    * (light.Intensity * strength),
                1 / width
            );
        }
        for (int i = lampCount; i < FrameValues.MostLamps; i++)
            values.LampColour[i] = default;
    }

    /// <summary>
    /// Distance in metres behind a headlamp that is still lit by the ground ahead of it. A software renderer leaves this out.
    /// </summary>
    const float LitBehindLamps = 13;

    /// <summary>Whether the light of any lamp may reach a sphere.</summary>
    internal static bool IsLit(Vector3 centre, float radius)
    {
        if (isAllLit)
            return true;
        float behind = Gpu.IsSoftware ? 0 : LitBehindLamps;
        for (int i = 0; i < lampCount; i++)
        {
            (Vector4 place, Vector4 aim) = (values.LampPlace[i], values.LampAim[i]);
            Vector3 way = centre - place.AsVector3();
            float reach = 1 / place.W + radius;
            bool shinesAround = aim.W <= -1;
            if (
                way.LengthSquared() < reach * reach
                && (shinesAround || Vector3.Dot(way, aim.AsVector3()) > -radius - behind)
            )
                return true;
        }
        return false;
    }

    static void Collect()
    {
        solid.Clear();
        seeThrough.Clear();
        foreach (MeshRenderer renderer in single)
        {
            GameObject o = renderer.Object;
            if (!renderer.Visible || (view.LayerMask >> o.Layer & 1) == 0)
                continue;
            if (!renderer.TryPlace(view, out Matrix4x4 place, out float distance, out int detail))
                continue;
            if (distance > view.Distances[o.Layer] || !renderer.MayShow(view))
                continue;
            Mesh? mesh = renderer.MeshAt(detail, out int[]? slots);
            if (mesh is null)
                continue;
            MeshBuffer? buffer = pool is null ? MeshBuffer.Of(mesh) : null;
            (int First, int Count)[] parts =
                buffer?.Parts ?? pool!.Place(renderer, 0, mesh, place, Vector3.One);
            Bounds box = renderer.Bounds;
            bool lit = IsLit(box.Centre, box.Size.Length() / 2);
            for (int part = 0; part < parts.Length; part++)
            {
                if (parts[part].Count == 0)
                    continue;
                SurfaceLook look = renderer.LookOf(
                    slots is not null && part < slots.Length ? slots[part] : part
                );
                bool through = look.When == SurfaceLook.Pass.SeeThrough;
                (through ? seeThrough : solid).Add(
                    new Item(
                        look.Key,
                        distance,
                        buffer,
                        parts[part],
                        look,
                        place,
                        buffer?.SieveOf(mesh),
                        lit
                    )
                );
            }
        }
        seeThrough.Sort(static (a, b) => b.Distance.CompareTo(a.Distance));
    }

    static readonly WorkRoom<int> pickRoom = new();

    /// <summary>
    /// Visible triangles of each draw item: the start and length of their run in the shared index buffer. Null for items
    /// drawn whole.
    /// </summary>
    static readonly List<(int First, int Count)?> picks = [];

    static int pickedCorners;

    static void PickFaces(List<Item> items, View view)
    {
        picks.Clear();
        int room = 0;
        foreach (Item item in items)
            room += item.Sieve is null ? 0 : item.Run.Count;
        Span<int> picked = pickRoom.For(room);
        Matrix4x4 toMiddles = view.ToMiddles;
        int total = 0;
        foreach (Item item in items)
        {
            if (item.Sieve is null)
            {
                picks.Add(null);
                continue;
            }
            (int first, int count) = item.Run;
            int side =
                item.Look.DoubleSided ? 0
                : item.Place.GetDeterminant() < 0 ? -1
                : 1;
            int found = item.Sieve.Pick(
                first / 3,
                count / 3,
                new FaceSieve.Sight(item.Place * toMiddles, view.Size, side),
                picked[total..]
            );
            picks.Add((total, found));
            total += found;
        }
        pickedCorners = total;
    }

    /// <summary>Sends the indices of all visible triangles to the graphics card.</summary>
    static void SendPicks()
    {
        if (pickedCorners > 0)
            MeshBuffer.Pick(pickRoom.For(pickedCorners));
    }

    static void DrawItems(List<Item> items)
    {
        if (pool is not null)
        {
            DrawPooled(pool, items);
            return;
        }
        SendPicks();
        SurfaceLook? current = null;
        ShaderProgram? program = null;
        bool works = false;
        bool lit = false;
        bool mirrored = false;
        for (int i = 0; i < items.Count; i++)
        {
            Item item = items[i];
            if (!ReferenceEquals(item.Look, current) || item.Lit != lit)
            {
                (current, lit) = (item.Look, item.Lit);
                if (NewThingsCanWait && !current.MayShow(0, lit))
                {
                    (program, works) = (null, false);
                    continue;
                }
                ShaderProgram wanted = current.Program(0, lit);
                if (!ReferenceEquals(wanted, program))
                    works = wanted.Use();
                program = wanted;
                if (works)
                    current.Apply(program);
                Gpu.Switch(EnableCap.CullFace, !current.DoubleSided);
            }
            if (!works)
                continue;
            bool flip = item.Place.GetDeterminant() < 0;
            if (flip != mirrored)
                Gpu.Gl.FrontFace(flip ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
            mirrored = flip;
            program!.Set("uPlace", item.Place);
            DrawCorners(item, RunOf(item, i));
        }
        Gpu.Gl.Enable(EnableCap.CullFace);
        Gpu.Gl.FrontFace(FrontFaceDirection.CW);
    }

    /// <summary>Where an item's triangles are: their run in the shared index buffer, or in the mesh if it is drawn whole.</summary>
    static (int First, int Count) RunOf(in Item item, int at) => picks[at] ?? item.Run;

    static void DrawCorners(in Item item, (int First, int Count) run)
    {
        if (item.Sieve is null)
            item.Mesh!.Draw(run.First, run.Count);
        else
            item.Mesh!.DrawPicked(run.First, run.Count);
        Count(run.Count / 3);
    }

    /// <summary>
    /// The shared buffers from which a graphics card draws single objects; null with a software renderer, which draws fewer
    /// triangles instead.
    /// </summary>
    static MeshPool? pool;

    static readonly List<(int First, int Count)> runs = [];

    /// <summary>
    /// Draws objects from the mesh pool. Neighbours in the list that share a material are drawn with a single call.
    /// </summary>
    static void DrawPooled(MeshPool pool, List<Item> items)
    {
        if (items.Count > 0)
            pool.Bind();
        for (int i = 0; i < items.Count; )
        {
            (SurfaceLook look, bool lit) = (items[i].Look, items[i].Lit);
            runs.Clear();
            for (
                ;
                i < items.Count && ReferenceEquals(items[i].Look, look) && items[i].Lit == lit;
                i++
            )
                runs.Add(items[i].Run);
            if (NewThingsCanWait && !look.MayShow(SurfaceLook.Pooled, lit))
                continue;
            ShaderProgram program = look.Program(SurfaceLook.Pooled, lit);
            if (!program.Use())
                continue;
            look.Apply(program);
            Gpu.Switch(EnableCap.CullFace, !look.DoubleSided);
            pool.Draw(runs);
        }
        Gpu.Gl.Enable(EnableCap.CullFace);
    }

    /// <summary>
    /// Draws the objects that cast shadows into a shadow map, from the buffer that they share on a graphics card. Materials
    /// don't matter for shadows, so all objects without cut-out textures are drawn with one call.
    /// </summary>
    static void DrawPooledCasters(MeshPool pool)
    {
        if (casters.Count == 0)
            return;
        pool.Bind();
        runs.Clear();
        foreach (Item item in casters)
            if (item.Look.When != SurfaceLook.Pass.CutOut)
                runs.Add(item.Run);
        if (runs.Count > 0 && ShaderProgram.Get("mesh", "shadow", "POOLED PARTSIZE=4").Use())
            pool.Draw(runs);
        ShaderProgram cut = ShaderProgram.Get("mesh", "shadow", "POOLED PARTSIZE=4 CUTOUT");
        foreach (Item item in casters)
        {
            if (item.Look.When != SurfaceLook.Pass.CutOut || !cut.Use())
                continue;
            item.Look.Apply(cut);
            runs.Clear();
            runs.Add(item.Run);
            pool.Draw(runs);
        }
    }

    static void DrawCasters(View sunView, int cascade, Casters which, List<Bounds>? moving)
    {
        values.View = sunView.ToPicture;
        SendValues();
        casters.Clear();
        // Objects that never move are drawn into the shadow map only once, so they would take up room in the pool for
        // nothing.
        MeshPool? from = which == Casters.Fixed ? null : pool;
        foreach (MeshRenderer renderer in which == Casters.Fixed ? scene.Ground!.Things : single)
        {
            if (renderer == null || !renderer.Visible || !renderer.CastShadows)
                continue;
            Bounds box = renderer.Bounds;
            if (!sunView.Sees(box))
                continue;
            Vector3 size = box.Size;
            float radius = size.Length() / 2;
            if (radius < 0.04f * (1 + cascade * 3))
                continue;
            Mesh? mesh = renderer.MeshAt(1, out int[]? slots);
            if (
                mesh is null
                || (which is Casters.Standing or Casters.Moving) && !renderer.Casts(which, mesh)
            )
                continue;
            if (which == Casters.Moving)
                moving?.Add(box);
            Matrix4x4 place = renderer.Object.ToWorld;
            MeshBuffer? buffer = from is null ? MeshBuffer.Of(mesh) : null;
            (int First, int Count)[] parts =
                buffer?.Parts ?? from!.Place(renderer, 0, mesh, place, Vector3.One);
            for (int part = 0; part < parts.Length; part++)
            {
                SurfaceLook look = renderer.LookOf(
                    slots is not null && part < slots.Length ? slots[part] : part
                );
                if (look.When != SurfaceLook.Pass.SeeThrough && parts[part].Count > 0)
                    casters.Add(
                        new Item(
                            (int)look.When,
                            0,
                            buffer,
                            parts[part],
                            look,
                            place,
                            buffer?.SieveOf(mesh)
                        )
                    );
            }
        }
        Gpu.Gl.Disable(EnableCap.CullFace);
        if (from is null)
            DrawCasters(sunView);
        else
            DrawPooledCasters(from);
        if ((which & Casters.Moving) != 0)
            DrawingGroup.DrawCasters(sunView, cascade, moving);
        if ((which & (Casters.Standing | Casters.Fixed)) != 0)
            Scatter.DrawCasters(sunView, cascade);
        Gpu.Gl.Enable(EnableCap.CullFace);
    }

    /// <summary>Draws the objects that cast shadows into a shadow map, each from its own buffer.</summary>
    static void DrawCasters(View sunView)
    {
        ShaderProgram plain = ShaderProgram.Get("mesh", "shadow");
        ShaderProgram cut = ShaderProgram.Get("mesh", "shadow", "CUTOUT");
        ShaderProgram? program = null;
        PickFaces(casters, sunView);
        SendPicks();
        for (int i = 0; i < casters.Count; i++)
        {
            Item item = casters[i];
            bool holes = item.Look.When == SurfaceLook.Pass.CutOut;
            ShaderProgram wanted = holes ? cut : plain;
            if (!ReferenceEquals(wanted, program))
                wanted.Use();
            program = wanted;
            if (holes)
                item.Look.Apply(program);
            program.Set("uPlace", item.Place);
            (int first, int count) = RunOf(item, i);
            // Shadows don't depend on materials, so all solid parts of a mesh are drawn with one call.
            while (
                !holes
                && i + 1 < casters.Count
                && casters[i + 1] is var next
                && next.Look.When != SurfaceLook.Pass.CutOut
                && ReferenceEquals(next.Mesh, item.Mesh)
                && next.Place == item.Place
                && RunOf(next, i + 1) is var more
                && more.First == first + count
            )
            {
                count += more.Count;
                i++;
            }
            DrawCorners(item, (first, count));
        }
    }

    static void DrawSky()
    {
        ShaderProgram sky = ShaderProgram.Get(
            "cover",
            "sky",
            Sky.Aurora > 0 ? "NIGHT AURORA"
                : Sky.Stars > 0 ? "NIGHT"
                : "",
            Switches(false)
        );
        if (!sky.Use())
            return;
        view.TellWays(sky, new Vector3(values.ToSun.X, values.ToSun.Y, values.ToSun.Z));
        Gpu.Gl.DepthMask(false);
        Gpu.Gl.Disable(EnableCap.CullFace);
        Gpu.Cover();
        Gpu.Gl.Enable(EnableCap.CullFace);
        Gpu.Gl.DepthMask(true);
        Count(1);
    }
}
