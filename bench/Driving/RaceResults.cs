using System.Numerics;

namespace Vostrane.Bench;

/// <summary>Drives races and derbies to their end, and compares place and pay with what was seen on the way.</summary>
static class RaceResults
{
    /// <summary>Kilometres an hour of the player's vehicle, from race to race: he shall not always come in last.</summary>
    static readonly float[] paces = [45, 90, 60, 75];

    /// <summary>Seconds after which a race is given up.</summary>
    const float Longest = 600;

    /// <summary>Metres from the line's middle at which a vehicle is over it, and from which on it has left it.</summary>
    const float Line = 14;
    const float Away = 40;

    static int wrong;
    static RunResult? result;

    static RaceResults()
    {
        MissionResults.Ended += static ended => result = ended;
        MissionResults.Failed += static reason => Console.WriteLine($"   lost: {reason}");
    }

    /// <summary>"LEVEL MODEL RACES DERBIES": so many of each, one after the other.</summary>
    public static int Run(string[] words)
    {
        if (MissionTrials.Open(words) is not { } missions)
            return 0;
        int races = words.Length > 2 ? int.Parse(words[2]) : 4;
        int derbies = words.Length > 3 ? int.Parse(words[3]) : 0;
        for (int i = 0; i < races; i++)
            Race(
                missions,
                Pick(static m => m.Kind == MissionKind.Race && m is not SpecialMission),
                paces[i % paces.Length]
            );
        for (int i = 0; i < derbies; i++)
            Derby(missions, Pick(static m => m.Kind == MissionKind.Derby));
        Console.WriteLine(wrong == 0 ? "All as they should be" : $"{wrong} WRONG");
        Window.Close();
        return wrong == 0 ? 0 : 1;

        Mission Pick(Func<Mission, bool> kind)
        {
            Mission[] all = [.. missions.missionslist.Where(kind)];
            return all[pick++ % all.Length];
        }
    }

    static int pick;

    internal static TestDrive Begin(MissionController missions, Mission run)
    {
        MissionTrials.Choose(missions, run);
        while (!run.started)
            Loop.RunFrame(ProvingGround.Frame);
        run.tPlayer!.Get<VehicleInfo>()!.Health.RepairVehicle();
        result = null;
        missions.startActiveMission();
        // A story may lend a vehicle of its own, and waits for the throttle.
        TestDrive player = new(run.tPlayer!);
        Keys.Throttle.Written = run is SpecialMission ? 1 : 0;
        while (player.Driver.waitToStart)
            Loop.RunFrame(ProvingGround.Frame);
        Keys.Throttle.Written = 0;
        return player;
    }

    internal static void End(MissionController missions, Mission run, TestDrive player)
    {
        player.Set();
        if (missions.restrictMissionStarts)
            run.FailMission(Mission.Cancelled);
        missions.resetHalos();
        run.StopMissionObjects();
        player.Driver.RestartCar();
        player.Run(1);
    }

    internal static void Race(MissionController missions, Mission race, float pace)
    {
        int before = MoneyManager.Instance!.score;
        TestDrive player = Begin(missions, race);
        int laps = Math.Max(1, race.Laps);
        Vector3[] course = [.. race.aiWP!.Waypoints.Select(static point => point.Position)];
        List<Vector3> way = [];
        for (int lap = 0; lap < laps; lap++)
            way.AddRange(course);
        if (race.IsCircuit)
            way.AddRange(course.Take(3));
        WayDriver driver = new(player, way, pace);
        Vector3 line = race.IsCircuit ? race.Position : race.MissionEndPoint!.Position;
        Seen[] rivals =
        [
            .. AICarCollection.Current!.cars.Select(car => new Seen(car!, line, laps)),
        ];
        float time = 0;
        for (; time < Longest && missions.restrictMissionStarts; time += ProvingGround.Frame)
        {
            if (!driver.IsThere)
                driver.Steer();
            if (driver.SinceProgress > 25)
            {
                player.Driver.ResetCar();
                int last = driver.Next;
                int first = Math.Max(1, last - course.Length / 2);
                int near = Enumerable
                    .Range(first, last - first + 1)
                    .MinBy(i => Vector3.Distance(way[i], player.Body.Position));
                driver = new WayDriver(player, way, pace) { Next = near };
            }
            Loop.RunFrame(ProvingGround.Frame);
            foreach (Seen rival in rivals)
                rival.Watch();
        }
        int best = 1 + rivals.Count(static rival => rival.HasArrived);
        int close = rivals.Count(static rival => rival.IsOnIt);
        int place = Math.Clamp(result?.Place ?? best, best, best + close);
        int kills = rivals.Count(static rival => rival.Driver.deadCar);
        Judge(
            $"{race.missionName, -22}{pace, 3:0} km/h {time, 4:0} s, {rivals.Length + 1} vehicles, {kills} wrecks",
            place,
            race.missionReward / place
                + MissionOffer.StartMoneyFor(race.missionReward, rivals.Length)
                + KillPoints(race, 1000),
            before
        );
        End(missions, race, player);
    }

