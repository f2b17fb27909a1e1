using System.Collections;

namespace Vostrane.Engine;

/// <summary>A running iterator: the handle to stop it by or to wait for.</summary>
public sealed class Routine
{
    internal readonly Component? owner;
    internal readonly IEnumerator steps;
    internal readonly string? name;
    internal object? waitingFor;
    internal double until;
    internal int sinceFrame;
    internal bool inside;

    /// <summary>The inner iterator that this routine has yielded; it ends together with the routine.</summary>
    internal Routine? part;

    internal Routine(Component? owner, IEnumerator steps, string? name)
    {
        this.owner = owner;
        this.steps = steps;
        this.name = name;
    }

    /// <summary>Ended by itself, stopped, or failed.</summary>
    public bool IsDone { get; internal set; }
}
