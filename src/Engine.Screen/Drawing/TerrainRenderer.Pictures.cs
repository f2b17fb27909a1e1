using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// The ground's textures: heights, normals with the depth of ruts, layer weights, and a texture for each layer, such as sand
/// or tarmac.
/// </summary>
public sealed unsafe partial class TerrainRenderer
{
    /// <summary>
    /// Pixels along each edge of a layer's texture. A software renderer usually draws frames with fewer pixels, in which
    /// finer textures wouldn't show.
    /// </summary>
    static int LayerSide => Gpu.IsSoftware ? 512 : 1024;

    /// <summary>
    /// Pixels along each edge of the relief texture. Its finest bumps are even less visible than fine details of the colours.
    /// </summary>
    static int ReliefSide => Gpu.IsSoftware ? 256 : 1024;

    /// <summary>A rectangle in the grid of heights or layer weights.</summary>
    internal readonly record struct Area(int X, int Z, int Width, int Length);

    [NotCopied]
    readonly List<Area> dug = [];

    [NotCopied]
    readonly List<Area> repainted = [];

    [NotCopied]
    int life;

    [NotCopied]
    DrawnTexture? heightPicture;

    /// <summary>
    /// Texture with the slopes and ruts of the whole ground. A software renderer has it at half the resolution of the
    /// heights, and a finer one around the camera.
    /// </summary>
    [NotCopied]
    DrawnTexture? shapePicture;

    /// <summary>How many heights, along each axis of the ground, share one pixel of <see cref="shapePicture"/>.</summary>
    static int ShapeStep => Gpu.IsSoftware ? 2 : 1;

    /// <summary>
    /// Textures with the weights of the ground's layers. Null with a software renderer, which shows single layers only around
    /// the camera.
    /// </summary>
    [NotCopied]
    DrawnTexture? weightPictures;

    [NotCopied]
    DrawnTexture? basePicture;

    [NotCopied]
    uint layerPictures;

    /// <summary>
    /// The mipmap bias with which the ground's textures were last set up; lower values are sharper. It has to change when
    /// frames are drawn at another width.
    /// </summary>
    float grainBias;

    [NotCopied]
    uint layerReliefs;

    [NotCopied]
    readonly Vector4[] tiles = new Vector4[8];

    /// <summary>Average colour of each layer in linear light.</summary>
    [NotCopied]
    internal readonly Vector3[] Averages = new Vector3[8];

    /// <summary>
    /// Values for drawing cliffs, for the kind of stone of which most of them consist. XYZ is 1 divided by the stone's
    /// average colour: the shader multiplies the stone's texture by it to keep the pattern without the colour. W is the index
    /// of the stone's ground layer.
    /// </summary>
    internal Vector4 Wall { get; private set; }

    int FindWallLayer()
    {
        const int stride = 4;
        long[] found = new long[8];
        float wide = Size / WeightSide;
        for (int z = 0; z < WeightSide; z += stride)
        for (int x = 0; x < WeightSide; x += stride)
        {
            float here = HeightAt(x * wide, z * wide);
            float rise = MathF.Max(
                MathF.Abs(HeightAt((x + 1) * wide, z * wide) - here),
                MathF.Abs(HeightAt(x * wide, (z + 1) * wide) - here)
            );
            if (rise > wide)
                for (int i = 0; i < LayerCount && i < Layers.Count; i++)
                    if (Layers[i].Surface == "stone")
                        found[i] += Weights[i][z * WeightSide + x];
        }
        return Array.IndexOf(found, found.Max());
    }

    /// <summary>Indices of the layers that people built: tarmac and concrete.</summary>
    [NotCopied]
    int[] builtLayers = [];

    /// <summary>Indices of the loose layers: sand and snow.</summary>
    [NotCopied]
    int[] looseLayers = [];

    [NotCopied]
    byte[] scratch = [];

