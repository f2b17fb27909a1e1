using System.Numerics;

namespace Vostrane.Bench;

/// <summary>
/// Fights a level's derbies for beginners as a newcomer would, who steers at the nearest rival: how often he wrecks somebody,
/// his place, and how much damage each vehicle deals to whom.
/// </summary>
static class DerbyTrials
{
    /// <summary>Skill of the rivals from which on a derby isn't for beginners, and is only fought if it is named.</summary>
    const int Hard = 3;

    const float Longest = 300;

    /// <summary>
    /// "LEVEL MODEL ROUNDS [DRIVER [DERBY]]": the vehicle as for "missions", and how often each kind of newcomer fights each
    /// derby, or only one of them.
    /// </summary>
    public static int Run(string[] words)
    {
        if (MissionTrials.Open(words) is not { } missions)
            return 0;
        int rounds = words.Length > 2 ? int.Parse(words[2]) : 3;
        string who = words.ElementAtOrDefault(3) ?? "";
        string which = words.ElementAtOrDefault(4) ?? "";
        foreach (Mission derby in missions.missionslist)
            if (
                derby.Kind == MissionKind.Derby
                && (derby.missionAiLevel < Hard || which != "")
                && derby.missionName.Contains(which)
            )
                foreach (string name in Drivers)
                    if (name.Contains(who))
                    {
                        Outcome[] fights =
                        [
                            .. Enumerable
                                .Range(0, rounds)
                                .Select(_ => Fight(missions, derby, name)),
                        ];
                        Sum(derby.missionName, name, fights);
                    }
        Window.Close();
        return 0;
    }

    const string Charges = "bold";

    /// <summary>Somebody who touches no pedal, and should come last.</summary>
    const string Waits = "idle";

    static IEnumerable<string> Drivers =>
        HandTrials.Hands.Strangers.Select(static one => one.Name).Append(Charges).Append(Waits);

    /// <summary>Somebody who presses the keys in each frame, for a vehicle and the place of its nearest rival.</summary>
    static Action<TestDrive, Vector3> Find(string name, Vector3 middle)
    {
        if (name == Charges)
            return new Charger(middle).Steer;
        if (name == Waits)
            return static (_, _) => HandTrials.Press(0, 0, 0, 0);
        Newcomer hands = new(HandTrials.Hands.Strangers.First(one => one.Name == name).Hands);
        return (drive, rival) => hands.Steer(drive, rival, true);
    }

    /// <summary>What one fight came to for the player.</summary>
    readonly record struct Outcome(
        float Ran,
        int Place,
        int Wrecked,
        bool WasFirstOut,
        float FirstBlow,
        float Loneliest,
        float LongestPause,
        (float Mine, float Rivals)? Duel
    );

    static void Sum(string derby, string name, Outcome[] fights)
    {
        Console.WriteLine(
            $"{derby, -18}{name, -6}{fights.Length} fights: {fights.Count(static one => one.Place <= 2)} times first or second, {fights.Count(static one => one.Wrecked > 0)} times wrecked somebody, {fights.Count(static one => one.WasFirstOut)} times out as the first, {fights.Count(static one => one.Ran < 60)} times within a minute, mean place {fights.Average(static one => one.Place):0.0}, shortest {fights.Min(static one => one.Ran):0} s, first blow after {fights.Average(static one => one.FirstBlow):0} s (latest {fights.Max(static one => one.FirstBlow):0}), up to {fights.Max(static one => one.Loneliest):0} s alone, longest pauses between blows {fights.Average(static one => one.LongestPause):0} s (at most {fights.Max(static one => one.LongestPause):0})"
        );
        (float Mine, float Rivals)[] duels =
        [
            .. fights.Where(static one => one.Duel != null).Select(static one => one.Duel!.Value),
        ];
        Console.WriteLine(
            $"   lost nose to nose, ramming, rammed, side by side: {string.Join(" ", Fighter.Ways[..4].Select(static hp => $"{hp:0}"))}; dealt: {string.Join(" ", Fighter.Ways[4..].Select(static hp => $"{hp:0}"))}"
        );
        Array.Clear(Fighter.Ways);
        if (duels.Length > 0)
            Console.WriteLine(
                $"   {duels.Length} duels at the end, begun with {duels.Average(static one => one.Mine):0} % health against {duels.Average(static one => one.Rivals):0} %"
            );
    }

