namespace Vostrane.Game;

/// <summary>Tells from where one sees a driver's head through the panes of his cabin.</summary>
sealed class DriverSight
{
    /// <summary>Middle of the head in the vehicle's space; null without a driver or without panes.</summary>
    readonly Vector3? head;

    /// <summary>Corners of the panes' triangles, in the same space.</summary>
    readonly List<Vector3> panes = [];

    /// <summary>Height of the bonnet, and metres from the vehicle's origin to its front edge.</summary>
    readonly Vector2 bonnet;

    public DriverSight(VehicleInfo vehicle)
    {
        if (
            vehicle.Object.Find("Body/GlassFront")?.Get<MeshRenderer>()
            is not { Mesh: not null } front
        )
            return;
        bonnet = new Vector2(front.LocalBounds.Min.Y, vehicle.Size.BodyBounds.Max.Z - 0.15f);
        foreach (string name in (string[])["GlassFront", "GlassLeft", "GlassRight"])
            if (vehicle.Object.Find("Body/" + name)?.Get<MeshRenderer>()?.Mesh is { } pane)
                foreach (int[] part in pane.Parts)
                foreach (int corner in part)
                    panes.Add(pane.Positions[corner]);
        // The head turns about the neck.
        const float Neck = 0.1f;
        if (vehicle.Object.GetInChildren<DriverFigure>()?.Object.Find("Torso/Head") is { } neck)
            head = vehicle.Object.InverseTransformPoint(neck.Position) + Neck * Vector3.UnitY;
    }

    /// <summary>The part of the driver's head, 0 to 1, that pillars, roof and bonnet hide from a place in the vehicle's space.</summary>
    public float HiddenFrom(Vector3 eye)
    {
        const float HalfWide = 0.08f;
        const float HalfHigh = 0.1f;
        if (head is not { } middle)
            return 0;
        Vector3 right = HalfWide * Maths.Normal(Vector3.Cross(Vector3.UnitY, eye - middle));
        Vector3 up = HalfHigh * Vector3.UnitY;
        ReadOnlySpan<Vector3> points =
        [
            middle,
            middle + right,
            middle - right,
            middle + up,
            middle - up,
        ];
        int hidden = 0;
        foreach (Vector3 point in points)
            if (!IsSeen(point, eye - point))
                hidden++;
        return hidden / (float)points.Length;
    }

    bool IsSeen(Vector3 from, Vector3 way)
    {
        if (way.Z > 0 && from.Y + way.Y * (bonnet.Y - from.Z) / way.Z < bonnet.X)
            return false;
        for (int i = 0; i + 2 < panes.Count; i += 3)
            if (MeshCast.Reach(from, way, panes[i], panes[i + 1], panes[i + 2]) < float.MaxValue)
                return true;
        return false;
    }
}