    static int KillPoints(Mission run, int each) =>
        (int)MathF.Round(Math.Clamp(1 + 0.5f * run.missionAiLevel, 1, 5) * run.playerKills * each);

    static void Judge(string run, int place, int points, int before)
    {
        int paid = MoneyManager.Instance!.score - before;
        bool fine = result is { } got && got.Place == place && paid == points;
        wrong += fine ? 0 : 1;
        Console.WriteLine(
            $"{run}: place {result?.Place} (seen {place}), paid {paid} (due {points}), {result?.Bonus.Gold} gold{(fine ? "" : "  WRONG")}"
        );
    }

    /// <summary>A rival as somebody at the line sees it.</summary>
    sealed class Seen(GameObject car, Vector3 line, int laps)
    {
        public readonly SimpleAICarController Driver = car.Get<SimpleAICarController>()!;
        int rounds;
        bool isFar;
        float before;

        /// <summary>Whether it is over the line. Out of everybody's sight it disappears there at once.</summary>
        public bool HasArrived => rounds >= laps || !car.Active;

        /// <summary>On its last metres: whether its nose is over the line already can't be told from here.</summary>
        public bool IsOnIt { get; private set; }

        public void Watch()
        {
            float away = ((car.Position - line) with { Y = 0 }).Length();
            isFar |= away > Away;
            // Over it is who gets no nearer any more.
            bool nears = away < before;
            before = away;
            IsOnIt = isFar && away <= Line && nears && rounds == laps - 1;
            if (!isFar || away > Line || nears)
                return;
            rounds++;
            isFar = false;
        }
    }

    /// <summary>Seconds of standing after which the player puts his vehicle back with the key for it.</summary>
    const float Tried = 8;

    internal static void Derby(MissionController missions, Mission derby)
    {
        int before = MoneyManager.Instance!.score;
        TestDrive player = Begin(missions, derby);
        SimpleAICarController[] rivals =
        [
            .. AICarCollection
                .Current!.cars.Select(static car => car!.Get<SimpleAICarController>())
                .OfType<SimpleAICarController>(),
        ];
        DerbyAllowedArea pit = GameObject.FindFirst<DerbyAllowedArea>()!;
        Fighter[] fighters =
        [
            new(player.Vehicle, pit),
            .. rivals.Select(rival => new Fighter(rival.Object, pit)),
        ];
        float time = 0;
        float stood = 0;
        float hitPoints = missions.hitPoints;
        int left = rivals.Length;
        for (; time < Longest && missions.restrictMissionStarts; time += ProvingGround.Frame)
        {
            Ram(player, rivals, ref stood);
            // As the screen advises; by then whoever is wedged between wrecks has tried both ways.
            if (fighters[0].Standing > Tried)
                player.Driver.ResetCar();
            Loop.RunFrame(ProvingGround.Frame);
            if (!missions.restrictMissionStarts)
                break;
            foreach (Fighter fighter in fighters)
                fighter.Watch();
            hitPoints = missions.hitPoints;
            if (hitPoints >= 1)
                left = rivals.Count(static rival => !rival.deadCar);
        }
        // Who is wrecked comes after all who still run; who isn't after those who wrecked more.
        int place =
            hitPoints < 1 ? left + 1
            : left == 0 ? 1
            : AICarCollection.Current!.EvaluatePlayerDerbyPlacing();
        int reward = (int)MathF.Round((float)derby.missionReward / place);
        Judge(
            $"{derby.missionName, -22}{time, 4:0} s, {left} of {rivals.Length} rivals left ({string.Join(" ", rivals.Select(static r => $"{r.hitPoints:0}"))}), {derby.playerKills} by the player with {hitPoints:0} hit points",
            place,
            reward
                + MissionOffer.StartMoneyFor(derby.missionReward, rivals.Length)
                + KillPoints(derby, 500),
            before
        );
        foreach (Fighter fighter in fighters)
            wrong += fighter.Judge() ? 0 : 1;
        End(missions, derby, player);
    }

