using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Merges all meshes below its object, for objects with many parts such as vehicles. They need one draw call for each
/// material, and a single one from far away. Only the nearest vehicles show every detail.
/// </summary>
public sealed class DrawingGroup : Component
{
    /// <summary>Cosine of the largest angle at which the camera counts as being directly behind a vehicle.</summary>
    const float StraightBehind = 0.93f;

    /// <summary>
    /// The camera counts as very close to a vehicle if one metre at the vehicle's distance covers more than this fraction of
    /// half the image's height.
    /// </summary>
    const float MetreRightBefore = 0.32f;

    static readonly List<DrawingGroup> all = [];

    [NotCopied]
    readonly MergedMesh[] merged = [new(0, true), new(1), new(2)];

    /// <summary>The detailed mesh for a camera very close to the vehicle, unless it follows from behind.</summary>
    [NotCopied]
    MergedMesh? close;

    [NotCopied]
    bool isClose;

    /// <summary>
    /// The merged mesh that is shown while the camera follows the vehicle from behind. Small parts, and those at the front,
    /// have fewer triangles in it, because they are almost hidden then.
    /// </summary>
    [NotCopied]
    MergedMesh? followed;

    [NotCopied]
    bool isFollowed;

    [NotCopied]
    int specialUpdated = -1;

    [NotCopied]
    readonly List<MeshRenderer> members = [];

    [NotCopied]
    int detail;

    [NotCopied]
    float distance;

    [NotCopied]
    Bounds box;

    [NotCopied]
    readonly int[] updated = [-1, -1, -1];

    /// <summary>
    /// Bounding box of all parts in the object's own space. It is updated now and then, because parts are added or removed
    /// and wheels move outwards.
    /// </summary>
    [NotCopied]
    Bounds ownBox;

    [NotCopied]
    readonly Footing footing = new();

    [NotCopied]
    int boxedAt = -1000;

    [NotCopied]
    int boxedMembers;

    /// <summary>
    /// The number of draw calls for this object in the last frame. Those for its shadows are counted by <see
    /// cref="ShadowDraws"/>.
    /// </summary>
    public int Draws { get; private set; }
    public int ShadowDraws { get; private set; }

    internal static int Pictures { get; private set; }

    /// <summary>
    /// Whether the object may appear late: its meshes are then built one in a frame, as a whole field of vehicles at
    /// once would cause a stutter.
    /// </summary>
    public bool CanWait { get; set; }

    /// <summary>
    /// Whether the object isn't drawn while it blocks the player's sight. This is meant for things that other players can put
    /// before his camera.
    /// </summary>
    public bool LeavesSightFree { get; set; }

    /// <summary>
    /// Whether this is the vehicle that the player drives. It is in the middle of his picture all the time, so it keeps its
    /// details at every quality, however many others are near, and when the camera falls behind at speed.
    /// </summary>
    public bool IsDriven { get; set; }

    [NotCopied]
    bool blocksSight;

    /// <summary>
    /// Number of frames in a row in which the object's number of parts must stay the same, before its merged meshes are
    /// built.
    /// </summary>
    const int Settled = 4;

    [NotCopied]
    int settled;

    [NotCopied]
    int knownMembers;

    /// <summary>Whether the merged meshes are built.</summary>
    [NotCopied]
    bool isBuilt;

    /// <summary>
    /// Whether the last frame showed all opaque parts of the object. A part is left out while its shader isn't compiled yet.
    /// </summary>
    [NotCopied]
    bool isWhole;

    /// <summary>
    /// Seconds after which a new object is shown even if some shaders have to be compiled at once for that: others may bump
    /// into it.
    /// </summary>
    const float LongestUnseen = 1;

    /// <summary>Real time at which a new object was first drawn, still invisibly; null before that.</summary>
    [NotCopied]
    double? drawnSince;

