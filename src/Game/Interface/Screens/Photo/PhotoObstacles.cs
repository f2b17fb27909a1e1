namespace Vostrane.Game;

/// <summary>The surroundings of the vehicle, as far as they spoil or improve a photo of it.</summary>
sealed class PhotoObstacles
{
    /// <summary>A thing that stands near the vehicle.</summary>
    /// <param name="Wide">Half its width in metres.</param>
    /// <param name="IsMade">Whether people have put it there, such as a pole or a sign: it draws the eye more than a plant.</param>
    /// <param name="IsPillar">Whether it is higher than it is wide and stands alone, such as a cactus or a water tower.</param>
    readonly record struct Thing(
        Vector3 Foot,
        float Wide,
        float High,
        bool IsMade,
        bool IsPillar = false
    );

    /// <summary>Buildings, balloons and other large made things. They spoil a photo only if its edge cuts them.</summary>
    readonly List<Thing> large = [];

    readonly List<Thing> things = [];
    readonly List<VehicleInfo> others;
    readonly VehicleInfo vehicle;
    readonly Vector3[] corners;
    readonly LevelInfo? level = LevelInfo.Current;

    /// <param name="corners">Corners of the box round the vehicle, in the world.</param>
    public PhotoObstacles(VehicleInfo vehicle, Vector3[] corners)
    {
        (this.vehicle, this.corners) = (vehicle, corners);
        others = GameObject.FindAll<VehicleInfo>();
        others.Remove(vehicle);
        FindThings();
    }

    void FindThings()
    {
        // Metres around the vehicle in which a camera may stand. The farther away a thing is, the higher it must be to matter.
        const float Farthest = 90;
        const float Lowest = 0.3f;
        const float Higher = 0.03f;
        foreach (Scatter scatter in GameObject.FindAll<Scatter>())
        {
            if (scatter.Mesh is not { Bounds: { Size: var size } box } || size.Y < Lowest)
                continue;
            bool isUpright = IsUpright(size);
            bool isStone = IsStone(scatter.Materials);
            foreach (ScatterPiece piece in scatter.Pieces)
                if (Matters(piece.Position, box.Max.Y * piece.Scale, isStone && isUpright))
                    things.Add(
                        new(
                            piece.Position,
                            (size.X + size.Z) / 4 * piece.Scale,
                            box.Max.Y * piece.Scale,
                            false,
                            isUpright
                        )
                    );
        }
        const float Largest = 9;
        // Lines and the land are larger.
        const float LargestBuilding = 40;
        foreach (MeshRenderer thing in GameObject.FindAll<MeshRenderer>())
        {
            if (thing.Mesh == null || !thing.Enabled)
                continue;
            Bounds box = thing.Bounds;
            bool isStone = IsStone(thing.Materials);
            float wide = MathF.Max(box.Size.X, box.Size.Z);
            // Cargo on the vehicle isn't in the way, but a truck that is parked beside it is.
            if (
                Vector3.Distance(box.Centre, vehicle.Size.Middle) < 0.4f * vehicle.Size.Dimensions.Z
                || wide > LargestBuilding
                || !Matters(box.Centre, box.Size.Y, IsUpright(box.Size))
                || thing.Object.GetInParents<VehicleInfo>() != null
            )
                continue;
            (wide < Largest ? things : large).Add(
                new(
                    box.Centre with
                    {
                        Y = box.Min.Y,
                    },
                    (box.Size.X + box.Size.Z) / 4,
                    box.Size.Y,
                    !isStone,
                    IsUpright(box.Size)
                )
            );
        }
        // In a wood there are trees behind everything, and no single one draws the eye.
        for (int i = 0; i < things.Count; i++)
            if (things[i] is { IsPillar: true, IsMade: false } pillar && !IsAlone(pillar))
                things[i] = pillar with { IsPillar = false };

        // Pillars stand alone before the sky, and are seen from farther away than a camera stands.
        bool Matters(Vector3 place, float high, bool isPillar) =>
            Vector3.Distance(place, vehicle.Position) is var far
            && far < (isPillar ? 3 * Farthest : Farthest)
            && high > Lowest + Higher * far;
    }

