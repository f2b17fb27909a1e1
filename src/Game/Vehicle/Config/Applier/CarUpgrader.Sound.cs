namespace Vostrane.Game;

public partial class CarUpgrader
{
    public void HandleEngineSound(bool restart)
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
        sound.hasRacingGears = restart;
        if (restart)
            sound.RestartSound();
    }
}
