using System.Security.Cryptography;
using System.Text;

namespace Vostrane.Engine;

/// <summary>
/// Files of one folder that are replaced together: after a crash at any moment, or a full disk, either all are the new
/// ones or all the old. A list of checksums beside them reveals damaged files.
/// </summary>
/// <remarks>
/// New files are first written under another name. Renaming the new list into its place makes them count; only then do
/// they take their own names, and whoever reads before that finds them under the other one.
/// </remarks>
public sealed class FileSet(string folder)
{
    const string ListName = "files.txt";
    const string Fresh = ".new";

    public string Folder { get; } = folder;

    /// <summary>
    /// Is called before each change of a file. What it throws keeps the disk as it is, so that tries can end a game
    /// anywhere.
    /// </summary>
    internal static Action? BeforeStep { get; set; }

    string PathOf(string name) => Path.Combine(Folder, name);

    /// <summary>
    /// A file's bytes, or null if there is none. <paramref name="whole"/> is false for a file that is not as it was
    /// written, or that is gone though it belongs to the set.
    /// </summary>
    public byte[]? Read(string name, out bool whole)
    {
        byte[]? bytes = ReadIfThere(PathOf(name));
        if (!ReadList().TryGetValue(name, out string? sum))
        {
            whole = true;
            return bytes;
        }
        whole = Sum(bytes) == sum;
        if (whole || ReadIfThere(PathOf(name) + Fresh) is not { } fresh || Sum(fresh) != sum)
            return bytes;
        whole = true;
        return fresh;
    }

    /// <summary>Puts new files in the place of the old; an error leaves the old ones as they were.</summary>
    public void Replace(params ReadOnlySpan<(string Name, ReadOnlyMemory<byte> Bytes)> files)
    {
        Directory.CreateDirectory(Folder);
        FinishLast();
        StringBuilder list = new();
        try
        {
            foreach (var (name, bytes) in files)
            {
                Write(PathOf(name) + Fresh, bytes);
                list.Append(Sum(bytes)).Append(' ').Append(name).Append('\n');
            }
            list.Append(Sum(Encoding.UTF8.GetBytes(list.ToString()))).Append('\n');
            Write(PathOf(ListName) + Fresh, Encoding.UTF8.GetBytes(list.ToString()));
            Move(PathOf(ListName) + Fresh, PathOf(ListName));
        }
        catch
        {
            Delete(PathOf(ListName) + Fresh);
            foreach (var (name, _) in files)
                Delete(PathOf(name) + Fresh);
            throw;
        }
        foreach (var (name, _) in files)
            Move(PathOf(name) + Fresh, PathOf(name));
    }

    /// <summary>Removes the files of the set and its list.</summary>
    public void Delete()
    {
        foreach (string name in ReadList().Keys.Append(ListName))
        {
            Delete(PathOf(name));
            Delete(PathOf(name) + Fresh);
        }
    }

    /// <summary>Gives files their own names that an interrupted replacement left under the other one.</summary>
    void FinishLast()
    {
        foreach (var (name, sum) in ReadList())
            if (ReadIfThere(PathOf(name) + Fresh) is { } fresh && Sum(fresh) == sum)
                Move(PathOf(name) + Fresh, PathOf(name));
    }

    /// <summary>Puts a single file in the place of the old one, whole or not at all.</summary>
    public static void WriteWhole(string path, ReadOnlyMemory<byte> bytes)
    {
        Write(path + Fresh, bytes);
        Move(path + Fresh, path);
    }

    static void Move(string from, string to)
    {
        BeforeStep?.Invoke();
        File.Move(from, to, overwrite: true);
    }

    static void Delete(string path)
    {
        BeforeStep?.Invoke();
        File.Delete(path);
    }

    static void Write(string path, ReadOnlyMemory<byte> bytes)
    {
        BeforeStep?.Invoke();
        using FileStream file = new(path, FileMode.Create, FileAccess.Write, FileShare.None, 1);
        BeforeStep?.Invoke();
        file.Write(bytes.Span);
        file.Flush(flushToDisk: true);
    }

    static byte[]? ReadIfThere(string path) => File.Exists(path) ? File.ReadAllBytes(path) : null;

    static string Sum(ReadOnlyMemory<byte> bytes) =>
        Convert.ToHexStringLower(SHA256.HashData(bytes.Span));

    /// <summary>Checksums by file name; empty when the list is missing or damaged, so that the files speak for themselves.</summary>
    Dictionary<string, string> ReadList()
    {
        Dictionary<string, string> sums = [];
        string text = Encoding.UTF8.GetString(ReadIfThere(PathOf(ListName)) ?? []);
        string[] lines = text.Split('\n');
        int end = text.LastIndexOf('\n', Math.Max(0, text.Length - 2)) + 1;
        if (lines.Length < 3 || lines[^2] != Sum(Encoding.UTF8.GetBytes(text[..end])))
            return sums;
        foreach (string line in lines[..^2])
            sums[line[(line.IndexOf(' ') + 1)..]] = line[..line.IndexOf(' ')];
        return sums;
    }
}
