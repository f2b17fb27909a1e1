using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Game;

/// <summary>
/// Chooses the rivals' vehicles: mostly ready-made ones that come with the game, sometimes randomly generated ones.
/// </summary>
public partial class AICarCollection
{
    /// <summary>
    /// Memory in megabytes that the computer must have for rivals with wraps (pictures on the paint). With less, their
    /// vehicles have none.
    /// </summary>
    const int MemoryForWraps = 2800;

    /// <summary>Vehicle models that randomly generated rivals can have.</summary>
    static readonly Models[] AvailableAiCars =
    [
        Models.Taz,
        Models.Hopper,
        Models.Hauler,
        Models.Mammoth,
        Models.TwoFiddy,
        Models.BeachRoach,
        Models.Dominion,
        Models.Laborer,
        Models.Edge,
        Models.Mule,
        Models.Scout,
        Models.Yoter,
        Models.Foreman,
    ];

    /// <summary>
    /// How much heavier than the player's vehicle a rival may be in an easy derby: a lorry would push a beginner's small jeep
    /// about until it burns.
    /// </summary>
    const float WeightClass = 1.3f;

    /// <summary>
    /// Weight in kilograms of the heaviest model in an easy derby, unless the player brings a monster truck: his heavy pickup
    /// meets cars and pickups there, not lorries.
    /// </summary>
    const float HeaviestPickup = 2000;

    /// <summary>
    /// Weight in kilograms of the heaviest model in races with bends: a lorry that somebody has held up there takes ten seconds to be as
    /// fast again, and comes last.
    /// </summary>
    const float Nimble = 4000;

    /// <summary>The fewest models from which an easy derby or a race without bends draws its rivals, whatever the player drives.</summary>
    const int FewestModels = 4;

    /// <summary>
    /// Price in points of the dearest model in races below the level Proud: beside a newcomer's truck, one for 125,000 points
    /// would look unfair, however slowly it drives. In the easiest races it is one that he could soon buy himself.
    /// </summary>
    const int Dearest = 60_000;
    const int DearestInEasy = 36_000;
    const int Proud = 3;

    /// <summary>Names of those who drive generated vehicles. The ready-made ones have names of their own.</summary>
    static readonly string[] drivers =
    [
        "Juniper",
        "Biscuit",
        "Magpie",
        "Cobbler",
        "Tumbleweed",
        "Marmalade",
        "Bramble",
        "Domino",
        "Pickle",
        "Sparrow",
        "Teapot",
        "Huckleberry",
    ];

    /// <summary>Weight in kilograms of the heaviest model that the present rivals may drive, and the price of the dearest one.</summary>
    float heaviest;
    int dearest;

    /// <summary>The models in <see cref="AvailableAiCars"/> that suit the present rivals.</summary>
    Models[] allowed = [];

    /// <summary>Indices in <see cref="allowed"/> of the models already used by the present rivals.</summary>
    List<int> usedCars = [];

    // Ready-made vehicles for the rivals. There is one list for each kind of mission (derby, race) and difficulty (easy,
    // medium, hard).
    TextAsset[] derbyPresetsEasy = Stored("DerbyEasy");
    TextAsset[] derbyPresetsMed = Stored("DerbyMed");
    TextAsset[] derbyPresetsHard = Stored("DerbyHard");
    TextAsset[] racePresetsEasy = Stored("RaceEasy");
    TextAsset[] racePresetsMed = Stored("RaceMed");
    TextAsset[] racePresetsHard = Stored("RaceHard");

    /// <summary>
    /// SelectedDerbyPresets, SelectedRacePresets: names of the ready-made vehicles that were chosen for the present derby or
    /// race, so that none is chosen twice.
    /// </summary>
    List<string> SelectedDerbyPresets = [];
    List<string> SelectedRacePresets = [];

    /// <summary>
    /// The vehicles of the people whom the present mission tells of, such as a firm's drivers. They keep their own paint. Empty if
    /// anybody may come.
    /// </summary>
    TextAsset[] invited = [];

    static TextAsset[] Stored(string kind)
    {
        List<TextAsset> found = [];
        while (
            Resources.FileOf($"Rivals/{kind}{found.Count}", ".bytes") is not null
            && Resources.Load<TextAsset>($"Rivals/{kind}{found.Count}") is { } build
        )
            found.Add(build);
        return [.. found];
    }

