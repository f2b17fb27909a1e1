namespace Vostrane.Game;

public partial class CarDynamics
{
    /// <summary>Tyre type, by what it is made for; its number is stored with set-ups.</summary>
    public enum Tires
    {
        competition_front = 0,
        competition_rear = 1,
        supersport_front = 2,
        supersport_rear = 3,
        sport_front = 4,
        sport_rear = 5,
        touring_front = 6,
        touring_rear = 7,
        offroad_front = 8,
        offroad_rear = 9,
        truck_front = 10,
        truck_rear = 11,
    }
}
