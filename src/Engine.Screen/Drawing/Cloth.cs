using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Cloth simulation for the object's mesh, which hangs, swings and flutters in the wind. The blue vertex colour sets how
/// freely a vertex moves: 0 is fixed, 1 is held only by its neighbours, and values between spring back, like a rod that bends
/// towards its tip.
/// </summary>
[Order(30)]
public sealed class Cloth : Component
{
    /// <summary>
    /// Longest simulation step in seconds. Longer frames are divided into several steps, so that cloth moves alike at any
    /// frame rate.
    /// </summary>
    const float LongestStep = 1 / 120f;
    const int Rounds = 4;

    /// <summary>
    /// Vertices closer together than this, in metres, are simulated as a single point. This keeps cloth attached to the thin
    /// pole to which it is sewn.
    /// </summary>
    const float Thread = 0.02f;

    /// <summary>
    /// How quickly the cloth takes on the speed of wind that blows against its surface, for each metre of air that passes.
    /// <see cref="Friction"/> is the same for the wind's drag along the surface.
    /// </summary>
    const float Pressure = 4;
    const float Friction = 0.12f;

    /// <summary>
    /// The wind blows in waves, which make the cloth flutter. This is the distance from one wave to the next in metres. Their
    /// sideways speed is at most <see cref="RippleStrength"/>, and they travel at up to <see cref="RippleSpeed"/>, both in
    /// metres per second.
    /// </summary>
    const float Ripple = 0.6f;
    const float RippleStrength = 1.2f;
    const float RippleSpeed = 3.2f;

    /// <summary>
    /// How strongly a vertex with a blue value of 0.5 is pulled back to its place: its acceleration in metres per second
    /// squared, for each metre that it is away.
    /// </summary>
    const float Spring = 400;

    /// <summary>
    /// Cloth can contain flexible rods. Points of a rod that are closer together than this, in metres, keep their distance,
    /// so that the rod stays nearly straight there.
    /// </summary>
    const float ArcLength = 0.6f;

    /// <summary>
    /// Cloth can contain flexible rods. This is the inverse mass of a point on a rod, relative to a point of the cloth. It is
    /// small: a heavy rod hardly yields to the cloth's pull.
    /// </summary>
    const float RodLightness = 0.025f;

    /// <summary>
    /// Speed in metres per second above which the object's movement counts as a jump, which doesn't swing the cloth.
    /// </summary>
    const float Fastest = 120;

    /// <summary>
    /// Keeps two points at a fixed distance. GiveA and GiveB are the fractions of an error that each point corrects in one
    /// round.
    /// </summary>
    readonly record struct Link(int A, int B, float Length, float GiveA, float GiveB);

    /// <summary>
    /// How firmly the cloth resists bending and shearing. Links between its points keep their distance; those against bending
    /// and shearing correct only this fraction of an error at a time. Links along the threads correct all of it, as cloth
    /// hardly stretches there.
    /// </summary>
    const float Soft = 0.03f;

    /// <summary>
    /// The mesh as it was before the simulation moved its vertices. When this component is copied, the copy starts with it.
    /// </summary>
    Mesh? whole;

    [NotCopied]
    MeshRenderer? renderer;

    // Three arrays with a value for each vertex: points has the index of the simulated point that moves it, offsets its
    // distance from there in the mesh's space, and soft says whether its normal follows the cloth's bends.
    [NotCopied]
    int[] points = [];

    [NotCopied]
    Vector3[] offsets = [];

    [NotCopied]
    bool[] soft = [];

    // Values of each simulated point: its position in the original mesh (rests), how freely it moves (freedom), and its
    // present position relative to the object (places).
    [NotCopied]
    Vector3[] rests = [];

    [NotCopied]
    float[] freedom = [];

    [NotCopied]
    Vector3[] places = [];

    [NotCopied]
    Vector3[] speeds = [];

    [NotCopied]
    Vector3[] before = [];

    [NotCopied]
    Vector3[] normals = [];

    /// <summary>
    /// Keeps the cloth from stretching. For each point that can move: the nearest point that is fixed to the object, and the
    /// greatest distance allowed between the two.
    /// </summary>
    [NotCopied]
    (int Point, float Length)[] leashes = [];

    [NotCopied]
    Link[] links = [];

    /// <summary>The triangles that can bend: three indices of simulated points for each triangle.</summary>
    [NotCopied]
    int[] corners = [];

    [NotCopied]
    Vector3 position;

    [NotCopied]
    Vector3 velocity;

    [NotCopied]
    Quaternion rotation;

    [NotCopied]
    float time;

    [NotCopied]
    bool asleep;

    protected internal override void OnEnabled()
    {
        renderer = Get<MeshRenderer>();
        if (renderer is not { Mesh: { } mesh })
            return;
        whole ??= mesh;
        renderer.Mesh = whole.Copy();
        FindPoints(whole);
        FindLinks(whole);
        (position, rotation, velocity) = (Object.Position, Object.Rotation, default);
        for (int i = 0; i < rests.Length; i++)
            places[i] = Carried(rests[i], rotation);
        time = Chance.Effects.Range(0f, 60f);
    }

