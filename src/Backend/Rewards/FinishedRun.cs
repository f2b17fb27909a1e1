using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vostrane.Backend;

/// <summary>A finished mission, with the results on which its gold and rare parts depend.</summary>
/// <param name="Reward">The points that the mission pays, which grow with its difficulty.</param>
public sealed record FinishedRun(RunKind Kind, int Reward)
{
    /// <summary>The time that the player took, in seconds. The time to beat is <see cref="Target"/>.</summary>
    public int Seconds { get; init; }
    public int Target { get; init; }

    /// <summary>Time limit in seconds, after which the mission would have been lost.</summary>
    public int Limit { get; init; }

    /// <summary>The player's rank among his rivals: 1 for the winner, 0 if he didn't finish.</summary>
    public int Place { get; init; }
    public int Rivals { get; init; }

    /// <summary>The number of rivals that the player destroyed.</summary>
    public int Kills { get; init; }

    /// <summary>
    /// Whether the player's engine was at most one upgrade level above the level of his rivals. Otherwise a win brings no
    /// rare parts.
    /// </summary>
    public bool IsFair { get; init; }

    /// <summary>Whether the whole run was driven with realistic damage.</summary>
    public bool IsDamageReal { get; init; }

    /// <summary>Whether the mission was the event of the day.</summary>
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
