namespace Vostrane.Game;

/// <summary>
/// Marks up to seven things that an aimed winch can hook on to, shows how much weight the chosen one holds, and lets the
/// player choose by keys or gamepad.
/// </summary>
sealed class WinchAim : Component
{
    /// <summary>
    /// Seconds between two searches for things that the winch can hook on to. At most <see cref="Most"/> of them are marked
    /// at once.
    /// </summary>
    const float Pause = 0.25f;
    public const int Most = 7;

    /// <summary>Height in metres above the ground at which the rope is tied to a trunk.</summary>
    const float HandHeight = 0.9f;

    /// <summary>The pull needed to get a vehicle out of mud, as a multiple of its own weight.</summary>
    const float PullOut = 1.5f;

    /// <summary>
    /// Distance in metres in front of the vehicle at which a ground anchor can be set. <see cref="anchorSides"/> has the
    /// directions that are tried for it, in degrees from straight ahead.
    /// </summary>
    const float AnchorDistance = 15;
    static readonly float[] anchorSides = [0, 9, -9, 18, -18, 27, -27];

    /// <summary>Height in metres above the vehicle from which its winches are aimed, about that of their cameras.</summary>
    const float EyeHeight = 1.5f;

    /// <summary>Cosine of the angle from a winch's direction up to which its camera shows things.</summary>
    const float InView = 0.85f;

    enum Kind
    {
        Vehicle,
        Holds,
        Weak,
        Ground,
    }

    readonly record struct Mark(Vector3 Place, Kind Kind, float Bears = 0, RigidBody? Body = null);

    public Picture[] marks = [];

    /// <summary>The text beside the chosen mark: how many tonnes it can hold, or how many anchors the player has.</summary>
    public Text label = null!;
    public WinchTaps taps = null!;

    readonly List<RopeHold> near = [];
    readonly List<Mark> found = [];
    Vector3? chosen;
    double nextLook;

    /// <summary>The pull in newtons that freeing the vehicle may take.</summary>
    float need;

    /// <summary>Length of the winch's rope in metres.</summary>
    float reach;

    protected override void OnEnabled() => (chosen, nextLook) = (null, 0);

    /// <summary>Goes to the next mark on the right (1) or on the left (-1).</summary>
    public void Step(int way)
    {
        if (chosen is not { } now || Camera.Main is not { } camera)
            return;
        float from = camera.WorldToScreen(now).X;
        float best = float.MaxValue;
        foreach (Mark mark in found)
        {
            float by = way * (camera.WorldToScreen(mark.Place).X - from);
            if (by > 1 && by < best)
                (best, chosen) = (by, mark.Place);
        }
    }

    /// <summary>
    /// Hooks on to the mark under a point of the window, wherever its ring was hit. Beside the marks, hooks on to whatever is
    /// visible at the point.
    /// </summary>
    public void Tap(Vector2 at)
    {
        if (MarkAt(at) is not { } place)
            taps.TapForWinch(at);
        else
        {
            chosen = place;
            Take();
        }
    }

    /// <summary>The place of the mark whose ring lies around a point of the window; null if there is none.</summary>
    Vector3? MarkAt(Vector2 at)
    {
        if (!Object.ActiveInHierarchy || Camera.Main is not { } camera)
            return null;
        Vector3? under = null;
        float nearest = float.MaxValue;
        for (int i = 0; i < found.Count; i++)
        {
            Vector3 middle = camera.WorldToScreen(found[i].Place);
            float away = Vector2.Distance(new Vector2(middle.X, middle.Y), at);
            float radius =
                marks[i].Area.Size.X / 2 * (marks[i].Area.Canvas.Living()?.UnitPixels ?? 1);
            if (away < radius && away < nearest)
                (nearest, under) = (away, found[i].Place);
        }
        return under;
    }

    /// <summary>Hooks on to the chosen mark. False if there is none.</summary>
    public bool Take()
    {
        if (chosen is not { } place || Camera.Main is not { } camera)
            return false;
        Vector3 at = camera.WorldToScreen(place);
        taps.TapForWinch(new Vector2(at.X, at.Y));
        return true;
    }

    protected override void OnFrame()
    {
        if (Camera.Main is not { } camera)
            return;
        if (Clock.RealTime >= nextLook)
        {
            nextLook = Clock.RealTime + Pause;
            Look(camera);
        }
        // The mark under the mouse pointer becomes the chosen one, and tells what it holds.
        if (Input.MouseDelta != Vector2.Zero && MarkAt(Input.MousePosition) is { } pointed)
            chosen = pointed;
        label.Object.Active = false;
        for (int i = 0; i < marks.Length; i++)
        {
            marks[i].Object.Active = i < found.Count;
            if (i < found.Count)
                Place(marks[i], camera.WorldToScreen(found[i].Place), found[i]);
        }
        if (found.Count == 0)
            TellNothing();
    }