    protected internal override void OnAfterFrame()
    {
        if (renderer is { IsShown: true })
            Advance(Clock.Delta);
        else
            asleep = true;
    }

    /// <summary>
    /// Moves the cloth on by some seconds. During this time the object has moved to its present position, which makes the
    /// cloth swing.
    /// </summary>
    public void Advance(float seconds)
    {
        if (rests.Length == 0 || seconds <= 0)
            return;
        Vector3 moved = (Object.Position - position) / seconds;
        // If the cloth was out of sight or the object has jumped, the cloth keeps its shape and starts again at rest.
        if (asleep || moved.LengthSquared() > Fastest * Fastest)
        {
            asleep = false;
            Quaternion turn = Object.Rotation * Quaternion.Conjugate(rotation);
            for (int i = 0; i < places.Length; i++)
                (places[i], speeds[i]) = (Vector3.Transform(places[i], turn), default);
            (rotation, velocity, moved) = (Object.Rotation, default, default);
        }
        // The vertices' speeds are relative to the object, so any speed that the object gains is subtracted.
        for (int i = 0; i < speeds.Length; i++)
            speeds[i] -= moved - velocity;
        (position, velocity) = (Object.Position, moved);
        int steps = (int)MathF.Ceiling(seconds / LongestStep - 0.01f);
        Quaternion from = rotation;
        rotation = Object.Rotation;
        for (int step = 1; step <= steps; step++)
            Step(seconds / steps, Quaternion.Slerp(from, rotation, (float)step / steps));
        Show();
    }

    Vector3 Carried(Vector3 rest, Quaternion turn) =>
        Vector3.Transform(rest * Object.WorldScale, turn);

    void Step(float h, Quaternion turn)
    {
        time += h;
        float gust = 0.75f + 0.3f * MathF.Sin(time * 0.9f) + 0.2f * MathF.Sin(time * 2.3f + 1);
        Vector3 air = new Vector3(Sky.Wind.X, 0, Sky.Wind.Y) * gust - velocity;
        // A light breeze keeps the cloth moving even in calm air.
        air += 0.4f * new Vector3(MathF.Sin(time * 0.8f), 0, MathF.Cos(time * 0.5f));
        float fast = air.Length();
        Vector3 along = Maths.Normal(air);
        Vector3 aside =
            Vector3.Cross(along, Vector3.UnitY) * MathF.Min(0.3f * fast, RippleStrength);
        float waves = MathF.Tau / Ripple;
        float phase = time * waves * MathF.Min(fast, RippleSpeed);
        FindNormals();
        for (int i = 0; i < places.Length; i++)
        {
            before[i] = places[i];
            if (freedom[i] == 0)
            {
                places[i] = Carried(rests[i], turn);
                continue;
            }
            Vector3 speed = speeds[i];
            Vector3 wind =
                air + aside * MathF.Sin(Vector3.Dot(places[i], along) * waves - phase) - speed;
            float way = wind.Length() * h;
            speed +=
                normals[i]
                    * (Vector3.Dot(normals[i], wind) * (Pressure * way / (1 + Pressure * way)))
                + wind * (Friction * way / (1 + Friction * way));
            if (freedom[i] == 1)
                speed.Y -= 9.81f * h;
            places[i] += speed * h;
            if (freedom[i] < 1)
                places[i] +=
                    (Carried(rests[i], turn) - places[i])
                    * MathF.Min(Spring * (1 / freedom[i] - 1) * h * h, 1);
        }
        for (int round = 0; round < Rounds; round++)
            Tighten();
        for (int i = 0; i < places.Length; i++)
            speeds[i] = freedom[i] == 0 ? default : (places[i] - before[i]) / h * (1 - 0.8f * h);
    }

    void Tighten()
    {
        foreach (ref readonly Link link in links.AsSpan())
        {
            ref Vector3 a = ref places[link.A];
            ref Vector3 b = ref places[link.B];
            Vector3 way = b - a;
            way *= 1 - link.Length / MathF.Max(way.Length(), 1e-5f);
            a += way * link.GiveA;
            b -= way * link.GiveB;
        }
        for (int i = 0; i < leashes.Length; i++)
        {
            if (freedom[i] < 1)
                continue;
            Vector3 way = places[i] - places[leashes[i].Point];
            float length = way.Length();
            if (length > leashes[i].Length)
                places[i] -= way * (1 - leashes[i].Length / length);
        }
    }

    float Lightness(int point) =>
        freedom[point] switch
        {
            0 => 0,
            1 => 1,
            _ => RodLightness,
        };

