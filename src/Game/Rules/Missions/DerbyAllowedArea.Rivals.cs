/*
 * Heals derby vehicles through their rival controller.
 */
namespace Vostrane.Game;

public partial class DerbyAllowedArea
{
    /// <summary>
    /// A vehicle without that controller is left unchanged.
    /// </summary>
    partial void Heal(GameObject vehicle) => vehicle.Get<SimpleAICarController>()?.ModHp(70);
}
