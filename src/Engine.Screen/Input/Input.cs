using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// State of keys, mouse and gamepad in this frame. A key pressed and released within one frame counts as pressed and held in
/// that frame, and as released in the next one, so that no code sees the release before the press.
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

        /// <summary>Pressed and released within this frame; the release is reported in the next one.</summary>
        EndsNext = 16,
    }

    static readonly State[] keys = new State[Enum.GetValues<Key>().Length];
    static readonly State[] buttons = new State[5];
    static readonly State[] pad = new State[Enum.GetValues<PadButton>().Length];
    static readonly float[] axes = new float[Enum.GetValues<PadAxis>().Length];
    static readonly List<Touch> touches = [];

    public static bool Held(Key key) => (keys[(int)key] & (State.Down | State.Pressed)) != 0;

    public static bool Pressed(Key key) => (keys[(int)key] & State.Pressed) != 0;

    /// <summary>
    /// Whether a key went down, or is held so long that the keyboard repeats it. Used for moving in texts and lists.
    /// </summary>
    public static bool PressedOrRepeated(Key key) =>
        (keys[(int)key] & (State.Pressed | State.Repeated)) != 0;

    public static bool Released(Key key) => (keys[(int)key] & State.Released) != 0;

    /// <summary>Whether a mouse button is held down: 0 left, 1 right, 2 middle.</summary>
    public static bool MouseHeld(int button) =>
        (buttons[button] & (State.Down | State.Pressed)) != 0;

    public static bool MousePressed(int button) => (buttons[button] & State.Pressed) != 0;

    public static bool MouseReleased(int button) => (buttons[button] & State.Released) != 0;

    /// <summary>Position of the mouse in pixels from the window's upper left corner.</summary>
    public static Vector2 MousePosition { get; private set; }

    public static Vector2 MouseDelta { get; private set; }

    /// <summary>Steps that the mouse wheel was turned in this frame; positive away from the player.</summary>
    public static float MouseWheel { get; private set; }

    /// <summary>
    /// Fingers on the screen. The mouse counts as one more while its left button is down. A touch that has ended is still
    /// listed in that frame.
    /// </summary>
    public static IReadOnlyList<Touch> Touches => touches;

    /// <summary>Whether a finger touches the screen. The mouse doesn't count.</summary>
    public static bool HasFinger => touches.Exists(static touch => touch.Id != MouseTouch);

    public static bool PadConnected => PadNames.Count > 0;

    /// <summary>Names of the connected gamepads, the one in use first.</summary>
    public static IReadOnlyList<string> PadNames { get; internal set; } = [];

    public static bool Held(PadButton button) =>
        (pad[(int)button] & (State.Down | State.Pressed)) != 0;

    public static bool Pressed(PadButton button) => (pad[(int)button] & State.Pressed) != 0;

    public static bool Released(PadButton button) => (pad[(int)button] & State.Released) != 0;

    /// <summary>Seconds for which a gamepad's button has to be held to do its second thing.</summary>
    const float LongPress = 0.6f;

    /// <summary>The real time at which each of the gamepad's buttons went down.</summary>
    static readonly double[] padSince = new double[pad.Length];

    /// <summary>Whether a button that has two uses was let go after a short press.</summary>
    public static bool Tapped(PadButton button) =>
        Released(button) && Clock.RealTime - padSince[(int)button] < LongPress;

    /// <summary>Whether a button that has two uses has now been held long enough for the second one; true for one frame.</summary>
    public static bool HeldLong(PadButton button)
    {
        double seconds = Clock.RealTime - padSince[(int)button];
        return Held(button) && seconds >= LongPress && seconds - Clock.RealDelta < LongPress;
    }

    public static float Axis(PadAxis axis) => axes[(int)axis];

    /// <summary>How far the phone or tablet leans, in g along its axes; x to the right. Zero without a sensor.</summary>
    public static Vector3 Tilt => TiltSource?.Invoke() ?? Vector3.Zero;

    public static Func<Vector3>? TiltSource { get; set; }

    /// <summary>The text typed in this frame.</summary>
    public static string Typed { get; private set; } = "";

    /// <summary>Whether a text field has the keyboard; if so, the game should ignore its own keys.</summary>
    public static bool IsTyping { get; internal set; }

    /// <summary>
    /// Whether keys or a gamepad were used last, not the mouse or a finger. If so, the control with the focus is marked.
    /// </summary>
    public static bool KeysWereLast { get; private set; } = true;

    /// <summary>Whether a gamepad was used last, not keys or mouse. This decides which buttons or keys the hints name.</summary>
    public static bool PadWasLast { get; private set; }
}
