using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Drives into every mud patch of a level on each kind of tyre and says how far a vehicle gets.</summary>
static class MudTrials
{
    /// <summary>"LEVEL MODEL TYRE...".</summary>
    public static int Run(string[] words)
    {
        ProvingGround.Open(LevelList.BuildIndexOf(int.Parse(words[0])));
        foreach (string tyre in words[2..])
        foreach (LevelVolume mud in LevelInfo.Current!.File.Muds)
        {
            VehiclePreset build = new(int.Parse(words[1]));
            build.installedTires = build.installedRearTires = int.Parse(tyre);
            Vector3 start = mud.Position;
            using TestDrive drive = ProvingGround.Spawn(
                build,
                start.X,
                start.Z,
                mud.Heading,
                LevelInfo.Current.File.HeightAt(start.X, start.Z) + 0.2f
            );
            drive.Run(2);
            start = drive.Body.Position;
            float time = drive.Until(
                () => Vector3.Distance(start, drive.Body.Position) > mud.Size.X / 2 + 3,
                25,
                () => drive.Set(throttle: 1)
            );
            Console.WriteLine(
                $"tyre {tyre}, mud at {mud.Position.X:F0}, {mud.Position.Z:F0}: {(float.IsNaN(time) ? $"held after {Vector3.Distance(start, drive.Body.Position):F1} m" : $"out after {time:F1} s")}"
            );
        }
        return 0;
    }
}
