/*
 * Checks input that is written as text: six values a line, read from a temporary file and played
 * at a given time into the shared Keys. Loop and Keys are static, so the constructor sets them up
 * before a test, and Dispose plays a line of zeros so that nothing stays held afterwards.
 */
namespace Vostrane.Tests;

public sealed class WrittenInputTests : IDisposable
{
    const string Header = "time,throttle,brake,steer,handbrake,press\n";

    readonly string file = Path.GetTempFileName();

    public WrittenInputTests()
    {
        Loop.Reset();
        Keys.Load();
    }

    public void Dispose()
    {
        File.WriteAllText(file, Header + "0,0,0,0,0,\n");
        WrittenInput.Read(file).Play(0);
        File.Delete(file);
    }

    [Fact]
    public void ALineHoldsUntilTheNextAndPressesOnce()
    {
        File.WriteAllText(file, Header + "0,0.5,0,-0.25,0,\n1,0,1,0,1,lights\n");
        WrittenInput drive = WrittenInput.Read(file);
        drive.Play(0);
        drive.Play(0.9);
        // At 0.9 the line of time 0 still holds. Steer -0.25 arrives as a positive 0.25 on
        // SteerLeft.
        Assert.Equal((0.5f, 0.25f), (Keys.Throttle.Value, Keys.SteerLeft.Value));
        Assert.False(Keys.Lights.Pressed);
        drive.Play(1);
        Assert.Equal((0, 1, 1), (Keys.Throttle.Value, Keys.Brake.Value, Keys.Handbrake.Value));
        Assert.True(Keys.Lights.Pressed);
        // A new frame ends the press; playing the same line again at 1.1 must not repeat it.
        Input.BeginFrame();
        drive.Play(1.1);
        Assert.False(Keys.Lights.Pressed);
    }

    [Theory]
    [InlineData("0,2,0,0,0,", "line 2: '2' is no number in range")]
    [InlineData("0,0,0,0,0,fly", "line 2: there is no action 'fly'")]
    [InlineData("0,0,0", "line 2: it should have 6 values")]
    [InlineData("1,0,0,0,0,\n0,0,0,0,0,", "line 3: its time is before the last")]
    public void AWrongLineIsNamed(string lines, string message)
    {
        File.WriteAllText(file, Header + lines);
        Assert.EndsWith(
            message,
            Assert.Throws<FormatException>(() => WrittenInput.Read(file)).Message
        );
    }
}
