/*
 * Works the stickers' page of the paint menu with simulated keys and gamepad buttons, and checks
 * where the layers come to lie. OpenStickers has to run first: it loads the menu with one chosen
 * truck and fills the fields that the checks read. The tests then add layers, move them and
 * compare positions before and after, in world space for the buttons and in the truck's own space
 * for held keys.
 */
namespace Vostrane.Tests;

/// <summary>Stickers on trucks of every height, put on by keys and gamepad.</summary>
public sealed class StickerTests : GameFixture
{
    /// <summary>
    /// Null until OpenStickers has run, as is the field below.
    /// </summary>
    VehicleInfo truck = null!;
    WrapManager wraps = null!;

    List<WrapLayerInfo> Layers => wraps.wrapLayerSelector.currentLayerSet;

    /// <summary>Opens the stickers' page in the paint menu over a truck of the given model.</summary>
    void OpenStickers(int model)
    {
        ModelTemplates.Install();
        LevelList.Register();
        // The garage gets its only vehicle before the menu is loaded, so that this is the truck on
        // show. Its layers are emptied, because the tests count from none.
        GarageManager.Instance.garageData.ownedVehicles =
        [
            GarageManager.Instance.CreateStockVehicle(model, 0),
        ];
        GarageManager.Instance.garageData.ownedVehicles[0].wrapLayers = [];
        Scenes.Load(LevelList.Menu);
        // Gives up waiting after 900 frames, so a menu that doesn't come fails the test instead of
        // hanging it.
        for (int i = 0; i < 900 && !Ui.Opening.firstMenuShown; i++)
            Hands.Frame();
        truck = PlayerVehicle.Current!;
        Ui.ShowMenuEnum(UIManager.MenusEnum.ColorModal);
        Wait(30);
        wraps = Ui.ScreenOf<ColorModalRelay>(UIManager.MenusEnum.ColorModal).wrapManager;
        Hands.Press(Key.PageDown);
        Wait(120);
        Assert.True(wraps.wrapMode);
    }

    /// <summary>
    /// The key goes down in one frame and up in another, with the given number of frames between.
    /// </summary>
    static void Hold(Key key, int frames)
    {
        Hands.Frame(() => Input.SetKey(key, true));
        Wait(frames);
        Hands.Frame(() => Input.SetKey(key, false));
    }

    static void Wait(int frames)
    {
        for (int i = 0; i < frames; i++)
            Hands.Frame();
    }

    /// <summary>A monster truck, whose body lies above its wheels, a lorry and a small buggy.</summary>
    [Theory]
    [InlineData(DefaultAttachmentData.ReadableVehicleNames.LilTimmy)]
    [InlineData(DefaultAttachmentData.ReadableVehicleNames.G8k)]
    [InlineData(DefaultAttachmentData.ReadableVehicleNames.Cricket)]
    public void ANewStickerLiesAmidThePaintAndTheButtonsMoveIt(
        DefaultAttachmentData.ReadableVehicleNames model
    )
    {
        OpenStickers((int)model);
        // Adds a layer and chooses its picture.
        Hands.Press(Key.Down, Key.Enter, Key.Enter);
        Wait(60);
        Assert.Single(Layers);
        // Points from the truck towards the camera; the rays below start one unit out and go back
        // in.
        Vector3 out_ = -Camera.Main!.Object.Forward;
        // There must be paint behind the middle and also 0.15 above and below it, so a sticker at
        // the edge of the body fails.
        foreach (float up in (float[])[-0.15f, 0, 0.15f])
        {
            Vector3 place = Place() + up * Vector3.UnitY;
            Assert.True(
                MeshCast.Hit(
                    truck.Materials.paintableRenderers,
                    place + out_,
                    -out_,
                    out Vector3 paint
                )
            );
            Assert.InRange(Vector3.Distance(place, paint), 0, 0.2f);
        }

        Go(Key.Up, () => wraps.SettingPages.HasFocus);
        Hands.Press(Key.Right);
        List<Button> moves = Ui
            .canvasParent.GetAllInChildren<Button>()
            .FindAll(static button => button.Object.Parent!.Name == "Moves");
        Go(Key.Down, () => moves.Exists(static button => button.HasFocus));
        // Goes to the last button first, so that the steps to the left begin at a known end.
        Go(Key.Right, () => moves[^1].HasFocus);
        Go(Key.Left, () => moves[3].HasFocus);
        Check(-Camera.Main.Object.Up);
        Go(Key.Left, () => moves[2].HasFocus);
        Check(Camera.Main.Object.Up);
        Go(Key.Left, () => moves[1].HasFocus);
        Check(Camera.Main.Object.Right);
        Go(Key.Left, () => moves[0].HasFocus);
        Check(-Camera.Main.Object.Right);

        // Turns the layer's local place into a world position, so that a step can be measured
        // along the camera's axes.
        Vector3 Place() => truck.Paint.Wrapper.Object.TransformPoint(Layers[0].localPosition);

        void Check(Vector3 way)
        {
            foreach (Action press in (Action[])[Enter, Confirm])
            {
                Vector3 before = Place();
                press();
                Wait(2);
                // The dot product counts only the part of the step that goes the expected way: a
                // step to the wrong side is negative and fails.
                Assert.InRange(Vector3.Dot(Place() - before, way), 0.03f, 0.08f);
            }
        }

        static void Enter() => Hands.Press(Key.Enter);
        static void Confirm() => Hands.Press(PadButton.South);
    }

