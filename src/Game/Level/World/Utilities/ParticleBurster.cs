/*
 * Collects the particle systems once at creation, then waits before scaling their bursts and speed
 * by the intensity and playing them, so that a value set in the meantime still counts.
 */
using System.Collections;

namespace Vostrane.Game;

/// <summary>Plays a particle effect once. Set <c>intensity</c> right after creating the component.</summary>
public partial class ParticleBurster : Component
{
    List<ParticleSystem> particleSystems = [];
    public float intensity = 1;

    protected override void OnCreated()
    {
        particleSystems = Object.GetAllInChildren<ParticleSystem>();
        StartRoutine(WaitToPlay());
    }

    IEnumerator WaitToPlay()
    {
        yield return null;
        yield return Wait.EndOfFrame;
        PlayParticles();
    }

    void PlayParticles()
    {
        foreach (ParticleSystem system in particleSystems)
        {
            // The casts drop fractions: at intensity 0.5, a burst of 3 to 5 becomes 1 to 2.
            system.Bursts =
            [
                .. system.Bursts.Select(burst =>
                    burst with
                    {
                        Least = (int)(intensity * burst.Least),
                        Most = (int)(intensity * burst.Most),
                    }
                ),
            ];
            // Scaled in place like the bursts, so a second call would multiply again.
            system.Speed *= intensity;
            system.Play();
        }
    }
}
