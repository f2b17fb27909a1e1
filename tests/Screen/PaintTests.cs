namespace Vostrane.Tests;

/// <summary>The paint menu over a truck in the yard.</summary>
public sealed class PaintTests : GameFixture
{
    readonly ColorModalRelay relay;
    readonly VehicleInfo truck;

    static VehiclePreset Build => GarageManager.Instance.GetActiveVehiclePreset();

    public PaintTests()
    {
        ModelTemplates.Install();
        LevelList.Register();
        GarageManager.Instance.garageData.ownedVehicles =
        [
            GarageManager.Instance.CreateStockVehicle(0, 0),
        ];
        Scenes.Load(LevelList.Menu);
        Until(() => Ui.firstMenuShown);
        truck = Ui.startGame!.selectedVehicleInfo!;
        Ui.ShowMenuEnum(UIManager.MenusEnum.ColorModal);
        relay = Ui.GetInChildren<ColorModalRelay>(true)!;
        MoneyManager.Instance!.score = 5000;
    }

    static void Until(Func<bool> done)
    {
        for (int i = 0; i < 900 && !done(); i++)
            Hands.Frame();
        Assert.True(done());
    }

    void Try(UIManager.ColorPickerMode target, Color colour)
    {
        relay.SetColorPickerMode(target);
        relay.colorPicker.Colour = colour;
        Hands.Frame();
    }

    [Fact]
    public void EachFinishAndTargetHasItsPrice()
    {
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
            Color other = new(own.R > 0.5f ? 0 : 1, 0.5f, 0.5f);
            foreach (
                (float gloss, int points) in ((float, int)[])
                    [(0.09f, 1000), (0.1f, 1500), (0.84f, 1500), (0.85f, 3000)]
            )
            {
                Try(target, other.WithAlpha(gloss));
                Assert.Equal(isTrim ? 0 : points, relay.CalcPaintPrice(out int gold));
                Assert.Equal(isTrim ? 5 : 0, gold);
            }
            Try(target, own with { G = own.G > 0.5f ? own.G - 0.04f : own.G + 0.04f });
            Assert.Equal((0, 0), (relay.CalcPaintPrice(out int none), none));
        }
    }

    [Fact]
    public void ColoursShowAtOnceAndStayOnlyWhenTheyArePaidFor()
    {
        Color before = truck.mainMat!.Colour;
        Color blue = new(0.1f, 0.2f, 0.9f, 0.5f);
        Try(UIManager.ColorPickerMode.Primary, blue);
        Assert.Equal(blue, truck.mainMat.Colour);
        relay.DiscardColor();
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.CarModMenu);
        Assert.Equal(before, truck.mainMat.Colour);

        Ui.ShowMenuEnum(UIManager.MenusEnum.ColorModal);
        Assert.Equal(before, relay.colorPicker.Colour);
        // A hand on the slider sends several colours a frame: the last one counts.
        relay.colorPicker.Colour = Color.White;
        Try(UIManager.ColorPickerMode.Primary, Color.Black);
        relay.colorPicker.Colour = Color.White;
        relay.colorPicker.Colour = blue;
        Until(() => truck.mainMat.Colour == blue);
        relay.AttemptPaint();
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.CarModMenu);
        Assert.Equal((blue, 3500), (truck.mainMat.Colour, MoneyManager.Instance!.score));
        Assert.Equal(blue, Build.mainColor.ToColor());
    }

    [Fact]
    public void AJobForPointsAndGoldCostsNothingWhenTheAccountRefuses()
    {
        int gold = Gold();
        Try(UIManager.ColorPickerMode.Primary, new Color(0.9f, 0.9f, 0.1f, 0));
        Try(UIManager.ColorPickerMode.Glass, new Color(0.5f, 0, 0));
        BackendLogin.Instance.Client.RefusesCharges = true;
        relay.AttemptPaint();
        HearAccount();
        Assert.Equal((5000, gold), (MoneyManager.Instance!.score, Gold()));
        Assert.NotEqual(0.5f, Build.glassColor.r);

        BackendLogin.Instance.Client.RefusesCharges = false;
        relay.AttemptPaint();
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.CarModMenu);
        Assert.Equal((4000, gold - 5), (MoneyManager.Instance.score, Gold()));
        Assert.Equal(0.5f, Build.glassColor.r);
    }
}
