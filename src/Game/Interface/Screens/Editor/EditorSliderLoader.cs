using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The panel for a level's sun, sky, fog and softness of the ground. It opens with the level's present values.</summary>
sealed class EditorSliderLoader
{
    /// <summary>A sky that the player can choose for his level, with its colours and clouds.</summary>
    sealed record SkyKind(
        string Name,
        Vector3 Zenith,
        Vector3 Horizon,
        float Clouds,
        float CloudShade
    );

    static readonly SkyKind[] skies =
    [
        new("SkyFine", new(0.12f, 0.25f, 0.52f), new(0.70f, 0.72f, 0.74f), 0.25f, 0.2f),
        new("SkyCloudy", new(0.11f, 0.22f, 0.46f), new(0.62f, 0.68f, 0.74f), 0.6f, 0.5f),
        new("SkyGrey", new(0.28f, 0.33f, 0.40f), new(0.60f, 0.63f, 0.66f), 0.95f, 0.85f),
        new("SkyEvening", new(0.10f, 0.15f, 0.36f), new(0.95f, 0.55f, 0.32f), 0.35f, 0.3f),
        new("SkyHaze", new(0.30f, 0.36f, 0.45f), new(0.85f, 0.78f, 0.66f), 0.1f, 0.1f),
        new("SkyWinter", new(0.10f, 0.22f, 0.52f), new(0.78f, 0.84f, 0.92f), 0.2f, 0.2f),
    ];

    /// <summary>The thickest fog, as the fraction of light lost on each metre.</summary>
    const float ThickestFog = 0.02f;

    const string DeformTrait = "deform = ";

    readonly LevelEditor? editor;
    readonly GameObject panel;
    readonly Slider SunElevation;
    readonly Slider SunDirection;
    readonly Slider FogDensity;
    readonly Dropdown SkyboxType;
    readonly Slider SunIntensity;
    readonly Slider DeformationIntensity;
    readonly Tabs colours;
    readonly ColourPicker SunColorPicker;
    readonly ColourPicker FogColorPicker;
    readonly ColourPicker ShadowColorPicker;

    /// <summary>Whether the controls are just being set to the level's values, and their events don't come from the player.</summary>
    bool isLoading;

    public bool IsOpen => panel.Active;

    public EditorSliderLoader(GameObject root, LevelEditor? editor)
    {
        this.editor = editor;
        panel = root.AddPanel(T("EditorEnvironment"));
        panel.Get<RectArea>()!.Pin(1, 0, 480, right: -18, down: 100);
        panel.Get<Column>()!.Gap = 8;
        SunElevation = Add("SunElevation", 2, 88, (l, v) => l with { SunHeight = v }, "°");
        SunDirection = Add("SunDirection", 0, 360, (l, v) => l with { SunHeading = v }, "°");
        SunIntensity = Add(
            "SunIntensity",
            0.1f,
            3,
            (l, v) => l with { Sun = l.Sun * (v / Strength(l.Sun)) },
            ""
        );
        FogDensity = Add("FogDensity", 0, 1, (l, v) => l with { FogDensity = FogOf(v) }, "");
        SkyboxType = panel.AddChoice(
            T("SkyboxType"),
            skies.Select(static sky => T(sky.Name)),
            0,
            value =>
                Change(light =>
                    light with
                    {
                        Zenith = skies[value].Zenith,
                        Horizon = skies[value].Horizon,
                        Clouds = skies[value].Clouds,
                        CloudShade = skies[value].CloudShade,
                    }
                )
        );
        DeformationIntensity = panel.AddSlider(
            T("DeformationIntensity"),
            0,
            3,
            1,
            Deform,
            static v => $"{v * 100:0} %"
        );
        colours = panel.AddTabs(T("ColourSun"), T("ColourFog"), T("ColourShadow"));
        SunColorPicker = AddPicker(
            (light, colour) => light with { Sun = colour * Strength(light.Sun) }
        );
        FogColorPicker = AddPicker((light, colour) => light with { Fog = colour });
        ShadowColorPicker = AddPicker((light, colour) => light with { Ground = colour });
        colours.Changed += _ => ShowPicker();
        ShowPicker();
        panel.Active = false;
    }

    Slider Add(
        string id,
        float least,
        float most,
        Func<LevelLight, float, LevelLight> change,
        string unit
    ) =>
        panel.AddSlider(
            T(id),
            least,
            most,
            least,
            value => Change(light => change(light, value)),
            value => unit == "" ? $"{value * 100:0} %" : $"{value:0}{unit}"
        );

    ColourPicker AddPicker(Func<LevelLight, Vector3, LevelLight> change)
    {
        ColourPicker picker = panel.AddColourPicker();
        picker.Changed += colour =>
            Change(light => change(light, new Vector3(colour.R, colour.G, colour.B)));
        return picker;
    }

    void ShowPicker()
    {
        SunColorPicker.Object.Active = colours.Value == 0;
        FogColorPicker.Object.Active = colours.Value == 1;
        ShadowColorPicker.Object.Active = colours.Value == 2;
    }

    static float Strength(Vector3 light) =>
        MathF.Max(MathF.Max(light.X, MathF.Max(light.Y, light.Z)), 0.01f);

    /// <summary>Converts the slider's position to the fog's density. The third power gives finer steps for thin fog.</summary>
    static float FogOf(float slider) => slider * slider * slider * ThickestFog;

    void Change(Func<LevelLight, LevelLight> change)
    {
        if (!isLoading && editor != null)
            editor!.Do(
                "EditorEnvironment",
                () => editor.Draft.Level.Day = change(editor.Draft.Level.Day),
                true
            );
    }

    void Deform(float strength)
    {
        if (isLoading || editor == null)
            return;
        editor!.Do(
            "EditorEnvironment",
            () =>
            {
                List<string> traits = editor.Draft.Level.Traits;
                traits.RemoveAll(static trait => trait.StartsWith(DeformTrait));
                traits.Add(FormattableString.Invariant($"{DeformTrait}{strength:0.##}"));
            },
            true
        );
    }

    public void Toggle()
    {
        panel.Active = !panel.Active;
        if (panel.Active && editor != null)
            Load(editor!.Draft.Level);
    }

    /// <summary>Sets every control to the level's present value.</summary>
    void Load(LevelFile level)
    {
        isLoading = true;
        LevelLight light = level.Day;
        SunElevation.Value = light.SunHeight;
        SunDirection.Value = (light.SunHeading + 360) % 360;
        SunIntensity.Value = Strength(light.Sun);
        SunColorPicker.Colour = Shown(light.Sun / Strength(light.Sun));
        FogDensity.Value = MathF.Cbrt(light.FogDensity / ThickestFog);
        SkyboxType.Value = Math.Max(
            Array.FindIndex(skies, sky => sky.Zenith == light.Zenith && sky.Clouds == light.Clouds),
            0
        );
        DeformationIntensity.Value = LevelTraits.Of(level, LevelId.Draft).Deformation;
        ShadowColorPicker.Colour = Shown(light.Ground);
        FogColorPicker.Colour = Shown(light.Fog);
        isLoading = false;
    }

    static Color Shown(Vector3 colour) => new(colour.X, colour.Y, colour.Z);
}
