namespace Vostrane.Game;

/// <summary>
/// Finds views for photos as a photographer of cars would: of each <see cref="Composition"/> the one with the best light, the
/// freest sight and the deepest land behind the vehicle.
/// </summary>
sealed class PhotoViews
{
    /// <summary>A way to take the photo.</summary>
    /// <param name="Sun">Compass direction of the sun in degrees.</param>
    /// <param name="Cost">Sum of all penalty points.</param>
    public readonly record struct Take(Composition Kind, PhotoView View, float Sun, float Cost);

    /// <summary>Metres that the camera keeps from the grass, ground or water below it.</summary>
    const float Clearance = 0.45f;

    /// <summary>
    /// Degrees between the vehicle's visible end and the sun in the best light: both visible sides are lit, and the shadow
    /// falls away from the camera.
    /// </summary>
    const float BestLight = 50;

    /// <summary>Metres per second from which a photo should show the vehicle's speed.</summary>
    const float Fast = 6;

    /// <summary>Penalty points above which a photo isn't worth taking.</summary>
    const float Spoilt = 200;

    /// <summary>
    /// The best take of each kind, in the order of <see cref="Composition.All"/> but with poor ones later, then the best ones
    /// from the vehicle's other side.
    /// </summary>
    readonly List<Take> takes = [];
    int next;
    readonly VehicleInfo vehicle;
    readonly CarCameras rig;
    readonly PhotoObstacles obstacles;
    readonly LevelInfo? level = LevelInfo.Current;
    readonly float aspect = ResolutionManager.Aspect();
    readonly float heading;

    /// <summary>Corners of the box round the body and the wheels, in the world.</summary>
    readonly Vector3[] corners;

    readonly DriverSight driver;

    /// <summary>Direction of the sun when the photo mode was opened.</summary>
    readonly Vector3 toSun = Maths.Normal(Sky.ToSun);

    /// <summary>The fraction of the vehicle that lies in the shade if the sun stands in a direction, in whole degrees.</summary>
    readonly Dictionary<int, float> shades = [];

    public PhotoViews(CarCameras rig, VehicleInfo vehicle)
    {
        (this.rig, this.vehicle) = (rig, vehicle);
        heading = vehicle.Object.EulerAngles.Y;
        float wheels = vehicle
            .axles!.allWheels.Where(static wheel => wheel.model != null)
            .Min(wheel =>
                vehicle.Object.InverseTransformPoint(wheel.model!.Position).Y - wheel.radius
            );
        Vector3 middle = vehicle.Object.InverseTransformPoint(vehicle.Size.Middle);
        Vector3 half = vehicle.Size.Dimensions / 2;
        corners =
        [
            .. CornersOf(new Bounds((middle - half) with { Y = wheels }, middle + half))
                .Select(vehicle.Object.TransformPoint),
        ];
        obstacles = new PhotoObstacles(vehicle, corners);
        driver = new DriverSight(vehicle);
    }

    void FindAll()
    {
        List<Take> others = [];
        foreach (Composition kind in Composition.All)
        {
            (Take one, Take other) = FindBest(kind);
            takes.Add(one);
            others.Add(other);
        }
        takes.Sort(static (a, b) => Rank(a).CompareTo(Rank(b)));
        others.Sort(static (a, b) => a.Cost.CompareTo(b.Cost));
        takes.AddRange(others);
        // Few good photos are better than many, but there is always a choice.
        const float Poor = 130;
        const int Fewest = 2;
        float limit = MathF.Max(
            Poor,
            takes.Select(static take => take.Cost).Order().ElementAt(Fewest - 1)
        );
        takes.RemoveAll(take => take.Cost > limit);
    }

    /// <summary>
    /// Penalty points of a take for its place in the order: a kind is overtaken by the next one only if that is much better.
    /// </summary>
    static float Rank(in Take take) =>
        take.Cost + Later * Array.IndexOf(Composition.All, take.Kind);

    const float Later = 35;

    /// <summary>Returns the best view that wasn't shown yet. After the last one it starts again.</summary>
    public Take Next()
    {
        // No other kind overtakes a good photo of the first one, so the photo mode opens without searching for them. In a room the
        // vehicle may drive on, and all views are found at the same place.
        if (next == 0 && Clock.TimeScale == 0)
        {
            first = FindBest(Composition.All[0]);
            if (first.Value.Best.Cost < Later)
            {
                next++;
                return first.Value.Best;
            }
        }
        if (takes.Count == 0)
            FindAll();
        return takes[next++ % takes.Count];
    }

    /// <summary>The takes of the first kind, once they have been found.</summary>
    (Take Best, Take Other)? first;

