using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Vostrane.Backend;

/// <summary>
/// The player's files and small named values. New files are sent to addresses of their own and count only once the
/// upload is finished, all together.
/// </summary>
public sealed partial class PlayerAccount
{
    /// <summary>The error of whoever begins an upload while another is open.</summary>
    public const int UploadPending = 1350;

    /// <summary>More than this no player needs, in one file and in all.</summary>
    const int LargestFile = 16 << 20;
    const int MostFiles = 50;

    /// <summary>What has been sent of the upload that is open; null for a file that is still to come.</summary>
    readonly Dictionary<string, byte[]?> open = [];

    /// <summary>Names become file names.</summary>
    [GeneratedRegex(@"^[A-Za-z0-9_]+(\.[A-Za-z0-9]+)?\z")]
    private static partial Regex SafeName();

    string PathOf(string name) => Path.Combine("files", data.Id, name);

    /// <summary>The files by name, each with the address that gives its contents.</summary>
    public IReadOnlyDictionary<string, string> Files() =>
        data.Files.ToDictionary(static name => name, static name => name);

    public byte[] Download(string address) =>
        data.Files.Contains(address) && service.Files.Read(PathOf(address)) is { } bytes
            ? bytes
            : throw new BackendException($"There is no file {address}");

    /// <summary>Opens an upload, and answers where each file is to be sent.</summary>
    public IReadOnlyList<string> BeginUpload(IReadOnlyCollection<string> names)
    {
        if (names.FirstOrDefault(name => !SafeName().IsMatch(name)) is { } wrong)
            throw new BackendException($"No file can be called \"{wrong}\"");
        if (names.Any(open.ContainsKey))
            throw new BackendException("A file operation is still pending", UploadPending);
        if (data.Files.Union(names).Count() > MostFiles)
            throw new BackendException($"Nobody can have more than {MostFiles} files");
        foreach (string name in names)
            open[name] = null;
        return [.. names];
    }

    /// <summary>Takes a file's contents; answers their length.</summary>
    public int Send(string address, byte[] bytes)
    {
        if (!open.ContainsKey(address))
            throw new BackendException($"Nobody has asked to send {address}");
        if (bytes.Length > LargestFile)
            throw new BackendException($"{address} is too large");
        open[address] = bytes;
        return bytes.Length;
    }

    /// <summary>Puts the sent files in the place of the old ones.</summary>
    public int FinishUpload(IReadOnlyCollection<string> names)
    {
        if (names.FirstOrDefault(name => open.GetValueOrDefault(name) == null) is { } missing)
            throw new BackendException($"{missing} has not been sent");
        foreach (string name in names)
        {
            service.Files.Write(PathOf(name), open[name]!);
            open.Remove(name);
            if (!data.Files.Contains(name))
                data.Files.Add(name);
        }
        Changed();
        return names.Count;
    }

    public bool AbortUpload(string name) => open.Remove(name);

    public IReadOnlyDictionary<string, JsonNode?> Objects() =>
        data.Objects.ToDictionary(
            static entry => entry.Key,
            static entry => JsonNode.Parse(entry.Value)
        );

    /// <summary>Keeps named values; answers how often that has happened.</summary>
    public int SetObjects(IReadOnlyDictionary<string, JsonNode> values)
    {
        foreach (var (name, value) in values)
            data.Objects[name] = value.ToJsonString();
        Changed();
        return ++data.ObjectsVersion;
    }
}
