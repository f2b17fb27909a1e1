namespace Vostrane.Game;

/// <summary>
/// Finds views for photos as a photographer of cars would: low, with a long lens, on the side that the sun lights, the vehicle
/// large in the picture and nothing in front of it.
/// </summary>
sealed class PhotoViews
{
    /// <summary>
    /// Kinds of views in the order in which a photographer would try them. Each is a list of directions from which the vehicle
    /// is shown, in degrees clockwise from its nose, with penalty points for the less attractive ones.
    /// </summary>
    static readonly (float Around, float Worse)[][] kinds =
    [
        [(36, 0), (28, 4), (45, 4)],
        [(58, 10), (66, 16)],
        [(17, 20), (23, 22)],
        [(140, 50), (148, 52)],
    ];

    /// <summary>
    /// Vertical fields of view in degrees, with penalty points. Long lenses don't distort the vehicle. With a wider one the
    /// camera stands nearer to it, so that fewer obstacles are between them.
    /// </summary>
    static readonly (float Field, float Worse)[] lenses = [(24, 0), (33, 14)];

    /// <summary>
    /// Metres by which the camera rises above the height of the headlights to look over bumps, grass, bales and other
    /// vehicles, with penalty points.
    /// </summary>
    static readonly (float Lift, float Worse)[] heights = [(0, 0), (0.5f, 8), (1.9f, 40)];

    /// <summary>Height of the camera above the wheels' lowest point, as a fraction of the vehicle's height.</summary>
    const float Headlights = 0.4f;

    /// <summary>Metres that the camera keeps from the ground or water below it.</summary>
    const float Clearance = 0.8f;

    /// <summary>
    /// Greatest fraction of the picture's width that the box round the vehicle may fill. <see cref="PartOfHeight"/> is the same
    /// for the picture's height. The vehicle itself is a little smaller than its box.
    /// </summary>
    const float PartOfWidth = 0.6f;
    const float PartOfHeight = 0.56f;

    /// <summary>
    /// How far the vehicle stands from the picture's middle towards the side that its tail points to, so that there is room
    /// ahead of its nose. 1 would be the picture's edge.
    /// </summary>
    const float RoomAhead = 0.24f;

    /// <summary>How far the vehicle stands below the picture's middle; -1 is the lower edge.</summary>
    const float Low = -0.16f;

    /// <summary>
    /// Degrees between the vehicle's visible end and the sun in the best light: both visible sides are lit, and the shadow
    /// falls away from the camera.
    /// </summary>
    const float BestLight = 50;

    /// <summary>A way to take the photo.</summary>
    /// <param name="View">Where the camera stands and looks.</param>
    /// <param name="Sun">Compass direction of the sun in degrees.</param>
    /// <param name="Kind">Index in <see cref="kinds"/>.</param>
    /// <param name="Cost">Sum of all penalty points.</param>
    readonly record struct Take(PhotoView View, float Sun, int Kind, float Cost);

    readonly List<Take> found = [];
    readonly HashSet<int> shown = [];
    readonly CarCameras rig;
    readonly VehicleInfo vehicle;
    readonly List<VehicleInfo> others;
    readonly LevelInfo? level = LevelInfo.Current;
    readonly float aspect = ResolutionManager.Aspect();

    /// <summary>Corners of the box round the body and the wheels, in the world.</summary>
    readonly Vector3[] corners = new Vector3[8];

    /// <summary>Plants, stones and other things near the vehicle: their feet, half their width and their height.</summary>
    readonly List<(Vector3 Foot, float Wide, float High)> plants = [];

    /// <summary>The fraction of the vehicle that lies in the shade if the sun stands in a direction, in whole degrees.</summary>
    readonly Dictionary<int, float> shades = [];

    public PhotoViews(CarCameras rig, VehicleInfo vehicle)
    {
        (this.rig, this.vehicle) = (rig, vehicle);
        others = GameObject.FindAll<VehicleInfo>();
        others.Remove(vehicle);
        Vector3 middle = vehicle.Object.InverseTransformPoint(vehicle.Size.Middle);
        Vector3 half = vehicle.Size.Dimensions / 2;
        float wheels = vehicle
            .axles!.allWheels.Where(static wheel => wheel.model != null)
            .Min(wheel =>
                vehicle.Object.InverseTransformPoint(wheel.model!.Position).Y - wheel.radius
            );
        for (int i = 0; i < corners.Length; i++)
            corners[i] = vehicle.Object.TransformPoint(
                new Vector3(
                    middle.X + ((i & 1) == 0 ? -half.X : half.X),
                    (i & 2) == 0 ? wheels : middle.Y + half.Y,
                    middle.Z + ((i & 4) == 0 ? -half.Z : half.Z)
                )
            );
        FindPlants();
        for (int kind = 0; kind < kinds.Length; kind++)
            foreach ((float around, float worse) in kinds[kind])
            foreach (int hand in (int[])[1, -1])
            foreach ((float field, float wide) in lenses)
            foreach ((float lift, float high) in heights)
            {
                PhotoView view = Compose(hand * around, field, lift);
                (float sun, float dark) = FindLight(view.Around);
                found.Add(new(view, sun, kind, worse + wide + high + dark + Faults(view)));
            }
    }

