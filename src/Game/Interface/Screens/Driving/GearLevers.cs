using static Vostrane.Game.ControlUIManager;
using static Vostrane.Game.Haptics.HapticTypes;

namespace Vostrane.Game;

/// <summary>The gear lever in its gate, and the selector of an automatic gearbox.</summary>
public sealed class GearLevers(ControlUIManager hud)
{
    public GameObject[] HPatternParents = [];
    public GameObject[] SequentialParents = [];
    public GameObject[] RealisticAutoParents = [];
    public GarageManager.ShiftingType currentShiftingType;
    int lastGear = -1;

    /// <summary>The lever in its gate, one on each side.</summary>
    public BoxSlider[] gearSliders = [];

    /// <summary>The selector P R N D 2 1, one on each side.</summary>
    public Slider[] AutoSliders = [];

    // Names of the gate's places from the upper left on; the middle row is neutral.
    static readonly string[] HPattern4Speed = ["1", "3", "", "", "N", "", "2", "4", "R"];
    static readonly string[] HPattern5Speed = ["1", "3", "5", "", "N", "", "2", "4", "R"];

    /// <summary>The gate has a place for fifth gear if the gearbox has it.</summary>
    internal void ShowGate(int ratios)
    {
        foreach (BoxSlider slider in gearSliders)
            slider.Places = ratios == 6 ? HPattern4Speed : HPattern5Speed;
    }

    public void SetShiftType(GarageManager.ShiftingType type)
    {
        bool isNew = currentShiftingType != type;
        currentShiftingType = type;
        Show(HPatternParents, type == GarageManager.ShiftingType.HPatternManual);
        Show(SequentialParents, type == GarageManager.ShiftingType.SequentialManual);
        Show(RealisticAutoParents, type == GarageManager.ShiftingType.RealisticAuto);
        if (type == GarageManager.ShiftingType.HPatternManual)
        {
            // After a pause the lever is still where it was.
            if (isNew)
                hud.Driver.Living()?.RelayHPatternGear(1);
            SetHPatternShifterPosFromGear(hud.Driver.Living()?.targetHPatternGear ?? 1);
        }

        static void Show(GameObject[] parents, bool show)
        {
            foreach (GameObject parent in parents)
                parent.Active = show;
        }
    }

    public void RelayGearShift(bool up)
    {
        hud.Driver.Living()?.SetUIGearShift(up);
        Pulse(Selection);
    }

    public void InputRealisticAuto(float input)
    {
        hud.Driver.Living()?.RelayTargetAutoGear((int)input);
        Pulse(Selection);
    }

    int Ratios => hud.Drive.Living()?.gearRatios.Length ?? 0;

    /// <summary>The lever stands in a column (0 to 2) and row (0 below, 1 neutral, 2 above).</summary>
    public void InputHPattern(float x, float y)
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
        hud.Driver.Living()?.RelayHPatternGear(gear);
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
        foreach (BoxSlider slider in gearSliders)
            if (slider.Object.ActiveInHierarchy)
                slider.SetSilently(x, y);
    }

    public void SetAutoShifterPos(int pos)
    {
        foreach (Slider slider in AutoSliders)
            if (slider.Object.ActiveInHierarchy)
                slider.SetSilently(pos);
    }
}
