using System.Globalization;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The panel with a vehicle's abilities: four bars, its engine, and how far it has been upgraded.</summary>
public sealed class VehicleStatsPanel
{
    /// <summary>Model id of the only vehicle whose suspension can't be upgraded.</summary>
    const int ModelWithoutSuspension = 19;

    readonly StatBar power;
    readonly StatBar handling;
    readonly StatBar offroad;
    readonly StatBar health;
    readonly Text statsEngineText;
    readonly Text level;
    readonly Slider levelBar;
    readonly Text[] parts;

    /// <summary>The rows with the vehicle's level and the levels of its parts.</summary>
    readonly GameObject[] levelRows;

    /// <summary>Adds the bars and texts for a vehicle's statistics. They stay empty until a vehicle is shown.</summary>
    /// <param name="parent">The panel or list that the statistics are added to.</param>
    /// <param name="wide">Whether the bars are arranged in two columns.</param>
    public VehicleStatsPanel(GameObject parent, bool wide = false)
    {
        statsEngineText = parent.AddParagraph("", Tone.Accent);
        GameObject bars = wide ? parent.AddGrid(columns: 2).Object : parent;
        power = bars.AddStat(T("Power"));
        handling = bars.AddStat(T("Handling"));
        offroad = bars.AddStat(T("Offroad"));
        health = bars.AddStat(T("Strength"));
        Row whole = parent.AddRow("Level");
        level = whole.Object.AddText("", TextStyle.Strong);
        levelBar = whole.Object.AddBar(0).Growing();
        Row all = parent.AddRow("Parts");
        parts =
        [
            .. UpgradeButton.Icons.Zip(
                UpgradeButton.Names,
                (icon, name) => Add(all, icon, T(name))
            ),
        ];
        levelRows = [whole.Object, all.Object];
    }

    /// <summary>Adds the level of one of the vehicle's parts: a picture and a figure, with the part's name below them.</summary>
    static Text Add(Row row, string icon, string name)
    {
        Column named = row.Object.AddColumn(icon).Growing();
        named.Gap = 0;
        Row pair = named.Object.AddRow("Level");
        pair.Object.AddIcon(icon, Tone.Quiet);
        Text level = pair.Object.AddText("", TextStyle.Strong);
        named.Object.AddText(name, TextStyle.Caption, Tone.Quiet);
        return level;
    }

    /// <summary>
    /// Length of the bar for an engine's power in hp, 0 to 1. Each doubling adds the same length, so the weakest vehicle's 46 hp
    /// and the monster truck's 1450 hp both have a fitting bar.
    /// </summary>
    internal static float BarOfPower(float horsePower)
    {
        const float least = 35;
        const float most = 1500;
        return Maths.Clamp01(MathF.Log(MathF.Max(least, horsePower) / least, most / least));
    }

    /// <summary>Shows a vehicle's current statistics. Does nothing while the vehicle is still loading.</summary>
    /// <param name="vehicle">The vehicle.</param>
    /// <param name="isForSale">
    /// Whether it stands at the dealership. Levels of 0 aren't shown there, nor which part of a bar comes from upgrades.
    /// </param>
    public void Show(GameObject? vehicle, bool isForSale = false)
    {
        if (vehicle == null || vehicle!.Get<CarUpgrader>() is not { vehicleInfo: not null } car)
            return;
        car.RefreshStatsOnly();
        (power.Stock, power.Value) = (
            BarOfPower(car.With(0, 0).Figure),
            BarOfPower(car.With(0, (int)car.EngUpgradeLevel).Figure)
        );
        (handling.Stock, handling.Value) = (car.defaultHandling, car.upgradedStats.handling);
        (offroad.Stock, offroad.Value) = (car.defaultOffroad, car.upgradedStats.offroad);
        (health.Stock, health.Value) = (car.defaultHealth, car.upgradedStats.health);
        float[] levels =
        [
            (int)car.EngUpgradeLevel,
            car.SuspUpgradeLevel,
            car.WhlUpgradeLevel,
            car.winchLevel,
        ];
        for (int i = 0; i < levels.Length; i++)
            parts[i].Content = levels[i].ToString("0", CultureInfo.InvariantCulture);
        if (car.vehicleInfo!.vehiclePreset?.modelId == ModelWithoutSuspension)
            parts[1].Content = "-";
        float overall = VehiclePreset.Overall(car.EngUpgradeLevel, levels[1], levels[2], levels[3]);
        level.Content = T("Level", MathF.Floor(overall));
        levelBar.Value = overall - MathF.Floor(overall);
        bool isPlain = isForSale && overall == 0;
        foreach (GameObject row in levelRows)
            row.Active = !isPlain;
        if (isPlain)
            foreach (StatBar bar in (StatBar[])[power, handling, offroad, health])
                bar.Stock = bar.Value;
        statsEngineText.Content = vehicle.Get<Drivetrain>() is { } drive
            ? $"{EngineOf(drive)}, {T("HorsePower", MathF.Round(drive.Engine.maxPower))}"
            : "";
    }

    static string EngineOf(Drivetrain drive)
    {
        string engine = T(drive.Engine.myEngine.ToString());
        if (drive.Engine.myInduction == DefaultAttachmentData.ForcedInductionTypes.None)
            return engine;
        // Makes an engine's name lower case after another word ("Turbocharged flat four"), but not one like "V8".
        if (engine.Length > 1 && char.IsLower(engine[1]))
            engine = char.ToLower(engine[0], CultureInfo.CurrentCulture) + engine[1..];
        return $"{T(drive.Engine.myInduction.ToString())} {engine}";
    }
}
