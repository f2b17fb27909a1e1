namespace Vostrane.Game;

/// <summary>
/// The tachometer, the warning lamps and the vehicle's outlines that show its tilt, at the left or right edge of the driving
/// screen.
/// </summary>
sealed class Dashboard
{
    const float Size = 340;

    /// <summary>
    /// Vertical position of the gauges while there are no pedals below them, in canvas units from the screen's lower edge. It
    /// is negative because positions are counted downwards.
    /// </summary>
    const float Foot = -28;

    readonly Edge edge;
    readonly GameObject pitch;
    readonly GameObject roll;

    public GameObject Object { get; }
    public TachometerManager Tachometer { get; }
    public Text Speed { get; }
    public Text Gear { get; }
    public Text Odometer { get; }

    public Dashboard(GameObject root, Edge edge)
    {
        this.edge = edge;
        Object = edge.Place(root, "Dashboard", 480, Size);
        GameObject dial = new("Tachometer", Object);
        dial.Add<RectArea>().Pin(edge.At, 1, Size, Size);
        Tachometer = TachometerManager.AddTo(dial);
        Speed = Figure(TextStyle.BigFigure, Tone.Normal, 0.48f, 190, 150);
        Speed.FontSize = 84;
        Gear = Figure(TextStyle.Heading, Tone.Accent, 0.82f, 90, 40);
        Odometer = Figure(TextStyle.Caption, Tone.Quiet, 0.95f, 120, 26);
        GameObject boost = new("Boost", Object);
        boost.Add<RectArea>().Pin(1 - edge.At, 0, 116, 116);
        Tachometer.BoostGaugeManager = BoostGaugeManager.AddTo(boost);
        pitch = AddTilt("sideView", 0.53f);
        roll = AddTilt("rearView", 1);
        Tachometer.ComponentDamageImages = AddLamps();

        Text Figure(TextStyle style, Tone tone, float y, float width, float height)
        {
            Text text = dial.AddText("", style, tone);
            text.Area.Pin(0.5f, y, width, height);
            text.Across = Align.Centre;
            return text;
        }
    }

    /// <summary>Adds an outline of the vehicle that leans as the vehicle does.</summary>
    GameObject AddTilt(string outline, float y)
    {
        GameObject ring = new(outline, Object);
        ring.Add<RectArea>().Pin(1 - edge.At, y, 104, 104);
        Dial face = ring.Add<Dial>();
        face.Step = 0;
        Picture vehicle = ring.AddIcon(outline, Tone.Normal);
        vehicle.Area.Fill(22);
        return vehicle.Object;
    }

    /// <summary>Adds a warning lamp for each part whose health the vehicle reports, in the same order.</summary>
    Picture[] AddLamps()
    {
        Row row = Object.AddRow("Damage");
        row.Object.Get<RectArea>()!.Pin(edge.At, 0, 0, 0, 0, -90);
        Tachometer.DamageTitle = row.Object.AddText(Labels.T("DamageTitle"), TextStyle.Small);
        Tachometer.DamageTitle.StandsOut = true;
        // The heading of the damage lamps is hidden until a part is damaged. The lamps' first update would come too late for
        // that.
        Tachometer.DamageTitle.Object.Active = false;
        return [Add("suspension", "Springs"), Add("damper", "Dampers"), Add("tyre", "Wheels")];

        Picture Add(string icon, string part)
        {
            Column named = row.Object.AddColumn(icon);
            (named.Across, named.Gap) = (Align.Centre, 4);
            GameObject lamp = new("Lamp", named.Object);
            lamp.Add<RectArea>().Size = new Vector2(48);
            lamp.Add<Box>().Surface = Surface.Shade;
            Picture shown = lamp.Add<Picture>();
            shown.Sprite = Sprite.Icon(icon);
            Text name = named.Object.AddText(Labels.T($"Damaged{part}"), TextStyle.Caption);
            name.StandsOut = true;
            named.Object.Active = false;
            return shown;
        }
    }

    /// <summary>Moves the gauges up to make room for the pedals below.</summary>
    public void Raise(float by)
    {
        RectArea area = Object.Get<RectArea>()!;
        area.Offset = area.Offset with { Y = Foot - by };
    }

    /// <summary>
    /// Tilts the two outlines of the vehicle like the vehicle itself. <c>angles</c> has its pitch (X) and roll (Z) in
    /// degrees.
    /// </summary>
    public void Tilt(Vector3 angles)
    {
        pitch.LocalEulerAngles = new Vector3(0, 0, -angles.X);
        roll.LocalEulerAngles = new Vector3(0, 0, angles.Z);
    }
}
