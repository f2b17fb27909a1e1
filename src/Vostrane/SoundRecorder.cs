namespace Vostrane;

/// <summary>
/// Saves the game's sound to a file. After each frame, it mixes as much sound as a sound device would have played in that
/// time.
/// </summary>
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
