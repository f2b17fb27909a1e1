namespace Vostrane.Game;

/// <summary>
/// Part of a truck that a mission sends the player to find. It lies beside a checkpoint, and is loaded up when he reaches that.
/// </summary>
public sealed class LostPart : Component
{
    /// <summary>Distance in metres from a checkpoint within which the part is loaded up there.</summary>
    [LevelValue]
    float reach = 30;

    /// <summary>Removes all parts near a checkpoint from a mission's things.</summary>
    internal static void LoadUp(GameObject things, Vector3 checkpoint)
    {
        foreach (LostPart part in things.GetAllInChildren<LostPart>())
            if (Vector3.Distance(part.Position, checkpoint) < part.reach)
                GameObject.Destroy(part.Object);
    }
}
