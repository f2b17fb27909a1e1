using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Game;

/// <summary>Returns the names of vehicles and of their body variants, as the player sees them.</summary>
static class VehicleNames
{
    /// <summary>The name that the owner gave the vehicle, or else its model's.</summary>
    public static string Of(VehiclePreset build)
    {
        string[] models = DefaultAttachmentData.names;
        return Written(build.vehicleName.Length > 0 ? build.vehicleName : models[build.modelId]);
    }

    static string Written(string name) =>
        name == DefaultAttachmentData.names[(int)Models.Fullsize5] ? "FULL SIZE" : name;

    /// <summary>
    /// A racing driver as the result lists him: the player with the name that he gave his vehicle, a rival with his vehicle's model.
    /// </summary>
    public static string InRace(VehiclePreset build, bool isPlayer) =>
        isPlayer
            ? $"{TextManager.GetText("You")} · {Of(build)}"
            // Rivals are called as their vehicles. The names of ready-made ones start with "AI_", which is not shown.
            : $"{Of(build).Replace("AI_", "")} · {Written(DefaultAttachmentData.names[build.modelId])}";

    /// <summary>Name of a build's body variant, such as "Crew cab, long bed".</summary>
    public static string BodyOf(VehiclePreset build) =>
        TextManager.GetText($"body_{build.modelId}_{build.auxValues[AuxIndex.Variant]}");

    /// <summary>The name of the vehicle that is driven in the level, which may be a borrowed one.</summary>
    public static string Driven =>
        PlayerVehicle.Current is { vehiclePreset: { } build } ? Of(build) : "";

    /// <summary>The name of the vehicle that the player selected.</summary>
    public static string Selected =>
        GarageManager.Instance.garageData.ownedVehicles is { Count: > 0 }
            ? Of(GarageManager.Instance.GetActiveVehiclePreset())
            : "";
}
