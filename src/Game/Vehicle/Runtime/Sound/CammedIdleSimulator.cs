namespace Vostrane.Game;

/// <summary>The lumpy idle of an engine with a sharp camshaft: volume and pitch dip at each pulse.</summary>
public static class CammedIdleSimulator
{
    const float baseVolumeIntensity = 0.2f;
    const float basePitchIntensity = 0.015f;

    static readonly LopeProfile single = new([0], 1, 0);
    static readonly LopeProfile[] profiles =
    [
        new([0, 0.25f, 0.5f, 0.75f], 1, 0.15f),
        new([0, 0.166f, 0.333f, 0.5f, 0.666f, 0.833f], 1.2f, 0.08f),
        new([0, 0.167f, 0.33f, 0.5f, 0.667f, 0.83f], 0.9f, 0.1f),
        new([0, 0.18f, 0.32f, 0.5f, 0.67f, 0.9f], 0.75f, 0.2f),
        new([0, 0.5f, 0.01f, 0.51f], 0.6f, 0.25f),
        new([0, 0.125f, 0.25f, 0.375f, 0.5f, 0.625f, 0.75f, 0.875f], 0.85f, 0.18f),
        new([0, 0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 0.9f], 1, 0.05f),
    ];

    static LopeProfile GetLopeProfile(EngineLopeProfile profile) =>
        (uint)profile < profiles.Length ? profiles[(int)profile] : single;

    /// <summary>
    /// Calculates the factors for the idle's volume and pitch at this moment. <c>volumeMod</c> can be below 0 during a strong
    /// pulse, so callers must limit it.
    /// </summary>
    public static void GetCammedIdleEnvelope(
        float rpm,
        EngineLopeProfile profile,
        float pitchMult,
        float volMult,
        out float volumeMod,
        out float pitchMod
    )
    {
        (volumeMod, pitchMod) = (1, 1);
        float weight = Maths.Clamp01((rpm - 600) / -600 + 1);
        if (weight <= 0 || rpm <= 0)
            return;
        LopeProfile layout = GetLopeProfile(profile);
        double cycle = 120 / rpm;
        float place = (float)(Clock.Time % cycle / cycle);
        float sum = 0;
        foreach (float phase in layout.pulsePhases)
        {
            float drift = Noise.Perlin(100 * phase, 0.5f * (float)Clock.Time);
            float pulse = phase + (drift - 0.5f) * layout.instability;
            pulse -= MathF.Floor(pulse);
            float apart = MathF.Abs(place - pulse);
            sum += MathF.Exp(-20 * layout.rhythmFactor * MathF.Min(apart, 1 - apart));
        }
        float strength = weight * Maths.Clamp01(sum / layout.pulsePhases.Length);
        volumeMod = 1 - baseVolumeIntensity * strength * volMult;
        pitchMod = 1 - basePitchIntensity * strength * pitchMult;
    }
}
