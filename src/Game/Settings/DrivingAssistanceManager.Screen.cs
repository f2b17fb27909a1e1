/*
 * Links a settings screen's toggles and sliders to the fields that the class's other half
 * declares. The setters only write a control's new value to its field; storing it and refreshing
 * the cars is left to SaveValues. SetSlidersAndToggles goes the other way, from fields to
 * controls, and ResetValues calls it.
 */
namespace Vostrane.Game;

/// <summary>The aids' controls. They act on the vehicle when the screen is left.</summary>
public partial class DrivingAssistanceManager
{
    public Toggle? AbsToggle;
    public Toggle? TcsToggle;
    public Toggle? EspToggle;
    public Toggle? AutoDriftToggle;
    public Toggle? SlowSteerToggle;
    public Slider? AbsSlider;
    public Slider? TcsSlider;
    public Slider? EspSlider;
    public Slider? AutoDriftSlider;
    public Slider? PedalSensSlider;
    public Slider? SteerSensSlider;

    public void SetAbsOn(bool on) => AbsOn = on;

    public void SetTcsOn(bool on) => TcsOn = on;

    public void SetEspOn(bool on) => EspOn = on;

    public void SetAutoDriftOn(bool on) => AutoDriftOn = on;

    public void SetSlowSteerOn(bool on) => SlowSteerOn = on;

    /// <summary>
    /// The cast cuts off the fraction, so 3.9 becomes 3; the other number setters do the same.
    /// </summary>
    public void SetAbsStrength(float value) => AbsStrength = (int)value;

    public void SetTcsStrength(float value) => TcsStrength = (int)value;

    public void SetEspStrength(float value) => EspStrength = (int)value;

    public void SetAutoDriftStrength(float value) => AutoDriftStrength = (int)value;

    public void SetPedalSens(float value) => pedalSens = (int)value;

    public void SetSteerSens(float value) => steerSens = (int)value;

    /// <summary>Shows the values on the screen's controls.</summary>
    void SetSlidersAndToggles()
    {
        // An instance built by Make has no controls to show. This check stands for all of them:
        // once AbsToggle is set, the others must be, too.
        if (AbsToggle == null)
            return;
        AbsToggle!.IsOn = AbsOn;
        TcsToggle!.IsOn = TcsOn;
        EspToggle!.IsOn = EspOn;
        AutoDriftToggle!.IsOn = AutoDriftOn;
        SlowSteerToggle!.IsOn = SlowSteerOn;
        AbsSlider!.Value = AbsStrength;
        TcsSlider!.Value = TcsStrength;
        EspSlider!.Value = EspStrength;
        AutoDriftSlider!.Value = AutoDriftStrength;
        PedalSensSlider!.Value = pedalSens;
        SteerSensSlider!.Value = steerSens;
    }
}
