namespace Vostrane.Game;

/// <summary>Base of vehicles that pass through the level now and then while the player drives freely.</summary>
public abstract class RoadTraffic : Component
{
    const string List = "Traffic/roads.txt";

    public const string Motorcycle = "Traffic/Motorcycle";
    public const string Plane = "Traffic/Plane";

    /// <summary>
    /// Seconds until the first vehicle appears. The next values are the shortest and longest pause before another one, and
    /// the time until the next try if the player could see all places where a vehicle can start.
    /// </summary>
    const float First = 12;
    static readonly Vector2 pause = new(35, 90);
    const float Again = 2;

    protected LevelFile Level { get; private set; } = null!;

    /// <summary>Points along the middle of the road, one every ten metres.</summary>
    protected Vector3[] Road { get; private set; } = [];

    /// <summary>Distance in metres of the traffic's lane from the road's middle, to the right.</summary>
    protected float Aside { get; private set; }

    /// <summary>The traffic vehicle that is on the level's road now; null between two vehicles.</summary>
    protected GameObject? Passing { get; private set; }
    string model = "";
    float wait = First;

    /// <summary>Adds the road traffic that Traffic/roads.txt lists for this level.</summary>
    public static void Add(LevelFile level)
    {
        SectionText text = SectionText.Read(Path.Combine(Resources.Folder, List), List);
        foreach ((int line, string name, string value) in text.Section(level.Name).Entries())
        {
            string[] parts = value.Split(' ');
            if (
                parts.Length != 2
                || !level.Points.TryGetValue(parts[0], out List<LevelPoint>? road)
                || !TextSection.TryNumber(parts[1], out float aside)
            )
            {
                text.Report(line, $"\"{value}\" is not a road and metres beside its middle");
                continue;
            }
            GameObject holder = new($"{name}Traffic");
            RoadTraffic made =
                name == "Plane" ? holder.Add<PassingPlane>() : holder.Add<PassingRider>();
            (made.Level, made.model, made.Aside) = (level, $"Traffic/{name}", aside);
            made.Road = [.. road.Select(p => p.Position)];
        }
        text.Problems.ForEach(Log.Warning);
        new GameObject("RoomThings").Add<NetworkAsyncSpawnManager>();
    }

    protected override void OnFrame()
    {
        bool roams = PlayerVehicle.Run is not { IsChosen: true };
        if (Passing != null)
        {
            if (roams && Go())
                return;
            if (Passing!.Get<NetworkView>() is { } view)
                view.DestroyForRoom();
            else
                GameObject.Destroy(Passing);
            (Passing, wait) = (null, Chance.Effects.Range(pause.X, pause.Y));
        }
        // In a multiplayer room all players see the same traffic: the game of the room's master creates and sends it.
        else if (
            roams
            && MultiplayerManager.instance is not { IsMaster: false }
            && PlayerVehicle.Current is { } player
            && (wait -= Clock.Delta) <= 0
        )
        {
            wait = Again;
            if (Begin(player.Position) is not { } start)
                return;
            Passing = NetworkAsyncInstantiator.Spawn(
                model,
                start.Place,
                Angles.LookRotation(start.Way, Vector3.UnitY)
            );
            Prepare(Passing);
        }
    }

    /// <summary>
    /// Finds a point out of the player's sight at which the next traffic vehicle can appear, and the direction in which it
    /// sets off. Null if there is no such point now.
    /// </summary>
    protected abstract (Vector3 Place, Vector3 Way)? Begin(Vector3 player);

    protected abstract void Prepare(GameObject made);

    /// <summary>Moves the traffic vehicle on by one frame. Returns false once it can be removed.</summary>
    protected abstract bool Go();

    /// <summary>Index in <see cref="Road"/> of the point nearest to a position.</summary>
    protected int NearestTo(Vector3 place)
    {
        int nearest = 0;
        for (int i = 1; i < Road.Length; i++)
            if (
                Vector3.DistanceSquared(Road[i], place)
                < Vector3.DistanceSquared(Road[nearest], place)
            )
                nearest = i;
        return nearest;
    }

    /// <summary>Whether the camera sees a position: it is in the view, and no hill hides it.</summary>
    protected static bool IsSeen(Vector3 place)
    {
        if (Camera.Main is not { } camera)
            return false;
        Vector3 way = place + new Vector3(0, 1.5f, 0) - camera.Position;
        float far = way.Length();
        return Vector3.Dot(way / far, camera.Object.Forward) > 0.4f
            && !Physics.RayCast(camera.Position, way / far, far - 3, uint.MaxValue, out _);
    }

    /// <summary>Free distance in metres to the next vehicle on a straight strip ahead of <c>from</c>.</summary>
    protected static float FreeAhead(Vector3 from, Vector3 way, float length, float halfWidth)
    {
        float free = length;
        foreach (RigidBody body in RigidBody.All)
        {
            Vector3 off = body.Object.Position - from;
            float along = Vector3.Dot(off, way);
            if (along <= 1 || along >= free || body.Get<VehicleInfo>() == null)
                continue;
            if ((off - way * along).Length() < halfWidth)
                free = along;
        }
        return free;
    }

    /// <summary>Adds an engine sound to a passing vehicle, heard from its position.</summary>
    internal static AudioSource AddEngine(GameObject to)
    {
        bool flies = to.Get<LiftForceGenerator>() is not null;
        (string recording, float near) = flies ? ("H4/midOpen", 22) : ("I4/midOpen", 5);
        AudioSource engine = to.Add<AudioSource>();
        (engine.Clip, engine.Loop) = (SoundBank.Load("Engines/" + recording), true);
        (engine.SpatialBlend, engine.RollOff) = (1, RollOff.Logarithmic);
        (engine.MinDistance, engine.MaxDistance) = (near, 500);
        engine.Play();
        return engine;
    }
}
