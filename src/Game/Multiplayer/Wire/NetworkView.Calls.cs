using System.Reflection;

namespace Vostrane.Game;

/// <summary>Methods of an object's components that run in several games at once.</summary>
public sealed partial class NetworkView
{
    sealed record Routine(MethodInfo Method, Type[] Takes, bool ByAnyone);

    /// <summary>What may be called, by component and name.</summary>
    static readonly Dictionary<Type, Dictionary<string, Routine>> routines = [];

    /// <summary>The player whose call is running; 0 for one of this game.</summary>
    public static int Caller { get; private set; }

    /// <summary>Has a routine of this object run by players; by this one at once, if he is among them.</summary>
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
        else
            room.Call(
                this,
                routine,
                Rooms.To.Others,
                values,
                to is Targets.OthersBuffered or Targets.AllBuffered
            );
        if (to is Targets.All or Targets.AllBuffered)
            Run(room.Me, routine, values);
    }

    /// <summary>Has a routine of this object run by one player.</summary>
    public void Call(string routine, int player, params object[] values) =>
        RoomConnection.Current.Living()?.Call(this, routine, player, values);

    /// <summary>Runs what a player has asked for, if he may and if the values are what the routine takes.</summary>
    internal void Run(int sender, string name, object?[] values)
    {
        foreach (Component part in Object.Components.ToArray())
        {
            if (part == null || !Of(part.GetType()).TryGetValue(name, out Routine? routine))
                continue;
            if (!routine.ByAnyone && sender != owner && sender != creator || !Fits(routine, values))
            {
                Log.Detail($"Player {sender} has no right to {name}, or knows another one");
                return;
            }
            int before = Caller;
            Caller = sender;
            try
            {
                routine.Method.Invoke(part, BindingFlags.DoNotWrapExceptions, null, values, null);
            }
            catch (Exception e)
            {
                Log.Error($"Remote call {name}", e);
            }
            finally
            {
                Caller = before;
            }
            return;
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
            .ToDictionary(
                static m => m.Name,
                static m => new Routine(
                    m,
                    [.. m.GetParameters().Select(static p => p.ParameterType)],
                    m.GetCustomAttribute<RemoteCallAttribute>()!.ByAnyone
                )
            );
    }

    static bool Fits(Routine routine, object?[] values) =>
        values.Length == routine.Takes.Length
        && values
            .Zip(routine.Takes)
            .All(static pair => pair.Second.IsInstanceOfType(pair.First) && IsFinite(pair.First));

    static bool IsFinite(object? value) =>
        value switch
        {
            float number => float.IsFinite(number),
            Vector3 v => float.IsFinite(v.X + v.Y + v.Z),
            Quaternion q => float.IsFinite(q.X + q.Y + q.Z + q.W),
            _ => true,
        };
}
