namespace Vostrane.Game;

/// <summary>
/// Applies the player's graphics and sound settings to the running level, such as drawing distances, shadows, fog and volume.
/// </summary>
[Order(-1500)]
public partial class Quality : Component
{
    /// <summary>Quality component of the running level.</summary>
    public static Quality? Current
    {
        get => field.Living();
        private set;
    }

    /// <summary>Graphics and sound settings, each with the action that applies its change to the running level.</summary>
    (ISetting Setting, Action Apply)[] Listeners =>
        [
            (SettingsDataManager.qualityLevel, UpdateQuality),
            (SettingsDataManager.treesLevel, ShowDistances),
            (SettingsDataManager.shadowsLevel, UpdateShadows),
            (SettingsDataManager.postFxOn, UpdateEffects),
            (SettingsDataManager.speedFxOn, UpdateEffects),
            (SettingsDataManager.dynamicReflection, UpdateReflections),
            (SettingsDataManager.allow60Fps, SetFps),
            (SettingsDataManager.physLevel, SetFps),
        ];

    protected override void OnCreated()
    {
        Current = this;
        // Resets the fog distances, because the last level may have been left with the camera under water.
        (Sky.FogStart, Sky.FogEnd) = (0, 0);
        foreach ((ISetting setting, Action apply) in Listeners)
            setting.Changed += apply;
    }

    protected override void OnDestroyed()
    {
        foreach ((ISetting setting, Action apply) in Listeners)
            setting.Changed -= apply;
    }

    /// <summary>
    /// Drawing settings of one quality level, with distances in metres. <see cref="ShowDistances"/> multiplies the parameters
    /// whose names end in M: by 3 in the menu, and by 1.35 in levels.
    /// </summary>
    sealed record Look(
        float LodBias,
        float FarM,
        float GrassDistance,
        float GrassDensity,
        float NearThingsM,
        float SmallThings,
        float Vehicles,
        float TreesM,
        float TreesPlus,
        float Others
    );

    static readonly Look[] looks =
    [
        new(0.4f, 500, 30, 0.3f, 150, 110, 190, 20, 50, 125),
        new(0.75f, 1300, 42, 0.5f, 120, 80, 180, 40, 80, 410),
        new(1, 2500, 60, 1, 260, 120, 650, 40, 100, 960),
    ];

    static readonly string[] lookNames =
    [
        "Quality Setting low graphics",
        "Quality Setting med graphics",
        "Quality Setting high graphics",
    ];

    /// <summary>Quality level: 0 low, 1 medium, 2 high.</summary>
    int qualitySetting;

    /// <summary>Quality level given in the start options; it overrides the player's settings. Null if none was given.</summary>
    public static int? askedQuality;

    /// <summary>Fog colour in murky water by day. At night it is darkened as much as the fog in the air.</summary>
    static readonly Vector3 underwaterFogColor = new(0.09f, 0.13f, 0.1f);

    /// <summary>
    /// Green component, from 0 to 1, of the fog colour of a level in full daylight. If a level's fog is darker than this, the
    /// fog under water is darkened in the same ratio.
    /// </summary>
    const float DaylightInAir = 0.55f;
    public Vector3 defaultFogColor;

    public float maxCarDistance { get; private set; } = 50;
    public float shadowDistance { get; private set; } = 10;

    const int MemoryForFog = 2049;

    /// <summary>Quality level from the start options, or else from the player's settings.</summary>
    internal static int ChosenQuality => askedQuality ?? SettingsDataManager.qualityLevel.Value;

    /// <summary>Applies all graphics settings when a level begins. An argument of -1 stands for the player's own setting.</summary>
    public void Apply(int qual, int shad, int postFx)
    {
        Log.Detail($"SetQuality");
        qualitySetting = qual >= 0 ? qual : ChosenQuality;
        ShowQuality();
        UpdateReflections();
        SetEffects(postFx >= 0 ? postFx == 1 : SettingsDataManager.postFxOn.Value);
        SetShadows(shad >= 0 ? shad : SettingsDataManager.shadowsLevel.Value);
        if (SettingsDataManager.Instance != null)
            AppliedSettings.SetResolution();
        SetSound();
    }

    /// <summary>
    /// Draws the level at the highest quality, as for photos. Returns the action that restores the player's own settings.
    /// </summary>
    public static Action ShowAtItsBest()
    {
        if (Current is not { } quality)
            return static () => { };
        (int usual, float shadows, int cascades) = (
            quality.qualitySetting,
            Renderer.ShadowDistance,
            Renderer.ShadowCascades
        );
        quality.ShowAs(looks.Length - 1);
        (Renderer.ShadowDistance, Renderer.ShadowCascades) = (MathF.Max(shadows, BestShadows), 4);
        return () =>
        {
            if (quality != null)
                quality.ShowAs(usual);
            (Renderer.ShadowDistance, Renderer.ShadowCascades) = (shadows, cascades);
        };
    }

    /// <summary>Shows the level at a quality level, but leaves the fog on or off.</summary>
    void ShowAs(int level)
    {
        (bool fog, bool soft) = (Sky.FogOn, Renderer.SoftShadows);
        qualitySetting = level;
        ShowQuality();
        Sky.FogOn = fog;
        // Without a graphics card, all shaders would have to be compiled again for softer shadows, which takes up to a minute.
        if (Renderer.DrawsByProcessor)
            Renderer.SoftShadows = soft;
    }

    /// <summary>Metres up to which the best quality draws shadows.</summary>
    const float BestShadows = 66;

