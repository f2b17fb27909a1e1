/*
 * Replaces the caller's health array only when the vehicle has a non-empty one.
 */
namespace Vostrane.Game;

public partial class ControlUIManager
{
    partial void ReadDamage(ref float[]? healths)
    {
        if (Vehicle.Living()?.carDamage is { componentHealthPercentages: { Length: > 0 } known })
            healths = known;
    }
}
