/*
 * Checks that a set of files is replaced as a whole, and that damage to it is noticed. The tests
 * write "a" and "b" through FileSet, then alter the folder by hand to imitate a crash or a fault,
 * and read again. Each test has its own temporary folder.
 */
using System.Text;

namespace Vostrane.Tests;

public sealed class FileSetTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("vostrane").FullName;
    readonly FileSet set;

    public FileSetTests() => set = new(folder);

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>
    /// Hides the class of the same name, hence the full System.IO.File elsewhere.
    /// </summary>
    string File(string name) => Path.Combine(folder, name);

    void Write(string a, string b) =>
        set.Replace(("a", Encoding.UTF8.GetBytes(a)), ("b", Encoding.UTF8.GetBytes(b)));

    (string?, bool) Read(string name) =>
        (
            set.Read(name, out bool whole) is { } bytes ? Encoding.UTF8.GetString(bytes) : null,
            whole
        );

    [Fact]
    public void InterruptedReplacementCountsAsSoonAsItsListStands()
    {
        Write("old", "OLD");
        string oldList = System.IO.File.ReadAllText(File("files.txt"));
        Write("new", "NEW");
        // As if the game had died before "b" got its own name ...
        System.IO.File.Move(File("b"), File("b.new"));
        System.IO.File.WriteAllText(File("b"), "OLD");
        Assert.Equal((("new", true), ("NEW", true)), (Read("a"), Read("b")));
        // ... and before the list stood.
        System.IO.File.WriteAllText(File("files.txt"), oldList);
        System.IO.File.WriteAllText(File("a"), "old");
        Assert.Equal((("old", true), ("OLD", true)), (Read("a"), Read("b")));
        // The "b.new" left over must not disturb the next write, after which only "a", "b" and the
        // list remain.
        Write("next", "NEXT");
        Assert.Equal((("next", true), ("NEXT", true)), (Read("a"), Read("b")));
        Assert.Equal(3, Directory.GetFiles(folder).Length);
    }

    [Fact]
    public void DamageIsSeen()
    {
        Write("one", "two");
        // As long as "one", so a comparison of lengths alone would miss it.
        System.IO.File.WriteAllText(File("a"), "onf");
        System.IO.File.Delete(File("b"));
        Assert.Equal((("onf", false), ((string?)null, false)), (Read("a"), Read("b")));
        // Without a sound list nothing is known about the files.
        System.IO.File.AppendAllText(File("files.txt"), "x");
        // Both now count as whole, even the missing "b", because there is nothing to check them
        // against.
        Assert.Equal((("onf", true), ((string?)null, true)), (Read("a"), Read("b")));
    }

    /// <summary>
    /// The lock is free again once its holder is disposed.
    /// </summary>
    [Fact]
    public void AFolderServesOneGame()
    {
        using (var first = FolderLock.Take(folder))
        {
            Assert.NotNull(first);
            Assert.Null(FolderLock.Take(folder));
        }
        using var next = FolderLock.Take(folder);
        Assert.NotNull(next);
    }
}
