using System.Collections;

namespace Vostrane.Game;

/// <summary>Moves its object to its parent's origin, once everything else has settled.</summary>
public partial class ResetPosition : BaseComponent
{
    protected override void OnFirstFrame() => StartRoutine(WaitToReset());

    IEnumerator WaitToReset()
    {
        yield return Wait.Seconds(0.4f);
        Object.LocalPosition = Vector3.Zero;
    }
}
