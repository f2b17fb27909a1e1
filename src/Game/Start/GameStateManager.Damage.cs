/*
 * Builds the ground's damage lookup on first use, then shares that one object.
 */
namespace Vostrane.Game;

public partial class GameStateManager
{
    static readonly Lazy<MaterialDamageLookupSO> MaterialDamageLookupSo = new(
        MaterialDamageLookupSO.ForGround
    );

    public static MaterialDamageLookupSO MaterialDamageLookup => MaterialDamageLookupSo.Value;
}
