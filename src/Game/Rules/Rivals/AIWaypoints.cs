namespace Vostrane.Game;

/// <summary>A race's course: its children are the waypoints, in driving order. After the last of a circuit comes the first.</summary>
public class AIWaypoints : BaseComponent
{
    public GameObject[] Waypoints { get; private set; } = [];

    /// <summary>
    /// Basis of the par time. Fastest: metres a second on straights. Runway: the same for a course without any bend, where
    /// everybody keeps his foot down. Gaining, Braking: metres a second squared before and after bends. Turning: seconds that
    /// each radian of a bend costs.
    /// </summary>
    const float Fastest = 25;
    const float Runway = 32;
    const float Gaining = 2;
    const float Braking = 1.5f;
    const float Turning = 0.7f;

    /// <summary>The number of waypoints beyond a sprint's finish; they only lead the arrived vehicles away from the line.</summary>
    public int RunOut;

    /// <summary>The index of the race's last waypoint.</summary>
    public int Last => Waypoints.Length - 1 - RunOut;

    /// <summary>
    /// Distance in metres along the course from the start line to each waypoint; the last entry leads back to the first.
    /// Heights don't count.
    /// </summary>
    float[] gone = [];

    /// <summary>Metres a second that the par time allows on the course's straights.</summary>
    public float TopSpeed { get; private set; } = Fastest;

    /// <summary>Par time in seconds from the start line to each waypoint; the last entry leads back to the first.</summary>
    float[] par = [];

    /// <summary>
    /// Seconds that a quick driver has needed for a sprint, or for one lap of a circuit; 0 if nobody has measured them.
    /// </summary>
    public float MeasuredPar;

    /// <summary>
    /// The part of its time that a quick driver had needed at each of several equal parts of the whole race, from the first to the last
    /// but one; empty if nobody has measured them.
    /// </summary>
    public float[] Splits = [];

    /// <summary>Seconds that everybody loses at the start, compared with a lap that begins at full speed. Splits contain them.</summary>
    public float Start => Splits.Length > 0 ? 0 : Standing;
    const float Standing = 2.5f;

    /// <summary>The par time as a part of the estimated one, and its usual value where nobody has measured.</summary>
    public float Stretch { get; private set; } = 1;
    const float Usual = 0.9f;

    /// <summary>The entry of the two lists above that belongs to the end of a sprint, or of a circuit's lap.</summary>
    Index Finish => RunOut > 0 ? Last : ^1;

    /// <summary>Length in metres of a sprint, or of one lap of a circuit.</summary>
    public float Length => gone.Length == 0 ? 0 : gone[Finish];

    /// <summary>Distance in metres along the course from the start line to a waypoint.</summary>
    public float To(int waypoint) => gone[Math.Clamp(waypoint, 0, gone.Length - 1)];

    /// <summary>
    /// For each waypoint, by its index, the component that notices vehicles driving through it; null if the waypoint has
    /// none.
    /// </summary>
    public List<CheckpointTrigger?> Checkpoints { get; private set; } = [];

    protected override void OnFirstFrame()
    {
        GetWaypoints();
        OpenGates(false);
    }

    /// <summary>
    /// Switches the waypoints' trigger boxes on during a race only, since every vehicle near them costs time in each physics
    /// step.
    /// </summary>
    public void OpenGates(bool open)
    {
        foreach (CheckpointTrigger? way in Checkpoints)
            if (way.Living()?.Get<Collider>() is { } gate)
                gate.Enabled = open;
    }

    /// <summary>
    /// Lists the course's waypoints, which are all objects below this one in the scene's tree, and measures the distances
    /// between them.
    /// </summary>
    void GetWaypoints()
    {
        Waypoints = [.. Object.Tree(false).Skip(1)];
        Checkpoints = [.. Waypoints.Select(static point => point.Get<CheckpointTrigger>())];
        gone = new float[Waypoints.Length + 1];
        for (int i = 0; i < Waypoints.Length; i++)
            gone[i + 1] = gone[i] + Flat(End(i) - Waypoints[i].Position).Length();
        SetPar();
    }

