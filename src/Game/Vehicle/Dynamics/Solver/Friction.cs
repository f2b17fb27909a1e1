namespace Vostrane.Game;

/// <summary>A tyre's hold on the ground in one direction.</summary>
[Serializable]
public class Friction
{
    public float force;
    public float slip;
    public float grip = 1;
    public float stiffness = 1;

    /// <summary>Metres per second of the contact over the ground.</summary>
    public float speed;
}
