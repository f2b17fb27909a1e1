namespace Vostrane.Tests;

/// <summary>The yard with some stock vehicles, at its first menu. A test fails on what a screen or vehicle threw meanwhile.</summary>
public abstract class YardFixture : GameFixture
{
    private protected readonly MenuGarageCarSpawner yard;
    readonly List<string> errors = [];

    protected YardFixture(params ReadOnlySpan<int> models)
    {
        Log.Written += Hear;
        ModelTemplates.Install();
        LevelList.Register();
        List<VehiclePreset> owned = GarageManager.Instance.garageData.ownedVehicles = [];
        foreach (int model in models)
            owned.Add(GarageManager.Instance.CreateStockVehicle(model, 0));
        Scenes.Load(LevelList.Menu);
        for (int i = 0; i < 900 && !Ui.Opening.firstMenuShown; i++)
            Hands.Frame();
        yard = GameObject.FindFirst<MenuGarageCarSpawner>()!;
        Assert.True(yard.initialized);
    }

    void Hear(Log.Level level, string text)
    {
        if (level == Log.Level.Error)
            errors.Add(text);
    }

    public override void Dispose()
    {
        Log.Written -= Hear;
        base.Dispose();
        Assert.Empty(errors);
    }

    private protected static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Hands.Frame();
    }

    private protected static void Until(Func<bool> done)
    {
        for (int i = 0; i < 900 && !done(); i++)
            Hands.Frame();
        Assert.True(done());
    }
}