    static void Note(List<Area> areas, int x, int z, int width, int length, int side)
    {
        int right = Math.Min(x + width, side);
        int top = Math.Min(z + length, side);
        (x, z) = (Math.Max(x, 0), Math.Max(z, 0));
        if (right <= x || top <= z)
            return;
        // Merge the changed area with an earlier one nearby, so that the list stays short. There mostly is one, because
        // wheels dig along a line.
        for (int i = 0; i < areas.Count; i++)
        {
            Area old = areas[i];
            int left = Math.Min(old.X, x);
            int low = Math.Min(old.Z, z);
            int wide = Math.Max(old.X + old.Width, right) - left;
            int deep = Math.Max(old.Z + old.Length, top) - low;
            if (wide * deep > (old.Width * old.Length + width * length) * 2 && areas.Count < 64)
                continue;
            areas[i] = new Area(left, low, wide, deep);
            return;
        }
        areas.Add(new Area(x, z, right - x, top - z));
    }

    void Forget()
    {
        painting?.Wait();
        painting = null;
        if (life != 0)
            foreach (uint picture in new[] { layerPictures, layerReliefs })
                Gpu.Free(Gpu.Kind.Texture, picture, life);
        foreach (
            DrawnTexture? picture in new[]
            {
                heightPicture,
                shapePicture,
                weightPictures,
                basePicture,
            }
        )
            picture?.Dispose();
        heightPicture = shapePicture = weightPictures = basePicture = null;
        ForgetAround();
        patches.Forget();
        Light.Forget();
        foreach (GroundGrass ring in grass)
            ring.Forget();
        litter.Forget();
        life = 0;
        dug.Clear();
        repainted.Clear();
    }

    /// <summary>Updates the ground's textures on the card.</summary>
    internal void Prepare(View view)
    {
        if (life != Gpu.Life)
        {
            life = Gpu.Life;
            patches.Make();
            if ((painting ?? Task.Run(Paint)).Result is { } painted)
                Send(painted);
            painting = null;
        }
        if (dug.Count > 0)
        {
            foreach (Area area in dug)
            {
                SendHeights(area);
                Renew(area, Cell);
            }
            dug.Clear();
        }
        if (repainted.Count > 0)
        {
            foreach (Area area in repainted)
            {
                SendWeights(area);
                Renew(area, Size / WeightSide);
            }
            repainted.Clear();
        }
        foreach (GroundGrass ring in grass)
            ring.Renew();
        litter.Renew();
        if (view.IsMain)
            LookAround(view.Eye);
    }

    void Renew(Area area, float cell)
    {
        foreach (GroundGrass ring in grass)
            ring.Mow(area, cell);
        litter.Mark(area, cell);
    }

    internal void BindHeights() => Gpu.Bind(ShaderProgram.Unit("uHeights"), heightPicture!.Read);

    /// <summary>
    /// Binds the textures with the ground's heights and its colours from far away, for objects whose foot takes on the colour
    /// of the ground.
    /// </summary>
    internal void BindColours()
    {
        BindHeights();
        Gpu.Bind(ShaderProgram.Unit("uBase"), basePicture!.Read);
    }

    /// <summary>Binds the textures of the ground's layers, and the texture with the ground's colours from far away.</summary>
    internal void BindLayers()
    {
        SharpenGrain();
        Gpu.Bind(ShaderProgram.Unit("uBase"), basePicture!.Read);
        Gpu.Bind(ShaderProgram.Unit("uLayerPictures"), layerPictures, TextureTarget.Texture2DArray);
        Gpu.Bind(ShaderProgram.Unit("uLayerReliefs"), layerReliefs, TextureTarget.Texture2DArray);
    }

    /// <summary>The first contents of the ground's textures, ready to be sent to the graphics card.</summary>
    sealed record Painting(
        ushort[] Heights,
        byte[] Shapes,
        byte[][] Weights,
        byte[][] Pictures,
        byte[][] Reliefs,
        byte[] Colours
    );

