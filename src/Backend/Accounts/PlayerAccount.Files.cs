using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Vostrane.Backend;

/// <summary>
/// The player's files and small named values. Each new file is uploaded to its own address; all of them replace the old files
/// together when the upload is finished.
/// </summary>
public sealed partial class PlayerAccount
{
    /// <summary>The error code for an upload that begins while another of the same file is open.</summary>
    public const int UploadPending = 1350;

    /// <summary>The largest size of one stored file, in bytes.</summary>
    const int LargestFile = 16 << 20;
    const int MostFiles = 50;

    /// <summary>The most bytes of unfinished uploads, which are kept in memory.</summary>
    const int MostOpenBytes = 48 << 20;

    /// <summary>
    /// Size limits in characters for the small named values: for one of them, and for all together. They are stored again
    /// with every change of the account.
    /// </summary>
    const int LargestObject = 64 << 10;
    const int MostInObjects = 256 << 10;

    /// <summary>The files of the current upload: each name with the received contents, or null if they haven't arrived yet.</summary>
    readonly Dictionary<string, byte[]?> open = [];

    /// <summary>Deletes the player's files for good.</summary>
    public async Task DeleteFiles()
    {
        foreach (string name in data.Files)
            await host.Files.Delete(PathOf(name));
    }

    /// <summary>Allowed names of players' files. They are used as file names on the disk, so other characters are refused.</summary>
    [GeneratedRegex(@"^[A-Za-z0-9_]{1,60}(\.[A-Za-z0-9]{1,10})?\z")]
    private static partial Regex SafeName();

    string PathOf(string name) => Path.Combine("files", data.Id, name);

    public Task<IReadOnlyDictionary<string, string>> Files() =>
        Task.FromResult<IReadOnlyDictionary<string, string>>(
            data.Files.ToDictionary(static name => name, static name => name)
        );

    public async Task<byte[]> Download(string address) =>
        data.Files.Contains(address) && await host.Files.Read(PathOf(address)) is { } bytes
            ? bytes
            : throw new BackendException($"There is no file {address}");

    public Task<IReadOnlyList<string>> BeginUpload(IReadOnlyList<string> names)
    {
        if (names.FirstOrDefault(name => !SafeName().IsMatch(name)) is { } wrong)
            throw new BackendException($"No file can be called \"{wrong}\"");
        if (names.Any(open.ContainsKey))
            throw new BackendException("A file operation is still pending", UploadPending);
        if (data.Files.Union(open.Keys).Union(names).Count() > MostFiles)
            throw new BackendException($"Nobody can have more than {MostFiles} files");
        foreach (string name in names)
            open[name] = null;
        return Task.FromResult(names);
    }

    public Task<int> Send(string address, byte[] bytes)
    {
        if (!open.ContainsKey(address))
            throw new BackendException($"Nobody has asked to send {address}");
        int others = open.Sum(file => file.Key == address ? 0 : file.Value?.Length ?? 0);
        if (bytes.Length > LargestFile || others + bytes.Length > MostOpenBytes)
            throw new BackendException($"{address} is too large");
        open[address] = bytes;
        return Task.FromResult(bytes.Length);
    }

    public async Task<int> FinishUpload(IReadOnlyList<string> names)
    {
        if (names.FirstOrDefault(name => open.GetValueOrDefault(name) == null) is { } missing)
            throw new BackendException($"{missing} has not been sent");
        foreach (string name in names)
        {
            await host.Files.Write(PathOf(name), open[name]!);
            open.Remove(name);
            if (!data.Files.Contains(name))
                data.Files.Add(name);
        }
        Changed();
        return names.Count;
    }

    public Task<bool> AbortUpload(string name) => Task.FromResult(open.Remove(name));

    public Task<IReadOnlyDictionary<string, JsonNode?>> Objects() =>
        Task.FromResult<IReadOnlyDictionary<string, JsonNode?>>(
            data.Objects.ToDictionary(
                static entry => entry.Key,
                static entry => JsonNode.Parse(entry.Value)
            )
        );

    public Task<int> SetObjects(IReadOnlyDictionary<string, JsonNode> values)
    {
        Dictionary<string, string> texts = values.ToDictionary(
            static entry => entry.Key,
            static entry => entry.Value.ToJsonString()
        );
        if (texts.Any(static entry => entry.Key.Length > 60 || entry.Value.Length > LargestObject))
            throw new BackendException("A value or its name is too long");
        if (data.Objects.Keys.Union(texts.Keys).Count() > MostFiles)
            throw new BackendException($"Nobody can have more than {MostFiles} values");
        if (
            texts.Values.Sum(static text => text.Length)
                + data.Objects.Sum(old => texts.ContainsKey(old.Key) ? 0 : old.Value.Length)
            > MostInObjects
        )
            throw new BackendException("The values are too long together");
        foreach (var (name, text) in texts)
            data.Objects[name] = text;
        Changed();
        return Task.FromResult(++data.ObjectsVersion);
    }
}