    void FindNormals()
    {
        Array.Clear(normals);
        for (int i = 0; i < corners.Length; i += 3)
        {
            (int a, int b, int c) = (corners[i], corners[i + 1], corners[i + 2]);
            Vector3 n = Vector3.Cross(places[b] - places[a], places[c] - places[a]);
            normals[a] += n;
            normals[b] += n;
            normals[c] += n;
        }
        for (int i = 0; i < normals.Length; i++)
            normals[i] = Maths.Normal(normals[i]);
    }

    void Show()
    {
        Mesh mesh = renderer!.Mesh!;
        Quaternion back = Quaternion.Conjugate(rotation);
        Vector3 scale = Object.WorldScale;
        FindNormals();
        for (int i = 0; i < points.Length; i++)
        {
            mesh.Positions[i] = Vector3.Transform(places[points[i]], back) / scale + offsets[i];
            if (soft[i])
                mesh.Normals[i] = Vector3.Transform(normals[points[i]], back);
        }
        mesh.RecalculateBounds();
        mesh.Changed();
    }

    void FindPoints(Mesh mesh)
    {
        int count = mesh.Positions.Length;
        (points, offsets, soft) = (new int[count], new Vector3[count], new bool[count]);
        List<Vector3> found = [];
        List<float> free = [];
        for (int i = 0; i < count; i++)
        {
            Vector3 at = mesh.Positions[i];
            float blue = i < mesh.Colours.Length ? (mesh.Colours[i] >> 16 & 255) / 255f : 0;
            int point = found.FindIndex(other =>
                Vector3.DistanceSquared(other, at) < Thread * Thread
            );
            if (point < 0)
            {
                point = found.Count;
                found.Add(at);
                free.Add(blue);
            }
            free[point] = MathF.Min(free[point], blue);
            (points[i], offsets[i]) = (point, at - found[point]);
        }
        (rests, freedom) = ([.. found], [.. free]);
        places = new Vector3[rests.Length];
        speeds = new Vector3[rests.Length];
        before = new Vector3[rests.Length];
        normals = new Vector3[rests.Length];
    }

    void FindLinks(Mesh mesh)
    {
        List<int> bending = [];
        // For each edge found so far: the third corner of its triangle (Across), and whether it is the triangle's longest
        // edge (Askew). The longest edges run diagonally to the cloth's threads, so they may stretch.
        Dictionary<(int, int), (int Across, bool Askew)> edges = [];
        List<Link> made = [];
        foreach (int[] part in mesh.Parts)
            for (int i = 0; i + 2 < part.Length; i += 3)
            {
                int[] triangle = [points[part[i]], points[part[i + 1]], points[part[i + 2]]];
                if (Array.Exists(triangle, point => freedom[point] == 1))
                {
                    bending.AddRange(triangle);
                    for (int corner = i; corner < i + 3; corner++)
                        soft[part[corner]] = true;
                }
                for (int corner = 0; corner < 3; corner++)
                {
                    int a = triangle[corner];
                    int b = triangle[(corner + 1) % 3];
                    int across = triangle[(corner + 2) % 3];
                    float length = Far(a, b);
                    bool askew = length > Far(b, across) && length > Far(across, a);
                    (int, int) edge = (Math.Min(a, b), Math.Max(a, b));
                    if (edges.TryAdd(edge, (across, askew)))
                        continue;
                    (int other, bool alsoAskew) = edges[edge];
                    edges[edge] = (across, askew && alsoAskew);
                    Join(made, other, across, Soft);
                }
            }
        foreach (((int a, int b), (_, bool askew)) in edges)
            Join(made, a, b, askew ? Soft : 1);
        Stiffen(made);
        (links, corners) = ([.. made], [.. bending]);
        leashes = [.. rests.Select(NearestHeld)];
    }

    /// <summary>
    /// Cloth can contain flexible rods. This links each point of a rod with all others nearby, so that the rod bends in an
    /// arc and not sharply at one point.
    /// </summary>
    void Stiffen(List<Link> made)
    {
        for (int a = 0; a < rests.Length; a++)
        for (int b = a + 1; b < rests.Length; b++)
            if (freedom[a] < 1 && freedom[b] < 1 && Far(a, b) < ArcLength)
                Join(made, a, b, 1);
    }

    float Far(int a, int b) => Vector3.Distance(rests[a], rests[b]) * Object.WorldScale.X;

    void Join(List<Link> made, int a, int b, float hold)
    {
        (float lightA, float lightB) = (Lightness(a), Lightness(b));
        if (a == b || lightA + lightB == 0)
            return;
        hold /= lightA + lightB;
        made.Add(new Link(a, b, Far(a, b), lightA * hold, lightB * hold));
    }

    (int, float) NearestHeld(Vector3 from)
    {
        (int Point, float Length) best = (0, float.MaxValue);
        for (int i = 0; i < rests.Length; i++)
            if (freedom[i] < 1 && Vector3.Distance(from, rests[i]) is var far && far < best.Length)
                best = (i, far);
        return (best.Point, best.Length * Object.WorldScale.X * 1.02f);
    }
}
