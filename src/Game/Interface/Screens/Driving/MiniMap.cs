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
    static readonly Color goalColour = new(1, 0.72f, 0.2f);

    /// <summary>Icon for a destination at which there is no other sign.</summary>
    const string Pin = "pin";

    /// <summary>Distance from a crate on the whole map, in canvas units, within which a click means the crate.</summary>
    const float CrateSize = 20;

    static Waypoint? Waypoint => UIManager.GetInstance().Living()?.Waypoint;

    static MissionController? Missions => MissionController.Current;

    /// <summary>Metres that the round map shows in a derby: nearly the whole arena, so that rivals stand apart from each other.</summary>
    const float FightSpan = 130;

    static bool IsFight =>
        Missions.Living() is { restrictMissionStarts: true, activatedMission.Kind.HasWay: false };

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

    /// <summary>The area over the map that takes clicks and keys; null on a map that takes none.</summary>
    DragArea? chooser;

    /// <summary>The same area, for hints on what its keys do.</summary>
    public Selectable? Chooser => chooser;

    /// <summary>The place that arrow keys or a gamepad have led to.</summary>
    Vector2? marked;

    /// <summary>Whether keys and gamepads can reach the map.</summary>
    public bool TakesKeys
    {
        set => chooser!.Reach = value;
    }

    /// <summary>The group of controls to which the left key leads once there is no further place on that side.</summary>
    public GameObject? ToTheLeft
    {
        set => chooser!.ToTheLeft = value;
    }

    /// <summary>The group of controls to which Escape leads.</summary>
    public GameObject? BackTo
    {
        set => chooser!.BackTo = value;
    }

    /// <summary>
    /// Lets the player choose on the map where he wants to go; a second time at the same place takes it back. Clicks choose any
    /// place, arrow keys lead from sign to sign.
    /// </summary>
    public void TakeDestinations()
    {
        chooser = Object.AddLayer("Choose").Add<DragArea>();
        chooser.Taken += at =>
            Waypoint?.Choose(view.SignAt(at)?.Place ?? CrateAt(at) ?? view.PlaceAt(at));
        chooser.ReachedByKeys = () =>
            marked = Waypoint?.Place ?? marked ?? PlacesOf("").Cast<Vector2?>().MinBy(Far);
        chooser.Steered = way =>
        {
            if (view.Next(PlacesOf(""), marked ?? view.Place, way) is not { } next)
                return false;
            marked = next;
            return true;
        };
        chooser.Confirmed += () => Waypoint?.Choose(marked);

        float Far(Vector2? place) => Vector2.Distance(place!.Value, view.Place);
    }

    /// <summary>The place of the sign that the player points at by mouse, keys or gamepad; null if there is none.</summary>
    Vector2? Pointed =>
        chooser is { HasFocus: true } ? marked
        : Input.PadWasLast ? null
        : view.SignAt(Input.MousePosition / (view.Area.Canvas.Living()?.UnitPixels ?? 1))?.Place;

    /// <summary>
    /// Chooses the next or previous sign on the map as destination: first the people who wait for the player, then all others
    /// from the nearest to the farthest. After the last one there is no destination.
    /// </summary>
    public void Step(bool forwards)
    {
        Vector2[] places = PlacesOf("");
        // Position 0 stands for no destination.
        int now = Waypoint?.Place is { } goal ? Array.IndexOf(places, goal) + 1 : 0;
        // On a map just opened the first step leads to the people, too, wherever the player was going.
        int people = PlacesOf(People).Length;
        if (!hasStepped && forwards && people > 0 && now > people)
            now = 0;
        hasStepped = true;
        int next = (now + (forwards ? 1 : places.Length)) % (places.Length + 1);
        Waypoint?.Choose(next > 0 ? places[next - 1] : null);
    }

    bool hasStepped;

    /// <summary>The icon of people who wait for the player.</summary>
    static string People => MissionController.SignOfStory(default).Icon;

    /// <summary>Chooses the nearest sign with an icon as destination, and with each further call the next one.</summary>
    public void ChooseNext(string icon)
    {
        Vector2[] places = PlacesOf(icon);
        if (places.Length == 0)
            return;
        int now = Waypoint?.Place is { } goal ? Array.IndexOf(places, goal) : -1;
        Vector2 next = places[(now + 1) % places.Length];
        if (next != Waypoint?.Place)
            Waypoint?.Choose(next);
    }

    /// <summary>Whether the map has a sign with this icon.</summary>
    public bool Shows(string icon) => view.Signs.Exists(sign => sign.Icon == icon);

    /// <summary>The name of the player's destination and the distance to it; empty if he has none.</summary>
    public string Destination =>
        Waypoint?.Place is { } goal ? view.Signs.Find(sign => sign.Place == goal).Name ?? "" : "";

    /// <summary>
    /// The places of the signs with an icon, from the nearest to the farthest. If it is empty, those of all signs and crates,
    /// and people come first.
    /// </summary>
    Vector2[] PlacesOf(string icon)
    {
        if (icon != "")
            return Sorted(view.Signs.Where(sign => sign.Icon == icon));
        ILookup<bool, MapSign> signs = view
            .Signs.Where(static sign => sign.Icon != Pin)
            .Concat(Crates.Select(static crate => new MapSign(crate.Place, "", default)))
            .ToLookup(static sign => sign.Icon == People);
        return [.. Sorted(signs[true]), .. Sorted(signs[false])];

        Vector2[] Sorted(IEnumerable<MapSign> some) =>
            [
                .. some.Select(static sign => sign.Place)
                    .Distinct()
                    .OrderBy(place => Vector2.Distance(place, view.Place)),
            ];
    }

    /// <summary>The circles on the map in which crates lie.</summary>
    static List<(Vector2 Place, float Radius, Color Colour)> Crates
    {
        get
        {
            List<(Vector2, float, Color)> crates = [];
            CrateManager.Current.Living()?.AddMarkers(crates);
            return crates;
        }
    }

    /// <summary>
    /// The middle of the circle at a point on the whole map in which a crate lies; null if there is none. The point is given in
    /// canvas units.
    /// </summary>
    Vector2? CrateAt(Vector2 point)
    {
        Vector2 place = view.PlaceAt(point);
        float reach = Vector2.Distance(place, view.PlaceAt(point + new Vector2(CrateSize, 0)));
        return Crates
            .Where(crate => Vector2.Distance(crate.Place, place) < MathF.Max(crate.Radius, reach))
            .OrderBy(crate => Vector2.Distance(crate.Place, place))
            .Select(static crate => (Vector2?)crate.Place)
            .FirstOrDefault();
    }

    protected override void OnFrame()
    {
        if (isWhole && Input.MouseWheel != 0 && !Engine.Interface.ScrollsAt(Input.MousePosition))
        {
            Vector2 pointer = Input.MousePosition / (view.Area.Canvas.Living()?.UnitPixels ?? 1);
            if (view.Area.Rect.Contains(pointer))
                view.ZoomAt(pointer, Input.MouseWheel);
        }
        Refresh();
    }

    /// <summary>Shows the whole map again when its screen opens next.</summary>
    protected override void OnDisabled()
    {
        view.ShowAll();
        marked = null;
        hasStepped = false;
    }

    void Refresh()
    {
        if (UIManager.GetInstance() is not { Opening.LevelContext: { } level } ui || level == null)
            return;
        level.Load(view);
        if (!isWhole)
            view.Span = IsFight ? FightSpan : 2 * level.minimapDefaultHeight;
        if (PlayerVehicle.Object == null)
            return;
        GameObject vehicle = PlayerVehicle.Object!;
        view.Place = new Vector2(vehicle.Position.X, vehicle.Position.Z);
        Vector3 ahead = vehicle.Forward;
        view.Heading = MathF.Atan2(ahead.X, ahead.Z) / Angles.ToRadians;
        ShowRivals();
        view.Signs.Clear();
        Missions.Living()?.AddSigns(view.Signs);
        MarkDestination();
        view.Pointed = chooser is { HasFocus: true } ? marked : null;
        // A crate has no sign of its own.
        if (view.Pointed is { } at && !view.Signs.Exists(sign => sign.Place == at))
            view.Signs.Add(new MapSign(at, Pin, Color.White));
        if (isWhole)
            AddNames();
        view.Way.Clear();
        Missions.Living()?.AddWay(view.Way);
        Waypoint?.Trace(vehicle, view.Way);
        ShowPlayers();
        view.Finds.Clear();
        ShowZones();
        CrateManager.Current.Living()?.AddMarkers(view.Finds);
    }

    /// <summary>Makes the sign at the player's destination stand out, or puts one where there is none.</summary>
    void MarkDestination()
    {
        if (Waypoint?.Place is not { } goal)
            return;
        int at = view.Signs.FindIndex(sign => sign.Place == goal);
        MapSign sign = at < 0 ? new(goal, Pin, goalColour) : view.Signs[at];
        if (at >= 0)
            view.Signs.RemoveAt(at);
        view.Signs.Add(sign with { IsSought = true });
    }

    /// <summary>
    /// Names the people who wait on the map, the player's destination and the sign that he points at, each with its
    /// distance, and people also with the rare parts that they want.
    /// </summary>
    void AddNames()
    {
        Vector2? pointed = Pointed;
        for (int i = 0; i < view.Signs.Count; i++)
        {
            MapSign sign = view.Signs[i];
            bool isChosen = sign.Place == Waypoint?.Place || sign.Place == pointed;
            if (sign.Name == "" && !isChosen)
                continue;
            string name = sign.Name != "" ? sign.Name : Missions.Living()?.NameAt(sign.Place) ?? "";
            if (name == "")
                name = CrateManager.Current.Living()?.NameAt(sign.Place) ?? "";
            float metres = 5 * MathF.Round(Vector2.Distance(sign.Place, view.Place) / 5);
            string far = Labels.Metres(metres);
            string parts = Missions.Living()?.StoryAt(sign.Place) is { } story
                ? AccountNews.PartsForStory(story.thisSpecialMissionTrack)
                : "";
            string[] facts = [name, far, parts];
            view.Signs[i] = sign with
            {
                Name = string.Join(", ", facts.Where(static fact => fact != "")),
            };
        }
        // The sign that he points at comes last, so that no other name covers its own.
        int last = view.Signs.FindIndex(sign => sign.Place == pointed);
        if (last < 0)
            return;
        MapSign shown = view.Signs[last];
        view.Signs.RemoveAt(last);
        view.Signs.Add(shown);
    }

    /// <summary>Shows the derby zones, and the zones in which no vehicle can be winched in multiplayer rooms.</summary>
    void ShowZones()
    {
        if (LevelInfo.Current is not { } level)
            return;
        // A derby takes place in such a zone, whose colour is close to that of the rivals.
        foreach (LevelVolume zone in level.File.Zones)
            if (!IsFight || zone.Kind != "derby")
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
