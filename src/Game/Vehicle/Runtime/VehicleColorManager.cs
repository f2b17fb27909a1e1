namespace Vostrane.Game;

/// <summary>A palette with a body colour for each vehicle model, which the preferences keep.</summary>
public class VehicleColorManager : BaseComponent
{
    const int Models = 31;

    /// <summary>The models from here on came later: a palette of before lacks them.</summary>
    const int FirstLaterModel = 11;

    static readonly (int Model, string Colour)[] defaults =
    [
        (0, "AAAAAA"),
        (4, "4169e1"),
        (7, "E7DCBE"),
        (8, "999999"),
        (9, "FF3300"),
        (10, "003399"),
        (11, "234725"),
        (12, "9999AA"),
        (13, "252540"),
        (14, "555555"),
        (15, "22FF33"),
        (16, "0A316C"),
    ];

    StartGame? startGame;

    // All by model.
    string[] HexColorList = new string[Models];
    Color[] ColorList = new Color[Models];

    /// <summary>What shows the colour wherever a model stands for itself, without a build.</summary>
    Material[] PaintableMaterialList =
    [
        .. Enumerable
            .Range(0, Models)
            .Select(static model => new Material($"Body{model}", "Paint")),
    ];

    /// <summary>Keep their model's own colour.</summary>
    bool[] militaryVehicle = new bool[Models];

    static string Key(int model) => $"carcol{model}";

    static bool InDailyRace => GameStateManager.Instance is { dailyRaceMode: true };

    protected override void OnCreated()
    {
        if (!InDailyRace)
        {
            if (!Preferences.Has(Key(0)))
                ResetColors();
            foreach ((int model, string colour) in defaults)
                if (model >= FirstLaterModel && !Preferences.Has(Key(model)))
                    Preferences.SetText(Key(model), colour);
        }
        LoadAllColors();
    }

    protected override void OnFirstFrame()
    {
        startGame = Get<StartGame>();
        if (!InDailyRace)
            SetColors();
    }

    void ResetColors()
    {
        foreach ((int model, string colour) in defaults)
            Preferences.SetText(Key(model), colour);
    }

    void LoadAllColors()
    {
        for (int model = 0; model < Models; model++)
        {
            HexColorList[model] = Preferences.GetText(Key(model));
            ColorList[model] = NativeManager.Parse(HexColorList[model]);
        }
    }

    public void SaveAllColors()
    {
        for (int model = 0; model < Models; model++)
            Preferences.SetText(Key(model), HexColorList[model]);
    }

    void SetColors()
    {
        for (int model = 0; model < Models; model++)
            if (!militaryVehicle[model])
                PaintableMaterialList[model].Colour = ColorList[model];
    }

    public void LoadColor(int index) =>
        PaintableMaterialList[index].Colour = NativeManager.Parse(Preferences.GetText(Key(index)));

    /// <summary>Tries a colour on the model that was chosen last.</summary>
    public void SetColorsPreview(Color col) => PaintableMaterialList[startGame!.index].Colour = col;

    /// <summary>Tries colours on a model and on the vehicle that the player looks at; its build keeps its own.</summary>
    public void SetTempColor(int index, PaintColors colors)
    {
        PaintableMaterialList[index].Colour = colors.col;
        if (startGame!.selectedCar != null)
            startGame.selectedCar!.Get<VehicleInfo>()!.Paint(colors, true);
    }

    public string GetHexColor(int index) => HexColorList[index];

    /// <summary>One of a build's first five colours as RRGGBBAA: body, second, third, lamps, beadlocks.</summary>
    public string GetVehicleHexCol(VehiclePreset vehicle, int colorId)
    {
        SerializableColor? color = colorId switch
        {
            0 => vehicle.mainColor,
            1 => vehicle.secColor,
            2 => vehicle.terColor,
            3 => vehicle.lightsColor,
            4 => vehicle.beadlockColor,
            _ => null,
        };
        return color is { } c
            ? string.Concat(new[] { c.r, c.g, c.b, c.a }.Select(NativeManager.ToHex))
            : "";
    }
}