    /// <summary>Prepares for the rivals of a new race or derby.</summary>
    void ForgetBuilds(int rivals, int level, bool derby)
    {
        // A story's derby, for which the player is lent a monster truck, has no others of its kind: he is to enjoy it.
        bool isShow = currentRace.Living() is SpecialMission;
        heaviest =
            derby && isShow ? HeaviestFor(PlayerVehicle.Current!)
            : derby ? HeaviestIn(level, PlayerVehicle.Current!)
            : raceManager!.waypoints!.IsStraight ? float.MaxValue
            : Nimble;
        dearest =
            derby || level >= Proud ? int.MaxValue
            : level == 0 ? DearestInEasy
            : Dearest;
        monsters =
            derby && !isShow && IsGiant(PlayerVehicle.Current!)
                ? Math.Min(MonstersIn(level), rivals)
                : 0;
        HarmToMonster = monsters > 0 && level == Merciless ? Shaken : 1;
        invited = currentRace.Living()?.RivalBuilds is { } kind ? Stored(kind) : [];
        pull = null;
        if (!derby && raceManager!.waypoints!.IsStraight)
            RaceInClassOf(PlayerVehicle.Current!.vehiclePreset!.modelId);
        allowed = [.. AvailableAiCars.Where(model => Suits((int)model))];
        usedCars.Clear();
        (derby ? SelectedDerbyPresets : SelectedRacePresets).Clear();
    }

    /// <summary>Weight in kilograms of the heaviest model that comes to a derby whose rivals have this skill.</summary>
    static float HeaviestIn(int level, VehicleInfo player) =>
        IsGiant(player) ? BesideGiant * Setup.WeightOf(player.vehiclePreset!.modelId)
        : level < AnyWeight ? HeaviestFor(player)
        : float.MaxValue;

    /// <summary>
    /// The weight of the player's vehicle, divided by the mean of the models that come to a derby whose rivals have this skill.
    /// </summary>
    public static float WeightInDerby(int level, VehicleInfo player)
    {
        float heaviest = HeaviestIn(level, player);
        float own = Setup.WeightOf(player.vehiclePreset!.modelId);
        float mean = AvailableAiCars
            .Select(static model => Setup.WeightOf((int)model))
            .Where(weight => weight <= heaviest)
            .Average();
        if (IsGiant(player))
            mean += (own - mean) * MonstersIn(level) / FewestModels;
        return (own + Setup.Wheels) / (mean + Setup.Wheels);
    }

    /// <summary>Skill from which a derby's rivals may be heavier than the player.</summary>
    const int AnyWeight = 3;

    /// <summary>
    /// Weight in kilograms, without wheels, from which the player's vehicle is by far the heaviest in a derby: a monster
    /// truck should crush cars, not be pushed about by army lorries. The second figure is the most that a rival weighs, as a
    /// part of it.
    /// </summary>
    const float Giant = 2700;
    const float BesideGiant = 0.8f;

    static bool IsGiant(VehicleInfo player) =>
        Setup.WeightOf(player.vehiclePreset!.modelId) > Giant;

    /// <summary>
    /// How many rivals still come in monster trucks of their own. If the player brings one, two or three of them do, as cars alone
    /// would be no match for him.
    /// </summary>
    int monsters;

    /// <summary>
    /// Factor on the damage of the player. In medium derbies it is greater if he brings a monster truck, whose weight would spare him
    /// most of it.
    /// </summary>
    public float HarmToMonster { get; private set; } = 1;
    const float Shaken = 1.5f;

    static int MonstersIn(int level) => level < Merciless ? 2 : 3;

    /// <summary>
    /// Horsepower for each kilogram of the player's model on a course without bends, and the greatest ratio between it and that of a
    /// rival's model. Trucks race in their class there, so that what somebody has made of his own decides. Null elsewhere.
    /// </summary>
    (float Own, float Widest)? pull;

    void RaceInClassOf(int model)
    {
        // Owners of dear lorries may meet others.
        dearest = Math.Max(dearest, VehiclePriceSerializer.Instance.GetVehiclePrice(model, 0));
        float own = Setup.PullOf(model);
        pull = (
            own,
            AvailableAiCars
                .Where(other => Suits((int)other))
                .Select(other => Ratio(own, Setup.PullOf((int)other)))
                .Order()
                .ElementAt(FewestModels - 1)
        );
    }

    static float Ratio(float one, float other) => MathF.Max(one / other, other / one);

