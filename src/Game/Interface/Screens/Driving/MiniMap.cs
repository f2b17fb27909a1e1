namespace Vostrane.Game;

/// <summary>Updates a map of the level with the position and direction of the player's vehicle.</summary>
public sealed class MiniMap : Component
{
    MapView view = null!;
    bool isWhole;

    static readonly Color derbyColour = new(0.95f, 0.3f, 0.08f, 0.4f);
    static readonly Color restColour = new(0.4f, 0.75f, 1, 0.3f);
    static readonly Color playersColour = new(0.35f, 0.75f, 1);
    VehicleInfo[] players = [];
    double nextLook;

    /// <summary>Adds a map to an object: the round one of the driving screen, or the whole map.</summary>
    public static MiniMap Add(GameObject to, bool whole)
    {
        MiniMap made = to.Add<MiniMap>();
        (made.view, made.isWhole) = (to.Add<MapView>(), whole);
        if (whole)
            made.view.Span = 0;
        made.Refresh();
        return made;
    }

    protected override void OnFrame() => Refresh();

    void Refresh()
    {
        if (UIManager.GetInstance() is not { Opening.LevelContext: { } level } ui || level == null)
            return;
        level.Load(view);
        if (!isWhole)
            view.Span = 2 * level.minimapDefaultHeight;
        if (PlayerVehicle.Object == null)
            return;
        GameObject vehicle = PlayerVehicle.Object!;
        view.Place = new Vector2(vehicle.Position.X, vehicle.Position.Z);
        Vector3 ahead = vehicle.Forward;
        view.Heading = MathF.Atan2(ahead.X, ahead.Z) / Angles.ToRadians;
        ShowRivals();
        view.Signs.Clear();
        MissionController.Current.Living()?.AddSigns(view.Signs);
        if (isWhole)
            AddDistances();
        view.Way.Clear();
        MissionController.Current.Living()?.AddWay(view.Way);
        ShowPlayers();
        view.Finds.Clear();
        ShowZones();
        CrateManager.Current.Living()?.AddMarkers(view.Finds);
    }

    /// <summary>Writes behind the names of people who wait on the map how far away they are.</summary>
    void AddDistances()
    {
        for (int i = 0; i < view.Signs.Count; i++)
            if (view.Signs[i] is { Name: not "" } sign)
            {
                float metres = 10 * MathF.Round(Vector2.Distance(sign.Place, view.Place) / 10);
                view.Signs[i] = sign with { Name = $"{sign.Name}, {Labels.Metres(metres)}" };
            }
    }

    /// <summary>Shows the derby zones, and the zones in which no vehicle can be winched in multiplayer rooms.</summary>
    void ShowZones()
    {
        if (LevelInfo.Current is not { } level)
            return;
        foreach (LevelVolume zone in level.File.Zones)
            view.Finds.Add(
                (
                    new Vector2(zone.Position.X, zone.Position.Z),
                    (zone.Size.X + zone.Size.Z) / 4,
                    zone.Kind == "derby" ? derbyColour : restColour
                )
            );
    }

    void ShowRivals()
    {
        view.Others.Clear();
        if (AICarCollection.Current is not { } field)
            return;
        foreach (GameObject? car in field.cars)
            if (
                car != null
                && car!.ActiveInHierarchy
                && car.Get<SimpleAICarController>() is { deadCar: false }
            )
                view.Others.Add(new Vector2(car.Position.X, car.Position.Z));
    }

    /// <summary>Shows the other players in the multiplayer room. If one joins or leaves, the map shows it within a second.</summary>
    void ShowPlayers()
    {
        if (!MultiplayerManager.InRoom)
            return;
        if (Clock.RealTime >= nextLook)
        {
            nextLook = Clock.RealTime + 1;
            players = [.. GameObject.FindAll<VehicleInfo>().Where(static v => v.otherPlayersCar)];
        }
        foreach (VehicleInfo player in players)
            if (player != null && player.Presence is not { IsAway: true })
                view.Signs.Add(
                    new MapSign(
                        new Vector2(player.Position.X, player.Position.Z),
                        "truck",
                        playersColour,
                        true
                    )
                );
    }
}