    /// <summary>
    /// Background task that paints the first contents of the ground's textures, while the rest of the level is built. Its
    /// result must still be sent to the graphics card; it is null if the task has sent them itself, as with a software
    /// renderer.
    /// </summary>
    [NotCopied]
    Task<Painting?>? painting;

    Painting? PaintAndSend()
    {
        Painting painted = Paint()!;
        return Gpu.IsSoftware && Forerunner.Make(() => Send(painted)).Result ? null : painted;
    }

    void Send(Painting painted)
    {
        SendGround(painted.Heights, painted.Shapes);
        SendLayers(painted);
    }

    internal int LayerCount => Math.Clamp(Math.Min(Layers.Count, Weights.Length), 1, 8);

    /// <summary>The number of weight textures, with four layers in each.</summary>
    int WeightPictures => (LayerCount + 3) / 4;

    Painting? Paint()
    {
        int count = LayerCount;
        builtLayers =
        [
            .. Enumerable
                .Range(0, Math.Min(Layers.Count, Weights.Length))
                .Where(i => Layers[i].Surface == "track"),
        ];
        looseLayers =
        [
            .. Enumerable
                .Range(0, Math.Min(Layers.Count, Weights.Length))
                .Where(i => Layers[i].Surface is "sand" or "snow"),
        ];
        // Graphics cards also strew stones on every loose ground. Their texture follows those of the layers.
        int textures = Gpu.IsSoftware ? count : count + 1;
        byte[][] pictures = new byte[textures][];
        byte[][] reliefs = new byte[textures][];
        byte[][] weights = new byte[Gpu.IsSoftware ? 0 : WeightPictures][];
        ushort[] heights = [];
        byte[] shapes = [];
        byte[] colours = new byte[WeightSide * WeightSide * 4];
        Parallel.Invoke(
            () =>
                Parallel.For(
                    0,
                    2 * textures,
                    i =>
                    {
                        GroundLayer? layer = i / 2 < Layers.Count ? Layers[i / 2] : null;
                        string texture = i / 2 == count ? "Ground/stones" : layer?.Texture ?? "";
                        Vector3 dust = layer?.Dust ?? new Vector3(0.4f);
                        if (i % 2 == 0)
                            pictures[i / 2] = LayerPicture(
                                texture,
                                LayerSide,
                                new Vector4(Vector3.SquareRoot(dust), 0.5f),
                                true
                            );
                        else
                            reliefs[i / 2] = LayerPicture(
                                texture + "_n",
                                ReliefSide,
                                new Vector4(0.5f, 0.5f, 0.9f, 1),
                                true
                            );
                    }
                ),
            patches.Measure,
            () => heights = AllSteps(),
            () => shapes = AllShapes(),
            () =>
            {
                for (int i = 0; i < weights.Length; i++)
                {
                    weights[i] = new byte[WeightSide * WeightSide * 4];
                    Interleave(i * 4, 0, WeightSide * WeightSide, weights[i]);
                }
            },
            Light.Prepare
        );
        for (int i = 0; i < count; i++)
            Averages[i] = Average(pictures[i]);
        int wall = FindWallLayer();
        Wall = new Vector4(Vector3.One / Averages[wall], wall);
        litter.Learn(Layers);
        Parallel.For(
            0,
            WeightSide,
            z => BaseColours(0, z, WeightSide, colours.AsSpan(z * WeightSide * 4))
        );
        return new Painting(heights, shapes, weights, pictures, reliefs, colours);
    }

    void SendAllSteps(ushort[] steps)
    {
        heightPicture?.Dispose();
        heightPicture = new DrawnTexture(HeightSide, HeightSide, SizedInternalFormat.R16);
        SendSteps(new Area(0, 0, HeightSide, HeightSide), steps, Heights.Row);
    }

    void SendGround(ushort[] heights, byte[] shapes)
    {
        SendAllSteps(heights);
        int side = HeightSide / ShapeStep;
        shapePicture = new DrawnTexture(side, side, mipmaps: true);
        fixed (byte* p = shapes)
            shapePicture.Fill(p);
        Gpu.Bind(0, shapePicture.Read);
        Mirror(TextureTarget.Texture2D);
        KeepGrain(TextureTarget.Texture2D);
        if (Gpu.IsSoftware)
            BeginAround();
    }