    /// <summary>Says in the middle of the view why there are no marks.</summary>
    void TellNothing()
    {
        (label.Content, label.Tone) = (Labels.T("WinchTooFar"), Tone.Normal);
        label.Area.Offset =
            new Vector2(Window.Size.Width, Window.Size.Height)
            / 2
            / (label.Area.Canvas.Living()?.UnitPixels ?? 1);
        label.Object.Active = true;
    }

    void Place(Picture picture, Vector3 at, Mark mark)
    {
        bool isChosen = mark.Place == chosen;
        Vector2 spot = new Vector2(at.X, at.Y) / (picture.Area.Canvas.Living()?.UnitPixels ?? 1);
        picture.Area.Offset = spot;
        picture.Sprite = Sprite.Icon(mark.Kind == Kind.Ground ? "anchor" : "winchMark");
        picture.Tone =
            mark.Kind == Kind.Weak ? Tone.Bad
            : isChosen ? Tone.Accent
            : Tone.Normal;
        picture.Area.Size = new Vector2(isChosen ? 64 : 34);
        if (!isChosen || mark.Kind == Kind.Vehicle)
            return;
        label.Content =
            mark.Kind == Kind.Ground
                ? $"× {AccountShop.GetConsumable(PremiumConsumable.ConsumableType.WinchAnchor)}"
            : float.IsPositiveInfinity(mark.Bears) ? Labels.T("WinchFirm")
            : Labels.T(
                mark.Kind == Kind.Weak ? "WinchWeak" : "WinchHolds",
                Labels.T("Gain3Unit", MathF.Round(mark.Bears / 9810, 1))
            );
        label.Tone = mark.Kind == Kind.Weak ? Tone.Bad : Tone.Normal;
        label.Area.Offset = spot + new Vector2(0, 46);
        label.Object.Active = true;
    }

    /// <summary>
    /// Finds everything in view and within reach that the winch can hook on to, and marks it on the screen. If the thing that
    /// the player has chosen is still among them, it stays chosen.
    /// </summary>
    void Look(Camera camera)
    {
        found.Clear();
        if (PlayerVehicle.Current.Living() is not { myBody: { } body } vehicle)
            return;
        need = PullOut * 9.81f * body.Mass;
        reach = WinchSpec.ReachOf(vehicle.carUpgrader!.winchLevel);
        near.Clear();
        LevelInfo? level = LevelInfo.Current;
        if (level != null)
            level!.CollectAnchors(camera.Position, reach, HandHeight, near);
        foreach (RigidBody other in RigidBody.All)
            if (other != body && IsVehicle(other))
                Add(
                    camera,
                    level,
                    new(other.Position + new Vector3(0, 0.55f, 0), Kind.Vehicle, Body: other)
                );
        if (AccountShop.GetConsumable(PremiumConsumable.ConsumableType.WinchAnchor) > 0)
            MarkGround(camera, level);
        near.RemoveAll(hold => Score(camera, hold.Place) > 1);
        near.Sort((a, b) => Rank(camera, a).CompareTo(Rank(camera, b)));
        foreach (RopeHold hold in near)
            Add(
                camera,
                level,
                new(hold.Place, hold.Bears < need ? Kind.Weak : Kind.Holds, hold.Bears)
            );
        if (chosen is { } before)
            foreach (Mark mark in found)
                if (Vector3.DistanceSquared(mark.Place, before) < 1)
                {
                    chosen = mark.Place;
                    return;
                }
        chosen = null;
        float best = float.MaxValue;
        foreach (Mark mark in found)
            if (Wish(camera, mark) is var wish && wish < best)
                (best, chosen) = (wish, mark.Place);
    }

    /// <summary>
    /// Rates an object that the winch's rope can be tied to; the lowest value is best. Objects that are strong enough to pull
    /// the vehicle free come first, then the weaker ones, the strongest of them first.
    /// </summary>
    float Rank(Camera camera, RopeHold hold) =>
        Score(camera, hold.Place) + (hold.Bears < need ? 2 + need / MathF.Max(hold.Bears, 1) : 0);

    /// <summary>
    /// Rates a mark; the lowest value is best: a vehicle straight ahead, then firm objects, then the ground, which costs an
    /// anchor.
    /// </summary>
    float Wish(Camera camera, Mark mark) =>
        mark.Kind switch
        {
            Kind.Vehicle when Aside(camera.WorldToScreen(mark.Place)) < 0.12f => -1,
            Kind.Vehicle => 1000,
            Kind.Ground => 2,
            _ => Rank(camera, new(mark.Place, mark.Bears)),
        };

