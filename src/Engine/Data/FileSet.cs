using System.Security.Cryptography;
using System.Text;

namespace Vostrane.Engine;

/// <summary>
/// Files in one folder that are replaced together: after a crash at any moment, or with a full disk, either all are new or
/// all are old. A list of checksums beside them reveals damaged files.
/// </summary>
/// <remarks>
/// New files are first written under temporary names. They become valid when the new list is renamed into its place, and only
/// then get their own names. Until that is done, they are read under their temporary names.
/// </remarks>
public sealed class FileSet(string folder)
{
    const string ListName = "files.txt";
    const string Fresh = ".new";

    public string Folder { get; } = folder;

    /// <summary>Called before each change of a file. A test can throw here to simulate a crash at any point.</summary>
    internal static Action? BeforeStep { get; set; }

    string PathOf(string name) => Path.Combine(Folder, name);

    /// <summary>
    /// Reads a file; null if there is none. <paramref name="whole"/> is false if the file is damaged, or missing although it
    /// belongs to the set.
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

    /// <summary>Replaces the old files by new ones. If an error occurs, the old files stay as they were.</summary>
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

    /// <summary>Deletes the set's files and its list of checksums.</summary>
    public void Delete()
    {
        foreach (string name in ReadList().Keys.Append(ListName))
        {
            Delete(PathOf(name));
            Delete(PathOf(name) + Fresh);
        }
    }

    /// <summary>Completes an interrupted replacement: files still under temporary names get their own names.</summary>
    void FinishLast()
    {
        foreach (var (name, sum) in ReadList())
            if (ReadIfThere(PathOf(name) + Fresh) is { } fresh && Sum(fresh) == sum)
                Move(PathOf(name) + Fresh, PathOf(name));
    }

    /// <summary>Replaces a single file. After a crash the file is either the old or the new one, never a part of it.</summary>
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

    /// <summary>
    /// Reads the stored list of the files' checksums, by file name. Empty if the list is missing or damaged; then the files
    /// are used unchecked.
    /// </summary>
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
