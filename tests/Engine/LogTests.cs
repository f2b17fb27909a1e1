/*
 * Checks that a detail message costs nothing while details are off: the text says "step 1", so the
 * first call never ran Count. The switch and listener are static and must be reset.
 */
namespace Vostrane.Tests;

public class LogTests : EngineTest
{
    [Fact]
    public void Details_are_neither_told_nor_put_together_unless_asked_for()
    {
        List<string> told = [];
        int asked = 0;
        void Hear(Log.Level level, string text) => told.Add(text);
        int Count() => ++asked;
        Log.Written += Hear;
        try
        {
            Log.Detail($"step {Count()}");
            Log.Details = true;
            Log.Detail($"step {Count()} of {2.5f:F2}");
        }
        finally
        {
            Log.Details = false;
            Log.Written -= Hear;
        }
        Assert.Equal(["step 1 of 2.50"], told);
    }
}
