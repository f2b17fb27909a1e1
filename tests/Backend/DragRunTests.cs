using Vostrane.Backend;

namespace Vostrane.Tests;

/// <summary>Runs over drag strips: the service enters on the boards what a vehicle can have driven, and nothing else.</summary>
public sealed class DragRunTests
{
    /// <summary>A run over a quarter of a mile with the same thrust all the way.</summary>
    internal static DragRun Steady(float seconds)
    {
        const float metres = 402;
        float gain = 2 * metres / (seconds * seconds);
        return new(
            "1/4",
            (int)(1000 * seconds),
            (int)(gain * seconds / 0.00447f),
            false,
            [
                .. Enumerable
                    .Range(0, (int)(seconds / DragRun.Step) + 1)
                    .Select(i => gain / 2 * (i * DragRun.Step) * (i * DragRun.Step)),
            ]
        );
    }

    static readonly (string What, DragRun Run, bool IsPossible)[] cases =
    [
        ("a slow truck", Steady(24), true),
        ("a quick one", Steady(9.7f), true),
        ("a rocket", Steady(4), false),
        ("no such strip", Steady(12) with { Strip = "water" }, false),
        ("no way", Steady(12) with { Way = [] }, false),
        ("nowhere", Steady(12) with { Way = new float[25] }, false),
        ("a leap", Steady(12) with { Way = [.. new float[24], 400] }, false),
        ("no number", Steady(12) with { Way = [.. new float[24], float.NaN] }, false),
        ("too fast at the end", Steady(12) with { Speed = 40_000 }, false),
        ("less time than way", Steady(12) with { Milliseconds = 7000 }, false),
    ];

    [Fact]
    public void OnlyWhatAVehicleCanDriveCounts() =>
        Assert.All(cases, static c => Assert.True(c.IsPossible == c.Run.IsPossible(), c.What));
}
