namespace Vostrane.Game;

/// <summary>
/// Creates the managers that live as long as the game. The order matters, because some of them need others that must exist
/// already.
/// </summary>
public static class Managers
{
    public static void Create()
    {
        CreateWithoutInterface();
        Add<UiLoader>();
    }

    /// <summary>
    /// Creates the objects that manage the game as a whole, such as its scenes, garage and multiplayer rooms, but not those
    /// of the user interface.
    /// </summary>
    public static void CreateWithoutInterface()
    {
        Add<GameEventLogger>();
        Add<GameStateManager>();
        DailyGoals.Begin();
        DailyEvent.Begin();
        Session.Lender = Lending.Build;
        Add<MultiplayerManager>();
        Add<GarageManager>();
        // NativeManager must come after GarageManager: it may load the garage data at once, and then passes it to
        // GarageManager.
        Add<NativeManager>();
        Add<BackendLogin>();
        Add<MoneyManager>();
        Add<VehiclePriceSerializer>();
        Add<Banner>();
        Add<ShopCalendar>();
        ResolutionManager.Awaken();
        Add<SettingsDataManager>();
        AppliedSettings.Begin();
    }

    static void Add<T>()
        where T : Component, new()
    {
        GameObject holder = new(typeof(T).Name);
        holder.Add<T>();
        holder.SurviveSceneLoads();
    }
}
