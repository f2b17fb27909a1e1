namespace Vostrane.Game;

/// <summary>
/// An option of an editor tool that the player can set: a number within limits, or one of several choices, which are
/// numbered.
/// </summary>
public sealed record ToolOption(
    string Label,
    float Min,
    float Max,
    Func<float> Get,
    Action<float> Set
)
{
    /// <summary>Text ids of the choices, if the option is a choice instead of a number.</summary>
    public IReadOnlyList<string> Choices { get; init; } = [];

    /// <summary>
    /// Whether the choices are models, to be shown as pictures. An empty string among the choices stands for all models
    /// together.
    /// </summary>
    public bool ArePictures { get; init; }

    /// <summary>For pictures: whether a choice is shown, by its index, while the player doesn't search for anything.</summary>
    public Func<int, bool> IsUsual { get; init; } = static _ => true;

    /// <summary>The option's number can only be set to multiples of this; 0 allows any number.</summary>
    public float Step { get; init; }

    /// <summary>Whether the option is a switch that can only be on or off.</summary>
    public bool IsSwitch { get; init; }

    /// <summary>Whether the option is a button that runs an action.</summary>
    public bool IsButton { get; init; }

    /// <summary>Explanation shown while the mouse is over the option; empty if its name says it all.</summary>
    public string Help { get; init; } = "";

    /// <summary>For a button: the folder on the player's computer that it opens. Empty if it does something else.</summary>
    public string Folder { get; init; } = "";

    /// <summary>The option is shown only while this is true.</summary>
    public Func<bool> IsShown { get; init; } = static () => true;

    public static ToolOption Choice(
        string label,
        IReadOnlyList<string> choices,
        Func<int> get,
        Action<int> set
    ) =>
        new(label, 0, choices.Count - 1, () => get(), value => set((int)value))
        {
            Choices = choices,
        };

    public static ToolOption Switch(string label, Func<bool> get, Action<bool> set) =>
        new(label, 0, 1, () => get() ? 1 : 0, value => set(value > 0)) { IsSwitch = true };

    public static ToolOption Button(string label, Action act) =>
        new(label, 0, 0, static () => 0, _ => act()) { IsButton = true };
}
