namespace Vostrane.Game;

public partial class CarDynamics
{
    /// <summary>Who controls a vehicle: mobile stands for the player, ai for the computer, and external for nobody.</summary>
    public enum Controller
    {
        mobile = 0,
        axis = 1,
        mouse = 2,
        external = 3,
        ai = 4,
    }

    /// <summary>The kind of ground under a wheel. <see cref="SurfaceType.track"/> stands for asphalt.</summary>
    public enum SurfaceType
    {
        track = 0,
        grass = 1,
        sand = 2,
        offroad = 3,
        oil = 4,
        ice = 5,
        mud = 6,
        snow = 7,
        stone = 8,
    }
}
