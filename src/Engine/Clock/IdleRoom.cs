namespace Vostrane.Engine;

/// <summary>
/// Room of the C library that loading has left free and that the system has back. A driver that draws by the processor takes
/// and frees thousands of blocks a second, each in another place, and would soon have written to all of it. So it is taken
/// here and left unwritten, while drawing goes round in the rest.
/// </summary>
static class IdleRoom
{
    /// <summary>Bytes that stay free, somewhat less than drawing mostly needs at once. For more the library asks the system.</summary>
    const int Left = 20 << 20;

    /// <summary>Bytes of the driver's blocks: smaller pieces are of no use to them.</summary>
    const int Least = 64 << 10;

    static readonly List<nint> held = [];

    /// <summary>To be called when the system has back what is free.</summary>
    public static void Hold()
    {
        lock (held)
        {
            int left = 0;
            foreach ((nint block, int size) in FreshBlocks.TakeFree(Least))
                if (left < Left)
                {
                    FreshBlocks.Free(block);
                    left += size;
                }
                else
                    held.Add(block);
        }
    }

    /// <summary>Loading may need all of it.</summary>
    public static void Release()
    {
        lock (held)
        {
            held.ForEach(FreshBlocks.Free);
            held.Clear();
        }
    }
}
