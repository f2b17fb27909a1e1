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

    public void CountLanded(float harm) => Landed += harm >= Hard ? 1 : 0;

    /// <summary>Called in each frame of the derby with the player's speed in metres a second.</summary>
    public void Step(float speed)
    {
        fought += Clock.Delta;
        if (speed < Standing)
            stood += Clock.Delta;
        if (speed > Ramming)
            charged += Clock.Delta;
    }

    /// <summary>Counts a blow that has cost the player <c>harm</c> hit points.</summary>
    public void CountBlow(float harm, GameObject player, VehicleInfo? hitter)
    {
        Taken += harm >= Hard ? 1 : 0;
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
