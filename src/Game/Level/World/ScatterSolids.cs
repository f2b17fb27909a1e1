using System.Runtime.InteropServices;

namespace Vostrane.Game;

/// <summary>Gives trees and stones near moving bodies their colliders; the thousands farther away need none.</summary>
public sealed class ScatterSolids : Component
{
    /// <summary>
    /// Distance in metres from a moving body within which trees and stones get their colliders. They lose them again beyond
    /// the larger distance <see cref="Far"/>.
    /// </summary>
    const float Near = 14;
    const float Far = 24;

    /// <summary>
    /// Physics steps between two checks for near bodies. In that time a body at 40 m/s moves 6 m. Each kind of tree or stone
    /// is checked in a different step.
    /// </summary>
    const int Interval = 9;

    /// <summary>
    /// Fraction of a tree's or stone's width that is dense enough to block the view. One can see past the outer part.
    /// </summary>
    const float Dense = 0.6f;

    /// <summary>
    /// Height in metres up to which fixed things, such as stumps and logs, don't hold a vehicle by its underbody: only its
    /// wheels touch them. Drivers hardly see what they are caught on, and no winch would free them.
    /// </summary>
    const float Low = 0.6f;

    /// <summary>
    /// Height in metres that wheels feel of such things at most. They press into old wood: a small wheel couldn't climb a thick
    /// log without a run-up.
    /// </summary>
    const float Climbed = 0.36f;

    /// <summary>The greatest scale of the colliders' height.</summary>
    float tallest = float.PositiveInfinity;

    /// <summary>
    /// Number of spare sets of colliders for standing trees or stones. <see cref="ReadyToFall"/> is the number of spare
    /// models that can fall. They are made in advance, because making one is slow.
    /// </summary>
    const int Ready = 4;
    const int ReadyToFall = 2;

    static readonly List<Vector3> awake = [];
    static readonly List<Vector3> movable = [];
    static long lookedAt = -1;
    static long countedAt = -Interval;

    readonly List<(int Piece, GameObject Made, PhysicalTree? Tree, IScattered? Other)> solid = [];
    readonly Stack<GameObject> spare = new();

    /// <summary>Callback that shows or hides a standing tree, created once and shared by all trees of this kind.</summary>
    Action<int, bool>? show;
    List<Scatter> drawn = [];
    GameObject template = null!;
    FallingModels? falling;
    ScatterPiece[] pieces = [];
    bool[] isSolid = [];
    PieceGrid grid = new([]);

    /// <summary>Half the width in metres of this kind of tree or stone at scale 1. <c>height</c> is its height.</summary>
    float reach;
    float height;

    /// <summary>
    /// Whether a tree or stone blocks the view from <c>eye</c> to <c>seen</c>, or the eye is inside one. Those without
    /// colliders at the moment count too.
    /// </summary>
    public bool StandBetween(Vector3 eye, Vector3 seen)
    {
        (int fromX, int fromZ) = PieceGrid.CellOf(Vector3.Min(eye, seen) - new Vector3(reach));
        (int toX, int toZ) = PieceGrid.CellOf(Vector3.Max(eye, seen) + new Vector3(reach));
        Vector3 way = seen - eye;
        float length = MathF.Max(way.X * way.X + way.Z * way.Z, 1e-4f);
        for (int x = fromX; x <= toX; x++)
            foreach (int piece in grid.In(x, fromZ, toZ))
            {
                ScatterPiece p = pieces[piece];
                Vector3 to = p.Position - eye;
                float part = Maths.Clamp01((to.X * way.X + to.Z * way.Z) / length);
                Vector3 off = to - part * way;
                // If the viewer is among a tree's branches, they block the view over their full width.
                bool isInside = to.X * to.X + to.Z * to.Z < reach * reach * p.Scale * p.Scale;
                float dense = (isInside ? 1 : Dense) * reach * p.Scale;
                if (
                    off.X * off.X + off.Z * off.Z < dense * dense
                    && -off.Y < height * p.Scale
                    && part < 0.95f
                )
                    return true;
            }
        return false;
    }

