namespace Vostrane.Game;

/// <summary>How many players are in the rooms of each level, shown where levels are chosen.</summary>
public sealed class MapPlayerCount : Component
{
    /// <summary>By the level's number less one; null where it can't be chosen.</summary>
    public Text?[] mapTexts = [];

    public void RefreshNumbers()
    {
        if (MultiplayerManager.instance.playerCountsInMaps is not { } counts)
            return;
        for (int i = 0; i < mapTexts.Length; i++)
            if (mapTexts[i] is { } text)
                text.Content = $"<color=green>{counts[i]}</color> {Labels.T("PlayersOnline")}";
    }

    public void EnableNumbers(bool enable)
    {
        foreach (Text? text in mapTexts)
            if (text != null)
                text!.Object.Active = enable;
    }
}
