namespace Vostrane.Game;

/// <summary>Raises the wheels of the vehicle in the menu's scene, to show how its suspension works.</summary>
public sealed class FlexStand(UIManager ui)
{
    public FlexTester? flexTester;

    /// <summary>How far each corner is raised: front left, front right, rear left, rear right.</summary>
    public Slider[] FlexSliders = [];

    public void GarageInitFlexer()
    {
        if (PlayerVehicle.Upgrader is not { } upgrader || ui.MenuContext == null)
            return;
        if (flexTester == null)
            flexTester = FlexTester.Make(ui.MenuContext!.Object);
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
        for (int corner = 0; corner < FlexSliders.Length; corner++)
            ShowLift(corner, 0);
    }

    /// <summary>Moves a corner's slider to where its plate goes.</summary>
    void ShowLift(int corner, float val) =>
        FlexSliders.ElementAtOrDefault(corner).Living()?.SetSilently(val);

    public void GarageDrop() => flexTester.Living()?.Jump();

    public void SetFlexerFL(float val)
    {
        if (flexTester != null)
            flexTester!.liftFL = val;
        ShowLift(0, val);
    }

    public void SetFlexerFR(float val)
    {
        if (flexTester != null)
            flexTester!.liftFR = val;
        ShowLift(1, val);
    }

    public void SetFlexerRL(float val)
    {
        if (flexTester != null)
            flexTester!.liftRL = val;
        ShowLift(2, val);
    }

    public void SetFlexerRR(float val)
    {
        if (flexTester != null)
            flexTester!.liftRR = val;
        ShowLift(3, val);
    }
}
