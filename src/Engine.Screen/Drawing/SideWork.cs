namespace Vostrane.Engine;

/// <summary>
/// A part of a frame's work that runs on another thread. If no thread has started it when the result is needed, the caller
/// does the work itself.
/// </summary>
sealed class SideWork(Action work) : IThreadPoolWorkItem
{
    const int Done = 0;
    const int Wanted = 1;
    const int Begun = 2;

    readonly object gate = new();
    int state;

    public void Begin()
    {
        Volatile.Write(ref state, Wanted);
        ThreadPool.UnsafeQueueUserWorkItem(this, false);
    }

    /// <summary>Waits until the work is done, or does it here if no thread has begun.</summary>
    public void End()
    {
        if (TryDo())
            return;
        lock (gate)
            while (state == Begun)
                Monitor.Wait(gate);
    }

    /// <summary>
    /// Called by the thread pool: does the work unless the caller has already done it. A call may come so late that this
    /// object already holds the next frame's work; then it does that.
    /// </summary>
    void IThreadPoolWorkItem.Execute() => TryDo();

    bool TryDo()
    {
        if (Interlocked.CompareExchange(ref state, Begun, Wanted) != Wanted)
            return false;
        work();
        lock (gate)
        {
            state = Done;
            Monitor.PulseAll(gate);
        }
        return true;
    }
}
