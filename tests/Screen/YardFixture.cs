namespace Vostrane.Tests;

/// <summary>The yard with some stock vehicles, at its first menu. A test fails on what a screen or vehicle threw meanwhile.</summary>
public abstract class YardFixture : GameFixture
{
    private protected MenuGarageCarSpawner yard;
    readonly List<string> errors = [];

    protected YardFixture(params ReadOnlySpan<int> models)
    {
        Log.Written += Hear;
        ModelTemplates.Install();
        List<VehiclePreset> owned = GarageManager.Instance.garageData.ownedVehicles = [];
        foreach (int model in models)
            owned.Add(GarageManager.Instance.CreateStockVehicle(model, 0));
        yard = OpenYard();
    }

    MenuGarageCarSpawner OpenYard()
    {
        LevelList.Register();
        Scenes.Load(LevelList.Menu);
        for (int i = 0; i < 900 && !Ui.Opening.firstMenuShown; i++)
            Hands.Frame();
        MenuGarageCarSpawner opened = GameObject.FindFirst<MenuGarageCarSpawner>()!;
        Assert.True(opened.initialized);
        return opened;
    }

    /// <summary>Ends the game and starts it again with what lies on the disk and in the account.</summary>
    /// <param name="delay">Seconds that the account takes for each answer from then on.</param>
    private protected void StartAgain(float delay)
    {
        Loop.End();
        NativeManager.dataLoaded = NativeManager.loadedAllLocalData = false;
        NativeManager.garageData = new();
        Restart();
        BackendLogin.Instance.Client.Delay = delay;
        yard = OpenYard();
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
