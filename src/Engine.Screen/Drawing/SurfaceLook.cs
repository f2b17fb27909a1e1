using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A material as the shaders take it, worked out once for each change.</summary>
sealed class SurfaceLook
{
    public enum Pass
    {
        Solid,

        /// <summary>Alpha-tested: with holes where the texture is transparent.</summary>
        CutOut,
        SeeThrough,
    }

    /// <summary>The steps from dry to dripping; `MOST_WET` of the shader.</summary>
    const float MostWet = 16;

    /// <summary>The smallest copy of a picture of the surroundings that a haze shows.</summary>
    const float MostBlur = 5;

    static readonly Dictionary<string, int> numbers = [];
    static int made;

    readonly Material material;
    readonly int version;
    readonly int life = Gpu.Life;
    readonly string switches;
    readonly Texture? cube;
    readonly bool mirrors;
    readonly ShaderProgram?[] programs = new ShaderProgram?[8 * 4];

    public Pass When { get; }
    public bool DoubleSided { get; }
    public Texture? Picture { get; }
    public Vector4 Colour { get; }

    /// <summary>The average colour, shown from a distance at which the textures can't be made out.</summary>
    public Vector4 FarColour { get; }
    public Vector4 Surface { get; }
    public Vector4 Glow { get; }
    public Vector4 Dirt { get; }
    public Vector4 PictureST { get; }

    /// <summary>A sort key that brings draw calls with the same state together.</summary>
    public int Key { get; }

    static readonly Material missing = new("Missing") { Colour = new Color(0.6f, 0.6f, 0.6f) };

    public static SurfaceLook Of(Material? material)
    {
        material ??= missing;
        if (
            material.DrawingCopy is not SurfaceLook look
            || look.version != material.Version
            || look.life != Gpu.Life
        )
            material.DrawingCopy = look = new SurfaceLook(material, null, null);
        return look;
    }

    /// <summary>The look with values that override the material's for one slot of a renderer.</summary>
    public static SurfaceLook Of(
        Material? material,
        SurfaceLook? known,
        Dictionary<string, Vector4>? values,
        Dictionary<string, Texture?>? textures
    )
    {
        material ??= missing;
        return
            known is not null
            && ReferenceEquals(known.material, material)
            && known.version == material.Version
            && known.life == Gpu.Life
            ? known
            : new SurfaceLook(material, values, textures);
    }

