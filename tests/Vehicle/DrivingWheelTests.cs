/*
 * Drives a vehicle through a virtual SDL joystick of the wheel type, so that input takes the path
 * from SDL through the window's polling to the car controller, and force feedback comes back as
 * numbers. The constructor opens an offscreen window, attaches the device and lets the pedals go.
 * Each test then moves axes or buttons and runs frames before it looks at the vehicle. Move and
 * Press both poll, so that a new state is taken in before the next frame.
 */
using SDL;
using static SDL.SDL3;

namespace Vostrane.Tests;

/// <summary>A made-up steering wheel with three pedals and a lever, from the system's news of it to the road and back to the hands.</summary>
public sealed unsafe class DrivingWheelTests : VehicleTest
{
    /// <summary>
    /// A pedal's axis runs backwards: 32767 is a pedal let go, -32767 one that is fully down.
    /// </summary>
    const short Released = short.MaxValue;
    const short Down = -short.MaxValue;
    const int Wheel = 0;
    const int Gas = 1;
    const int SecondGate = 13;

    readonly SDL_JoystickID id;
    readonly SDL_Joystick* device;

    MobileCarController Driver => Vehicle.Get<MobileCarController>()!;

    public DrivingWheelTests()
    {
        Window.Open(64, 64, "test", offscreen: true);
        Window.Poll();
        SDL_VirtualJoystickDesc made = default;
        // SDL tells versions of this struct apart by its size, so it has to be set before
        // attaching.
        made.version = (uint)sizeof(SDL_VirtualJoystickDesc);
        made.type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_WHEEL;
        (made.naxes, made.nbuttons) = (4, 20);
        id = SDL_AttachVirtualJoystick(&made);
        Window.Poll();
        Assert.True(DrivingWheel.IsConnected, SDL_GetError());
        device = SDL_GetJoystickFromID(id);
        // An axis at 0 would stand for a half-pressed pedal.
        for (int pedal = 1; pedal <= 3; pedal++)
            Move(pedal, Released);
    }

    public override void Dispose()
    {
        SDL_DetachVirtualJoystick(id);
        Window.Poll();
        Window.Close();
        base.Dispose();
    }

    void Move(int axis, short to)
    {
        SDL_SetJoystickVirtualAxis(device, axis, to);
        Window.Poll();
    }

    void Press(int button, bool down)
    {
        SDL_SetJoystickVirtualButton(device, button, down);
        Window.Poll();
    }

    [Fact]
    public void ItDrivesAndFeelsTheRoad()
    {
        List<int> felt = [];
        Vehicle.Get<ForceFeedback>()!.Device = felt.Add;
        Frames(30);
        Assert.Equal((0, 0), (Driver.throttleInput, Driver.brakeInput));
        Move(Gas, Down);
        Frames(120);
        Assert.InRange(Speed, 3, 30);
        // 16383 of 32767 is half the axis, hence steering near 0.5.
        Move(Wheel, short.MaxValue / 2);
        Frames(60);
        Assert.InRange(Driver.steering, 0.4f, 0.6f);
        Assert.InRange(Angles.Difference(0, Vehicle.EulerAngles.Y), 5, 180);
        // The road turns the wheel back.
        Assert.InRange(felt[^20..].Average(), -10_000, -1000);
        // The gas is still down here; a lost device must not leave its last throttle behind.
        SDL_DetachVirtualJoystick(id);
        Window.Poll();
        Frames(60);
        Assert.Equal((false, 0), (DrivingWheel.IsConnected, Driver.throttleInput));
    }

    [Fact]
    public void ItsLeverShiftsThroughNeutral()
    {
        Vehicle.Get<VehicleInfo>()!.vehiclePreset!.gearShiftingType = GarageManager
            .ShiftingType
            .HPatternManual;
        Driver.LoadShiftingType();
        Drivetrain box = Vehicle.Get<Drivetrain>()!;
        Press(SecondGate, true);
        Frames(60);
        Assert.Equal(3, box.Gearbox.gear);
        // No button held means that the lever stands in no gate.
        Press(SecondGate, false);
        Frames(60);
        Assert.Equal(box.Gearbox.neutral, box.Gearbox.gear);
    }
}
