/*
 * Passes locator refreshes to the current crate manager, if there is one.
 */
namespace Vostrane.Game;

public partial class ControlUIManager
{
    partial void RefreshCrateLocators() => CrateManager.Current.Living()?.RefreshCrateLocators();
}
