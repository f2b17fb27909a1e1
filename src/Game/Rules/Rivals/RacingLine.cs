namespace Vostrane.Game;

/// <summary>
/// The line that a race follows: from the outside of each bend over its inside and out again, as everybody drives who is in a
/// hurry. It stays on the road, and in its middle where there is no room for more.
/// </summary>
static class RacingLine
{
    /// <summary>Metres from the road's middle to which the line may lead.</summary>
    const float Room = 1.2f;

    /// <summary>
    /// A ramp or another thing stands on the road if it is within so many metres of its middle. The line keeps to the middle from
    /// this distance on.
    /// </summary>
    const float OnRoad = 3;
    const float Clear = 12;

    /// <summary>How often the line is stretched, and how far it gives way each time.</summary>
    const int Rounds = 400;
    const float Give = 0.6f;

    /// <summary>Points at both ends of a sprint that stay: the grid stands at the first ones.</summary>
    const int Ends = 3;

    /// <summary>Draws the line along a road's middle; it has as many points.</summary>
    /// <param name="things">What is there only for this race.</param>
    public static Vector3[] Draw(
        IReadOnlyList<Vector3> middle,
        LevelFile? level,
        IReadOnlyList<Vector3> things
    )
    {
        Vector3[] line = [.. middle];
        int count = line.Length;
        if (count < 2 * Ends + 2)
            return line;
        bool closed = CourseMaker.IsCircuit(middle);
        Vector3[] obstacles = [.. things.Where(IsOnRoad)];
        float[] room = [.. middle.Select(RoomAt)];
        Vector3[] before = new Vector3[count];
        for (int round = 0; round < Rounds; round++)
        {
            line.CopyTo(before, 0);
            for (int i = closed ? 0 : Ends; i < (closed ? count : count - Ends); i++)
            {
                // The place at which the bend changes as little as possible from point to point.
                Vector3 smooth =
                    (
                        4 * (At(before, i - 1) + At(before, i + 1))
                        - At(before, i - 2)
                        - At(before, i + 2)
                    ) / 6;
                Vector3 aside = before[i] + Give * (smooth - before[i]) - middle[i];
                aside.Y = 0;
                float far = aside.Length();
                line[i] = middle[i] + (far > room[i] ? aside * (room[i] / far) : aside);
            }
        }
        for (int i = 0; i < count; i++)
            line[i].Y = level?.HeightAt(line[i].X, line[i].Z) ?? line[i].Y;
        return line;

        Vector3 At(Vector3[] points, int i) => points[(i + count) % count];

        bool IsOnRoad(Vector3 thing)
        {
            for (int i = closed ? 0 : 1; i < count; i++)
                if (Beside(thing, At(line, i - 1), line[i]) < OnRoad)
                    return true;
            return false;
        }

        float RoomAt(Vector3 place, int i)
        {
            Vector3 along = At(line, i + 1) - At(line, i - 1);
            Vector3 right = Maths.Normal(Vector3.Cross(Vector3.UnitY, along with { Y = 0 }));
            return
                CourseMaker.IsNarrow(place, level)
                || CourseMaker.IsOnEdge(place, right, level)
                || obstacles.Any(thing => Vector3.Distance(thing, place) < Clear)
                ? 0
                : Room;
        }
    }

    /// <summary>Metres from a thing to the stretch between two points, seen from above.</summary>
    static float Beside(Vector3 thing, Vector3 from, Vector3 to) =>
        ((from + PartTo(thing, from, to) * (to - from) - thing) with { Y = 0 }).Length();

    /// <summary>The part of the stretch between two points after which it is nearest to a place.</summary>
    public static float PartTo(Vector3 place, Vector3 from, Vector3 to)
    {
        Vector3 way = (to - from) with { Y = 0 };
        return Maths.Clamp01(
            Vector3.Dot(place - from, way) / MathF.Max(way.LengthSquared(), 0.01f)
        );
    }
}
