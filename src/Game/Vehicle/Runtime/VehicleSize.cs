namespace Vostrane.Game;

public sealed class VehicleSize(VehicleInfo vehicle)
{
    /// <summary>Lower limits in metres for a vehicle's measured width, height and length.</summary>
    Vector3 minDimensions = new(1.5f, 1.5f, 3);

    /// <summary>Distance in metres by which bumpers stick out of the body.</summary>
    const float Bumper = 0.15f;

    /// <summary>
    /// Objects that mark the front and rear end of the body. The point at which cameras look, and their distance, follow from
    /// them.
    /// </summary>
    public GameObject? FrontCameraBound;
    public GameObject? RearCameraBound;
    Vector3 defaultRearBoundPos;
    float defaultCamDist;

    /// <summary>Width, height and length in metres, with wheels and bumpers.</summary>
    public Vector3 Dimensions { get; private set; } = new(1.8f, 1.8f, 4.5f);

    float middleHeight = 0.9f;

    /// <summary>Middle of the visible vehicle, in the world.</summary>
    public Vector3 Middle =>
        vehicle.Object.TransformPoint(
            new Vector3(
                0,
                middleHeight,
                (FrontCameraBound!.LocalPosition.Z + RearCameraBound!.LocalPosition.Z) / 2
            )
        );

    /// <summary>Length in metres that a long bed adds.</summary>
    public float rearExtensionDistance;
    public bool rearDistanceExtended;
    Vector3[]? bodyCorners;

    /// <summary>Corner points of the body's colliders, in the vehicle's space.</summary>
    public Vector3[] BodyCorners => bodyCorners ??= FindBodyCorners();

    Bounds? bodyBounds;

    /// <summary>The box around <see cref="BodyCorners"/>.</summary>
    public Bounds BodyBounds
    {
        get
        {
            if (bodyBounds is { } known)
                return known;
            Bounds box = new(-minDimensions / 2, minDimensions / 2);
            foreach (Vector3 corner in BodyCorners)
                box.Include(corner);
            bodyBounds = box;
            return box;
        }
    }

    /// <summary>If a vehicle stands on another one's bed, its origin is at least this many metres above the other's.</summary>
    const float LowestBed = 0.6f;

    /// <summary>
    /// Whether a position is above the vehicle, not beside it. This recognises a vehicle that stands on this one's bed. The
    /// position may be up to a metre beyond the front or rear end.
    /// </summary>
    public bool IsAbove(Vector3 place)
    {
        Vector3 here = vehicle.Object.InverseTransformPoint(place);
        Bounds box = BodyBounds;
        return here.Y > LowestBed
            && here.X > box.Min.X
            && here.X < box.Max.X
            && here.Z > box.Min.Z - 1
            && here.Z < box.Max.Z + 1;
    }

    /// <summary>
    /// The box around the body and all wheels, in the vehicle's space. With large wheels, it is much wider than the body
    /// alone.
    /// </summary>
    public Bounds WithWheels
    {
        get
        {
            Bounds box = BodyBounds;
            foreach (Wheel wheel in vehicle.axles!.allWheels)
            {
                Vector3 hub = vehicle.Object.InverseTransformPoint(wheel.Position);
                box.Include(new Bounds(hub, hub).Grown(wheel.radius));
            }
            return box;
        }
    }

    /// <summary>Height in metres of the vehicle's origin above the ground when its wheels just touch it.</summary>
    public float HeightOnWheels =>
        vehicle.axles!.allWheels.Max(static wheel =>
            wheel.radius + wheel.suspensionTravel - wheel.Object.LocalPosition.Y
        );

    Vector3[] FindBodyCorners()
    {
        if (vehicle.Object.Find("Body") is not { } body)
            return [];
        List<Vector3> corners = [];
        foreach (Collider collider in body.GetAllInChildren<Collider>(true))
        {
            IEnumerable<Vector3> points = collider switch
            {
                HullCollider hull => hull.Points,
                BoxCollider box => Enumerable
                    .Range(0, 8)
                    .Select(i =>
                        box.Centre
                        + box.Size
                            * new Vector3((i & 1) - 0.5f, (i >> 1 & 1) - 0.5f, (i >> 2 & 1) - 0.5f)
                    ),
                _ => [],
            };
            foreach (Vector3 point in points)
                corners.Add(
                    vehicle.Object.InverseTransformPoint(collider.Object.TransformPoint(point))
                );
        }
        return [.. corners];
    }

