namespace Vostrane.Game;

/// <summary>The key table: everything a key can do in the game. Gamepad buttons are read where they act.</summary>
public static class Keys
{
    /// <summary>Makes the actions known by their names; with a constructor of its own the class is set up by this call.</summary>
    public static void Load() { }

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

    /// <summary>Says something to the others in a room.</summary>
    public static readonly InputAction Chat = new("chat", Key.Y);
    public static readonly InputAction Pause = new("pause", Key.Escape);
}
