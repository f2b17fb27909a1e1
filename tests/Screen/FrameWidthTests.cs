using Vostrane.Engine;
using Xunit;

namespace Vostrane.Tests;

public sealed class FrameWidthTests
{
    readonly FrameWidth width = FrameWidth.ForProcessor();
    int changes;

    /// <summary>Milliseconds that a frame takes at full width, half of them for its pixels; the game waits for its turn.</summary>
    void Play(int seconds, double milliseconds)
    {
        for (double passed = 0; passed < seconds; )
        {
            double wide = width.For(0.8f) / 0.56;
            double frame = Math.Max(1 / 60.0, milliseconds / 1000 * (0.5 + 0.5 * wide * wide));
            float before = width.For(0.8f);
            width.Note(frame, 1 / 60.0);
            passed += frame;
            changes += before == width.For(0.8f) ? 0 : 1;
        }
    }

    [Theory]
    [InlineData(12, 0.56f)]
    [InlineData(18.3, 0.52f)]
    [InlineData(30, 0.44f)]
    public void FramesAreAsWideAsThereIsTimeFor(double milliseconds, float expected)
    {
        Play(20, 30);
        Play(600, milliseconds);

        Assert.Equal(expected, width.For(0.8f), 0.001f);
        // Wider ones that never fit are tried ever less often.
        Assert.InRange(changes, 2, 24);
    }

    [Fact]
    public void HaltsAndSmallPicturesAreNoReasonForNarrowerOnes()
    {
        float small = width.For(0.57f);
        for (int i = 0; i < 600; i++)
            width.Note(i % 30 == 0 ? 0.4 : 1 / 60.0, 1 / 60.0);
        Assert.Equal(0.56f, width.For(0.8f), 0.001f);

        Play(20, 30);

        Assert.Equal(small, width.For(0.57f));
    }

    [Fact]
    public void ACardDrawsAtFullWidthUntilFramesAreLate()
    {
        FrameWidth card = FrameWidth.ForCard();
        Assert.Equal(1, card.For(1));
        for (int i = 0; i < 1000; i++)
            card.Note(0.03, 1 / 60.0);
        Assert.Equal(0.7f, card.For(1), 0.001f);
        Assert.Equal(0.6f, card.For(0.6f), 0.001f);
    }
}
