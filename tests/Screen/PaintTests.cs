/*
 * Drives the paint menu frame by frame and checks what it charges, what the truck shows and what
 * is stored. The constructor loads the menu scene with one stock vehicle, opens the colour menu
 * and sets the player's money, so each test starts from there. Three states have to agree or
 * differ at the right moments: the colours and layers being tried on in the relay and its
 * wrapManager, the look of the truck, and the preset behind Build, which a purchase writes. Much
 * of this takes effect over frames, so tests run Hands.Frame, Until or HearAccount between acting
 * and checking.
 */
namespace Vostrane.Tests;

/// <summary>The paint menu over a truck in the yard.</summary>
public sealed class PaintTests : GameFixture
{
    readonly ColorModalRelay relay;
    readonly VehicleInfo truck;

    /// <summary>
    /// Fetched anew at each use, so a test reads what is stored at that moment.
    /// </summary>
    static VehiclePreset Build => GarageManager.Instance.GetActiveVehiclePreset();

    public PaintTests()
    {
        ModelTemplates.Install();
        LevelList.Register();
        GarageManager.Instance.garageData.ownedVehicles =
        [
            GarageManager.Instance.CreateStockVehicle(0, 0),
        ];
        // The truck and the screens are taken only after the first menu has shown, since the
        // current vehicle is there by then.
        Scenes.Load(LevelList.Menu);
        Until(() => Ui.Opening.firstMenuShown);
        truck = PlayerVehicle.Current!;
        Ui.ShowMenuEnum(UIManager.MenusEnum.ColorModal);
        relay = Ui.ScreenOf<ColorModalRelay>(UIManager.MenusEnum.ColorModal);
        NativeManager.playerData.score = 5000;
        Fund(15, 0);
        // Uses up the gifts, because a free paint job would upset the sums that the tests check.
        while (PaintOffer.IsGift)
            PaintOffer.TakeGift();
    }

    /// <summary>
    /// Runs frames until the condition holds, 900 at most, and fails the test if it still doesn't.
    /// With a condition that is true already it runs none.
    /// </summary>
    static void Until(Func<bool> done)
    {
        for (int i = 0; i < 900 && !done(); i++)
            Hands.Frame();
        Assert.True(done());
    }

    /// <summary>Asks for the job, and agrees to its price.</summary>
    void Paint()
    {
        relay.AttemptPaint();
        Hands.Frame();
        // The price window comes up a frame after the request. Without one there is nothing to
        // agree to.
        if (Ui.currentModal == (int)UIManager.ModalsEnum.CurrencyModal)
            Ui.ScreenOf<PriceScreen>(UIManager.ModalsEnum.CurrencyModal).BuyButton.Click();
    }

