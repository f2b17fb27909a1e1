/*
 * Plays made-up and recorded clips through the static Loop and Sound and judges the samples that
 * come out, or the time a source has reached. A test makes a looping source, changes it, then runs
 * one frame and mixes a span of stereo sound, in that order. Loop is shared by the whole process,
 * so it is reset before a test starts.
 */
namespace Vostrane.Tests;

public sealed class SoundTests
{
    /// <summary>One second that rises from 0 to 1, so that a sample tells its own place.</summary>
    static readonly AudioClip ramp = new([.. Enumerable.Range(0, 48000).Select(i => i / 48000f)]);

    /// <summary>
    /// A constant level: what changes in the output comes from gain, not from the place in the
    /// clip.
    /// </summary>
    static readonly AudioClip steady = new([.. Enumerable.Repeat(0.5f, 48000)]);

    public SoundTests() => Loop.Reset();

    /// <summary>
    /// Looping lets a test play longer than a clip of one second, and the group is the one whose
    /// volume the mixer test turns.
    /// </summary>
    static AudioSource Source(string name, AudioClip clip)
    {
        AudioSource source = new GameObject(name).Add<AudioSource>();
        (source.Clip, source.Loop, source.Group) = (clip, true, "Test");
        return source;
    }

    /// <summary>
    /// The frame stands for 1/60 s whatever is asked; the length of the buffer decides how far the
    /// sources play. The last pair is returned, which is the state at the end of the span.
    /// </summary>
    static (float Left, float Right) Hear(float seconds = 0.1f)
    {
        // The cast comes before the doubling, so the buffer holds whole pairs of left and right.
        float[] sound = new float[(int)(seconds * Sound.Rate) * 2];
        Loop.RunFrame(1 / 60f);
        Sound.Mix(sound);
        return (sound[^2], sound[^1]);
    }

    [Fact]
    public void PositionDistanceAndGroupDecideWhatTheEarsHear()
    {
        new GameObject("Ears").Add<AudioListener>();
        AudioSource source = Source("Engine", steady);
        (source.SpatialBlend, source.MinDistance, source.MaxDistance) = (1, 2, 20);
        source.Position = new Vector3(2, 0, 0);
        source.Play();
        (float left, float right) = Hear();
        Assert.True(right > left * 3 && left > 0, $"{left} {right}");

        // Beyond MinDistance the level falls as 2 / 8, to a quarter.
        source.Position = new Vector3(8, 0, 0);
        Assert.Equal(right / 4, Hear().Right, 0.01f);
        source.RollOff = RollOff.Linear;
        // Linear roll-off ends at MaxDistance, 20, so 21 is silent.
        source.Position = new Vector3(21, 0, 0);
        Assert.Equal(0, Hear().Right, 0.001f);

        source.Position = new Vector3(2, 0, 0);
        // -6.02 dB is a factor of 10^(-6.02 / 20), about one half.
        Mixer.SetVolume("Test", -6.02f);
        Assert.Equal(right / 2, Hear().Right, 0.01f);
        Mixer.SetVolume("Test", Mixer.Off);
        Assert.Equal(0, Hear().Right, 0.001f);
        Mixer.SetVolume("Test", 0);
        Assert.Equal(right, Hear().Right, 0.01f);
    }

    [Fact]
    public void MusicFadesWhenItsLevelGoes()
    {
        // 96000 samples in two channels are one second.
        AudioSource music = Source("Music", new([.. Enumerable.Repeat(0.5f, 96000)], 2));
        music.Play();
        float before = Hear().Left;
        GameObject.Destroy(music.Object);
        Hear();
        // The second tenth of a second after the end must lie between full level and silence, so
        // the music is neither cut off nor left running.
        Assert.InRange(Hear().Left, before * 0.2f, before * 0.8f);
        for (int i = 0; i < 20; i++)
            Hear();
        Assert.Equal(0, Hear().Left, 0.0001f);
    }

    [Fact]
    public void WhatPassesByIsHigherBeforeAndLowerBehind()
    {
        new GameObject("Ears").Add<AudioListener>();
        AudioSource source = Source("Engine", ramp);
        source.SpatialBlend = 1;
        source.Play();
        // Half a unit a frame is 30 units a second. Coming nearer, pitch is 343 / (343 - 30), so
        // half a second covers about 0.548 s of the clip; going away it is 343 / (343 + 30), about
        // 0.46 s.
        Assert.Equal(0.5f * 343 / 313, HalfASecond(-60), 0.01f);
        // A jump from one place to another is no speed.
        Assert.Equal(0.5f * 343 / 373, HalfASecond(20), 0.01f);

        float HalfASecond(float from)
        {
            float before = 0;
            for (int frame = 0; frame < 60; frame++)
            {
                // The first 30 frames let the speed settle after the jump; the other 30 are the
                // half second that is measured.
                if (frame == 30)
                    before = source.Time;
                source.Position = new Vector3(0, 0, from + frame * 0.5f);
                Hear(1 / 60f);
            }
            // The clip loops after one second: from 0.8 to 0.3 is -0.5, which becomes 0.5.
            return (source.Time - before + 1) % 1;
        }
    }

