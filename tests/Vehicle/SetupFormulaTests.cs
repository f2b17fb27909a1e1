/*
 * Checks the plain arithmetic behind the wheel and suspension sliders, without any vehicle.
 */
namespace Vostrane.Tests;

public class SetupFormulaTests
{
    /// <summary>
    /// The steps grow with the size, from a half to one to two, and a value midway goes to the even
    /// step: 61 is 30.5 steps of two and becomes 30, or 60, while 63 is 31.5 and becomes 32, or 64.
    /// </summary>
    [Theory]
    [InlineData(37.3f, 37.5f)]
    [InlineData(38.25f, 38)]
    [InlineData(38.75f, 39)]
    [InlineData(45.5f, 46)]
    [InlineData(46.5f, 46)]
    [InlineData(52.6f, 53)]
    [InlineData(61, 60)]
    [InlineData(62.9f, 62)]
    [InlineData(63, 64)]
    public void WheelsComeInSteps(float wanted, float made) =>
        Assert.Equal(made, WheelSetupMenuManager.RoundSize(wanted));

    /// <summary>
    /// In metric, 12.5 inches are 317.5 mm, shown as 320, and the side is (37 - 17) / 2 = 10
    /// inches, 80 percent of the width.
    /// </summary>
    [Fact]
    public void ATyresSizeReadsAsOnItsSide() =>
        Assert.Equal("37X12.5R17   320/80R17", WheelSetupMenuManager.SizeString(37, 17, 12.5f));

    /// <summary>
    /// Halfway along 0 to 8 gives 1, as a cube does: 0.125 * 8. With equal ends the way back must
    /// give 0 and not a division by zero.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 1, 0, 8)]
    [InlineData(0, 3, 3, 3)]
    public void FineSlidersFollowACurve(float position, float value, float min, float max)
    {
        Assert.Equal(value, SetupSliderManager.ConvertQuadToVal(position, min, max));
        Assert.Equal(position, SetupSliderManager.ConvertValToQuad(value, min, max), 0.0001f);
    }
}