    /// <summary>
    /// Works out the par times: how long somebody needs who knows the course well and makes no mistake. All players keep about
    /// the same part of it everywhere, so one race tells how they will do in the next. Bends and straights only give an estimate,
    /// which is stretched to the measured time.
    /// </summary>
    void SetPar()
    {
        int count = Waypoints.Length;
        IsStraight = HasNoBends();
        TopSpeed = IsStraight ? Runway : Fastest;
        float[] speeds =
        [
            .. Checkpoints.Select(point =>
                point is { } way ? MathF.Min(way.targetSpeed / 3.6f, TopSpeed) : TopSpeed
            ),
        ];
        // Twice, because on a circuit the first bend also slows the end of the lap.
        for (int i = 0; i < 2 * count; i++)
            Limit((i + 1) % count, i % count, i % count, Gaining);
        for (int i = 2 * count - 1; i >= 0; i--)
            Limit(i % count, (i + 1) % count, i % count, Braking);
        par = new float[count + 1];
        for (int i = 0; i < count; i++)
        {
            int next = (i + 1) % count;
            Vector2 side = Vector2.Normalize(Flat(End(i) - Waypoints[i].Position));
            Vector2 after = Vector2.Normalize(Flat(End(next) - Waypoints[next].Position));
            par[i + 1] =
                par[i]
                + 2 * Side(i) / (speeds[i] + speeds[next])
                + Turning * MathF.Acos(Math.Clamp(Vector2.Dot(side, after), -1, 1));
        }
        Stretch = MeasuredPar > 0 ? MeasuredPar / par[Finish] : Usual;
        for (int i = 0; i <= count; i++)
            par[i] *= Stretch;

        float Side(int i) => gone[i + 1] - gone[i];

        void Limit(int at, int from, int side, float change) =>
            speeds[at] = MathF.Min(
                speeds[at],
                MathF.Sqrt(speeds[from] * speeds[from] + 2 * change * Side(side))
            );
    }

    /// <summary>Par time in seconds from the start line to a distance in metres along the course. Laps add up.</summary>
    public float ParTo(float metres)
    {
        float laps = MathF.Floor(MathF.Max(metres, 0) / Length);
        float rest = MathF.Max(metres, 0) - laps * Length;
        int next = 1;
        while (next < gone.Length - 1 && gone[next] < rest)
            next++;
        float part = (rest - gone[next - 1]) / (gone[next] - gone[next - 1]);
        return laps * par[Finish] + Maths.Lerp(par[next - 1], par[next], part);
    }

    /// <summary>The part of a driver's time that belongs to a part of the whole race's way.</summary>
    /// <param name="gone">Metres driven since the start line, over all laps.</param>
    /// <param name="whole">The race's length in metres.</param>
    /// <param name="pace">How fast he drives, as a part of the quick driver's pace.</param>
    public float PartOfPar(float gone, float whole, float pace)
    {
        if (Splits.Length == 0)
            return ParTo(gone) / ParTo(whole);
        float at = Maths.Clamp01(gone / whole) * (Splits.Length + 1);
        int before = Math.Min((int)at, Splits.Length);
        return Maths.Lerp(Split(before, pace), Split(before + 1, pace), at - before);
    }

    /// <summary>
    /// A driver's highest mean speed in metres a second on the measured part of the race that he is in and the next ones; 0 if nobody
    /// has measured it. Whoever kept to the speed of the present one could never gather speed on a straight.
    /// </summary>
    /// <inheritdoc cref="PartOfPar"/>
    public float ParSpeed(float gone, float whole, float pace)
    {
        if (Splits.Length == 0)
            return 0;
        int parts = Splits.Length + 1;
        int part = Math.Min((int)(Maths.Clamp01(gone / whole) * parts), Splits.Length);
        float least = 1;
        for (int next = part; next <= Math.Min(part + Coming, Splits.Length); next++)
            least = MathF.Min(least, Split(next + 1, pace) - Split(next, pace));
        return whole / parts / (ParTo(whole) / pace * least);
    }

    /// <summary>Number of parts that lie ahead of a vehicle for <see cref="ParSpeed"/>.</summary>
    const int Coming = 2;

