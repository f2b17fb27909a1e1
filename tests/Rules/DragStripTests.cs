namespace Vostrane.Tests;

/// <summary>Times on the drag strip: how they are written, and which can be true.</summary>
public sealed class DragStripTests : GameFixture
{
    [Theory]
    [InlineData(75.4321f, "01:15.432")]
    [InlineData(0, "00:00.000")]
    [InlineData(-0.2f, "--:--.--")]
    public void TimesAreWrittenWithThousandths(float time, string text) =>
        Assert.Equal(text, DragLaneManager.FormatTime(time));

    [Theory]
    [InlineData("1/4", 16.9f, 81, true)]
    // Quicker than its own speed at the finish.
    [InlineData("1/4", 8, 81, false)]
    [InlineData("1/8-sand", 1.9f, 400, false)]
    [InlineData("1/8", 20, 0, false)]
    [InlineData("water", 0, 0, true)]
    public void OnlyPossibleTimesCount(string strip, float seconds, float speed, bool valid)
    {
        DragLaneManager lane = new GameObject(
            "LeftLane",
            new GameObject(strip)
        ).Add<DragLaneManager>();
        Assert.Equal(valid, lane.ValidateTimeVsSpeed(seconds, speed));
    }

    [Fact]
    public void WhoLeavesTheBeamTooEarlyHasAFalseStart()
    {
        DragLaneManager lane = new GameObject(
            "LeftLane",
            new GameObject("1/8")
        ).Add<DragLaneManager>();
        Hands.Frame();
        lane.staged = true;
        Hands.Frame();
        Assert.False(lane.startAllowed);
        lane.staged = false;
        Hands.Frame();
        Assert.True(lane.reactionTimer < 0);
        Assert.True(lane.firedStartMessage);
    }
}