    /// <summary>
    /// Sets what shaders read from a ground texture beyond the land's border: its own mirror image. A software renderer reads
    /// textures faster without this setting, so its shaders mirror the coordinates themselves.
    /// </summary>
    internal static void Mirror(TextureTarget target)
    {
        int beyond = (int)(Gpu.IsSoftware ? GLEnum.ClampToEdge : GLEnum.MirroredRepeat);
        Gpu.Gl.TexParameter(target, TextureParameterName.TextureWrapS, beyond);
        Gpu.Gl.TexParameter(target, TextureParameterName.TextureWrapT, beyond);
    }

    byte[] AllShapes()
    {
        int side = HeightSide / ShapeStep;
        byte[] shapes = new byte[side * side * 4];
        int row = HeightSide * 4;
        Parallel.For(
            0,
            side,
            () => new byte[ShapeStep * row],
            (z, _, rows) =>
            {
                for (int i = 0; i < ShapeStep; i++)
                    Shapes(0, z * ShapeStep + i, HeightSide, rows.AsSpan(i * row));
                Span<byte> into = shapes.AsSpan(z * side * 4, side * 4);
                if (ShapeStep == 1)
                    rows.CopyTo(into);
                else
                    Mipmaps.Halve(rows, HeightSide, ShapeStep, into);
                return rows;
            },
            static _ => { }
        );
        return shapes;
    }

    /// <summary>
    /// Calculates a row of the shape texture. Each pixel holds the slopes along x and z, how damp the soil of a rut looks,
    /// and the ground's brightness.
    /// </summary>
    void Shapes(int x0, int z, int count, Span<byte> into)
    {
        int side = HeightSide;
        int first = Math.Max(x0 - 1, 0);
        Span<float> here = stackalloc float[Math.Min(x0 + count + 1, side) - first];
        Span<float> back = stackalloc float[count];
        Span<float> front = stackalloc float[count];
        Heights.Read(z * Heights.Row + first, here);
        Heights.Read(Math.Max(z - 1, 0) * Heights.Row + x0, back);
        Heights.Read(Math.Min(z + 1, side - 1) * Heights.Row + x0, front);
        float wide = 2 * Cell;
        for (int i = 0; i < count; i++)
        {
            int x = x0 + i;
            int at = x - first;
            float dx = here[Math.Max(at - 1, 0)] - here[Math.Min(at + 1, here.Length - 1)];
            float dz = back[i] - front[i];
            float scale = 127 / MathF.Sqrt(dx * dx + dz * dz + wide * wide);
            float pressed = Untouched[x, z] - here[at];
            into[i * 4] = (byte)(dx * scale + 127.5f);
            into[i * 4 + 1] = (byte)(dz * scale + 127.5f);
            into[i * 4 + 2] = pressed > LeastRut ? Dampness(x, z, pressed) : (byte)0;
            into[i * 4 + 3] = ShadeOfLand(x, z);
        }
    }

    /// <summary>
    /// Depth in metres from which a rut is visible as damp soil. The soil looks fully damp when the rut is deeper by DampRut.
    /// </summary>
    const float LeastRut = 0.004f;
    const float DampRut = 0.05f;

    /// <summary>How damp and dark the soil in a rut looks, 0 to 255. In sand and snow, only deep ruts are a little darker.</summary>
    byte Dampness(int x, int z, float pressed)
    {
        int cell = z * WeightSide / HeightSide * WeightSide + x * WeightSide / HeightSide;
        int most = 0;
        for (int layer = 1; layer < Weights.Length; layer++)
            if (Weights[layer][cell] > Weights[most][cell])
                most = layer;
        bool isLoose = Layers[most].Surface is "sand" or "snow";
        float damp = isLoose ? (pressed - 0.012f) * 6 : MathF.Sqrt((pressed - LeastRut) / DampRut);
        return (byte)Math.Clamp(damp * 255, 0, 255);
    }