    /// <summary>One vehicle of a derby: whether it fights, and stays where the others are.</summary>
    sealed class Fighter(GameObject car, DerbyAllowedArea pit)
    {
        /// <summary>Seconds outside the wall, and standing, after which somebody is out of the fight.</summary>
        const float Longest = 6;
        const float Rest = 15;

        /// <summary>Seconds for which the vehicle has been standing.</summary>
        public float Standing { get; private set; }

        /// <summary>Metres from the arena's edge to the outside of its wall.</summary>
        const float Wall = 2;

        float time;
        float stood;
        string rest = "";
        float outside;
        float outsideAtOnce;
        float lowest = float.PositiveInfinity;
        Vector3 worst;

        public void Watch()
        {
            if (car.Get<SimpleAICarController>() is { deadCar: true })
                return;
            time += ProvingGround.Frame;
            Standing =
                car.Get<RigidBody>()!.Velocity.Length() < 1 ? Standing + ProvingGround.Frame : 0;
            if (Standing > stood)
                (stood, rest) = (
                    Standing,
                    $" at {car.Position:0}{(car.Up.Y < 0.5f ? " on its side" : "")}{MissionTrials.Touching(car.Get<RigidBody>()!)}"
                );
            Vector3 from = pit.Object.InverseTransformPoint(car.Position);
            Vector3 half = pit.Get<BoxCollider>()!.Size / 2;
            lowest = MathF.Min(lowest, from.Y);
            bool isIn = new Vector2(from.X, from.Z).Length() < half.X - Wall;
            outside = isIn ? 0 : outside + ProvingGround.Frame;
            if (outside <= outsideAtOnce)
                return;
            (outsideAtOnce, worst) = (outside, car.Position);
        }

        public bool Judge()
        {
            bool fine = outsideAtOnce < Longest && stood < Rest && lowest > -10;
            Console.WriteLine(
                $"   {car.Name, -12}{time, 4:0} s, stood for {stood, 3:0} s at most{(stood < Rest ? "" : rest)}, outside {outsideAtOnce:0.0}{(outsideAtOnce > 0 ? $" at {worst:0}" : "")}{(fine ? "" : "  WRONG")}"
            );
            return fine;
        }
    }

    /// <summary>At the nearest one, and back after each blow.</summary>
    static void Ram(TestDrive player, SimpleAICarController[] rivals, ref float stood)
    {
        SimpleAICarController? prey = rivals
            .Where(static rival => !rival.deadCar)
            .MinBy(rival => Vector3.Distance(rival.Position, player.Body.Position));
        if (prey == null)
        {
            player.Set();
            return;
        }
        Vector3 way = prey.Position + prey.body!.Velocity * 0.5f - player.Body.Position;
        float off = Angles.Difference(
            player.Vehicle.EulerAngles.Y,
            MathF.Atan2(way.X, way.Z) * 57.3f
        );
        // Below zero are the seconds for which he still backs off, to gain way for the next blow.
        if (stood >= 0)
            stood = player.Body.Velocity.Length() < 1.5f ? stood + ProvingGround.Frame : 0;
        if (stood > 1)
            stood = -2.5f;
        bool back = stood < 0;
        if (back)
            stood = MathF.Min(stood + ProvingGround.Frame, 0);
        player.Set(back ? 0 : 1, back ? 1 : 0, Math.Clamp((back ? -off : off) * 0.04f, -1, 1));
    }
}
