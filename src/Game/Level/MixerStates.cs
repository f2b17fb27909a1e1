namespace Vostrane.Game;

/// <summary>
/// Names of the mixer's states. Each filters all sounds in its own way, for example as heard outside, in a cab or during a
/// pause.
/// </summary>
public static class MixerStates
{
    public const string Paused = "paused";
    public const string Transition = "transition";
    public const string Interior = "interior";
    public const string InteriorNoisy = "interiorNoisy";
    public const string Exterior = "exterior";

    /// <summary>Mixer state of the present view, to which the sound returns after a pause.</summary>
    public static string Active { get; internal set; } = Exterior;
}