    /// <summary>
    /// Gives the colliders in the lower half of the body a smooth surface, so that the vehicle slides over obstacles. The
    /// cabin's colliders keep theirs.
    /// </summary>
    public void SmoothUnderside()
    {
        if (BodyCorners.Length == 0)
            return;
        float middle = (BodyCorners.Min(c => c.Y) + BodyCorners.Max(c => c.Y)) / 2;
        foreach (
            HullCollider hull in vehicle.Object.Find("Body")!.GetAllInChildren<HullCollider>(true)
        )
            if (hull.Points.Min(point => point.Y) < middle)
                hull.Material = SharedMaterials.Skidplate;
    }

    /// <summary>Finds the model's own markers for cameras, or creates them at the ends of the body.</summary>
    public void FindCameraBounds()
    {
        FrontCameraBound = Mark("FrontCameraBound", BodyBounds.Max.Z + Bumper);
        RearCameraBound = Mark("RearCameraBound", BodyBounds.Min.Z - Bumper);
        defaultRearBoundPos = RearCameraBound.LocalPosition;
        defaultCamDist = vehicle.carDynamics == null ? 0 : vehicle.carDynamics!.camDistance;

        GameObject Mark(string name, float z) =>
            vehicle.Object.Find(name)
            ?? new GameObject(name, vehicle.Object) { LocalPosition = new Vector3(0, 1.2f, z) };
    }

    /// <summary>Measures the finished vehicle and gives its body the inertia of a box of that size.</summary>
    public void CalculateDimensionsAndInertiaTensor()
    {
        if (vehicle.myBody == null || vehicle.axles == null)
            return;
        Wheel fl = vehicle.axles!.frontAxle.wheels[0];
        Wheel fr = vehicle.axles.frontAxle.wheels[^1];
        Wheel rl = vehicle.axles.rearAxle.wheels[0];
        Wheel rr = vehicle.axles.rearAxle.wheels[^1];
        float length = MathF.Max(
            Apart(fl, rl) + fl.radius + rl.radius,
            Vector3.Distance(FrontCameraBound!.LocalPosition, RearCameraBound!.LocalPosition)
        );
        float width = MathF.Max(Apart(fl, fr) + fl.width, Apart(rl, rr) + rl.width);
        float top = BodyCorners.Length == 0 ? 1.5f : BodyCorners.Max(corner => corner.Y);
        float bottom =
            rl.Object.LocalPosition.Y
            - MathF.Max(rl.radius, fl.radius)
            - MathF.Max(rl.suspensionTravel, fl.suspensionTravel);
        Vector3 size = new(width, MathF.Abs(top - bottom), length);
        Log.Detail($"The combined dimensions of the vehicle: X {size.X}, Y {size.Y}, Z {size.Z}");
        size = Vector3.Clamp(size, minDimensions, new Vector3(20));
        (Dimensions, middleHeight) = (size, top - size.Y / 2);
        vehicle.vCom.SlowMode = vehicle.NotMyCar();
        vehicle.vCom.TakeSize(size, vehicle.carDynamics.Living()?.inertiaFactor ?? 1);

        static float Apart(Wheel a, Wheel b) =>
            Vector3.Distance(a.Object.LocalPosition, b.Object.LocalPosition);
    }

    /// <summary>
    /// Moves the marker for the vehicle's rear end, which cameras use, farther back if a longer bed is fitted, and the camera
    /// with it.
    /// </summary>
    public void UpdateRearBound()
    {
        float more = rearDistanceExtended ? 1.35f * rearExtensionDistance : 0;
        RearCameraBound!.LocalPosition = defaultRearBoundPos - new Vector3(0, 0, more);
        if (vehicle.carDynamics == null)
            return;
        CarDynamics dynamics = vehicle.carDynamics!;
        dynamics.PlaceCamera(defaultCamDist + more, dynamics.camHeight, dynamics.camPitch);
        if (vehicle.MyCarMp())
            vehicle.FollowingCamera?.KeepDistance(dynamics.camDistance);
    }

    /// <summary>
    /// Distance in metres by which the fitted beds move the rear axle back. Several beds of the same kind count only once.
    /// </summary>
    public float RearStretchOfParts()
    {
        if (vehicle.attachmentManager == null)
            return 0;
        float sum = 0;
        HashSet<string> counted = [];
        foreach (Attachment part in vehicle.attachmentManager!.FittedBeds)
            if (part.thisAttachmentInfo.forceAdditionalRearStretch && counted.Add(part.Name))
                sum += part.GetAddedRearStetch();
        return sum;
    }
}
