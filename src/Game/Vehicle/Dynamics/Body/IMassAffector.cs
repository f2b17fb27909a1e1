namespace Vostrane.Game;

/// <summary>A part with a mass of its own, which moves the vehicle's centre of mass.</summary>
public interface IMassAffector
{
    /// <summary>Kilograms.</summary>
    float GetMass();

    Vector3 GetWorldCenterOfMass();

    /// <summary>Object at which the part's weight acts; none when the part is about to go.</summary>
    GameObject? GetTransform();
}
