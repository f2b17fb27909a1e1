using System.Reflection;

namespace Vostrane.Game;

/// <summary>
/// Points and vehicles from the game's first versions, which stored them in the preferences. A player without a save gets
/// them back once. They are marked as taken when the first save is on the disk.
/// </summary>
static class FirstVersions
{
    const string Points = "score";
    const string Taken = "OldSaveDataHandled";

    /// <summary>Number of vehicle models in the game's first versions.</summary>
    const int Models = 13;

    public static bool Exist => Preferences.Has(Points) && !Preferences.Has(Taken);

    public static void AddTo(PlayerData player, PlayerGarageData garage)
    {
        foreach (FieldInfo field in typeof(PlayerData).GetFields())
            if (field.FieldType == typeof(int))
                field.SetValue(player, Math.Max(Preferences.GetInt(field.Name), 0));
        for (int model = 0; model < Models; model++)
            if (Preferences.GetInt($"OWN_CAR{model}") == 1)
                garage.AddLast(
                    new VehiclePreset(model)
                    {
                        engineUpgradeLevel = Level(model, "Eng", 7),
                        suspensionUpgradeLevel = Level(model, "Susp", 5),
                        wheelUpgradeLevel = Level(model, "Whl", 10),
                    }
                );
        Log.Info(
            $"Took over {player.score} points and {garage.ownedVehicles?.Count ?? 0} vehicles from the preferences"
        );
    }

    static int Level(int model, string kind, int most) =>
        Math.Clamp(Preferences.GetInt($"CAR{model}{kind}_Lvl"), 0, most);

    public static void MarkAsTaken()
    {
        Preferences.SetBool(Taken, true);
        Preferences.Save();
    }
}
