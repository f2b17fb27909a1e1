/*
 * Holds a tyre's grip multipliers as separate fields, all 1 by default, and copies the forward
 * ones into an array that can be indexed by kind of ground.
 */
namespace Vostrane.Game;

/// <summary>Tyre grip on each kind of ground, forward and to the side, compared with a usual tyre.</summary>
[Serializable]
public class WheelFrictions
{
    /// <summary>
    /// The numbers are positions in SurfaceGripMults, so a new or moved value needs the same change
    /// in Init.
    /// </summary>
    public enum FrictionSurfaceTypes
    {
        Asphalt = 0,
        Rock = 1,
        Offroad = 2,
        Mud = 3,
        Sand = 4,
        Snow = 5,
        Ice = 6,
    }

    [LevelValue]
    public float asphaltGripMult = 1;

    [LevelValue]
    public float rockGripMult = 1;

    [LevelValue]
    public float offroadGripMult = 1;

    [LevelValue]
    public float mudGripMult = 1;

    [LevelValue]
    public float sandGripMult = 1;

    [LevelValue]
    public float snowGripMult = 1;

    [LevelValue]
    public float iceGripMult = 1;

    [LevelValue]
    public float asphaltGripMultSide = 1;

    [LevelValue]
    public float rockGripMultSide = 1;

    [LevelValue]
    public float offroadGripMultSide = 1;

    [LevelValue]
    public float mudGripMultSide = 1;

    [LevelValue]
    public float sandGripMultSide = 1;

    [LevelValue]
    public float snowGripMultSide = 1;

    [LevelValue]
    public float iceGripMultSide = 1;
    public float sidewaysMult = 1;

    // Grip factor for each value of FrictionSurfaceTypes, filled by Init.
    public float[] SurfaceGripMults = [];

    /// <summary>
    /// Copies the present values, so a multiplier changed later reaches the array only after
    /// another call. Before the first call the array is empty and any index throws.
    /// </summary>
    public void Init()
    {
        // The order must follow FrictionSurfaceTypes: Mud is 3, so mudGripMult stands fourth.
        SurfaceGripMults =
        [
            asphaltGripMult,
            rockGripMult,
            offroadGripMult,
            mudGripMult,
            sandGripMult,
            snowGripMult,
            iceGripMult,
        ];
    }
}
