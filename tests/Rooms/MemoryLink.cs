using Vostrane.Rooms;

namespace Vostrane.Tests;

/// <summary>A connection without a network: what goes in comes out at once.</summary>
sealed class MemoryLink : Link
{
    static int machines;
    MemoryLink other = null!;
    bool closed;

    /// <summary>The connection has died, and neither end knows yet: nothing arrives any more.</summary>
    public bool IsDead { get; set; }

    /// <summary>Whether the line can hardly carry more.</summary>
    public bool IsFull { get; set; }

    public override bool IsBusy => IsFull;

    /// <summary>What came in before this end began to receive.</summary>
    Queue<byte[]>? early = [];

    /// <summary>The two ends of one. Each player is on a machine of his own unless its name is given.</summary>
    public static (MemoryLink, MemoryLink) Pair(string? origin = null, string server = "")
    {
        MemoryLink a = new() { Origin = server };
        MemoryLink b = new() { other = a, Origin = origin ?? $"machine {++machines}" };
        a.other = b;
        return (a, b);
    }

    /// <summary>A connection whose ends know the server by these addresses.</summary>
    public static (MemoryLink, MemoryLink) Between(string reached, string own)
    {
        MemoryLink a = new() { Origin = reached, Server = reached };
        MemoryLink b = new()
        {
            other = a,
            Origin = "his machine",
            Server = own,
        };
        a.other = b;
        return (a, b);
    }

    public override void Start()
    {
        while (early?.TryDequeue(out byte[]? message) == true)
            Received(message);
        early = null;
    }

    public override void Send(byte[] message, bool isMomentary = false)
    {
        if (closed || IsDead || other.IsDead)
            return;
        if (other.early is { } waiting)
            waiting.Enqueue(message);
        else
            other.Received(message);
    }

    public override void Close()
    {
        if (closed)
            return;
        closed = true;
        Closed();
        other.Close();
    }
}
