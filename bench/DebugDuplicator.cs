using System.Numerics;
using Vostrane.Engine;

namespace Vostrane.Bench;

/// <summary>Fills a level with copies, to see what it can bear.</summary>
sealed class DebugDuplicator : Component
{
    const int CopiesEachFrame = 5;
    const int MostCopies = 9999;

    /// <summary>Metres to each side that copies are strewn over.</summary>
    const float Reach = 200;

    public List<GameObject> objects = [];
    public int count;

    protected override void OnFrame()
    {
        if (count > MostCopies || objects.Count == 0)
            return;
        foreach (GameObject original in objects)
            for (int i = 0; i < CopiesEachFrame; i++, count++)
            {
                Vector3 aside = new(
                    Chance.Effects.Range(-Reach, Reach),
                    0,
                    Chance.Effects.Range(-Reach, Reach)
                );
                GameObject copy = original.Copy(Position + aside, original.Rotation);
                copy.LocalScale = original.LocalScale * Chance.Effects.Range(0.5f, 2f);
            }
        Log.Info($"{count} copies");
    }
}