    /// <summary>Whether hardly anything near a plant or a rock is as high.</summary>
    bool IsAlone(in Thing thing)
    {
        const float Near = 9;
        const int Few = 2;
        int others = 0;
        foreach (Thing other in things)
            if (
                other.High > 0.6f * thing.High
                && Vector3.DistanceSquared(other.Foot, thing.Foot) < Near * Near
                && other != thing
                && ++others > Few
            )
                return false;
        return true;
    }

    /// <summary>Whether a thing of this size is higher than it is wide.</summary>
    static bool IsUpright(Vector3 size) => size.Y > 0.6f * (size.X + size.Z);

    static bool IsStone(IReadOnlyList<Material?> materials) =>
        materials is [{ } skin, ..] && skin.Name.StartsWith("Stone");

    /// <summary>
    /// Penalty points for things between the camera and the vehicle, things that seem to grow out of its roof, made things that
    /// the picture's edge cuts, and other vehicles that touch its outline.
    /// </summary>
    public float Disturb(in PhotoFrame frame)
    {
        // Metres that the camera keeps from all things, and the penalty points if it stands amid one.
        const float Free = 0.4f;
        const float Amid = 250;
        const float Before = 220;
        const float AtLens = 90;
        // A thin pole still cuts the vehicle in two. Made things draw the eye even where they only touch its outline.
        const float Cuts = 60;
        const float Touches = 30;
        const float Pole = 60;
        // A pillar behind the vehicle looks like a chimney on its roof.
        const float Pillar = 90;
        const float MostTouched = 120;
        const float Draws = 22;
        const float MostMade = 60;
        float length = vehicle.Size.Dimensions.Z;
        float touched = 0;
        float made = 0;
        (Vector2 low, Vector2 high) = frame.Measure(corners);
        float faults = 0;
        float grown = 0;
        float chimney = 0;
        float cut = 0;
        foreach (Thing thing in large)
            cut += Cut(frame, thing);
        foreach (Thing thing in things)
        {
            Vector3 to = thing.Foot - frame.Eye;
            if (
                new Vector2(to.X, to.Z).Length() < thing.Wide + Free
                && -to.Y > -Free
                && -to.Y < thing.High + Free
            )
                faults += Amid;
            Vector3 foot = frame.Find(thing.Foot);
            float wide = frame.WidthOf(thing.Wide, foot.Z);
            if (foot.Z < 0.3f || MathF.Abs(foot.X) - wide > 1)
                continue;
            float top = frame.Find(thing.Foot + thing.High * Vector3.UnitY).Y;
            if (thing.IsMade)
                cut += Cut(frame, thing);
            // Poles, signs and tents draw the eye wherever they stand in the picture.
            if (thing.IsMade && foot.Y < 1)
                made += Draws * MathF.Min(MathF.Min(top, 1) - MathF.Max(foot.Y, -1), 1);
            // The parts of the subject's width and height that the thing covers or touches from behind.
            float across = MathF.Min(high.X, foot.X + wide) - MathF.Max(low.X, foot.X - wide);
            float along = MathF.Min(high.Y, top) - MathF.Max(low.Y, foot.Y);
            if (foot.Z < frame.Distance - 0.3f * vehicle.Size.Dimensions.Z)
            {
                if (across > 0 && along > 0)
                    faults +=
                        (Before * across / (high.X - low.X) + (thing.IsMade ? Cuts : 0))
                        * along
                        / (high.Y - low.Y);
                // Things near the lens fill the picture.
                if (top > -1 && foot.Y < 1)
                    faults += AtLens * Math.Clamp(2 * wide - 0.3f, 0, 1);
            }
            else if (thing.IsPillar && across > 0 && top > high.Y)
                chimney = MathF.Max(chimney, MathF.Min(1, 5 * (top - high.Y) / (high.Y - low.Y)));
            else if (across > 0 && top > high.Y + 0.05f && foot.Z < 4 * frame.Distance)
                grown += (thing.IsMade ? 14 : 4) * MathF.Min(1, 1.5f * frame.Distance / foot.Z);
            if (across > -0.04f && along > 0 && foot.Z < frame.Distance + 2.5f * length)
                touched +=
                    thing.High > 6 * thing.Wide ? Pole
                    : thing.IsMade ? Touches
                    : 0;
        }
        // In a forest there are trees behind everything.
        const float MostGrown = 36;
        const float MostCut = 60;
        return faults
            + Pillar * chimney
            + MathF.Min(cut, MostCut)
            + MathF.Min(grown, MostGrown)
            + MathF.Min(touched, MostTouched)
            + Math.Clamp(made, 0, MostMade)
            + Others(frame, low, high)
            + Rises(frame, low.Y)
            + Foreground(frame);
    }

