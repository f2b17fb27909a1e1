using System.Globalization;

namespace Vostrane.Game;

/// <summary>
/// Wooden sign on two posts in a mission's marker that describes the mission. It always faces the camera, and is hidden when
/// the camera is far away.
/// </summary>
public class LookAtCamera : Component
{
    /// <summary>
    /// Horizontal distance in metres from the camera up to which the light of a mission's marker is strongest. Beyond <see
    /// cref="Far"/> metres, the marker's sign is hidden.
    /// </summary>
    const float Near = 13;
    const float Far = 80;

    /// <summary>
    /// Distance in metres from the camera at which the sign has vanished, because it would cover the road and stand in the
    /// player's vehicle.
    /// </summary>
    const float TooNear = 11;

    /// <summary>
    /// Distance in metres over which the sign fades in. If it were longer, a grey and unreadable sign would be seen for some
    /// time.
    /// </summary>
    const float Appearing = 2;

    /// <summary>Distance in metres from the camera at which the light of the mission's marker has faded to its weakest.</summary>
    const float Faint = 100;

    /// <summary>
    /// Distance in metres beyond which the sign is enlarged, so that it stays readable, and how many times larger it becomes
    /// at most.
    /// </summary>
    const float Readable = 20;
    const float Largest = 1.8f;

    /// <summary>Height in metres of the sign's lower edge above the marker.</summary>
    const float Foot = 1.9f;

    /// <summary>size: width and height of the sign in metres. pixels: width and height of the texture with the sign's text.</summary>
    static readonly Vector2 size = new(3.4f, 1.7f);
    static readonly (int Width, int Height) pixels = (384, 192);

    Text RewardTMP = null!;
    Text TimerTMP = null!;
    Text MissionNumberTMP = null!;
    Text OpponentsTMP = null!;
    Text DiffLevelTMP = null!;
    Text LapsTMP = null!;
    Text MissionSelectTMP = null!;
    GameObject LockSprite = null!;

    /// <summary>Icon on the sign for a race or derby. Signs of missions without rivals have none.</summary>
    Picture RaceType = null!;

    /// <summary>The renderer that draws the sign.</summary>
    public MeshRenderer GroupToFade { get; private set; } = null!;

    /// <summary>
    /// Boards and posts that carry the sign's text. They are shown once the text has faded in. Boards also keep the text sharp
    /// while the player drives, because the renderer blurs a transparent surface along with the land that moves behind it.
    /// </summary>
    readonly List<MeshRenderer> wood = [];
    const string Wood = "SignWood";

    float distanceToCamera;
    MeshRenderer? parentRenderer;
    bool hasParentRenderer;
    float defaultParentOpacity = 0.25f;
    Color defaultParentColor;

    /// <summary>
    /// Signs in view. A sign fades out where a nearer one or a player's name covers it, because neither could be read otherwise.
    /// </summary>
    static readonly List<LookAtCamera> inView = [];

    /// <summary>
    /// Area of the screen, in pixels, that the sign covers. <see cref="uncovered"/> is the sign's opacity, which falls to 0
    /// while a nearer sign covers it.
    /// </summary>
    Rect place;
    float uncovered = 1;

    /// <summary>Seconds in which a covered sign fades.</summary>
    const float Fading = 0.25f;

    /// <summary>Whether the camera is near enough for the sign to be shown.</summary>
    bool visible;

    /// <summary>Whether the sign follows the camera. False while a mission is driven.</summary>
    bool updating = true;

    Canvas panel = null!;

    /// <summary>The mission that the sign describes.</summary>
    MissionOffer? written;

    /// <summary>
    /// Texture with the sign's text. It is created when the player first comes near, because most signs of a level are never
    /// read.
    /// </summary>
    ImageTexture? picture;

    public static LookAtCamera Make(GameObject marker)
    {
        GameObject made = new("MissionText", marker);
        LookAtCamera sign = made.Add<LookAtCamera>();
        sign.Grow(1);
        return sign;
    }

    void Grow(float times)
    {
        GameObject marker = Object.Parent!;
        Vector3 world = marker.WorldScale;
        Object.LocalScale = new Vector3(times) / world;
        Object.Position = marker.Position + new Vector3(0, times * (Foot + size.Y / 2), 0);
    }

