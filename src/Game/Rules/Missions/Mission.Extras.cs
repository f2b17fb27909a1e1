using System.Collections;

namespace Vostrane.Game;

/// <summary>Things that stand in the level only while the mission is driven, or only while it isn't.</summary>
public partial class Mission
{
    public GameObject? AdditionalObject;
    public GameObject? SecondaryAdditionalObject;
    public GameObject? DisableObject;

    /// <summary>An object that is made anew from its template for each run.</summary>
    GameObject? ResettableObject;
    public GameObject? ResettableObjectPrefab;

    /// <summary>Possible positions for a piece of terrain among the extra objects, and the index of the one it takes.</summary>
    List<GameObject> TerrainPositions = [];
    public int stadiumTerrainPositionIndex { get; private set; }
    public TerrainCollider? ter;

    void ToggleAdditionals(bool state)
    {
        Toggle(AdditionalObject, state);
        Toggle(SecondaryAdditionalObject, state);
        if (DisableObject != null)
            DisableObject!.Active = !state;
        if (state)
            StartRoutine(ResetResettableObject());
        else
            GameObject.Destroy(ResettableObject);
    }

    void Toggle(GameObject? extra, bool state)
    {
        if (extra == null)
            return;
        ter = extra!.GetInChildren<TerrainCollider>(true);
        if (ter != null)
        {
            TerrainPositions = [.. extra.Tree().Where(static o => o.Name.Contains("TerrainPos"))];
            if ((uint)stadiumTerrainPositionIndex < (uint)TerrainPositions.Count)
                ter!.Position = TerrainPositions[stadiumTerrainPositionIndex].Position;
        }
        extra.Active = state;
    }

    IEnumerator ResetResettableObject()
    {
        GameObject.Destroy(ResettableObject);
        yield return Wait.PhysicsStep;
        if (ResettableObjectPrefab == null || ResettableObject != null)
            yield break;
        ResettableObject = ResettableObjectPrefab!.Copy();
        ResettableObject.Active = true;
    }
}
