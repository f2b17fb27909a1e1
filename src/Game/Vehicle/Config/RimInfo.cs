namespace Vostrane.Game;

/// <summary>A rim that any vehicle can wear, with a model for each of its variants.</summary>
[Serializable]
public class RimInfo
{
    public string rimName = "";

    /// <summary>Resource paths below "Rims", by variant.</summary>
    public string[] prefabPaths = [];
    public int rimPrice;
}
