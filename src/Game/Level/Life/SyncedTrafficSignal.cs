namespace Vostrane.Game;

/// <summary>Lights at a crossing that count down the seconds. In a room all players see the same phase at the same moment.</summary>
public sealed class SyncedTrafficSignal : Component, IObserved
{
    public enum SignalPhase
    {
        Green,
        Amber,
        Red,
        RedAmber,
    }

    static readonly Color green = new(0, 1, 0);
    static readonly Color amber = new(1, 235 / 255f, 4 / 255f);
    static readonly Color red = new(1, 0, 0);
    static readonly Color board = new(0.02f, 0.02f, 0.022f);

    /// <summary>
    /// Distance in metres from the middle of the crossing back to the traffic lights, along the road. <see cref="Aside"/> is
    /// their distance to the side of the road's middle.
    /// </summary>
    const float Before = 7.5f;
    const float Aside = 4.3f;

    MeshRenderer[] Ambers = [];
    MeshRenderer[] Greens = [];
    MeshRenderer[] Reds = [];

    /// <summary>Boards beside the traffic lights that show the seconds until the lights change.</summary>
    MeshRenderer[] Timers = [];

    /// <summary>
    /// Seconds by which this signal is ahead of the clock that all signals share. It differs between two roads that cross, so
    /// that they get green one after the other.
    /// </summary>
    int timeOffset;

    // Seconds for which the signal shows green, amber, red, and red together with amber.
    float greenDuration = 10;
    float amberDuration = 2;
    float redDuration = 10;
    float redAmberDuration = 1;

    /// <summary>Time at which the signal's cycle began, by the room's clock in multiplayer and otherwise by the game's.</summary>
    double serverTime;
    bool online;
    SignalPhase lastPhase;
    (int Seconds, Color Ink)? written;

    public SignalPhase currentPhase { get; private set; }

    /// <summary>Whole seconds until the next phase.</summary>
    public int secondsBeforePhaseChange { get; private set; }

    /// <summary>Sets up lights for all roads that meet at a level's crossings.</summary>
    public static void Add(LevelFile level)
    {
        if (!level.Points.TryGetValue("crossing", out List<LevelPoint>? crossings))
            return;
        foreach (LevelPoint crossing in crossings)
            for (int i = 0; i < 4; i++)
                if (ArmOf(level, crossing, i * 90) is { } way)
                    AddLights(level, crossing.Position, way, i % 2 == 1);
    }

    /// <summary>
    /// Heading in degrees in which a road enters a crossing from one side, or null if there is no road. The side is 0, 90,
    /// 180 or 270 degrees, relative to the crossing's own heading.
    /// </summary>
    static float? ArmOf(LevelFile level, LevelPoint crossing, float side)
    {
        Vector3 expected = Vector3.Transform(
            new Vector3(0, 0, -18),
            Angles.ToRotation(0, crossing.Heading + side, 0)
        );
        Vector3 nearest = new(float.MaxValue);
        foreach ((string name, List<LevelPoint> points) in level.Points)
            if (name.StartsWith("road"))
                foreach (LevelPoint point in points)
                    if (
                        Flat(point.Position - crossing.Position - expected).Length()
                        < Flat(nearest - crossing.Position - expected).Length()
                    )
                        nearest = point.Position;
        Vector3 way = crossing.Position - nearest;
        return Flat(way + expected).Length() < 9
            ? MathF.Atan2(way.X, way.Z) * Angles.ToDegrees
            : null;

        static Vector2 Flat(Vector3 v) => new(v.X, v.Z);
    }

