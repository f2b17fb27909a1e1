namespace Vostrane.Game;

/// <summary>Shows on the lift plates how the suspension works.</summary>
public partial class SuspensionMenu
{
    /// <summary>How far one diagonal is raised in each step, and then the other.</summary>
    static readonly (float FrontLeft, float FrontRight)[] flexSteps =
    [
        (0.5f, 0),
        (1, 0),
        (0, 0),
        (0, 0.5f),
        (0, 1),
        (0, 0),
    ];

    /// <summary>The next step.</summary>
    int flexMode;

    public Button FlexButton = null!;
    public Button JumpButton = null!;

    FlexTester? Tester => uiManager.FlexStand.flexTester.Living();

    public void Flex()
    {
        if (Tester is not { } tester)
            return;
        if (flexMode >= flexSteps.Length)
            flexMode = 0;
        (tester.slowMode, tester.shakeMode) = (true, 0);
        (float one, float other) = flexSteps[flexMode++];
        uiManager.FlexStand.SetFlexerFL(one);
        uiManager.FlexStand.SetFlexerRR(one);
        uiManager.FlexStand.SetFlexerFR(other);
        uiManager.FlexStand.SetFlexerRL(other);
    }

    public void Jump()
    {
        StopTester();
        uiManager.FlexStand.GarageDrop();
    }

    public void Shake()
    {
        flexMode = 0;
        if (Tester is not { } tester)
            return;
        tester.slowMode = false;
        tester.Shake();
    }

    void StopTester()
    {
        flexMode = 0;
        if (Tester is { } tester)
            (tester.slowMode, tester.shakeMode) = (false, 0);
    }
}
