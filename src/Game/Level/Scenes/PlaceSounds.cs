namespace Vostrane.Game;

/// <summary>
/// Sounds of the surroundings: water is heard from the nearest spot of a river or shore, wind from the trees around the
/// camera.
/// </summary>
public sealed class PlaceSounds : Component
{
    /// <summary>
    /// Distance in metres between the points of a lake's shore from which lapping water can be heard. The trees are counted
    /// in squares of the same size, for the sound of the wind.
    /// </summary>
    const float Cell = 16;

    /// <summary>Seconds between two checks of what is near the camera.</summary>
    const float Pause = 0.2f;

    /// <summary>Number of trees near the camera at which the sound of wind in the leaves reaches its full volume.</summary>
    const float Wood = 40;

    const float LeavesVolume = 0.6f;

    /// <summary>Flow speed in metres per second at which a river is almost as loud as a waterfall.</summary>
    const float Rapid = 3.5f;

    /// <summary>A point on a river or lake from which its water is heard, and how loud it is there, from 0 to 1.</summary>
    readonly record struct Spot(Vector3 Position, float Loud);

    Spot[] running = [];
    Spot[] still = [];
    int[] trees = [];
    int side;
    AudioSource brook = null!;
    AudioSource shore = null!;
    AudioSource leaves = null!;
    float next;

    public static void Add(LevelFile level)
    {
        PlaceSounds made = new GameObject("PlaceSounds").Add<PlaceSounds>();
        made.running = [.. level.Rivers.SelectMany(River)];
        made.side = (int)(level.Size / Cell) + 1;
        made.still = [.. made.Shores(level)];
        made.trees = new int[made.side * made.side];
        foreach (ScatterKind kind in level.Scatter.Where(LevelMap.IsTree))
        foreach (ScatterPiece piece in kind.Pieces)
            if (made.SquareOf(piece.Position.X, piece.Position.Z) is { } square)
                made.trees[square]++;
        made.brook = Make("brook", 14);
        made.shore = Make("shore", 8);
        made.leaves = Make("leaves", 1);
        made.leaves.SpatialBlend = 0;

        AudioSource Make(string sound, float near)
        {
            AudioSource source = new GameObject(sound, made.Object).Add<AudioSource>();
            (source.Clip, source.Loop, source.Volume) = (
                SoundBank.Load("Ambience/" + sound),
                true,
                0
            );
            (source.Group, source.SpatialBlend, source.RollOff) = (
                "Ambient",
                1,
                RollOff.Logarithmic
            );
            (source.MinDistance, source.MaxDistance) = (near, 400);
            return source;
        }
    }

    /// <summary>
    /// Spots along a river from which it is heard. The faster the water flows, the louder it is; waterfalls are loudest.
    /// </summary>
    static IEnumerable<Spot> River(LevelRiver river)
    {
        for (int i = 0; i < river.Points.Count; i++)
        {
            float loud = river.FallsAfter(i) ? 1 : 0.35f + 0.5f * river.FlowAt(i).Length() / Rapid;
            yield return new Spot(river.Points[i].Position, MathF.Min(loud, 1));
        }
    }

    /// <summary>Finds places for the sound of lapping water: where a lake's ground lies just below its surface.</summary>
    IEnumerable<Spot> Shores(LevelFile level)
    {
        foreach (LevelVolume water in level.Waters)
            if (water.Kind != "river" && MathF.Min(water.Size.X, water.Size.Z) > Cell)
                for (int square = 0; square < side * side; square++)
                {
                    (float x, float z) = (
                        (square % side + 0.5f) * Cell,
                        (square / side + 0.5f) * Cell
                    );
                    float deep = water.Position.Y - level.HeightAt(x, z);
                    Vector3 inside = Vector3.Transform(
                        new Vector3(x, 0, z) - water.Position with { Y = 0 },
                        Quaternion.CreateFromAxisAngle(
                            Vector3.UnitY,
                            -water.Heading * Angles.ToRadians
                        )
                    );
                    if (
                        deep is > 0 and < 2.5f
                        && MathF.Abs(inside.X) < water.Size.X / 2
                        && MathF.Abs(inside.Z) < water.Size.Z / 2
                    )
                        yield return new Spot(new Vector3(x, water.Position.Y, z), 0.4f);
                }
    }

    int? SquareOf(float x, float z)
    {
        (int column, int row) = ((int)(x / Cell), (int)(z / Cell));
        return column >= 0 && row >= 0 && column < side && row < side ? row * side + column : null;
    }

    protected override void OnFrame()
    {
        if ((next -= Clock.Delta) > 0 || AudioListener.Current is not { } ears)
            return;
        next = Pause;
        Place(brook, running, ears.Position);
        Place(shore, still, ears.Position);
        float around = 0;
        for (int i = 0; i < 9; i++)
            if (
                SquareOf(
                    ears.Position.X + (i % 3 - 1) * Cell,
                    ears.Position.Z + (i / 3 - 1) * Cell
                ) is
                { } square
            )
                around += trees[square];
        Glide(leaves, LeavesVolume * MathF.Sqrt(MathF.Min(around / Wood, 1)));
    }

    /// <summary>Moves a sound source to the spot that would be heard loudest at the listener's position.</summary>
    static void Place(AudioSource source, Spot[] spots, Vector3 ears)
    {
        Spot best = default;
        float most = 0;
        foreach (Spot spot in spots)
        {
            float heard =
                spot.Loud / MathF.Max(source.MinDistance, Vector3.Distance(spot.Position, ears));
            if (heard > most)
                (best, most) = (spot, heard);
        }
        if (most == 0)
            return;
        Vector3 way = best.Position - source.Object.Position;
        // The source follows the nearest spot smoothly, because a sudden jump along the bank could be heard.
        source.Object.Position += source.Volume == 0 || way.Length() > 80 ? way : way * 0.3f;
        Glide(source, best.Loud);
    }

    static void Glide(AudioSource source, float volume)
    {
        source.Volume += (volume - source.Volume) * 0.25f;
        if (!source.IsPlaying)
            source.Play();
    }
}
