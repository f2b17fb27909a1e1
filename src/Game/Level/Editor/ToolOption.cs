namespace Vostrane.Game;

/// <summary>Something that the player can set about a tool: a number between limits, or one of several choices, which have numbers too.</summary>
public sealed record ToolOption(
    string Label,
    float Min,
    float Max,
    Func<float> Get,
    Action<float> Set
)
{
    /// <summary>Names to choose from in place of a number; ids of texts unless <see cref="AreNames"/>.</summary>
    public IReadOnlyList<string> Choices { get; init; } = [];

    /// <summary>The choices are shown as they are.</summary>
    public bool AreNames { get; init; }

    /// <summary>Whether the option means something now.</summary>
    public Func<bool> IsShown { get; init; } = static () => true;

    public static ToolOption Choice(
        string label,
        IReadOnlyList<string> choices,
        Func<int> get,
        Action<int> set,
        bool areNames = false
    ) =>
        new(label, 0, choices.Count - 1, () => get(), value => set((int)value))
        {
            Choices = choices,
            AreNames = areNames,
        };
}
