using EngineTypes = Vostrane.Game.DefaultAttachmentData.EngineTypes;
using Induction = Vostrane.Game.DefaultAttachmentData.ForcedInductionTypes;

namespace Vostrane.Game;

/// <summary>Applies a build's engine and gearbox to the vehicle, and shows the model of the charger or intake.</summary>
public sealed class EngineFitting(CarUpgrader upgrader)
{
    // Models of the supercharger, the turbocharger and the stock air intake. Only those that the engine has are visible.
    public GameObject? SuperchargerModel;
    public GameObject? TurboModel;
    public GameObject? StockIntake;

    public int Model =>
        Math.Clamp(
            upgrader.selectedPreset?.modelId ?? 0,
            0,
            DefaultAttachmentData.defaultEngines.Length - 1
        );

    public EngineTypes GetEngineType() => DefaultAttachmentData.defaultEngines[Model];

    public void CalculateEngineUpgrades()
    {
        Drivetrain drive = upgrader.cDrivetrain!;
        VehicleSpec spec = upgrader.Spec;
        bool hasRacingGears =
            upgrader.EngUpgradeLevel >= 3 && spec.Engine.maxRPM > upgrader.Stock.Engine.maxRPM;
        drive.Engine.Fit(spec.Engine);
        drive.Gearbox.Fit(spec.Gearbox);
        if (!upgrader.aiCar)
            upgrader.RefreshWinchObjectNew();
        upgrader.HandleEngineSound(hasRacingGears);
        HandleInductionModels();
    }

    /// <summary>Shows the model of the supercharger, turbocharger or stock intake.</summary>
    internal void HandleInductionModels()
    {
        if (upgrader.GetInChildren<EngineBay>(true) is { } bay)
            bay.Fit(upgrader.cDrivetrain!.Engine.myEngine);
        Induction fitted = upgrader.cDrivetrain!.Engine.myInduction;
        Show(SuperchargerModel, fitted == Induction.Supercharger);
        Show(StockIntake, fitted == Induction.None);
        Show(TurboModel, fitted is Induction.Turbo or Induction.TurboD);

        static void Show(GameObject? model, bool shown)
        {
            if (model != null)
                model!.Active = shown;
        }
    }
}
