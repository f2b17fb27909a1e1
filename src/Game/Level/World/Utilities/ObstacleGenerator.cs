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

    /// <summary>Position in metres of each copy relative to the one before, and its size relative to that one.</summary>
    [LevelValue]
    public Vector3 offset;

    [LevelValue]
    public float scaleOffset = 1;

    /// <summary>Whether every other copy is offset to the opposite side along x.</summary>
    [LevelValue]
    public bool checkeredX;

    /// <summary>
    /// Whether the change of size is reversed after the middle of the chain, so that the copies first shrink and then grow,
    /// or the other way round.
    /// </summary>
    [LevelValue]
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
                before.LocalPosition + (odd && checkeredX ? offset with { X = -offset.X } : offset);
            float size =
                scaleDownAfterHalf && i > amountOfClones / 2 ? 1 / scaleOffset : scaleOffset;
            clone.LocalScale = before.LocalScale * size;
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
