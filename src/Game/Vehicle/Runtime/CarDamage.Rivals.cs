/*
 * Resets the vehicle's AI controller unless its deadCar is set.
 */
namespace Vostrane.Game;

public partial class CarDamage
{
    partial void ResetRival()
    {
        // A null controller fails this pattern too.
        if (Get<SimpleAICarController>() is { deadCar: false } driver)
            driver.Reset(false);
    }
}