    /// <summary>
    /// Brightness of the ground at a point. It varies slowly, to hide that the layers' textures repeat; tarmac and concrete
    /// vary less.
    /// </summary>
    internal byte ShadeOfLand(int x, int z)
    {
        int grain = Renderer.Grain((int)(x * Cell * 3.3f), (int)(z * Cell * 3.3f));
        int cell = z * WeightSide / HeightSide * WeightSide + x * WeightSide / HeightSide;
        int built = 0;
        foreach (int layer in builtLayers)
            built += Weights[layer][cell];
        int loose = 0;
        foreach (int layer in looseLayers)
            loose += Weights[layer][cell];
        if (loose > 40)
            grain += (int)(Ripple(x * Cell, z * Cell) * loose / 255);
        int shade = grain + (128 - grain) * built * 3 / (255 * 4);
        return (byte)Math.Clamp(shade + worn.At(x, z), 0, 255);
    }

    /// <summary>
    /// The layer whose grass also grows on dirt roads where no wheels roll; null at any other place, in levels without
    /// meadows, and with a software renderer.
    /// </summary>
    /// <param name="cell">Index of the place in the layers' weights.</param>
    internal int? LayerBesideLanes(int cell, float x, float z)
    {
        if (Gpu.IsSoftware || worn.At((int)(x / Cell), (int)(z / Cell)) < 12)
            return null;
        int dirt = 0;
        int? green = null;
        for (int layer = 0; layer < LayerCount; layer++)
        {
            if (Layers[layer].Surface == "offroad")
                dirt += Weights[layer][cell];
            if (Layers[layer].Grass > 0.8f && green == null)
                green = layer;
        }
        return dirt > 200 ? green : null;
    }

    /// <summary>
    /// Brightness of the ripples that wind makes in sand and snow, 4 m from one to the next: it rises slowly along the long
    /// back and falls quickly along the short front.
    /// </summary>
    static float Ripple(float x, float z)
    {
        float bend =
            MathF.Sin(0.061f * x + 1.7f * MathF.Sin(0.043f * z))
            + 0.45f * MathF.Sin(0.21f * x - 0.13f * z);
        float part = (0.09f * x + 0.24f * z + 0.5f * bend) % 1;
        part = part < 0 ? part + 1 : part;
        float strength = 0.55f + 0.45f * MathF.Sin(0.031f * x - 0.052f * z + bend);
        return strength
            * (part < 0.72f ? 44 * part / 0.72f - 18 : 26 - 44 * (part - 0.72f) / 0.28f);
    }

    /// <summary>
    /// How far, in metres, digging may go beyond the ground's lowest and highest point before all heights must be sent to the
    /// graphics card again.
    /// </summary>
    const float Leeway = 8;

    /// <summary>
    /// Heights of the ground in metres: the lowest (X), and the span from there to the highest (Y). The graphics card stores
    /// heights as whole numbers within that span.
    /// </summary>
    internal Vector2 Range { get; private set; }

    ushort[] AllSteps()
    {
        Range = Heights.Range + new Vector2(-Leeway, 2 * Leeway);
        ushort[] steps = new ushort[Heights.Length];
        Parallel.For(0, HeightSide, z => ToSteps(0, z, HeightSide, steps.AsSpan(z * Heights.Row)));
        return steps;
    }

    /// <summary>Converts heights to the whole numbers that the graphics card stores. Returns false if one is out of range.</summary>
    bool ToSteps(int x, int z, int count, Span<ushort> into)
    {
        float scale = ushort.MaxValue / Range.Y;
        bool fits = true;
        Span<float> heights = stackalloc float[count];
        Heights.Read(z * Heights.Row + x, heights);
        for (int i = 0; i < heights.Length; i++)
        {
            float step = (heights[i] - Range.X) * scale;
            fits &= step is > -0.5f and < ushort.MaxValue + 0.5f;
            into[i] = (ushort)(step + 0.5f);
        }
        return fits;
    }

