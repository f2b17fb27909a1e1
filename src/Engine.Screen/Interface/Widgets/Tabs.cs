namespace Vostrane.Engine;

/// <summary>A strip of names of which one is chosen; each may show a page.</summary>
public sealed partial class Tabs : Selectable
{
    int value;

    /// <summary>Raised whenever the choice really changes, by hand or by code.</summary>
    public event Action<int>? Changed;

    public List<string> Names { get; } = [];

    /// <summary>Pages in the order of the names; only the chosen one is active.</summary>
    public List<GameObject> Pages { get; } = [];

    public int Value
    {
        get => value;
        set
        {
            int kept = Math.Clamp(value, 0, Math.Max(0, Names.Count - 1));
            if (kept == this.value)
                return;
            this.value = kept;
            for (int i = 0; i < Pages.Count; i++)
                Pages[i].Active = i == kept;
            Changed?.Invoke(kept);
        }
    }
}
