namespace Vostrane.Game;

/// <summary>Obstacle that is told of an approaching vehicle, so that it can give way just before the collision.</summary>
interface IStanding
{
    /// <summary>Index in the list of all obstacles, kept by <see cref="Approach"/>.</summary>
    int Number { get; set; }

    /// <summary>Called when a moving vehicle is within a few metres.</summary>
    void OnNear(IHeavy vehicle);
}
