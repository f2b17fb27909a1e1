/*
 * Steps the driving screen through a fixed series of looks, as a lazy iterator. The code between
 * two yields runs when the caller asks for the next name, so the caller must finish with one look
 * before it moves on. Most looks are set by the local function Show, which chooses the controls
 * and returns the dial in use so that its needles can be turned. Nothing is restored at the end:
 * what one look sets stays until a later one overwrites it.
 */
using static Vostrane.Game.GarageManager;

namespace Vostrane.Game;

static partial class DrivingScreen
{
    /// <summary>Brings the screen through what players can choose, with gauges as on a drive, and names each look.</summary>
    public static IEnumerable<string> Looks(ControlUIManager hud)
    {
        MissionHud mission = hud.Get<MissionHud>()!;
        MissionStatus sample = new()
        {
            Seconds = 95,
            Health = 0.6f,
            CanReset = true,
            CanRestart = true,
        };
        // The first look is the screen as it was found, since no control has been touched yet.
        yield return "";
        TachometerManager dial = Show(
            1,
            false,
            0,
            ShiftingType.HPatternManual,
            static d => d.Test3000RPM()
        );
        dial.RotateMaxH();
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
        dial.BoostGaugeManager.RotateMinH();
        yield return "Tilt";
        dial = Show(0, true, 2, ShiftingType.HPatternManual, static d => d.Test8900RPM());
        dial.RotateZero();
        dial.BoostGaugeManager.RotateZero();
        yield return "TiltLeft";
        mission.Show(sample with { Checkpoints = (2, 12), Position = (3, 12), Laps = (1, 3) });
        dial = Show(2, false, 2, ShiftingType.SequentialManual, static d => d.Test12000RPM());
        dial.RotateMaxH();
        dial.BoostGaugeManager.RotateMin();
        yield return "WheelRace";
        // Starts again from the sample, not from the race, so the race's checkpoints, position and
        // laps are not carried over.
        mission.Show(sample with { Derby = (4, 5, 12) });
        dial = Show(2, true, 0, ShiftingType.RealisticAuto, static d => d.Test22000RPM());
        dial.RotateMaxH();
        yield return "WheelDerbyLeft";
        mission.Show(null);
        hud.PartSliders.FitAuxControls([
            new AuxControl(),
            new AuxControl { type = AuxControlType.Rotation },
        ]);
        hud.PartSliders.ShowAuxControls();
        Show(1, false, 0, ShiftingType.SimpleAuto, static d => d.Test5000RPM());
        yield return "MovingParts";
        hud.PartSliders.ShowAuxControls();
        // The three release buttons are built inactive, so they must be switched on here. For the
        // two FR buttons it is the parent that is switched on. They all stay on for the looks that
        // follow.
        foreach (
            GameObject of in (GameObject[])
                [
                    hud.WinchControls.WinchReleaseButtonR,
                    hud.WinchControls.WinchRearReleaseButtonR,
                    hud.WinchControls.WinchGetReleasedButtonR,
                    hud.WinchControls.WinchButtonFR.Object.Parent!,
                    hud.WinchControls.WinchRearButtonFR.Object.Parent!,
                ]
        )
            of.Active = true;
        Show(1, false, 0, ShiftingType.HPatternManual, static d => d.Test5000RPM());
        yield return "Winches";
        foreach (string look in ChatScreen.Looks(hud.Object))
            yield return look;

        // Steering 1 gives the looks named for buttons, 0 those for tilt and 2 those for the
        // wheel. A mirrored look sets the inversion to 1, passes false as the side to the manager
        // and uses the left dial.
        TachometerManager Show(
            int steering,
            bool mirrored,
            int gas,
            ShiftingType gearbox,
            Action<TachometerManager> face
        )
        {
            (hud.selectedSteering, hud.selectedInversion) = (steering, mirrored ? 1 : 0);
            hud.analogGasType = gas;
            hud.SetControlType(steering, !mirrored);
            hud.SetGearShiftingType(true, !mirrored);
            hud.GearLevers.SetShiftType(gearbox);
            hud.GearLevers.ShowGate(gas == 0 ? 6 : 7);
            hud.GetInChildren<HandsWatcher>(true)!.Show(1);
            hud.Gauges.ShowSpeed(64, false);
            hud.Gauges.GearTextL.Content = hud.Gauges.GearTextR.Content = "L2";
            hud.Gauges.OdoTextL.Content = hud.Gauges.OdoTextR.Content = "10482.6";
            TachometerManager shown = mirrored
                ? hud.Gauges.TachometerManagerL
                : hud.Gauges.TachometerManagerR;
            face(shown);
            // The healths follow the order of the lamps: suspension 0.7, damper 0.3, tyre 0.
            shown.RefreshDamageSprites([0.7f, 0.3f, 0]);
            return shown;
        }
    }
}
