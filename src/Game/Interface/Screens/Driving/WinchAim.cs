namespace Vostrane.Game;

/// <summary>Marks what an aimed winch can hold on to, and lets keys and gamepad choose among it.</summary>
public sealed class WinchAim : Component
{
    /// <summary>Seconds between two looks, and marks at most.</summary>
    const float Pause = 0.25f;
    public const int Most = 7;

    /// <summary>Metres above the ground at which a trunk is taken.</summary>
    const float HandHeight = 0.9f;

    public Picture[] marks = [];
    public UIManager ui = null!;

    readonly List<Vector3> near = [];
    readonly List<Vector3> found = [];
    Vector3? chosen;
    double nextLook;

    protected override void OnEnabled() => (chosen, nextLook) = (null, 0);

    /// <summary>Goes to the next mark on the right (1) or on the left (-1).</summary>
    public void Step(int way)
    {
        if (chosen is not { } now || Camera.Main is not { } camera)
            return;
        float from = camera.WorldToScreen(now).X;
        float best = float.MaxValue;
        foreach (Vector3 place in found)
        {
            float by = way * (camera.WorldToScreen(place).X - from);
            if (by > 1 && by < best)
                (best, chosen) = (by, place);
        }
    }

    /// <summary>Hooks on to the chosen mark. False if there is none.</summary>
    public bool Take()
    {
        if (chosen is not { } place || Camera.Main is not { } camera)
            return false;
        Vector3 at = camera.WorldToScreen(place);
        ui.WinchTaps.TapForWinch(new Vector2(at.X, at.Y));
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
        for (int i = 0; i < marks.Length; i++)
        {
            marks[i].Object.Active = i < found.Count;
            if (i < found.Count)
                Place(marks[i], camera.WorldToScreen(found[i]), found[i] == chosen);
        }
    }

    static void Place(Picture mark, Vector3 at, bool isChosen)
    {
        mark.Area.Offset = new Vector2(at.X, at.Y) / (mark.Area.Canvas.Living()?.UnitPixels ?? 1);
        mark.Tone = isChosen ? Tone.Accent : Tone.Normal;
        mark.Area.Size = new Vector2(isChosen ? 64 : 34);
    }

    /// <summary>Finds what stands in view and in reach; the chosen one stays chosen.</summary>
    void Look(Camera camera)
    {
        found.Clear();
        if (PlayerVehicle.Current is not { } vehicle)
            return;
        float reach = WinchTaps.ReachOfWinch(vehicle.carUpgrader!.winchLevel);
        near.Clear();
        LevelInfo? level = LevelInfo.Current;
        if (level != null)
            level!.CollectAnchors(camera.Position, reach, HandHeight, near);
        // A vehicle is marked wherever it stands, but who is stuck wants something that stays where it is.
        foreach (RigidBody body in RigidBody.All)
            if (body != vehicle.myBody && IsVehicle(body))
                Mark(camera, body.Position + new Vector3(0, 0.55f, 0), level);
        int vehicles = found.Count;
        near.RemoveAll(place => Score(camera, place) > 1);
        near.Sort((a, b) => Score(camera, a).CompareTo(Score(camera, b)));
        foreach (Vector3 place in near)
            Mark(camera, place, level);
        if (chosen is { } before)
            foreach (Vector3 place in found)
                if (Vector3.DistanceSquared(place, before) < 1)
                {
                    chosen = place;
                    return;
                }
        chosen = found.Count == 0 ? null : found[vehicles < found.Count ? vehicles : 0];
    }

    void Mark(Camera camera, Vector3 place, LevelInfo? level)
    {
        if (
            found.Count < Most
            && Score(camera, place) <= 1
            && IsFree(camera, place)
            && IsSeen(camera, place, level)
        )
            found.Add(place);
    }

    static bool IsVehicle(RigidBody body) =>
        body.Get<VehicleInfo>() != null || body.Get<VehicleOptimization>() != null;

    /// <summary>Best before the middle of the picture and near; above 1 it is out of view.</summary>
    static float Score(Camera camera, Vector3 place)
    {
        Vector3 at = camera.WorldToScreen(place);
        (int width, int height) = Window.Size;
        float aside = MathF.Abs(at.X / width - 0.5f);
        if (at.Z < 2 || aside > 0.45f || at.Y < 0.12f * height || at.Y > 0.9f * height)
            return 2;
        return aside + MathF.Min(at.Z, 60) / 120;
    }

    /// <summary>Marks that cover each other can't be told apart.</summary>
    bool IsFree(Camera camera, Vector3 place)
    {
        Vector3 at = camera.WorldToScreen(place);
        foreach (Vector3 other in found)
            if (MathF.Abs(camera.WorldToScreen(other).X - at.X) < 0.03f * Window.Size.Width)
                return false;
        return true;
    }

    static bool IsSeen(Camera camera, Vector3 place, LevelInfo? level)
    {
        Vector3 way = place - camera.Position;
        float length = way.Length();
        level.Living()?.Solidify(camera.Position, way / length, length);
        return Physics.SphereCast(
                camera.Position,
                0.03f,
                way / length,
                length + 3,
                ~(1u << Layers.IgnoreRays),
                out Hit hit
            )
            && hit.Collider is not TerrainCollider
            && Vector3.Distance(hit.Point, place) < 3;
    }
}
