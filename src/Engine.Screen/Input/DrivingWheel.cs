using SDL;
using static SDL.SDL3;

namespace Vostrane.Engine;

/// <summary>
/// A steering wheel controller with pedals and gear lever. Its first axis is the steering; which other axis is which pedal,
/// and what its buttons are, differs from maker to maker.
/// </summary>
public static unsafe class DrivingWheel
{
    /// <summary>
    /// Axis values run from about -32,767 to 32,767. Above this value, or below its negative, an axis counts as being at one
    /// of its ends; a released pedal rests at one of them.
    /// </summary>
    const int AtEnd = 16_000;

    static SDL_Joystick* device;
    static SDL_JoystickID id;
    static SDL_Haptic* motor;
    static SDL_HapticEffectID push = (SDL_HapticEffectID)(-1);
    static short pushed;

    /// <summary>
    /// For each pedal, the value that its axis has while the pedal is released: the lowest or the highest one. 0 while this
    /// isn't known yet.
    /// </summary>
    static int[] rests = [];

    public static bool IsConnected => device != null;

    /// <summary>The device's name as its maker gives it.</summary>
    public static string Name => IsConnected ? SDL_GetJoystickName(device) ?? "" : "";

    /// <summary>Position of the steering wheel, from -1 (full lock left) to 1 (full lock right).</summary>
    public static float Steering => IsConnected ? Axis(0) / (float)short.MaxValue : 0;

    public static int Pedals => IsConnected ? Math.Max(SDL_GetNumJoystickAxes(device) - 1, 0) : 0;

    /// <summary>The position of a pedal, 0 to 1. Pedals count from 1.</summary>
    public static float Pedal(int number)
    {
        if (number < 1 || number > Pedals)
            return 0;
        int now = Axis(number);
        if (rests[number] == 0)
        {
            // Find out at which end of its axis the released pedal rests. Some steering wheels report the middle until the
            // pedal is first pressed; then it isn't known yet.
            short first;
            bool isKnown = SDL_GetJoystickAxisInitialState(device, number, &first);
            int rest = isKnown && Math.Abs((int)first) > AtEnd ? first : now;
            if (Math.Abs(rest) <= AtEnd)
                return 0;
            rests[number] = Math.Sign(rest) * short.MaxValue;
        }
        return Maths.Clamp01(MathF.Abs(now - rests[number]) / (2 * short.MaxValue));
    }

    /// <summary>The number of the pedal that is pressed now, or 0.</summary>
    public static int PressedPedal => Enumerable.Range(1, Pedals).FirstOrDefault(IsDown);

    static bool IsDown(int pedal) => Pedal(pedal) > 0.7f;

    static int Axis(int number) =>
        Math.Max((int)SDL_GetJoystickAxis(device, number), -short.MaxValue);

    /// <summary>Whether a button is held down. Buttons count from 0; the positions of a gear lever are buttons, too.</summary>
    public static bool Held(int button) =>
        IsConnected && button >= 0 && SDL_GetJoystickButton(device, button);

    /// <summary>The number of a button that is held down now, or -1.</summary>
    public static int HeldButton
    {
        get
        {
            for (int i = 0; IsConnected && i < SDL_GetNumJoystickButtons(device); i++)
                if (Held(i))
                    return i;
            return -1;
        }
    }

    /// <summary>
    /// Pushes the steering wheel to one side (force feedback). The sign says to which; at -1 and 1 the force is greatest.
    /// Does nothing on a wheel without a motor.
    /// </summary>
    public static void Push(float force)
    {
        short level = (short)(Math.Clamp(force, -1, 1) * short.MaxValue);
        if (motor == null || level == pushed)
            return;
        pushed = level;
        SDL_HapticEffect effect = default;
        effect.constant.type = (SDL_HapticEffectType)SDL_HAPTIC_CONSTANT;
        effect.constant.direction.type = (SDL_HapticDirectionType)SDL_HAPTIC_STEERING_AXIS;
        effect.constant.length = SDL_HAPTIC_INFINITY;
        effect.constant.level = level;
        if ((int)push >= 0)
            SDL_UpdateHapticEffect(motor, push, &effect);
        else if ((int)(push = SDL_CreateHapticEffect(motor, &effect)) >= 0)
            SDL_RunHapticEffect(motor, push, 1);
        else
        {
            Log.Warning($"{Name} can't push back: {SDL_GetError()}");
            CloseMotor();
        }
    }

    /// <summary>Uses a newly connected joystick if it is a steering wheel and none is in use yet.</summary>
    internal static void Add(SDL_JoystickID added)
    {
        if (IsConnected || !IsWheel(added))
            return;
        device = SDL_OpenJoystick(added);
        id = added;
        if (device == null)
            return;
        rests = new int[Pedals + 1];
        Log.Info($"Steering wheel {Name}, {Pedals} pedals");
        if (!SDL_IsJoystickHaptic(device) || !SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_HAPTIC))
            return;
        motor = SDL_OpenHapticFromJoystick(device);
        // The spring effect is switched off, as the tyres' forces centre the wheel.
        if (motor != null && (SDL_GetHapticFeatures(motor) & SDL_HAPTIC_AUTOCENTER) != 0)
            SDL_SetHapticAutocenter(motor, 0);
    }

    internal static bool IsWheel(SDL_JoystickID joystick) =>
        SDL_GetJoystickTypeForID(joystick) == SDL_JoystickType.SDL_JOYSTICK_TYPE_WHEEL;

    internal static void Remove(SDL_JoystickID removed)
    {
        if (!IsConnected || removed != id)
            return;
        CloseMotor();
        SDL_CloseJoystick(device);
        device = null;
    }

    static void CloseMotor()
    {
        if (motor != null)
            SDL_CloseHaptic(motor);
        motor = null;
        (push, pushed) = ((SDL_HapticEffectID)(-1), 0);
    }
}