    static Outcome Fight(MissionController missions, Mission derby, string name)
    {
        TestDrive player = RaceResults.Begin(missions, derby);
        Fighter[] all = [.. AICarCollection.Current!.cars.Select(static car => new Fighter(car!))];
        Vector3 sum = all.Aggregate(Vector3.Zero, static (sum, one) => sum + one.Body.Position);
        Action<TestDrive, Vector3> steer = Find(name, sum / all.Length);
        Fighter me = all.First(static one => one.Rival == null);
        float time = 0;
        float queued = 0;
        float unseen = 0;
        float far = 0;
        float alone = 0;
        float loneliest = 0;
        float? firstBlow = null;
        float blows = Fighter.Ways.Sum();
        float lastBlow = 0;
        float longestPause = 0;
        int place = 1;
        (float Mine, float Rivals)? duel = null;
        for (; time < Longest && missions.restrictMissionStarts; time += ProvingGround.Frame)
        {
            steer(player, NearestRival(player));
            Loop.RunFrame(ProvingGround.Frame);
            unseen += SeesRival() ? 0 : ProvingGround.Frame;
            bool isAlone = Vector3.Distance(NearestRival(player), player.Body.Position) > Far;
            far += isAlone ? ProvingGround.Frame : 0;
            alone = isAlone ? alone + ProvingGround.Frame : 0;
            loneliest = MathF.Max(loneliest, alone);
            foreach (Fighter one in all)
                one.Watch(missions, all);
            if (Fighter.Ways.Sum() >= blows + Felt)
            {
                firstBlow ??= time;
                (longestPause, lastBlow) = (MathF.Max(longestPause, time - lastBlow), time);
            }
            blows = Fighter.Ways.Sum();
            queued += GoRound(all, sum / all.Length) ? ProvingGround.Frame : 0;
            if (
                duel == null
                && me.Health >= 1
                && all.Count(static one => one.Rival is { deadCar: false }) == 1
            )
            {
                SimpleAICarController last = all.First(static one =>
                    one.Rival is { deadCar: false }
                ).Rival!;
                duel = (100 * me.Health / missions.maxHp, 100 * last.hitPoints / last.maxHitPoints);
            }
            if (missions.restrictMissionStarts)
                place = AICarCollection.Current!.PlayerPosition;
        }
        Console.WriteLine(
            $"{derby.missionName, -18}{name, -6}{time, 4:0} s: place {place} of {all.Length}, wrecked {derby.playerKills}, landed {derby.Tally.Landed} and took {derby.Tally.Taken}, {me.Health:0} hit points left, {queued:0} s in a queue along the wall, {unseen:0} s without a rival in the picture, {far:0} s with none within {Far} m, {loneliest:0} s of them in a row, first blow after {firstBlow ?? time:0} s, longest pause {longestPause:0} s, {(duel is { } found ? $"duel {found.Mine:0} % against {found.Rivals:0} %, " : "")}rivals out after {string.Join(" ", all.Where(static one => one.Rival is { deadCar: true }).Select(static one => one.Ran).Order().Select(static s => $"{s:0}"))} s"
        );
        foreach (Fighter one in all)
            Console.WriteLine(
                $"   {(one == me ? "player" : "rival"), -7}{one.Car.Name, -14} {one.Body.Mass, 5:0} kg, ran {one.Ran, 3:0} s, dealt {one.Dealt, 4:0}, took {one.Taken, 4:0} in {one.Blows, 2} blows ({one.ByPlayer:0} by the player, {one.ByNobody:0} by nobody), {one.Metres / one.Ran * 3.6f, 2:0} km/h, {100 * one.Away / one.Ran, 2:0} % on the way to no one, {100 * one.Slow / one.Ran, 2:0} % slow"
            );
        HandTrials.Press(0, 0, 0, 0);
        bool isOut = me.Health < 1;
        Outcome came = new(
            isOut ? me.Ran : float.PositiveInfinity,
            place,
            derby.playerKills,
            isOut && place == all.Length,
            firstBlow ?? time,
            loneliest,
            longestPause,
            duel
        );
        RaceResults.End(missions, derby, player);
        return came;
    }

    /// <summary>Hit points from which on somebody notices a blow that he takes or deals.</summary>
    const float Felt = 4;

    /// <summary>Metres to the nearest rival from which on the player has to look for somebody.</summary>
    const float Far = 20;

