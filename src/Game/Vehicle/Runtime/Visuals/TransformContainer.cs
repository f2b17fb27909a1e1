namespace Vostrane.Game;

/// <summary>
/// List of positions, rotations and scales at which a vehicle part shows copies of a shared model, relative to the part.
/// </summary>
public class TransformContainer : Component
{
    [LevelValue]
    public int count;

    [LevelValue]
    List<Vector3> positions = [];

    /// <summary>Rotations as Euler angles in degrees.</summary>
    [LevelValue]
    List<Vector3> rotations = [];

    /// <summary>Scales of the copies; 1 if not given.</summary>
    List<Vector3> localScales = [];

    /// <summary>Places a copy of the object at each pose.</summary>
    public void Fill(GameObject template)
    {
        for (int i = 0; i < count; i++)
        {
            GameObject made = template.Copy(Object);
            made.Name = template.Name;
            made.SetLocalPose(positions[i], Angles.ToRotation(rotations[i]));
            if (i < localScales.Count)
                made.LocalScale = localScales[i];
        }
    }
}
