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
    /// Offset in metres from each copy to the next. Each copy is <see cref="scaleOffset"/> times as large as the one before.
    /// </summary>
    [LevelValue]
    public Vector3 offset;

    [LevelValue]
    public float scaleOffset = 1;

    /// <summary>Whether every other copy is offset to the opposite side along x.</summary>
    [LevelValue]
    public bool checkeredX;

    /// <summary>
    /// Whether the copies change their size the other way in the second half of the chain: if they grow in the first half,
    /// they shrink in the second.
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
