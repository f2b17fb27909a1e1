using System.Diagnostics;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>
/// The game's connection to the server for multiplayer rooms. It is created when the player first connects to a server, and
/// carries the remote calls and the states of all objects with a <see cref="NetworkView"/>.
/// </summary>
[Order(-1850)]
public sealed class RoomConnection : Component
{
    /// <summary>Network event codes from this one on belong to objects with a <see cref="NetworkView"/>.</summary>
    const byte CallCode = 200;
    const byte StateCode = 201;
    const byte OwnerCode = 202;
    const byte RemovalCode = 203;

    /// <summary>
    /// Greatest number of calls that are kept from one player: for objects that aren't ready here yet, or because his calls
    /// have taken too much time.
    /// </summary>
    const int MostEarly = 48;

    /// <summary>
    /// Longest time that the game spends on the room's messages in each frame. Messages that are left over wait for the next
    /// frame.
    /// </summary>
    static readonly TimeSpan longestHearing = TimeSpan.FromMilliseconds(8);

    /// <summary>Seconds after joining during which the server repeats earlier events of the room.</summary>
    const double LongestPast = 5;

    /// <summary>
    /// How many times a second this game sends the state of the objects that its player controls, such as the position of his
    /// vehicle.
    /// </summary>
    public int SerializationRate { get; set; } = 20;

    /// <summary>Seconds for which they are kept, so that nobody can fill this game's memory with them.</summary>
    const double LongestEarly = 60;

    readonly List<(int View, int Sender, string Routine, object?[] Values, double Until)> early =
    [];
    double nextState;
    int lastView;

    /// <summary>
    /// The newest states of other players' objects, by view id. Each object takes only one per frame, however many arrive.
    /// </summary>
    readonly Dictionary<int, object?[]> states = [];

    public static RoomConnection? Current
    {
        get => field.Living();
        private set;
    }

    /// <summary>Time in seconds on the clock that all players of the room share, taken once per frame.</summary>
    public double Time { get; private set; }

    /// <summary>Game seconds that pass in this game per real second; less than 1 if the machine can't keep up.</summary>
    public float Pace { get; private set; } = 1;

    /// <summary>
    /// Time in seconds at the current physics step, on the clock that all players of the room share. (<see cref="Time"/> is
    /// the same for the current frame.)
    /// </summary>
    public double StepTime => Time + (Clock.StepTime - stepAtFrame) / Pace;

    double stepAtFrame;

    /// <summary>Limits how often each other player may call methods in this game, and shuts out players who go too far.</summary>
    public Conduct Conduct { get; } = new();

    /// <summary>Slow work that other players have asked for.</summary>
    public RequestedWork Work { get; } = new();

    double caughtUp;

    /// <summary>
    /// True for the first seconds in a room, in which the server repeats events from before the player joined. They may no
    /// longer match the present state.
    /// </summary>
    internal bool IsCatchingUp => Clock.RealTime < caughtUp;

    /// <summary>
    /// Clears everything that belongs to the previous room, such as messages and tasks that still wait, because the player
    /// joins another one.
    /// </summary>
    public void BeginRoom()
    {
        Conduct.Clear();
        Work.Clear();
        early.Clear();
        states.Clear();
    }

    /// <summary>Starts to handle the messages from the room. Until the level was loaded, they were only collected.</summary>
    public void Listen()
    {
        Client.IsPaused = false;
        caughtUp = Clock.RealTime + LongestPast;
    }

    public RoomClient Client { get; private set; } = null!;

    public int Me => Client.Room?.LocalNumber ?? 0;
    public int Master => Client.Room?.MasterNumber ?? 0;

    public string NameOf(int player) => Client.Room?.Find(player)?.Name ?? "";

    /// <summary>
    /// Returns the game's only room connection, and creates it if there is none yet. This doesn't connect to a server: call
    /// <c>Client.Connect</c> for that.
    /// </summary>
    public static RoomConnection Open(IRoomCallbacks game, Func<Destination, Task<Link?>> open)
    {
        if (Current != null)
            return Current!;
        GameObject holder = new("RoomConnection");
        holder.SurviveSceneLoads();
        RoomConnection made = holder.Add<RoomConnection>();
        made.Client = new RoomClient(game, open);
        return Current = made;
    }

    protected override void OnDestroyed()
    {
        Client.Dispose();
        if (Current == this)
            Current = null;
    }

    void FollowTime()
    {
        double before = Time;
        Time = Client.Time;
        stepAtFrame = Clock.StepTime;
        float passed = (float)(Time - before);
        // Ignores jumps of the room's shared clock, which happen when it is synchronised with the server, or while a level
        // loads.
        if (passed is > 0 and < 0.5f)
            Pace += (Math.Clamp(Clock.Delta / passed, 0.1f, 1.5f) - Pace) * Math.Min(3 * passed, 1);
    }