    [Fact]
    public void PitchPauseAndSeekingMoveThroughTheClip()
    {
        AudioSource source = Source("Loop", ramp);
        source.Pitch = 2;
        source.Play();
        Hear(0.2f);
        Assert.Equal(0.4f, source.Time, 0.001f);
        source.Pause();
        Hear();
        Assert.False(source.IsPlaying);
        Assert.Equal(0.4f, source.Time, 0.001f);
        source.Play();
        Hear(0.1f);
        Assert.Equal(0.6f, source.Time, 0.001f);
        // At pitch 2, a tenth of a second leads from 0.9 to 1.1, which wraps to 0.1.
        source.Time = 0.9f;
        Hear(0.1f);
        Assert.Equal(0.1f, source.Time, 0.001f);

        source.Stop();
        source.Loop = false;
        source.Play();
        // This asks for 1.2 s of a clip of one second; one more frame runs before the source is
        // asked whether it still plays.
        Hear(0.6f);
        Loop.RunFrame(1 / 60f);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void OnlyTheLoudestAreMixedAndTheOthersKeepTime()
    {
        List<AudioSource> all = [];
        for (int i = 0; i < 200; i++)
        {
            all.Add(Source("Crowd", ramp));
            // Volumes rise from 0.001 to 0.2, so number 10 is among the quietest and number 199 is
            // the loudest.
            all[i].Volume = 0.001f * (i + 1);
            all[i].Play();
        }
        for (int i = 0; i < 30; i++)
            Hear(1 / 60f);
        Assert.Equal(36, Sound.VoicesInUse);
        Assert.Equal(0.5f, all[10].Time, 0.04f);
        Assert.Equal(0.5f, all[199].Time, 0.04f);
        // Now the loudest, it must go on from 0.5 s and not begin anew.
        all[10].Volume = 1;
        Hear();
        Assert.Equal(0.6f, all[10].Time, 0.04f);
    }

    [Fact]
    public void AFileSaysItsLengthBeforeItIsUnpacked()
    {
        string folder = Path.Combine(Resources.Folder, "Sounds");
        AudioClip clip = AudioClip.Read(Path.Combine(folder, "Impacts", "landingBig.ogg"));
        Assert.InRange(clip.Length, 0.1f, 10);
        Assert.Equal(clip.Frames * clip.Channels, clip.Samples.Length);
        Assert.InRange(clip.Samples.Max() / AudioClip.Loudest, 0.05f, 1.1f);
        Assert.Throws<InvalidDataException>(() =>
            AudioClip.Read(Path.Combine(folder, "mixer.txt"))
        );
    }

    /// <summary>Seconds into a sound of 24 seconds: near its start, in its middle and over its end into its beginning.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.7f)]
    [InlineData(12.3f)]
    [InlineData(-0.25f)]
    public void ALongSoundIsTheSameWhileItUnpacks(float from)
    {
        AudioClip packed = AudioClip.Read(
            Path.Combine(Resources.Folder, "Sounds", "Ambience", "crowd.ogg")
        );
        AudioClip whole = new(
            [.. packed.Samples.Select(static s => s / AudioClip.Loudest)],
            packed.Channels
        );
        float[] expected = Play(whole);
        // Silence on both sides would make the comparison below pass for nothing.
        Assert.InRange(expected.Max(), 0.001f, 1);
        float[] heard = Play(packed);
        Assert.InRange(expected.Zip(heard, static (a, b) => MathF.Abs(a - b)).Max(), 0, 0.0002f);

        float[] Play(AudioClip clip)
        {
            Loop.Reset();
            AudioSource source = Source("Crowd", clip);
            source.Play();
            // A negative start counts from the end: -0.25 leaves a quarter of a second before the
            // loop. The buffer holds half a second in stereo, so the other quarter comes from the
            // beginning.
            source.Time = from < 0 ? clip.Length + from : from;
            float[] sound = new float[Sound.Rate];
            Loop.RunFrame(1 / 60f);
            Sound.Mix(sound);
            return sound;
        }
    }
}
