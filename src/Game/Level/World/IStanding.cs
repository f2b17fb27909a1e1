namespace Vostrane.Game;

/// <summary>Obstacle that is told of an approaching vehicle, so that it can give way just before the collision.</summary>
interface IStanding
{
    /// <summary>Index of this obstacle in the list of all obstacles. Only <see cref="Approach"/> may set it.</summary>
    int Number { get; set; }

    /// <summary>Called when a moving vehicle is within a few metres.</summary>
    void OnNear(IHeavy vehicle);
}
