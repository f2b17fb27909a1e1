namespace Vostrane.Game;

/// <summary>What the player's drives bring on average, with the day's goals that he reaches by them. The last ones count most.</summary>
static class DrivePay
{
    /// <summary>Points and gold from a usual mission over a player's first hour. His own drives replace them little by little.</summary>
    static readonly Setting<float> points = new("drivePoints", 2_200);
    static readonly Setting<float> gold = new("driveGold", 2);

    /// <summary>The newest drive's part in the average.</summary>
    const float Newest = 0.2f;

    /// <summary>The average pay, in points.</summary>
    /// <param name="withGold">Whether gold counts, too.</param>
    public static int Usual(bool withGold) =>
        Maths.Round(points.Value * Factor)
        + (withGold ? MoneyManager.InPoints(Maths.Round(gold.Value), Currency.Gold) : 0);

    static float Factor => MoneyManager.Instance.Living()?.mult ?? 1;

    /// <summary>Counts a drive, with its points before the player's permanent bonus.</summary>
    public static void Count(int paid, int goldPaid = 0)
    {
        points.Value += Newest * (paid - points.Value);
        gold.Value += Newest * (goldPaid - gold.Value);
    }

    /// <summary>Adds points that the last drive has brought besides its pay. The permanent bonus doesn't raise them.</summary>
    public static void Add(int paid) => points.Value += Newest * paid / Factor;
}
