namespace Vostrane.Game;

/// <summary>A rim that any vehicle can wear, with a model for each of its variants.</summary>
[Serializable]
public class RimInfo
{
    public string rimName = "";

    /// <summary>Path of each variant's model, in the folder "Rims".</summary>
    public string[] prefabPaths = [];
    public int rimPrice;
}
