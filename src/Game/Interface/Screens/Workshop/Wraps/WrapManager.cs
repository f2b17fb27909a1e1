using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// The paint menu's editor for pictures on the paint. It works on a copy of the build's layers, which the vehicle shows
/// meanwhile; <see cref="PRSInput"/> stands on the vehicle where the layer in hand does.
/// </summary>
public sealed partial class WrapManager : BaseComponent
{
    public bool wrapMode { get; private set; }
    internal ColorModalRelay relay = null!;
    VehicleInfo? currentVehicleInfo;
    public WrapLayerSelector wrapLayerSelector { get; private set; } = null!;
    public DecalSelector decalSelector { get; private set; } = null!;
    MainMenuCameraController? mmcc;

    /// <summary>Objects that are shown only while wraps are edited.</summary>
    List<GameObject> WrapParent = [];

    /// <summary>Holds the picker and all that a layer can be given; without a layer there is nothing to give.</summary>
    public GameObject LayerPanel { get; private set; } = null!;
    public WrapLayerInfo? currentLayer;

    /// <summary>The layer added last, as long as no picture was chosen for it.</summary>
    internal WrapLayerInfo? untouched;

    // Controls for the selected layer, on a page for its colour and one for the rest.
    public Tabs SettingPages { get; private set; } = null!;
    Toggle FlipToggle = null!;
    Toggle MirrorToggle = null!;
    Toggle MirrorFlipToggle = null!;
    Toggle BackfaceToggle = null!;
    Slider PenetrationSlider = null!;
    Slider NormalSlider = null!;

    VehicleWrapper? Wrapper => currentVehicleInfo.Living()?.Paint.Wrapper;

    static VehiclePreset Build => GarageManager.Instance.GetActiveVehiclePreset();

    List<WrapLayerInfo> Layers => wrapLayerSelector.currentLayerSet;

    /// <summary>Opens the editor for whatever vehicle is in view now.</summary>
    public void Open(VehicleInfo? vehicle)
    {
        currentVehicleInfo = vehicle;
        mmcc = GameObject.FindFirst<MainMenuCameraController>();
        // The handle may have been destroyed with the vehicle that it was on last.
        PRSInput = (
            GameObject.FindFirst<PRSReference>(true)
            ?? new GameObject("WrapHandle").Add<PRSReference>()
        ).Object;
        (defaultLayers, currentLayer, isAtDefaultWraps) = (null, null, false);
        SetWrapMode(false, true);
        gizmo.Object.Active = false;
        CheckIfHasDefaults();
        pasteButton.Object.Active = hasCopiedWraps;
        // A wrap taken over from the show isn't the player's own work and can't be copied.
        copyButton.Object.Active = Build.auxValues[AuxIndex.FromCarShow] != 1;
    }

    protected override void OnDisabled() => SpriteCache.ClearCache();

    public void SetWrapMode(bool set, bool force = false)
    {
        Log.Detail($"setting wrap mode {set} force = {force}");
        if (set == wrapMode && !force)
            return;
        wrapMode = set;
        foreach (GameObject part in WrapParent)
            part.Active = set;
        ToggleGizmoLock(false);
        ZoomCamera(0);
        if (UIManager.GetInstance() is { } ui)
            ui.Viewpoint.hasWrapHitPos = false;
        if (!set)
        {
            LayerPanel.Active = true;
            SettingPages.Value = 0;
            if (mmcc is { orthographic: true })
                mmcc.SetOrthoMode((int)MainMenuCameraController.CameraOrthoMode.Perspective);
            return;
        }
        GetDefaultLayers();
        ShowLayers();
        SetPreview(true);
        if (Layers.Count > 0)
            wrapLayerSelector.ActivateLayer(0);
        else
        {
            decalSelector.CloseCategory();
            // Looks at the vehicle's side first, because most players begin with a door.
            UIManager.GetInstance()?.Viewpoint.LookFrom(90, 4);
        }
        wrapLayerSelector.PopulateLayers();
    }

    void SetPreview(bool state)
    {
        Log.Detail($"wrap mode: Preview {state}");
        Wrapper.Living()?.SetPreview(state);
        if (state)
            ShowLayers();
    }

    /// <summary>Shows the edited layers on the vehicle.</summary>
    void ShowLayers()
    {
        if (Wrapper is { } wrapper)
            (wrapper.tempLayers, wrapper.fullRefreshNeeded) = (Layers, true);
    }

    /// <summary>How close the layer in hand is looked at: 0 shows the whole vehicle, 1 a hand's breadth.</summary>
    public float Zoom { get; private set; }

    public void ZoomCamera(float zoom)
    {
        Zoom = Math.Clamp(zoom, 0, 1);
        if (mmcc != null)
            mmcc!.scrFovMod = Zoom * -1.3f;
    }

    void CycleOrthoMode()
    {
        if (mmcc != null)
            mmcc!.CycleOrthoMode();
    }

