using System.Collections;

namespace Vostrane.Engine;

/// <summary>A running coroutine. Use it to stop the coroutine, or to wait for its end.</summary>
public sealed class Routine
{
    internal readonly Component? owner;
    internal readonly IEnumerator steps;
    internal readonly string? name;
    internal object? waitingFor;
    internal double until;
    internal int sinceFrame;
    internal bool inside;

    /// <summary>
    /// Another routine that this one has yielded, and whose end it waits for. If this routine is stopped, the other one is
    /// too.
    /// </summary>
    internal Routine? part;

    internal Routine(Component? owner, IEnumerator steps, string? name)
    {
        this.owner = owner;
        this.steps = steps;
        this.name = name;
    }

    /// <summary>Whether the routine has finished, was stopped, or has failed.</summary>
    public bool IsDone { get; internal set; }
}