    /// <summary>
    /// Sets the trees or stones of one kind that this component makes solid. Only the model's colliders are used; its meshes
    /// are drawn elsewhere.
    /// </summary>
    public void Take(GameObject model, ScatterPiece[] standing)
    {
        (pieces, isSolid, grid) = (standing, new bool[standing.Length], new PieceGrid(standing));
        (lookedAt, countedAt) = (-1, -Interval);
        template = model.Copy();
        template.Name = model.Name;
        Bounds size = Bounds.Empty;
        foreach (MeshRenderer part in model.GetAllInChildren<MeshRenderer>(true))
            size.Include(part.LocalBounds);
        (reach, height) = (MathF.Min(size.Size.X, size.Size.Z) / 2, size.Size.Y);
        foreach (MeshRenderer renderer in template.GetAllInChildren<MeshRenderer>(true))
            GameObject.Destroy(renderer);
        template.Active = false;
        if (
            size.Max.Y <= Low
            && template.Get<PhysicalTree>() is null
            && template.Get<IScattered>() is null
        )
        {
            tallest = Climbed / size.Max.Y;
            foreach (GameObject part in template.Tree())
                part.Layer = Layers.Low;
        }
        template.MakeTemplate();
        if (
            template.Get<PhysicalTree>() is { } tree
            && model.GetInChildren<DestructibleTree>(true) is { } upright
        )
            falling = new FallingModels(upright, tree.isRock);
        for (int i = 0; i <= Ready; i++)
            MakeReady();
        drawn = Object.GetAllInChildren<Scatter>();
        foreach (Scatter scatter in drawn)
            scatter.Arrange();
    }

    protected override void OnFrame() => MakeReady();

    /// <summary>
    /// Makes spare colliders for standing trees or stones, one set per call, so that no frame takes long. Once there are
    /// enough, it makes the spare models that can fall.
    /// </summary>
    void MakeReady()
    {
        if (spare.Count >= Ready)
        {
            falling?.MakeReady(ReadyToFall, Object);
            return;
        }
        GameObject made = template.Copy(Object);
        foreach (Collider collider in made.GetAllInChildren<Collider>(true))
            collider.MakeReady();
        spare.Push(made);
    }

    protected override void OnPhysicsStep()
    {
        if ((Clock.Step + pieces.Length) % Interval != 0)
            return;
        if (lookedAt != Clock.Step)
            Look();
        foreach (Vector3 body in awake)
            Solidify(body);
        for (int i = solid.Count - 1; i >= 0; i--)
        {
            (int piece, GameObject made, PhysicalTree? tree, IScattered? other) = solid[i];
            if (
                IsNeeded(pieces[piece].Position)
                || tree is { hasClone: true }
                || other is { IsBroken: true }
            )
                continue;
            made.Active = false;
            spare.Push(made);
            isSolid[piece] = false;
            solid[i] = solid[^1];
            solid.RemoveAt(solid.Count - 1);
        }
    }

    void Solidify(Vector3 around)
    {
        (int x, int z) = PieceGrid.CellOf(around);
        for (int dx = -1; dx <= 1; dx++)
            foreach (int piece in grid.In(x + dx, z - 1, z + 1))
                if (
                    !isSolid[piece]
                    && Vector3.DistanceSquared(pieces[piece].Position, around) <= Near * Near
                )
                    Stand(piece);
    }

    /// <summary>Gives colliders to the trees and stones that a ray may hit, even if no body is near them.</summary>
    public void Solidify(Vector3 from, Vector3 way, float length)
    {
        Vector3 end = from + way * length;
        (int fromX, int fromZ) = PieceGrid.CellOf(Vector3.Min(from, end) - new Vector3(reach));
        (int toX, int toZ) = PieceGrid.CellOf(Vector3.Max(from, end) + new Vector3(reach));
        float level = MathF.Max(way.X * way.X + way.Z * way.Z, 1e-4f);
        for (int x = fromX; x <= toX; x++)
            foreach (int piece in grid.In(x, fromZ, toZ))
            {
                Vector3 to = pieces[piece].Position - from;
                float along = Math.Clamp((to.X * way.X + to.Z * way.Z) / level, 0, length);
                Vector3 off = to - along * way;
                float near = reach * pieces[piece].Scale;
                if (off.X * off.X + off.Z * off.Z < near * near && !isSolid[piece])
                    Stand(piece);
            }
    }

