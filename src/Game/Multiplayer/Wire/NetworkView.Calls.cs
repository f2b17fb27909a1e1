using System.Reflection;

namespace Vostrane.Game;

/// <summary>Remote calls: methods of an object's components that run in the games of several players.</summary>
public sealed partial class NetworkView
{
    sealed record Routine(MethodInfo Method, Type[] Takes, RemoteCallAttribute Rule);

    /// <summary>Methods that other players may call, by component and name.</summary>
    static readonly Dictionary<Type, Dictionary<string, Routine>> routines = [];

    /// <summary>Number of the player whose remote call is being run; 0 while none is.</summary>
    public static int Caller { get; private set; }

    /// <summary>Whether the running call came from another player's game.</summary>
    public static bool IsCalledFromOutside => Caller != 0 && Caller != Membership.Me;

    /// <summary>
    /// Runs a remote call of this object in the games of the given players. If this game is among them, it runs here at once.
    /// </summary>
    /// <param name="routine">One of <see cref="Calls"/>.</param>
    public void Call(string routine, Targets to, params object[] values)
    {
        Called?.Invoke(routine, to, values);
        if (RoomConnection.Current is not { } room)
            return;
        if (to == Targets.Owner)
            room.Call(
                this,
                routine,
                IsMine ? room.Me
                    : owner == 0 ? room.Master
                    : owner,
                values
            );
        else if (MaySend(room, routine))
            room.Call(
                this,
                routine,
                Rooms.To.Others,
                values,
                to is Targets.OthersBuffered or Targets.AllBuffered
            );
        if (to is Targets.All or Targets.AllBuffered && Find(routine) is var (part, method))
            Run(room.Me, part, method, values);
    }

    /// <summary>
    /// Whether the other games still accept this call from this player. If it isn't even sent, they can't take him for a
    /// cheat: many calls answer what others have sent, and these may send as much as they like.
    /// </summary>
    bool MaySend(RoomConnection room, string routine) =>
        Find(routine) is not var (_, method)
        || room.Conduct.Grants(
            room.Me,
            $"send {routine}",
            Safe * method.Rule.AtOnce,
            Safe * method.Rule.PerSecond
        );

    /// <summary>Fraction of the others' limits that is used, as calls may arrive in bursts.</summary>
    const float Safe = 0.95f;

    /// <summary>Runs a remote call of this object in one player's game.</summary>
    public void Call(string routine, int player, params object[] values) =>
        RoomConnection.Current.Living()?.Call(this, routine, player, values);

    /// <summary>Runs a remote call that another player has sent, if he is allowed to.</summary>
    internal void Take(
        Conduct conduct,
        RequestedWork work,
        int sender,
        string name,
        object?[] values
    )
    {
        if (Find(name) is not var (part, routine) || !Fits(routine, values))
        {
            Blame(conduct, sender, name);
            return;
        }
        if (sender == Membership.Me)
        {
            Run(sender, part, routine, values);
            return;
        }
        RemoteCallAttribute rule = routine.Rule;
        if (
            !conduct.Allows(sender, name, rule.AtOnce, rule.PerSecond)
            || !MayCall(sender, rule, values)
        )
            Blame(conduct, sender, name);
        else if (
            rule.IsCostly
            && !conduct.HasRoomFor(sender, name, rule.AtOnce, rule.PerSecond, rule.NewcomersShare)
        )
            Log.Detail($"Too many newcomers want {name}");
        else if (rule.IsHeavy)
            work.Ask(
                (this, name),
                () =>
                {
                    if (part != null)
                        Run(sender, part, routine, values);
                },
                sender
            );
        else
            Run(sender, part, routine, values);
    }

    /// <summary>
    /// Counts a forbidden message about this object against its sender, if the object is his or this player's. About the
    /// objects of a third player, an honest game may be wrong: he can tell each game something else.
    /// </summary>
    void Blame(Conduct conduct, int sender, string what)
    {
        if (creator == sender || creator == Membership.Me)
            conduct.Blame(sender, what);
    }

    /// <summary>
    /// Whether the sender may make this call. That depends on whether he owns or created the object, and how far he is from
    /// it.
    /// </summary>
    bool MayCall(int sender, RemoteCallAttribute rule, object?[] values)
    {
        bool isHis = sender == creator || rule.By != Callers.Creator && IsOf(sender);
        if (!isHis && rule.By != Callers.Anyone)
            return false;
        if (rule.Within == 0)
            return true;
        if (rule.About < 0)
            return isHis || IsNear(sender, Object, rule.Within);
        return values[rule.About] is int id
            && Find(id) is { } other
            && Vector3.Distance(other.Position, Position) < rule.Within;
    }

    /// <summary>
    /// Whether the object's owner may cause something that takes this game time, such as a wheel that breaks off. Returns
    /// false if he does it more often than given.
    /// </summary>
    internal bool MayCause(string what, double atOnce, double perSecond) =>
        RoomConnection.Current is not { } room
        || room.Conduct.Grants(owner, what, atOnce, perSecond);

    /// <summary>Whether a player's vehicle is near an object, and didn't just jump there.</summary>
    internal static bool IsNear(int player, GameObject thing, float metres) =>
        known.Values.Any(view =>
            view != null
            && view.creator == player
            && view.Get<VehicleInfo>() is { smoother: not { Way.HasJustJumped: true } }
            && Vector3.Distance(view.Position, thing.Position) < metres
        );

    /// <summary>The component of this object that has a remote call with this name.</summary>
    (Component Part, Routine Routine)? Find(string name)
    {
        foreach (Component part in Object.Components)
            if (part != null && Of(part.GetType()).TryGetValue(name, out Routine? routine))
                return (part, routine);
        return null;
    }

    static void Run(int sender, Component part, Routine routine, object?[] values)
    {
        int before = Caller;
        Caller = sender;
        try
        {
            routine.Method.Invoke(part, BindingFlags.DoNotWrapExceptions, null, values, null);
        }
        catch (Exception e)
        {
            Log.Error($"Remote call {routine.Rule.Name}", e);
        }
        finally
        {
            Caller = before;
        }
    }

    static Dictionary<string, Routine> Of(Type type)
    {
        if (routines.TryGetValue(type, out Dictionary<string, Routine>? known))
            return known;
        const BindingFlags All =
            BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        return routines[type] = type.GetMethods(All)
            .Where(static m => m.IsDefined(typeof(RemoteCallAttribute)))
            .Select(static m => new Routine(
                m,
                [.. m.GetParameters().Select(static p => p.ParameterType)],
                m.GetCustomAttribute<RemoteCallAttribute>()!
            ))
            .ToDictionary(static routine => routine.Rule.Name);
    }

    static bool Fits(Routine routine, object?[] values) =>
        values.Length == routine.Takes.Length
        && values
            .Zip(routine.Takes)
            .All(static pair => pair.Second.IsInstanceOfType(pair.First) && IsPossible(pair.First));

    /// <summary>Greatest length of a text in a call.</summary>
    const int LongestText = 400;

    /// <summary>Whether a game can have sent this value: no number is infinite, and no text is very long.</summary>
    static bool IsPossible(object? value) =>
        value switch
        {
            float number => float.IsFinite(number),
            Vector3 v => float.IsFinite(v.X + v.Y + v.Z),
            Quaternion q => float.IsFinite(q.X + q.Y + q.Z + q.W),
            string text => text.Length <= LongestText,
            _ => true,
        };
}
