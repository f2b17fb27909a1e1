namespace Vostrane.Game;

/// <summary>Places on a model where other objects belong, in its own space.</summary>
public class TransformContainer : Component
{
    [LevelValue]
    public int count;

    [LevelValue]
    List<Vector3> positions = [];

    /// <summary>Rotations as Euler angles in degrees.</summary>
    [LevelValue]
    List<Vector3> rotations = [];

    /// <summary>Scales of the copies; missing ones are 1.</summary>
    List<Vector3> localScales = [];

    /// <summary>Puts a copy of a template at each place.</summary>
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
