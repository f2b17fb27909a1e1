namespace Vostrane.Game;

/// <summary>Complete part package.</summary>
[Serializable]
public class FullSpecData
{
    public FullSpecEntry[] FullSpecs = [];
}