    /// <summary>Penalty points for a made thing of which only a part is in the picture.</summary>
    static float Cut(in PhotoFrame frame, in Thing thing)
    {
        const float Most = 28;
        // The farther a thing is, the more haze and blur soften it.
        const float Soft = 14;
        // Less than this part of the picture's half height isn't noticed.
        const float Least = 0.03f;
        Vector3 foot = frame.Find(thing.Foot);
        if (foot.Z < 0.3f)
            return 0;
        float wide = frame.WidthOf(thing.Wide, foot.Z);
        float top = frame.Find(thing.Foot + thing.High * Vector3.UnitY).Y;
        float across = MathF.Min(foot.X + wide, 1) - MathF.Max(foot.X - wide, -1);
        float along = MathF.Min(top, 1) - MathF.Max(foot.Y, -1);
        bool isCut = MathF.Abs(foot.X) + wide > 1 || top > 1;
        return isCut && MathF.Min(across, along) > Least
            ? Most * MathF.Min(1, Soft * frame.Distance / foot.Z)
            : 0;
    }

    /// <summary>
    /// Penalty points for ground between the camera and the vehicle that rises above the vehicle's wheels, at any place across
    /// the picture.
    /// </summary>
    /// <param name="wheels">The height in the picture at which the wheels stand.</param>
    float Rises(in PhotoFrame frame, float wheels)
    {
        const float Rising = 11;
        const int Columns = 5;
        const int Steps = 6;
        if (level == null)
            return 0;
        LevelFile land = level!.File;
        float faults = 0;
        for (int column = 0; column < Columns; column++)
        {
            Vector3 way = frame.Towards(1.8f * column / (Columns - 1) - 0.9f, wheels);
            for (int step = 1; step <= Steps; step++)
            {
                Vector3 at = frame.Eye + 0.8f * step / Steps * frame.Distance * way;
                if (land.HeightAt(at.X, at.Z) <= at.Y)
                    continue;
                faults += Rising;
                break;
            }
        }
        // A mound, a bank or high grass right before the lens fills a part of the picture with a blur.
        const float Blurred = 22;
        const float Near = 0.3f;
        foreach (float side in (float[])[-0.95f, 0, 0.95f])
        {
            Vector3 at = frame.Eye + Near * frame.Distance * frame.Towards(side, -0.5f);
            if (land.HeightAt(at.X, at.Z) + GrassAt(land, at) > at.Y)
                faults += Blurred;
        }
        return faults;
    }

    /// <summary>Metres above the ground that the highest blades of grass reach at a place.</summary>
    public static float GrassAt(LevelFile land, Vector3 place)
    {
        const float Sparse = 0.3f;
        const float Highest = 1.5f;
        GroundLayer ground = land.LayerAt(place.X, place.Z);
        return ground.Grass > Sparse ? Highest * ground.GrassHeight : 0;
    }

    /// <summary>Penalty points for walls, rocks and crates on the ground between the camera and the vehicle.</summary>
    float Foreground(in PhotoFrame frame)
    {
        const float Each = 20;
        float faults = 0;
        foreach (float up in (float[])[-0.9f, -0.6f])
        foreach (float across in (float[])[-0.9f, -0.4f, 0.4f, 0.9f])
            if (
                Physics.RayCast(
                    frame.Eye,
                    frame.Towards(across, up),
                    0.9f * frame.Distance,
                    Layers.Solid,
                    out Hit hit,
                    vehicle.myBody
                ) && hit.Collider is not TerrainCollider
            )
                faults += Each;
        return faults;
    }