    /// <summary>
    /// Whether a tree or stone stands within this distance in metres of a position. Stones count with their width, trees only
    /// with their trunk.
    /// </summary>
    public bool StandNear(Vector3 place, float distance)
    {
        bool isTree = template.Get<PhysicalTree>() is { isRock: false };
        float widest = distance + (isTree ? 0 : 3 * reach);
        (int fromX, int fromZ) = PieceGrid.CellOf(place - new Vector3(widest));
        (int toX, int toZ) = PieceGrid.CellOf(place + new Vector3(widest));
        for (int x = fromX; x <= toX; x++)
            foreach (int piece in grid.In(x, fromZ, toZ))
            {
                ScatterPiece p = pieces[piece];
                Vector3 off = p.Position - place;
                float near = distance + (isTree ? 0 : reach * p.Scale);
                if (
                    off.X * off.X + off.Z * off.Z < near * near
                    && MathF.Abs(off.Y) < height * p.Scale
                )
                    return true;
            }
        return false;
    }

    /// <summary>
    /// Adds the points where a winch rope could be tied at this height. Trees and stones lower than that are left out.
    /// </summary>
    public void CollectAnchors(Vector3 around, float distance, float at, List<RopeHold> places)
    {
        PhysicalTree? falls = template.Get<PhysicalTree>();
        foreach (ScatterPiece piece in pieces)
            if (
                height * piece.Scale > at
                && Vector3.DistanceSquared(piece.Position, around) < distance * distance
            )
                places.Add(
                    new(
                        piece.Position + new Vector3(0, at, 0),
                        falls == null ? float.PositiveInfinity : falls!.BearsAt(piece.Scale)
                    )
                );
    }

    /// <summary>The tree that stands at a position, made solid if it wasn't yet.</summary>
    internal PhysicalTree? TreeAt(Vector3 foot)
    {
        (int x, int z) = PieceGrid.CellOf(foot);
        foreach (int piece in grid.In(x, z, z))
        {
            if (Vector3.DistanceSquared(pieces[piece].Position, foot) > 0.01f)
                continue;
            if (!isSolid[piece])
                Stand(piece);
            return solid.Find(one => one.Piece == piece).Tree;
        }
        return null;
    }

    void Stand(int piece)
    {
        ScatterPiece p = pieces[piece];
        GameObject made = spare.Count > 0 ? spare.Pop() : template.Copy(Object);
        made.LocalScale = new Vector3(p.Scale, MathF.Min(p.Scale, tallest), p.Scale);
        made.SetPose(p.Position, Angles.ToRotation(0, p.Heading, 0));
        PhysicalTree? tree = made.Get<PhysicalTree>();
        if (tree != null)
            (tree!.Piece, tree.ShowStanding, tree.Falling) = (piece, show ??= Show, falling);
        IScattered? other = made.Get<IScattered>();
        other?.Join(piece, show ??= Show);
        made.Active = true;
        isSolid[piece] = true;
        solid.Add((piece, made, tree, other));
    }

    void Show(int piece, bool shown)
    {
        foreach (Scatter scatter in drawn)
            scatter.SetShown(piece, shown);
    }

    /// <summary>Collects the positions of moving bodies, once for all kinds of trees and stones.</summary>
    static void Look()
    {
        lookedAt = Clock.Step;
        awake.Clear();
        foreach (RigidBody body in RigidBody.Stirring)
            if (!body.Kinematic && !body.IsAsleep)
                awake.Add(body.Position);
        // The list of all movable bodies, which includes those at rest, is renewed only every few steps: it is needed just to
        // keep the colliders around resting bodies.
        if (Clock.Step < countedAt + Interval)
            return;
        countedAt = Clock.Step;
        movable.Clear();
        foreach (RigidBody body in RigidBody.All)
            if (!body.Kinematic)
                movable.Add(body.Position);
    }

    static bool IsNeeded(Vector3 position) => IsNear(movable, position) || IsNear(awake, position);

    static bool IsNear(List<Vector3> some, Vector3 position)
    {
        Span<Vector3> bodies = CollectionsMarshal.AsSpan(some);
        for (int i = 0; i < bodies.Length; i++)
            if (Vector3.DistanceSquared(bodies[i], position) < Far * Far)
            {
                // Moves this body to the front of the list, where the next search finds it sooner: it is probably near the
                // next tree or stone too.
                (bodies[0], bodies[i]) = (bodies[i], bodies[0]);
                return true;
            }
        return false;
    }
}