    SurfaceLook(
        Material material,
        Dictionary<string, Vector4>? values,
        Dictionary<string, Texture?>? textures
    )
    {
        this.material = material;
        version = material.Version;
        string shader = material.Shader;
        Vector4 colour = Get("_Color", Get("_MainColor", Vector4.One));
        Texture? wraps = Picked("_Wraps");
        Picture = wraps ?? Picked("_MainTex");
        cube = Picked("_Cube");
        PictureST = Get("_MainTex_ST", new Vector4(1, 1, 0, 0));
        float cut = Get("_Cutout", default).X;
        float metal = Get("_Metal", default).X;
        float rough = Get("_Rough", new Vector4(0.8f)).X;
        float coat = 0;
        float haze = 0;
        bool seeThrough = false;
        switch (shader)
        {
            case "Paint":
                // Lacquer over a colour; the glossier, the more flakes of metal are in it.
                coat = Get("_Reflectivity", new Vector4(0.65f * colour.W)).X;
                coat = MathF.Min(0.35f + 1.7f * coat, 1);
                haze = Get("_MipLevel", default).X / MostBlur;
                rough = Has("_Rough") ? rough : Maths.Lerp(0.75f, 0.36f, colour.W);
                metal = Has("_Metal") ? metal : 0.75f * Maths.Clamp01(2.5f * colour.W - 1);
                colour.W = 1;
                break;
            case "Matte":
                (rough, metal) = (0.66f, 0.04f);
                colour.W = 1;
                break;
            case "Chrome":
                // Chrome of the first kind still shows half of its paint.
                float purity = Get("_Reflectivity", Vector4.One).X;
                rough = 0.05f + 0.3f * Get("_MipLevel", default).X / MostBlur;
                metal = 1;
                colour = Vector4.Lerp(colour, new Vector4(0.8f, 0.81f, 0.83f, 1), 0.72f * purity);
                colour.W = 1;
                break;
            case "Cracked":
            case "Glass":
            case "Transparent":
                seeThrough = true;
                // A number and no switch: a program made in the middle of a crash would halt the picture.
                coat = shader == "Cracked" ? -1 : 0;
                rough = Has("_Rough") ? rough : 0.04f;
                break;
            case "Mark":
                seeThrough = true;
                break;
            case "Light":
                // Glowing surfaces are as bright by night as by day.
                seeThrough = true;
                break;
        }
        seeThrough |= Get("_SeeThrough", default).X > 0;
        Vector4 dirt = Get("_DirtColor", new Vector4(0.36f, 0.28f, 0.2f, 1));
        // The first dirt is the easiest to see. Its amount is below 1; whole numbers before it say how wet it is.
        Dirt = Linear(dirt) with
        {
            W =
                MathF.Min(MathF.Sqrt(Get("_Dirtiness", default).X), 0.99f)
                + MathF.Round(Get("_Wetness", default).X * MostWet),
        };
        Colour = shader == "Paint" ? Lifted(Linear(colour)) : Linear(colour);
        Vector4 mean = wraps is null ? default : Get("_WrapsMean", default);
        FarColour = Vector4.Lerp(Colour, Linear(mean) with { W = Colour.W }, mean.W);
        Surface = new Vector4(metal, Math.Clamp(rough, 0.04f, 1), cut > 0 ? cut : haze, coat);
        Glow = Linear(Get("_EmissionColor", default)) * Get("_EmissionStrength", Vector4.One).X;
        Glow = Glow with { W = Get("_Axles", default).X };
        DoubleSided = Get("_DoubleSided", default).X > 0;
        When =
            seeThrough ? Pass.SeeThrough
            : cut > 0 && Picture is not null ? Pass.CutOut
            : Pass.Solid;
        string text = "";
        if (Picture is ImageTexture worn)
            worn.IsWorn = true;
        if (Picture is not null)
            text += " TEXTURED";
        if (When == Pass.CutOut)
        {
            text += " CUTOUT";
            if (Picture is ImageTexture image)
                image.CutOut = true;
        }
        if (shader is "Paint" or "Matte" or "Chrome" && Picture is not null)
            text += wraps is null ? " LAYERED" : " LAYERED WRAPPED";
        if (shader == "Light")
            text += " SHINING";
        if (shader == "Mark")
            text += " MARK";
        if (shader.StartsWith("Foliage"))
            text += shader == "FoliageFar" ? " FOLIAGE PICTURED" : " FOLIAGE";
        else if (DoubleSided)
            text += " DOUBLESIDED";
        if (seeThrough)
            text += " SEETHROUGH";
        if (Dirt.W > 0)
            text += " DIRTY";
        if (Get("_NightGlow", default).X > 0 && Picture is not null)
            text += " PANES";
        mirrors = rough < 0.45f || coat > 0.2f;
        if (mirrors)
            text += " CUBE";
        switches = text;
        if (!numbers.TryGetValue(text, out int number))
            numbers[text] = number = numbers.Count;
        Key = ((int)When << 28) | (number << 18) | (made++ & 0x3FFFF);

        Vector4 Get(string name, Vector4 other) =>
            values is not null && values.TryGetValue(name, out Vector4 own) ? own
            : material.Values.TryGetValue(name, out Vector4 shared) ? shared
            : other;

        bool Has(string name) =>
            values?.ContainsKey(name) == true || material.Values.ContainsKey(name);

        Texture? Picked(string name) =>
            textures is not null && textures.TryGetValue(name, out Texture? own)
                ? own
                : material.GetTexture(name);
    }

    /// <summary>The shaders add up light, so they want half a colour's share for a quarter of the light.</summary>
    static Vector4 Linear(Vector4 c) => new(c.X * c.X, c.Y * c.Y, c.Z * c.Z, c.W);

    /// <summary>The least light that any lacquer throws back: in the shade, black paint would be a hole in the picture.</summary>
    static Vector4 Lifted(Vector4 c)
    {
        float missing = MathF.Max(0.06f - MathF.Max(c.X, MathF.Max(c.Y, c.Z)), 0) * 0.45f;
        return c + new Vector4(missing, missing, missing, 0);
    }

