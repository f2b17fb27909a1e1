/*
 * Works as an iterator that sets up one variant, yields its name and waits, so the caller can take
 * its picture before the next step changes the screen. Nothing is reset between variants: whatever
 * one of them switches on stays until a later step takes it away, which makes their order matter.
 * The local function Show sets controls, gearbox and sample readings, and returns the tachometer
 * on the visible side for further posing.
 */
using static Vostrane.Game.GarageManager;

namespace Vostrane.Game;

sealed partial class ControlUIManager
{
    /// <summary>
    /// Shows the screen in the variants that players can choose, with gauges as on a drive, and returns a name for each. Used
    /// for screenshots.
    /// </summary>
    public override IEnumerable<string> Looks()
    {
        MissionStatus sample = new()
        {
            Seconds = 95,
            Health = 0.6f,
            CanReset = true,
            CanRestart = true,
        };
        // The first look is the screen just as it was found, before any sample is applied.
        yield return "";
        TachometerManager dial = Show(
            1,
            false,
            0,
            ShiftingType.HPatternManual,
            static d => d.Test3000RPM()
        );
        dial.RotateMaxH();
        // The face comes before the needle, since RotateMaxH uses the face's limit: half of 25
        // puts it at 12.5 psi.
        dial.BoostGaugeManager.Testpsi25();
        dial.BoostGaugeManager.RotateMaxH();
        yield return "Buttons";
        dial = Show(1, true, 2, ShiftingType.SequentialManual, static d => d.Test5000RPM());
        dial.RotateMax();
        dial.BoostGaugeManager.Testpsi50();
        dial.BoostGaugeManager.RotateMax();
        yield return "ButtonsLeft";
        dial = Show(0, false, 0, ShiftingType.RealisticAuto, static d => d.Test7000RPM());
        dial.RotateMaxH();
        dial.BoostGaugeManager.Testkpa();
        // Half of this face's lowest value, -1, so the needle stands at -0.5 bar, on the vacuum
        // side.
        dial.BoostGaugeManager.RotateMinH();
        yield return "Tilt";
        dial = Show(0, true, 2, ShiftingType.HPatternManual, static d => d.Test8900RPM());
        dial.RotateZero();
        // Zero has the same angle on all the faces, so none has to be chosen first.
        dial.BoostGaugeManager.RotateZero();
        yield return "TiltLeft";
        // Stays on through the derby look as well; the sign for a missed checkpoint is taken away
        // before that.
        stuck.ShowSample(true);
        missed.ShowSign("MissedHint");
        Mission.Show(sample with { Checkpoints = (2, 12), Position = (3, 12), Laps = (1, 3) });
        dial = Show(2, false, 2, ShiftingType.SequentialManual, static d => d.Test12000RPM());
        dial.RotateMaxH();
        dial.BoostGaugeManager.RotateMin();
        yield return "WheelRace";
        missed.ShowSign(null);
        // Starts again from the plain sample, so the race's checkpoints, position and laps aren't
        // carried over.
        Mission.Show(sample with { Derby = (2, 4, 5, 12) });
        // Hides the derby's opening message. It normally fades by itself, but time is stopped while these sample screens are
        // shown.
        InfoLine.IngameInfoText.Object.Active = false;
        dial = Show(2, true, 0, ShiftingType.RealisticAuto, static d => d.Test22000RPM());
        dial.RotateMaxH();
        yield return "WheelDerbyLeft";
        // Clears the mission's display and the stuck sample, so that the looks for moving parts
        // and winches come without them.
        Mission.Show(null);
        stuck.ShowSample(false);
        PartSliders.FitAuxControls([
            new AuxControl(),
            new AuxControl { type = AuxControlType.Rotation },
        ]);
        PartSliders.ShowAuxControls();
        Show(1, false, 0, ShiftingType.SimpleAuto, static d => d.Test5000RPM());
        yield return "MovingParts";
        PartSliders.ShowAuxControls();
        WinchControls.ShowSample();
        Show(1, false, 0, ShiftingType.HPatternManual, static d => d.Test5000RPM());
        yield return "Winches";
        // Hide the derby's rules before the chat is shown. The two never appear together, as derbies against computer drivers
        // have no chat.
        InfoLine.ShowInfoText("", Color.White);
        foreach (string look in ChatManager.Looks(Root))
            yield return look;

        TachometerManager Show(
            int steering,
            bool mirrored,
            int gas,
            ShiftingType gearbox,
            Action<TachometerManager> face
        )
        {
            Pedals.Choose(steering, mirrored, gas);
            ShowControls();
            GearLevers.SetShiftType(gearbox);
            GearLevers.ShowGate(gas == 0 ? 6 : 7);
            hands.Show(1);
            Gauges.ShowSpeed(64, false);
            // Both sides get the readings, whichever one this look shows.
            foreach (Dashboard side in (Dashboard[])[Gauges.Left, Gauges.Right])
                (side.Gear.Content, side.Odometer.Content) = ("L2", "10482.6");
            // A mirrored layout has its dashboard on the left. The caller must pose this dial, as
            // the other one is out of sight.
            TachometerManager shown = (mirrored ? Gauges.Left : Gauges.Right).Tachometer;
            face(shown);
            // Three different healths, down to 0, let one picture show several states of damage.
            shown.RefreshDamageSprites([0.7f, 0.3f, 0]);
            return shown;
        }
    }
}
