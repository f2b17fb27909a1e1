namespace Vostrane.Tests;

/// <summary>The yard with two vehicles, worked by hand.</summary>
public sealed class YardTests : GameFixture
{
    readonly MenuGarageCarSpawner yard;

    public YardTests()
    {
        ModelTemplates.Install();
        LevelList.Register();
        GarageManager.Instance.garageData.ownedVehicles =
        [
            GarageManager.Instance.CreateStockVehicle(0, 0),
            GarageManager.Instance.CreateStockVehicle(1, 0),
        ];
        Scenes.Load(LevelList.Menu);
        for (int i = 0; i < 900 && !Ui.firstMenuShown; i++)
            Hands.Frame();
        yard = GameObject.FindFirst<MenuGarageCarSpawner>()!;
        Assert.True(yard.initialized);
    }

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Hands.Frame();
    }

    [Fact]
    public void TheGamepadStepsThroughTheTrucksAndTheChoiceIsKept()
    {
        Frames(2);
        for (int i = 0; i < 5 && Interface.Focused is not { Label: "Garage" }; i++)
            Hands.Press(PadButton.Down);
        Hands.Press(PadButton.South);
        Assert.Equal(UIManager.MenusEnum.CarSelectionMenu, (UIManager.MenusEnum)Ui.currentMenu);
        Hands.Press(PadButton.RightShoulder);
        Frames(240);
        Assert.Equal((1, 1), (yard.garageIndex, Preferences.GetInt("activeGarageId")));
        Assert.Equal(yard.startGame!.cars[1], yard.startGame.selectedCar);
        Hands.Press(PadButton.South);
        Assert.Equal(UIManager.MenusEnum.LevelSelectionMenu, (UIManager.MenusEnum)Ui.currentMenu);
        Hands.Press(PadButton.East, PadButton.East);
        Assert.Equal(UIManager.MenusEnum.MainMenu, (UIManager.MenusEnum)Ui.currentMenu);
    }

    [Fact]
    public void DraggingTurnsTheCameraAndATapPicksATruck()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.CarSelectionMenu);
        Frames(200);
        float before = Ui.camXrotation;
        Hands.Drag(new Vector2(900, 420), new Vector2(200, 0));
        Assert.InRange(Ui.camXrotation - before, 15, 60);

        Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenu);
        Frames(5);
        Vector3 there = Camera.Main!.WorldToScreen(
            yard.startGame!.cars[1]!.Position + new Vector3(0, 0.9f, 0)
        );
        Hands.Drag(new Vector2(there.X, there.Y), Vector2.Zero);
        Frames(2);
        Assert.Equal(1, yard.garageIndex);
    }
}
