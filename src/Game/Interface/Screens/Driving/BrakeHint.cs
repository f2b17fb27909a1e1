namespace Vostrane.Game;

/// <summary>Tells a new player which key brakes when he comes to a mission's bend too fast, until he has braked for several.</summary>
sealed class BrakeHint(InfoLine line)
{
    /// <summary>Number of bends for which the player has braked in time; the hint isn't needed after <see cref="Enough"/>.</summary>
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
    /// Seconds for which the hint is shown. <see cref="Rest"/> is the least time in seconds from one hint to the next.
    /// </summary>
    const float Reading = 3;
    const float Rest = 8;

    double quietUntil;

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
        if (bendsBraked.Value >= Enough || speed < Fast || Clock.Time < quietUntil)
            return;
        if (
            MissionController.Current.Living()
                is not { restrictMissionStarts: true, activatedMission: { Kind.HasWay: true } run }
            || speed <= FastestAhead(run)
        )
            return;
        quietUntil = Clock.Time + Rest;
        if (PlayerVehicle.Driver is { brakeInput: > 0.3f })
            bendsBraked.Value++;
        else
        {
            told = Labels.T("BrakeHint", KeyGuide.NameOf(Keys.Brake));
            line.ShowInfoText(told, new Color(1, 1, 1, Reading));
        }
    }

    /// <summary>The speed in metres a second at which the road ahead can be driven.</summary>
    static float FastestAhead(Mission run)
    {
        if (run.Way.Length == 0)
            return float.PositiveInfinity;
        float gone = run.Gone;
        if (
            run.PlaceOnWay(gone) is not { } here
            || run.PlaceOnWay(gone + Stretch) is not { } bend
            || run.PlaceOnWay(gone + 2 * Stretch) is not { } beyond
        )
            return float.PositiveInfinity;
        float turn = Angles.Between(Flat(bend - here), Flat(beyond - bend));
        return MathF.Sqrt(Grip * Stretch / MathF.Max(turn * Angles.ToRadians, 0.01f));
    }

    static Vector3 Flat(Vector3 way) => way with { Y = 0 };
}
