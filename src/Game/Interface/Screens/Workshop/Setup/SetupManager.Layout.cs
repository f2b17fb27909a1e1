using System.Globalization;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Layout of the page for gears, engine, brakes and winch.</summary>
sealed partial class SetupManager
{
    // Indexes of the tuning screen's controls. Those from BrakeBias to WinchSpeed are sliders, in the array sliderPlaces; the
    // last three are switches, in the array togglePlaces.
    const int BrakeBias = 6;
    const int Differential = 7;
    const int FinalDrive = 8;
    const int LowRange = 9;
    const int FuelMixture = 11;
    const int Detune = 12;
    const int WinchSpeed = 13;
    const int MuffledBackfire = 1;
    const int MuffledInduction = 2;
    const int WinchRemoved = 3;

    public SetupManager(GameObject root, UIManager ui)
        : base(root, ui)
    {
        (GameObject panel, GameObject below) = root.AddWorkbenchWithFoot(ui, T("Tuning"), Leave);
        GameObject list = panel.AddScroll();
        Row row = list.AddNamedRow(T("GearShifting"));
        ShiftingTypeText = row.Object.AddButton("", CycleTransmission).Explained("GearShifting");
        upgradeables =
        [
            new(
                static cu => cu.EngUpgradeLevel,
                0,
                [
                    Add(FinalDrive, "FinalDrive", 1, 7, static v => Change(Slide(v, 20, 15))),
                    Add(LowRange, "LowRangeRatio", 1, 7, static v => Change(Slide(v, 20, 15))),
                ]
            ),
            new(
                static cu => cu.EngUpgradeLevel,
                1,
                [
                    Add(FuelMixture, "FuelMixture", -4, 5, static v => $"{50 + 10 * v:0} %"),
                    Switch(MuffledBackfire, "MuffleBackfire"),
                ]
            ),
            new(
                static cu => cu.EngUpgradeLevel,
                2,
                [
                    Add(Detune, "Detune", -5, 0, static v => Change(10 * v)),
                    Switch(MuffledInduction, "MuffleInduction"),
                ]
            ),
            new(
                static cu =>
                    cu.cDrivetrain!.carController is { tankSteer: true } ? 0 : cu.SuspUpgradeLevel,
                0,
                [Add(BrakeBias, "BrakeBias", 1, 7, static v => $"{100 * (v - 1) / 6:0} %")]
            ),
            new(
                static cu => cu.WhlUpgradeLevel,
                0,
                [
                    Add(
                        Differential,
                        "DifferentialLock",
                        1,
                        7,
                        static v => $"{100 * (v - 1) / 6:0} %"
                    ),
                ]
            ),
            new(
                static cu => cu.winchLevel,
                0,
                [
                    Add(WinchSpeed, "WinchSpeed", -5, 10, static v => $"{100 + 10 * v:0} %"),
                    Switch(WinchRemoved, "WinchRemoved"),
                ]
            ),
        ];
        list.AddParagraph(T("MoreWithUpgrades"));
        below.AddSetupHelp(() => [ShiftingTypeText, .. sliders]);
        Row foot = panel.AddRow("Foot");
        foot.Object.AddButton(T("StockSetup"), ResetData).Growing();
        ResetToPrebuiltButton = foot
            .Object.AddButton(T("SoldSetup"), RestorePrebuiltSetup)
            .Growing();
        keep = panel.AddButton(T("KeepChanges"), Keep, ButtonKind.Main, "check");
        keep.AddKeySign("K", "Y");

        GameObject Add(int place, string id, int min, int max, Func<float, string> show)
        {
            Slider made = list.AddTallSlider(T(id), min, max, show);
            made.Explained(id).WholeNumbers = true;
            Bind(place, made);
            GameObject row = made.Object.Parent!;
            row.Name = id;
            return row;
        }

        GameObject Switch(int place, string id)
        {
            Toggle made = list.AddToggle(T(id), false).Explained(id);
            Bind(place, made);
            made.Object.Name = id;
            return made.Object;
        }

        void Keep()
        {
            Confirm();
            ui.UISM.Living()?.PlayUpgradeSound();
        }

        void KeepAndClose()
        {
            Keep();
            Close();
        }

        void Leave()
        {
            if (IsChanged)
                ui.ShowSmallYesNoModalWithGetText("saveSuspensionSetup", KeepAndClose, Close);
            else
                Close();
        }

        void Close() => ui.ShowMenuEnum(MenusEnum.CarModMenu);
    }

    /// <summary>Converts the position of a slider for a gear ratio to the ratio's change in percent.</summary>
    /// <param name="v">The slider's position; 4 is neutral and changes nothing.</param>
    /// <param name="above">Percent for each step above 4.</param>
    /// <param name="below">Percent for each step below 4.</param>
    static float Slide(float v, float above, float below) => (v - 4) * (v > 4 ? above : below);

    /// <summary>Writes a change in percent. A bare 0 % would read as if the engine were off.</summary>
    static string Change(float v) =>
        v == 0 ? T("AsBuilt") : v.ToString("+0;-0", CultureInfo.InvariantCulture) + " %";

    /// <summary>Button that keeps the new values; hidden while nothing is changed. It has a key of its own, as it lies behind all sliders.</summary>
    readonly Button keep;

    protected override void Frame()
    {
        keep.Object.Active = IsChanged;
        if (
            (Input.Pressed(Key.K) || Input.Pressed(PadButton.North))
            && !Interface.TookKeys
            && Interface.CanReach(keep)
        )
            keep.Click();
    }

    Button ShiftingTypeText = null!;

    void SetShiftingTypeText()
    {
        GarageManager garage = GarageManager.Instance;
        GarageManager.ShiftingType shifting = garage.garageData.ownedVehicles is { Count: > 0 }
            ? garage.GetActiveVehiclePreset().gearShiftingType
            : GarageManager.ShiftingType.SimpleAuto;
        ShiftingTypeText.Label = Labels.T($"ShiftingType{(int)shifting}");
    }

    /// <summary>Switches to the next type of transmission. A gated stick is only available with four or five gears.</summary>
    void CycleTransmission()
    {
        if (PlayerVehicle.Current is not { } vehicle)
            return;
        int gears = vehicle.drivetrain!.Gearbox.gearRatios.Count(static ratio => ratio > 0);
        GarageManager.ShiftingType last = gears is 4 or 5
            ? GarageManager.ShiftingType.HPatternManual
            : GarageManager.ShiftingType.SequentialManual;
        GarageManager.ShiftingType now = Build.gearShiftingType;
        PlayerVehicle.ChooseShifting(now >= last ? GarageManager.ShiftingType.SimpleAuto : now + 1);
        NativeManager.SaveData(false, false);
        SetShiftingTypeText();
    }
}