    void MarkGround(Camera camera, LevelInfo? level)
    {
        if (level == null)
            return;
        foreach (float side in anchorSides)
        {
            Vector3 way = Vector3.Transform(
                Maths.Normal(camera.Object.Forward with { Y = 0 }),
                Angles.ToRotation(0, side, 0)
            );
            Vector3 place = camera.Position + AnchorDistance * way;
            place.Y = level!.File.HeightAt(place.X, place.Z);
            if (Add(camera, level, new(place, Kind.Ground)))
                return;
        }
    }

    bool Add(Camera camera, LevelInfo? level, Mark mark)
    {
        if (
            found.Count >= Most
            || Score(camera, mark.Place) > 1
            || !IsFree(camera, mark.Place)
            || !IsSeen(camera, mark, level)
        )
            return false;
        found.Add(mark);
        return true;
    }

    /// <summary>
    /// Whether a vehicle has a winch at this end that can pull it free here: there is something strong enough to hook on to, or
    /// dry ground for an anchor.
    /// </summary>
    public static bool CanHook(VehicleInfo vehicle, bool rear)
    {
        if (
            vehicle.Ropes.GetWinch(rear) == null
            || vehicle.myBody is not { } body
            || LevelInfo.Current.Living() is not { } level
        )
            return false;
        Vector3 way = Maths.Normal(vehicle.Object.Forward with { Y = 0 }) * (rear ? -1 : 1);
        Vector3 eye = vehicle.Position + EyeHeight * Vector3.UnitY;
        Vector3 ground = eye + AnchorDistance * way;
        if (
            AccountShop.GetConsumable(PremiumConsumable.ConsumableType.WinchAnchor) > 0
            && level.File.HeightAt(ground.X, ground.Z)
                > (level.File.WaterAt(ground.X, ground.Z) ?? float.MinValue)
        )
            return true;
        float reach = WinchSpec.ReachOf(vehicle.carUpgrader!.winchLevel);
        List<RopeHold> near = [];
        level.CollectAnchors(eye, reach, HandHeight, near);
        return near.Exists(hold =>
            hold.Bears >= PullOut * 9.81f * body.Mass
            && Vector3.Dot(Maths.Normal(hold.Place - eye), way) > InView
            && IsHit(eye, new Mark(hold.Place, Kind.Holds), level, reach, body)
        );
    }

    static bool IsVehicle(RigidBody body) =>
        body.Get<VehicleInfo>() != null || body.Get<VehicleOptimization>() != null;

    static float Aside(Vector3 at) => MathF.Abs(at.X / Window.Size.Width - 0.5f);

    /// <summary>
    /// Rates a position by how near it is to the middle of the screen and to the camera. Low is good; above 1, it is out of
    /// view.
    /// </summary>
    static float Score(Camera camera, Vector3 place)
    {
        Vector3 at = camera.WorldToScreen(place);
        int height = Window.Size.Height;
        float aside = Aside(at);
        if (at.Z < 2 || aside > 0.45f || at.Y < 0.12f * height || at.Y > 0.9f * height)
            return 2;
        return aside + MathF.Min(at.Z, 60) / 120;
    }

    /// <summary>Whether there is room for a mark at a position: marks that cover each other can't be told apart.</summary>
    bool IsFree(Camera camera, Vector3 place)
    {
        Vector3 at = camera.WorldToScreen(place);
        foreach (Mark other in found)
            if (MathF.Abs(camera.WorldToScreen(other.Place).X - at.X) < 0.03f * Window.Size.Width)
                return false;
        return true;
    }

    /// <summary>Whether a mark's thing is visible, and near enough for the rope.</summary>
    bool IsSeen(Camera camera, Mark mark, LevelInfo? level) =>
        IsHit(camera.Position, mark, level, reach, null);

    static bool IsHit(Vector3 from, Mark mark, LevelInfo? level, float reach, RigidBody? own)
    {
        Vector3 way = mark.Place - from;
        float length = way.Length();
        level.Living()?.Solidify(from, way / length, length);
        return Physics.SphereCast(
                from,
                0.03f,
                way / length,
                MathF.Min(length + 3, reach),
                ~(1u << Layers.IgnoreRays),
                out Hit hit,
                own
            )
            && (
                mark.Kind == Kind.Vehicle
                    // A ray from the camera towards the mark has hit something. A vehicle counts as visible whichever part of
                    // it was hit, because its ends may be far from the mark at its middle. Other things count only if the hit
                    // is close to the mark.
                    ? hit.Collider.Body == mark.Body
                    : hit.Collider is TerrainCollider == (mark.Kind == Kind.Ground)
                        && Vector3.Distance(hit.Point, mark.Place) < 3
            );
    }
}
