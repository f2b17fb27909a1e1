using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Gives a voice to the loudest of all playing sounds in each frame, and mixes them for the sound device or a file.
/// </summary>
public static partial class Sound
{
    public const int Rate = 48000;

    /// <summary>The most sounds mixed at once. Others advance silently, so that they can come in at the right position.</summary>
    const int Voices = 36;

    /// <summary>The volume below which a sound can't be heard.</summary>
    const float Silence = 0.0008f;

    /// <summary>
    /// The mixer's slots, each of which plays one sound. There are 1.5 times as many as <see cref="Voices"/>, because a
    /// stopped sound keeps its slot until it has faded out.
    /// </summary>
    static readonly Voice[] voices =
    [
        .. Enumerable.Range(0, Voices * 3 / 2).Select(_ => new Voice()),
    ];
    static readonly List<Playing> playing = [];
    static readonly List<Playing> loudest = [];
    static readonly Echo echo = new();
    static bool started;

    /// <summary>
    /// The number of game frames since sound was last mixed. If it exceeds <see cref="SilentAfter"/>, nobody is listening,
    /// for example because there is no sound device. The game then no longer calculates volumes.
    /// </summary>
    static int unmixed;
    const int SilentAfter = 120;

    /// <summary>
    /// The speed of the fastest vehicle, in metres a second. A source or listener that moves faster has jumped, and gets no
    /// Doppler effect.
    /// </summary>
    const float FastestVehicle = 90;

    /// <summary>The number of sounds being mixed now, without those that are fading out.</summary>
    public static int VoicesInUse => voices.Count(v => v.State == Voice.Playing);

    /// <summary>Whether all sounds are paused, except for those of the groups Interface and Music.</summary>
    public static bool Paused { get; set; }

    internal static Playing Begin(
        AudioSource source,
        AudioClip clip,
        bool isMain,
        float volume,
        double place
    )
    {
        if (!started)
        {
            started = true;
            Loop.BeforeFrame += static _ => Update();
            Loop.Resetting += Reset;
            // Clips are freed between levels, as the next one may need others, such as tyre sounds for other ground.
            Memory.Freeing += static () => AudioClip.Free(IsMixed);
        }
        Playing begun = new(source, clip, isMain, volume) { Place = place };
        playing.Add(begun);
        return begun;
    }

    static bool IsMixed(AudioClip clip) =>
        Array.Exists(voices, v => v.State != Voice.Free && ReferenceEquals(v.Clip, clip));

    internal static void End(Playing? ended)
    {
        if (ended is null)
            return;
        playing.Remove(ended);
        Drop(ended);
    }

    internal static void EndAll(AudioSource source)
    {
        for (int i = playing.Count - 1; i >= 0; i--)
            if (ReferenceEquals(playing[i].Source, source))
                End(playing[i]);
    }

    static void Drop(Playing of)
    {
        if (of.Voice is not { } voice)
            return;
        of.Place = voice.Place;
        of.Voice = null;
        voice.State = voice.State == Voice.Ended ? Voice.Free : Voice.Ending;
    }

    internal static double PlaceOf(Playing of) => of.Voice?.Place ?? of.Place;

    internal static void Seek(Playing of, double frames)
    {
        // The present voice fades out at the old position, while another one fades in at the new position.
        Drop(of);
        (of.Place, of.HasBegun) = (frames, false);
    }

    static void Reset()
    {
        playing.Clear();
        unmixed = 0;
        foreach (Voice voice in voices)
            voice.State = Voice.Free;
        echo.Clear();
        Paused = false;
        AudioListener.ForgetAll();
        Mixer.Reset();
    }