    void UpdateQuality()
    {
        qualitySetting = ChosenQuality;
        ShowQuality();
        // Also updates the length of the physics steps, which are shorter at high quality.
        SetFps();
    }

    void UpdateShadows() => SetShadows(SettingsDataManager.shadowsLevel.Value);

    void UpdateEffects() => SetEffects(SettingsDataManager.postFxOn.Value);

    static void UpdateReflections() =>
        Renderer.LiveReflections = SettingsDataManager.dynamicReflection.Value;

    /// <summary>Applies everything that the quality level changes about the image.</summary>
    void ShowQuality()
    {
        bool mirrored = Renderer.Reflections;
        Log.Detail($"{lookNames[qualitySetting]}");
        ShowDistances();
        // Soft shadows read the shadow map four times instead of once, which costs a graphics card next to nothing.
        Renderer.SoftShadows = qualitySetting == 2 || !Renderer.DrawsByProcessor;
        // Little moves in the menu, so live reflections of the surroundings cost nothing there.
        Renderer.Reflections = qualitySetting > 0 || GameStateManager.isMenu;
        SetFog();
        if (PlayerVehicle.Object != null && mirrored != Renderer.Reflections)
            SetCubeMaps();
    }

    static void SetEffects(bool effects)
    {
        PostEffects.Bloom = effects;
        if (Camera.Main is { } camera && camera.Get<CarCameras>() is { } rig)
            rig.speedFx = SettingsDataManager.speedFxOn.Value;
    }

    void SetShadows(int level)
    {
        bool menu = GameStateManager.isMenu;
        (Renderer.ShadowCascades, shadowDistance) = level switch
        {
            0 => (1, 0f),
            1 => (2, 25f),
            2 => (2, menu ? 35f : 55f),
            3 => (4, menu ? 35f : BestShadows),
            _ => (Renderer.ShadowCascades, shadowDistance),
        };
        Renderer.ShadowDistance = shadowDistance;
    }

    /// <summary>Sets the volume of sound and music to the player's settings.</summary>
    static void SetSound()
    {
        if (SettingsDataManager.Instance == null)
            return;
        AppliedSettings.ApplySoundVolume();
        AppliedSettings.ApplyMusicVolume();
    }

    /// <summary>Sets how far and how densely objects are drawn, from the quality setting and the tree setting.</summary>
    void ShowDistances()
    {
        Look look = looks[qualitySetting];
        float m = GameStateManager.isMenu ? 3 : 1.35f;
        Renderer.DetailBias = look.LodBias;
        // The workshop always shows vehicles in full detail, because their low-detail model has no engine under an open
        // bonnet.
        Renderer.GroupDetailBias = GameStateManager.isMenu ? 1 : look.LodBias;
        // In a room the player's tree setting, which shows trees from farther away, is ignored, so that everybody has the
        // same ones to hide behind.
        int trees = MultiplayerManager.InRoom ? 0 : SettingsDataManager.treesLevel.Value;
        Renderer.GrassDistance = look.GrassDistance * (1 + 0.25f * trees);
        Renderer.GrassDensity = look.GrassDensity * (1 + 0.25f * trees);
        maxCarDistance = look.Vehicles;
        float[] far = Renderer.LayerDistances;
        Array.Fill(far, look.Others);
        far[Layers.Default] = m * look.NearThingsM;
        far[Layers.IgnoreRays] = m * 150;
        far[Layers.Water] = far[Layers.Terrain] = m * look.FarM;
        far[1] = far[3] = far[13] = look.SmallThings;
        far[Layers.Vehicle] = far[Layers.LooseParts] = look.Vehicles;
        for (int layer = Layers.FirstRoomSlot; layer < 32; layer++)
            far[layer] = look.Vehicles;
        far[Layers.Trees] = (m * look.TreesM + look.TreesPlus) * (1 + trees);
        if (Camera.Main is { } camera)
            camera.Far = m * look.FarM;
    }

    /// <summary>Megabytes of memory available to the game.</summary>
    internal static long Memory => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;

    /// <summary>
    /// Switches the fog on or off. At low quality it is on only if the computer has at least <see cref="MemoryForFog"/>
    /// megabytes of memory.
    /// </summary>
    void SetFog() => Sky.FogOn = qualitySetting > 0 || Memory >= MemoryForFog;

    /// <summary>
    /// Call this with true when the camera dives under water, for murky fog, and with false when it comes up, for the level's
    /// own fog.
    /// </summary>
    public void SetUnderwaterFog(bool set)
    {
        if (set)
            defaultFogColor = Sky.Fog;
        Sky.Fog = set
            ? underwaterFogColor * MathF.Min(1, defaultFogColor.Y / DaylightInAir)
            : defaultFogColor;
        (Sky.FogStart, Sky.FogEnd) = set ? (-6, 15) : (0, 0);
        if (set)
            Sky.FogOn = true;
        else
            SetFog();
    }

    /// <summary>Sets the frame rate and the length of the physics steps from the player's settings.</summary>
    public void SetFps()
    {
        bool allow60Fps = SettingsDataManager.allow60Fps.Value;
        Clock.TargetFrameRate = allow60Fps ? 60 : 30;
        bool menu = GameStateManager.isMenu;
        bool fine = allow60Fps && qualitySetting == 2;
        float step =
            fine ? (menu ? 1 / 100f : 1 / 90f)
            : menu ? 1 / 75f
            : 1 / 60f;
        Clock.FixedStep = step / (1 + 0.5f * SettingsDataManager.physLevel.Value);
    }
}
