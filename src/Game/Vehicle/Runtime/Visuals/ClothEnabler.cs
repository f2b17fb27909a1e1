using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Switches on a piece of cloth a second after its vehicle was created. Before that, the vehicle is still dropping onto its
/// wheels, and the cloth would be thrown about.
/// </summary>
public class ClothEnabler : Component
{
    /// <summary>The cloth that this component switches on. In the model's file it is off.</summary>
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
