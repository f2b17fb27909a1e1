using System.Collections;

namespace Vostrane.Game;

/// <summary>Lets a piece of cloth move once its vehicle stands: while that is put together and dropped, it would be thrown about.</summary>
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
