using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Vostrane.Engine;

public static partial class Input
{
    const int MouseTouch = -1;

    /// <summary>The mouse button near the thumb that goes back; the next one goes forward. Both also count as keys.</summary>
    const int FirstSideButton = 3;

    static readonly Dictionary<SDL_JoystickID, nint> pads = [];
    static Vector2 lastMouse;
    static bool listening;
    static bool seeksPads;

    /// <summary>Whether the player has already used the keyboard or the mouse.</summary>
    static bool wasUsed;
    static string typing = "";

    /// <summary>Clears the events of the last frame; the window calls it before it passes on new ones.</summary>
    public static void BeginFrame()
    {
        if (!listening)
        {
            listening = true;
            Window.Event += Take;
            Loop.Resetting += () =>
            {
                (PadWasLast, KeysWereLast) = (false, true);
                ReleaseAll();
                Array.Clear(keys);
                Array.Clear(buttons);
                Array.Clear(pad);
                touches.Clear();
                endNext.Clear();
            };
        }
        if (!seeksPads && Window.IsOpen)
            seeksPads = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        Settle(keys);
        Settle(buttons);
        Settle(pad);
        MouseDelta = Vector2.Zero;
        MouseWheel = 0;
        typing = Typed = "";
        for (int i = touches.Count - 1; i >= 0; i--)
            if (touches[i].Phase == TouchPhase.Ended)
                touches.RemoveAt(i);
            else
                touches[i] = touches[i] with
                {
                    Phase = endNext.Remove(touches[i].Id)
                        ? TouchPhase.Ended
                        : TouchPhase.Stationary,
                    Delta = Vector2.Zero,
                };
        foreach (InputAction action in InputAction.All)
            action.WrittenPress = false;
    }

    static void Settle(State[] states)
    {
        foreach (ref State s in states.AsSpan())
            s = (s & State.Down) | ((s & State.EndsNext) != 0 ? State.Released : State.Up);
    }

    static void Repeat(Key key) => keys[(int)key] |= State.Repeated;

    static void Set(ref State state, bool down)
    {
        if (down == ((state & State.Down) != 0))
            return;
        if (down)
            state = (state & ~State.EndsNext) | State.Down | State.Pressed;
        else
            state =
                (state & ~State.Down)
                | ((state & State.Pressed) != 0 ? State.EndsNext : State.Released);
    }

    /// <summary>Releases all keys and buttons, after the window has lost the keyboard or between tests.</summary>
    public static void ReleaseAll()
    {
        for (int i = 0; i < keys.Length; i++)
            Set(ref keys[i], false);
        for (int i = 0; i < buttons.Length; i++)
            Set(ref buttons[i], false);
        for (int i = 0; i < pad.Length; i++)
            Set(ref pad[i], false);
        Array.Clear(axes);
        for (int i = 0; i < touches.Count; i++)
            touches[i] = touches[i] with { Phase = TouchPhase.Ended };
    }

    internal static void SetKey(Key key, bool down)
    {
        Set(ref keys[(int)key], down);
        if (down)
            (PadWasLast, KeysWereLast, wasUsed) = (false, true, true);
    }

    internal static void SetButton(PadButton button, bool down)
    {
        Set(ref pad[(int)button], down);
        if (down)
            (padSince[(int)button], PadWasLast, KeysWereLast) = (Clock.RealTime, true, true);
    }

    internal static void SetAxis(PadAxis axis, float value)
    {
        axes[(int)axis] = value;
        if (MathF.Abs(value) > 0.5f)
            PadWasLast = KeysWereLast = true;
    }

    internal static void MoveMouse(Vector2 to)
    {
        // Tiny movements don't count as using the mouse, because it trembles when the table does. Neither does the first
        // event, which only reports the mouse's position.
        if (lastMouse != Vector2.Zero && Vector2.Distance(to, lastMouse) > 2)
            (PadWasLast, KeysWereLast, wasUsed) = (false, false, true);
        MouseDelta += to - lastMouse;
        lastMouse = MousePosition = to;
        if ((buttons[0] & State.Down) != 0)
            SetTouch(MouseTouch, to, TouchPhase.Moved);
    }

    internal static void SetMouse(int button, bool down)
    {
        if ((uint)button >= buttons.Length)
            return;
        Set(ref buttons[button], down);
        if (button >= FirstSideButton)
            Set(ref keys[(int)Key.MouseBack + button - FirstSideButton], down);
        PadWasLast = KeysWereLast = false;
        if (button == 0)
            SetTouch(MouseTouch, MousePosition, down ? TouchPhase.Began : TouchPhase.Ended);
    }

    internal static void TurnWheel(float steps) => MouseWheel += steps;

    internal static void Type(string text) => Typed = typing += text;

    internal static void SetTouch(int id, Vector2 position, TouchPhase phase)
    {
        int at = touches.FindIndex(t => t.Id == id);
        KeysWereLast = false;
        if (at < 0)
        {
            if (phase != TouchPhase.Ended)
                touches.Add(new Touch(id, TouchPhase.Began, position, Vector2.Zero));
            return;
        }
        Touch old = touches[at];
        Vector2 delta = old.Delta + position - old.Position;
        // If a finger is lifted and touches again within one long frame, both count as a single touch, which only ends with
        // the second one.
        if (phase == TouchPhase.Began)
            endNext.Remove(id);
        // A tap that begins and ends within one frame is reported as begun now and as ended in the next frame, so that no
        // code misses it.
        if (phase == TouchPhase.Ended && old.Phase == TouchPhase.Began)
            endNext.Add(id);
        else if (old.Phase != TouchPhase.Began)
            touches[at] = new Touch(id, phase, position, delta);
        else
            touches[at] = old with { Position = position };
    }