    /// <summary>
    /// Shader program by mesh kind: plain (0), scattered (1), merged (2), merged with a colour (3) or dirt (4) for each
    /// part, standing pieces (6) and cards that face the camera (7); lit also by lamps or not.
    /// </summary>
    public ShaderProgram Program(int kind, bool lit)
    {
        ref ShaderProgram? known = ref programs[PlaceOf(kind, lit)];
        if (known is not null)
            return known;
        ShaderProgram found = ShaderProgram.Get("mesh", "surface", SwitchesOf(kind), lit);
        if (found.HasLamps == lit)
            known = found;
        return found;
    }

    /// <summary>Whether drawing with the program takes no time to prepare.</summary>
    public bool IsWarm(int kind, bool lit) =>
        (
            programs[PlaceOf(kind, lit)] ??= ShaderProgram.Find(
                "mesh",
                "surface",
                SwitchesOf(kind),
                Renderer.Switches(lit)
            )
        )
            is { IsWarm: true };

    /// <summary>
    /// Whether an object that can wait may be drawn in this frame: its shader is compiled, or there is time to compile
    /// it now.
    /// </summary>
    public bool MayShow(int kind, bool lit) =>
        IsWarm(kind, lit)
        || (
            !Renderer.NewThingsCanWait
            || !Forerunner.Stays
            || ShaderProgram.IsMade("mesh", "surface", SwitchesOf(kind), Renderer.Switches(lit))
        ) && Renderer.MayMake();

    static int PlaceOf(int kind, bool lit) =>
        kind * 4 + (Renderer.SoftShadows ? 2 : 0) + (lit ? 1 : 0);

    /// <summary>
    /// Shader switches for a kind of mesh. Switches without effect there are left out, or the same program would be
    /// compiled several times.
    /// </summary>
    string SwitchesOf(int kind) => switchesOf[kind] ??= MakeSwitches(kind);

    /// <summary>Shader switches for each kind of mesh, kept because an object that waits for its shader asks in every frame.</summary>
    readonly string?[] switchesOf = new string?[8];

    string MakeSwitches(int kind)
    {
        string needed = switches;
        if (kind is >= 2 and <= 5)
            needed = needed.Replace(" DIRTY", "");
        if (kind is 3 or 5)
            needed = needed
                .Replace(" TEXTURED", "")
                .Replace(" LAYERED", "")
                .Replace(" WRAPPED", "")
                .Replace(" CUTOUT", "")
                .Replace(" PANES", "");
        return needed
            + kind switch
            {
                1 => " SCATTERED",
                2 => " MERGED PARTSIZE=7",
                3 => " MERGED PARTSIZE=7 PARTCOLOURS",
                4 => " MERGED PARTSIZE=7 PARTDIRT",
                5 => " MERGED PARTSIZE=7 PARTCOLOURS PARTDIRT",
                6 => " STANDING",
                7 => " STANDING FACING",
                _ => "",
            };
    }

    /// <summary>Looks of equal plainness differ only in numbers and can share a draw; 0 can't.</summary>
    public int Plainness =>
        When != Pass.Solid || Picture is not null || cube is not null
            ? 0
            : 1 + (mirrors ? 1 : 0) + (DoubleSided ? 2 : 0);

    /// <summary>Sets everything but the mesh's place.</summary>
    public void Apply(ShaderProgram program)
    {
        program.Set("uColour", Colour);
        program.Set("uSurface", Surface);
        program.Set("uGlowColour", Glow);
        program.Set("uDirt", Dirt);
        program.Set("uPictureST", PictureST);
        if (Picture is not null)
            Gpu.Bind(ShaderProgram.Unit("uPicture"), TextureBuffer.Of(Picture));
        if (!mirrors)
            return;
        Texture? shown = cube ?? Surroundings.Cube;
        program.Set("uMirror", shown is null ? 0 : 0.8f);
        if ((shown ?? Surroundings.CubeToBind) is { } bound)
            Gpu.Bind(
                ShaderProgram.Unit("uCube"),
                TextureBuffer.Of(bound),
                Silk.NET.OpenGL.TextureTarget.TextureCubeMap
            );
    }
}
