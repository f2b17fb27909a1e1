namespace Vostrane.Game;

/// <summary>The driving screen's tachometer: a face that suits the engine, a needle, a red glow, and lamps for broken parts.</summary>
public partial class TachometerManager : Component
{
    static readonly Color yellow = new(1, 0.92156863f, 0.015686275f);
    static readonly Color red = new(1, 0, 0);

    /// <summary>Top values of the faces in thousands of revolutions. The last one has no numbers: it is for electric motors.</summary>
    int[] TachSpriteMaxes = [4, 6, 8, 10, 13, 22];
    float[] needleZeroes;
    float[] needleMaxes;

    public Dial TachRenderer { get; private set; } = null!;
    int currentMaxRpm = 6000;
    int selectedSpriteIndex = 1;
    public BoostGaugeManager BoostGaugeManager = null!;
    public Picture RedBg { get; private set; } = null!;
    float redlineRpm = 5700;
    GameObject NeedleTransform = null!;

    /// <summary>
    /// Warning lamps for the parts that can break. Each lamp's parent object also contains a text with the part's name.
    /// </summary>
    public Picture[] ComponentDamageImages = [];

    /// <summary>
    /// The opacity, from 0 to 1, above which a damage lamp counts as visible. Only then is the heading beside the lamps
    /// shown.
    /// </summary>
    const float Legible = 0.3f;

    /// <summary>The heading to the left of the warning lamps for damaged parts.</summary>
    public Text? DamageTitle;

    public TachometerManager()
    {
        int faces = TachSpriteMaxes.Length;
        needleZeroes = [.. Enumerable.Repeat(Dial.Sweep, faces)];
        needleMaxes = [.. Enumerable.Repeat(-Dial.Sweep, faces)];
    }

    /// <summary>Turns an area of the screen into a tachometer.</summary>
    public static TachometerManager AddTo(GameObject dial)
    {
        TachometerManager made = dial.Add<TachometerManager>();
        made.TachRenderer = dial.Add<Dial>();
        made.RedBg = dial.AddIcon("disc");
        made.RedBg.Area.Fill();
        made.RedBg.Colour = Color.Clear;
        made.NeedleTransform = AddNeedle(dial);
        return made;
    }

    internal static GameObject AddNeedle(GameObject dial)
    {
        GameObject needle = new("Needle", dial);
        needle.Add<RectArea>().Fill();
        needle.Add<Needle>();
        return needle;
    }

    public int Init(int rpm) => Init(rpm, out _, out _, 0.95f);

    /// <summary>Chooses the tachometer's scale for an engine, and returns the highest engine speed on it.</summary>
    /// <param name="maxRpm">The engine's highest speed in revolutions a minute.</param>
    /// <param name="needleZero">The needle's angle in degrees at the scale's start.</param>
    /// <param name="needleMax">The needle's angle in degrees at the scale's end.</param>
    /// <param name="redlinePercentage">Where the red range begins, as a fraction of the engine's highest speed.</param>
    int Init(int maxRpm, out float needleZero, out float needleMax, float redlinePercentage)
    {
        foreach (Picture lamp in ComponentDamageImages)
            lamp.Object.Parent!.Active = false;
        int last = TachSpriteMaxes.Length - 1;
        int face = Array.FindIndex(TachSpriteMaxes, m => m * 1000 >= maxRpm);
        selectedSpriteIndex = face = face < 0 ? last : face;
        currentMaxRpm = face == last ? maxRpm : TachSpriteMaxes[face] * 1000;
        redlineRpm = maxRpm * redlinePercentage;
        TachRenderer.Most = face == last ? 1 : TachSpriteMaxes[face];
        TachRenderer.Step =
            face == last ? 0
            : TachSpriteMaxes[face] > 8 ? 2
            : 1;
        TachRenderer.RedFrom = face == last ? float.PositiveInfinity : redlineRpm / 1000;
        (needleZero, needleMax) = (needleZeroes[face], needleMaxes[face]);
        return currentMaxRpm;
    }

    public void RotateNeedle(float rpm)
    {
        float r = Math.Clamp(float.IsFinite(rpm) ? rpm : 0, 0, currentMaxRpm);
        float part = currentMaxRpm > 0 ? Maths.Clamp01(r / currentMaxRpm) : 0;
        float zero = needleZeroes[selectedSpriteIndex];
        float angle = zero + part * (needleMaxes[selectedSpriteIndex] - zero);
        NeedleTransform.LocalRotation = Angles.ToRotation(0, 0, angle);
        TachRenderer.Filled = part;
        RedBg.Colour = new Color(1, 0, 0, 0.25f * Maths.Clamp01((r - redlineRpm) / 200));
    }

    public void RefreshDamageSprites(float[] healthPercentages)
    {
        int count = Math.Min(healthPercentages.Length, ComponentDamageImages.Length);
        float clearest = 0;
        for (int i = 0; i < count; i++)
        {
            float health = Shown(i, healthPercentages[i]);
            Picture lamp = ComponentDamageImages[i];
            GameObject named = lamp.Object.Parent!;
            named.Active = health < 0.999f;
            if (!named.Active)
                continue;
            Color colour = ColourOf(health);
            lamp.Colour = colour;
            if (lamp.Get<Box>() is { } back)
                back.Tint = Color.White.WithAlpha(colour.A);
            // The part's name is hidden as long as its lamp is almost transparent.
            if (named.GetInChildren<Text>(true) is { } name)
                name.Object.Active = colour.A > Legible;
            clearest = MathF.Max(clearest, colour.A);
        }
        if (DamageTitle is not { } title)
            return;
        title.Object.Active = clearest > Legible;
    }

    /// <summary>Health of a spring or damper, 0 to 1, below which the driver feels that it is worn.</summary>
    const float Felt = 0.15f;

    /// <summary>Place of the wheels' lamp, after those of the springs and dampers.</summary>
    const int Wheels = 2;

    /// <summary>
    /// Health that a part's lamp shows. Worn springs and dampers work well for long, so their lamps stay yellow until then: a
    /// red lamp without any effect would teach players to ignore it.
    /// </summary>
    internal static float Shown(int part, float health) =>
        part < Wheels && health >= Felt ? MathF.Max(health, Serious + 0.01f) : health;

    /// <summary>Health, 0 to 1, up to which a lamp is red instead of yellow.</summary>
    internal const float Serious = 0.4f;

    /// <summary>Colour of a warning lamp by the part's health: it fades in yellow, turns red, and ends dark red.</summary>
    internal static Color ColourOf(float health)
    {
        if (health <= 0.01f)
            return new Color(0.5f, 0, 0);
        if (health <= Serious)
            return Color.Lerp(red, yellow, (health - 0.01f) / 0.64f);
        float t = Maths.Clamp01((health - 0.65f) / 0.35f);
        return Color.Lerp(yellow, new Color(0.8f, 1, 0.8f, 0), 1 - (1 - t) * (1 - t));
    }
}
