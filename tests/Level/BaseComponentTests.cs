/*
 * Checks what happens to a component's own fields when it is destroyed: collections are emptied
 * and references dropped, while the number and the field marked DoNotClearOnDestroy stay.
 */
namespace Vostrane.Tests;

public class BaseComponentTests : EngineTest
{
    class Holder : BaseComponent
    {
        public List<int>? list = [1];
        public int[]? numbers = [1, 2];
        public string? text = "x";
        public int count = 3;

        [DoNotClearOnDestroy]
        public List<int> kept = [1];
    }

    [Fact]
    public void DestroyedComponentLetsGoOfEverything()
    {
        var holder = new GameObject("Holder").Add<Holder>();
        // Locals keep hold of the list and array, because the fields are null afterwards. The
        // array is zeroed but keeps its length of 2.
        List<int> list = holder.list!;
        int[] numbers = holder.numbers!;
        GameObject.Destroy(holder.Object);
        Frames(1);
        Assert.Equal((0, 0, 2), (list.Count, numbers[1], numbers.Length));
        Assert.True(holder.list == null && holder.numbers == null && holder.text == null);
        Assert.Equal((3, 1), (holder.count, holder.kept.Count));
        Assert.Equal("Holder", holder.Name);
    }
}
