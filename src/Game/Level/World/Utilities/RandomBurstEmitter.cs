using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Flame that shoots out of an exhaust once for each call of <see cref="Emit"/>. The method's argument sets the flame's size;
/// large flames appear a little later.
/// </summary>
public partial class RandomBurstEmitter : BaseComponent
{
    List<ParticleSystem> particleSystems = [];

    protected override void OnCreated() =>
        particleSystems = Object.GetAllInChildren<ParticleSystem>();

    public void Emit(float seed) => StartRoutine(WaitToEmit(seed));

    IEnumerator WaitToEmit(float seed)
    {
        yield return Wait.Seconds(Math.Max(0, (seed - 0.6f) * 0.3f));
        Object.LocalScale = new Vector3(seed);
        foreach (ParticleSystem system in particleSystems)
            system.Emit(1);
    }
}