    void SendHeights(Area area)
    {
        int side = HeightSide;
        patches.Measure(area);
        Room(area.Width * area.Length * sizeof(ushort));
        Span<ushort> steps = MemoryMarshal.Cast<byte, ushort>(scratch.AsSpan());
        bool fit = true;
        for (int row = 0; row < area.Length; row++)
            fit &= ToSteps(area.X, area.Z + row, area.Width, steps[(row * area.Width)..]);
        if (fit)
            SendSteps(area, steps, area.Width);
        else
            SendAllSteps(AllSteps());
        // Also update the slopes at the points around the changed area, because they depend on the heights beside them.
        SendShapes(
            Math.Max(area.X - 1, 0),
            Math.Max(area.Z - 1, 0),
            Math.Min(area.X + area.Width + 1, side),
            Math.Min(area.Z + area.Length + 1, side)
        );
    }

    void SendShapes(int x, int z, int right, int top)
    {
        // The area is widened to whole pixels of the shape texture.
        (x, z) = (x / ShapeStep * ShapeStep, z / ShapeStep * ShapeStep);
        right = Math.Min((right + ShapeStep - 1) / ShapeStep * ShapeStep, HeightSide);
        top = Math.Min((top + ShapeStep - 1) / ShapeStep * ShapeStep, HeightSide);
        (int width, int length) = (right - x, top - z);
        Room(width * length * 4);
        for (int row = 0; row < length; row++)
            Shapes(x, z + row, width, scratch.AsSpan(row * width * 4));
        fixed (byte* p = scratch)
        {
            nearShapes?.Change(x, z, width, length, p, width);
            if (ShapeStep > 1)
                Mipmaps.Halve(scratch, width, length, scratch);
            (width, length) = (width / ShapeStep, length / ShapeStep);
            // The shape texture has no pixels for the last column and row of heights. If only these have changed, there is
            // nothing to send.
            if (width > 0 && length > 0)
                shapePicture!.Change(x / ShapeStep, z / ShapeStep, width, length, p, width);
        }
    }

    void SendSteps(Area area, ReadOnlySpan<ushort> steps, int apart)
    {
        fixed (ushort* p = steps)
            heightPicture!.Change(area.X, area.Z, area.Width, area.Length, p, apart);
    }

    void Room(int bytes)
    {
        if (scratch.Length < bytes)
            scratch = new byte[Math.Max(bytes, 16384)];
    }

    void SendLayers(Painting painted)
    {
        if (painted.Weights.Length > 0)
            SendWeights(painted.Weights);
        layerPictures = SendArray(LayerSide, painted.Pictures);
        layerReliefs = SendArray(ReliefSide, painted.Reliefs);
        for (int i = 0; i < LayerCount; i++)
            tiles[i] = new Vector4(
                1 / MathF.Max(i < Layers.Count ? Layers[i].Tile : 4, 0.1f),
                i < Layers.Count ? LitterKind.Of(Layers[i].Texture).Stones : 0,
                0,
                0
            );
        basePicture = new DrawnTexture(WeightSide, WeightSide, mipmaps: true);
        fixed (byte* p = painted.Colours)
            basePicture.Fill(p);
        Gpu.Bind(0, basePicture.Read);
        Mirror(TextureTarget.Texture2D);
        KeepGrain(TextureTarget.Texture2D);
    }

    void SendWeights(byte[][] weights)
    {
        weightPictures = new DrawnTexture(
            WeightSide,
            WeightSide,
            target: TextureTarget.Texture2DArray,
            layers: weights.Length,
            repeat: true,
            mipmaps: true
        );
        for (int i = 0; i < weights.Length; i++)
            fixed (byte* p = weights[i])
                weightPictures.Fill(p, i);
        Gpu.Bind(0, weightPictures.Read, TextureTarget.Texture2DArray);
        Mirror(TextureTarget.Texture2DArray);
    }

