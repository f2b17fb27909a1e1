namespace Vostrane;

/// <summary>Mixes each frame's share of sound as a sound device would play it, and saves everything to a file.</summary>
public sealed class SoundRecorder(string file)
{
    readonly List<float> heard = [];
    double owed;

    public void Take(float seconds)
    {
        owed += seconds * Sound.Rate;
        int frames = (int)owed;
        owed -= frames;
        int from = heard.Count;
        System.Runtime.InteropServices.CollectionsMarshal.SetCount(heard, from + frames * 2);
        Sound.Mix(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(heard)[from..]);
    }

    public void Save() =>
        WaveFile.Write(file, System.Runtime.InteropServices.CollectionsMarshal.AsSpan(heard));
}
