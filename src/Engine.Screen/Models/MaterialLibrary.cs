namespace Vostrane.Engine;

/// <summary>Makes materials from a model file's description and from Materials/library.txt. Equal ones are shared.</summary>
public static class MaterialLibrary
{
    /// <summary>
    /// Materials by their description. The references are weak, so only the models keep a material alive: when a level's
    /// models are freed, their materials and textures are freed too.
    /// </summary>
    static readonly Dictionary<ModelMaterial, WeakReference<Material>> made = [];
    static Dictionary<string, TextSection>? library;

    public static Material Get(ModelMaterial model)
    {
        if (
            made.TryGetValue(model, out WeakReference<Material>? kept)
            && kept.TryGetTarget(out Material? known)
        )
            return known;
        TextSection section = Library.GetValueOrDefault(model.Name, plain);
        string shader = section.Text("shader", model.SeeThrough ? "Glass" : "Standard");
        Material material = new(model.Name, shader);
        System.Numerics.Vector3 colour = section.Has("colour")
            ? section.Colour("colour")
            : new System.Numerics.Vector3(model.Colour.R, model.Colour.G, model.Colour.B);
        bool onScreen = section.Text("colour").StartsWith('#');
        material.Colour = (
            onScreen ? new Color(colour.X, colour.Y, colour.Z) : FromLight(colour)
        ).WithAlpha(section.Number("opacity", model.Colour.A));
        material.SetFloat("_Metal", section.Number("metal", model.Metal));
        material.SetFloat("_Rough", section.Number("rough", model.Roughness));
        System.Numerics.Vector3 glow = section.Colour(
            "glow",
            new System.Numerics.Vector3(model.Glow.R, model.Glow.G, model.Glow.B)
        );
        if (glow != default)
            material.SetColor("_EmissionColor", FromLight(glow));
        if (section.Has("nightGlow"))
        {
            material.SetColor("_EmissionColor", FromLight(section.Colour("nightGlow")));
            material.SetFloat("_NightGlow", 1);
        }
        if (section.Number("cutout") is > 0 and float cutout)
            material.SetFloat("_Cutout", cutout);
        if (section.Number("dirt") is > 0 and float dirt)
        {
            // Wheels throw up dirt, so a vehicle is dirtiest near its axles. The shader needs the amount of dirt
            // (_Dirtiness), and the distance in metres from the vehicle's middle to its axles (_Axles).
            material.SetFloat("_Dirtiness", dirt);
            material.SetFloat("_Axles", section.Number("axles"));
        }
        // The shader also gives dents and grain to stones with any moss, so those of dry land have next to none.
        if (section.Has("moss"))
            material.SetFloat("_Moss", MathF.Max(section.Number("moss"), 0.001f));
        if (section.Flag("lives"))
            material.SetFloat("_Lives", 1);
        if (section.Flag("lens"))
            material.SetFloat("_Lens", 1);
        if (section.Flag("doubleSided", model.DoubleSided))
            material.SetFloat("_DoubleSided", 1);
        if (section.Text("texture") is { Length: > 0 } texture)
            material.SetTexture("_MainTex", Resources.Load<ImageTexture>(texture));
        if (section.Text("normals") is { Length: > 0 } normals)
            material.SetTexture("_BumpMap", Resources.Load<ImageTexture>(normals));
        made[model] = new(material);
        return material;
    }

    /// <summary>
    /// Converts a colour in linear light, as in models and in the material library, to the screen's colour space, which
    /// materials use.
    /// </summary>
    static Color FromLight(System.Numerics.Vector3 light)
    {
        System.Numerics.Vector3 c = System.Numerics.Vector3.SquareRoot(
            System.Numerics.Vector3.Max(light, default)
        );
        return new Color(c.X, c.Y, c.Z);
    }

    /// <summary>
    /// Returns the material that the library describes under this name. Objects that ask for the same name share it.
    /// </summary>
    public static Material Get(string name) =>
        Get(new ModelMaterial(name, Color.White, 0, 0.8f, Color.Black, false, false));

    /// <summary>An empty description, used for materials that Materials/library.txt doesn't list.</summary>
    static readonly TextSection plain = SectionText.Parse("", "").Section("");

    /// <summary>Sections of the library file by material name. A section can stand for several names, separated by commas.</summary>
    static Dictionary<string, TextSection> Library
    {
        get
        {
            if (library is not null)
                return library;
            SectionText text = SectionText.Read(
                Path.Combine(Resources.Folder, "Materials", "library.txt"),
                "Materials/library.txt"
            );
            foreach (string problem in text.Problems)
                Log.Warning(problem);
            library = [];
            foreach (TextSection section in text.Sections)
            foreach (string name in section.Name.Split(", "))
                library[name] = section;
            return library;
        }
    }
}
