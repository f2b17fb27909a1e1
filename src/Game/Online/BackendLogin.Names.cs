namespace Vostrane.Game;

/// <summary>What the service keeps of the player's names.</summary>
public partial class BackendLogin
{
    const int LongestDisplayName = 24;

    /// <summary>Tells the service what the player is called in rooms now.</summary>
    public void LogChangedName()
    {
        IncrementPlayerStat("ChangedName");
        string name = MultiplayerManager.SanitizeString(
            Rooms.myName.Replace("<color=green>", "").Replace("</color>", "")
        );
        if (name.Length > LongestDisplayName)
            name = name[..LongestDisplayName];
        if (LoggedIn)
            Client.Ask(player => player.SetDisplayName(name), null, OnErrorShared);
    }
}
