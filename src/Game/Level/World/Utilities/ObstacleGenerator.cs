namespace Vostrane.Game;

/// <summary>
/// Builds a chain of copies of an object, each offset from the one before: logs in a row, stairs, a pile that gets smaller.
/// </summary>
public sealed class ObstacleGenerator : Component
{
    /// <summary>Object to copy; by default the generator's first child.</summary>
    GameObject? objectToClone;

    [LevelValue]
    public int amountOfClones;

    /// <summary>
    /// Change from each copy to the next: offset in metres, then a size factor, and a turn in degrees about the copy's own
    /// axes.
    /// </summary>
    [LevelValue]
    public Vector3 offset;
    public float scaleOffset = 1;
    public Vector3 angleOffset { get; private set; }

    /// <summary>Whether scaling changes only the height of the copies.</summary>
    public bool yOnlyScale { get; private set; }

    /// <summary>Whether every other copy is offset backwards along this axis, which makes a checkered pattern.</summary>
    public bool checkeredX;
    public bool checkeredY { get; private set; }
    public bool checkeredZ { get; private set; }

    /// <summary>Whether the copies scale one way up to the middle of the row and back after it.</summary>
    public bool scaleDownAfterHalf;

    readonly List<GameObject> clones = [];

    public void Spawn()
    {
        DestroyAll();
        if (objectToClone == null)
            objectToClone = Object.Children.FirstOrDefault();
        if (objectToClone == null)
            return;
        GameObject before = objectToClone!;
        for (int i = 0; i < amountOfClones; i++)
        {
            GameObject clone = objectToClone!.Copy(Object);
            clone.Name = objectToClone.Name + i;
            clones.Add(clone);
            bool odd = i % 2 == 1;
            clone.LocalPosition =
                before.LocalPosition
                + offset
                    * new Vector3(
                        odd && checkeredX ? -1 : 1,
                        odd && checkeredY ? -1 : 1,
                        odd && checkeredZ ? -1 : 1
                    );
            float size =
                scaleDownAfterHalf && i > amountOfClones / 2 ? 1 / scaleOffset : scaleOffset;
            clone.LocalScale =
                before.LocalScale * (yOnlyScale ? new Vector3(1, size, 1) : new Vector3(size));
            clone.LocalRotation =
                before.LocalRotation
                * Angles.ToRotation(angleOffset.X, angleOffset.Y, angleOffset.Z);
            before = clone;
        }
    }

    void DestroyAll()
    {
        foreach (GameObject clone in clones)
            GameObject.Destroy(clone);
        clones.Clear();
    }
}
