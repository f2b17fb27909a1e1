using System.Globalization;
using SDL;
using static SDL.SDL3;

namespace Vostrane.Engine;

/// <summary>
/// A simulated gamepad for tests without a real one. It reads lines from a file as they are added: a button or axis and its
/// value, such as "South 1", "South 0" or "LeftX -0.5", with the names of <see cref="PadButton"/> and <see cref="PadAxis"/>.
/// </summary>
public sealed unsafe class VirtualPad : IDisposable
{
    readonly SDL_JoystickID id;
    readonly SDL_Joystick* device;
    readonly StreamReader lines;

    public VirtualPad(string file)
    {
        lines = new StreamReader(
            new FileStream(
                file,
                FileMode.OpenOrCreate,
                FileAccess.Read,
                FileShare.ReadWrite | FileShare.Delete
            )
        );
        SDL_VirtualJoystickDesc pad = new()
        {
            version = (uint)sizeof(SDL_VirtualJoystickDesc),
            type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
            naxes = (ushort)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_COUNT,
            nbuttons = (ushort)SDL_GamepadButton.SDL_GAMEPAD_BUTTON_COUNT,
        };
        id = SDL_AttachVirtualJoystick(&pad);
        device = SDL_OpenJoystick(id);
        if (device == null)
            throw new IOException($"There can be no gamepad: {SDL_GetError()}");
        // Release both triggers. Their rest position is the lower end of the axis, not its middle as for sticks.
        Move(PadAxis.LeftTrigger, 0);
        Move(PadAxis.RightTrigger, 0);
    }

    /// <summary>Applies the lines that were added to the file since the last frame.</summary>
    public void Step()
    {
        while (lines.ReadLine() is { } line)
        {
            if (
                line.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var what, var much]
                || !float.TryParse(much, CultureInfo.InvariantCulture, out float value)
            )
                Log.Warning($"The gamepad can't \"{line}\"");
            else if (Enum.TryParse(what, out PadAxis axis))
                Move(axis, value);
            else if (Enum.TryParse(what, out PadButton button))
                SDL_SetJoystickVirtualButton(device, (int)Input.CodeOf(button), value > 0);
            else
                Log.Warning($"A gamepad has no {what}");
        }
    }

    void Move(PadAxis axis, float value)
    {
        (SDL_GamepadAxis code, float at) = axis switch
        {
            PadAxis.LeftX => (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, value),
            PadAxis.LeftY => (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY, -value),
            PadAxis.RightX => (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX, value),
            PadAxis.RightY => (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY, -value),
            PadAxis.LeftTrigger => (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER, 2 * value - 1),
            _ => (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER, 2 * value - 1),
        };
        SDL_SetJoystickVirtualAxis(
            device,
            (int)code,
            (short)(Math.Clamp(at, -1, 1) * short.MaxValue)
        );
    }

    public void Dispose()
    {
        lines.Dispose();
        SDL_CloseJoystick(device);
        SDL_DetachVirtualJoystick(id);
    }
}
