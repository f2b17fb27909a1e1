/*
 * Checks which colour PaintColors reads from a preset: one other than the stored mainColor until
 * Paint has set a colour.
 */
namespace Vostrane.Tests;

public class FactoryPaintTests
{
    [Fact]
    public void OnlyWhatNobodyHasPaintedWearsTheFactorysColour()
    {
        VehiclePreset build = new(11, true, 0);
        PaintColors unpainted = new(build);
        Assert.NotEqual(build.mainColor.ToColor(), unpainted.col);
        Color blue = new(0.1f, 0.2f, 0.7f, 0.5f);
        build.Paint(unpainted with { col = blue }, []);
        Assert.Equal(blue, new PaintColors(build).col);
        // Whoever paints only the rims keeps the colour that he saw.
        build.Paint(unpainted with { terColor = blue }, []);
        // terColor is put back before comparing, as it alone was meant to change.
        Assert.Equal(unpainted, new PaintColors(build) with { terColor = unpainted.terColor });
    }
}
