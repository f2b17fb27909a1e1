namespace Vostrane.Game;

/// <summary>One complete part package.</summary>
[Serializable]
public class FullSpecData
{
    public FullSpecEntry[] FullSpecs = [];
}
