/*
 * Lets DebugDuplicator strew crates far from the origin and prints the mean time of a frame after
 * every 2500 further copies.
 */
using System.Diagnostics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>What ten thousand objects cost a level that nobody looks at.</summary>
static class Crowd
{
    public static int Run()
    {
        ProvingGround.Open();
        GameObject holder = new("Crowd") { Position = new(700, 0, 700) };
        DebugDuplicator crowd = holder.Add<DebugDuplicator>();
        crowd.objects = [ModelTemplates.LoadOrStandIn("Props/Crate")];
        int shown = 0;
        Stopwatch clock = Stopwatch.StartNew();
        while (shown < 10_000)
        {
            Loop.RunFrame(ProvingGround.Frame);
            // Five copies come each frame, also in the 60 measured ones, so the first line tells
            // of 2800. The duplicator stops at 10000, just enough to end this loop.
            if (crowd.count < shown + 2500)
                continue;
            shown += 2500;
            clock.Restart();
            for (int i = 0; i < 60; i++)
                Loop.RunFrame(ProvingGround.Frame);
            Console.WriteLine(
                $"{crowd.count} copies: {clock.Elapsed.TotalMilliseconds / 60:F2} ms a frame"
            );
        }
        return 0;
    }
}
