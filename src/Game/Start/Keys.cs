namespace Vostrane.Game;

/// <summary>The key table: all actions that keys can trigger, with their usual keys. Gamepad buttons aren't listed here.</summary>
public static class Keys
{
    /// <summary>Key bindings that the player has changed, such as "crawl=P throttle=T+Up".</summary>
    static readonly Setting<string> chosen = new("keys", "");

    /// <summary>Applies the key bindings that the player has chosen to all actions.</summary>
    public static void Load()
    {
        foreach (InputAction action in InputAction.All)
            action.Keys = action.UsualKeys;
        foreach (string entry in chosen.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            if (
                entry.Split('=') is [string name, string keys]
                && InputAction.Find(name) is { } action
                && keys.Split('+').Select(Read).ToArray() is var read
                && !read.Contains(Key.None)
            )
                action.Keys = read;
            else
                Log.Warning($"The stored keys \"{entry}\" mean nothing");

        static Key Read(string name) => Enum.TryParse(name, out Key key) ? key : Key.None;
    }

    /// <summary>
    /// Binds another key to an action. If that was the main key of another action, the two actions swap their keys.
    /// </summary>
    public static void Choose(InputAction action, Key key)
    {
        Key old = action.Keys[0];
        foreach (InputAction other in InputAction.All)
            if (other != action && other.Keys.Contains(key))
                other.Keys =
                    other.Keys[0] == key
                        ? [old, .. other.Keys[1..]]
                        : [.. other.Keys.Where(k => k != key)];
        action.Keys = [key, .. action.Keys[1..].Where(k => k != key)];
        Store();
    }

    /// <summary>Whether a key triggers any action.</summary>
    public static bool IsTaken(Key key) => InputAction.All.Any(a => a.Keys.Contains(key));

    public static void ChooseUsual()
    {
        foreach (InputAction action in InputAction.All)
            action.Keys = action.UsualKeys;
        Store();
    }

    static void Store() =>
        chosen.Value = string.Join(
            ' ',
            InputAction
                .All.Where(static a => !a.Keys.SequenceEqual(a.UsualKeys))
                .Select(static a => $"{a.Name}={string.Join('+', a.Keys)}")
        );

    static Keys() { }

    public static readonly InputAction Throttle = new("throttle", Key.W, Key.Up);
    public static readonly InputAction Brake = new("brake", Key.S, Key.Down);
    public static readonly InputAction SteerLeft = new("steerLeft", Key.A, Key.Left);
    public static readonly InputAction SteerRight = new("steerRight", Key.D, Key.Right);
    public static readonly InputAction Handbrake = new("handbrake", Key.Space);
    public static readonly InputAction Crawl = new("crawl", Key.F);
    public static readonly InputAction Nitrous = new("nitrous", Key.LeftShift);
    public static readonly InputAction GearUp = new("gearUp", Key.E);
    public static readonly InputAction GearDown = new("gearDown", Key.Q);
    public static readonly InputAction Range = new("range", Key.U);
    public static readonly InputAction RearSteering = new("rearSteering", Key.G);
    public static readonly InputAction Differentials = new("differentials", Key.X);
    public static readonly InputAction Cruise = new("cruise", Key.C);
    public static readonly InputAction Lights = new("lights", Key.L);

    /// <summary>Sounds the air horn, if the vehicle has one.</summary>
    public static readonly InputAction Horn = new("horn", Key.Z);
    public static readonly InputAction Camera = new("camera", Key.V);
    public static readonly InputAction LookBack = new("lookBack", Key.B);
    public static readonly InputAction MovingParts = new("movingParts", Key.O);
    public static readonly InputAction PartForth = new("partForth", Key.I);
    public static readonly InputAction PartBack = new("partBack", Key.K);
    public static readonly InputAction Winch = new("winch", Key.N);
    public static readonly InputAction WinchRear = new("winchRear", Key.M);
    public static readonly InputAction WinchIn = new("winchIn", Key.J);
    public static readonly InputAction WinchOut = new("winchOut", Key.H);
    public static readonly InputAction Reset = new("reset", Key.R);
    public static readonly InputAction Restart = new("restart", Key.T);

    /// <summary>Starts the mission in whose marker the vehicle stands.</summary>
    public static readonly InputAction StartMission = new("startMission", Key.Enter);

    /// <summary>Opens the chat with the other players in a room.</summary>
    public static readonly InputAction Chat = new("chat", Key.Y);

    /// <summary>Pauses the drive and opens the photo mode.</summary>
    public static readonly InputAction Photo = new("photo", Key.P);
    public static readonly InputAction Pause = new("pause", Key.Escape);
}
