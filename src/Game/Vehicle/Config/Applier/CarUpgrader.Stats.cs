namespace Vostrane.Game;

public partial class CarUpgrader
{
    /// <summary>
    /// Values of the menus' stat bars, 0 to 1. upgradedStats: for the vehicle with its upgrades. defaultPower and the fields
    /// after it: for the stock vehicle.
    /// </summary>
    public VehicleStats upgradedStats { get; private set; } = new();
    public float defaultPower { get; private set; }
    public float defaultHandling { get; private set; }
    public float defaultOffroad { get; private set; }
    public float defaultHealth { get; private set; }

    /// <summary>Power stat of a strong pickup without upgrades, and rise of the power stat with each level of the engine.</summary>
    const float UsualPower = 0.6f;
    const float PowerOfLevel = 0.1f;

    /// <summary>Horsepower of a strong pickup with the best engine.</summary>
    const float MostOfPickups = 730;

    /// <summary>
    /// Number of engine levels by which the vehicle is stronger than a pickup with an engine of the same level; 0 for all but
    /// the strongest models. Where even the pickup's best engine is weaker, each level adds several times the power that it
    /// adds to a pickup, so it counts twice.
    /// </summary>
    public int LevelsAhead
    {
        get
        {
            int ahead = Math.Max(0, Maths.Round((defaultPower - UsualPower) / PowerOfLevel));
            return ahead > 0 && Spec.Engine.maxPower > MostOfPickups
                ? ahead + (int)EngUpgradeLevel
                : ahead;
        }
    }

    void InitializeDefaults()
    {
        float[,] stats = DefaultStats.Stats;
        if (selectedPreset is not { } build || (uint)build.modelId >= stats.GetLength(0))
            return;
        (defaultPower, defaultHandling, defaultOffroad, defaultHealth) = (
            stats[build.modelId, 0],
            stats[build.modelId, 1],
            stats[build.modelId, 2],
            stats[build.modelId, 3]
        );
    }

    void UpdateStats()
    {
        if (aiCar)
            return;
        InitializeDefaults();
        upgradedStats = StatsOf(Levels, 0.025f, 0.035f);
        vehicleInfo!.Health.addedHealthByUpgrades =
            0.025f * WhlUpgradeLevel + 0.05f * EngUpgradeLevel + 0.025f * SuspUpgradeLevel;
    }

    /// <summary>
    /// Works out the figures for menus that show an upgrade before it is bought; the vehicle stays as it is.
    /// </summary>
    public void RefreshStatsOnly()
    {
        InitializeDefaults();
        if (!aiCar)
            upgradedStats = StatsWith(Levels);
    }

    /// <summary>
    /// Converts the tyres' additional grip on soft ground to a rise of the off-road stat, which goes from 0 to 1. The
    /// additional grip is that of the front and rear tyres together, compared with the standard tyres.
    /// </summary>
    const float BarOfGrip = 0.25f;

    /// <summary>
    /// How much better the fitted tyres grip on soft ground than the standard ones: the difference at the front plus that at
    /// the rear.
    /// </summary>
    float GripOfTyres =>
        wheelMan is { Front.Installed.Tire: var front, Rear.Installed.Tire: var rear }
            ? GripOf(front) + GripOf(rear) - 2 * GripOf(WheelManager.defaultTireIndex)
            : 0;

    static float GripOf(int tyre) =>
        WheelCatalogue.Tyre(tyre).GetInChildren<TireReference>(true) is { myFrictions: { } grip }
            ? (grip.offroadGripMult + grip.mudGripMult) / 2
            : 1;

    VehicleStats StatsWith(UpgradeLevels levels) =>
        StatsOf(levels, 0.035f, 0.075f, BarOfGrip * GripOfTyres, LostByHeight);

    /// <summary>
    /// Fall of the handling stat for each metre by which the tyres' radius exceeds the stock one, and for springs twice as long
    /// as stock ones. On the proving ground, a steering key held for two seconds at 80 km/h moves a truck about 5 % less
    /// aside on tyres 8 inches larger, and springs 1.6 times as long let it lean about half as far again.
    /// </summary>
    const float LostByRadius = 0.8f;
    const float LostByTravel = 0.1f;

    /// <summary>How much of the handling stat large tyres and a raised suspension take, as an average of both axles.</summary>
    float LostByHeight =>
        (
            LostBy(Spec.FrontWheel, Spec.Front, Stock.Front)
            + LostBy(Spec.RearWheel, Spec.Rear, Stock.Rear)
        ) / 2;

    float LostBy(WheelSpec wheel, AxleSpec axle, AxleSpec stock) =>
        LostByRadius * MathF.Max(wheel.radius - Stock.Wheel.radius, 0)
        + LostByTravel * MathF.Max(axle.suspensionTravel / stock.suspensionTravel - 1, 0);

    VehicleStats StatsOf(
        UpgradeLevels levels,
        float handlingBySuspension,
        float handlingByWheels,
        float offroadByTyres = 0,
        float handlingLost = 0
    )
    {
        (float e, float s, float w) = (levels.Engine, levels.Suspension, levels.Wheels);
        float h = vehicleInfo!.vehicleStats.health;
        return new VehicleStats(upgradedStats)
        {
            offroad = Maths.Clamp01(
                Maths.Clamp01(defaultOffroad + 0.05f * s + 0.05f * w) + offroadByTyres
            ),
            health = Maths.Clamp01(
                defaultHealth
                    + h * vehicleInfo.Health.addedHealthByParts
                    + (h * e * 0.05f + 0.025f * s + 0.025f * w)
            ),
            power = Maths.Clamp01(defaultPower + PowerOfLevel * e),
            handling = Maths.Clamp01(
                defaultHandling + handlingBySuspension * s + handlingByWheels * w - handlingLost
            ),
        };
    }
}
