/*
 * Builds the general light bars out of simple meshes: Create hangs an empty object on the mount,
 * and one builder from kinds fills it with pieces and flares. LightManager chooses the index, and
 * comes here only if the part has no models of its own. Pieces get their materials by name, and
 * VehicleMaterials tells lamps, flashers and plain pieces apart by these names, so another name
 * can change how a piece is treated.
 */
namespace Vostrane.Game;

/// <summary>The light bars that fit on every mount.</summary>
static class OffRoadLights
{
    /// <summary>
    /// The position in this array is the number that LightManager keeps in currentLight. A new kind
    /// belongs at the end, because elsewhere it would change which light bar a kept number means.
    /// </summary>
    static readonly Action<GameObject>[] kinds = [Bar, Pods, Warning];

    // Meshes of a round lamp of radius 1.
    static readonly Mesh bowl = Shapes.Turned((0.02f, -0.5f), (0.5f, -0.35f), (0.86f, 0.05f));
    /// <summary>
    /// The rim covers the seams: its inner edge of 0.84 lies within the edges of bowl (0.86) and
    /// lens (0.88), and its back edge at -0.05 reaches behind the front of the shell at 0.
    /// </summary>
    static readonly Mesh rim = Shapes.Turned(
        (0.84f, 0.05f),
        (0.9f, 0.16f),
        (1, 0.12f),
        (1, -0.05f)
    );
    static readonly Mesh lens = Shapes.Turned((0, 0.24f), (0.5f, 0.19f), (0.88f, 0.06f));
    static readonly Mesh shell = Shapes.Turned((1, 0), (0.96f, -0.4f), (0.6f, -0.8f), (0, -0.86f));

    public static int Count => kinds.Length;

    /// <summary>
    /// The kind must be from 0 to Count - 1; LightManager deals with -1, for no light bar, before
    /// it calls this.
    /// </summary>
    public static GameObject Create(int kind, GameObject mount)
    {
        GameObject made = new("OffRoadLight", mount) { Layer = mount.Layer };
        kinds[kind](made);
        return made;
    }

    /// <summary>Builds a light bar: one long row of small lamps.</summary>
    static void Bar(GameObject on)
    {
        Add(on, "black1s", new Vector3(0, 0.01f, -0.02f), new Vector3(1.06f, 0.09f, 0.07f));
        Feet(on, 0.42f);
        // Ten lamps, 0.1 apart and centred: i = -5 gives x = -0.45, and i = 4 gives x = 0.45.
        for (int i = -5; i < 5; i++)
            Add(on, "LedLight emissive", new Vector3(i * 0.1f + 0.05f, 0.01f, 0.02f), bowl, 0.045f);
        Add(on, "glassShiny", new Vector3(0, 0.01f, 0.026f), new Vector3(1.02f, 0.08f, 0.006f));
        Shine(on);
    }

    /// <summary>Builds four round lamps.</summary>
    static void Pods(GameObject on)
    {
        foreach (float x in (float[])[-0.45f, -0.17f, 0.17f, 0.45f])
        {
            Vector3 place = new(x, 0.06f, 0);
            Add(on, "black1s", place, shell, 0.095f);
            Add(on, "ChrMirror", place, rim, 0.095f);
            Add(on, "LedLight emissive", place, bowl, 0.095f);
            Add(on, "glassShiny", place, lens, 0.095f);
        }
        Feet(on, 0.45f);
        Feet(on, 0.17f);
        Shine(on);
    }

    /// <summary>Builds red and blue flashers, as rescue vehicles carry them.</summary>
    static void Warning(GameObject on)
    {
        Add(on, "black1s", new Vector3(0, -0.01f, 0), new Vector3(1.1f, 0.04f, 0.24f));
        foreach (
            (string lens, float x, Color colour) in (ReadOnlySpan<(string, float, Color)>)
                [
                    ("LedLight redEmissive", 0.3f, new Color(1, 0.15f, 0.1f)),
                    ("LedLight blueEmissive", -0.3f, new Color(0.15f, 0.3f, 1)),
                ]
        )
        {
            Add(on, lens, new Vector3(x, 0.05f, 0), new Vector3(0.46f, 0.09f, 0.2f));
            Flare flare = Glare(on, new Vector3(x, 0.05f, 0), 0.9f);
            (flare.Name, flare.Colour, flare.Directional) = (
                HeadlightController.Flasher,
                colour,
                false
            );
        }
        // This block has a headlamp material, so VehicleMaterials counts it among the headlamps,
        // whereas the coloured blocks set hasFlashers.
        Add(on, "LedLight emissive", new Vector3(0, 0.045f, 0), new Vector3(0.1f, 0.07f, 0.18f));
        Feet(on, 0.4f);
    }

    /// <summary>
    /// Each foot stands this far from the middle, so 0.42 puts the two feet 0.84 from each other.
    /// </summary>
    static void Feet(GameObject on, float apart)
    {
        foreach (float x in (float[])[-apart, apart])
            Add(on, "black2s", new Vector3(x, -0.045f, -0.02f), new Vector3(0.03f, 0.05f, 0.05f));
    }

    static void Shine(GameObject on) => Glare(on, new Vector3(0, 0.03f, 0.06f), 0.45f);

    static Flare Glare(GameObject on, Vector3 place, float size)
    {
        // The flare starts disabled, so a new light bar shows no glare until other code enables
        // it.
        Flare flare = new GameObject("Flare", on)
        {
            Layer = on.Layer,
            LocalPosition = place,
        }.Add<Flare>();
        (flare.Size, flare.Enabled) = (size, false);
        return flare;
    }

    static void Add(GameObject on, string material, Vector3 place, Vector3 size) =>
        Add(on, material, place, Shapes.Box(size), 1);

    static void Add(GameObject on, string material, Vector3 place, Mesh shape, float scale)
    {
        MeshRenderer piece = new GameObject(material, on)
        {
            Layer = on.Layer,
            LocalPosition = place,
            LocalScale = new Vector3(scale),
        }.Add<MeshRenderer>();
        piece.Mesh = shape;
        piece.Materials = [MaterialLibrary.Get(material)];
    }
}
