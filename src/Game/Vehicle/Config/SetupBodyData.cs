namespace Vostrane.Game;

/// <summary>Mass of a stock vehicle.</summary>
[Serializable]
public class SetupBodyData
{
    /// <summary>Kilograms.</summary>
    public float weight;
    public Vector3 centerOfMass;
}
