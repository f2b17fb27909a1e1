using System.Collections;

namespace Vostrane.Game;

/// <summary>Backfires: unburnt fuel goes off in the exhaust, with a bang and a flame at the outlet.</summary>
public sealed class Backfires(SoundController sounds)
{
    public bool misfire;

    /// <summary>Strength of backfires: it grows with the engine's upgrade level, from 0 to about 2.</summary>
    public float misfireIntensity = 1;
    float effectiveMisfireIntensity = 1;

    /// <summary>False for a moment after each bang.</summary>
    bool canMisfire = true;

    /// <summary>A flame for each exhaust outlet.</summary>
    RandomBurstEmitter[] MisfireParticleSystems = [];

    /// <summary>
    /// Number of exhaust outlets in use, 0 to 2. It is needed in every physics step, so it is found without allocating
    /// memory.
    /// </summary>
    int Pipes =>
        sounds.vehicleInfo!.Exhausts.ExhaustOutlets is not [_, var second] ? 0
        : second.Active ? 2
        : 1;

    /// <summary>Creates the flames again, at the current exhaust outlets.</summary>
    public void InitBackfireParticles()
    {
        foreach (RandomBurstEmitter old in MisfireParticleSystems)
            if (old != null)
                GameObject.Destroy(old.Object);
        MisfireParticleSystems = sounds.electric
            ? []
            : [.. sounds.vehicleInfo!.Exhausts.ExhaustOutlets.Select(ImpactEffects.Flame)];
    }

    /// <summary>
    /// Triggers a backfire now: each exhaust outlet bangs with a chance of one in two. If <c>flash</c> is true, a flame is
    /// shown too.
    /// </summary>
    public void ForceBackfire(bool flash)
    {
        effectiveMisfireIntensity = Chance.Effects.Range(0.4f, 1f);
        for (int n = 0; n < Pipes; n++)
        {
            float size = Chance.Effects.Range(0.7f, 1.2f);
            if (Chance.Effects.Range(0, 2) == n)
                sounds.StartRoutine(MisfireWait(size, n, flash));
        }
    }

    /// <summary>
    /// Triggers backfires while the throttle is closed at high engine speed, when unburnt fuel collects in the exhaust.
    /// <c>f</c> is the engine speed as a fraction of the red line.
    /// </summary>
    public void UpdateOverrun(float throttle, float f, bool turbo, bool supercharger)
    {
        if (!misfire || !canMisfire || throttle >= 0.2f || f <= 0.85f)
            return;
        effectiveMisfireIntensity =
            misfireIntensity * (supercharger && turbo ? 0.5f : 1) * (turbo ? 1 : 0.25f);
        for (int n = 0; n < Pipes; n++)
        {
            float size = Chance.Effects.Range(0.7f, 1.2f);
            if (effectiveMisfireIntensity <= Chance.Effects.Range(0f, 5f))
                continue;
            sounds.StartRoutine(MisfireWait(size, n, true));
            sounds.StartRoutine(MisfireTimeout(size));
        }
    }

    IEnumerator MisfireWait(float size, int n, bool flash)
    {
        float intensity = effectiveMisfireIntensity;
        float volume = size * Math.Clamp(intensity, 0.5f, 5);
        if (flash && n < MisfireParticleSystems.Length)
        {
            MisfireParticleSystems[n].Emit(intensity * size);
            if (sounds.myCar)
                Haptics.TransientHaptic(0.5f, 1);
        }
        yield return Wait.Seconds((size - 0.6f) * 0.3f / (intensity + 0.000001f));
        // One backfire in a thousand makes a funny sound.
        bool odd = Chance.Effects.Range(0, 20000) > 19980;
        AudioOneShotManager.PlayOneShot(
            odd ? SoundController.Shared.fart : SoundController.Shared.misfire,
            sounds.vehicleInfo!.Exhausts.ExhaustOutlets[n],
            volume,
            1 / (size + 0.000001f)
        );
    }

    IEnumerator MisfireTimeout(float size)
    {
        canMisfire = false;
        try
        {
            yield return Wait.Seconds(
                (size - 0.6f) * 0.6f / (effectiveMisfireIntensity + 0.000001f)
            );
        }
        finally
        {
            // Being in a finally block, this also runs if the vehicle is switched off during the pause. Otherwise it could
            // never backfire again.
            canMisfire = true;
        }
    }
}