    /// <summary>
    /// Whether the object has been shown. A new one stays invisible until the shaders of all its opaque parts are compiled.
    /// Without that, a vehicle's wheels would hang in the air before its body appears.
    /// </summary>
    [NotCopied]
    bool hasAppeared;

    bool IsStillMissing => Waits && !isBuilt;

    bool Waits => CanWait && Renderer.NewThingsCanWait;

    void BuildNext()
    {
        settled = knownMembers == members.Count ? settled + 1 : 0;
        knownMembers = members.Count;
        if (settled < Settled || !Renderer.MayMake())
            return;
        int next = Array.FindIndex(merged, static form => !form.IsBuilt);
        isBuilt = next < 0;
        if (!isBuilt)
            Current(next);
    }

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);

    /// <summary>
    /// Assigns each visible mesh renderer to the group of its vehicle or other large object. Renderers without a group are
    /// put into the list. Called at the start of each image.
    /// </summary>
    internal static void Gather(View view, List<MeshRenderer> single)
    {
        Pictures++;
        single.Clear();
        foreach (DrawingGroup group in all)
        {
            group.members.Clear();
            group.box = Bounds.Empty;
        }
        IReadOnlyList<MeshRenderer> renderers = MeshRenderer.All;
        for (int i = 0; i < renderers.Count; i++)
        {
            MeshRenderer renderer = renderers[i];
            if (renderer.Mesh is null || !renderer.Visible)
                continue;
            if (renderer.Group is { } group)
            {
                group.members.Add(renderer);
                group.box.Include(renderer.Bounds);
            }
            else if (!renderer.BlocksSight(view))
                single.Add(renderer);
        }
        foreach (DrawingGroup group in all)
            group.distance = group.box.IsEmpty
                ? float.MaxValue
                : Vector3.Distance(group.box.Centre, view.Eye);
        all.Sort(static (a, b) => a.distance.CompareTo(b.distance));
        // Vehicles behind the camera don't count, however near: at a race's start the player's own one would lose its details to them.
        int nearer = 0;
        foreach (DrawingGroup group in all)
        {
            int rank = nearer;
            if (view.Sees(group.box))
                nearer++;
            float size = view.SizeOf(group.box.Centre, group.box.Size.Length() / 2);
            // The camera follows a vehicle from behind if it looks in the vehicle's direction from outside. If the vehicle is
            // larger than the image, the camera is inside it.
            Vector3 way = Maths.Normal((group.box.Centre - view.Eye) with { Y = 0 });
            bool isBefore = size < 1 && Vector3.Dot(way, group.Object.Forward) > StraightBehind;
            bool isDriven = group.IsDriven && size > 0.12f * view.Coarseness;
            size *= Renderer.GroupDetailBias;
            // Four vehicles in full detail, as at a race's start, would have more triangles than all the land around them.
            float near = Gpu.IsSoftware || rank > 1 ? 0.4f : 0.2f;
            group.detail =
                Renderer.IsStill || isDriven ? 0
                : rank < (Gpu.IsSoftware ? 2 : 4) && size > near * view.Coarseness ? 0
                : size > 0.12f * view.Coarseness ? 1
                : 2;
            group.isFollowed = group.detail == 0 && !Renderer.IsStill && isBefore;
            group.isClose =
                Gpu.IsSoftware
                && group.detail == 0
                && !group.isFollowed
                && view.SizeOf(group.box.Centre, 1) > MetreRightBefore;
            if (group.IsStillMissing)
                group.BuildNext();
            if (group.LeavesSightFree && view.IsMain)
                group.blocksSight =
                    !group.box.IsEmpty
                    && BlockedSight.By(view, group.Object, group.OwnBox(), group.blocksSight);
        }
    }

    static bool Shows(DrawingGroup group, View view) =>
        !group.box.IsEmpty
        && !group.IsStillMissing
        && !(group.blocksSight && view.IsMain)
        && (view.LayerMask >> group.Object.Layer & 1) != 0
        && group.distance < view.Distances[group.Object.Layer]
        && view.Sees(group.box)
        && !view.IsHidden(group.box);

    MergedMesh Current(int wanted)
    {
        if (updated[wanted] != Pictures)
            merged[wanted].Update(members);
        updated[wanted] = Pictures;
        return merged[wanted];
    }

    /// <summary>
    /// Chooses the merged mesh that suits the player's view of the object (from behind, very close or from afar), and updates
    /// it.
    /// </summary>
    MergedMesh Shown()
    {
        if (!isFollowed && !isClose)
            return Current(detail);
        MergedMesh shown = isFollowed
            ? followed ??= new MergedMesh(Object)
            : close ??= new MergedMesh(0);
        if (specialUpdated != Pictures)
            shown.Update(members);
        specialUpdated = Pictures;
        return shown;
    }

    /// <summary>Merged meshes to draw in this frame.</summary>
    static readonly List<MergedMesh> shown = [];

    static readonly WorkRoom<int> faceRoom = new();
    static int pickedFaces;

    /// <summary>
    /// Lists the merged meshes of all vehicles and other groups in sight, after updating them to the present state of their
    /// parts.
    /// </summary>
    internal static void Choose(View view)
    {
        shown.Clear();
        foreach (DrawingGroup group in all)
            if (Shows(group, view))
                shown.Add(group.Shown());
    }

    /// <summary>Finds the visible triangles of each group, for a software renderer. It may run on another thread.</summary>
    internal static void PickFaces(View view)
    {
        int most = 0;
        foreach (MergedMesh form in shown)
            most += form.Corners;
        Span<int> picked = faceRoom.For(most);
        pickedFaces = 0;
        foreach (MergedMesh form in shown)
            pickedFaces = form.PickFaces(view, false, picked, pickedFaces);
    }

    /// <summary>Draws the merged meshes of all groups in sight.</summary>
    /// <param name="seeThrough">Whether to draw the glass parts; otherwise the opaque ones are drawn.</param>
    internal static void DrawAll(View view, bool seeThrough)
    {
        if (!seeThrough && pickedFaces > 0)
            MeshBuffer.Pick(faceRoom.For(pickedFaces));
        // Opaque parts are drawn from near to far, so that near ones hide those behind them; glass is drawn from far to near.
        for (int i = 0; i < all.Count; i++)
        {
            DrawingGroup group = all[seeThrough ? all.Count - 1 - i : i];
            if (!seeThrough)
                group.Draws = 0;
            if (!Shows(group, view))
                continue;
            bool isNew = group.Waits && !group.hasAppeared;
            if (isNew && seeThrough)
            {
                group.hasAppeared =
                    group.isWhole || Clock.RealTime - group.drawnSince > LongestUnseen;
                continue;
            }
            if (isNew)
            {
                group.drawnSince ??= Clock.RealTime;
                Write(false);
            }
            int before = Renderer.Work.Draws;
            bool lit = Renderer.IsLit(group.box.Centre, group.box.Size.Length() / 2);
            if (!seeThrough)
                group.footing.Take(group.Object, group.members, group.OwnBox().Size.Z);
            bool complete = group.Shown().Draw(view, seeThrough, lit, isNew, group.footing);
            if (isNew)
                Write(true);
            if (seeThrough)
                group.CanWait &= !(complete && group.isWhole);
            else
                group.isWhole = complete;
            group.Draws += Renderer.Work.Draws - before;
        }

        static void Write(bool on)
        {
            Gpu.Gl.ColorMask(on, on, on, on);
            Gpu.Gl.DepthMask(on);
        }
    }

    /// <summary>
    /// Returns the nearest vehicle in sight that stands in water or beside it, and the height of the water's surface. Null if
    /// there is none.
    /// </summary>
    internal static (DrawingGroup Group, float Level)? FindMirrored(View view)
    {
        // Metres from the camera beyond which the water shows a vehicle too small to matter.
        const float Near = 45;
        foreach (DrawingGroup group in all)
        {
            if (group.distance > Near)
                break;
            if (
                group.footing.HasTyres
                && Shows(group, view)
                && WaterSurface.LevelBeside(group.box) is { } level
            )
                return (group, level);
        }
        return null;
    }

    /// <summary>
    /// Draws the mirror image of this vehicle in water. The picture of the scene can't give it: it doesn't show the vehicle's
    /// underside, and a mirror image that is put together from its visible side is torn.
    /// </summary>
    internal void DrawMirrored(View view, float level)
    {
        MergedMesh form = Renderer.IsStill ? Shown() : Current(Math.Max(detail, 1));
        bool lit = Renderer.IsLit(box.Centre, box.Size.Length() / 2);
        Renderer.LookFromBelow(view, level);
        form.Draw(view, false, lit, true, footing);
        Gpu.Blend(true);
        Gpu.Gl.DepthMask(false);
        form.Draw(view, true, lit, true, footing);
        Gpu.Gl.DepthMask(true);
        Gpu.Blend(false);
        Renderer.LookFromAbove(view);
    }

    /// <summary>
    /// Maps world positions to the box round the vehicle, which reaches from -1 to 1.
    /// </summary>
    internal Matrix4x4 ToBox()
    {
        Bounds own = OwnBox();
        Matrix4x4.Invert(Object.ToWorld, out Matrix4x4 toOwn);
        Vector3 half = Vector3.Max(own.Size / 2, new Vector3(0.01f));
        return toOwn
            * Matrix4x4.CreateTranslation(-own.Centre)
            * Matrix4x4.CreateScale(Vector3.One / half);
    }

    /// <summary>
    /// Darkens the ground below each vehicle, where the sky's light doesn't reach, and most of all where its tyres touch it.
    /// Without this the vehicles would seem to float.
    /// </summary>
    /// <param name="amidShadows">Whether the vehicles' shadows from the sun are drawn, too.</param>
    internal static void DrawShades(View view, TerrainRenderer? ground, bool amidShadows)
    {
        ShaderProgram program = ShaderProgram.Get("shade", "shade");
        if (all.Count == 0 || !program.Use())
            return;
        // Cards know how much of the light at a place comes from the sky. Elsewhere less is taken, so that sunlit ground beside a
        // vehicle isn't darkened like soot.
        program.Set(
            "uStrength",
            !amidShadows ? 0.72f
                : Gpu.IsSoftware ? 0.5f
                : 0.66f
        );
        program.Set("uSunny", amidShadows ? 1f : 0f);
        program.Set("uFloor", Renderer.Floor);
        // Divide the dark area below a vehicle into squares as large as the cells of the ground. Larger ones would cut
        // through bumps in the ground.
        float cell = ground?.Cell ?? 0.5f;
        program.Set("uCell", cell);
        Gpu.Blend(true);
        Gpu.Gl.DepthMask(false);
        Gpu.Gl.Disable(EnableCap.CullFace);
        Gpu.Gl.Enable(EnableCap.PolygonOffsetFill);
        Gpu.Gl.PolygonOffset(-2, -8);
        foreach (DrawingGroup group in all)
        {
            if (group.distance > 70 || !Shows(group, view))
                continue;
            Bounds box = group.OwnBox();
            GameObject o = group.Object;
            Vector3 middle = o.TransformPoint(box.Centre with { Y = box.Min.Y + 0.25f });
            Vector3 ahead = Maths.Normal(o.Forward with { Y = 0 });
            // Mirrors keep no light from the ground: a vehicle is as wide as its wheels stand.
            float halfWidth = MathF.Min(group.footing.HalfWidth, box.Size.X / 2);
            program.Set("uMiddle", new Vector4(middle, halfWidth));
            program.Set("uAhead", new Vector4(ahead, box.Size.Z / 2));
            Vector3 up = o.Up;
            program.Set("uTilt", new Vector2(-up.X, -up.Z) / MathF.Max(up.Y, 0.5f));
            int side = (int)((new Vector2(box.Size.X, box.Size.Z).Length() + 1) / cell) + 2;
            program.Set("uSide", side);
            group.footing.Apply(program);
            Gpu.Gl.BindVertexArray(Gpu.NoVertices);
            Gpu.Gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)(side * side * 6));
            Renderer.Count(side * side * 2);
        }
        Gpu.Gl.Disable(EnableCap.PolygonOffsetFill);
        Gpu.Gl.Enable(EnableCap.CullFace);
        Gpu.Gl.DepthMask(true);
        Gpu.Blend(false);
    }

    /// <summary>
    /// An object that moved between the last two frames of the player's view. Box is its bounding box in its own space; Now
    /// and Before convert from there to the world, for each of the two frames.
    /// </summary>
    internal readonly record struct Move(Bounds Box, Matrix4x4 Now, Matrix4x4 Before);

    /// <summary>Size below which an object's motion can't be seen, as a fraction of half the image's height.</summary>
    const float TooSmall = 0.03f;

    static int views;

    [NotCopied]
    int viewedIn;

    [NotCopied]
    Matrix4x4 placeBefore;

    /// <summary>
    /// Whether a moving object lies partly outside the nearest shadow map, whose view is given. Part of its shadow then
    /// belongs to the next larger shadow map, which must be drawn again.
    /// </summary>
    internal static bool MovesBeyond(View picture)
    {
        foreach (DrawingGroup group in all)
            if (
                group.viewedIn == views
                && group.Object.ToWorld != group.placeBefore
                && !picture.Holds(group.box)
            )
                return true;
        return false;
    }

    /// <summary>
    /// Finds the objects that have moved since the player's view was last drawn, the nearest first. Objects that look too
    /// small are left out.
    /// </summary>
    internal static void FindMoves(View view, List<Move> moves)
    {
        moves.Clear();
        views++;
        foreach (DrawingGroup group in all)
        {
            if (!Shows(group, view))
                continue;
            Matrix4x4 place = group.Object.ToWorld;
            float size = view.SizeOf(group.box.Centre, group.box.Size.Length() / 2);
            if (group.viewedIn == views - 1 && place != group.placeBefore && size > TooSmall)
            {
                Bounds box = group.OwnBox();
                // Raise the bottom of the vehicle's box a little, so that it contains no ground: the ground doesn't move with
                // the vehicle.
                box.Min = box.Min with
                {
                    Y = box.Min.Y + 0.1f,
                };
                moves.Add(new Move(box, place, group.placeBefore));
            }
            (group.placeBefore, group.viewedIn) = (place, views);
        }
    }

    Bounds OwnBox()
    {
        if (boxedMembers == members.Count && Pictures - boxedAt < 60)
            return ownBox;
        (boxedMembers, boxedAt) = (members.Count, Pictures);
        ownBox = Bounds.Empty;
        Matrix4x4.Invert(Object.ToWorld, out Matrix4x4 toOwn);
        foreach (MeshRenderer member in members)
            ownBox.Include(member.LocalBounds.Transformed(member.Object.ToWorld * toOwn));
        return ownBox;
    }

    internal static void DrawCasters(View sun, int cascade, List<Bounds>? drawn)
    {
        foreach (DrawingGroup group in all)
        {
            if (group.box.IsEmpty || group.IsStillMissing || !sun.Sees(group.box))
                continue;
            drawn?.Add(group.box);
            int before = Renderer.Work.Draws;
            group.Current(cascade == 0 && group.detail < 2 ? 1 : 2).DrawShadow(sun);
            group.ShadowDraws = Renderer.Work.Draws - before;
        }
    }
}
