namespace Vostrane.Game;

/// <summary>A named copy of a build's wrap layers.</summary>
public class WrapLayerSet
{
    public string name = "";
    public List<WrapLayerInfo> layers = [];

    public WrapLayerSet() { }

    public WrapLayerSet(string name, List<WrapLayerInfo> layers)
    {
        this.name = name;
        this.layers = layers.ConvertAll(layer => layer.Clone());
    }
}
