namespace Vostrane.Engine;

/// <summary>Makes materials from what a model says of them and from Materials/library.txt. Equal ones are shared.</summary>
public static class MaterialLibrary
{
    static readonly Dictionary<ModelMaterial, Material> made = [];
    static SectionText? library;

    public static Material Get(ModelMaterial model)
    {
        if (made.TryGetValue(model, out Material? known))
            return known;
        TextSection section = Library.Section(model.Name);
        string shader = section.Text("shader", model.SeeThrough ? "Glass" : "Standard");
        Material material = new(model.Name, shader);
        System.Numerics.Vector3 colour = section.Has("colour")
            ? section.Colour("colour")
            : new System.Numerics.Vector3(model.Colour.R, model.Colour.G, model.Colour.B);
        material.Colour = new Color(
            colour.X,
            colour.Y,
            colour.Z,
            section.Number("opacity", model.Colour.A)
        );
        material.SetFloat("_Metal", section.Number("metal", model.Metal));
        material.SetFloat("_Rough", section.Number("rough", model.Roughness));
        System.Numerics.Vector3 glow = section.Colour(
            "glow",
            new System.Numerics.Vector3(model.Glow.R, model.Glow.G, model.Glow.B)
        );
        if (glow != default)
            material.SetColor("_EmissionColor", new Color(glow.X, glow.Y, glow.Z));
        if (section.Number("cutout") is > 0 and float cutout)
            material.SetFloat("_Cutout", cutout);
        if (section.Flag("doubleSided", model.DoubleSided))
            material.SetFloat("_DoubleSided", 1);
        if (section.Text("texture") is { Length: > 0 } texture)
            material.SetTexture("_MainTex", Resources.Load<ImageTexture>(texture));
        if (section.Text("normals") is { Length: > 0 } normals)
            material.SetTexture("_BumpMap", Resources.Load<ImageTexture>(normals));
        made[model] = material;
        return material;
    }

    /// <summary>A material of the library by its name, as models would get it.</summary>
    public static Material Get(string name) =>
        Get(new ModelMaterial(name, Color.White, 0, 0.8f, Color.Black, false, false));

    /// <summary>Forgets what was made; a new level starts with fresh ones.</summary>
    public static void Clear() => made.Clear();

    static SectionText Library
    {
        get
        {
            if (library is not null)
                return library;
            library = SectionText.Read(
                Path.Combine(Resources.Folder, "Materials", "library.txt"),
                "Materials/library.txt"
            );
            foreach (string problem in library.Problems)
                Log.Warning(problem);
            return library;
        }
    }
}
