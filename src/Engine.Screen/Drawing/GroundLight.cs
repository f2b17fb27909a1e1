using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// How hills and trees shade the ground: worked out once for a sun. It reaches as far as the eye, where the sun's own
/// pictures end after some hundred metres, and costs one look-up.
/// </summary>
sealed unsafe class GroundLight(TerrainRenderer ground)
{
    const int LightSide = 1024;

    uint lightPicture;

    int lightLife;

    Vector3 lightFrom;

    int lightScatters = -1;

    byte[] openness = [];

    /// <summary>Metres over which the light of masts fades out around the places that they light.</summary>
    const float FloodEdge = 26;

    /// <summary>The part of the sky's light that is left outside them: the lamps' glow is missing there.</summary>
    const float WithoutGlow = 0.3f;

    /// <summary>Places that masts light by night.</summary>
    public IReadOnlyList<LevelVolume> Floodlit { get; set; } = [];

    /// <summary>The share of the floodlights' light at a place.</summary>
    float FloodAt(Vector2 at)
    {
        float light = 0;
        foreach (LevelVolume area in Floodlit)
        {
            StandingBox box = new(
                new Vector2(area.Position.X, area.Position.Z),
                new Vector2(area.Size.X, area.Size.Z) / 2,
                area.Heading
            );
            float near = 1 - MathF.Min(box.DistanceTo(at) / FloodEdge, 1);
            light = MathF.Max(light, near * near * (3 - 2 * near));
        }
        return light;
    }

    /// <summary>Lamps that light the ground around them by night.</summary>
    public IReadOnlyList<StandingLamp> Lamps
    {
        get;
        set
        {
            field = value;
            lightScatters = -1;
        }
    } = [];

    /// <summary>Houses, rocks and all else that keeps light from the ground around its foot.</summary>
    public IReadOnlyList<StandingBox> Feet
    {
        get;
        set
        {
            field = value;
            lightScatters = -1;
        }
    } = [];

    /// <summary>Metres around a foot that it darkens.</summary>
    const float FootReach = 2.2f;

    void Darken(in StandingBox foot, byte[] light)
    {
        float step = ground.Size / LightSide;
        float reach = foot.Half.Length() + FootReach;
        int x0 = Math.Max(0, (int)((foot.Middle.X - reach) / step));
        int x1 = Math.Min(LightSide - 1, (int)((foot.Middle.X + reach) / step));
        int z0 = Math.Max(0, (int)((foot.Middle.Y - reach) / step));
        int z1 = Math.Min(LightSide - 1, (int)((foot.Middle.Y + reach) / step));
        for (int z = z0; z <= z1; z++)
        for (int x = x0; x <= x1; x++)
        {
            float far = foot.DistanceTo(new Vector2((x + 0.5f) * step, (z + 0.5f) * step));
            float near = 1 - MathF.Min(far / FootReach, 1);
            int at = (z * LightSide + x) * 4;
            byte least = (byte)(255 * (1 - 0.82f * near * near));
            light[at + 2] = Math.Min(light[at + 2], least);
        }
    }

    /// <summary>How soon the light of lamps and fires thins out: at a sixth of its range half of it is left.</summary>
    const float Fall = 40;

    /// <summary>The share of a lamp's light that lies on the ground below each place around it, as its root: dim places need the finer steps.</summary>
    void Shine(StandingLamp lamp, byte[] light)
    {
        // Lamps on high posts are the stronger ones: the ground below them is as bright as before a door.
        float high =
            MathF.Max(lamp.Place.Y - ground.HeightAt(lamp.Place.X, lamp.Place.Z), 0) / lamp.Range;
        float strength = 1 + 0.7f * high * high * Fall;
        float step = ground.Size / LightSide;
        int x0 = Math.Max(0, (int)((lamp.Place.X - lamp.Range) / step));
        int x1 = Math.Min(LightSide - 1, (int)((lamp.Place.X + lamp.Range) / step));
        int z0 = Math.Max(0, (int)((lamp.Place.Z - lamp.Range) / step));
        int z1 = Math.Min(LightSide - 1, (int)((lamp.Place.Z + lamp.Range) / step));
        for (int z = z0; z <= z1; z++)
        for (int x = x0; x <= x1; x++)
        {
            Vector2 at = new((x + 0.5f) * step, (z + 0.5f) * step);
            Vector3 way = new Vector3(at.X, ground.HeightAt(at.X, at.Y), at.Y) - lamp.Place;
            float far = way.Length();
            float part = far / lamp.Range;
            float edge = Maths.Clamp01(1 - part * part);
            // Light spreads out over ever larger ground, and what is left of it ends softly.
            float share = strength * edge * edge / (1 + part * part * Fall);
            if (lamp.Aim != default)
            {
                float ahead = Vector3.Dot(way, lamp.Aim);
                float cone = Maths.Clamp01(1.4f * ahead / far - 0.3f);
                // Places lie a metre apart: whatever carries the lamp would stand in its light.
                share *= 0.7f * cone * cone * Maths.Clamp01(ahead - 0.5f);
            }
            ref byte value = ref light[(z * LightSide + x) * 4 + 3];
            // Overlapping lamps add up to less than their sum, so that the ground isn't dazzling.
            float dark = (1 - value * value / (255f * 255)) * (1 - MathF.Min(share, 0.7f));
            value = (byte)(MathF.Sqrt(1 - dark) * 255);
        }
    }

