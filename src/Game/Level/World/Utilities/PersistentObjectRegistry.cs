namespace Vostrane.Game;

/// <summary>Objects that stay when scenes change, until all are let go at once.</summary>
public static class PersistentObjectRegistry
{
    static readonly List<GameObject> kept = [];

    public static void Keep(GameObject target)
    {
        target.SurviveSceneLoads();
        kept.Add(target);
    }

    public static void DestroyAll()
    {
        foreach (GameObject target in kept)
            GameObject.Destroy(target);
        kept.Clear();
    }
}
