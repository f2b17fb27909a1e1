namespace Vostrane.Game;

/// <summary>
/// Part of a truck that a mission sends the player to find. It lies beside a checkpoint, and is loaded up when he reaches that.
/// </summary>
public sealed class LostPart : Component
{
    /// <summary>Distance in metres from a checkpoint within which the part is loaded up there.</summary>
    [LevelValue]
    float reach = 30;

    /// <summary>
    /// Removes all parts near a checkpoint from a mission's things, and tells the player that they are on board.
    /// <c>total</c> is the number of parts that lay there at the mission's start.
    /// </summary>
    internal static void LoadUp(GameObject things, Vector3 checkpoint, int total)
    {
        LostPart[] left = [.. things.GetAllInChildren<LostPart>()];
        int onBoard = total - left.Length;
        foreach (LostPart part in left)
        {
            if (Vector3.Distance(part.Position, checkpoint) >= part.reach)
                continue;
            Notices.Current?.TellInPassing(
                Labels.T("LostPartOnBoard", Labels.T(part.Object.Name), ++onBoard, total)
            );
            UISoundManager.Current.Living()?.PlayUpgradeSound();
            GameObject.Destroy(part.Object);
        }
    }
}
