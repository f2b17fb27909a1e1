/*
 * Sends the negated blow to an AI car's controller or else, for myCar, to the mission.
 */
namespace Vostrane.Game;

/// <summary>What blows cost a vehicle whose hit points count.</summary>
public partial class SoundController
{
    partial void LoseHealth(float amount, GameObject? hitter)
    {
        if (vehicleInfo!.aiCar)
        {
            // The null check below keeps an unknown hitter from matching an absent player vehicle.
            Get<SimpleAICarController>()?.ModHp(-amount);
            if (hitter != null && hitter == PlayerVehicle.Object)
                PlayerVehicle.TellHit(amount);
        }
        else if (myCar)
            MissionController.Current.Living()?.modHp(-amount);
    }
}
