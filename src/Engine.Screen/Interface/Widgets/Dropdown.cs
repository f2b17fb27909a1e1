namespace Vostrane.Engine;

/// <summary>Picks one of several texts from a list that opens.</summary>
public sealed partial class Dropdown : Selectable
{
    int value;

    /// <summary>Raised whenever the choice really changes, by hand or by code.</summary>
    public event Action<int>? Changed;

    public List<string> Options { get; } = [];

    public int Value
    {
        get => value;
        set
        {
            int kept = Math.Clamp(value, 0, Math.Max(0, Options.Count - 1));
            if (kept == this.value)
                return;
            this.value = kept;
            Changed?.Invoke(kept);
        }
    }

    /// <summary>Changes it without telling anyone.</summary>
    public void SetSilently(int value) =>
        this.value = Math.Clamp(value, 0, Math.Max(0, Options.Count - 1));
}
