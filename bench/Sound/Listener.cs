namespace Vostrane.Bench;

/// <summary>Ears behind a truck, where the chasing camera is.</summary>
static class Listener
{
    /// <summary>Runs the game for some seconds and answers with what was heard, left and right in turn.</summary>
    public static float[] Run(TestDrive drive, float seconds, Action? each = null)
    {
        int frames = (int)(seconds / ProvingGround.Frame);
        const int share = Sound.Rate / 60 * 2;
        float[] heard = new float[frames * share];
        Mixer.SetVolume("Music", Mixer.Off);
        for (int frame = 0; frame < frames; frame++)
        {
            each?.Invoke();
            Loop.RunFrame(ProvingGround.Frame);
            Camera ears = Camera.Main!;
            ears.Position =
                drive.Vehicle.Position - drive.Vehicle.Forward * 6.5f + Vector3.UnitY * 2.5f;
            ears.Object.EulerAngles = new Vector3(10, drive.Vehicle.EulerAngles.Y, 0);
            Sound.Mix(heard.AsSpan(frame * share, share));
        }
        return heard;
    }

    public static float[] Mono(float[] stereo)
    {
        float[] mono = new float[stereo.Length / 2];
        for (int i = 0; i < mono.Length; i++)
            mono[i] = (stereo[2 * i] + stereo[2 * i + 1]) / 2;
        return mono;
    }

    /// <summary>Silences everything but a truck's tyres, or everything but what its engine drives.</summary>
    public static void Leave(TestDrive drive, bool tyres)
    {
        string[] rolling = ["grass", "rocks", "skid", "asphaltSkid"];
        foreach (AudioSource source in GameObject.FindAll<AudioSource>())
            source.Mute = tyres ? !rolling.Contains(source.Name) : source.Group != "Engine";
    }
}