    protected override void OnCreated()
    {
        GroupToFade = Object.Add<MeshRenderer>();
        GroupToFade.Mesh = Shapes.Sheet(size.X, size.Y);
        (GroupToFade.CastShadows, GroupToFade.Visible) = (false, false);
        GroupToFade.Materials = [MissionLooks.Glow(Color.White)];
        BuildFrame();
        parentRenderer = Object.Parent!.Get<MeshRenderer>();
        hasParentRenderer = parentRenderer != null;
        if (hasParentRenderer)
            defaultParentColor = parentRenderer!.Material.Colour;
        Compose();
        TextManager.LanguageChanged += Translate;
    }

    /// <summary>Builds three boards, with gaps between them, on two posts that reach into the ground.</summary>
    void BuildFrame()
    {
        const float thick = 0.05f;
        const float gap = 0.012f;
        const float post = 0.11f;
        const float buried = 0.8f;
        float high = size.Y / 3;
        for (int i = -1; i <= 1; i++)
            Add(new Vector3(size.X, high - gap, thick), new Vector3(0, i * high, -thick));
        float tall = Foot + size.Y + buried;
        foreach (float side in (ReadOnlySpan<float>)[-0.36f, 0.36f])
            Add(
                new Vector3(post, tall, post),
                new Vector3(side * size.X, (size.Y - tall) / 2 + post, -thick - post / 2)
            );

        void Add(Vector3 measures, Vector3 place)
        {
            MeshRenderer made = new GameObject("Wood", Object)
            {
                LocalPosition = place,
            }.Add<MeshRenderer>();
            (made.Mesh, made.Materials) = (Shapes.Box(measures), [MaterialLibrary.Get(Wood)]);
            made.Visible = false;
            wood.Add(made);
        }
    }

    void ShowWood(bool show)
    {
        foreach (MeshRenderer part in wood)
            part.Visible = show;
    }

    protected override void OnDestroyed() => TextManager.LanguageChanged -= Translate;

    /// <summary>Writes the sign anew in the language that the player has changed to.</summary>
    void Translate()
    {
        MissionSelectTMP.Content = TextManager.GetText("MissionSelection");
        if (written is { } offer)
            SetMissionText(offer);
        if (picture is not null)
            Interface.Paint(panel, picture);
    }

    void Compose()
    {
        GameObject root = new("Panel", Object);
        panel = root.Add<Canvas>();
        panel.Enabled = false;
        panel.ReferenceSize = new Vector2(pixels.Width, pixels.Height);
        Column column = root.AddColumn();
        column.Padding = new Vector2(22, 18);
        column.Object.Get<RectArea>()!.Fill(0);
        GameObject sheet = column.Object;
        Row head = sheet.AddRow("Head");
        RaceType = head.Object.AddPicture(Sprite.Icon("flag"), Tone.Accent);
        MissionNumberTMP = head.Object.AddText("", TextStyle.Title);
        LockSprite = head.Object.AddIcon("lock", Tone.Bad).Object;
        MissionSelectTMP = sheet.AddText("", TextStyle.Heading);
        DiffLevelTMP = sheet.AddText("", TextStyle.Heading);
        Row figures = sheet.AddRow("Figures");
        TimerTMP = Figure("timer");
        LapsTMP = Figure("restart");
        OpponentsTMP = Figure("truck");
        RewardTMP = figures.Object.AddText("", TextStyle.Heading);
        // In the sun the wood is nearly as bright as the coloured words.
        foreach (Text words in root.GetAllInChildren<Text>(true))
            words.StandsOut = true;
        LockSprite.Active = RaceType.Object.Active = DiffLevelTMP.Object.Active = false;

        Text Figure(string icon)
        {
            Row pair = figures.Object.AddRow(icon);
            pair.Object.AddIcon(icon, Tone.Quiet);
            pair.Object.Active = false;
            return pair.Object.AddText("", TextStyle.Heading);
        }
    }

    /// <summary>Writes the mission's facts on the sign.</summary>
    internal void SetMissionText(MissionOffer offer)
    {
        written = offer;
        MissionKind kind = offer.Kind;
        MissionNumberTMP.Content =
            $"{TextManager.GetText(kind.Title)} {kind.NumberOf(offer.Number)}";
        RewardTMP.Content =
            offer.PointsForWin.ToString("### ###", CultureInfo.InvariantCulture)
            + CurrencySprites.points;
        if (!kind.HasRivals)
        {
            MissionSelectTMP.Content = TextManager.GetText(kind.Explanation);
            Show(TimerTMP, MissionSelectionManager.Minutes(offer.TimeLimit));
            return;
        }
        MissionSelectTMP.Object.Active = false;
        RaceType.Object.Active = DiffLevelTMP.Object.Active = true;
        string band = MissionSelectionManager.GetLevelDifficulty(
            offer.Level,
            offer.AiLevel,
            out Color colour
        );
        DiffLevelTMP.Content =
            $"<color={NativeManager.ColorToHex(colour)}>{band}</color> LVL{offer.AiLevel}";
        RaceType.Sprite = Sprite.Icon(kind.IconOf(offer));
        Show(OpponentsTMP, $"{offer.Opponents}");
        if (offer.Laps > 0)
            Show(LapsTMP, $"{offer.Laps}");
    }

