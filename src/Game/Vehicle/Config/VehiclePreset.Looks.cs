namespace Vostrane.Game;

/// <summary>A build's name, paint, wraps and dirt. All changes to them go through these methods.</summary>
public partial class VehiclePreset
{
    /// <summary>Names the vehicle. While the name is empty, the game shows the model's name instead.</summary>
    public void Rename(string name) => vehicleName = name;

    /// <summary>
    /// Notes the name under which this ready-made vehicle was sold. Its original settings and wraps are found by this name
    /// later, even if the player renames the vehicle.
    /// </summary>
    public void NoteSource() => sourcePresetName = vehicleName;

    public void Paint(in PaintColors colours, List<WrapLayerInfo> wraps)
    {
        mainColor = new(colours.col);
        secColor = new(colours.secColor);
        terColor = new(colours.terColor);
        lightsColor = new(colours.lightsColor);
        beadlockColor = new(colours.beadColor);
        glassColor = new(colours.glassColor);
        bedColor = new(colours.bedColor);
        undercarriageColor = new(colours.undercarriageColor);
        exhaustColor = new(colours.exhaustColor);
        cageColor = new(colours.cageColor);
        bumperColor1 = new(colours.bumper1Color);
        bumperColor2 = new(colours.bumper2Color);
        sideAccentColor = new(colours.sideAccentColor);
        wrapLayers = wraps;
    }

    /// <summary>
    /// Replaces the second and third paint colour by default colours if they are transparent, as in saves from before these
    /// colours existed.
    /// </summary>
    public void FillTransparentColours()
    {
        if (secColor.a < 0.02f)
            secColor = DefaultAttachmentData.defaultSecColors[modelId];
        if (terColor.a < 0.02f)
            terColor = new SerializableColor(0.23f, 0.23f, 0.23f, 1);
    }

    /// <summary>Blackens the windows, so that nobody sees that a rival's cab is empty.</summary>
    public void TintWindows() => glassColor = new SerializableColor(0, 0, 0, 0.75f);

    public void RemoveWraps() => wrapLayers = [];

    /// <summary>Sets how dirty the body is, from 0 to 1.</summary>
    public void Soil(float dirt) => dirtiness = dirt;

    /// <summary>Changes the colour of the dirt, which takes on that of the ground on which the vehicle drives.</summary>
    public void TintDirt(Color colour) => dirtColor = new(colour);

    public void Wash() => (dirtiness, dirtColor) = (0, new(0.5f, 0.5f, 0.5f, 1));
}
