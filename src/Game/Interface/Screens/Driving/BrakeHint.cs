namespace Vostrane.Game;

/// <summary>
/// Tells a new player which key brakes when he comes to a mission's bend too fast, early enough to brake in time, until he has
/// braked for several.
/// </summary>
sealed class BrakeHint(InfoLine line)
{
    /// <summary>Number of bends for which the player has braked; the hint isn't needed after <see cref="Enough"/>.</summary>
    static readonly Setting<int> bendsBraked = new("bendsBraked", 0);
    const int Enough = 5;

    /// <summary>
    /// Speed in metres a second below which the hint isn't shown: the key that brakes may then be pressed to reverse.
    /// </summary>
    const float Fast = 9;

    /// <summary>Sideways acceleration in metres a second squared at which a bend can still be taken on gravel.</summary>
    const float Grip = 4;

    /// <summary>Distance in metres between the points of the route from which the sharpness of the next bend is calculated.</summary>
    const float Stretch = 20;

    /// <summary>
    /// Seconds from the hint to the brakes, for reading it, and the deceleration in metres a second squared that stock brakes
    /// reach on gravel. Both say how far before a bend the hint has to come.
    /// </summary>
    const float Reaction = 1.2f;
    const float Braking = 5;

    /// <summary>
    /// Seconds for which the hint is shown. <see cref="Rest"/> is the least time in seconds from one hint to the next.
    /// </summary>
    const float Reading = 3;
    const float Rest = 8;

    double quietUntil;

    /// <summary>Whether the player hasn't braked yet for the bend that the last hint was about.</summary>
    bool waits;

    /// <summary>The hint as it was shown last.</summary>
    string told = "";

    /// <summary>
    /// Tells the player which key brakes, if he is too fast for the next bend of a mission. Called each time the gauges are
    /// refreshed.
    /// </summary>
    public void Step(VehicleInfo vehicle)
    {
        float speed = vehicle.myBody!.Velocity.Length();
        if (speed < Fast && told != "")
        {
            line.TakeBack(told);
            told = "";
        }
        bool brakes = PlayerVehicle.Driver is { brakeInput: > 0.3f };
        if (waits && brakes)
        {
            waits = false;
            bendsBraked.Value++;
        }
        if (bendsBraked.Value >= Enough || speed < Fast || Clock.Time < quietUntil)
            return;
        if (
            MissionController.Current.Living()
                is not { restrictMissionStarts: true, activatedMission: { Kind.HasWay: true } run }
            || !IsTooFast(run, speed)
        )
            return;
        quietUntil = Clock.Time + Rest;
        waits = !brakes;
        if (brakes)
            bendsBraked.Value++;
        else
        {
            told = Labels.T("BrakeHint", KeyGuide.NameOf(Keys.Brake));
            line.ShowInfoText(told, new Color(1, 1, 1, Reading));
        }
    }

    /// <summary>Whether a driver who begins to brake after his reaction time is still too fast for one of the bends ahead.</summary>
    /// <param name="speed">His speed in metres a second.</param>
    static bool IsTooFast(Mission run, float speed)
    {
        if (run.Way.Length == 0)
            return false;
        float reacting = speed * Reaction;
        float sight = reacting + speed * speed / (2 * Braking);
        for (float ahead = 0; ahead < sight; ahead += Stretch / 2)
        {
            float braked = MathF.Max(ahead - reacting, 0);
            float bend = FastestIn(run, run.Gone + ahead);
            if (speed * speed > bend * bend + 2 * Braking * braked)
                return true;
        }
        return false;
    }

    /// <summary>The speed in metres a second at which the road can be driven from a place on the route.</summary>
    /// <param name="from">Metres from the start.</param>
    static float FastestIn(Mission run, float from)
    {
        if (
            run.PlaceOnWay(from) is not { } here
            || run.PlaceOnWay(from + Stretch) is not { } bend
            || run.PlaceOnWay(from + 2 * Stretch) is not { } beyond
        )
            return float.PositiveInfinity;
        float turn = Angles.Between(Flat(bend - here), Flat(beyond - bend));
        return MathF.Sqrt(Grip * Stretch / MathF.Max(turn * Angles.ToRadians, 0.01f));
    }

    static Vector3 Flat(Vector3 way) => way with { Y = 0 };
}