    static void Show(Text figure, string content)
    {
        figure.Content = content;
        figure.Object.Parent!.Active = true;
    }

    public void ShowHide(bool show)
    {
        if (!show)
            inView.Remove(this);
        else if (!inView.Contains(this))
            inView.Add(this);
        GroupToFade.Visible = show;
        if (!show)
            ShowWood(false);
        if (!show || picture is not null)
            return;
        picture = new ImageTexture(pixels.Width, pixels.Height) { Repeat = false };
        Interface.Paint(panel, picture);
        GroupToFade.Material.SetTexture("_MainTex", picture);
    }

    /// <summary>
    /// Hides the sign when a mission begins. The marker's light is no longer dimmed with the distance, but shown at its usual
    /// strength.
    /// </summary>
    public void MissionHide()
    {
        updating = false;
        SetLight(defaultParentOpacity);
        ShowHide(false);
    }

    /// <summary>Lets the sign appear again, which it does in the next frame if the player is near.</summary>
    public void MissionShow() => updating = true;

    public void SetLocked(bool locked)
    {
        if (LockSprite.Active == locked)
            return;
        LockSprite.Active = locked;
        if (picture is not null)
            Interface.Paint(panel, picture);
    }

    void SetLight(float opacity)
    {
        if (hasParentRenderer)
            SetOpacity(parentRenderer!.Material, defaultParentColor, opacity);
    }

    /// <summary>
    /// Sets the opacity in steps too small to see. A material that changed in every frame would allocate memory every time.
    /// </summary>
    static void SetOpacity(Material material, Color colour, float opacity)
    {
        colour.A = MathF.Round(opacity * 40) / 40;
        if (material.Colour != colour)
            material.Colour = colour;
    }

    protected override void OnFrame()
    {
        if (!updating || Camera.Main is not { } camera)
            return;
        distanceToCamera = vector2DDistance(camera.Position, Position);
        visible = distanceToCamera <= Far;
        ShowHide(visible);
        if (distanceToCamera > Faint)
            return;
        SetLight(Fade(Faint, defaultParentOpacity, 0.05f));
        if (!visible)
            return;
        float shown = Maths.Clamp01(
            MathF.Min(Far - distanceToCamera, distanceToCamera - TooNear) / Appearing
        );
        Grow(Math.Clamp(distanceToCamera / Readable, 1, Largest));
        place = PlaceInWindow(camera);
        uncovered = Maths.MoveTowards(uncovered, IsCovered ? 0 : 1, Clock.Delta / Fading);
        shown = MathF.Min(shown, uncovered);
        SetOpacity(GroupToFade.Material, Color.White, shown);
        ShowWood(shown >= 0.5f);
        Object.Rotation = Angles.LookRotation(
            (camera.Position - Position) with
            {
                Y = 0,
            },
            Vector3.UnitY
        );
    }

    Rect PlaceInWindow(Camera camera)
    {
        Vector3 middle = camera.WorldToScreen(Position);
        Vector3 top = camera.WorldToScreen(
            Position + new Vector3(0, size.Y / 2 * Object.WorldScale.Y, 0)
        );
        float high = 2 * MathF.Abs(middle.Y - top.Y);
        float wide = high * size.X / size.Y;
        return middle.Z < camera.Near
            ? default
            : new Rect(middle.X - wide / 2, middle.Y - high / 2, wide, high);
    }

    bool IsCovered
    {
        get
        {
            foreach (LookAtCamera other in inView)
                if (
                    other != this
                    && other.distanceToCamera > TooNear
                    && other.distanceToCamera < distanceToCamera
                    && other.place.Overlaps(place)
                )
                    return true;
            // Other players' names are drawn on top of everything, so the sign is also covered if a name overlaps it on the
            // screen.
            return WorldText.Covers(place);
        }
    }

    protected override void OnDisabled() => inView.Remove(this);

    float Fade(float end, float full, float least) =>
        Maths.Lerp(full, least, Maths.Clamp01((distanceToCamera - Near) / (end - Near)));

    /// <summary>Horizontal distance in metres between two positions.</summary>
    static float vector2DDistance(Vector3 a, Vector3 b) => ((a - b) with { Y = 0 }).Length();
}