    /// <summary>
    /// Sets how sharply the ground's textures are sampled. The ground is mostly seen at a flat angle, at which a card without
    /// anisotropic filtering would blur it; such a card therefore uses larger mipmaps.
    /// </summary>
    void KeepGrain(TextureTarget target)
    {
        grainBias = FullPicture.TextureBias;
        Gpu.Gl.TexParameter(
            target,
            TextureParameterName.TextureLodBias,
            grainBias - (Gpu.HasAnisotropy ? 0 : 1)
        );
    }

    /// <summary>Adapts the sharpness of the ground's textures when frames are drawn at another width than before.</summary>
    void SharpenGrain()
    {
        if (grainBias == FullPicture.TextureBias)
            return;
        foreach (uint texture in new[] { shapePicture!.Read, basePicture!.Read })
        {
            Gpu.Bind(0, texture);
            KeepGrain(TextureTarget.Texture2D);
        }
        foreach (uint texture in new[] { layerPictures, layerReliefs })
        {
            Gpu.Bind(0, texture, TextureTarget.Texture2DArray);
            KeepGrain(TextureTarget.Texture2DArray);
        }
    }

    uint SendArray(int side, byte[][] pictures)
    {
        const TextureTarget Target = TextureTarget.Texture2DArray;
        uint made = Gpu.Gl.GenTexture();
        Gpu.Bind(0, made, Target);
        Gpu.Filter(Target, true, true, true);
        KeepGrain(Target);
        for (int level = 0; side >> level > 0; level++)
            Gpu.Gl.TexImage3D(
                Target,
                level,
                InternalFormat.Rgba8,
                (uint)(side >> level),
                (uint)(side >> level),
                (uint)pictures.Length,
                0,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                null
            );
        for (int i = 0; i < pictures.Length; i++)
            fixed (byte* p = pictures[i])
            {
                Gpu.Gl.TexSubImage3D(
                    Target,
                    0,
                    0,
                    0,
                    i,
                    (uint)side,
                    (uint)side,
                    1,
                    PixelFormat.Rgba,
                    PixelType.UnsignedByte,
                    p
                );
                Mipmaps.Send(Target, p, side, side, i);
            }
        return made;
    }

    /// <summary>Loads the texture of a ground layer and scales it to the size that all layers share.</summary>
    /// <param name="path">The texture's name, without its file ending.</param>
    /// <param name="side">The width and height in pixels that all layers share.</param>
    /// <param name="missing">The plain colour to use if there is no such file.</param>
    /// <param name="crisp">Whether to restore the contrast that is lost when a larger image is scaled down.</param>
    static byte[] LayerPicture(string path, int side, Vector4 missing, bool crisp = false)
    {
        if (Resources.FileOf(path, ".webp", ".png") is { } file)
            try
            {
                ImageTexture image = ImageTexture.Read(file);
                if (image.Width == side && image.Height == side)
                    return image.Pixels;
                byte[] fitting = Fit(image, side);
                return crisp && image.Width > side ? Sharpen(fitting, side) : fitting;
            }
            catch (InvalidDataException e)
            {
                Log.Error(e.Message);
            }
        byte[] plain = new byte[side * side * 4];
        for (int i = 0; i < plain.Length; i++)
            plain[i] = (byte)(missing[i & 3] * 255);
        return plain;
    }

    static byte[] Fit(ImageTexture image, int side)
    {
        byte[] data = new byte[side * side * 4];
        SKImageInfo from = new(
            image.Width,
            image.Height,
            SKColorType.Rgba8888,
            SKAlphaType.Unpremul
        );
        fixed (byte* source = image.Contents)
        fixed (byte* target = data)
        {
            using SKPixmap own = new(from, (nint)source);
            using SKPixmap fitting = new(from.WithSize(side, side), (nint)target);
            own.ScalePixels(
                fitting,
                new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
            );
        }
        // Keep the image object alive until here: if the garbage collector freed it earlier, its pixels would be gone while
        // they are read.
        GC.KeepAlive(image);
        return data;
    }