    float Others(in PhotoFrame frame, Vector2 low, Vector2 high)
    {
        const float Cut = 40;
        const float Merged = 12;
        float faults = 0;
        foreach (VehicleInfo other in others)
        {
            Vector3 place = frame.Find(other.Size.Middle);
            if (place.Z < 0.5f || place.Z > 4 * frame.Distance)
                continue;
            float reach = frame.WidthOf(other.Size.Dimensions.Z / 2, place.Z);
            float near = MathF.Min(1, 1.5f * frame.Distance / place.Z);
            if (MathF.Abs(place.X) - reach < 1 && MathF.Abs(place.X) + reach > 1.1f)
                faults += Cut * near;
            else if (place.X + reach > low.X && place.X - reach < high.X)
                faults += Merged * near;
        }
        return faults;
    }

    /// <summary>
    /// Penalty points for a background without depth: a wall close behind the vehicle, or nothing but sky. The best background
    /// is land far away that rises above the horizon.
    /// </summary>
    public float Dullness(in PhotoFrame frame)
    {
        const float Wall = 12;
        const float Empty = 8;
        const int Columns = 5;
        if (level == null)
            return 0;
        LevelFile land = level!.File;
        float faults = 0;
        for (int column = 0; column < Columns; column++)
        {
            Vector3 way = frame.Towards(2f * column / (Columns - 1) - 1, 0) with { Y = 0 };
            way = Vector3.Normalize(way);
            (float highest, float far) = (-1, 0);
            for (float metres = 1.5f * frame.Distance + 10; metres < 900; metres *= 1.15f)
            {
                Vector3 at = frame.Eye + metres * way;
                if (at.X < 0 || at.Z < 0 || at.X > land.Size || at.Z > land.Size)
                    break;
                float slope = (land.HeightAt(at.X, at.Z) - frame.Eye.Y) / metres;
                if (slope > highest)
                    (highest, far) = (slope, metres);
            }
            // Land that rises by less than this in a metre is hardly seen, and above the other limit it hides the sky.
            const float Flat = 0.01f;
            const float Steep = 0.16f;
            if (highest > Steep && far < 5 * frame.Distance + 40 || HasBuilding(frame, way))
                faults += Wall;
            else if (highest < Flat && !HasTrees(frame, 2f * column / (Columns - 1) - 1))
                faults += Empty;
        }
        return faults;
    }

    /// <summary>Whether a building stands close behind the vehicle in a level direction.</summary>
    bool HasBuilding(in PhotoFrame frame, Vector3 way)
    {
        const float Near = 30;
        // Looks a little upwards, over low walls and banks.
        way = Vector3.Normalize(way + 0.1f * Vector3.UnitY);
        return Physics.RayCast(
            frame.Eye + 1.2f * frame.Distance * way,
            way,
            Near,
            Layers.Solid,
            out _,
            vehicle.myBody
        );
    }

    /// <summary>Whether trees stand behind the vehicle at a place across the picture, whose edges are at -1 and 1.</summary>
    bool HasTrees(in PhotoFrame frame, float across)
    {
        const float Tree = 4;
        const float Beside = 0.2f;
        foreach (Thing thing in things)
            if (
                !thing.IsMade
                && thing.High > Tree
                && frame.Find(thing.Foot) is var foot
                && foot.Z > 1.5f * frame.Distance
                && MathF.Abs(foot.X - across) < Beside
            )
                return true;
        return false;
    }

    /// <summary>The part of the vehicle, 0 to 1, that trees, stones, buildings or hills hide from a position.</summary>
    public float HiddenPart(Vector3 eye)
    {
        Vector3 middle = Vector3.Zero;
        foreach (Vector3 corner in corners)
            middle += corner / corners.Length;
        int hidden = corners.Count(corner => IsBlocked(Vector3.Lerp(middle, corner, 0.8f), eye));
        // A thin tree trunk can hide the vehicle's middle without hiding a corner. So points along the vehicle's length are
        // tested, too: the ends of 8 equal slices.
        const int Slices = 8;
        int crossed = 0;
        for (int slice = 0; slice <= Slices; slice++)
        {
            float along = 0.42f * vehicle.Size.Dimensions.Z * (2f * slice / Slices - 1);
            if (IsBlocked(middle + along * vehicle.Object.Forward, eye))
                crossed++;
        }
        return MathF.Max(hidden / (float)corners.Length, crossed / (Slices + 1f));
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
