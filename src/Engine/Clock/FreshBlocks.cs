using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>
/// While it lasts, larger blocks of the C library lie in pages that nobody has written to yet, and so take no room until they
/// are. Software drawing keeps dozens of them for each shader, and most stay half empty.
/// </summary>
public sealed unsafe partial class FreshBlocks : IDisposable
{
    /// <summary>Bytes from which on a block counts as large.</summary>
    const int Large = 16 << 10;

    /// <summary>Free room is taken in pieces of at most this size.</summary>
    const int Most = 4 << 20;

    /// <summary>Free room is never larger. Where the system gives no more pages of their own, taking must end even so.</summary>
    const long MostRoom = 1 << 30;

    /// <summary>A mark in the number that the C library writes before a block.</summary>
    const nuint HasOwnPages = 2;

    /// <summary>The size that counts as large holds for all threads: two at once would spoil it for each other.</summary>
    static readonly Lock turn = new();

    /// <summary>All used room that was free, so that nobody else gets it.</summary>
    readonly List<(nint Block, int Size)> taken;

    public FreshBlocks()
    {
        turn.Enter();
        taken = TakeAll(Large);
    }

    public void Dispose()
    {
        foreach ((nint block, _) in taken)
            Free(block);
        Memory.GiveOwnPages(Memory.Large);
        turn.Exit();
    }

    /// <summary>Takes free room in pieces of at least this size, which are the caller's to free.</summary>
    internal static List<(nint Block, int Size)> TakeFree(int least)
    {
        lock (turn)
        {
            List<(nint, int)> all = TakeAll(least);
            Memory.GiveOwnPages(Memory.Large);
            return all;
        }
    }

    static List<(nint, int)> TakeAll(int least)
    {
        List<(nint, int)> all = [];
        if (!Memory.GiveOwnPages(Large))
            return all;
        long left = MostRoom;
        for (int size = Most; size >= least; size /= 4)
            while (left > 0)
            {
                nint block = Take((nuint)size);
                if (block == 0 || (((nuint*)block)[-1] & HasOwnPages) != 0)
                {
                    Free(block);
                    break;
                }
                all.Add((block, size));
                left -= size;
            }
        return all;
    }

    [LibraryImport("libc", EntryPoint = "malloc")]
    private static partial nint Take(nuint size);

    [LibraryImport("libc", EntryPoint = "free")]
    internal static partial void Free(nint block);
}
