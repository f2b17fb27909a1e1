namespace Vostrane.Game;

/// <summary>A tyre's grip on the ground in one direction: forward or sideways.</summary>
[Serializable]
public class Friction
{
    public float force;
    public float slip;

    /// <summary>Speed in metres per second at which the contact point moves over the ground.</summary>
    public float speed;
}
