namespace Vostrane.Game;

/// <summary>
/// Tells a new player on his first free drive which key opens the map, where he finds all missions, races and characters.
/// </summary>
sealed class MapHint(InfoLine line)
{
    /// <summary>Whether the player was told, in the preferences.</summary>
    const string Told = "toldOfMap";

    /// <summary>Seconds for which the player can look round first, and for which the hint can be read.</summary>
    const float LookRound = 3;
    const float Reading = 6;

    double since;

    /// <summary>Called each time the gauges are refreshed.</summary>
    public void Step()
    {
        if (Preferences.GetBool(Told))
            return;
        if (
            Session.Current.ftueActive
            || MissionController.Current.Living() is not { restrictMissionStarts: false }
            || line.IngameInfoText.Object.Active
        )
            since = Clock.Time;
        if (Clock.Time < since + LookRound)
            return;
        Preferences.SetBool(Told, true);
        line.ShowInfoText(
            Labels.T("MapOfMissions", KeyGuide.NameOf(Keys.Pause)),
            new Color(1, 1, 1, Reading)
        );
    }
}
