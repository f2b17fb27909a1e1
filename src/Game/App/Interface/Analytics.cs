namespace Vostrane.Game;

/// <summary>What players do, as named events. No service takes them: the latest are kept for whoever looks into a fault.</summary>
public static class Analytics
{
    const int Kept = 200;

    static readonly Queue<string> events = new();

    public static IReadOnlyCollection<string> Events => events;

    public static void DesignEvent(string id, float? value = null)
    {
        if (events.Count == Kept)
            events.Dequeue();
        events.Enqueue(value is { } v ? FormattableString.Invariant($"{id} {v}") : id);
    }
}