    /// <summary>Returns the best take of a kind from the vehicle's better side, and the best from its other side.</summary>
    (Take Best, Take Other) FindBest(Composition kind)
    {
        if (kind == Composition.All[0] && first is { } known)
            return known;
        (Take one, Take other) = (FindBest(kind, 1), FindBest(kind, -1));
        return one.Cost < other.Cost ? (one, other) : (other, one);
    }

    internal static IEnumerable<Vector3> CornersOf(Bounds box)
    {
        for (int i = 0; i < 8; i++)
            yield return new Vector3(
                (i & 1) == 0 ? box.Min.X : box.Max.X,
                (i & 2) == 0 ? box.Min.Y : box.Max.Y,
                (i & 4) == 0 ? box.Min.Z : box.Max.Z
            );
    }

    /// <param name="hand">1 for the vehicle's right side, -1 for the left one.</param>
    Take FindBest(Composition kind, int hand)
    {
        // The driver is seen best from his own side.
        const float FarFromDriver = 6;
        float farther =
            vehicle.Object.Find("SteeringWheel") is { } wheel && wheel.LocalPosition.X * hand < 0
                ? FarFromDriver
                : 0;
        Take best = default;
        foreach ((float around, float worse) in kind.Sides)
        foreach ((float high, float less) in kind.Heights)
        foreach ((float field, float close) in kind.Lenses)
        {
            PhotoView view = Compose(kind, hand * around, high, field);
            (float sun, float dark) = FindLight(view.Around);
            float cost =
                worse
                + less
                + close
                + farther
                + dark
                + Above(view)
                + HiddenDriver(view)
                + InDust(view)
                + Faults(view);
            if (best.Kind is null || cost < best.Cost)
                best = new Take(kind, view, sun, cost);
        }
        // Streaks need speed. Without it, this is just a photo from the side.
        if (kind.Pans && vehicle.myBody!.Velocity.Length() < Fast)
            best = best with { Cost = best.Cost + 30 };
        // Splashes are best with each drop sharp.
        if (
            kind.Pans
            && vehicle.axles!.allWheels.Any(static w => w.waterDetector is { inWater: true })
        )
            best = best with { Cost = best.Cost + 60 };
        return best;
    }

    /// <summary>
    /// Penalty points for a camera that looks down on the vehicle, which makes it a toy. It has to where the ground beside a
    /// vehicle is high.
    /// </summary>
    static float Above(in PhotoView view)
    {
        const float Usual = 6;
        const float EachDegree = 8;
        float degrees = MathF.Atan2(view.Rise, view.Distance) * Angles.ToDegrees;
        return EachDegree * MathF.Max(0, degrees - Usual);
    }

    /// <summary>Penalty points for a view from behind through the dust that the vehicle throws up.</summary>
    float InDust(in PhotoView view)
    {
        const float Dusty = 45;
        return
            MathF.Abs(view.Around) > 90
            && vehicle.myBody!.Velocity.Length() > Fast / 2
            && vehicle.axles!.allWheels.Any(static wheel => wheel.isDirty)
            ? Dusty
            : 0;
    }

    /// <summary>Penalty points if one doesn't see the driver: the cabin would look empty.</summary>
    float HiddenDriver(in PhotoView view)
    {
        const float Hidden = 80;
        return Hidden
            * driver.HiddenFrom(
                vehicle.Object.InverseTransformPoint(view.EyeFor(vehicle.Position, heading))
            );
    }

    /// <summary>
    /// Finds the camera's distance and direction for a view from one side, so that the vehicle fills its part of the picture.
    /// </summary>
    /// <param name="high">Height of the camera as a fraction of the vehicle's.</param>
    PhotoView Compose(Composition kind, float around, float high, float fieldOfView)
    {
        (Vector3 low, Vector3 top) = (corners[0], corners[0]);
        foreach (Vector3 corner in corners)
            (low, top) = (Vector3.Min(low, corner), Vector3.Max(top, corner));
        Vector3 middle = (low + top) / 2;
        float up = MathF.Tan(fieldOfView / 2 * Angles.ToRadians);
        float right = up * aspect;
        float towardsTail = -MathF.Sign(around);
        Vector2 place = kind.Place * new Vector2(towardsTail, 1);
        PhotoView view = new(
            Vector3.Transform(middle - vehicle.Position, Angles.ToRotation(0, -heading, 0)),
            Vector3.Distance(low, top) / 2,
            around,
            (top - low).Length() / (kind.Part.X * right),
            0,
            fieldOfView,
            default,
            // The side towards which the vehicle drives is the lower one.
            MathF.Sign(around)
                * kind.Tilt
                * Maths.Clamp01(vehicle.myBody!.Velocity.Length() / Fast)
        );
        float wanted = low.Y + high * (top.Y - low.Y);
        // Each round measures the vehicle in the picture and corrects distance and direction.
        for (int round = 0; round < 6; round++)
        {
            Vector3 eye = view.EyeFor(vehicle.Position, heading);
            float ground =
                level == null
                    ? float.MinValue
                    : level!.File.WaterAt(eye.X, eye.Z)
                        ?? level.File.HeightAt(eye.X, eye.Z)
                            + PhotoObstacles.GrassAt(level.File, eye);
            view = view with { Rise = MathF.Max(wanted, ground + Clearance) - middle.Y };
            (Vector2 from, Vector2 to) = new PhotoFrame(
                view,
                vehicle.Position,
                heading,
                aspect
            ).Measure(corners);
            Vector2 off = (from + to) / 2 - place;
            Vector2 part = (to - from) / 2 / kind.Part;
            view = view with
            {
                Distance = Math.Clamp(view.Distance * MathF.Max(part.X, part.Y), 1.2f, 90),
                Past =
                    view.Past
                    + new Vector2(MathF.Atan(off.X * right), MathF.Atan(off.Y * up))
                        * Angles.ToDegrees,
            };
        }
        return view;
    }

