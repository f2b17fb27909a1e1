namespace Vostrane.Game;

public sealed partial class Winch
{
    const int RopePoints = 16;

    /// <summary>Speed in metres a second at which the hook moves out to its target.</summary>
    const float RunOutSpeed = 45;

    /// <summary>Length of the hook in metres, from its bend to the eye where the rope is tied.</summary>
    const float HookLength = 0.28f;

    const int StrapPoints = 14;

    static readonly Color strapColour = new(0.85f, 0.42f, 0.08f);
    static readonly Color ropeColour = new(0.25f, 0.25f, 0.25f);

    public GameObject? Rope;
    LineRenderer? RopeRenderer;

    /// <summary>Shape of the hanging rope between the hook (0) and the winch (1).</summary>
    public Curve? SlackCurve;

    /// <summary>Metres of rope already out while the hook moves to its target.</summary>
    float runOut;
    LevelInfo? ground;
    GameObject? strap;

    void MakeRope()
    {
        runOut = 0;
        ground = LevelInfo.Current;
        Rope = new GameObject("rope");
        RopeRenderer = Rope.Add<LineRenderer>();
        RopeRenderer.Points = new Vector3[RopePoints];
        (RopeRenderer.Width, RopeRenderer.Colour, RopeRenderer.Round) = (0.05f, ropeColour, true);
        hookModel!.Active = true;
        DrawRope();
        TieStrap();
    }

    /// <summary>Draws the rope each frame, so that it begins where the vehicle is drawn.</summary>
    protected override void OnAfterFrame()
    {
        if (RopeRenderer == null || WinchJoint == null)
            return;
        bool arrives = runOut < actualWinchDistance;
        runOut += RunOutSpeed * Clock.Delta;
        if (arrives && runOut >= actualWinchDistance)
            Sound(AudioOneShotManager.Instance.Living()?.winchHook, WinchPosOnTarget);
        if (WinchJoint!.ConnectedBody.Living() is { } load)
            WinchPosOnTarget = load.Object.TransformPoint(WinchJoint.AnchorB!.Value);
        DrawRope();
    }

    static void Sound(AudioClip? clip, Vector3 at) =>
        AudioOneShotManager.PlayOneShot(clip, at, 1, 1);

    /// <summary>
    /// Draws the rope: straight while it is tight; a slack rope hangs down, and lies on the ground where it reaches it.
    /// </summary>
    void DrawRope()
    {
        Vector3 from = WinchPos!.Position;
        Vector3 way = WinchPosOnTarget - from;
        float length = way.Length();
        Vector3 hook = runOut < length ? from + way * (runOut / length) : WinchPosOnTarget;
        float slack = 2 * Maths.Clamp01(1 - ropeTightness);
        Bend(from, hook);
        Vector3[] points = RopeRenderer!.Points;
        if (points.Length != RopePoints + bends.Count)
            RopeRenderer.Points = points = new Vector3[RopePoints + bends.Count];
        // Only the free end of the rope sags: from the hook to the last bend round the vehicle's body, or to the winch if
        // there is none.
        Vector3 edge = bends.Count > 0 ? bends[^1] : from;
        for (int i = 0; i < RopePoints; i++)
        {
            float u = i / (RopePoints - 1f);
            Vector3 point = Vector3.Lerp(hook, edge, u);
            if (slack > 0)
                Sag(ref point.Y, slack * (SlackCurve?.Evaluate(u) ?? 0), point);
            points[i] = point;
        }
        for (int i = 0; i < bends.Count; i++)
            points[^(i + 1)] = i == 0 ? from : bends[i - 1];
        hookModel!.SetPose(
            hook,
            Angles.LookRotation(Maths.Normal(points[0] - points[1]), Vector3.UnitY)
        );
        points[0] = hook - hookModel.Forward * HookLength;
    }

    /// <summary>Corners of the vehicle round which the rope bends on its way to the hook, the nearest to the winch first.</summary>
    readonly List<Vector3> bends = [];

    /// <summary>Finds where the rope bends round the vehicle, if the hook is on its other side or beside it.</summary>
    void Bend(Vector3 from, Vector3 hook)
    {
        // Clear is the distance in metres between the rope and the body. Rounded is how far the rope may cut across a rounded
        // corner.
        const float Clear = 0.04f;
        const float Rounded = 0.15f;
        bends.Clear();
        if (vehicle.Living() is not { Size.FrontCameraBound: not null } body)
            return;
        Vector3 start = body.Object.InverseTransformPoint(from);
        Vector3 end = body.Object.InverseTransformPoint(hook);
        Bounds box = body.Size.BodyBounds;
        float half = body.Size.Dimensions.X / 2 + Clear;
        int way = isRear ? -1 : 1;
        float near = isRear ? box.Min.Z : box.Max.Z;
        float far = isRear ? box.Max.Z : box.Min.Z;
        // The rope of a winch on the load bed runs over the edge of the bed, so it isn't bent round the vehicle's body.
        if ((start.Z - near) * way < -2 * Rounded || MathF.Abs(start.X) > half)
            return;
        float side = end.X < 0 ? -half : half;
        float part = MathF.Abs(end.X) > half ? (side - start.X) / (end.X - start.X) : 1;
        float crossing = start.Z + part * (end.Z - start.Z);
        if ((near - crossing) * way < Rounded)
            return;
        List<Vector2> corners = [new(side, MathF.Max(near * way, start.Z * way) * way)];
        if (MathF.Abs(end.X) < half && (far - end.Z) * way > 0)
            corners.Add(new(side, far - way * Clear));
        // So far, only the bends' positions as seen from above are known. Their heights follow from the rope's length up to
        // each bend, because the rope rises or falls evenly from the winch to the hook.
        Vector2 last = new(start.X, start.Z);
        float length = 0;
        List<float> lengths = [];
        foreach (Vector2 corner in (Vector2[])[.. corners, new(end.X, end.Z)])
        {
            length += Vector2.Distance(last, corner);
            lengths.Add(length);
            last = corner;
        }
        for (int i = 0; i < corners.Count; i++)
            bends.Add(
                body.Object.TransformPoint(
                    new Vector3(
                        corners[i].X,
                        Maths.Lerp(start.Y, end.Y, lengths[i] / length),
                        corners[i].Y
                    )
                )
            );
    }

    /// <summary>Ties a strap round the tree's trunk. The hook hangs in it.</summary>
    void TieStrap()
    {
        if (tree is not { Stands: true })
            return;
        strap = new GameObject("strap", WinchTarget);
        LineRenderer band = strap.Add<LineRenderer>();
        (band.World, band.Width, band.Colour, band.Round) = (false, 0.08f, strapColour, true);
        Vector3 hook = strap.InverseTransformPoint(WinchPosOnTarget);
        Vector2 radius = new(hook.X, hook.Z);
        // The strap lies outside the bark, not in it.
        radius *= 1 + 0.06f / MathF.Max(radius.Length() * strap.WorldScale.X, 0.1f);
        band.Points =
        [
            .. Enumerable
                .Range(0, StrapPoints + 1)
                .Select(i =>
                {
                    Vector2 at = Vector2.Transform(
                        radius,
                        Matrix3x2.CreateRotation(i * MathF.Tau / StrapPoints)
                    );
                    return new Vector3(at.X, hook.Y, at.Y);
                }),
        ];
    }

    void Sag(ref float height, float by, Vector3 point)
    {
        if (ground == null)
            height -= by;
        else
        {
            float lowest = ground!.File.HeightAt(point.X, point.Z) + RopeRenderer!.Width / 2;
            height = MathF.Min(height, MathF.Max(height - by, lowest));
        }
    }
}
