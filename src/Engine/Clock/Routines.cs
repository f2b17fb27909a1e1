using System.Collections;

namespace Vostrane.Engine;

/// <summary>Continues each coroutine as soon as what it waits for has happened.</summary>
static class Routines
{
    static readonly List<Routine> running = [];
    static readonly List<Routine> pass = [];

    public static Routine Start(Component owner, IEnumerator steps, string? name)
    {
        Routine routine = new(owner, steps, name);
        if (owner.destroyed || !owner.Object.ActiveInHierarchy)
        {
            Log.Warning(
                $"{owner.GetType().Name} on '{owner.Object.Name}' started a routine while its object was not active"
            );
            routine.IsDone = true;
            return routine;
        }
        return Begin(routine);
    }

    public static Routine StartFree(IEnumerator steps) => Begin(new Routine(null, steps, null));

    static Routine Begin(Routine routine)
    {
        running.Add(routine);
        Advance(routine);
        return routine;
    }

    public static void Stop(Routine? routine)
    {
        if (routine is null || routine.IsDone)
            return;
        routine.IsDone = true;
        Stop(routine.part);
        // A coroutine may stop itself. Its iterator can't be disposed while its own code runs, so this is done as soon as
        // that code returns.
        if (!routine.inside)
            Dispose(routine);
    }

    public static void Stop(Component owner, string name)
    {
        foreach (Routine r in running.ToArray())
            if (ReferenceEquals(r.owner, owner) && r.name == name)
                Stop(r);
    }

    public static void StopAll(Component owner)
    {
        foreach (Routine r in running.ToArray())
            if (ReferenceEquals(r.owner, owner))
                Stop(r);
    }

    /// <summary>Stops routines whose component was destroyed or whose object was switched off.</summary>
    public static void StopInactive()
    {
        for (int i = 0; i < running.Count; i++)
            if (HasEnded(running[i].owner))
                Stop(running[i]);
    }

    static bool HasEnded(Component? owner) =>
        owner is not null && (owner.destroyed || !owner.owner.ActiveInHierarchy);

    static void Dispose(Routine routine)
    {
        try
        {
            (routine.steps as IDisposable)?.Dispose();
        }
        catch (Exception e)
        {
            Log.Error(Describe(routine), e);
        }
    }

    static string Describe(Routine r) =>
        r.owner is null
            ? "A routine"
            : $"A routine of {r.owner.GetType().Name} on '{r.owner.owner.Name}'";

    static void Advance(Routine routine)
    {
        routine.inside = true;
        bool more = false;
        try
        {
            more = routine.steps.MoveNext();
        }
        catch (Exception e)
        {
            Log.Error(Describe(routine), e);
        }
        routine.inside = false;
        if (!more || routine.IsDone)
        {
            bool stopped = routine.IsDone;
            routine.IsDone = true;
            if (stopped || !more)
                Dispose(routine);
            return;
        }
        object? current = routine.steps.Current;
        routine.part = null;
        if (current is IEnumerator inner)
            current = routine.part = routine.owner is null
                ? StartFree(inner)
                : Start(routine.owner, inner, null);
        routine.waitingFor = current;
        routine.sinceFrame = Clock.Frame;
        if (current is Wait wait)
            routine.until =
                wait.seconds + (wait.kind == Wait.Kind.RealSeconds ? Clock.RealTime : Clock.Time);
    }

    /// <summary>Continues the routines whose wait is over.</summary>
    /// <param name="point">
    /// The point in the frame that has been reached, such as its end. Null means after the components' frame methods, where
    /// most routines continue.
    /// </param>
    public static void Run(Wait.Kind? point)
    {
        pass.Clear();
        pass.AddRange(running);
        foreach (Routine r in pass)
            if (!r.IsDone && !HasEnded(r.owner) && IsOver(r, point))
                Advance(r);
        // Continue routines until none is left that waited for another one. Each routine that ends here can release the next,
        // and all of them must continue in this same pass.
        for (bool again = true; again; )
        {
            again = false;
            foreach (Routine r in pass)
                if (
                    !r.IsDone
                    && r.waitingFor is Routine { IsDone: true }
                    && r.sinceFrame != Clock.Frame
                    && !HasEnded(r.owner)
                )
                {
                    Advance(r);
                    again = true;
                }
        }
        running.RemoveAll(static r => r.IsDone);
    }

    static bool IsOver(Routine r, Wait.Kind? point)
    {
        if (r.waitingFor is Wait { kind: Wait.Kind.PhysicsStep or Wait.Kind.EndOfFrame } special)
            return special.kind == point;
        if (point is not null)
            return false;
        return r.waitingFor switch
        {
            Routine other => other.IsDone,
            Loading loading => loading.IsDone,
            Wait { kind: Wait.Kind.Seconds } => r.sinceFrame != Clock.Frame
                && Clock.Time >= r.until - 1e-6,
            Wait { kind: Wait.Kind.RealSeconds } => r.sinceFrame != Clock.Frame
                && Clock.RealTime >= r.until - 1e-6,
            Wait { condition: { } condition } => condition(),
            _ => r.sinceFrame != Clock.Frame,
        };
    }

    public static void Reset() => running.Clear();
}
