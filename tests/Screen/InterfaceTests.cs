namespace Vostrane.Tests;

public sealed class InterfaceTests
{
    public InterfaceTests() => Loop.Reset();

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1920, 1080)]
    [InlineData(2560, 1080)]
    public void EveryPieceHasRoomAndCanBeReached(int width, int height)
    {
        Gallery.Build();
        Assert.Empty(Interface.Check(width, height));
    }
}
