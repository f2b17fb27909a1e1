namespace Vostrane.Game;

/// <summary>Arrows on the ground that show the route of a running mission, also beyond the next checkpoint.</summary>
sealed class WaySigns : Component
{
    /// <summary>Distance in metres from one arrow to the next.</summary>
    const float Gap = 11;
    const int Count = 8;

    /// <summary>Height in metres of the arrows above the ground, so that ruts and grass don't hide them.</summary>
    const float Height = 0.25f;

    /// <summary>Distance in metres from the middle of an arrow to its tip.</summary>
    const float Half = 2;

    Mission mission = null!;
    readonly GameObject[] signs = new GameObject[Count];

    /// <summary>
    /// For each arrow, the number of the place on the route where it lies; -1 before it is first placed. The places are <see
    /// cref="Gap"/> metres apart, counted from the start of the route.
    /// </summary>
    readonly int[] places = new int[Count];

    public static WaySigns Add(Mission mission)
    {
        WaySigns made = new GameObject("Way", mission.Object.Parent).Add<WaySigns>();
        made.mission = mission;
        for (int i = 0; i < Count; i++)
            (made.signs[i], made.places[i]) = (MissionLooks.WaySign.Copy(made.Object), -1);
        return made;
    }

    protected override void OnFrame()
    {
        if (mission.tPlayer == null)
            return;
        int next = (int)(mission.Gone / Gap) + 1;
        for (int place = next; place < next + Count; place++)
            if (places[place % Count] != place)
                Put(signs[place % Count], places[place % Count] = place);
    }

    void Put(GameObject sign, int place)
    {
        float at = place * Gap;
        Vector3? tip = mission.PlaceOnWay(at + Half);
        sign.Active = tip is not null;
        if (tip is null || mission.PlaceOnWay(at - Half) is not { } tail)
            return;
        (Vector3 from, _) = Ground(tail);
        (Vector3 to, Vector3 up) = Ground(tip.Value);
        sign.SetPose((from + to) / 2 + Height * Vector3.UnitY, Angles.LookRotation(to - from, up));
    }

    /// <summary>Finds the surface that vehicles drive on at a position, which can be a bridge above the ground.</summary>
    static (Vector3 Place, Vector3 Up) Ground(Vector3 place) =>
        Physics.RayCast(
            place + 4 * Vector3.UnitY,
            -Vector3.UnitY,
            8,
            GroundKinds.LayerMask,
            out Hit hit
        )
            ? (hit.Point, hit.Normal)
            : (place, Vector3.UnitY);
}
