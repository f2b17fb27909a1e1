/*
 * Translates the window library's keyboard and gamepad codes into the engine's own Key and
 * PadButton values. For each key event, Take looks up the scancode through KeyOf in a table that
 * is filled once, when the class is initialised. Gamepad buttons go through the switch in ButtonOf
 * instead, and CodeOf searches that same switch backwards for VirtualPad, so both directions stay
 * in step.
 */
using SDL;

namespace Vostrane.Engine;

public static partial class Input
{
    /// <summary>
    /// Scancodes name a key's place on the keyboard, not the letter printed there, so bindings keep
    /// their position on other layouts.
    /// </summary>
    static readonly Dictionary<SDL_Scancode, Key> codes = Codes();

    /// <summary>
    /// A scancode without an entry gives the Key whose value is 0. Take compares the result with
    /// Key.None to skip such keys, so None has to be that value.
    /// </summary>
    static Key KeyOf(SDL_Scancode code) => codes.GetValueOrDefault(code);

    static Dictionary<SDL_Scancode, Key> Codes()
    {
        // Return and the keypad's Enter share one Key and so one state: while both are down,
        // letting go of either releases Key.Enter.
        Dictionary<SDL_Scancode, Key> table = new()
        {
            [SDL_Scancode.SDL_SCANCODE_0] = Key.Digit0,
            [SDL_Scancode.SDL_SCANCODE_UP] = Key.Up,
            [SDL_Scancode.SDL_SCANCODE_DOWN] = Key.Down,
            [SDL_Scancode.SDL_SCANCODE_LEFT] = Key.Left,
            [SDL_Scancode.SDL_SCANCODE_RIGHT] = Key.Right,
            [SDL_Scancode.SDL_SCANCODE_SPACE] = Key.Space,
            [SDL_Scancode.SDL_SCANCODE_RETURN] = Key.Enter,
            [SDL_Scancode.SDL_SCANCODE_KP_ENTER] = Key.Enter,
            [SDL_Scancode.SDL_SCANCODE_ESCAPE] = Key.Escape,
            [SDL_Scancode.SDL_SCANCODE_TAB] = Key.Tab,
            [SDL_Scancode.SDL_SCANCODE_BACKSPACE] = Key.Backspace,
            [SDL_Scancode.SDL_SCANCODE_DELETE] = Key.Delete,
            [SDL_Scancode.SDL_SCANCODE_INSERT] = Key.Insert,
            [SDL_Scancode.SDL_SCANCODE_HOME] = Key.Home,
            [SDL_Scancode.SDL_SCANCODE_END] = Key.End,
            [SDL_Scancode.SDL_SCANCODE_PAGEUP] = Key.PageUp,
            [SDL_Scancode.SDL_SCANCODE_PAGEDOWN] = Key.PageDown,
            [SDL_Scancode.SDL_SCANCODE_LSHIFT] = Key.LeftShift,
            [SDL_Scancode.SDL_SCANCODE_RSHIFT] = Key.RightShift,
            [SDL_Scancode.SDL_SCANCODE_LCTRL] = Key.LeftControl,
            [SDL_Scancode.SDL_SCANCODE_RCTRL] = Key.RightControl,
            [SDL_Scancode.SDL_SCANCODE_LALT] = Key.LeftAlt,
            [SDL_Scancode.SDL_SCANCODE_RALT] = Key.RightAlt,
            [SDL_Scancode.SDL_SCANCODE_MINUS] = Key.Minus,
            [SDL_Scancode.SDL_SCANCODE_EQUALS] = Key.Plus,
            [SDL_Scancode.SDL_SCANCODE_COMMA] = Key.Comma,
            [SDL_Scancode.SDL_SCANCODE_PERIOD] = Key.Period,
            [SDL_Scancode.SDL_SCANCODE_SLASH] = Key.Slash,
            [SDL_Scancode.SDL_SCANCODE_GRAVE] = Key.Backquote,
        };
        // The loops need both enums to list these keys consecutively and in the same order: i = 2
        // pairs SDL_SCANCODE_C with Key.C.
        for (int i = 0; i < 26; i++)
            table[SDL_Scancode.SDL_SCANCODE_A + i] = Key.A + i;
        // Digit0 has its own entry above because the library's scancodes run from 1 to 9 and put 0
        // after the 9.
        for (int i = 0; i < 9; i++)
            table[SDL_Scancode.SDL_SCANCODE_1 + i] = Key.Digit1 + i;
        for (int i = 0; i < 12; i++)
            table[SDL_Scancode.SDL_SCANCODE_F1 + i] = Key.F1 + i;
        return table;
    }

    /// <summary>The window library's code for a gamepad button.</summary>
    internal static SDL_GamepadButton CodeOf(PadButton button) =>
        Enum.GetValues<SDL_GamepadButton>().First(code => ButtonOf(code) == button);

    /// <summary>
    /// Gives null for buttons that have no PadButton, and Take then ignores the event. Every
    /// PadButton needs an arm here: CodeOf takes the first code that maps to the button, and First
    /// throws if there is none.
    /// </summary>
    static PadButton? ButtonOf(SDL_GamepadButton button) =>
        button switch
        {
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH => PadButton.South,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST => PadButton.East,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST => PadButton.West,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH => PadButton.North,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_BACK => PadButton.Select,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START => PadButton.Start,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_STICK => PadButton.LeftStick,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_STICK => PadButton.RightStick,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_SHOULDER => PadButton.LeftShoulder,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER => PadButton.RightShoulder,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP => PadButton.Up,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN => PadButton.Down,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT => PadButton.Left,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT => PadButton.Right,
            _ => null,
        };
}
