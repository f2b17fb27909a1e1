using static Vostrane.Game.ControlUIManager;
using static Vostrane.Game.GarageManager;
using static Vostrane.Game.Haptics.HapticTypes;

namespace Vostrane.Game;

/// <summary>
/// The gear controls on the driving screen, such as a gear lever in its gate. They exist at the left and at the right edge of
/// the screen, and one side is shown.
/// </summary>
sealed class GearLevers
{
    /// <summary>Gear controls at one edge: a gate with its lever, two buttons, or the selector P R N D 2 1. The gearbox decides which one shows.</summary>
    sealed record Levers(GameObject Object, BoxSlider Gate, GameObject Sequential, Slider Selector);

    readonly Levers[] sides;
    int lastGear = -1;

    // Names of the lever's positions in the gate, row by row from the upper left; the middle row is neutral.
    static readonly string[] HPattern4Speed = ["1", "3", "", "", "N", "", "2", "4", "R"];
    static readonly string[] HPattern5Speed = ["1", "3", "5", "", "N", "", "2", "4", "R"];

    public GearLevers(GameObject hands)
    {
        sides = [Add(hands, new Edge(true)), Add(hands, new Edge(false))];
        // No gear controls are shown until there is a vehicle. The simple automatic gearbox is the one that needs none.
        SetShiftType(ShiftingType.SimpleAuto);
    }

    Levers Add(GameObject hands, Edge edge)
    {
        GameObject group = edge.Place(hands, "Gears", 220, 300, 0.45f);
        BoxSlider gate = group.AddLayer("HPattern").Add<BoxSlider>();
        gate.Changed += InputHPattern;
        return new Levers(group, gate, AddSequential(group, edge), AddSelector(group, edge));
    }

    static GameObject AddSequential(GameObject group, Edge edge)
    {
        GameObject holder = group.AddLayer("Sequential");
        Add(true, "up", 0).For(Keys.GearUp, "A");
        Add(false, "down", 1).For(Keys.GearDown, "X");
        return holder;

        Button Add(bool up, string icon, float y)
        {
            Button made = holder.AddButton("", () => RelayGearShift(up), ButtonKind.Pad, icon);
            made.Area.Pin(edge.At, y, 130, 130);
            return made;
        }
    }

    static Slider AddSelector(GameObject group, Edge edge)
    {
        GameObject holder = new("Selector", group);
        holder.Add<RectArea>().Pin(edge.At, 0.5f, 120, 300);
        holder.Add<Box>().Surface = Surface.Shade;
        Slider slider = holder.AddSlider("", 0, 5, 0, InputRealisticAuto);
        (slider.WholeNumbers, slider.IsUpright, slider.Reach) = (true, true, false);
        slider.Area.Pin(0.25f, 0.5f, 56, 290);
        string[] names = ["P", "R", "N", "D", "2", "1"];
        for (int i = 0; i < names.Length; i++)
        {
            int place = i;
            Button name = holder.AddButton(names[i], () => slider.Value = place, ButtonKind.Plain);
            // The names of the gears are placed beside the positions at which the slider's knob rests.
            name.Area.Pin(0.85f, 0.5f, 56, 48, 0, 129 - i * 258f / 5);
        }
        return slider;
    }

    /// <summary>
    /// Shows the gear levers at the right edge of the screen (true) or at the left edge (false), and hides the others. They
    /// should be on the side without pedals.
    /// </summary>
    public void ShowSide(bool isRight) =>
        (sides[0].Object.Active, sides[1].Object.Active) = (isRight, !isRight);

    /// <summary>Shows a gate with as many positions as the gearbox has gears.</summary>
    internal void ShowGate(int ratios)
    {
        foreach (Levers side in sides)
            side.Gate.Places = ratios == 6 ? HPattern4Speed : HPattern5Speed;
    }

    public void SetShiftType(ShiftingType type)
    {
        bool hadGate = sides[0].Gate.Object.Active;
        foreach (Levers side in sides)
        {
            side.Gate.Object.Active = type == ShiftingType.HPatternManual;
            side.Sequential.Active = type == ShiftingType.SequentialManual;
            side.Selector.Object.Parent!.Active = type == ShiftingType.RealisticAuto;
        }
        if (type != ShiftingType.HPatternManual)
            return;
        // A lever that appears for the first time starts in neutral. One that was already shown, as before a pause, stays in
        // its gear.
        if (!hadGate)
            Driver.Living()?.RelayHPatternGear(1);
        SetHPatternShifterPosFromGear(Driver.Living()?.targetHPatternGear ?? 1);
    }

    static void RelayGearShift(bool up)
    {
        Driver.Living()?.SetUIGearShift(up);
        Pulse(Selection);
    }

    static void InputRealisticAuto(float input)
    {
        Driver.Living()?.RelayTargetAutoGear((int)input);
        Pulse(Selection);
    }

    static int Ratios => Drive.Living()?.Gearbox.gearRatios.Length ?? 0;

    /// <summary>Shifts gears by the lever's position: its column (0 to 2) and row (0 below, 1 neutral, 2 above).</summary>
    void InputHPattern(float x, float y)
    {
        int gear = ((int)x, (int)y) switch
        {
            (0, 2) => 2,
            (1, 2) => 4,
            (2, 2) => 6,
            (0, 0) => 3,
            (1, 0) => 5,
            (2, 0) => 0,
            _ => 1,
        };
        if (gear == 6 && Ratios <= 6)
            SetShifterPos(1, 1);
        if (gear != lastGear)
            Pulse(Selection);
        lastGear = gear;
        Driver.Living()?.RelayHPatternGear(gear);
    }

    public void SetHPatternShifterPosFromGear(int gear)
    {
        switch (gear)
        {
            case 0:
                SetShifterPos(2, 0);
                break;
            case 1:
                SetShifterPos(1, 1);
                break;
            case 2:
                SetShifterPos(0, 2);
                break;
            case 3:
                SetShifterPos(0, 0);
                break;
            case 4:
                SetShifterPos(1, 2);
                break;
            case 5:
                SetShifterPos(1, 0);
                break;
            case 6:
                SetShifterPos(Ratios > 6 ? 2 : 1, Ratios > 6 ? 2 : 1);
                break;
        }
    }

    void SetShifterPos(int x, int y)
    {
        foreach (Levers side in sides)
            if (side.Gate.Object.ActiveInHierarchy)
                side.Gate.SetSilently(x, y);
    }

    public void SetAutoShifterPos(int pos)
    {
        foreach (Levers side in sides)
            if (side.Selector.Object.ActiveInHierarchy)
                side.Selector.SetSilently(pos);
    }
}
