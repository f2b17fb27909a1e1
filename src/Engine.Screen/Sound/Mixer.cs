namespace Vostrane.Engine;

/// <summary>
/// Groups of sounds, each with a volume in decibels, and snapshots: named sets of volumes for all groups, to blend between.
/// Sounds/mixer.txt lists them.
/// </summary>
public static class Mixer
{
    /// <summary>The lowest volume in decibels, which means off.</summary>
    public const float Off = -80;

    const string SnapshotMark = "snapshot ";

    static readonly Dictionary<string, MixerGroup> groups = [];
    static readonly Dictionary<string, Dictionary<string, (float, float)>> snapshots = [];
    static double began;
    static float takes;

    static Mixer() => Read();

    static void Read()
    {
        if (Resources.FileOf("Sounds/mixer", ".txt") is not { } file)
        {
            Log.Error("Sounds/mixer.txt is missing: all sounds are equally loud");
            return;
        }
        SectionText text = SectionText.Read(file, "Sounds/mixer.txt");
        foreach (TextSection section in text.Sections)
            if (section.Name.StartsWith(SnapshotMark))
            {
                Dictionary<string, (float, float)> snapshot = [];
                foreach ((_, string group, _) in section.Entries().ToArray())
                    if (section.Numbers(group, 2) is [float volume, float cutoff])
                        snapshot[group] = (volume, cutoff);
                snapshots[section.Name[SnapshotMark.Length..]] = snapshot;
            }
            else
            {
                MixerGroup group = Group(section.Name);
                group.Volume = section.Number("volume");
                if (section.Text("through") is { Length: > 0 } through && through != section.Name)
                    group.Through = Group(through);
            }
        foreach (string problem in text.Problems)
            Log.Error(problem);
    }

    internal static void Reset()
    {
        groups.Clear();
        snapshots.Clear();
        (began, takes) = (0, 0);
        Read();
    }

    internal static MixerGroup Group(string name)
    {
        if (!groups.TryGetValue(name, out MixerGroup? group))
            groups[name] = group = new MixerGroup(name);
        return group;
    }

    /// <summary>The player's volume setting for a group, in decibels; the present snapshot changes it further.</summary>
    public static float GetVolume(string group) => Group(group).Volume;

    public static void SetVolume(string group, float decibels) =>
        Group(group).Volume = Math.Clamp(float.IsNaN(decibels) ? 0 : decibels, Off, 20);

    /// <summary>
    /// Changes the volumes of all groups to those of a snapshot over some seconds of real time, even while the game is
    /// paused.
    /// </summary>
    public static void TransitionTo(string snapshot, float seconds)
    {
        if (!snapshots.TryGetValue(snapshot, out Dictionary<string, (float, float)>? levels))
        {
            Log.Warning($"There is no mixer snapshot '{snapshot}'");
            return;
        }
        float blend = Blend;
        foreach (MixerGroup group in groups.Values)
        {
            group.From = (
                Maths.Lerp(group.From.Volume, group.To.Volume, blend),
                Maths.Lerp(group.From.Cutoff, group.To.Cutoff, blend)
            );
            group.To = levels.GetValueOrDefault(group.Name, (0, MixerGroup.OpenCutoff));
        }
        (began, takes) = (Clock.RealTime, MathF.Max(0, seconds));
    }

    static float Blend => takes <= 0 ? 1 : Maths.Clamp01((float)((Clock.RealTime - began) / takes));

    internal static (float Gain, float Cutoff) Level(string group) => Group(group).Level(Blend);
}
