using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Keys, mouse and gamepad in this frame. A key pressed and released within one frame counts as both, and as held for
/// that frame.
/// </summary>
public static partial class Input
{
    [Flags]
    enum State : byte
    {
        Up = 0,
        Down = 1,
        Pressed = 2,
        Released = 4,
        Repeated = 8,
    }

    static readonly State[] keys = new State[Enum.GetValues<Key>().Length];
    static readonly State[] buttons = new State[5];
    static readonly State[] pad = new State[Enum.GetValues<PadButton>().Length];
    static readonly float[] axes = new float[Enum.GetValues<PadAxis>().Length];
    static readonly List<Touch> touches = [];

    public static bool Held(Key key) => (keys[(int)key] & (State.Down | State.Pressed)) != 0;

    public static bool Pressed(Key key) => (keys[(int)key] & State.Pressed) != 0;

    /// <summary>Went down, or is held so long that the keyboard repeats it; for moving in texts and lists.</summary>
    public static bool PressedOrRepeated(Key key) =>
        (keys[(int)key] & (State.Pressed | State.Repeated)) != 0;

    public static bool Released(Key key) => (keys[(int)key] & State.Released) != 0;

    /// <summary>Mouse buttons: 0 left, 1 right, 2 middle.</summary>
    public static bool MouseHeld(int button) =>
        (buttons[button] & (State.Down | State.Pressed)) != 0;

    public static bool MousePressed(int button) => (buttons[button] & State.Pressed) != 0;

    public static bool MouseReleased(int button) => (buttons[button] & State.Released) != 0;

    /// <summary>Pixels from the window's upper left corner.</summary>
    public static Vector2 MousePosition { get; private set; }

    public static Vector2 MouseDelta { get; private set; }

    /// <summary>Steps of the wheel in this frame, away from the player positive.</summary>
    public static float MouseWheel { get; private set; }

    /// <summary>Fingers on the screen, and the mouse as one more while its left button is down; one that ended is still listed in that frame.</summary>
    public static IReadOnlyList<Touch> Touches => touches;

    public static bool PadConnected => PadNames.Count > 0;

    /// <summary>Names of the connected gamepads, the one in use first.</summary>
    public static IReadOnlyList<string> PadNames { get; internal set; } = [];

    public static bool Held(PadButton button) =>
        (pad[(int)button] & (State.Down | State.Pressed)) != 0;

    public static bool Pressed(PadButton button) => (pad[(int)button] & State.Pressed) != 0;

    public static bool Released(PadButton button) => (pad[(int)button] & State.Released) != 0;

    public static float Axis(PadAxis axis) => axes[(int)axis];

    /// <summary>How far the device leans, in g along its axes; x to the right. Zero without a sensor.</summary>
    public static Vector3 Tilt => TiltSource?.Invoke() ?? Vector3.Zero;

    public static Func<Vector3>? TiltSource { get; set; }

    /// <summary>The text typed in this frame.</summary>
    public static string Typed { get; private set; } = "";

    /// <summary>A text field has the keyboard: game keys should rest.</summary>
    public static bool IsTyping { get; internal set; }

    /// <summary>Whether keys or a gamepad were used last, not the mouse or a finger: then the focus is shown.</summary>
    public static bool KeysWereLast { get; private set; } = true;

    /// <summary>Whether a gamepad was used last, or keys and mouse: decides which hints to show.</summary>
    public static bool PadWasLast { get; private set; }
}
