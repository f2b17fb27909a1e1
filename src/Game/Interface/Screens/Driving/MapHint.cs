namespace Vostrane.Game;

/// <summary>
/// Tells a new player on his first free drive which key opens the map, where he finds all missions, races and characters. So
/// that he has somewhere to go at once, the arrow leads him to somebody who asks for help, or else to a crate. On later drives
/// it leads to the person whose story he has begun, in each level once.
/// </summary>
sealed class MapHint(InfoLine line)
{
    /// <summary>Whether the player was told, in the preferences.</summary>
    const string Told = "toldOfMap";

    /// <summary>Seconds for which the player can look round first, and for which the hint can be read.</summary>
    const float LookRound = 3;
    const float Reading = 6;

    double since;

    /// <summary>The level in which the player was led on, or is about to be; null before the first.</summary>
    LevelInfo? level;
    bool isLed;

    /// <summary>Called each time the gauges are refreshed.</summary>
    public void Step()
    {
        if (level != LevelInfo.Current)
            (level, isLed, since) = (LevelInfo.Current, false, Clock.Time);
        bool isTold = Preferences.GetBool(Told);
        if (isTold && isLed)
            return;
        if (
            Session.Current.ftueActive
            || MissionController.Current.Living() is not { restrictMissionStarts: false }
            || (!isTold && line.IngameInfoText.Object.Active)
        )
            since = Clock.Time;
        if (Clock.Time < since + LookRound)
            return;
        isLed = true;
        UIManager.GetInstance()?.Waypoint.LeadToStory();
        if (isTold)
            return;
        Preferences.SetBool(Told, true);
        line.ShowInfoText(
            Labels.T("MapOfMissions", KeyGuide.NameOf(Keys.Pause)),
            new Color(1, 1, 1, Reading)
        );
        LeadOn();
    }

    /// <summary>
    /// Chooses the nearest person as the player's destination. In levels without people it is the crate that is the easiest to
    /// drive to, or the nearest mission if all crates are hard to get to.
    /// </summary>
    static void LeadOn()
    {
        if (
            UIManager.GetInstance() is not { Waypoint: { Place: null } waypoint }
            || PlayerVehicle.Object is not { } vehicle
        )
            return;
        List<MapSign> signs = [];
        MissionController.Current.Living()?.AddSigns(signs);
        Vector2 here = new(vehicle.Position.X, vehicle.Position.Z);
        if (!signs.Exists(static sign => sign.Name != ""))
        {
            if (waypoint.ProposeCrate(vehicle))
                return;
        }
        else
            signs.RemoveAll(static sign => sign.Name == "");
        if (signs.Count > 0)
            waypoint.Propose(signs.MinBy(sign => Vector2.Distance(sign.Place, here)).Place);
    }
}
