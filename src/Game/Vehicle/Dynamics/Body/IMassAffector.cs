namespace Vostrane.Game;

/// <summary>A part with a mass of its own, which moves the vehicle's centre of mass.</summary>
public interface IMassAffector
{
    /// <summary>Returns the part's mass in kilograms.</summary>
    float GetMass();

    Vector3 GetWorldCenterOfMass();

    /// <summary>Returns the object at which the part's weight acts; null if the part is about to be removed.</summary>
    GameObject? GetTransform();
}
