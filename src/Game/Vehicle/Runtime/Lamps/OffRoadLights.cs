namespace Vostrane.Game;

/// <summary>The light bars that fit on every mount.</summary>
static class OffRoadLights
{
    static readonly Action<GameObject>[] kinds = [Bar, Pods, Warning];

    public static int Count => kinds.Length;

    public static GameObject Create(int kind, GameObject mount)
    {
        GameObject made = new("OffRoadLight", mount) { Layer = mount.Layer };
        kinds[kind](made);
        return made;
    }

    /// <summary>One long row of small lamps.</summary>
    static void Bar(GameObject on)
    {
        Add(on, "black1s", new Vector3(0, 0.01f, -0.02f), new Vector3(1.06f, 0.09f, 0.07f));
        Feet(on, 0.42f);
        for (int i = -5; i < 5; i++)
            Add(
                on,
                "LedLight emissive",
                new Vector3(i * 0.1f + 0.05f, 0.01f, 0.018f),
                new Vector3(0.088f, 0.066f, 0.01f)
            );
        Shine(on);
    }

    /// <summary>Four square lamps.</summary>
    static void Pods(GameObject on)
    {
        foreach (float x in (float[])[-0.45f, -0.17f, 0.17f, 0.45f])
        {
            Add(on, "black1s", new Vector3(x, 0.05f, -0.02f), new Vector3(0.17f, 0.17f, 0.09f));
            Add(
                on,
                "LedLight emissive",
                new Vector3(x, 0.05f, 0.027f),
                new Vector3(0.14f, 0.14f, 0.01f)
            );
        }
        Feet(on, 0.45f);
        Shine(on);
    }

    /// <summary>Red and blue flashers, as rescue vehicles carry them.</summary>
    static void Warning(GameObject on)
    {
        Add(on, "black1s", new Vector3(0, -0.01f, 0), new Vector3(1.1f, 0.04f, 0.24f));
        Add(
            on,
            "LedLight redEmissive",
            new Vector3(0.3f, 0.05f, 0),
            new Vector3(0.46f, 0.09f, 0.2f)
        );
        Add(
            on,
            "LedLight blueEmissive",
            new Vector3(-0.3f, 0.05f, 0),
            new Vector3(0.46f, 0.09f, 0.2f)
        );
        Add(on, "LedLight emissive", new Vector3(0, 0.045f, 0), new Vector3(0.1f, 0.07f, 0.18f));
        Feet(on, 0.4f);
    }

    static void Feet(GameObject on, float apart)
    {
        foreach (float x in (float[])[-apart, apart])
            Add(on, "black2s", new Vector3(x, -0.045f, -0.02f), new Vector3(0.03f, 0.05f, 0.05f));
    }

    static void Shine(GameObject on)
    {
        Flare flare = new GameObject("Flare", on)
        {
            Layer = on.Layer,
            LocalPosition = new Vector3(0, 0.03f, 0.06f),
        }.Add<Flare>();
        (flare.Size, flare.Enabled) = (0.45f, false);
    }

    static void Add(GameObject on, string material, Vector3 place, Vector3 size)
    {
        MeshRenderer piece = new GameObject(material, on)
        {
            Layer = on.Layer,
            LocalPosition = place,
        }.Add<MeshRenderer>();
        piece.Mesh = Shapes.Box(size);
        piece.Materials = [MaterialLibrary.Get(material)];
    }
}
