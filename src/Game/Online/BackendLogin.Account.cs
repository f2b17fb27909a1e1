namespace Vostrane.Game;

/// <summary>What the account is asked and told once the player is logged in. There is no backend yet, so he never is.</summary>
public partial class BackendLogin
{
    /// <summary>Figures that wait to be sent, by name; the latest value counts.</summary>
    public readonly Dictionary<string, int> queuedStats = [];

    public bool LoggedIn { get; set; }

    public void UpdatePlayerStat(string name, int value)
    {
        if (LoggedIn)
            queuedStats[name] = value;
    }

    /// <summary>Fetches what the backend has for the player, such as gifts, and applies it.</summary>
    public void StartCloudGetQueuedModifications() => GetQueuedModifications();

    partial void GetQueuedModifications();
}
