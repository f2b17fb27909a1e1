namespace Vostrane.Game;

/// <summary>Notes how the player fights in a derby, so that the result can say what went well, and what to do better.</summary>
sealed class DerbyTally
{
    /// <summary>
    /// Speeds in metres a second. Standing: below it, a vehicle is a target that can't hurt others. Ramming: from it on, a blow
    /// does damage.
    /// </summary>
    const float Standing = 2.5f;
    const float Ramming = 9;

    /// <summary>
    /// Fraction of the fight from which standing still was the player's worst mistake, and fraction below which he was too
    /// seldom fast enough to ram.
    /// </summary>
    const float Long = 0.3f;
    const float Seldom = 0.25f;

    /// <summary>Hit points from which on a blow counts as hard. Shoving costs fewer.</summary>
    const float Hard = 8;

    /// <summary>Fraction of all damage from which on its cause is told as the player's worst mistake.</summary>
    const float Most = 0.5f;

    /// <summary>Seconds without gas or brake after which a player no longer takes part in the fight.</summary>
    const float Absent = 8;

    /// <summary>Seconds for which the player has touched no pedal.</summary>
    float idle;

    float fought;
    float stood;
    float charged;

    /// <summary>Hit points that the player has lost: to all causes, to rivals whom he met nose to nose, and to walls and fireworks.</summary>
    float lost;
    float noseToNose;
    float toThings;

    /// <summary>Number of hard blows that the player has taken, and that he has landed on rivals.</summary>
    public int Taken { get; private set; }
    public int Landed { get; private set; }

    /// <summary>Name of the rival who did the last damage; null if it was a wall or a firework.</summary>
    public string? LastHitter { get; private set; }

    /// <summary>A blow between the player and somebody else.</summary>
    /// <param name="Time">Game time of the blow.</param>
    /// <param name="Harm">Hit points that it has cost.</param>
    /// <param name="Other">The rival; null if the player has hit a wall, or fireworks have hit him.</param>
    public readonly record struct Blow(double Time, float Harm, GameObject? Other);

    /// <summary>Hit points from which on a blow is told at once. Who leans on others would read figures all the time.</summary>
    internal const float Felt = 4;

    /// <summary>
    /// The last blow that the player has felt, and the last that he has made a rival feel; null before the first.
    /// </summary>
    public Blow? LastTaken { get; private set; }
    public Blow? LastLanded { get; private set; }

    /// <summary>Seconds since the player and a rival have last felt each other, or since a rival was sent to him.</summary>
    public float Quiet { get; private set; }

    /// <summary>Begins a new wait for a blow, because a rival comes to the player.</summary>
    public void WaitAnew() => Quiet = 0;

    /// <summary>Whether the player just waits, without touching a pedal.</summary>
    public bool IsIdle => idle > Absent;

    /// <summary>Counts a blow of the player's that has cost a rival <c>harm</c> hit points.</summary>
    public void CountLanded(float harm, GameObject rival)
    {
        Landed += harm >= Hard ? 1 : 0;
        if (harm < Felt)
            return;
        LastLanded = new Blow(Clock.Time, harm, rival);
        Quiet = 0;
    }

    /// <summary>
    /// Called in each frame of the derby with the player's speed in metres a second, and whether he presses a pedal.
    /// </summary>
    public void Step(float speed, bool isDriving)
    {
        idle = isDriving ? 0 : idle + Clock.Delta;
        fought += Clock.Delta;
        Quiet += Clock.Delta;
        if (speed < Standing)
            stood += Clock.Delta;
        if (speed > Ramming)
            charged += Clock.Delta;
    }

    /// <summary>Counts a blow that has cost the player <c>harm</c> hit points.</summary>
    public void CountBlow(float harm, GameObject player, VehicleInfo? hitter)
    {
        Taken += harm >= Hard ? 1 : 0;
        if (harm >= Felt)
            LastTaken = new Blow(Clock.Time, harm, hitter.Living()?.Object);
        if (harm >= Felt && hitter != null)
            Quiet = 0;
        lost += harm;
        LastHitter = AICarCollection.NameOf(hitter.Living()?.Object);
        if (hitter == null)
            toThings += harm;
        else if (
            Vector3.Dot(player.Forward, hitter!.Object.Forward) < -0.5f
            && Vector3.Dot(player.Forward, hitter.Position - player.Position) > 0
        )
            noseToNose += harm;
    }

    /// <summary>The mistake that cost the player most, with its seconds.</summary>
    public (Setback What, float Amount) FindWorst() =>
        stood > Long * fought ? (Setback.Standing, stood)
        : toThings > Most * lost ? (Setback.Walls, 0)
        : charged < Seldom * fought ? (Setback.TooSlowToRam, 0)
        : noseToNose > Most * lost ? (Setback.NoseToNose, 0)
        : (Setback.Blows, 0);
}
