using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Switches on a piece of cloth once its vehicle stands still. While the vehicle is built and dropped, the cloth would be
/// thrown about.
/// </summary>
public class ClothEnabler : Component
{
    /// <summary>Cloth that is switched off in the model.</summary>
    [LevelValue]
    public Cloth? myCloth;

    protected override void OnFirstFrame() => StartRoutine(Begin());

    IEnumerator Begin()
    {
        yield return Wait.Seconds(1);
        if (myCloth != null)
            myCloth!.Enabled = true;
    }
}
