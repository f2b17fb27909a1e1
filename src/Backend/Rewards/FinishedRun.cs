using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vostrane.Backend;

/// <summary>A finished run, as far as gold and rare parts go by it.</summary>
/// <param name="Reward">The points that the run is worth, which grow with its difficulty.</param>
public sealed record FinishedRun(RunKind Kind, int Reward)
{
    /// <summary>The time taken and the time to beat, in seconds.</summary>
    public int Seconds { get; init; }
    public int Target { get; init; }

    /// <summary>Seconds after which the run would have been lost.</summary>
    public int Limit { get; init; }

    /// <summary>The place against rivals: 1 for the winner, 0 if the player didn't finish.</summary>
    public int Place { get; init; }
    public int Rivals { get; init; }

    /// <summary>Rivals that the player destroyed.</summary>
    public int Kills { get; init; }

    /// <summary>The player was hardly better equipped than his rivals.</summary>
    public bool IsFair { get; init; }

    /// <summary>Whether the whole run was driven with realistic damage.</summary>
    public bool IsDamageReal { get; init; }

    /// <summary>Whether the run was the day's event.</summary>
    public bool IsDaily { get; init; }

    public JsonNode Write() => JsonSerializer.SerializeToNode(this)!;

    internal static FinishedRun Read(JsonNode? written)
    {
        try
        {
            return written.Deserialize<FinishedRun>()
                ?? throw new BackendException("There was no run");
        }
        catch (JsonException error)
        {
            throw new BackendException($"Unreadable run: {error.Message}");
        }
    }
}