    /// <summary>Parts of the ground whose trees are gone through at the same time.</summary>
    const int ShadeBands = 16;

    Task<(Vector3, byte[])>? relighting;

    /// <summary>Works out in the background how hills shade the ground, after their heights have changed for good.</summary>
    public void Relight()
    {
        if (relighting is { IsCompleted: false } || openness.Length == 0)
            return;
        Vector3 toSun = Sky.ToSun;
        relighting = Task.Run(() =>
        {
            openness = Openness();
            return (toSun, SunRows(toSun));
        });
    }

    /// <summary>Sun on bare ground, sun below trees, openness to the sky, light of the level's own lamps.</summary>
    public uint Picture(Vector3 toSun)
    {
        bool fresh = lightLife != Gpu.Life || lightPicture == 0;
        if (relighting is { IsCompletedSuccessfully: true })
        {
            (sunlit, lightScatters, relighting) = (relighting.Result, -1, null);
        }
        if (!fresh && Vector3.Dot(toSun, lightFrom) > 0.9998f && lightScatters == Scatter.Changes)
            return lightPicture;
        if (openness.Length == 0)
            openness = Openness();
        byte[] light = sunlit is { } ahead && ahead.ToSun == toSun ? ahead.Rows : SunRows(toSun);
        sunlit = null;
        Parallel.For(
            0,
            ShadeBands,
            band =>
            {
                foreach (Scatter scatter in Scatter.All)
                    scatter.Shade(
                        light,
                        LightSide,
                        ground.Size,
                        toSun,
                        band * LightSide / ShadeBands,
                        (band + 1) * LightSide / ShadeBands - 1
                    );
            }
        );
        foreach (StandingBox foot in Feet)
            Darken(foot, light);
        foreach (StandingLamp lamp in Lamps)
            Shine(lamp, light);
        if (fresh)
        {
            lightPicture = Gpu.Gl.GenTexture();
            lightLife = Gpu.Life;
        }
        Gpu.Bind(0, lightPicture);
        Gpu.Filter(TextureTarget.Texture2D, true, false, false);
        fixed (byte* p = light)
            Gpu.Gl.TexImage2D(
                TextureTarget.Texture2D,
                0,
                InternalFormat.Rgba8,
                LightSide,
                LightSide,
                0,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                p
            );
        TerrainRenderer.Mirror(TextureTarget.Texture2D);
        (lightFrom, lightScatters) = (toSun, Scatter.Changes);
        return lightPicture;
    }

    /// <summary>Worked out together with the ground's other pictures, for the sun of that moment.</summary>
    (Vector3 ToSun, byte[] Rows)? sunlit;

    /// <summary>Works out hills and sun ahead, on a thread of its own.</summary>
    public void Prepare()
    {
        openness = Openness();
        sunlit = (Sky.ToSun, SunRows(Sky.ToSun));
    }

    public void Forget()
    {
        Gpu.Free(Gpu.Kind.Texture, lightPicture, lightLife);
        lightPicture = 0;
        (openness, sunlit) = ([], null);
    }

    byte[] SunRows(Vector3 toSun)
    {
        byte[] light = new byte[LightSide * LightSide * 4];
        LandRows land = new(ground.Heights, ground.Size, LightSide);
        Parallel.For(0, LightSide, z => SunRow(land, z, toSun, light.AsSpan(z * LightSide * 4)));
        return light;
    }

    /// <summary>A height that no ray of the sun touches.</summary>
    const float Abyss = -1e6f;