    /// <summary>Calculates how loud each sound is for the listener now, and gives voices to the loudest.</summary>
    internal static void Update()
    {
        (Vector3 ears, Quaternion turned) = AudioListener.Current is { } listener
            ? (listener.Position, listener.Rotation)
            : (Vector3.Zero, Quaternion.Identity);
        loudest.Clear();
        bool silent = ++unmixed > SilentAfter;
        foreach (Voice voice in voices)
        {
            if (silent && voice.State == Voice.Ending)
                voice.State = Voice.Free;
            if (voice.State == Voice.Free)
                (voice.Clip, voice.Stream) = (null!, null);
        }
        for (int i = playing.Count - 1; i >= 0; i--)
        {
            Playing p = playing[i];
            AudioSource source = p.Source;
            bool halted = Paused && source.Group is not ("Interface" or "Music");
            if (p.Voice is { State: Voice.Ended } || (!halted && p.Voice is null && !KeepTime(p)))
            {
                End(p);
                if (p.IsMain)
                    source.Ended();
                continue;
            }
            float loud = source.Mute || halted ? 0 : MathF.Max(0, source.Volume) * p.Volume;
            // Silent sources skip the calculation of distance and direction. That saves much: an engine has many recordings,
            // of which most are silent at any time.
            if (silent || loud == 0)
            {
                p.Left = p.Right = p.Parting = 0;
                p.Distance = float.NaN;
                Drop(p);
                continue;
            }
            (float gain, float cutoff) = Mixer.Level(source.Group);
            gain *= loud;
            (float left, float right) = source.Heard(ears, turned);
            (p.Left, p.Right) = (left * gain, right * gain);
            Follow(p, ears);
            p.Openness = 1 - MathF.Exp(-MathF.Tau * cutoff / Rate);
            if (cutoff >= MixerGroup.OpenCutoff)
                p.Openness = 1;
            if (p.Loudness > Silence)
                loudest.Add(p);
            else
                Drop(p);
        }
        if (loudest.Count > Voices)
        {
            loudest.Sort(static (a, b) => b.Loudness.CompareTo(a.Loudness));
            for (int i = Voices; i < loudest.Count; i++)
                Drop(loudest[i]);
        }
        for (int i = 0; i < Math.Min(Voices, loudest.Count); i++)
            Direct(loudest[i]);
    }

    static void Follow(Playing p, Vector3 ears)
    {
        float distance = Vector3.Distance(p.Source.Position, ears);
        float parting = (distance - p.Distance) / Clock.Delta;
        // If the distance changes faster than any vehicle drives, the camera has jumped, and there is no Doppler effect.
        if (!(MathF.Abs(parting) < FastestVehicle))
            parting = 0;
        p.Parting += (parting * p.Source.SpatialBlend - p.Parting) * 0.2f;
        p.Distance = distance;
    }

    /// <summary>
    /// Advances the playback position of a sound that isn't mixed at present. Returns false when the sound has ended.
    /// </summary>
    static bool KeepTime(Playing p)
    {
        int length = p.Clip.Frames;
        if (!p.HasBegun)
            return p.HasBegun = length > 0;
        p.Stream = null;
        p.Place += Clock.RealDelta * p.Clip.Rate * MathF.Max(0, p.Source.Pitch) * p.Shift;
        if (p.Place < length)
            return true;
        p.Place %= length;
        return p.Loops;
    }

    static void Direct(Playing p)
    {
        Voice? voice = p.Voice;
        bool fresh = voice is null;
        if (fresh)
        {
            // The sound device can't wait for a clip that is still being decoded, so such a sound begins a moment later.
            if (IsOpen && !p.IsReady)
            {
                p.HasBegun = false;
                return;
            }
            voice = Array.Find(voices, static v => v.State == Voice.Free);
            if (voice is null)
                return;
            (voice.Clip, voice.Echoes) = (p.Clip, p.Source.SpatialBlend > 0);
            voice.Timbre = p.Source.Timbre;
            (voice.Stream, p.Stream) = (p.Stream ?? p.OpenStream(), null);
            p.Voice = voice;
        }
        voice!.Loop = p.Loops;
        voice.Speed = Math.Clamp(p.Source.Pitch, 0, 8) * p.Shift * p.Clip.Rate / Rate;
        (voice.LeftGoal, voice.RightGoal) = (p.Left, p.Right);
        voice.Openness = p.Openness;
        if (fresh)
            // Fade in a sound that loops or starts in its middle, as it would click otherwise. A sound that starts at its
            // beginning isn't faded in, so that it stays crisp.
            voice.Start(p.Place, p.Place > 0 || p.Loops);
    }

    /// <summary>
    /// Mixes the next part of all playing sounds into stereo samples, 48,000 a second. The sound device asks for it; tests
    /// and recordings call it when no device is open.
    /// </summary>
    public static void Mix(Span<float> stereo)
    {
        unmixed = 0;
        stereo.Clear();
        foreach (Voice voice in voices)
            if (voice.Echoes)
                voice.Mix(stereo);
        echo.AddTo(stereo);
        foreach (Voice voice in voices)
            if (!voice.Echoes)
                voice.Mix(stereo);
        // Sums that are too loud are compressed softly instead of being cut off, which would crackle.
        foreach (ref float s in stereo)
        {
            float a = MathF.Abs(s);
            if (a > 0.7f)
                s = MathF.CopySign(0.7f + 0.3f * MathF.Tanh((a - 0.7f) / 0.3f), s);
        }
    }
}
