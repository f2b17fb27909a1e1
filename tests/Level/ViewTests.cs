namespace Vostrane.Tests;

/// <summary>What stands in the way of a look at something.</summary>
public sealed class ViewTests : EngineTest
{
    [Theory]
    [InlineData(0, 1.5f, true)] // through the trunk
    [InlineData(4, 1.5f, false)] // past it
    [InlineData(0, 12, false)] // over its top
    public void TreesHideWhatIsBehindThem(float aside, float height, bool hidden)
    {
        GameObject model = new("Tree");
        model.Add<MeshRenderer>().Mesh = Shapes.Box(new Vector3(3, 12, 3));
        ScatterSolids trees = new GameObject("Trees").Add<ScatterSolids>();
        trees.Take(model, [new ScatterPiece(new Vector3(100, 0, 100), 0, 1)]);
        Vector3 eye = new(100 + aside, height, 60);
        Assert.Equal(hidden, trees.StandBetween(eye, eye with { Z = 140 }));
    }
}
