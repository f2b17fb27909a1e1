namespace Vostrane.Game;

/// <summary>
/// Finds views for photos as a photographer of cars would: low, on the lit side, with a long lens, the vehicle large in the
/// picture and nothing in front of it.
/// </summary>
sealed class PhotoViews
{
    /// <summary>
    /// Directions from which a photo may show the vehicle, in degrees clockwise from its nose, with penalty points for the
    /// less attractive ones. If the camera stands on the vehicle's right, the vehicle drives into the picture from the left.
    /// </summary>
    static readonly (float Around, float Worse)[] sides = [(36, 0), (72, 8), (16, 14), (132, 60)];

    /// <summary>
    /// Penalty points for a camera on the vehicle's left, because the vehicle then drives towards the panel with the sliders.
    /// </summary>
    const float Left = 6;

    /// <summary>
    /// Fields of view in degrees, like those of 50 and 35 mm lenses, with penalty points. With the wider one the camera
    /// stands nearer to the vehicle, so that fewer obstacles are between them.
    /// </summary>
    static readonly (float Field, float Worse)[] lenses = [(27, 0), (38, 14)];

    /// <summary>
    /// Metres by which the camera rises above its usual place to look over ramps, bales and other vehicles, and how much worse
    /// that is.
    /// </summary>
    static readonly (float Lift, float Worse)[] heights = [(0, 0), (1.8f, 40)];

    /// <summary>
    /// Greatest fraction of the picture's width that the vehicle may fill. <see cref="PartOfHeight"/> is the same for the
    /// picture's height.
    /// </summary>
    const float PartOfWidth = 0.56f;
    const float PartOfHeight = 0.5f;

    /// <summary>
    /// Height at which the horizon should appear in the photo, from the picture's middle (0) to its upper edge (1).
    /// </summary>
    const float Horizon = 0.32f;

    /// <summary>
    /// Where the vehicle's middle lies between the picture's middle (0) and its left edge (1), because the panel covers the
    /// right side.
    /// </summary>
    const float LeftOfMiddle = 0.14f;

    /// <summary>
    /// Preferred angle in degrees between camera and sun: the visible sides are lit, but shadows still show their shape.
    /// </summary>
    const float BestLight = 50;

    const uint Obstacles = ~(
        1u << Layers.IgnoreRays
        | 1u << Layers.Water
        | 1u << Layers.Interface
        | 1u << Layers.Wheel
        | 1u << Layers.LooseParts
        | 1u << Layers.AirIntake
    );

    /// <summary>
    /// Index in <see cref="sides"/> of the view that was shown last, -1 for none. The next photo begins with another one.
    /// </summary>
    static int lastSide = -1;

    readonly List<(PhotoView View, int Side, float Cost)> found = [];
    readonly HashSet<int> shown = [];
    readonly VehicleInfo vehicle;
    readonly List<VehicleInfo> others;
    readonly LevelInfo? level = LevelInfo.Current;
    readonly float aspect = ResolutionManager.Aspect();

    readonly CarCameras rig;

    public PhotoViews(CarCameras rig, VehicleInfo vehicle)
    {
        (this.rig, this.vehicle) = (rig, vehicle);
        others = GameObject.FindAll<VehicleInfo>();
        others.Remove(vehicle);
        for (int side = 0; side < sides.Length; side++)
            foreach (int hand in (int[])[1, -1])
            foreach ((float field, float worse) in lenses)
            foreach ((float lift, float high) in heights)
            {
                PhotoView view = Compose(hand * sides[side].Around, field, lift);
                found.Add(
                    (
                        view,
                        side,
                        sides[side].Worse + worse + high + (hand < 0 ? Left : 0) + Faults(view)
                    )
                );
            }
    }

    /// <summary>Returns the best view from a side that wasn't shown yet; after the last side it starts again.</summary>
    public PhotoView Next()
    {
        if (shown.Count == sides.Length)
            shown.Clear();
        const float Again = 30;
        (PhotoView view, int side, _) = found
            .Where(one => !shown.Contains(one.Side))
            .MinBy(one => one.Cost + (one.Side == lastSide ? Again : 0));
        shown.Add(side);
        lastSide = side;
        return view;
    }

    PhotoView Compose(float around, float field, float lift)
    {
        Vector3 size = vehicle.Size.Dimensions;
        Vector3 middle = vehicle.Size.Middle;
        float turn = around * Angles.ToRadians;
        float wide = size.X * MathF.Abs(MathF.Cos(turn)) + size.Z * MathF.Abs(MathF.Sin(turn));
        float deep = size.X * MathF.Abs(MathF.Sin(turn)) + size.Z * MathF.Abs(MathF.Cos(turn));
        float slope = MathF.Tan(field / 2 * Angles.ToRadians);
        float distance =
            MathF.Max(wide / (PartOfWidth * aspect), size.Y / PartOfHeight) / (2 * slope)
            + deep / 4;
        Vector3 at = Vehicle(around, distance);
        float ground =
            level == null
                ? float.MinValue
                : level!.File.WaterAt(at.X, at.Z) ?? level.File.HeightAt(at.X, at.Z);
        float eye = MathF.Max(middle.Y + 0.2f * size.Y, ground + 1.1f) + lift;
        // Half of the height in metres that the picture covers at the vehicle's distance. The camera aims above or below the
        // vehicle's middle by a small part of this at most.
        float half = slope * distance;
        float aim = Math.Clamp(
            eye - Horizon * half,
            middle.Y - 0.18f * half,
            middle.Y + 0.15f * half
        );
        return new PhotoView(
            around,
            distance,
            eye,
            aim,
            field,
            MathF.Atan(LeftOfMiddle * slope * aspect) * Angles.ToDegrees
        );
    }