    static void AddLights(LevelFile level, Vector3 crossing, float heading, bool crosses)
    {
        Quaternion turn = Angles.ToRotation(0, heading, 0);
        Vector3 place = crossing + Vector3.Transform(new Vector3(Aside, 0, -Before), turn);
        place.Y = level.HeightAt(place.X, place.Z);
        GameObject made = ModelTemplates.LoadOrStandIn("Props/TrafficSignal").Copy(place, turn);
        made.Name = "TrafficSignal";
        SyncedTrafficSignal signal = made.Add<SyncedTrafficSignal>();
        // Red lasts longer than green and amber together, so that nobody gets green before the others have stopped.
        signal.redDuration = signal.greenDuration + signal.amberDuration + 1;
        if (crosses)
            signal.timeOffset = (int)signal.redDuration;
        signal.Reds = Lamps("Red");
        signal.Ambers = Lamps("Amber");
        signal.Greens = Lamps("Green");
        signal.Timers = Lamps("Timer");

        MeshRenderer[] Lamps(string name) =>
            made.Find(name)?.Get<MeshRenderer>() is { } lamp ? [lamp] : [];
    }

    double GetTime() => online && RoomConnection.Current is { } room ? room.Time : Clock.Time;

    protected override void OnFirstFrame()
    {
        online = MultiplayerManager.InRoom;
        serverTime = GetTime() - timeOffset;
        DisableLights();
        Show(SignalPhase.Green);
    }

    protected override void OnFrame()
    {
        double now = GetTime();
        float cycle = greenDuration + amberDuration + redDuration + redAmberDuration;
        double left = cycle - (now - serverTime) % cycle;
        (SignalPhase phase, float after) =
            left < redAmberDuration ? (SignalPhase.RedAmber, 0)
            : left < redAmberDuration + redDuration ? (SignalPhase.Red, redAmberDuration)
            : left < redAmberDuration + redDuration + amberDuration
                ? (SignalPhase.Amber, redDuration + redAmberDuration)
            : (SignalPhase.Green, amberDuration + redDuration + redAmberDuration);
        (currentPhase, secondsBeforePhaseChange) = (phase, (int)left - (int)after);
        SetPhase(phase);
        WriteSeconds();
        bool isMine = !online || MultiplayerManager.instance.IsMaster;
        if (isMine && left >= cycle - Clock.Delta)
            serverTime = now;
    }

    void SetPhase(SignalPhase phase)
    {
        if (phase == lastPhase)
            return;
        DisableLights();
        Show(phase);
        lastPhase = phase;
    }

    void Show(SignalPhase phase)
    {
        if (phase == SignalPhase.Green)
            Light(Greens, green);
        if (phase is SignalPhase.Amber or SignalPhase.RedAmber)
            Light(Ambers, amber);
        if (phase is SignalPhase.Red or SignalPhase.RedAmber)
            Light(Reds, red);
    }

    void DisableLights()
    {
        Light(Greens, Color.Black);
        Light(Ambers, Color.Black);
        Light(Reds, Color.Black);
    }

    static void Light(MeshRenderer[] lamps, Color colour)
    {
        foreach (MeshRenderer lamp in lamps)
            lamp.OwnMaterial(0).SetColor("_EmissionColor", colour);
    }

    /// <summary>Shows the seconds to the next phase, at red and at green only.</summary>
    void WriteSeconds()
    {
        Color ink =
            currentPhase == SignalPhase.Green ? green
            : currentPhase == SignalPhase.Red ? red
            : board;
        if (written == (secondsBeforePhaseChange, ink))
            return;
        written = (secondsBeforePhaseChange, ink);
        foreach (MeshRenderer timer in Timers)
            timer.OwnMaterial(0).SetTexture("_MainTex", Digits(secondsBeforePhaseChange, ink));
    }

    static readonly Dictionary<(int, Color), ImageTexture> digits = [];

    static ImageTexture Digits(int seconds, Color ink)
    {
        if (!digits.TryGetValue((seconds, ink), out ImageTexture? picture))
            digits[(seconds, ink)] = picture = WrittenPicture.Of($"{seconds}", 128, 96, ink, board);
        return picture;
    }

    /// <summary>Sends or receives the time at which the cycle began, so that all players see the same countdown.</summary>
    public void Serialize(RoomStream stream)
    {
        if (stream.IsWriting)
            stream.Send(serverTime);
        else if (
            stream.Receive(serverTime) is var began
            && Math.Abs(began - serverTime) > 0.1
            && Get<NetworkView>()!.MayCause("signals", 60, 2)
        )
            serverTime = began;
    }
}
