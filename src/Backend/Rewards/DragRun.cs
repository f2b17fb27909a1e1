using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vostrane.Backend;

/// <summary>A run over a drag strip as the driver's game has measured it.</summary>
/// <param name="Strip">The strip's name.</param>
/// <param name="Milliseconds">The time from the launch to the finish.</param>
/// <param name="Speed">The speed at the finish in hundredths of a mile an hour.</param>
/// <param name="IsSprayed">Nitrous was used.</param>
/// <param name="Way">Metres from the start, twice a second from the launch on.</param>
public sealed record DragRun(string Strip, int Milliseconds, int Speed, bool IsSprayed, float[] Way)
{
    /// <summary>Seconds between two recorded distances of a run.</summary>
    public const float Step = 0.5f;

    /// <summary>
    /// The greatest believable acceleration of a vehicle, in metres per second squared. <see cref="Inexact"/> is the
    /// measuring error that is allowed for speeds, in metres per second.
    /// </summary>
    const float MostGain = 20;
    const float Inexact = 6;

    /// <summary>
    /// Metres by which the recorded distance may differ from the strip's length: the light barriers detect wheels, not the
    /// vehicle's centre.
    /// </summary>
    const float Tolerance = 12;

    /// <summary>Factor that converts speeds from hundredths of a mile per hour to metres per second.</summary>
    const float SpeedUnit = 0.00447f;

    public JsonNode Write() => JsonSerializer.SerializeToNode(this)!;

    internal static DragRun Read(JsonNode? written)
    {
        try
        {
            return written.Deserialize<DragRun>() is { Strip: not null, Way: not null } run
                ? run
                : throw new BackendException("There was no run");
        }
        catch (JsonException error)
        {
            throw new BackendException($"Unreadable run: {error.Message}");
        }
    }

    /// <summary>
    /// Whether a vehicle can have driven this run: the time isn't too short, the recorded distances have no jumps, and they
    /// match the final speed.
    /// </summary>
    public bool IsPossible()
    {
        DragStrip strip = DragStrip.Of(Strip);
        float seconds = Milliseconds / 1000f;
        // The game records the distance at fixed intervals, so the run's time tells how many distances there must be. One
        // more or less is allowed, as the last may be recorded just before or after the finish.
        if (
            strip.Metres == 0
            || seconds < strip.Least
            || Math.Abs(Way.Length - 1 - (int)(seconds / Step)) > 1
        )
            return false;
        float speed = 0;
        for (int i = 1; i < Way.Length; i++)
        {
            float next = (Way[i] - Way[i - 1]) / Step;
            if (!(next >= -Inexact && next <= speed + MostGain * Step + Inexact))
                return false;
            speed = next;
        }
        float atFinish = Speed * SpeedUnit;
        float left = seconds - (Way.Length - 1) * Step;
        return MathF.Abs(Way[0]) < Tolerance
            && MathF.Abs(Way[^1] + left * atFinish - strip.Metres) < Tolerance + left * MostGain
            && atFinish <= speed + MostGain * Step + Inexact;
    }
}
