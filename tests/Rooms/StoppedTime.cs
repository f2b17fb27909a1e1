/*
 * Keeps a clock that stands still until Pass is called. Timers made by CreateTimer enter one list,
 * and Pass moves the clock from one due alarm to the next, running the callbacks on the caller's
 * own thread before it returns.
 */
namespace Vostrane.Tests;

/// <summary>Time that goes on only when a test says so.</summary>
sealed class StoppedTime : TimeProvider
{
    readonly List<Alarm> alarms = [];
    DateTimeOffset now = DateTimeOffset.UnixEpoch + TimeSpan.FromDays(20_000);

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override DateTimeOffset GetUtcNow() => now;

    public override long GetTimestamp() => now.Ticks;

    public override ITimer CreateTimer(
        TimerCallback callback,
        object? state,
        TimeSpan dueTime,
        TimeSpan period
    )
    {
        Alarm alarm = new(this, () => callback(state));
        alarm.Change(dueTime, period);
        alarms.Add(alarm);
        return alarm;
    }

    public void Pass(double seconds)
    {
        DateTimeOffset end = now + TimeSpan.FromSeconds(seconds);
        // The search starts afresh on each turn, so a timer that a callback adds, changes or
        // disposes of counts at once. A timer due after 2 s with a period of 2 s rings at 2 and 4
        // during Pass(5).
        while (alarms.Where(a => a.Next <= end).MinBy(static a => a.Next) is { } first)
        {
            now = first.Next > now ? first.Next : now;
            first.Ring();
        }
        now = end;
    }

    sealed class Alarm(StoppedTime time, Action act) : ITimer
    {
        TimeSpan period;
        public DateTimeOffset Next = DateTimeOffset.MaxValue;

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            this.period = period;
            Next =
                dueTime == Timeout.InfiniteTimeSpan ? DateTimeOffset.MaxValue : time.now + dueTime;
            return true;
        }

        public void Ring()
        {
            // Set before the callback runs, so that a Change or Dispose within it has the last
            // word.
            Next = period > TimeSpan.Zero ? Next + period : DateTimeOffset.MaxValue;
            act();
        }

        public void Dispose() => time.alarms.Remove(this);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
