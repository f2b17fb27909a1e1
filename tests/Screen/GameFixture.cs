using Vostrane.Backend;

namespace Vostrane.Tests;

/// <summary>The game's managers and interface on an empty data folder, without a level.</summary>
public abstract class GameFixture : IDisposable
{
    protected UIManager Ui { get; private set; }

    protected GameFixture()
    {
        Loop.Reset();
        GameStateManager.lastSceneLoadTime = 0;
        // A Wednesday without holidays: on others the account has gifts to tell of, and the truck show takes no entries.
        ServiceClock.ForcedDate = new DateTime(2026, 3, 11);
        // Tests of single vehicles ask for one, which would take the garage's place here.
        VehicleSpawner.presetForNextLevel = null;
        TestData.Fresh();
        Preferences.SetBool("controlsModalDone", true);
        Preferences.SetInt("consent", 1);
        Preferences.SetBool("taughtAboutCurrencies", true);
        Preferences.SetBool("toldOfStories", true);
        ImageTexture.Install();
        Ui = Begin();
        // The save is looked for in these frames; what it holds takes the garage's place. After a second saves are allowed.
        for (int i = 0; i < 70; i++)
            Hands.Frame();
        GarageManager.Instance.garageData.ownedVehicles = [new VehiclePreset(0)];
        // Only a process's first game takes it over itself.
        NativeManager.garageData = GarageManager.Instance.garageData;
        // Goals of the day would pay in the middle of a test that counts money.
        DailyGoals.Current.savedGoals.goals = [];
        // Who owns a truck needs no lessons.
        Session.Current.EndFtue();
    }

    static UIManager Begin()
    {
        Managers.Create();
        return UIManager.Instance!;
    }

    /// <summary>Ends the game and starts it again on the same data folder.</summary>
    protected void Restart()
    {
        Preferences.Save();
        EngineTest.DestroyAll();
        Loop.Reset();
        Preferences.Reload();
        Ui = Begin();
    }

    /// <summary>The account answers in later frames.</summary>
    protected static void HearAccount()
    {
        for (int i = 0; i < 5; i++)
            Hands.Frame();
    }

    /// <summary>Gold and rare parts out of nowhere, for who wants to buy.</summary>
    internal static void Fund(int gold, int parts) =>
        BackendLogin.Instance.Client.Ask(account =>
        {
            PlayerAccount player = (PlayerAccount)account;
            player.Earn("GD", gold);
            player.Earn("RP", parts);
            return Task.FromResult(true);
        });

    /// <summary>The account's gold, asked for anew.</summary>
    protected static int Gold()
    {
        BackendLogin.Instance.Shop.GetCurrencies();
        HearAccount();
        return MoneyManager.Instance!.Gold;
    }

    public virtual void Dispose()
    {
        ServiceClock.ForcedDate = null;
        EngineTest.DestroyAll();
        Loop.Reset();
    }
}
