namespace Vostrane.Game;

/// <summary>Raises the wheels of the vehicle in the menu's scene, to show how its suspension works.</summary>
public partial class UIManager
{
    public FlexTester? flexTester;

    /// <summary>How far each corner is raised: front left, front right, rear left, rear right.</summary>
    public Slider[] FlexSliders = [];

    public void GarageInitFlexer()
    {
        if (startGame is not { carUpgrader: { } upgrader } || MenuContext == null)
            return;
        if (flexTester == null)
            flexTester = FlexTester.Make(MenuContext!.Object);
        ResetFlexSliders();
        upgrader.FlexerWheels(true);
        flexTester!.Init(upgrader.cAxles!);
        flexTester.Object.Active = true;
    }

    public void GarageDisableFlexTester()
    {
        if (flexTester == null)
            return;
        flexTester!.Object.Active = false;
        ResetFlexSliders();
        flexTester.SetLifts(0);
    }

    void ResetFlexSliders()
    {
        foreach (Slider slider in FlexSliders)
            if (slider != null)
                slider.Value = 0;
    }

    public void GarageDrop() => flexTester.Living()?.Jump();

    public void SetFlexerFL(float val)
    {
        if (flexTester != null)
            flexTester!.liftFL = val;
    }

    public void SetFlexerFR(float val)
    {
        if (flexTester != null)
            flexTester!.liftFR = val;
    }

    public void SetFlexerRL(float val)
    {
        if (flexTester != null)
            flexTester!.liftRL = val;
    }

    public void SetFlexerRR(float val)
    {
        if (flexTester != null)
            flexTester!.liftRR = val;
    }
}
