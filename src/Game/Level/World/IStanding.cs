namespace Vostrane.Game;

/// <summary>Obstacle that gives way to a vehicle before the vehicle runs into it.</summary>
interface IStanding
{
    /// <summary>Index in the list of all obstacles, kept by <see cref="Approach"/>.</summary>
    int Number { get; set; }

    /// <summary>Called when a moving vehicle is within a few metres.</summary>
    void OnNear(IHeavy vehicle);
}
