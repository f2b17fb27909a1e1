namespace Vostrane.Game;

/// <summary>Finds the nearest dry ground with room for a vehicle, where it can be put back on its wheels.</summary>
public static class FreeGround
{
    /// <summary>Metres around a place at which ground is looked for, one circle after the other.</summary>
    static readonly float[] rings =
    [
        0,
        2,
        4,
        6,
        9,
        12,
        16,
        20,
        25,
        32,
        40,
        50,
        65,
        80,
        100,
        130,
        170,
        220,
        300,
    ];
    const int PlacesInRing = 12;

    /// <summary>Metres above the vehicle from which a fallen or buried one still finds the ground.</summary>
    const float Above = 60;

    /// <summary>Upward part of the ground's normal on the steepest slope that a vehicle stands on.</summary>
    const float Steepest = 0.75f;

    /// <summary>Metres of water that any vehicle can stand in.</summary>
    const float Ford = 0.5f;

    /// <summary>Metres from a trunk or stone to a vehicle's middle.</summary>
    const float BesideTrees = 2.5f;

    /// <summary>Metres above the ground from which on nothing may stand in the vehicle's way.</summary>
    const float Clearance = 0.4f;

    const uint Solid = ~(
        1u << Layers.IgnoreRays
        | 1u << Layers.Water
        | 1u << Layers.Interface
        | 1u << Layers.Wheel
        | 1u << Layers.LooseParts
        | 1u << Layers.AirIntake
    );

    static readonly List<Collider> touched = [];
    static readonly List<RopeHold> trees = [];

    /// <summary>
    /// Free pose for a vehicle on dry ground, its nose turned as it is; null if there is none far and wide.
    /// </summary>
    public static (Vector3 Place, Quaternion Turn)? Near(VehicleInfo vehicle, Vector3 from)
    {
        List<WaterPhysicsManager> waters = GameObject.FindAll<WaterPhysicsManager>();
        // Below a bridge the search starts under it.
        float room = Physics.RayCast(
            from,
            Vector3.UnitY,
            3,
            GroundKinds.LayerMask,
            out Hit roof,
            vehicle.myBody
        )
            ? roof.Distance
            : 3;
        foreach (float radius in rings)
        {
            (Vector3 Place, Quaternion Turn)? best = null;
            for (int i = 0; i < (radius == 0 ? 1 : PlacesInRing); i++)
            {
                float angle = i * MathF.Tau / PlacesInRing;
                Vector3 at = from + radius * new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
                if (
                    (Stand(vehicle, at, room, waters) ?? Stand(vehicle, at, Above, waters))
                        is { } pose
                    && (
                        best is not { } other
                        || Vector3.Distance(pose.Place, from) < Vector3.Distance(other.Place, from)
                    )
                )
                    best = pose;
            }
            if (best is not null)
                return best;
        }
        return null;
    }

    /// <summary>The vehicle's pose on the ground below a point some metres above a place, if it can stand there.</summary>
    static (Vector3 Place, Quaternion Turn)? Stand(
        VehicleInfo vehicle,
        Vector3 at,
        float height,
        List<WaterPhysicsManager> waters
    )
    {
        if (
            !Physics.RayCast(
                at + new Vector3(0, height - 0.05f, 0),
                -Vector3.UnitY,
                height + Above,
                GroundKinds.LayerMask,
                out Hit ground,
                vehicle.myBody
            )
            || ground.Normal.Y < Steepest
            || waters.Exists(water => water.Holds(ground.Point + new Vector3(0, Ford, 0)))
        )
            return null;
        Vector3 nose = Maths.ProjectOnPlane(
            Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, vehicle.Object.EulerAngles.Y, 0)),
            ground.Normal
        );
        Quaternion turn = Angles.LookRotation(nose, ground.Normal);
        Vector3 place = ground.Point + ground.Normal * (vehicle.Size.HeightOnWheels + 0.05f);
        return IsFree(vehicle, place, turn) ? (place, turn) : null;
    }

    static bool IsFree(VehicleInfo vehicle, Vector3 place, Quaternion turn)
    {
        trees.Clear();
        LevelInfo.Current.Living()?.CollectAnchors(place, BesideTrees, 0.5f, trees);
        if (trees.Count > 0)
            return false;
        Bounds body = vehicle.Size.BodyBounds;
        // Roads and bridges below the frame are no obstacles.
        float lowest = MathF.Max(body.Min.Y, Clearance - vehicle.Size.HeightOnWheels);
        body.Min = body.Min with { Y = lowest };
        Physics.OverlapBox(
            place + Vector3.Transform(body.Centre, turn),
            body.Size * 0.45f,
            turn,
            Solid,
            touched
        );
        return !touched.Exists(thing =>
            !thing.IsTrigger
            && thing is not TerrainCollider
            && thing.GetInParents<VehicleInfo>(true) != vehicle
        );
    }
}
