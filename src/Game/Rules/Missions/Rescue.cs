namespace Vostrane.Game;

/// <summary>
/// Notices when a player won't get back on a mission's route by himself: his engine has drowned, or he is held up, beside
/// the route or on it. By then the hints have told him what helps.
/// </summary>
sealed class Rescue
{
    /// <summary>Seconds for which the engine has to be drowned, or the vehicle held up, before the player is put back.</summary>
    const float Drowned = 3;
    const float HeldUp = 12;

    /// <summary>Distance in metres that a vehicle has to get on to count as free. In a ditch it may roll to and fro.</summary>
    const float Away = 8;

    float drowned;
    float heldUp;
    Vector3 from;

    /// <summary>Called in each frame of the mission. Returns whether the player needs to be put back now.</summary>
    /// <param name="place">The vehicle's position.</param>
    /// <param name="isDrowned">Whether its engine has drowned.</param>
    /// <param name="isHeld">
    /// Whether it is clearly off the mission's route, or doesn't move although its driver wants to get on. Between his tries the
    /// time stands still.
    /// </param>
    public bool Step(Vector3 place, bool isDrowned, bool isHeld)
    {
        drowned = isDrowned ? drowned + Clock.Delta : 0;
        if (Vector3.Distance(place, from) > Away)
            (from, heldUp) = (place, 0);
        else if (isHeld)
            heldUp += Clock.Delta;
        return drowned > Drowned || heldUp > HeldUp;
    }

    /// <summary>Counts anew, because the player is helped already.</summary>
    public void Rest() => drowned = heldUp = 0;
}
