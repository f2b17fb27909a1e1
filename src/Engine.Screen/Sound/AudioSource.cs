using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Plays sounds at its object's position, or equally loud everywhere.</summary>
public sealed class AudioSource : Component
{
    AudioClip? clip;

    [NotCopied]
    Playing? main;

    [NotCopied]
    double kept;

    [NotCopied]
    bool began;

    /// <summary>The sound to play. Setting another clip ends the present one.</summary>
    public AudioClip? Clip
    {
        get => clip;
        set
        {
            if (ReferenceEquals(clip, value))
                return;
            Stop();
            clip = value;
        }
    }

    public bool Loop { get; set; }

    /// <summary>The source's volume, 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    public float Pitch { get; set; } = 1;

    public bool Mute { get; set; }

    /// <summary>How much the sound depends on the object's position: 1 completely, 0 not at all, as for music.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>The distance in metres up to which the source has its full volume.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>The distance in metres beyond which the sound gets no quieter (logarithmic) or is silent (linear).</summary>
    public float MaxDistance { get; set; } = 500;

    public RollOff RollOff { get; set; }

    /// <summary>
    /// Filter that makes sounds resonate as in a vehicle's body; null for none. A change only affects sounds that start after
    /// it.
    /// </summary>
    public Timbre? Timbre { get; set; }

    /// <summary>The name of the source's mixer group.</summary>
    public string Group { get; set; } = "Game";

    /// <summary>Whether the source starts to play when it is first enabled.</summary>
    public bool PlayAtStart { get; set; }

    /// <summary>The playback position in the clip, in seconds.</summary>
    public float Time
    {
        get => clip is null ? 0 : (float)((main is null ? kept : Sound.PlaceOf(main)) / clip.Rate);
        set
        {
            if (clip is null || !float.IsFinite(value))
                return;
            double frames = Math.Clamp(value, 0, clip.Length) * clip.Rate;
            if (main is null)
                kept = frames;
            else
                Sound.Seek(main, frames);
        }
    }

    public bool IsPlaying => main is not null;

    /// <summary>Plays the clip from its start, or continues after Pause. If it is already playing, it starts again.</summary>
    public void Play()
    {
        if (clip is null || !IsActiveAndEnabled)
            return;
        if (main is not null)
            Stop();
        main = Sound.Begin(this, clip, true, 1, kept);
        kept = 0;
    }

    public void Stop()
    {
        Sound.End(main);
        main = null;
        kept = 0;
    }

    public void Pause()
    {
        if (main is null)
            return;
        double place = Sound.PlaceOf(main);
        Stop();
        kept = place;
    }

    /// <summary>
    /// Plays a clip in addition to the source's own <see cref="Clip"/>, which goes on. Several such clips can play at the
    /// same time.
    /// </summary>
    public void PlayOnce(AudioClip? clip, float volume = 1)
    {
        if (clip is not null && IsActiveAndEnabled)
            Sound.Begin(this, clip, false, volume, 0);
    }

    /// <summary>Called when <see cref="Clip"/> has ended. Sounds started by <see cref="PlayOnce"/> end without this call.</summary>
    internal void Ended() => main = null;

    protected internal override void OnEnabled()
    {
        if (PlayAtStart && !began)
            Play();
        began = true;
    }

    protected internal override void OnDisabled()
    {
        Stop();
        Sound.EndAll(this);
    }

    /// <summary>Volume at the left and right ear, 0 to 1, from distance and direction.</summary>
    internal (float Left, float Right) Heard(Vector3 ears, Quaternion turned)
    {
        // Half the power (0.7071 of the volume) on each side sounds as loud as all of it on one side.
        const float middle = 0.7071f;
        if (SpatialBlend <= 0)
            return (middle, middle);
        Vector3 way = Position - ears;
        float distance = way.Length();
        float near = MathF.Max(0.01f, MinDistance);
        float far = MathF.Max(near + 0.01f, MaxDistance);
        float fade =
            distance <= near ? 1
            : RollOff == RollOff.Linear ? MathF.Max(0, 1 - (distance - near) / (far - near))
            : near / MathF.Min(distance, far);
        float side =
            distance < 0.01f ? 0 : Vector3.Transform(way, Quaternion.Inverse(turned)).X / distance;
        // Divide the sound between both ears by its direction. Very near the source, both ears hear it equally loud, whatever
        // its direction, and neither ear ever hears nothing.
        float angle =
            (1 + side * 0.85f * Maths.Clamp01(distance / near) * SpatialBlend) * MathF.PI / 4;
        float gain = Maths.Lerp(1, fade, SpatialBlend);
        return (MathF.Cos(angle) * gain, MathF.Sin(angle) * gain);
    }
}
