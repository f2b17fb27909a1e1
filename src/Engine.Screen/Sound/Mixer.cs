namespace Vostrane.Engine;

/// <summary>The groups that sounds go through, each with its volume in decibels, and named settings of all of them to blend between.</summary>
public static class Mixer
{
    /// <summary>The quietest volume: off.</summary>
    public const float Off = -80;

    /// <summary>The player's volume of a group, in decibels; snapshots come on top.</summary>
    public static float GetVolume(string group) => 0;

    public static void SetVolume(string group, float decibels) { }

    /// <summary>Moves all groups to a named snapshot over some real seconds, also while the game is paused.</summary>
    public static void TransitionTo(string snapshot, float seconds) { }

    public static string Snapshot { get; private set; } = "";
}
