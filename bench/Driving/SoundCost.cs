/*
 * Measures the processor time that sound adds by running the same moving vehicles with their sound
 * controllers switched off and on. Each round calls Measure once for either state and keeps the
 * differences, so what a frame or an empty mix costs anyway cancels out. The medians over the
 * rounds are added and checked against the limit.
 */
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>What it costs to hear twelve driving vehicles: the game's share and the mixing, as part of one core in real time.</summary>
static class SoundCost
{
    const int Rounds = 12;
    const int Frames = 60;

    /// <summary>For both together.</summary>
    const float Percent = 2;

    public static int Run()
    {
        ProvingGround.Open();
        List<TestDrive> drives = [];
        // Two rows of six, 14 m apart, with models 0 and 7 in turn: vehicle 7 is model 7 at 634,
        // 134.
        for (int i = 0; i < 12; i++)
            drives.Add(ProvingGround.Spawn(i % 2 == 0 ? 0 : 7, 620 + i % 6 * 14, 120 + i / 6 * 14));
        // The middle of the grid, which spans 620 to 690 and 120 to 134.
        Camera.Main!.Position = new System.Numerics.Vector3(655, 3, 127);
        foreach (TestDrive drive in drives)
            drive.Launch(20);
        foreach (TestDrive drive in drives)
            drive.Driver.PressPedals(throttle: 0.6f, brake: 0, steer: 0, handbrake: 0);
        SoundController[] sounds = [.. drives.Select(d => d.Driver.Get<SoundController>()!)];
        float[] heard = new float[Sound.Rate / 60 * 2];
        List<double> game = [];
        List<double> mixing = [];
        int voices = 0;
        // Heard and unheard take turns, so that whatever else the machine does meets both alike.
        for (int round = 0; round < Rounds; round++)
        {
            double quiet = Measure(false, out double others);
            double loud = Measure(true, out double mix);
            game.Add(loud - quiet);
            mixing.Add(mix - others);
            voices = Math.Max(voices, Sound.VoicesInUse);
        }
        double ofGame = Median(game);
        double ofMixing = Median(mixing);
        Console.WriteLine(
            $"12 vehicles, {voices} voices, % of a core: game {ofGame:F2}, mixing {ofMixing:F2}, together {Limits.Check((float)(ofGame + ofMixing), 0, Percent, "F2")}"
        );
        return Limits.Result();

        double Measure(bool on, out double mix)
        {
            foreach (SoundController sound in sounds)
            {
                sound.Enabled = on;
                sound.SoundParent!.Active = on;
            }
            // One frame outside the measurement takes up the work of switching over.
            Loop.RunFrame(ProvingGround.Frame);
            (double frames, mix) = (0, 0);
            for (int i = 0; i < Frames; i++)
            {
                double start = DrawingCost.OwnTime();
                Loop.RunFrame(ProvingGround.Frame);
                double between = DrawingCost.OwnTime();
                Sound.Mix(heard);
                frames += (between - start) / 1000;
                mix += (DrawingCost.OwnTime() - between) / 1000;
            }
            // Sixty buffers of a 60th of a second make one second of sound, so 0.012 s of work is
            // 1.2 % of a core.
            mix *= 100;
            return frames * 100;
        }
    }

    /// <summary>
    /// Of twelve values this takes the seventh smallest, the upper of the middle two.
    /// </summary>
    static double Median(List<double> values) => values.Order().ElementAt(values.Count / 2);
}
