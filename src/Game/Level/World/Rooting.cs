namespace Vostrane.Game;

/// <summary>Sets trees and cacti on slopes so deep that no side of their foot hangs in the air.</summary>
static class Rooting
{
    /// <summary>
    /// Parts of names, and the radius in metres at which the foot of a plant of usual size meets the ground. The first that
    /// fits counts.
    /// </summary>
    static readonly (string Name, float Radius)[] feet =
    [
        ("CypressOld", 1.9f),
        ("CypressYoung", 0.5f),
        ("Cypress", 1.2f),
        ("Snag", 0.6f),
        ("Prickly", 0.5f),
        ("Saguaro", 0.35f),
        ("Yucca", 0.35f),
        ("Juniper", 0.4f),
        ("Pinyon", 0.4f),
    ];

    /// <summary>Greatest depth in metres: on a cliff a plant would vanish otherwise.</summary>
    const float Deepest = 0.9f;

    public static void Settle(LevelFile level)
    {
        foreach (ScatterKind kind in level.Scatter)
            if (feet.FirstOrDefault(f => kind.Path.Contains(f.Name)) is { Radius: > 0 } foot)
                foreach (ref ScatterPiece plant in kind.Pieces.AsSpan())
                {
                    Vector3 at = plant.Position;
                    float reach = foot.Radius * plant.Scale;
                    float lowest = MathF.Min(
                        MathF.Min(
                            level.HeightAt(at.X - reach, at.Z),
                            level.HeightAt(at.X + reach, at.Z)
                        ),
                        MathF.Min(
                            level.HeightAt(at.X, at.Z - reach),
                            level.HeightAt(at.X, at.Z + reach)
                        )
                    );
                    float gap = MathF.Min(at.Y - lowest, Deepest);
                    if (gap > 0)
                        plant = plant with { Position = at with { Y = at.Y - gap } };
                }
    }
}