    static IEnumerable<GameObject> RunningRivals =>
        AICarCollection
            .Current!.cars.Where(static car =>
                car.Living()?.Get<SimpleAICarController>() is { deadCar: false }
            )
            .Select(static car => car!);

    /// <summary>The place of the nearest rival that still runs; the player's own if there is none.</summary>
    internal static Vector3 NearestRival(TestDrive player) =>
        RunningRivals
            .Select(static car => car.Position)
            .DefaultIfEmpty(player.Body.Position)
            .MinBy(place => Vector3.Distance(place, player.Body.Position));

    /// <summary>Whether a rival that still runs stands in the camera's picture, however wide the window is here.</summary>
    static bool SeesRival() =>
        RunningRivals.Any(static car =>
        {
            Camera camera = Camera.Main!;
            Vector3 at = camera.WorldToScreen(car.Position + Vector3.UnitY);
            return at.Z > 0
                && at.X > 0
                && at.Y > 0
                && at.X < Window.Size.Width
                && at.Y < Window.Size.Height;
        });

    /// <summary>Whether most vehicles that still run drive round the arena's edge in the same direction, as if they queued.</summary>
    static bool GoRound(Fighter[] all, Vector3 middle)
    {
        Fighter[] running = [.. all.Where(static one => one.Health >= 5)];
        float[] turns =
        [
            .. running.Select(one =>
                Vector3.Cross(one.Body.Position - middle, one.Body.Velocity).Y / 100
            ),
        ];
        return running.Length > 2
            && MathF.Max(
                turns.Count(static turn => turn > 2),
                turns.Count(static turn => turn < -2)
            )
                > 0.6f * running.Length;
    }

    /// <summary>One vehicle of a derby, and what its blows were worth.</summary>
    sealed class Fighter(GameObject car)
    {
        public GameObject Car => car;
        public RigidBody Body { get; } = car.Get<RigidBody>()!;
        public SimpleAICarController? Rival { get; } = car.Get<SimpleAICarController>();
        public float Health { get; private set; } = float.NaN;
        public float Ran { get; private set; }
        public float Metres { get; private set; }
        public float Dealt { get; private set; }
        public float Taken { get; private set; }
        public float ByPlayer { get; private set; }
        public float ByNobody { get; private set; }
        public int Blows { get; private set; }

        /// <summary>Seconds for which a rival drove to a place instead of a vehicle, and for which it hardly moved.</summary>
        public float Away { get; private set; }
        public float Slow { get; private set; }

        /// <summary>
        /// Hit points that the player lost (0 to 3) and cost (4 to 7): nose to nose, his nose in a flank, a nose in his flank, and
        /// side by side.
        /// </summary>
        public static readonly float[] Ways = new float[8];

        static bool IsAhead(Fighter one, Fighter other) =>
            Vector3.Dot(one.Car.Forward, Vector3.Normalize(other.Body.Position - one.Body.Position))
            > 0.7f;

        public void Watch(MissionController missions, Fighter[] all)
        {
            float before = Health;
            Health = Rival == null ? missions.hitPoints : Rival.hitPoints;
            if (Health >= (Rival == null ? 1 : 5))
            {
                Ran += ProvingGround.Frame;
                Metres += Body.Velocity.Length() * ProvingGround.Frame;
                if (Rival is { currentTarget: { } target } && Rival.fleeTargets.Contains(target))
                    Away += ProvingGround.Frame;
                if (Body.Velocity.Length() < 2)
                    Slow += ProvingGround.Frame;
            }
            float lost = before - Health;
            if (!(lost > 0) || before < 5)
                return;
            Taken += lost;
            Blows++;
            Fighter? hitter = Array.Find(
                all,
                one => one != this && one.Car == car.Get<SoundController>()!.Body.LastHitObject
            );
            if (hitter == null)
                ByNobody += lost;
            else
                hitter.Dealt += lost;
            if (hitter is { Rival: null })
                ByPlayer += lost;
            if (hitter == null || Rival != null && hitter.Rival != null)
                return;
            Fighter player = Rival == null ? this : hitter;
            Fighter other = Rival == null ? hitter : this;
            Ways[
                (Rival == null ? 0 : 4)
                    + (IsAhead(player, other) ? 0 : 2)
                    + (IsAhead(other, player) ? 0 : 1)
            ] += lost;
        }
    }
}
