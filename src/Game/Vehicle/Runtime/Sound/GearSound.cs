namespace Vostrane.Game;

/// <summary>Sound of the gearbox: a whine, which is higher but quieter in low gears, and a click at each shift.</summary>
public sealed class GearSound(SoundController sounds)
{
    /// <summary>Volume of the whine of racing gears, 0 to 1. Normal gears are quieter.</summary>
    const float Racing = 0.85f;

    readonly AudioSource transmissionSource = sounds.CreateAudioSource(
        SoundController.Shared.transmission,
        true,
        true,
        Vector3.Zero,
        true
    );
    readonly AudioSource shiftTriggerSource = sounds.CreateAudioSource(
        SoundController.Shared.shiftTrigger,
        false,
        false,
        Vector3.Zero
    );

    float transmissionVolume = 0.5f;

    public void TakeVoice(VehicleVoice voice) =>
        transmissionVolume = voice.Number("transmission", 0.35f);

    public void Update(bool hasRacingGears)
    {
        Drivetrain d = sounds.drivetrain!;
        if (d.Gearbox.TakeShift())
            shiftTriggerSource.PlayOnce(SoundController.Shared.shiftTrigger);
        SoundController.KeepAlive(transmissionSource);
        if (d.clutch.clutchPosition == 0 || d.Gearbox.ratio == 0)
        {
            transmissionSource.Volume = 0;
            return;
        }
        float last = Math.Clamp(
            d.Gearbox.isCvt ? d.Gearbox.gearRatios[d.Gearbox.first] : d.Gearbox.lastGearRatio,
            0.01f,
            20
        );
        float gear = MathF.Abs(d.Gearbox.ratio / last);
        float loud = d.Gearbox.ratio > 0 && hasRacingGears ? Racing : transmissionVolume;
        float turning = MathF.Abs(d.Differentials.differentialSpeed * 0.01f);
        float volume = Maths.Clamp01(loud * (1 - 0.25f * (1 - d.throttle)) / gear);
        transmissionSource.Pitch = d.Gearbox.isCvt ? turning : gear * turning;
        // Gears that hardly turn make no noise.
        transmissionSource.Volume =
            volume * (d.Gearbox.isCvt ? 0.2f : 1) * Maths.Clamp01(transmissionSource.Pitch * 4);
    }
}
