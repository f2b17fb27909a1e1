namespace Vostrane.Game;

/// <summary>A slider for each movable part of the vehicle, such as a bed that tips.</summary>
sealed class PartSliders
{
    readonly ControlUIManager hud;

    /// <summary>Parent object of the sliders, which a button shows and hides.</summary>
    readonly GameObject AuxControlParent;
    readonly Button AuxButton;

    /// <summary>The object that is copied for each slider.</summary>
    readonly GameObject AuxControlPrefab;
    GameObject[] InstantiatedAuxControls = [];
    bool auxInstantiated;
    List<AuxControl> AuxControls = [];

    /// <summary>Index of the slider that keys and gamepad move.</summary>
    int chosenAux;

    /// <summary>
    /// The direction in which keys or gamepad last moved the selected slider: -1, 0 or 1. The slider is only set when this
    /// changes, so that it can also be moved by mouse or finger.
    /// </summary>
    float steeredAux;

    /// <summary>Adds a button among the switches, and the sliders that it opens.</summary>
    public PartSliders(ControlUIManager hud, GameObject root, GameObject switches)
    {
        this.hud = hud;
        AuxButton = switches.AddSwitch("movingParts", Keys.MovingParts, "LS", ShowAuxControls);
        hud.SwitchWatcher.Add(AuxButton, () => MovesParts ? 1 : 0);
        Column column = root.AddColumn("MovingParts");
        column.Gap = 8;
        column.Get<RectArea>()!.Pin(1, 0, right: -24, down: 192);
        column.Object.Active = false;
        AuxControlParent = column.Object;
        Row row = column.Object.AddRow("Part");
        (row.Gap, row.Padding) = (8, new Vector2(12, 6));
        row.Object.Add<Box>().Surface = Surface.Shade;
        row.Object.AddIcon("partSlide").Area.Size = new Vector2(36);
        AddEnd("minus");
        Slider slider = row.Object.AddSlider("", -1, 1, 0);
        (slider.SpringsBack, slider.Reach) = (true, false);
        AddEnd("plus");
        row.Object.Active = false;
        AuxControlPrefab = row.Object;

        void AddEnd(string icon) =>
            row.Object.AddButton("", null, ButtonKind.Pad, icon).Area.Size = new Vector2(60);
    }

    /// <summary>Whether the vehicle has parts that can be moved.</summary>
    public bool HasParts => AuxButton.Object.Active;

    /// <summary>Whether the sliders are open, so that the gamepad's directional pad moves one of them.</summary>
    public bool MovesParts => AuxControlParent.Active;

    internal void RefreshMovingParts() =>
        FitAuxControls(ControlUIManager.Vehicle!.RefreshAuxControls());

    internal void FitAuxControls(List<AuxControl> controls)
    {
        DestroyAuxControls();
        AuxControls = controls;
        AuxButton.Object.Active = controls.Count > 0;
        if (controls.Count > 0)
            InstantiateAuxControls();
        else
            AuxControlParent.Active = false;
    }

    void InstantiateAuxControls()
    {
        InstantiatedAuxControls = [.. AuxControls.Select(Make)];
        auxInstantiated = true;
        MarkChosen();

        GameObject Make(AuxControl control)
        {
            GameObject made = AuxControlPrefab.Copy(AuxControlParent);
            made.Active = true;
            made.GetInChildren<Picture>(true)!.Sprite = Sprite.Icon(
                control.Turns ? "partTurn" : "partSlide"
            );
            Slider slider = made.GetInChildren<Slider>(true)!;
            slider.Changed += value =>
            {
                control.HandleInput(value);
                if (ControlUIManager.Drive is { } drive)
                    drive.auxInput = value;
            };
            foreach ((Button arrow, int way) in ArrowsOf(made))
            {
                arrow.PointerDown += () => slider.Value = way;
                arrow.PointerUp += () => slider.Value = 0;
            }
            return made;
        }
    }

    void DestroyAuxControls()
    {
        LetGoOfParts();
        foreach (GameObject slider in InstantiatedAuxControls)
            GameObject.Destroy(slider);
        InstantiatedAuxControls = [];
        AuxControls = [];
        auxInstantiated = false;
    }

    /// <summary>Opens or closes the sliders.</summary>
    public void ShowAuxControls()
    {
        LetGoOfParts();
        AuxControlParent.Active = !AuxControlParent.Active;
        AuxButton.IsChosen = AuxControlParent.Active;
        if (!auxInstantiated)
            InstantiateAuxControls();
        chosenAux = 0;
        MarkChosen();
    }

    /// <summary>
    /// Lets a single key control the sliders: it opens them, goes from one to the next, and closes them after the last.
    /// </summary>
    void CycleAuxControls()
    {
        if (!AuxButton.Object.Active)
            return;
        LetGoOfParts();
        if (MovesParts && chosenAux + 1 < AuxControls.Count)
        {
            chosenAux++;
            MarkChosen();
        }
        else
            ShowAuxControls();
    }

    void MarkChosen()
    {
        for (int i = 0; i < InstantiatedAuxControls.Length; i++)
            foreach ((Button arrow, int way) in ArrowsOf(InstantiatedAuxControls[i]))
                (arrow.Hint, arrow.PadHint) =
                    i != chosenAux ? ("", "")
                    : way > 0 ? (KeyGuide.CapOf(Keys.PartForth), "↑")
                    : (KeyGuide.CapOf(Keys.PartBack), "↓");
    }

    /// <summary>Returns the two buttons beside a slider, each with the direction in which it pushes the slider: -1 or 1.</summary>
    static IEnumerable<(Button Arrow, int Way)> ArrowsOf(GameObject slider) =>
        slider.GetAllInChildren<Button>(true).Select(static (arrow, i) => (arrow, i == 0 ? -1 : 1));

    Slider SliderOf(int control) => InstantiatedAuxControls[control].GetInChildren<Slider>(true)!;

    void LetGoOfParts()
    {
        for (int i = 0; i < InstantiatedAuxControls.Length; i++)
            SliderOf(i).Value = 0;
    }

    /// <summary>Moves the chosen slider by keys and gamepad.</summary>
    internal void SteerMovingPart()
    {
        if (Engine.Interface.TakesKeys || Input.IsTyping)
            return;
        if (
            Keys.MovingParts.Pressed
            || Input.Pressed(PadButton.LeftStick)
                && !hud.WinchControls.PadMeansWinch
                && hud.StickIsFree
        )
            CycleAuxControls();
        if (!MovesParts || chosenAux >= InstantiatedAuxControls.Length)
            return;
        Slider slider = SliderOf(chosenAux);
        float way = Keys.PartForth.Value - Keys.PartBack.Value;
        if (Input.Held(PadButton.Up) || Input.Held(PadButton.Down))
            way = Input.Held(PadButton.Up) ? 1 : -1;
        if (way != steeredAux && !slider.IsHeld)
            slider.Value = steeredAux = way;
    }
}