    /// <summary>
    /// Returns a point near the vehicle, at the same height. <c>around</c> is its direction in degrees clockwise from the
    /// vehicle's front, <c>distance</c> its distance in metres.
    /// </summary>
    Vector3 Vehicle(float around, float distance) =>
        vehicle.Position
        + distance
            * Vector3.Transform(
                Vector3.UnitZ,
                Angles.ToRotation(0, vehicle.Object.EulerAngles.Y + around, 0)
            );

    /// <summary>
    /// Penalty points of a view: for a vehicle that is hidden or in shade, obstacles near the camera, other vehicles cut off
    /// by the picture's edge, and empty sky.
    /// </summary>
    float Faults(in PhotoView view)
    {
        const float Hidden = 300;
        const float Near = 12;
        const float Cut = 40;
        const float Empty = 6;
        Vector3 eye = Vehicle(view.Around, view.Distance) with { Y = view.Eye };
        Vector3 ahead = vehicle.Position with { Y = view.Aim } - eye;
        Quaternion turned = Angles.LookRotation(ahead, Vector3.UnitY);
        turned *= Angles.ToRotation(0, view.Aside, 0);
        float up = MathF.Tan(view.FieldOfView / 2 * Angles.ToRadians);
        float right = up * aspect;
        float faults = Hidden * (HiddenPart(eye) + 1 - rig.FreePart(eye));

        // Fraction of the distance to the vehicle within which obstacles count as faults.
        const float Foreground = 0.7f;
        for (int x = -2; x <= 2; x++)
        for (int y = -1; y <= 2; y++)
        {
            Vector3 way = Vector3.Transform(
                Vector3.Normalize(new Vector3(0.48f * x * right, 0.45f * y * up, 1)),
                turned
            );
            if (IsBlocked(eye, eye + Foreground * view.Distance * way))
                faults += Near;
            if (y == 2 && !IsBlocked(eye, eye + 150 * way))
                faults += Empty;
        }
        foreach (VehicleInfo other in others)
        {
            Vector3 place = Vector3.Transform(
                other.Size.Middle - eye,
                Quaternion.Conjugate(turned)
            );
            if (place.Z < 0.5f || place.Z > 3 * view.Distance)
                continue;
            float reach = other.Size.Dimensions.Z / 2 / (place.Z * right);
            float at = MathF.Abs(place.X / (place.Z * right));
            if (at - reach < 1 && at + reach > 1.1f)
                faults += Cut * MathF.Min(1, 1.5f * view.Distance / place.Z);
        }
        Vector3 sun = Maths.Normal(Sky.ToSun);
        float towardsSun = MathF.Atan2(sun.X, sun.Z) * Angles.ToDegrees;
        float between = Angles.Difference(towardsSun, vehicle.Object.EulerAngles.Y + view.Around);
        return faults + 0.45f * MathF.Abs(MathF.Abs(between) - BestLight);
    }

    /// <summary>The part of the vehicle that lies in the shade of rocks, trees or buildings, 0 to 1.</summary>
    public float Shaded => HiddenCorners(vehicle.Size.Middle + 60 * Maths.Normal(Sky.ToSun));

    /// <summary>
    /// Returns the fraction of the vehicle's eight corners that can't be seen from the point <c>eye</c>, because something is
    /// in the way.
    /// </summary>
    float HiddenCorners(Vector3 eye)
    {
        Vector3 half = 0.42f * vehicle.Size.Dimensions;
        int hidden = 0;
        for (int corner = 0; corner < 8; corner++)
        {
            Vector3 off = new(
                (corner & 1) == 0 ? half.X : -half.X,
                (corner & 2) == 0 ? half.Y : -0.4f * half.Y,
                (corner & 4) == 0 ? half.Z : -half.Z
            );
            if (IsBlocked(vehicle.Size.Middle + Vector3.Transform(off, vehicle.Rotation), eye))
                hidden++;
        }
        return hidden / 8f;
    }

    /// <summary>The part of the vehicle that something hides, 0 to 1.</summary>
    float HiddenPart(Vector3 eye)
    {
        Vector3 half = 0.42f * vehicle.Size.Dimensions;
        // A thin tree trunk can hide the vehicle's middle without hiding a corner. So points along the vehicle's length are
        // tested, too: the ends of 12 equal slices.
        const int Slices = 12;
        int crossed = 0;
        for (int slice = 0; slice <= Slices; slice++)
        {
            Vector3 off = new(0, 0, half.Z * (2f * slice / Slices - 1));
            if (IsBlocked(vehicle.Size.Middle + Vector3.Transform(off, vehicle.Rotation), eye))
                crossed++;
        }
        return MathF.Max(HiddenCorners(eye), crossed / (Slices + 1f));
    }

    bool IsBlocked(Vector3 from, Vector3 to)
    {
        Vector3 way = to - from;
        return (level != null && level!.IsHidden(to, from))
            || Physics.RayCast(
                from,
                Maths.Normal(way),
                way.Length(),
                Obstacles,
                out _,
                vehicle.myBody
            );
    }
}
