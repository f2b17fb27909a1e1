namespace Vostrane.Engine;

/// <summary>
/// The 32 numbered layers to which objects can belong, and their names. Game code refers to layers both by number and by
/// name.
/// </summary>
public static class Layers
{
    public const int Default = 0;
    public const int IgnoreRays = 2;
    public const int Water = 4;
    public const int Interface = 5;
    public const int Terrain = 8;
    public const int Wheel = 9;
    public const int Vehicle = 12;

    /// <summary>The layer of vehicle parts that other vehicles can drive onto.</summary>
    public const int Platform = 13;
    public const int LooseParts = 14;
    public const int AirIntake = 16;
    public const int Trees = 17;

    /// <summary>
    /// The layer of stumps and logs so low that vehicles drive over them: wheels roll over them, and nothing else touches them.
    /// </summary>
    public const int Low = 18;
    public const int FirstRoomSlot = 20;

    /// <summary>
    /// The layers of solid things, as a mask for ray casts: ground, buildings, rocks and vehicles, but not wheels and loose
    /// parts.
    /// </summary>
    public const uint Solid = ~(
        1u << IgnoreRays
        | 1u << Water
        | 1u << Interface
        | 1u << Wheel
        | 1u << LooseParts
        | 1u << AirIntake
    );

    static readonly string[] names = Names();

    static string[] Names()
    {
        string[] names = new string[32];
        Array.Fill(names, "");
        (names[Default], names[IgnoreRays], names[Water], names[Interface]) = (
            "Default",
            "Ignore Raycast",
            "Water",
            "UI"
        );
        (names[Terrain], names[Wheel], names[Vehicle], names[LooseParts]) = (
            "Terrain",
            "Wheel",
            "Car",
            "CarParts"
        );
        (names[AirIntake], names[Trees]) = ("AirIntake", "Trees");
        (names[Platform], names[Low]) = ("Platform", "Low");
        for (int slot = 0; slot < 10; slot++)
            names[FirstRoomSlot + slot] = $"Car{slot}";
        return names;
    }

    public static string NameOf(int layer) => names[layer & 31];

    /// <summary>The number of a named layer, or -1.</summary>
    public static int Number(string name) => Array.IndexOf(names, name);
}
