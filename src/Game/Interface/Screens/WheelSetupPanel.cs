using static Vostrane.Game.Labels;
using static Vostrane.Game.WheelSetupSliders;

namespace Vostrane.Game;

/// <summary>The sliders for the sizes of wheels and tyres.</summary>
static class WheelSetupPanel
{
    /// <summary>
    /// Adds the sliders for wheel sizes, and the texts about these sizes, to a list in the wheel menu. The sliders' values
    /// are kept until the menu closes, even while another of its pages is shown.
    /// </summary>
    public static WheelSetupMenuManager AddWheelSetup(
        this GameObject list,
        UIManager ui,
        GameObject screen
    )
    {
        WheelSetupMenuManager values = screen.Add<WheelSetupMenuManager>();
        values.sizeString = list.AddText("", TextStyle.Strong, Tone.Accent);
        values.levelString = list.AddParagraph(T("wheelSizesByLevel"), Tone.Quiet);
        values.limitedString = list.AddParagraph(T("tireLimitedBySusp"), Tone.Warning);
        SetupSliderManager[] rows = values.sliders = new SetupSliderManager[TireWidth + 1];
        rows[WheelRadius] = list.AddSetupSlider();
        rows[RimRadius] = list.AddSetupSlider();
        list.AddParagraph(T("LargeTyres"));
        SetupSliderManager width = rows[WheelWidth] = list.AddSetupSlider(true);
        rows[TireWidth] = list.AddSetupSlider(true);
        width.SlaveSlider = rows[TireWidth];
        width.SlaveLock = list.AddToggle(T("LinkWidths"), false, width.LockSlave);
        rows[TirePressure] = list.AddSetupSlider();
        rows[Dually] = list.AddSetupToggle();
        return values;
    }
}
