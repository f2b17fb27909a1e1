namespace Vostrane.Engine;

/// <summary>A line of text to type in.</summary>
public sealed partial class InputField : Selectable
{
    string content = "";

    /// <summary>Raised whenever the text really changes, by hand or by code.</summary>
    public event Action<string>? Changed;

    /// <summary>Enter was pressed or the field left.</summary>
    public event Action<string>? Ended;

    /// <summary>Gets the text so far, the place and the typed character; answers the character to take, or '\0' for none.</summary>
    public Func<string, int, char, char>? Check { get; set; }

    public int MaxLength { get; set; } = 200;

    /// <summary>Shown while it is empty.</summary>
    public string Hint { get; set; } = "";

    public string Content
    {
        get => content;
        set
        {
            if (content == value)
                return;
            content = value;
            Changed?.Invoke(value);
        }
    }

    void End() => Ended?.Invoke(content);
}
