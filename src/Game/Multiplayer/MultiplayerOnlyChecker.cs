namespace Vostrane.Game;

/// <summary>
/// Shows some parts of a screen only while the player is in a multiplayer room, and others only while he drives alone.
/// </summary>
public sealed class MultiplayerOnlyChecker : Component
{
    public GameObject[] OnlineOnlyObjects = [];
    GameObject[] OfflineOnlyObjects = [];

    protected override void OnEnabled() => Check(MultiplayerManager.InRoom);

    void Check(bool online)
    {
        foreach (GameObject part in OnlineOnlyObjects)
            part.Active = online;
        foreach (GameObject part in OfflineOnlyObjects)
            part.Active = !online;
    }
}