    /// <summary>Two stickers, the second of which is moved by arrow keys, made larger, and moved on by the gamepad's stick.</summary>
    [Fact]
    public void AnotherStickerLiesBesideTheFirstAndHeldKeysMoveIt()
    {
        OpenStickers((int)DefaultAttachmentData.ReadableVehicleNames.G8k);
        // The group is found by name, since ButtonSetSprite takes its index in the list.
        int numbers = Array.FindIndex(
            WrapResourcePathContainer.All.spritePathGroups,
            static group => group.name == "WrapNumbers"
        );
        foreach (int sticker in (int[])[0, 1])
        {
            wraps.wrapLayerSelector.AddLayer();
            Wait(60);
            wraps.ButtonSetSprite(numbers, sticker);
            Wait(60);
        }
        Assert.InRange(
            Vector3.Distance(Layers[0].localPosition, Layers[1].localPosition),
            0.45f,
            2
        );

        // M hands the arrow keys to the sticker. The focus is remembered because the gamepad's
        // button must give it back to the same control.
        Selectable before = Interface.Focused!;
        Hands.Press(Key.M);
        // A short press is a fine step, and one held ten times as long must carry the sticker far.
        Assert.InRange(Moved(() => Hold(Key.Left, 6)), 0.01f, 0.06f);
        Assert.InRange(Moved(() => Hold(Key.Right, 60)), 0.4f, 1.2f);
        float size = Layers[1].localScale.x;
        // While a sticker is being moved, this key enlarges it and must not turn the menu's page,
        // hence the check of wrapMode.
        Hold(Key.PageUp, 30);
        Assert.True(wraps.wrapMode);
        Assert.InRange(Layers[1].localScale.x, 1.2f * size, 2 * size);
        Hands.Press(PadButton.South);
        Assert.Same(before, Interface.Focused);
        // Exactly zero: once the mode is left, nothing may drift on.
        Assert.Equal(0, Moved(() => Wait(10)));

        float Moved(Action act)
        {
            // Vector3 is a struct, so this keeps the old place while the layer moves.
            Vector3 place = Layers[1].localPosition;
            act();
            Wait(2);
            return Vector3.Distance(place, Layers[1].localPosition);
        }
    }

    /// <summary>Presses a key until the focus is where it should be.</summary>
    static void Go(Key key, Func<bool> isThere)
    {
        // Presses nothing if the focus is already there, and fails after 20 presses that don't
        // reach it.
        for (int i = 0; i < 20 && !isThere(); i++)
            Hands.Press(key);
        Assert.True(isThere());
    }
}