    /// <summary>Takes a layer in hand: the controls show it, and the camera looks at it as it did when it was last edited.</summary>
    public void SelectLayer(WrapLayerInfo info, int layerIndex)
    {
        currentLayer = info;
        TakeUp(info);
        relay.ShowWrapColour(info.color.ToColor());
        FlipToggle.SetSilently(info.flip);
        MirrorToggle.SetSilently(info.mirror);
        MirrorFlipToggle.SetSilently(info.mirrorFlip);
        MirrorFlipToggle.Object.Active = info.mirror;
        BackfaceToggle.SetSilently(info.backface);
        PenetrationSlider.SetSilently(info.penetrationDepth);
        NormalSlider.SetSilently(info.normalFrontMult);
    }

    /// <summary>Changes the layer in hand and shows it.</summary>
    void Change(Action<WrapLayerInfo> change)
    {
        if (currentLayer is not { } layer)
            return;
        change(layer);
        if (Wrapper is { } wrapper && ReferenceEquals(wrapper.tempLayers, Layers))
            wrapper.ChangeLayer(Layers.IndexOf(layer));
        else
            ShowLayers();
        relay.ShowPrice();
    }

    public void ApplyLayer()
    {
        ShowLayers();
        relay.ShowPrice();
    }

    void SetPenetration(float value) => Change(layer => layer.penetrationDepth = value);

    void SetNormalMult(float value) => Change(layer => layer.normalFrontMult = value);

    void SetMirror(bool b)
    {
        MirrorFlipToggle.Object.Active = b;
        Change(layer =>
        {
            layer.mirror = b;
            layer.mirrorFlip |= b && IsRead(layer.wrapCategory);
            MirrorFlipToggle.SetSilently(layer.mirrorFlip);
        });
    }

    void SetMirrorFlip(bool b) => Change(layer => layer.mirrorFlip = b);

    void SetFlip(bool b) => Change(layer => layer.flip = b);

    void SetBackface(bool b) => Change(layer => layer.backface = b);

    public void SetColor(Color colour) => Change(layer => layer.color = new(colour));

    /// <summary>Gives the picture chosen in the browser to the selected layer, or to a first one.</summary>
    public void ButtonSetSprite(int cat, int id)
    {
        if (cat != WrapLayerInfo.TextCategory || !string.IsNullOrEmpty(currentLayer?.text))
            ChooseSprite(cat, id);
        else
            // The picture stays until there are words to take its place.
            AskForText(
                currentLayer is null || currentLayer == untouched ? "WrapText" : "WrapTextReplaces",
                "TEXT",
                text =>
                {
                    ChooseSprite(cat, id);
                    SetWrapText(text);
                }
            );
    }

    void ChooseSprite(int cat, int id)
    {
        if (Layers.Count == 0)
            wrapLayerSelector.AddLayer(cat, id);
        // A picture of another kind replaces the layer's, which may surprise; trying one after the other of a kind needs no notice.
        else if (
            cat != WrapLayerInfo.TextCategory
            && currentLayer is { } layer
            && layer.wrapCategory != cat
            && layer != untouched
        )
            UIManager.GetInstance()?.ShowInfo(TextManager.GetText("WrapReplaced"), true);
        untouched = null;
        SetSprite(cat, id);
        if (cat != WrapLayerInfo.TextCategory)
            Change(static layer => layer.text = "");
        wrapLayerSelector.PopulateLayers();
    }

    void SetSprite(int cat, int id) =>
        Change(layer =>
        {
            // Leaves the size alone if the player has changed it.
            if (layer.localScale.x == UsualSize(layer.wrapCategory))
            {
                float size = UsualSize(cat);
                PRSInput!.LocalScale = new Vector3(size, size, 1);
                layer.localScale = PRSInput.LocalScale;
                ComeNear(layer);
            }
            (layer.wrapCategory, layer.wrapId) = (cat, id);
            layer.mirrorFlip = layer.mirror && IsRead(cat);
            MirrorFlipToggle.SetSilently(layer.mirrorFlip);
            layer.spritePath = WrapResourcePathContainer.All.GetPath(cat, id);
        });

    /// <summary>Asks for a layer's words. None at all would be a layer that nobody sees, so nothing changes then.</summary>
    void AskForText(string question, string text, Action<string> use)
    {
        InputField? field = null;
        UIManager
            .GetInstance()
            ?.ShowSmallYesNoModalWithTextField(
                TextManager.GetText(question),
                out field,
                () =>
                {
                    string typed = RoomWords.SanitizeString(field!.Content);
                    if (!string.IsNullOrWhiteSpace(typed))
                        use(typed);
                },
                null,
                text,
                static (_, _, typed) => char.IsControl(typed) ? '\0' : typed
            );
    }

    void SetWrapText(string text)
    {
        Change(layer => layer.text = text.Replace("\\n", "\n"));
        wrapLayerSelector.PopulateLayers();
    }
}