    /// <summary>
    /// Chooses the sun's direction for a view: where it stands now if that lights the visible sides, else where they are lit
    /// best. Returns also the penalty points for what is left in the dark.
    /// </summary>
    (float Sun, float Faults) FindLight(float around)
    {
        const float Turned = 10;
        float now = MathF.Atan2(toSun.X, toSun.Z) * Angles.ToDegrees;
        float hand = MathF.Sign(around);
        // From the visible end's direction, the sun moves towards the visible long side.
        float end = MathF.Abs(around) > 90 ? 180 : 0;
        float towardsSide = end == 0 ? hand : -hand;
        // How much of the vehicle's end the camera sees, and how much of its side.
        float endSeen = MathF.Min(1, 1.4f * MathF.Abs(MathF.Cos(around * Angles.ToRadians)));
        float sideSeen = MathF.Min(1, 1.4f * MathF.Abs(MathF.Sin(around * Angles.ToRadians)));
        (float Sun, float Faults) best = (now, Darkness(now));
        foreach (
            float angle in (float[])
                [BestLight, BestLight - 22, BestLight + 16, BestLight - 40, BestLight + 32]
        )
        {
            float there = Angles.Wrap(heading + end + towardsSide * angle);
            float faults = Turned + Darkness(there);
            if (faults < best.Faults)
                best = (there, faults);
        }
        return best;

        float Darkness(float from)
        {
            const float Enough = 0.5f;
            float onEnd = Lit(heading + end);
            float onSide = Lit(heading + hand * 90);
            // If the sun stands behind the camera, both sides are equally bright, and the picture looks flat.
            float flat = MathF.Max(0, 0.3f - MathF.Abs(onEnd - onSide));
            return 90 * endSeen * MathF.Max(0, Enough - onEnd)
                + 70 * sideSeen * MathF.Max(0, Enough - onSide)
                + 20 * flat
                + 160 * ShadeFrom(from);

            float Lit(float side) => MathF.Cos(Angles.Difference(side, from) * Angles.ToRadians);
        }
    }

    /// <summary>
    /// The fraction of the vehicle, 0 to 1, that lies in the shade of hills, trees or buildings if the sun stands in this
    /// compass direction.
    /// </summary>
    float ShadeFrom(float direction)
    {
        int key = (int)Angles.Wrap(direction);
        if (shades.TryGetValue(key, out float known))
            return known;
        float rise = toSun.Y;
        Vector3 way = Vector3.Transform(
            new Vector3(0, rise, MathF.Sqrt(MathF.Max(0, 1 - rise * rise))),
            Angles.ToRotation(0, direction, 0)
        );
        return shades[key] = obstacles.HiddenPart(vehicle.Size.Middle + 60 * way);
    }

    /// <summary>Penalty points of a view for all that hides or disturbs the vehicle, and for a dull background.</summary>
    float Faults(in PhotoView view)
    {
        const float Hidden = 300;
        PhotoFrame frame = new(view, vehicle.Position, heading, aspect);
        float faults =
            Hidden * (1 - rig.FreePart(view.SubjectOf(vehicle.Position, heading), frame.Eye))
            + obstacles.Disturb(frame)
            + obstacles.Dullness(frame);
        // A view that is far too bad already needs no test of what hides the vehicle, which takes longest.
        return faults > Spoilt
            ? faults + Hidden
            : faults + Hidden * obstacles.HiddenPart(frame.Eye);
    }
}
