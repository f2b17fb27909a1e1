namespace Vostrane.Game;

/// <summary>Shows an explanation of the control that is pointed at or has the focus.</summary>
sealed class Explainer : Component
{
    public Text Heading { get; set; } = null!;

    public Text Body { get; set; } = null!;

    /// <summary>Raised when the panel begins to explain another control, which is passed to the event's handlers.</summary>
    public event Action<Selectable>? Turned;

    Selectable? shown;

    protected override void OnFrame()
    {
        if (Engine.Interface.Pointed is { Explanation: not "" } now && !ReferenceEquals(now, shown))
            Explain(now);
    }

    public void Explain(Selectable control)
    {
        shown = control;
        (string name, string body) = (control.Explanation, "");
        if (name.IndexOf('\n') is > 0 and int end)
            (name, body) = (name[..end], name[(end + 1)..]);
        (Heading.Content, Body.Content) = (name, body);
        Turned?.Invoke(control);
    }
}
