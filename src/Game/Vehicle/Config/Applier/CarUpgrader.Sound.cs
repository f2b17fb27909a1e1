namespace Vostrane.Game;

public partial class CarUpgrader
{
    /// <summary>Makes the vehicle sound like its present engine.</summary>
    /// <param name="hasRacingGears">Whether the gearbox whines as in a racing car: from level 3 on, if the red line is raised.</param>
    public void HandleEngineSound(bool hasRacingGears)
    {
        if (Get<SoundController>() is not { } sound)
            return;
        sound.turbo =
            selectedPreset?.setupValues[SetupIndex.MuffledInduction] != 1 && EngUpgradeLevel > 2;
        sound.supercharger =
            cDrivetrain!.Engine.myInduction
            is DefaultAttachmentData.ForcedInductionTypes.Supercharger;
        sound.Backfires.misfire =
            selectedPreset?.setupValues[SetupIndex.MuffledBackfire] != 1
            && EngUpgradeLevel > 1
            && EngineFitting.GetEngineType() != DefaultAttachmentData.EngineTypes.EV;
        sound.Backfires.misfireIntensity = 0.25f * EngUpgradeLevel;
        sound.hasRacingGears = hasRacingGears;
        sound.RestartSound();
    }
}
