namespace Vostrane.Game;

/// <summary>What sounds come through: the air, a cab, a pause.</summary>
public static class MixerStates
{
    public const string Paused = "paused";
    public const string Transition = "transition";
    public const string Interior = "interior";
    public const string InteriorNoisy = "interiorNoisy";
    public const string Exterior = "exterior";

    /// <summary>What is heard while the game runs.</summary>
    public static string Active { get; internal set; } = Exterior;
}
