/*
 * Parses one small text with deliberate mistakes and checks that each typed read gives its
 * fallback for a bad value while good values still come through. The order of the reads matters,
 * because problems are recorded as values are read and the last assertion compares them in that
 * order.
 */
namespace Vostrane.Tests;

public class SectionTextTests
{
    [Fact]
    public void WrongValuesAreNamedWithTheirLineAndTheRestGoesOn()
    {
        var text = SectionText.Parse(
            """
            stray
            # a comment
            [.]
            weight = 1 850
            travel = 0.25
            gears = five
            locked = yes
            tint = #ff8000
            size = 1 2 3
            nonsense
            [Body/Hood]
            weight = 12,5
            colour = red
            """,
            "truck.txt"
        );
        var root = text.Section(".");
        var hood = text.Section("Body/Hood");

        Assert.Equal(7, root.Number("weight", 7));
        Assert.Equal(0.25f, root.Number("travel"));
        Assert.Equal(4, root.Integer("gears", 4));
        Assert.True(root.Flag("locked", true));
        Assert.Equal(new Vector3(1, 128 / 255f, 0), root.Colour("tint"));
        Assert.Equal(new Vector3(1, 2, 3), root.Vector("size"));
        Assert.Equal(3, hood.Number("weight", 3));
        Assert.Equal("none", text.Section("Body/Door").Text("tag", "none"));
        hood.ReportUnknownKeys();
        root.ReportUnknownKeys();

        Assert.Equal(
            [1, 4, 6, 7, 12, 13, 10],
            text.Problems.Select(problem =>
                int.Parse(problem["truck.txt(".Length..problem.IndexOf(')')])
            )
        );
    }
}
