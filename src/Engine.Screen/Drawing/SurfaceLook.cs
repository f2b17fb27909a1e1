using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A material's values as the shaders need them, computed once after each change.</summary>
sealed class SurfaceLook
{
    public enum Pass
    {
        Solid,

        /// <summary>Alpha-tested: with holes where the texture is transparent.</summary>
        CutOut,
        SeeThrough,
    }

    /// <summary>Number of levels from dry to dripping wet; `MOST_WET` in the shader has the same value.</summary>
    const float MostWet = 16;

    /// <summary>
    /// Index of the smallest mipmap of the reflected surroundings. It is the most blurred one, for surfaces with the haziest
    /// reflections.
    /// </summary>
    const float MostBlur = 5;

    static readonly Dictionary<string, int> numbers = [];
    static int made;

    readonly Material material;
    readonly int version;
    readonly int life = Gpu.Life;
    readonly string switches;
    readonly Texture? cube;
    readonly bool mirrors;
    readonly ShaderProgram?[] programs = new ShaderProgram?[9 * 4];

    public Pass When { get; }
    public bool DoubleSided { get; }
    public Texture? Picture { get; }
    public Vector4 Colour { get; }

    /// <summary>The average colour, shown from a distance at which the textures can't be made out.</summary>
    public Vector4 FarColour { get; }
    public Vector4 Surface { get; }
    public Vector4 Glow { get; }

    /// <summary>1 for people, who never stand quite still; otherwise 0.</summary>
    readonly float lives;
    public Vector4 Dirt { get; }
    public Vector4 PictureST { get; }

    /// <summary>
    /// Draw calls are sorted by this number: first by the kind of surface (such as solid or transparent), then by shader,
    /// then by material. So the driver seldom has to change its state.
    /// </summary>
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

    /// <summary>
    /// Returns a material's values as the shaders need them. They are only computed again if the material has changed.
    /// </summary>
    /// <param name="material">The material; null for a missing one.</param>
    /// <param name="known">The result of the last call for the same object; null to compute the values anew.</param>
    /// <param name="values">Values that replace the material's own, for this object only.</param>
    /// <param name="textures">Textures that replace the material's own, for this object only.</param>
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
        // Lenses of lamps, like cracked glass, are marked by a value instead of a shader switch.
        float coat = Get("_Lens", default).X > 0 ? -1 : 0;
        // Haze of the clear coat; on a stone, which has none, the moss that grows on it.
        float haze = Get("_Moss", default).X;
        bool seeThrough = false;
        switch (shader)
        {
            case "Paint":
                // Paint has a clear coat over its colour. The colour's alpha isn't its opacity here, but its gloss; glossier
                // paint also contains more metal flakes.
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
                // How much of the surface shows pure chrome. At lower values, more of the paint's colour remains visible.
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
                // Cracked glass is marked by a value instead of a shader switch: compiling another shader in the middle of a
                // crash would stop the game for a moment.
                coat = shader == "Cracked" ? -1 : 0;
                rough = Has("_Rough") ? rough : 0.04f;
                break;
            case "Mark":
                seeThrough = true;
                break;
            case "Light":
                // Glowing surfaces, such as beams of light, don't hide what is behind them. They are therefore drawn together
                // with the transparent ones.
                seeThrough = true;
                break;
        }
        seeThrough |= Get("_SeeThrough", default).X > 0;
        Vector4 dirt = Get("_DirtColor", new Vector4(0.36f, 0.28f, 0.2f, 1));
        // Dirt.W holds two values: its whole part is the wetness, its fraction the dirt. The square root makes even a little
        // dirt clearly visible.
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
        lives = Get("_Lives", default).X;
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
        if (shader == "Earth")
            text += " EARTHY";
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

    /// <summary>Converts a colour to linear light, in which the shaders calculate. Squaring it is close enough.</summary>
    static Vector4 Linear(Vector4 c) => new(c.X * c.X, c.Y * c.Y, c.Z * c.Z, c.W);

    /// <summary>
    /// Brightens very dark paint, as any lacquer reflects some light: in the shade, black paint would look like a hole.
    /// </summary>
    static Vector4 Lifted(Vector4 c)
    {
        float missing = MathF.Max(0.06f - MathF.Max(c.X, MathF.Max(c.Y, c.Z)), 0) * 0.2f;
        return c + new Vector4(missing, missing, missing, 0);
    }

    /// <summary>
    /// Value for the parameter <c>kind</c> of <see cref="Program"/>: meshes that are drawn from the <see cref="MeshPool"/>.
    /// </summary>
    public const int Pooled = 8;

    /// <summary>The shader program for drawing this look on a kind of mesh.</summary>
    /// <param name="kind">
    /// 0 for a single object, 1 for scattered copies, 2 for merged parts of a vehicle, 3 for merged parts without textures, 4
    /// and 5 for the same two with dirt, 6 for copies combined into one mesh, 7 for combined flat copies that face the
    /// camera, and <see cref="Pooled"/> for meshes in the shared pool.
    /// </param>
    /// <param name="lit">Whether lamps light the object.</param>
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

    /// <summary>Whether the shader for this kind of mesh is ready, so that drawing with it causes no delay.</summary>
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
    /// Whether an object that may appear some frames late can be drawn in this one: its shader is compiled, or there is time
    /// to compile it now.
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
    /// Returns the preprocessor symbols with which the shader for a kind of mesh is compiled. Symbols that make no difference
    /// for this kind are left out, so that the same program isn't compiled twice.
    /// </summary>
    string SwitchesOf(int kind) => switchesOf[kind] ??= MakeSwitches(kind);

    /// <summary>Shader switches for each kind of mesh, kept because an object that waits for its shader asks in every frame.</summary>
    readonly string?[] switchesOf = new string?[9];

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
                Pooled => " POOLED PARTSIZE=4",
                _ => "",
            };
    }

    /// <summary>
    /// A group number for surfaces without textures. Surfaces of the same group can be drawn with one call, because they
    /// differ only in values such as colour and roughness. 0 for surfaces that must be drawn on their own.
    /// </summary>
    public int Plainness =>
        When != Pass.Solid || Picture is not null || cube is not null
            ? 0
            : 1 + (mirrors ? 1 : 0) + (DoubleSided ? 2 : 0);

    /// <summary>Passes the material's values and textures to a shader. The caller sets the object's position itself.</summary>
    public void Apply(ShaderProgram program)
    {
        program.Set("uColour", Colour);
        program.Set("uSurface", Surface);
        program.Set("uGlowColour", Glow);
        program.Set("uDirt", Dirt);
        program.Set("uPictureST", PictureST);
        program.Set("uLives", lives);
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
