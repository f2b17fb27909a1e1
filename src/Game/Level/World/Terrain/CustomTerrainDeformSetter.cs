using System.Collections;

namespace Vostrane.Game;

/// <summary>A thing that the maker of a level places to say how deep all ruts there are.</summary>
public class CustomTerrainDeformSetter : Component
{
    /// <summary>Stored with the placed thing. Red tells the depth: 0 is none, 0.5 the usual, 1 twice that.</summary>
    Color color = new(0.5f, 0.5f, 0.5f);

    protected override void OnFirstFrame() => StartRoutine(WaitToSet());

    IEnumerator WaitToSet()
    {
        yield return Wait.Seconds(1);
        foreach (TerrainDeformer ruts in GameObject.FindAll<TerrainDeformer>(true))
            ruts.customMapMult = 2 * color.R;
    }
}
