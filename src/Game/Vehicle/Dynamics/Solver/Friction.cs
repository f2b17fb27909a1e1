namespace Vostrane.Game;

/// <summary>How a tyre slides over the ground in one direction, forward or sideways: its force, slip and speed.</summary>
[Serializable]
public class Friction
{
    public float force;
    public float slip;

    /// <summary>Speed in metres per second at which the contact point moves over the ground.</summary>
    public float speed;
}