    static float HeaviestFor(VehicleInfo player) =>
        MathF.Max(
            MathF.Min(WeightClass * Setup.WeightOf(player.vehiclePreset!.modelId), HeaviestPickup),
            AvailableAiCars
                .Select(static model => Setup.WeightOf((int)model))
                .Order()
                .ElementAt(FewestModels - 1)
        );

    bool Suits(int model) =>
        Setup.WeightOf(model) <= heaviest
        && VehiclePriceSerializer.Instance.GetVehiclePrice(model, 0) <= dearest
        && (pull is not var (own, widest) || Ratio(own, Setup.PullOf(model)) <= widest);

    /// <summary>Chooses a vehicle with its parts and paint for one rival, and starts to load its models on other threads.</summary>
    VehiclePreset ChooseBuild(int level, bool derby)
    {
        VehiclePreset build;
        if (monsters > 0)
        {
            monsters--;
            build = new((int)Models.LilTimmy, true, 0) { engineUpgradeLevel = level };
            GiveName(build, SelectedDerbyPresets);
            build.HandleNewParts();
        }
        else
        {
            usedCars.Add(RandomExceptList(allowed.Length, [.. usedCars]));
            build = PrepAiPreset(level, derby);
        }
        VehicleFactory.ReadAhead([build]);
        return build;
    }

    VehiclePreset PrepAiPreset(int level, bool derby)
    {
        VehiclePreset? preset =
            TakeInvited() ?? (Chance.Game.Value > 0.3f ? TakeStored(level, derby) : null);
        preset ??= GeneratePreset(level, derby);
        if (GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20 < MemoryForWraps)
            preset.RemoveWraps();
        if (GarageManager.Instance != null)
            preset.HandleNewParts();
        preset.TintWindows();
        return preset;
    }

    VehiclePreset? TakeInvited()
    {
        if (
            invited.ElementAtOrDefault(SelectedRacePresets.Count) is not { } stored
            || GarageManager.DeserializeStaticJsonPreset(stored) is not { } build
        )
            return null;
        SelectedRacePresets.Add(build.vehicleName);
        return build;
    }

    VehiclePreset? TakeStored(int level, bool derby)
    {
        TextAsset[] stored =
            level < 2 ? (derby ? derbyPresetsEasy : racePresetsEasy)
            : level < (derby ? 4 : 5) ? (derby ? derbyPresetsMed : racePresetsMed)
            : derby ? derbyPresetsHard
            : racePresetsHard;
        if (stored.Length == 0)
            return null;
        // Begins at a random one and takes the first that suits.
        int first = Chance.Game.Range(0, stored.Length);
        VehiclePreset? build = stored[first..]
            .Concat(stored[..first])
            .Select(GarageManager.DeserializeStaticJsonPreset)
            .FirstOrDefault(build => build is not null && Suits(build.modelId));
        if (build is null)
            return null;
        if (!derby)
            build.Upgrade(0, Math.Min(build.engineUpgradeLevel, level));
        List<string> taken = derby ? SelectedDerbyPresets : SelectedRacePresets;
        if (taken.Contains(build.vehicleName))
            return null;
        taken.Add(build.vehicleName);
        return build;
    }

    VehiclePreset GeneratePreset(int level, bool derby)
    {
        int model = (int)allowed[RandomExceptList(allowed.Length, [.. usedCars])];
        VehiclePreset build = VehiclePreset.AtRandom(
            model,
            level,
            LevelList.Current.RivalTyres,
            Chance.Game
        );
        GiveName(build, derby ? SelectedDerbyPresets : SelectedRacePresets);
        return build;
    }

    /// <summary>Names a vehicle by a driver who isn't among those taken, and adds him to them.</summary>
    static void GiveName(VehiclePreset build, List<string> taken)
    {
        string[] free = [.. drivers.Except(taken)];
        build.Rename(free[Chance.Game.Range(0, free.Length)]);
        taken.Add(build.vehicleName);
    }

    /// <summary>Returns a random number from 0 to n - 1 that isn't in <c>x</c>, which must be sorted in ascending order.</summary>
    int RandomExceptList(int n, int[] x)
    {
        int number = Chance.Game.Range(0, Math.Max(1, n - x.Length));
        int i = 0;
        while (i < x.Length && number + i >= x[i])
            i++;
        return Math.Min(number + i, n - 1);
    }
}