    protected override void OnFrame()
    {
        FollowTime();
        if (early.Count > 0)
            Deliver();
        Client.Dispatch(longestHearing);
        foreach (int id in states.Keys.ToArray())
            if (NetworkView.Find(id) is not { } view || Conduct.HasTimeFor(LeaderOf(view)))
                TakeState(id);
        Work.Step();
        if (Client.Room is null || Clock.RealTime < nextState)
            return;
        nextState = Math.Max(nextState + 1.0 / SerializationRate, Clock.RealTime);
        foreach (NetworkView view in NetworkView.All)
            if (view.ObservedComponents.Count > 0 && view.IsMine && view.Object.ActiveInHierarchy)
                Client.Raise(
                    StateCode,
                    new object?[] { view.viewId, view.Write() },
                    To.Others,
                    Caching.Momentary
                );
    }

    /// <summary>
    /// Returns an unused view id: one of this player, or one of the room if <c>ofRoom</c> is true, which only the room's
    /// master may ask for.
    /// </summary>
    public int AllocateViewId(bool ofRoom = false)
    {
        int first = ofRoom ? 0 : Me * NetworkView.IdsPerPlayer;
        do lastView = lastView % (NetworkView.IdsPerPlayer - 1) + 1;
        while (NetworkView.Find(first + lastView) != null);
        return first + lastView;
    }

    internal void Call(
        NetworkView view,
        string routine,
        int whom,
        object?[] values,
        bool buffered = false
    )
    {
        if (view.viewId > 0)
            Client.Raise(
                CallCode,
                new object?[] { view.viewId, routine, values },
                whom,
                buffered ? Caching.Keep : Caching.None
            );
    }

    /// <summary>Tells all games who owns an object now. For players who join later, only the last owner is kept.</summary>
    internal void Give(NetworkView view, int player)
    {
        Client.Raise(OwnerCode, new object?[] { view.viewId }, To.Nobody, Caching.Forget);
        Client.Raise(OwnerCode, new object?[] { view.viewId, player }, To.All, Caching.Keep);
    }

    /// <summary>
    /// Removes an object from the other players' games, and drops its messages that were kept for players who join later.
    /// </summary>
    internal void Remove(NetworkView view)
    {
        object?[] content = [view.viewId];
        Client.Raise(CallCode, content, To.Nobody, Caching.Forget);
        Client.Raise(OwnerCode, content, To.Nobody, Caching.Forget);
        Client.Raise(RemovalCode, content, To.Others);
    }

    /// <summary>Notes the state of an object that another player controls. Anything else that he sends in this way is ignored.</summary>
    public void HearState(int sender, byte code, object? content)
    {
        if (
            code == StateCode
            && content is object?[] and [int id, object?[] state]
            && NetworkView.Find(id) is { } moved
            && moved.IsOf(sender)
        )
            states[id] = state;
    }

    /// <summary>Handles an event that belongs to an object with a network view. Returns false for any other event.</summary>
    public bool Hear(int sender, byte code, object? content)
    {
        switch (code, content)
        {
            case (CallCode, object?[] and [int id, string routine, object?[] values]):
                if (
                    !(Conduct.HasTimeFor(sender) && Run(id, sender, routine, values))
                    && early.Count(call => call.Sender == sender) < MostEarly
                )
                    early.Add((id, sender, routine, values, Clock.RealTime + LongestEarly));
                return true;
            case (OwnerCode, object?[] and [int id, int player]):
                if (Conduct.HasTimeFor(sender))
                    TakeState(id);
                NetworkView.Find(id).Living()?.TakeOwner(this, sender, player);
                return true;
            case (RemovalCode, object?[] and [int id]):
                NetworkView.Find(id).Living()?.TakeRemoval(sender);
                return true;
            default:
                return code >= CallCode;
        }
    }

    /// <summary>
    /// Applies the newest state that an object's owner has sent. This is also done before each remote call of the object is
    /// run: the state is older than the call, and would otherwise undo what the call changes.
    /// </summary>
    void TakeState(int id)
    {
        if (!states.Remove(id, out object?[]? state) || NetworkView.Find(id) is not { } view)
            return;
        long begun = Stopwatch.GetTimestamp();
        view.Read(state);
        Conduct.CountTime(LeaderOf(view), begun);
    }

    int LeaderOf(NetworkView view) => view.owner == 0 ? Master : view.owner;

    /// <summary>Runs the calls that were kept for objects that are ready by now, in their original order.</summary>
    void Deliver()
    {
        (int, int, string, object?[], double)[] waiting = [.. early];
        early.Clear();
        foreach ((int id, int sender, string routine, object?[] values, double until) in waiting)
            if (
                !(Conduct.HasTimeFor(sender) && Run(id, sender, routine, values))
                && Clock.RealTime < until
                && Client.Room?.Find(sender) is not null
            )
                early.Add((id, sender, routine, values, until));
    }

    /// <summary>
    /// Runs a remote call. Returns false if its object doesn't exist yet, or is a vehicle that still waits for its model and
    /// parts.
    /// </summary>
    bool Run(int id, int sender, string routine, object?[] values)
    {
        TakeState(id);
        if (
            NetworkView.Find(id) is not { } view
            || routine != Calls.ReceivePreset && view.Get<AwaitedVehicle>() is not null
        )
            return false;
        long begun = Stopwatch.GetTimestamp();
        view.Take(Conduct, Work, sender, routine, values);
        Conduct.CountTime(sender, begun);
        return true;
    }
}