    void SunRow(LandRows land, int z, Vector3 toSun, Span<byte> into)
    {
        float step = ground.Size / LightSide;
        Vector2 flat = new(toSun.X, toSun.Z);
        float run = flat.Length();
        float rise = run < 0.001f ? 1000 : toSun.Y / run;
        flat = run < 0.001f ? Vector2.UnitX : flat / run;
        Span<float> from = stackalloc float[land.Width];
        Span<float> there = stackalloc float[land.Width];
        // The narrowest gap between ray and land decides how much of the sun's disc is left.
        Span<float> gaps = stackalloc float[land.Width];
        gaps.Fill(1);
        land.Read(0, (z + 0.5f) * step, from);
        if (rise < 4)
            for (float far = 1.5f; far < 420; far *= 1.22f)
            {
                float row = (z + 0.5f) * step + flat.Y * far;
                if (row < 0 || row > ground.Size)
                    break;
                land.Read(flat.X * far, row, there, Abyss);
                Narrow(gaps, from, there, rise * far + 0.05f, 1 / (far * 0.06f + 0.25f));
            }
        for (int x = 0; x < LightSide; x++)
        {
            float flood = Sky.Unlit < 1 ? FloodAt(new Vector2(x + 0.5f, z + 0.5f) * step) : 1;
            float gap = Maths.Clamp01(gaps[land.IndexOf(x)]);
            byte sun = (byte)(gap * float.Lerp(Sky.Unlit, 1, flood) * 255);
            into[x * 4] = sun;
            into[x * 4 + 1] = sun;
            into[x * 4 + 2] = (byte)(
                openness[z * LightSide + x] * float.Lerp(WithoutGlow, 1, flood)
            );
            into[x * 4 + 3] = 0;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Narrow(
        Span<float> gaps,
        Span<float> from,
        Span<float> there,
        float rise,
        float scale
    )
    {
        Span<Vector256<float>> gap = MemoryMarshal.Cast<float, Vector256<float>>(gaps);
        Span<Vector256<float>> low = MemoryMarshal.Cast<float, Vector256<float>>(from);
        Span<Vector256<float>> high = MemoryMarshal.Cast<float, Vector256<float>>(there);
        Vector256<float> up = Vector256.Create(rise);
        Vector256<float> half = Vector256.Create(0.5f);
        for (int i = 0; i < gap.Length; i++)
            gap[i] = Vector256.Min(gap[i], (low[i] + up - high[i]) * scale + half);
    }

    /// <summary>The share of the sky that hills leave free, from their height in eight directions.</summary>
    byte[] Openness()
    {
        byte[] open = new byte[LightSide * LightSide];
        LandRows land = new(ground.Heights, ground.Size, LightSide);
        Parallel.For(0, LightSide, z => OpenRow(land, z, open.AsSpan(z * LightSide, LightSide)));
        return open;
    }

    void OpenRow(LandRows land, int z, Span<byte> into)
    {
        ReadOnlySpan<float> ways = [1.5f, 5, 14, 40];
        float row = (z + 0.5f) * ground.Size / LightSide;
        Span<float> from = stackalloc float[land.Width];
        Span<float> there = stackalloc float[land.Width];
        Span<float> steepest = stackalloc float[land.Width];
        Span<float> hidden = stackalloc float[land.Width];
        hidden.Clear();
        land.Read(0, row, from);
        for (int i = 0; i < 8; i++)
        {
            (float dz, float dx) = MathF.SinCos(i * MathF.PI / 4);
            steepest.Clear();
            foreach (float far in ways)
            {
                land.Read(dx * far, row + dz * far, there);
                Steepen(steepest, from, there, 1 / far);
            }
            Hide(hidden, steepest);
        }
        for (int x = 0; x < LightSide; x++)
            into[x] = (byte)(255 * Math.Clamp(1.04f - hidden[land.IndexOf(x)] / 8, 0.2f, 1));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Steepen(Span<float> steepest, Span<float> from, Span<float> there, float scale)
    {
        Span<Vector256<float>> most = MemoryMarshal.Cast<float, Vector256<float>>(steepest);
        Span<Vector256<float>> low = MemoryMarshal.Cast<float, Vector256<float>>(from);
        Span<Vector256<float>> high = MemoryMarshal.Cast<float, Vector256<float>>(there);
        for (int i = 0; i < most.Length; i++)
            most[i] = Vector256.Max(most[i], (high[i] - low[i]) * scale);
    }

    /// <summary>Adds the part of the sky below each slope.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Hide(Span<float> hidden, Span<float> steepest)
    {
        Span<Vector256<float>> sum = MemoryMarshal.Cast<float, Vector256<float>>(hidden);
        Span<Vector256<float>> slope = MemoryMarshal.Cast<float, Vector256<float>>(steepest);
        for (int i = 0; i < sum.Length; i++)
            sum[i] += slope[i] / Vector256.Sqrt(slope[i] * slope[i] + Vector256<float>.One);
    }
}
