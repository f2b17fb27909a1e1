namespace Vostrane.Game;

/// <summary>Turbo or supercharger: its whine, and the valve that lets the pressure off.</summary>
public sealed class ChargerSound(SoundController sounds)
{
    const float BlowoffVolume = 0.7f;

    public AudioSource TurboWhineSource { get; } =
        sounds.CreateAudioSource(
            SoundController.Shared.turboWhine,
            true,
            true,
            sounds.EnginePlace,
            true
        );
    readonly AudioSource TurboBlowoffSource = sounds.CreateAudioSource(
        SoundController.Shared.turboBlowoff,
        false,
        false,
        sounds.EnginePlace,
        true
    );

    float turboWhineVolume = 1;
    float turboWhinePitch = 1;
    float turboFactor;

    public void TakeVoice(VehicleVoice voice)
    {
        Vector2 charger = voice.Pair("turbo", new Vector2(0.35f, 0.85f));
        (turboWhineVolume, turboWhinePitch) = (charger.X, charger.Y);
    }

    /// <summary>Updates the whine of the turbo or supercharger.</summary>
    /// <param name="fitted">Whether the engine has one of the two.</param>
    /// <param name="supercharger">True for a supercharger, false for a turbo.</param>
    /// <param name="throttle">Position of the throttle, 0 to 1.</param>
    /// <param name="f">Engine speed as a fraction of the red line.</param>
    public void Update(bool fitted, bool supercharger, float throttle, float f)
    {
        if (!fitted)
        {
            TurboWhineSource.Volume = 0;
            return;
        }
        TurboWhineSource.Clip = supercharger
            ? SoundController.Shared.superchargerWhine
            : SoundController.Shared.turboWhine;
        SoundController.KeepAlive(TurboWhineSource);
        float before = turboFactor;
        turboFactor = sounds.drivetrain!.Readings.turboFactor;
        float w = turboWhineVolume;
        if (supercharger)
        {
            TurboWhineSource.Volume = Maths.Clamp01(w * turboFactor + w * 0.2f * f);
            TurboWhineSource.Pitch = f * turboWhinePitch + 0.5f;
            return;
        }
        float load = sounds.drivetrain.Engine.Spec.diesel ? 1 : throttle;
        TurboWhineSource.Volume = Maths.Clamp01((load + 0.2f) * w * turboFactor);
        TurboWhineSource.Pitch = turboFactor * turboWhinePitch + 0.5f;
        if (
            turboFactor > 0.6f
            && turboFactor - before < -0.05f
            && throttle < 0.5f
            && !TurboBlowoffSource.IsPlaying
        )
        {
            TurboBlowoffSource.Volume = BlowoffVolume;
            TurboBlowoffSource.Play();
        }
    }
}
