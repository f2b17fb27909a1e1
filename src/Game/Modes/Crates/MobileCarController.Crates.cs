/*
 * Hands the metres moved to the current crate manager, if any.
 */
namespace Vostrane.Game;

public partial class MobileCarController
{
    partial void RenewCrates(float metresMoved) =>
        CrateManager.Current.Living()?.RenewAfterRestart(metresMoved);
}
