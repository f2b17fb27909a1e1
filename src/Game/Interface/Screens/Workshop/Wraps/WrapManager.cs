using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// The paint menu's editor for wraps: pictures and text on the paint. Works on a copy of the vehicle's saved layers, which is
/// previewed on it. <see cref="PRSInput"/> marks where the selected layer is.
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

    /// <summary>Panel with the colour picker and settings of the selected layer; hidden if there is no layer.</summary>
    public GameObject LayerPanel { get; private set; } = null!;
    public WrapLayerInfo? currentLayer;

    /// <summary>The newest layer, as long as the player hasn't chosen a picture for it; null otherwise.</summary>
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

    /// <summary>Opens the wrap editor.</summary>
    /// <param name="vehicle">The vehicle to edit; null if none is loaded.</param>
    public void Open(VehicleInfo? vehicle)
    {
        currentVehicleInfo = vehicle;
        mmcc = GameObject.FindFirst<MainMenuCameraController>();
        // Creates the object that marks the selected layer again, if it was destroyed together with the previous vehicle.
        PRSInput = (
            GameObject.FindFirst<PRSReference>(true)
            ?? new GameObject("WrapHandle").Add<PRSReference>()
        ).Object;
        (defaultLayers, currentLayer, isAtDefaultWraps) = (null, null, false);
        SetWrapMode(false, true);
        gizmo.Object.Active = false;
        CheckIfHasDefaults();
        pasteButton.Object.Active = hasCopiedWraps;
        // Hide the button for copying the wrap if the vehicle was bought at the truck show: its wrap is another player's
        // work.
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

    /// <summary>How close the camera is to the selected layer: 0 shows the whole vehicle, 1 only some centimetres of it.</summary>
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

    /// <summary>Selects a layer: the controls show its values, and the camera looks straight at it.</summary>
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

    /// <summary>Changes the selected layer and updates the vehicle.</summary>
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

    void SetPenetration(float value) => Change(layer => layer.ReachIn(value));

    void SetNormalMult(float value) => Change(layer => layer.Cover(value));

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

    public void SetColor(Color colour) => Change(layer => layer.Tint(colour));

    /// <summary>
    /// Shows the picture that was clicked in the selected layer, as the player is just trying pictures. Words beside pictures, and
    /// pictures beside words, get a layer of their own.
    /// </summary>
    public void ButtonSetSprite(int cat, int id)
    {
        if (cat != WrapLayerInfo.TextCategory || !string.IsNullOrEmpty(currentLayer?.text))
            ChooseSprite(cat, id);
        else
            // The layer keeps its present picture until the player has typed a text, so nothing is lost if he cancels.
            AskForText(
                !IsOfAnotherKind(cat) || wrapLayerSelector.HasRoom
                    ? "WrapText"
                    : "WrapTextReplaces",
                "TEXT",
                text =>
                {
                    ChooseSprite(cat, id);
                    SetWrapText(text);
                }
            );
    }

    /// <summary>Whether the selected layer shows words that the player has written, or a picture where he now wants words.</summary>
    bool IsOfAnotherKind(int cat) =>
        currentLayer is { } layer
        && layer != untouched
        && (layer.wrapCategory == WrapLayerInfo.TextCategory)
            != (cat == WrapLayerInfo.TextCategory);

    void ChooseSprite(int cat, int id)
    {
        bool isOther = IsOfAnotherKind(cat);
        if (Layers.Count == 0 || isOther && wrapLayerSelector.HasRoom)
            wrapLayerSelector.AddLayer(cat, id);
        else if (isOther && cat != WrapLayerInfo.TextCategory)
            UIManager.GetInstance()?.ShowInfo(TextManager.GetText("WrapReplaced"), true);
        // The newest layer showed stripes until now. Unless the player has moved it, it goes where such a picture belongs.
        if (
            currentLayer is { } layer
            && layer == untouched
            && Vector3.Distance(PRSInput!.Position, UsualPlace(layer.wrapCategory)) < 0.01f
        )
            next = UsualPlace(cat);
        untouched = null;
        SetSprite(cat, id);
        if (cat != WrapLayerInfo.TextCategory)
            Change(static layer => layer.Write(""));
        wrapLayerSelector.PopulateLayers();
    }

    void SetSprite(int cat, int id) =>
        Change(layer =>
        {
            // Sets the usual size for the new picture, unless the player has changed the layer's size.
            if (layer.localScale.x == UsualSize(layer.wrapCategory))
            {
                float size = UsualSize(cat);
                PRSInput!.LocalScale = new Vector3(size, size, 1);
                layer.Resize(PRSInput.LocalScale);
                ComeNear(layer);
            }
            layer.ShowPicture(cat, id);
            layer.mirrorFlip = layer.mirror && IsRead(cat);
            MirrorFlipToggle.SetSilently(layer.mirrorFlip);
        });

    /// <summary>Asks for the text of a layer. An empty text is ignored, because it would make the layer invisible.</summary>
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
        Change(layer => layer.Write(text.Replace("\\n", "\n")));
        wrapLayerSelector.PopulateLayers();
    }
}