    /// <summary>
    /// Returns the best view of a kind that wasn't shown yet, with the sun's compass direction for it. After the last kind it
    /// starts again.
    /// </summary>
    public (PhotoView View, float Sun) Next()
    {
        if (shown.Count == kinds.Length)
            shown.Clear();
        Take best = found.Where(one => !shown.Contains(one.Kind)).MinBy(one => one.Cost);
        shown.Add(best.Kind);
        return (best.View, best.Sun);
    }

    float Heading => vehicle.Object.EulerAngles.Y;

    void FindPlants()
    {
        // Plants lower than this, in metres, hide nothing; those farther away than this can't stand before the camera.
        const float Lowest = 0.3f;
        const float Farthest = 25;
        foreach (Scatter scatter in GameObject.FindAll<Scatter>())
        {
            if (scatter.Mesh is not { Bounds.Size: var size } || size.Y < Lowest)
                continue;
            foreach (ScatterPiece piece in scatter.Pieces)
                if (Vector3.DistanceSquared(piece.Position, vehicle.Position) < Farthest * Farthest)
                    plants.Add(
                        (
                            piece.Position,
                            (size.X + size.Z) / 4 * piece.Scale,
                            scatter.Mesh.Bounds.Max.Y * piece.Scale
                        )
                    );
        }
        // Decorated trees and the like are objects of their own. Larger ones are buildings, lines and the land.
        const float Largest = 9;
        foreach (MeshRenderer thing in GameObject.FindAll<MeshRenderer>())
        {
            if (thing.Mesh == null || !thing.Enabled)
                continue;
            Bounds box = thing.Bounds;
            // The vehicle's own wheels and load aren't in the way.
            if (
                Vector3.Distance(box.Centre, vehicle.Size.Middle) > vehicle.Size.Dimensions.Z
                && box.Size.Y > Lowest
                && MathF.Max(box.Size.X, box.Size.Z) < Largest
                && Vector3.DistanceSquared(box.Centre, vehicle.Position) < Farthest * Farthest
                && thing.Object.GetInParents<VehicleInfo>() == null
            )
                plants.Add(
                    (box.Centre with { Y = box.Min.Y }, (box.Size.X + box.Size.Z) / 4, box.Size.Y)
                );
        }
    }

    /// <summary>
    /// Finds the camera's distance and direction for a view from one side, so that the vehicle fills its part of the picture.
    /// </summary>
    PhotoView Compose(float around, float field, float lift)
    {
        float up = MathF.Tan(field / 2 * Angles.ToRadians);
        float right = up * aspect;
        Vector2 place = new(-MathF.Sign(around) * RoomAhead, Low);
        float lowest = corners.Min(static corner => corner.Y);
        float highest = corners.Max(static corner => corner.Y);
        PhotoView view = new(around, 12, 0, (lowest + highest) / 2, field, 0);
        // Each round measures the vehicle in the picture and corrects distance and direction.
        for (int round = 0; round < 6; round++)
        {
            Vector3 eye = StandAt(view.Around, view.Distance);
            float ground =
                level == null
                    ? float.MinValue
                    : level!.File.WaterAt(eye.X, eye.Z) ?? level.File.HeightAt(eye.X, eye.Z);
            view = view with
            {
                Eye = MathF.Max(float.Lerp(lowest, highest, Headlights), ground + Clearance) + lift,
            };
            (Vector2 low, Vector2 high) = Measure(view, right, up);
            Vector2 off = (low + high) / 2 - place;
            Vector2 part = (high - low) / 2 / new Vector2(PartOfWidth, PartOfHeight);
            view = view with
            {
                Distance = Math.Clamp(view.Distance * MathF.Max(part.X, part.Y), 4, 40),
                Aim = view.Aim + off.Y * up * view.Distance,
                Aside = view.Aside + MathF.Atan(off.X * right) * Angles.ToDegrees,
            };
        }
        return view;
    }

