namespace Vostrane.Game;

/// <summary>
/// A herd of animals that lives at one of several places in a level, chosen at random. In an online room it is at the same
/// place for all players.
/// </summary>
public sealed class DeerManager : Component, IObserved
{
    /// <summary>
    /// Sets how many herds live in a level: one for every so many places marked for animals, but at least one. Each herd
    /// lives at one of its places, chosen at random.
    /// </summary>
    const int PlacesForEach = 2;

    /// <summary>Greatest distance in metres by which the herd's centre moves when the animals run away.</summary>
    const float Flight = 90;

    /// <summary>Parent of the objects that mark the herd's possible places.</summary>
    GameObject PosParent = null!;
    List<GameObject> Positions = [];

    readonly List<Animal> animals = [];
    readonly List<(Vector3 Place, float Speed)> vehicles = [];
    LevelFile level = null!;
    float looks;

    public static void Add(LevelFile level)
    {
        if (!level.Points.TryGetValue("deer", out List<LevelPoint>? places) || places.Count == 0)
            return;
        int herds = Math.Max(places.Count / PlacesForEach, 1);
        for (int i = 0; i < herds; i++)
        {
            GameObject all = new($"DeerPlaces{i}");
            for (int k = i; k < places.Count; k += herds)
                _ = new GameObject("Place", all)
                {
                    Position = places[k].Position,
                    EulerAngles = new Vector3(0, places[k].Heading, 0),
                };
            DeerManager herd = new GameObject($"Deer{i}").Add<DeerManager>();
            (herd.level, herd.PosParent) = (level, all);
        }
    }

    protected override void OnFirstFrame()
    {
        foreach (string kind in LevelList.Current.Animals)
            animals.Add(Animal.Add(this, kind));
        Positions = [.. PosParent.Children];
        // In an online room, the host's game chooses the herd's place and sends it to the others.
        bool isMine = !MultiplayerManager.InRoom || MultiplayerManager.instance.IsMaster;
        GameObject place = Positions[isMine ? Chance.Effects.Range(0, Positions.Count) : 0];
        Object.SetPose(place.Position, place.Rotation);
        foreach (Animal animal in animals)
            animal.Settle(Position);
    }

    protected override void OnFrame()
    {
        looks -= Clock.Delta;
        if (looks > 0)
            return;
        looks = 0.2f;
        vehicles.Clear();
        foreach (RigidBody body in RigidBody.All)
            if (body.Get<VehicleInfo>() != null)
                vehicles.Add((body.Object.Position, body.Velocity.Length()));
    }

    /// <summary>Finds the vehicle nearest to a position, and returns its position, distance and speed.</summary>
    public (Vector3 Place, float Distance, float Speed) NearestVehicle(Vector3 to)
    {
        (Vector3 Place, float Distance, float Speed) nearest = (to, float.MaxValue, 0);
        foreach ((Vector3 place, float speed) in vehicles)
            if (Vector3.Distance(place, to) is var distance && distance < nearest.Distance)
                nearest = (place, distance, speed);
        return nearest;
    }

    /// <summary>Moves the herd's centre to the place where a scared animal runs, so that the herd stays together.</summary>
    public void Startle(Vector3 place)
    {
        Vector3 way = place - Position;
        if (way.Length() is > 5 and < Flight && IsDry(place))
            Move(place);
    }

    /// <summary>
    /// Moves the herd's centre. The animals are attached to it, so they are moved back by the same distance and stay where
    /// they are.
    /// </summary>
    void Move(Vector3 place)
    {
        Vector3 way = place - Position;
        Object.Position = place;
        foreach (Animal animal in animals)
            animal.Object.Position -= way;
    }

    public bool IsDry(Vector3 place)
    {
        foreach (LevelVolume water in level.Waters)
        {
            Vector3 off = place - water.Position;
            if (off.Y > 0 || off.X * off.X + off.Z * off.Z > water.Size.LengthSquared() / 4)
                continue;
            Vector3 at = Vector3.Transform(off, Angles.ToRotation(0, -water.Heading, 0));
            if (MathF.Abs(at.X) < water.Size.X / 2 && MathF.Abs(at.Z) < water.Size.Z / 2)
                return false;
        }
        float edge = MathF.Min(
            MathF.Min(place.X, place.Z),
            level.Size - MathF.Max(place.X, place.Z)
        );
        return edge > 20;
    }

    public void Serialize(RoomStream stream)
    {
        if (stream.IsWriting)
        {
            stream.Send(Position);
            return;
        }
        Vector3 place = stream.Receive(Position);
        if (
            Vector3.Distance(place, Position) < Flight
            || !IsDry(place)
            || !Get<NetworkView>()!.MayCause("herds", 6, 0.1)
        )
            return;
        Object.Position = place;
        foreach (Animal animal in animals)
            animal.Settle(place);
    }
}
