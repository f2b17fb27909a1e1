namespace Vostrane.Game;

/// <summary>A tyre's hold on the ground in one direction.</summary>
[Serializable]
public class Friction
{
    public float force;
    public float slip;

    /// <summary>Metres per second of the contact over the ground.</summary>
    public float speed;
}
