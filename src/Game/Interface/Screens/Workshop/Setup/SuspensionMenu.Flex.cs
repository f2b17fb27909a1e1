using System.Collections;

namespace Vostrane.Game;

/// <summary>The part of the suspension menu that shows how the suspension moves, with lift plates that raise single wheels.</summary>
sealed partial class SuspensionMenu
{
    /// <summary>
    /// Steps of the flex test, which twists the axles: the heights, from 0 to 1, to which the two front wheels are raised.
    /// Each rear wheel is raised as high as the front wheel diagonally opposite.
    /// </summary>
    static readonly (float FrontLeft, float FrontRight)[] flexSteps =
    [
        (0.5f, 0),
        (1, 0),
        (0, 0),
        (0, 0.5f),
        (0, 1),
        (0, 0),
    ];

    /// <summary>
    /// Index in flexSteps of the next step of the flex test, which raises single wheels to show how far the suspension moves.
    /// </summary>
    int flexMode;

    FlexTester? flexTester;

    /// <summary>Sliders that raise a wheel each: front left, front right, rear left, rear right.</summary>
    Slider[] FlexSliders = [];

    FlexTester? Tester => flexTester.Living();

    /// <summary>
    /// Raises the vehicle on the workshop's lift, and then puts a plate under each wheel. The plates can raise single wheels,
    /// to show how the suspension moves.
    /// </summary>
    IEnumerator BringLift()
    {
        if (Ui.YardWalk.IsInGarage && Ui.Yard!.Lift is { } lift)
        {
            lift.Raise(true);
            while (!lift.IsStill)
                yield return Wait.PhysicsStep;
        }
        GarageInitFlexer();
    }

    void GarageInitFlexer()
    {
        if (PlayerVehicle.Upgrader is not { } upgrader || Ui.Opening.MenuContext == null)
            return;
        GameObject yard = Ui.Opening.MenuContext!.Object;
        flexTester = yard.GetInChildren<FlexTester>(true) ?? FlexTester.Make(yard);
        LowerSliders();
        upgrader.WheelFitting.FlexerWheels(true);
        flexTester.Init(upgrader.cAxles!);
        flexTester.Object.Active = true;
    }

    void GarageDisableFlexTester()
    {
        Ui.Yard.Living()?.Lift.Living()?.Raise(false);
        if (Tester is not { } tester)
            return;
        tester.Object.Active = false;
        LowerSliders();
        tester.SetLifts(0);
    }

    void LowerSliders()
    {
        foreach (Slider slider in FlexSliders)
            slider.SetSilently(0);
    }

    /// <summary>Raises the lift plate under one wheel to a height from 0 to 1, and sets its slider to match.</summary>
    public void SetLift(int corner, float lift)
    {
        flexTester.Living()?.SetLift(corner, lift);
        FlexSliders[corner].SetSilently(lift);
    }

    void Flex()
    {
        if (Tester is not { } tester)
            return;
        // After its last step, the flex test begins again. The lift plates move at full speed for this return to the first
        // step, and slowly for all others.
        bool again = flexMode >= flexSteps.Length;
        if (again)
            flexMode = 0;
        tester.Calm(slow: !again);
        (float one, float other) = flexSteps[flexMode++];
        SetLift(0, one);
        SetLift(3, one);
        SetLift(1, other);
        SetLift(2, other);
    }

    /// <summary>Lifts the vehicle and drops it, to test its springs. If wheels are raised, it only lowers them instead.</summary>
    public void Jump()
    {
        StopTester();
        flexTester.Living()?.Jump();
        LowerSliders();
    }

    void Shake()
    {
        flexMode = 0;
        if (Tester is not { } tester)
            return;
        tester.Shake();
    }

    void StopTester()
    {
        flexMode = 0;
        if (Tester is { } tester)
            tester.Calm(slow: false);
    }
}