    /// <summary>
    /// Restores the contrast that an image loses when it is scaled down: several grains of sand or gravel then share a pixel.
    /// </summary>
    static byte[] Sharpen(byte[] picture, int side)
    {
        byte[] sharp = new byte[picture.Length];
        int row = side * 4;
        for (int y = 0; y < side; y++)
        {
            int here = y * row;
            int above = (y + side - 1) % side * row;
            int below = (y + 1) % side * row;
            for (int x = 0; x < row; x++)
            {
                int left = x < 4 ? x + row - 4 : x - 4;
                int right = x < row - 4 ? x + 4 : x + 4 - row;
                int own = picture[here + x];
                int around =
                    picture[here + left]
                    + picture[here + right]
                    + picture[above + x]
                    + picture[below + x];
                sharp[here + x] = (byte)Math.Clamp(2 * own - around / 4, 0, 255);
            }
        }
        return sharp;
    }

    static Vector3 Average(byte[] picture)
    {
        Vector3 sum = default;
        int count = 0;
        for (int i = 0; i < picture.Length; i += 4 * 61, count++)
        {
            Vector3 c = new Vector3(picture[i], picture[i + 1], picture[i + 2]) / 255;
            sum += c * c;
        }
        return sum / count;
    }

    /// <summary>
    /// Calculates the ground's colours as seen from far away, four bytes for each cell. The first three are the average
    /// colour of its layers in sRGB, and the fourth is the fraction that consists of stone or ice.
    /// </summary>
    void BaseColours(int x, int z, int count, Span<byte> into)
    {
        int layers = Math.Min(Weights.Length, 8);
        for (int i = 0; i < count; i++)
        {
            Vector3 sum = default;
            float total = 0.001f;
            float stone = 0;
            for (int layer = 0; layer < layers; layer++)
            {
                float weight = Weights[layer][z * WeightSide + x + i];
                if (layer < Layers.Count && Layers[layer].Surface is ("stone" or "ice"))
                    stone += weight;
                sum += Averages[layer] * weight;
                total += weight;
            }
            Vector3 c = Vector3.SquareRoot(sum / total) * 255;
            into[i * 4] = (byte)c.X;
            into[i * 4 + 1] = (byte)c.Y;
            into[i * 4 + 2] = (byte)c.Z;
            into[i * 4 + 3] = (byte)(stone / total * 255);
        }
    }

    /// <summary>Packs the weights of four layers into one pixel, as the graphics card reads them.</summary>
    void Interleave(int firstLayer, int from, int count, Span<byte> into)
    {
        for (int i = 0; i < 4; i++)
        {
            LayerWeights? weights =
                firstLayer + i < Weights.Length ? Weights[firstLayer + i] : null;
            for (int cell = 0; cell < count; cell++)
                into[cell * 4 + i] = weights is null ? (byte)0 : weights[from + cell];
        }
    }

    void SendWeights(Area area)
    {
        Room(area.Width * area.Length * 4);
        for (int layer = 0; layer < Math.Min(Weights.Length, 8); layer += 4)
        {
            for (int row = 0; row < area.Length; row++)
                Interleave(
                    layer,
                    (area.Z + row) * WeightSide + area.X,
                    area.Width,
                    scratch.AsSpan(row * area.Width * 4)
                );
            (int x, int z, int width, int length) = area;
            fixed (byte* p = scratch)
            {
                nearWeights?.Change(x, z, width, length, p, width, layer / 4);
                weightPictures?.Change(x, z, width, length, p, width, layer / 4);
            }
        }
        for (int row = 0; row < area.Length; row++)
            BaseColours(area.X, area.Z + row, area.Width, scratch.AsSpan(row * area.Width * 4));
        fixed (byte* p = scratch)
            basePicture!.Change(area.X, area.Z, area.Width, area.Length, p, area.Width);
    }
}