    static readonly List<int> endNext = [];

    static void Take(in SDL_Event e)
    {
        (int width, int height) = Window.Size;
        float density = Density();
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                if (KeyOf(e.key.scancode) is var key and not Key.None)
                    SetKey(key, e.Type == SDL_EventType.SDL_EVENT_KEY_DOWN);
                if (e.Type == SDL_EventType.SDL_EVENT_KEY_DOWN && e.key.repeat)
                    Repeat(KeyOf(e.key.scancode));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                unsafe
                {
                    Type(Marshal.PtrToStringUTF8((nint)e.text.text) ?? "");
                }
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                // Ignore mouse events that the window library makes from touches: the fingers are already reported as
                // touches, and would count twice.
                if (Window.HoldsMouse)
                    MouseDelta += new Vector2(e.motion.xrel, e.motion.yrel) * density;
                else if (e.motion.which != SDL_TOUCH_MOUSEID)
                    MoveMouse(new Vector2(e.motion.x, e.motion.y) * density);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN
            or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                if (e.button.which == SDL_TOUCH_MOUSEID)
                    break;
                if (!Window.HoldsMouse)
                    MoveMouse(new Vector2(e.button.x, e.button.y) * density);
                SetMouse(
                    e.button.button switch
                    {
                        1 => 0,
                        3 => 1,
                        _ => e.button.button == 2 ? 2 : e.button.button - 1,
                    },
                    e.Type == SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN
                );
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                TurnWheel(e.wheel.y);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN
            or SDL_EventType.SDL_EVENT_FINGER_MOTION
            or SDL_EventType.SDL_EVENT_FINGER_UP
            or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                SetTouch(
                    (int)((ulong)e.tfinger.fingerID & 0x7FFFFFFF),
                    new Vector2(e.tfinger.x * width, e.tfinger.y * height),
                    e.Type switch
                    {
                        SDL_EventType.SDL_EVENT_FINGER_DOWN => TouchPhase.Began,
                        SDL_EventType.SDL_EVENT_FINGER_MOTION => TouchPhase.Moved,
                        _ => TouchPhase.Ended,
                    }
                );
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                ReleaseAll();
                break;
            case SDL_EventType.SDL_EVENT_JOYSTICK_ADDED:
                DrivingWheel.Add(e.jdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_JOYSTICK_REMOVED:
                DrivingWheel.Remove(e.jdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED when !DrivingWheel.IsWheel(e.gdevice.which):
                AddPad(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                RemovePad(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN
            or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                if (ButtonOf((SDL_GamepadButton)e.gbutton.button) is { } button)
                    SetButton(button, e.Type == SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                float value = Math.Clamp(e.gaxis.value / 32767f, -1, 1);
                switch ((SDL_GamepadAxis)e.gaxis.axis)
                {
                    case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX:
                        SetAxis(PadAxis.LeftX, value);
                        break;
                    case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY:
                        SetAxis(PadAxis.LeftY, -value);
                        break;
                    case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX:
                        SetAxis(PadAxis.RightX, value);
                        break;
                    case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY:
                        SetAxis(PadAxis.RightY, -value);
                        break;
                    case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER:
                        SetAxis(PadAxis.LeftTrigger, MathF.Max(0, value));
                        break;
                    case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER:
                        SetAxis(PadAxis.RightTrigger, MathF.Max(0, value));
                        break;
                }
                break;
        }
    }

    /// <summary>
    /// Window pixels for each unit in which the system reports mouse positions; above 1 on high-resolution screens.
    /// </summary>
    static unsafe float Density() =>
        Window.Handle == null ? 1 : SDL_GetWindowPixelDensity(Window.Handle);

    static unsafe void AddPad(SDL_JoystickID id)
    {
        SDL_Gamepad* opened = SDL_OpenGamepad(id);
        if (opened == null)
            return;
        pads[id] = (nint)opened;
        ListPads();
        // Hints name the gamepad's buttons from the start, until the player uses something else.
        if (!wasUsed)
            PadWasLast = true;
    }

    static unsafe void RemovePad(SDL_JoystickID id)
    {
        if (!pads.Remove(id, out nint opened))
            return;
        SDL_CloseGamepad((SDL_Gamepad*)opened);
        for (int i = 0; i < pad.Length; i++)
            Set(ref pad[i], false);
        Array.Clear(axes);
        ListPads();
    }

    static unsafe void ListPads() =>
        PadNames = [.. pads.Values.Select(p => SDL_GetGamepadName((SDL_Gamepad*)p) ?? "Gamepad")];

    /// <summary>
    /// Shakes the gamepad in use for some seconds. <c>low</c> (slow and heavy) and <c>high</c> (quick and light) are
    /// strengths from 0 to 1.
    /// </summary>
    public static unsafe void Rumble(float low, float high, float seconds)
    {
        foreach (nint opened in pads.Values.Take(1))
            SDL_RumbleGamepad(
                (SDL_Gamepad*)opened,
                (ushort)(Maths.Clamp01(low) * ushort.MaxValue),
                (ushort)(Maths.Clamp01(high) * ushort.MaxValue),
                (uint)(seconds * 1000)
            );
    }

    /// <summary>
    /// Turns text input on or off, for text fields. On some systems this also shows or hides a keyboard on the screen.
    /// </summary>
    internal static unsafe void WantText(bool wanted)
    {
        SDL_Window* window = SDL_GetKeyboardFocus();
        if (window == null)
            return;
        if (wanted)
            SDL_StartTextInput(window);
        else
            SDL_StopTextInput(window);
    }
}