    /// <summary>
    /// The part of his time that a driver has used after some of the measured parts. On straights everybody is about as fast as the
    /// quick driver, and what a slower one needs more he needs in bends.
    /// </summary>
    float Split(int number, float pace) =>
        pace * Split(number) + (1 - pace) * Bends(number) / Bends(Splits.Length + 1);

    /// <summary>A measure of the bends in the first parts: time counts the more, the slower a part is. At the start that has other reasons.</summary>
    float Bends(int parts)
    {
        float sum = 0;
        for (int i = 1; i < parts; i++)
        {
            float time = Split(i + 1) - Split(i);
            sum += time * time;
        }
        return sum;
    }

    float Split(int number) =>
        number == 0 ? 0
        : number > Splits.Length ? 1
        : Splits[number - 1];

    /// <summary>Cosine of the angle by which a course without bends may still turn away from its first stretch.</summary>
    const float Straight = 0.9f;

    /// <summary>Whether the course has no bends from its start to its finish.</summary>
    public bool IsStraight { get; private set; }

    bool HasNoBends()
    {
        Vector2 first = Vector2.Normalize(Flat(End(0) - Waypoints[0].Position));
        for (int i = 1; i < Last; i++)
        {
            Vector2 stretch = Flat(End(i) - Waypoints[i].Position);
            if (Vector2.Dot(first, stretch) < Straight * stretch.Length())
                return false;
        }
        return true;
    }

    /// <summary>The position of the waypoint after the given one.</summary>
    Vector3 End(int waypoint) => Waypoints[(waypoint + 1) % Waypoints.Length].Position;

    static Vector2 Flat(Vector3 way) => new(way.X, way.Z);

    /// <summary>
    /// Speed in metres a second of a vehicle that is put back on the course at a place. It is a little slower than the rivals
    /// are there, and never faster than Rolling km/h, so that nobody gains by it.
    /// </summary>
    public float SpeedAt(Vector3 place)
    {
        CheckpointTrigger? nearest = Checkpoints
            .OfType<CheckpointTrigger>()
            .MinBy(point => Flat(point.Position - place).LengthSquared());
        return nearest == null ? 0 : MathF.Min(Slower * nearest!.targetSpeed, Rolling) / 3.6f;
    }

    const float Slower = 0.8f;
    const float Rolling = 36;

    /// <summary>
    /// Used by <see cref="Follow"/> to find the part of the course on which a vehicle drives. A part is less likely the
    /// farther it lies beside the vehicle, and the farther along the course it is from the vehicle's last position. A metre
    /// along the course counts as much as this many metres beside it, so that a vehicle in a hairpin isn't taken to be on the
    /// other side.
    /// </summary>
    const float Loyalty = 0.15f;

    /// <summary>
    /// Finds how many metres along the course a vehicle is, starting from its previous result. Laps of a circuit add up;
    /// behind the start line the result is negative.
    /// </summary>
    public float Follow(Vector3 place, float before, bool isCircuit)
    {
        (float best, float least) = (before, float.PositiveInfinity);
        float rounds = isCircuit ? MathF.Floor(before / Length) * Length : 0;
        for (int i = 0; i < (isCircuit ? Waypoints.Length : Waypoints.Length - 1); i++)
        {
            Vector2 side = Flat(End(i) - Waypoints[i].Position);
            Vector2 off = Flat(place - Waypoints[i].Position);
            // In a sprint the starting grid is before the first waypoint, so vehicles there have a negative distance along
            // the course.
            float from = i == 0 && !isCircuit ? float.NegativeInfinity : 0;
            float part = Math.Clamp(Vector2.Dot(off, side) / side.LengthSquared(), from, 1);
            float aside = (off - part * side).Length();
            float along = rounds + gone[i] + part * (gone[i + 1] - gone[i]);
            if (isCircuit)
                along += MathF.Round((before - along) / Length) * Length;
            float cost = aside + Loyalty * MathF.Abs(along - before);
            if (cost < least)
                (best, least) = (along, cost);
        }
        return best;
    }
}
