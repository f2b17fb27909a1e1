/*
 * Edits the light, sky, fog and ground softness of the level in the editor through one panel of
 * sliders, a dropdown and tabbed colour pickers. The constructor builds the controls and leaves
 * the panel hidden; Toggle shows it and has Load copy the level's values into them. From then on a
 * control's event goes to Change, which derives a new LevelLight from the level's present one, or
 * to Deform, which rewrites a line among the level's traits. Both make their edit through the
 * editor's Do, and both ignore events while Load has isLoading set.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The panel for a level's sun, sky, fog and softness of the ground. It opens with the level's present values.</summary>
sealed class EditorSliderLoader
{
    /// <summary>A sky that the player can choose for his level, with its colours and clouds, and the fog that suits it.</summary>
    sealed record SkyKind(
        string Name,
        Vector3 Zenith,
        Vector3 Horizon,
        Vector3 Fog,
        float Clouds,
        float CloudShade
    );

    /// <summary>
    /// The dropdown's index is the index in this array. Load recognises a level's sky by Zenith and
    /// Clouds together, so no two entries may share both values.
    /// </summary>
    static readonly SkyKind[] skies =
    [
        new(
            "SkyFine",
            new(0.06f, 0.19f, 0.54f),
            new(0.56f, 0.66f, 0.77f),
            new(0.56f, 0.63f, 0.7f),
            0.3f,
            0.3f
        ),
        new(
            "SkyCloudy",
            new(0.06f, 0.18f, 0.5f),
            new(0.52f, 0.62f, 0.76f),
            new(0.5f, 0.6f, 0.73f),
            0.6f,
            0.6f
        ),
        new(
            "SkyGrey",
            new(0.22f, 0.27f, 0.34f),
            new(0.48f, 0.52f, 0.56f),
            new(0.44f, 0.48f, 0.52f),
            0.95f,
            0.85f
        ),
        new(
            "SkyEvening",
            new(0.05f, 0.12f, 0.34f),
            new(0.74f, 0.44f, 0.27f),
            new(0.62f, 0.42f, 0.32f),
            0.35f,
            0.3f
        ),
        new(
            "SkyHaze",
            new(0.15f, 0.25f, 0.39f),
            new(0.72f, 0.65f, 0.52f),
            new(0.68f, 0.6f, 0.46f),
            0.15f,
            0.1f
        ),
        new(
            "SkyWinter",
            new(0.04f, 0.15f, 0.46f),
            new(0.46f, 0.6f, 0.86f),
            new(0.48f, 0.6f, 0.82f),
            0.36f,
            0.4f
        ),
    ];

    /// <summary>The thickest fog, as the fraction of light lost on each metre.</summary>
    const float ThickestFog = 0.02f;

    /// <summary>
    /// Serves both to find the old entry in the level's traits and to write the new one, so the two
    /// always match.
    /// </summary>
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
        // The strength is taken from the light before its height changes, then applied to the
        // light with the new height. With a brightest component of 2 at 30°, the ground gets 1; at
        // 10° the sun is scaled to about 5.76 to give the ground 1 again.
        SunElevation = Add(
            "SunElevation",
            2,
            88,
            (l, v) => WithStrength(l with { SunHeight = v }, StrengthOf(l)),
            "°"
        );
        SunDirection = Add("SunDirection", 0, 360, (l, v) => l with { SunHeading = v }, "°");
        SunIntensity = Add("SunIntensity", 0.1f, 3, WithStrength, "");
        FogDensity = Add("FogDensity", 0, 1, (l, v) => l with { FogDensity = FogOf(v) }, "");
        // A sky brings its own fog colour, replacing one picked before, but leaves the fog's
        // density, the sun and the shadow colour alone.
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
                        Fog = skies[value].Fog,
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
        // The picked colour is multiplied by the old sun's brightest component, because the picker
        // shows colours without that factor: for a sun of (2, 1.5, 1), picking (1, 0.5, 0.5) gives
        // (2, 1, 1).
        SunColorPicker = AddPicker(
            (light, colour) => light with { Sun = colour * Strength(light.Sun) }
        );
        FogColorPicker = AddPicker((light, colour) => light with { Fog = colour });
        ShadowColorPicker = AddPicker((light, colour) => light with { Ground = colour });
        colours.Changed += _ => ShowPicker();
        ShowPicker();
        panel.Active = false;
    }

    /// <summary>
    /// The slider stands at its least value until Load sets it. An empty unit means a fraction
    /// shown as a percentage, so 0.1 reads "10 %".
    /// </summary>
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
        picker.Done = Labels.T("Apply");
        picker.Changed += colour =>
            Change(light => change(light, new Vector3(colour.R, colour.G, colour.B)));
        return picker;
    }

    /// <summary>
    /// The tabs' order in the constructor decides which picker belongs to which index.
    /// </summary>
    void ShowPicker()
    {
        SunColorPicker.Object.Active = colours.Value == 0;
        FogColorPicker.Object.Active = colours.Value == 1;
        ShadowColorPicker.Object.Active = colours.Value == 2;
    }

    /// <summary>
    /// The brightest component counts as the strength. The floor of 0.01 keeps the divisions in
    /// WithStrength and Load from dividing by zero for a black sun.
    /// </summary>
    static float Strength(Vector3 light) =>
        MathF.Max(MathF.Max(light.X, MathF.Max(light.Y, light.Z)), 0.01f);

    /// <summary>
    /// Brightness of the sunlight on level ground. It stays the same when the player moves the sun, although the sun itself
    /// must then be the brighter, the lower it stands.
    /// </summary>
    static float StrengthOf(LevelLight light) => Strength(light.Sun) * ShareOnGround(light);

    /// <summary>
    /// Scales all components by one factor, which keeps the hue.
    /// </summary>
    static LevelLight WithStrength(LevelLight light, float strength) =>
        light with
        {
            Sun = light.Sun * (strength / StrengthOf(light)),
        };

    /// <summary>
    /// The sine of the sun's height: 0.5 at 30°, and about 0.17 for 10° and everything below.
    /// </summary>
    static float ShareOnGround(LevelLight light) =>
        MathF.Sin(MathF.Max(light.SunHeight, LowestSun) * Angles.ToRadians);

    /// <summary>Height of the sun in degrees below which it doesn't get any brighter.</summary>
    const float LowestSun = 10;

    /// <summary>Converts the slider's position to the fog's density. The third power gives finer steps for thin fog.</summary>
    static float FogOf(float slider) => slider * slider * slider * ThickestFog;

    /// <summary>
    /// The present light is read inside the action, so settings made earlier with other controls
    /// are kept.
    /// </summary>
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
                // Old entries are removed first, so that just one remains. The invariant format
                // writes a decimal point in every language: 0.756 becomes "deform = 0.76".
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
        // Without this flag, setting the controls could write to the level; an unlisted sky, for
        // instance, would be replaced by the first in the list.
        isLoading = true;
        LevelLight light = level.Day;
        SunElevation.Value = light.SunHeight;
        // Brings a negative heading into the slider's range: -90 becomes 270.
        SunDirection.Value = (light.SunHeading + 360) % 360;
        SunIntensity.Value = StrengthOf(light);
        // Dividing by the strength makes the brightest component 1, so (2, 1.5, 1) is shown as (1,
        // 0.75, 0.5).
        SunColorPicker.Colour = Shown(light.Sun / Strength(light.Sun));
        // The inverse of FogOf: a density of 0.0025 is an eighth of the thickest, which puts the
        // slider at 0.5.
        FogDensity.Value = MathF.Cbrt(light.FogDensity / ThickestFog);
        // Fog isn't compared, so a sky is still recognised after its fog was recoloured. If none
        // matches, FindIndex gives -1 and the first sky is displayed.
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
