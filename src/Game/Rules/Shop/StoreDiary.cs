namespace Vostrane.Game;

/// <summary>Log of the purchases made or restored since the game was started, for a letter to support.</summary>
public sealed class StoreDiary
{
    readonly List<string> lines = [];

    public IEnumerable<string> Lines => lines;

    /// <summary>
    /// True after a failed purchase, or a failed restoring of purchases, that the player hasn't written to support about yet.
    /// </summary>
    public bool HasTrouble { get; private set; }

    internal void Note(string line) => lines.Add($"{DateTime.UtcNow:HH:mm:ss} {line}");

    internal void Fail(string line)
    {
        Note(line);
        HasTrouble = true;
    }

    /// <summary>Marks the problem as reported, after the player has written to support.</summary>
    public void Close() => HasTrouble = false;
}
