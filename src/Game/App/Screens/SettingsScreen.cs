/*
 * Builds the settings page: five groups of controls under five tabs, of which Show leaves one
 * active. Each control gets its value when the page is built and afterwards only writes. Where a
 * change is stored depends on the group: Set commits SettingsDataManager, the Keep inside Aids
 * saves DrivingAssistanceManager, and the outer Keep writes single switches to Preferences. A new
 * control has to go through the one that matches its data, or its change is not saved by this
 * page. SetShifting also carries the choice over to vehicles already in the scene.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>All settings in tabs; each acts at once.</summary>
static class SettingsScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        // The settings manager has to exist before this page is built, as every group but the aids
        // reads from it.
        SettingsDataManager s = SettingsDataManager.Instance!;
        GameObject page = root.AddPage(T("Settings"), () => ui.Leave(root));
        Tabs tabs = page.AddTabs(T("Graphics"), T("Sound"), T("Controls"), T("Aids"), T("Game"));
        GameObject body = page.AddScroll();
        body.GetInParents<ScrollView>(true)!.Growing();
        // The order must match the tabs above, because Show compares positions: tab 2, Controls,
        // activates groups[2]. All groups are built here at once, so changing tabs only hides and
        // shows.
        GameObject[] groups = [Graphics(), Sounds(), Controls(), Aids(), General()];
        tabs.Changed += Show;
        // Sets the first state by hand; until then all five groups are active at the same time.
        Show(0);

        void Show(int tab)
        {
            for (int i = 0; i < groups.Length; i++)
                groups[i].Active = i == tab;
        }

        GameObject Group() => body.AddPanel();

        void Switch(GameObject group, string name, bool value, Action<bool> set) =>
            group.AddToggle(T(name), value, on => Set(() => set(on)));

        // Options are label keys, and the position of the chosen one is the value stored.
        // Reordering a list would therefore change the meaning of settings already saved.
        void Choice(GameObject group, string name, string[] options, int value, Action<int> set) =>
            group.AddChoice(T(name), options.Select(o => T(o)), value, n => Set(() => set(n)));

        // Without a format of its own the value is shown as a percentage: 0.35 becomes "35 %".
        // Values are therefore expected as fractions.
        void Slide(
            GameObject group,
            string name,
            float min,
            float max,
            float value,
            Action<float> set,
            Func<float, string>? show = null
        ) =>
            group.AddSlider(
                T(name),
                min,
                max,
                value,
                v => Set(() => set(v)),
                show ?? (static v => $"{v * 100:0} %")
            );

        // The change comes first, so that Commit already sees the new value. It runs for each
        // change a slider reports, not just when it is let go.
        void Set(Action change)
        {
            change();
            s.Commit();
        }

        GameObject Graphics()
        {
            GameObject g = Group();
            string[] three = ["Low", "Medium", "High"];
            Choice(g, "Quality", three, s.qualityLevel, n => s.qualityLevel = n);
            Choice(
                g,
                "Resolution",
                ["Lowest", "Low", "Medium", "Full"],
                s.resolutionLevel,
                n => s.resolutionLevel = n
            );
            // The position is the level: "Off" stores 0 and "High" stores 3.
            Choice(
                g,
                "Shadows",
                ["Off", "Low", "Medium", "High"],
                s.shadowsLevel,
                n => s.shadowsLevel = n
            );
            Switch(g, "Effects", s.postFxOn, on => s.postFxOn = on);
            Switch(g, "SpeedEffects", s.speedFxOn, on => s.speedFxOn = on);
            Switch(g, "SixtyFrames", s.allow60Fps, on => s.allow60Fps = on);
            return g;
        }

        GameObject Sounds()
        {
            GameObject g = Group();
            Switch(g, "Sound", s.soundOn, on => s.soundOn = on);
            Slide(g, "SoundVolume", 0, 1, s.soundVolume, v => s.soundVolume = v);
            Switch(g, "Music", s.musicOn, on => s.musicOn = on);
            Slide(g, "MusicVolume", 0, 1, s.musicVolume, v => s.musicVolume = v);
            return g;
        }

        GameObject Controls()
        {
            GameObject g = Group();
            Choice(
                g,
                "Steering",
                ["Tilt", "Buttons", "WheelOnScreen", "KeysOrPad"],
                s.controlType,
                n => s.controlType = n
            );
            Switch(g, "Gamepad", s.controllerEnabled, on => s.controllerEnabled = on);
            Switch(g, "Mirrored", s.controlInversion, on => s.controlInversion = on);
            Choice(
                g,
                "AnalogThrottle",
                ["Never", "InLowRange", "Always"],
                s.analogThrottle,
                n => s.analogThrottle = n
            );
            // The position is cast straight to ShiftingType, so the four labels have to follow the
            // enum's numbers 0 to 3.
            Choice(
                g,
                "Shifting",
                ["ShiftingType0", "ShiftingType1", "ShiftingType2", "ShiftingType3"],
                (int)s.currentShiftingType,
                n => SetShifting(s, (GarageManager.ShiftingType)n)
            );
            // Starts at 0.1 rather than 0, so the slider cannot make the controls vanish
            // completely.
            Slide(g, "ControlsOpacity", 0.1f, 1, s.controlsOpacity, v => s.controlsOpacity = v);
            return g;
        }

        // The aids live in their own manager, so these controls use the local Keep and bypass Set
        // and its Commit.
        GameObject Aids()
        {
            DrivingAssistanceManager a = DrivingAssistanceManager.Instance;
            GameObject g = Group();
            Aid(g, "ABS", a.AbsOn, on => a.AbsOn = on, a.AbsStrength, n => a.AbsStrength = n);
            Aid(g, "TCS", a.TcsOn, on => a.TcsOn = on, a.TcsStrength, n => a.TcsStrength = n);
            Aid(g, "ESP", a.EspOn, on => a.EspOn = on, a.EspStrength, n => a.EspStrength = n);
            Aid(
                g,
                "DriftAssist",
                a.AutoDriftOn,
                on => a.AutoDriftOn = on,
                a.AutoDriftStrength,
                n => a.AutoDriftStrength = n
            );
            Whole(g, "PedalSpeed", 1, 20, a.pedalSens, n => a.pedalSens = n);
            Whole(g, "SteeringSpeed", 1, 20, a.steerSens, n => a.steerSens = n);
            g.AddToggle(T("SlowSteering"), a.SlowSteerOn, on => Keep(() => a.SlowSteerOn = on));
            return g;

            // One aid is a switch and a strength from 1 to 7. They are stored separately, so
            // switching an aid off keeps its strength.
            void Aid(
                GameObject group,
                string name,
                bool on,
                Action<bool> toggle,
                int strength,
                Action<int> set
            )
            {
                group.AddToggle(T(name), on, v => Keep(() => toggle(v)));
                Whole(group, "Strength", 1, 7, strength, set);
            }

            // The slider works with floats; both the stored value and the label cut off the
            // fraction. At 6.9, 6 is stored and "6" is shown, so the two agree.
            void Whole(
                GameObject group,
                string name,
                int min,
                int max,
                int value,
                Action<int> set
            ) =>
                group.AddSlider(
                    T(name),
                    min,
                    max,
                    value,
                    v => Keep(() => set((int)v)),
                    static v => $"{(int)v}"
                );

            // Hides the outer Keep within Aids: this one takes an action and saves all values of
            // the manager after it.
            void Keep(Action change)
            {
                change();
                a.SaveValues();
            }
        }

        GameObject General()
        {
            GameObject g = Group();
            string[] languages = ["English", "Русский", "Español"];
            // The languages carry their own names and do not go through T, so a player can find
            // his own whatever language is set. The position is handed directly to SwitchLanguage.
            g.AddChoice(
                T("Language"),
                languages,
                ui.languageManager!.languageIndex,
                ui.SwitchLanguage
            );
            Switch(g, "Miles", s.imperialUnits, on => s.imperialUnits = on);
            GameStateManager state = GameStateManager.Instance;
            // The argument is itself an assignment: it sets the running state and passes the same
            // value on to be stored.
            g.AddToggle(
                T("Damage"),
                state.mechanicalDamageInFreeRoam,
                on => Keep("mechanicalDamageInFreeRoam", state.mechanicalDamageInFreeRoam = on)
            );
            g.AddToggle(
                T("RepairOnReset"),
                state.repairWhenReset,
                on => Keep("repairWhenReset", state.repairWhenReset = on)
            );
            // The reset is only handed to the question as an action; the click itself changes
            // nothing.
            g.AddButton(
                T("ResetSettings"),
                () => ui.ShowSmallYesNoModalWithGetText("ResetSettingsQ", s.ResetSettings, null),
                ButtonKind.Danger
            );
            return g;
        }

        // Saves at once. The key must stay the same as the one under which the value is read back.
        static void Keep(string key, bool on)
        {
            Preferences.SetBool(key, on);
            Preferences.Save();
        }
    }

    /// <summary>The choice holds for new vehicles and for the one in hand.</summary>
    static void SetShifting(SettingsDataManager s, GarageManager.ShiftingType type)
    {
        // The general setting is what later vehicles go by; the loop below deals with those that
        // already exist.
        s.currentShiftingType = type;
        foreach (MobileCarController driver in GameObject.FindAll<MobileCarController>())
        {
            // A driver without vehicle info or preset is passed over here but still reloads below.
            if (driver.vehicleInfo != null && driver.vehicleInfo!.vehiclePreset is { } build)
                build.gearShiftingType = type;
            // Comes after the preset has been written, so that the reload finds the new type
            // there.
            driver.LoadShiftingType();
        }
    }
}