    /// <summary>The menu stays open after a purchase, and has nothing to ask when the player leaves it.</summary>
    void LeavePaid()
    {
        // Points and gold are both 0 once the tried look equals the paid one. The call stands left
        // of the plus, so gold is set before it is added.
        Until(() => relay.CalcPaintPrice(out int gold) + gold == 0);
        // These frames give the menu the chance to close by itself, which it must not do.
        for (int i = 0; i < 30; i++)
            Hands.Frame();
        Assert.Equal((int)UIManager.MenusEnum.ColorModal, Ui.currentMenu);
        relay.Leave();
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.CarModMenu);
    }

    /// <summary>
    /// Chooses the target first, because the picker's colour goes to whichever target is current,
    /// and then lets a frame pass so that the menu takes it over.
    /// </summary>
    void Try(UIManager.ColorPickerMode target, Color colour)
    {
        relay.SetColorPickerMode(target);
        relay.colorPicker.Colour = colour;
        Hands.Frame();
    }

    [Fact]
    public void KeysAddAndRemoveALayer()
    {
        relay.SetColorPickerMode(UIManager.ColorPickerMode.Wrap);
        Hands.Frame();
        Ui.Menus[(int)UIManager.MenusEnum.ColorModal]!.GetAllInChildren<Tabs>()[0].Focus();
        Hands.Press(Key.Down);
        WrapLayerSelector layers = relay.wrapManager.wrapLayerSelector;
        Assert.Same(layers.AddLayerButton, Interface.Focused);
        Hands.Press(Key.Enter);
        Hands.Frame();
        Assert.Single(layers.currentLayerSet);
        // The next press chooses a picture for it. The right key leads back there from the buttons for layers.
        GameObject pictures = relay.wrapManager.decalSelector.entryParent;
        Assert.True(Interface.HasFocusIn(pictures));
        layers.LayerTools.GetAllInChildren<Button>()[^1].Focus();
        Hands.Press(Key.Right);
        Assert.True(Interface.HasFocusIn(pictures));
        Hands.Press(Key.P);
        // A window with the price, or with what is missing, lies over the page.
        Assert.False(Interface.CanReach(layers.AddLayerButton));
        Hands.Press(Key.Escape);
        // The key removes the layer at once, whereas the bin button asks first.
        Hands.Press(Key.Delete);
        Assert.Empty(layers.currentLayerSet);
    }

    [Fact]
    public void EachFinishAndTargetHasItsPrice()
    {
        // Wraps are left out because they are priced by layer and not by colour.
        foreach (UIManager.ColorPickerMode target in Enum.GetValues<UIManager.ColorPickerMode>())
        {
            if (target == UIManager.ColorPickerMode.Wrap)
                continue;
            bool isTrim =
                target
                is UIManager.ColorPickerMode.Lights
                    or UIManager.ColorPickerMode.Beadlocks
                    or UIManager.ColorPickerMode.Glass
                    or UIManager.ColorPickerMode.Bed
                    or UIManager.ColorPickerMode.Undercarriage;
            Color own = relay.ColorOf(target);
            // Red jumps to the far end of its range, so this colour surely counts as changed: an
            // own red of 0.8 becomes 0, one of 0.3 becomes 1.
            Color other = new(own.R > 0.5f ? 0 : 1, 0.5f, 0.5f);
            // The alpha of a colour carries its gloss. The values sit on both sides of the two
            // limits, 0.1 and 0.85, and each limit itself already belongs to the dearer finish.
            foreach (
                (float gloss, int points) in ((float, int)[])
                    [(0.09f, 1000), (0.1f, 1500), (0.84f, 1500), (0.85f, 3000)]
            )
            {
                Try(target, other.WithAlpha(gloss));
                // Trim costs 5 gold whatever its finish, and no points.
                Assert.Equal(isTrim ? 0 : points, relay.CalcPaintPrice(out int gold));
                Assert.Equal(isTrim ? 5 : 0, gold);
            }
            // A step of 0.04 in one channel is too small to count as a change. It also brings the
            // target back to nearly its own colour, which matters because the prices of all
            // changed targets add up and would otherwise spill into the next round.
            Try(target, own with { G = own.G > 0.5f ? own.G - 0.04f : own.G + 0.04f });
            Assert.Equal((0, 0), (relay.CalcPaintPrice(out int none), none));
        }
    }

    [Fact]
    public void ColoursShowAtOnceAndStayOnlyWhenTheyArePaidFor()
    {
        Color before = truck.Materials.mainMat!.Colour;
        // The alpha of 0.5 lies between the gloss limits, so this job costs 1500 points.
        Color blue = new(0.1f, 0.2f, 0.9f, 0.5f);
        Try(UIManager.ColorPickerMode.Primary, blue);
        Assert.Equal(blue, truck.Materials.mainMat.Colour);
        // Two slips of the hand don't throw the work away.
        Hands.Press(Key.Escape);
        Hands.Frame();
        Assert.Equal((int)UIManager.ModalsEnum.SmallYesNoModal, Ui.currentModal);
        // Enter alone takes the answer that has the focus when the question opens, and that one
        // keeps the work.
        Hands.Press(Key.Enter);
        Hands.Frame();
        Assert.Equal((int)UIManager.MenusEnum.ColorModal, Ui.currentMenu);
        Assert.Equal(blue, truck.Materials.mainMat.Colour);
        Hands.Press(Key.Escape);
        Hands.Frame();
        // The answer that discards the work has to be chosen on purpose, one step to the right.
        Hands.Press(Key.Right);
        Hands.Press(Key.Enter);
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.CarModMenu);
        Assert.Equal(before, truck.Materials.mainMat.Colour);

        Ui.ShowMenuEnum(UIManager.MenusEnum.ColorModal);
        Try(UIManager.ColorPickerMode.Primary, blue);
        // Going straight to another menu asks nothing but drops unpaid colours just the same, and
        // the picker starts from the old colour next time.
        Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenuMissionSelect);
        Until(() => truck.Materials.mainMat.Colour == before);
        Ui.ShowMenuEnum(UIManager.MenusEnum.ColorModal);
        Assert.Equal(before, relay.colorPicker.Colour);
        // A hand on the slider sends several colours a frame: the last one counts.
        relay.colorPicker.Colour = Color.White;
        Try(UIManager.ColorPickerMode.Primary, Color.Black);
        relay.colorPicker.Colour = Color.White;
        relay.colorPicker.Colour = blue;
        Until(() => truck.Materials.mainMat.Colour == blue);
        Paint();
        LeavePaid();
        // 5000 points less 1500 for the finish leave 3500.
        Assert.Equal((blue, 3500), (truck.Materials.mainMat.Colour, MoneyManager.Instance!.score));
        Assert.Equal(blue, Build.mainColor.ToColor());
    }

    [Fact]
    public void AJobForPointsAndGoldCostsNothingWhenTheAccountRefuses()
    {
        int gold = Gold();
        // An alpha of 0 costs 1000 points and the glass 5 gold, so one purchase draws on both
        // kinds of money.
        Try(UIManager.ColorPickerMode.Primary, new Color(0.9f, 0.9f, 0.1f, 0));
        Try(UIManager.ColorPickerMode.Glass, new Color(0.5f, 0, 0));
        BackendLogin.Instance.Client.RefusesCharges = true;
        Paint();
        HearAccount();
        // Neither part may be taken when the gold is refused, and the preset must keep its old
        // glass.
        Assert.Equal((5000, gold), (MoneyManager.Instance!.score, Gold()));
        Assert.NotEqual(0.5f, Build.glassColor.r);

        BackendLogin.Instance.Client.RefusesCharges = false;
        // The colours are still being tried on after the refusal, so the same job can be asked for
        // again without choosing them anew. 5000 - 1000 leaves 4000.
        Paint();
        LeavePaid();
        Assert.Equal((4000, gold - 5), (MoneyManager.Instance.score, Gold()));
        Assert.Equal(0.5f, Build.glassColor.r);
    }

    WrapManager Wraps => relay.wrapManager;

    List<WrapLayerInfo> Layers => Wraps.wrapLayerSelector.currentLayerSet;

    void EditWraps()
    {
        relay.SetColorPickerMode(UIManager.ColorPickerMode.Wrap);
        Hands.Frame();
    }

    [Fact]
    public void WrapsAreEditedOnTheTruckAndStayOnlyWhenPaidFor()
    {
        EditWraps();
        // With no layer there yet, choosing a picture makes the first one, of category 1.
        Wraps.ButtonSetSprite(1, 0);
        Wraps.wrapLayerSelector.AddLayer(2, 1);
        Wraps.wrapLayerSelector.CopyLayer(1);
        Wraps.wrapLayerSelector.MoveLayer(2, true);
        // The copy of layer 1 follows it, and swapping two layers of the same category leaves this
        // list of categories alike. The copy needs a guid of its own, since paid and tried layers
        // are matched by it.
        Assert.Equal((int[])[1, 2, 2], Layers.Select(static layer => layer.wrapCategory));
        Assert.Equal(3, Layers.Select(static layer => layer.layerGuid).Distinct().Count());
        // The truck draws from the very list that is being edited, so a change needs no copying
        // over.
        Assert.Same(Layers, truck.Paint.Wrapper.tempLayers);
        Wraps.wrapLayerSelector.RemoveLayer(2);
        Assert.Equal(0, relay.CalcPaintPrice(out int price));
        // Two layers are left at 8 gold each, and none of them costs points.
        Assert.Equal(2 * 8, price);

        // A new layer lies on the body where the camera looks, and turning it leaves it there.
        Wraps.wrapLayerSelector.ActivateLayer(0);
        Vector3 place = Layers[0].localPosition;
        Assert.InRange(truck.Paint.Wrapper.Object.LocalPosition.Y + place.Y, 0.2f, 3);
        Quaternion before = Layers[0].localRotation;
        Wraps.RotateButton(false);
        Assert.Equal(45, Angles.Between(before, Layers[0].localRotation), 0.1f);
        Assert.Equal(place, (Vector3)Layers[0].localPosition);
        for (int i = 0; i < 4; i++)
        {
            Wraps.Nudge(1, 0);
            Hands.Frame();
        }
        // Layer positions are relative to the wrapper. Both are turned into world space before
        // they are compared with the camera's right, along which four nudges go 0.1 to 0.35 units.
        Vector3 moved = truck.Paint.Wrapper.Object.TransformPoint(Layers[0].localPosition);
        moved -= truck.Paint.Wrapper.Object.TransformPoint(place);
        Assert.InRange(Vector3.Dot(moved, Camera.Main!.Object.Right), 0.1f, 0.35f);

        // Nothing was paid for, so the preset must still have no layers.
        relay.DiscardColor();
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.CarModMenu);
        Assert.Empty(Build.wrapLayers!);
        Ui.ShowMenuEnum(UIManager.MenusEnum.ColorModal);
        EditWraps();
        Wraps.ButtonSetSprite(1, 0);
        Gold();
        Paint();
        HearAccount();
        LeavePaid();
        Assert.Equal("Wraps/HotRod", Assert.Single(Build.wrapLayers!).spritePath);
        // After the purchase the truck shows the layers of the preset and holds no trial list any
        // more.
        Assert.Null(truck.Paint.Wrapper.tempLayers);
    }

    [Fact]
    public void TheKeysThatTurnPagesAlwaysSwitchBetweenColoursAndWraps()
    {
        EditWraps();
        Wraps.ButtonSetSprite(1, 0);
        Hands.Frame();
        // There are two pages, so the same key leads to the colours and then round to the wraps
        // again.
        Hands.Press(Key.PageDown);
        Assert.False(Wraps.wrapMode);
        Hands.Press(Key.PageDown);
        Assert.True(Wraps.wrapMode);
    }

    [Fact]
    public void AHeldKeyMovesALayerOnAndTheBinAsksBeforeItIsGone()
    {
        EditWraps();
        Wraps.ButtonSetSprite(1, 0);
        Wraps.SettingPages.Value = 1;
        Hands.Frame();
        Vector3 place = Assert.Single(Layers).localPosition;
        In("Moves")[1].Focus();
        // The key goes down in one frame and up in a later one. The 60 frames between count as
        // holding it.
        Hands.Frame(static () => Input.SetKey(Key.Enter, true));
        for (int i = 0; i < 60; i++)
            Hands.Frame();
        Hands.Frame(static () => Input.SetKey(Key.Enter, false));
        Hands.Frame();
        // More than one step has to come from the held key: in the test of the wraps, four nudges
        // together give only 0.1 to 0.35.
        Assert.InRange(Vector3.Distance(place, Layers[0].localPosition), 0.2f, 1);

        In("Tools")[^1].Focus();
        Hands.Press(Key.Enter);
        // Enter alone answers no and returns to the bin, so the next Enter asks again.
        Answer(Key.Enter);
        Assert.Single(Layers);
        Hands.Press(Key.Enter);
        Answer(Key.Right, Key.Enter);
        Assert.Empty(Layers);

        // Finds the buttons of a row by the name of the object they sit in.
        List<Button> In(string row) =>
            Ui.canvasParent.GetAllInChildren<Button>().FindAll(b => b.Object.Parent!.Name == row);

        // Waits before the keys so that the window can take them, and after them so that it is
        // gone before the next check.
        void Answer(params ReadOnlySpan<Key> keys)
        {
            for (int i = 0; i < 30; i++)
                Hands.Frame();
            Hands.Press(keys);
            for (int i = 0; i < 30; i++)
                Hands.Frame();
        }
    }

    [Fact]
    public void AFirstNumberGoesOnBothDoorsAndCanBeReadOnEach()
    {
        EditWraps();
        // A new layer is placed by where the camera looks, so the camera gets time to settle
        // first.
        for (int i = 0; i < 120; i++)
            Hands.Frame();
        Wraps.ButtonSetSprite(4, 7);
        WrapLayerInfo seven = Assert.Single(Layers);
        Assert.Equal((true, true), (seven.mirror, seven.mirrorFlip));
        // The layer lies out on a side of the body, and its own z axis runs across the truck: 0.97
        // allows about 14 degrees off the x axis.
        Assert.InRange(MathF.Abs(seven.localPosition.x), 0.5f, 1.2f);
        Vector3 way = Vector3.Transform(Vector3.UnitZ, seven.localRotation.ToQuaternion());
        Assert.InRange(MathF.Abs(way.X), 0.97f, 1);
    }

    [Fact]
    public void WordsGetALayerOfTheirOwnOnceTheyAreThere()
    {
        EditWraps();
        // Who tries pictures of several kinds wants one of them.
        Wraps.ButtonSetSprite(2, 1);
        Wraps.ButtonSetSprite(1, 0);
        WrapLayerInfo layer = Assert.Single(Layers);
        Choose(Key.Escape);
        // Backspace empties the suggested word, and an empty text makes no layer and leaves the
        // existing one alone.
        Choose(Key.Backspace, Key.Enter);
        Assert.Single(Layers);
        Assert.Equal((1, "Wraps/HotRod"), (layer.wrapCategory, layer.spritePath));

        // Accepting the suggestion adds a second layer and keeps the first in its place.
        Choose(Key.Enter);
        Assert.Equal((2, layer), (Layers.Count, Layers[0]));
        Assert.Equal(
            (WrapLayerInfo.TextCategory, "TEXT"),
            (Layers[1].wrapCategory, Layers[1].text)
        );

        void Choose(params ReadOnlySpan<Key> answer)
        {
            Wraps.ButtonSetSprite(WrapLayerInfo.TextCategory, 0);
            for (int i = 0; i < 20; i++)
                Hands.Frame();
            Hands.Press(answer);
            for (int i = 0; i < 20; i++)
                Hands.Frame();
            // Closes what is still open. With nothing left to close, Escape asks whether to leave
            // unpaid work, so that question is taken away too, before the next round.
            Hands.Press(Key.Escape);
            Hands.Frame();
            Ui.HideModalEnum(UIManager.ModalsEnum.SmallYesNoModal);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheWheelBringsTheLayerInHandNearer(bool straight)
    {
        EditWraps();
        Wraps.wrapLayerSelector.AddLayer(1, 0);
        if (straight)
            Camera.Main!.Get<MainMenuCameraController>()!.SetOrthoMode(5);
        // Moves the layer off the middle, so that the view has to follow the layer and not just
        // the truck.
        for (int i = 0; i < 20; i++)
            Wraps.Nudge(1, 0);
        for (int i = 0; i < 90; i++)
            Hands.Frame();
        float width = Width();
        for (int i = 0; i < 6; i++)
            Hands.Frame(static () => Input.TurnWheel(1));
        for (int i = 0; i < 90; i++)
            Hands.Frame();
        Assert.InRange(Width(), 1.5f * width, 6 * width);

        // Gives the width on the screen, in pixels, of 0.2 units beside the layer, which works
        // with and without perspective. It also checks that the layer stays near the middle, both
        // before and after the zoom.
        float Width()
        {
            Vector3 place = truck.Paint.Wrapper.Object.TransformPoint(Layers[0].localPosition);
            Vector3 side = place + 0.2f * Camera.Main!.Object.Right;
            Vector3 seen = Camera.Main.WorldToScreen(place);
            Assert.InRange(seen.X, 0.3f * Window.Size.Width, 0.6f * Window.Size.Width);
            return Camera.Main.WorldToScreen(side).X - seen.X;
        }
    }

    [Fact]
    public void TheWidthHandleNarrowsALayerEachTimeItIsPushedIn()
    {
        EditWraps();
        Wraps.ButtonSetSprite(1, 0);
        WrapLayerInfo layer = Assert.Single(Layers);
        // Each push is measured against the width just before it. Five of them leave between 0.6
        // and 0.85 to the fifth power of the first width, about 0.08 to 0.44, so the handle must
        // still work on a narrow layer.
        for (int i = 0; i < 5; i++)
        {
            for (int frame = 0; frame < 60; frame++)
                Hands.Frame();
            float width = layer.localScale.x;
            // Looked up again in each round, because the handle moves with the edge of the layer.
            Vector2 handle = Handle("Width");
            Hands.Drag(handle, 60 * Vector2.Normalize(Handle("Move") - handle));
            Assert.InRange(layer.localScale.x, 0.6f * width, 0.85f * width);
        }

        Vector2 Handle(string name) =>
            Ui
                .canvasParent.GetAllInChildren<DragArea>()
                .Find(area => area.Object.Name == name)!
                .Area.ScreenRect.Centre;
    }

    /// <summary>
    /// Layers are matched by guid and not by place. In the first case A has a new picture and D and
    /// E are new, which makes 3; in the second A is gone, and a removed layer costs nothing.
    /// </summary>
    [Theory]
    [InlineData("ABC", "A*BCDE", 3)]
    [InlineData("ABC", "BC", 0)]
    [InlineData("ABC", "BC*", 1)]
    [InlineData("ABC", "BCD", 1)]
    [InlineData("A", "A", 0)]
    [InlineData("A", "A+", 1)]
    [InlineData("", "", 0)]
    public void NewLayersAndNewPicturesCountAsChanged(string paid, string now, int changed)
    {
        // A star behind a layer changes its picture, a plus its text.
        Build.wrapLayers = Make(paid);
        // Reads the paid layers from the preset, so it has to come after they are set and before
        // the tried ones replace them.
        relay.LoadTempColorsFromPreset();
        EditWraps();
        Wraps.wrapLayerSelector.currentLayerSet = Make(now);
        Assert.Equal(changed, Wraps.GetDifferentWrapLayers());

        // Each letter becomes the guid of a layer. The signs change the layer before them, so a
        // string must not begin with one.
        static List<WrapLayerInfo> Make(string layers)
        {
            List<WrapLayerInfo> made = [];
            foreach (char c in layers)
                if (c == '*')
                    made[^1].wrapId = 1;
                else if (c == '+')
                    made[^1].text = "4x4";
                else
                    made.Add(new WrapLayerInfo(0, 0) { layerGuid = $"{c}" });
            return made;
        }
    }

    [Fact]
    public void ACopiedWrapGoesOntoAnotherTruckAsFarAsItHasRoom()
    {
        // Three of its layers were paid for, the others are only being tried on.
        Build.wrapLayers = [new(0, 0), new(0, 1), new(0, 2)];
        relay.LoadTempColorsFromPreset();
        EditWraps();
        for (int i = 0; i < 30; i++)
            Wraps.wrapLayerSelector.AddLayer(0, i % 3);
        Answer(Wraps.CopyLayers);
        relay.DiscardColor();
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.CarModMenu);
        // The same truck plays the other one: its extra room and its layers are taken away while
        // the menu is closed, and opening the menu loads the preset afresh.
        Build.auxValues[AuxIndex.WrapLayerLimit] = 0;
        Build.wrapLayers = [];
        Ui.ShowMenuEnum(UIManager.MenusEnum.ColorModal);
        EditWraps();
        Assert.Empty(Layers);
        Answer(Wraps.PasteLayers);
        // Only 24 layers fit here. The three that were paid for are not charged again, so 24 - 3 =
        // 21 count as changed.
        Assert.Equal((24, 21), (Layers.Count, Wraps.GetDifferentWrapLayers()));

        void Answer(Action ask)
        {
            ask();
            Ui.ScreenOf<SmallYesNoModal>(UIManager.ModalsEnum.SmallYesNoModal).YesButton.Click();
            Hands.Frame();
        }
    }
}