    /// <summary>
    /// Returns the lower left and upper right corner of the vehicle in the picture, whose edges are at -1 and 1.
    /// </summary>
    (Vector2 Low, Vector2 High) Measure(in PhotoView view, float right, float up)
    {
        Vector3 eye = StandAt(view.Around, view.Distance) with { Y = view.Eye };
        Quaternion back = Quaternion.Conjugate(Look(view, eye));
        (Vector2 low, Vector2 high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (Vector3 corner in corners)
        {
            Vector3 seen = Vector3.Transform(corner - eye, back);
            Vector2 at = new Vector2(seen.X / right, seen.Y / up) / MathF.Max(seen.Z, 0.5f);
            (low, high) = (Vector2.Min(low, at), Vector2.Max(high, at));
        }
        return (low, high);
    }

    /// <summary>The direction in which the camera looks from a point.</summary>
    Quaternion Look(in PhotoView view, Vector3 eye) =>
        Angles.LookRotation(vehicle.Position with { Y = view.Aim } - eye, Vector3.UnitY)
        * Angles.ToRotation(0, view.Aside, 0);

    /// <summary>
    /// Returns a point near the vehicle, at the same height. <c>around</c> is its direction in degrees clockwise from the
    /// vehicle's front, <c>distance</c> its distance in metres.
    /// </summary>
    Vector3 StandAt(float around, float distance) =>
        vehicle.Position
        + distance * Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, Heading + around, 0));

    /// <summary>
    /// Chooses the sun's direction for a view: where it stands now if that lights the visible sides, else where they are lit
    /// best. Returns also the penalty points for what is left in the dark.
    /// </summary>
    (float Sun, float Faults) FindLight(float around)
    {
        const float Turned = 10;
        Vector3 sun = Maths.Normal(Sky.ToSun);
        float now = MathF.Atan2(sun.X, sun.Z) * Angles.ToDegrees;
        float hand = MathF.Sign(around);
        // From the visible end's direction, the sun moves towards the visible long side.
        float end = MathF.Abs(around) > 90 ? 180 : 0;
        float towardsSide = end == 0 ? hand : -hand;
        (float Sun, float Faults) best = (now, Darkness(now));
        foreach (float angle in (float[])[BestLight, BestLight - 22, BestLight + 16])
        {
            float there = Angles.Wrap(Heading + end + towardsSide * angle);
            float faults = Turned + Darkness(there);
            if (faults < best.Faults)
                best = (there, faults);
        }
        return best;

        float Darkness(float from)
        {
            const float Enough = 0.55f;
            float onEnd = Lit(Heading + end);
            float onSide = Lit(Heading + hand * 90);
            // If the sun stands behind the camera, both sides are equally bright, and the picture looks flat.
            float flat = MathF.Max(0, 0.3f - MathF.Abs(onEnd - onSide));
            return 90 * MathF.Max(0, Enough - onEnd)
                + 70 * MathF.Max(0, Enough - onSide)
                + 20 * flat
                + 150 * ShadeFrom(from);

            float Lit(float side) => MathF.Cos(Angles.Difference(side, from) * Angles.ToRadians);
        }
    }

    /// <summary>
    /// The fraction of the vehicle, 0 to 1, that lies in the shade of hills, trees or buildings if the sun stands in this
    /// compass direction.
    /// </summary>
    public float ShadeFrom(float heading)
    {
        int key = (int)Angles.Wrap(heading);
        if (shades.TryGetValue(key, out float known))
            return known;
        float rise = Maths.Normal(Sky.ToSun).Y;
        Vector3 way = Vector3.Transform(
            new Vector3(0, rise, MathF.Sqrt(MathF.Max(0, 1 - rise * rise))),
            Angles.ToRotation(0, heading, 0)
        );
        return shades[key] = HiddenCorners(vehicle.Size.Middle + 60 * way);
    }

    /// <summary>
    /// Penalty points of a view: for a vehicle that is hidden, obstacles near the camera, other vehicles cut off by the
    /// picture's edge, and empty sky.
    /// </summary>
    float Faults(in PhotoView view)
    {
        const float Hidden = 300;
        const float Near = 12;
        const float Cut = 40;
        const float Merged = 12;
        const float Empty = 4;
        Vector3 eye = StandAt(view.Around, view.Distance) with { Y = view.Eye };
        Quaternion turned = Look(view, eye);
        float up = MathF.Tan(view.FieldOfView / 2 * Angles.ToRadians);
        float right = up * aspect;
        float faults =
            Hidden * (HiddenPart(eye) + 1 - rig.FreePart(eye)) + Overgrowth(eye, turned, right);

        // Fraction of the distance to the vehicle within which obstacles count as faults.
        const float Foreground = 0.7f;
        for (int x = -2; x <= 2; x++)
        for (int y = -2; y <= 2; y++)
        {
            Vector3 way = Vector3.Transform(
                Vector3.Normalize(new Vector3(0.48f * x * right, 0.45f * y * up, 1)),
                turned
            );
            // Rays that point down end above level ground, as only obstacles on it count.
            float length = MathF.Min(
                Foreground * view.Distance,
                0.8f * Clearance / MathF.Max(-way.Y, 0.01f)
            );
            if (IsBlocked(eye, eye + length * way))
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
            // Close behind the vehicle, another one's outline would run into its own.
            else if (at - reach < PartOfWidth && place.Z < 2.5f * view.Distance)
                faults += Merged;
        }
        return faults;
    }

    /// <summary>Penalty points for plants, stones and high grass between the camera and the vehicle.</summary>
    /// <param name="eye">The camera's position.</param>
    /// <param name="turned">The camera's rotation.</param>
    /// <param name="right">Half of the picture's width in metres at a distance of one metre.</param>
    float Overgrowth(Vector3 eye, Quaternion turned, float right)
    {
        Vector3 ahead = Vector3.Transform(Vector3.UnitZ, turned);
        Vector3 aside = Vector3.Transform(Vector3.UnitX, turned);
        float distance = Vector3.Distance(eye, vehicle.Size.Middle);
        float wheels = corners.Min(static corner => corner.Y);
        float faults = 0;
        // Metres that the camera keeps from all things, and the penalty points if it stands amid one.
        const float Free = 0.4f;
        const float Amid = 250;
        foreach ((Vector3 foot, float wide, float high) in plants)
        {
            Vector3 to = foot - eye;
            if (
                new Vector2(to.X, to.Z).Length() < wide + Free
                && eye.Y > foot.Y - Free
                && eye.Y < foot.Y + high + Free
            )
                faults += Amid;
            float far = Vector3.Dot(to, ahead);
            if (far < -wide || far > distance - 1)
                continue;
            // The lowest height at this distance at which something would hide the vehicle's wheels.
            float sight = float.Lerp(eye.Y, wheels, Maths.Clamp01(far / distance));
            float edge = MathF.Max(far, 0.3f) * right;
            float over = foot.Y + high - sight;
            if (over > 0 && MathF.Abs(Vector3.Dot(to, aside)) - wide < edge)
                // Things near the lens fill the picture.
                faults +=
                    (far < 0.6f * distance ? 160 : 60)
                    * MathF.Min(1, MathF.Min(over, 2 * wide) / edge);
        }
        if (level == null)
            return faults;
        for (float part = 0.1f; part < 0.9f; part += 0.1f)
        {
            Vector3 at = Vector3.Lerp(eye, vehicle.Position with { Y = wheels }, part);
            GroundLayer layer = level!.File.LayerAt(at.X, at.Z);
            float over = level.File.HeightAt(at.X, at.Z) + layer.GrassHeight - at.Y;
            if (layer.Grass > 0.2f && over > 0)
                faults += 12 * MathF.Min(over, 1);
        }
        return faults;
    }

    /// <summary>
    /// Returns the fraction of the vehicle's eight corners that can't be seen from the point <c>eye</c>, because something is
    /// in the way.
    /// </summary>
    float HiddenCorners(Vector3 eye)
    {
        Vector3 middle = vehicle.Size.Middle;
        return corners.Count(corner => IsBlocked(Vector3.Lerp(middle, corner, 0.8f), eye)) / 8f;
    }

    /// <summary>The part of the vehicle that something hides, 0 to 1.</summary>
    float HiddenPart(Vector3 eye)
    {
        float half = 0.42f * vehicle.Size.Dimensions.Z;
        // A thin tree trunk can hide the vehicle's middle without hiding a corner. So points along the vehicle's length are
        // tested, too: the ends of 12 equal slices.
        const int Slices = 12;
        int crossed = 0;
        for (int slice = 0; slice <= Slices; slice++)
        {
            Vector3 off = new(0, 0, half * (2f * slice / Slices - 1));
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
                Layers.Solid,
                out _,
                vehicle.myBody
            );
    }
}
