namespace Vostrane.Engine;

/// <summary>
/// Loads assets, such as models and textures, from the folder content/ and caches them. Their paths are given without file
/// extension. A missing or damaged file is reported once, and null is returned.
/// </summary>
public static class Resources
{
    static readonly Dictionary<(Type, string), object?> cache = [];

    /// <summary>
    /// Assets that <see cref="FreeUnused"/> has dropped. If something still uses one, it is found here and not loaded
    /// twice.
    /// </summary>
    static readonly Dictionary<(Type, string), WeakReference<object>> freed = [];
    static readonly Dictionary<Type, Func<string, object?>> loaders = new()
    {
        [typeof(TextAsset)] = LoadText,
    };

    /// <summary>For each type of asset, a function that reads its file on another thread before the asset is loaded.</summary>
    static readonly Dictionary<Type, Func<string, Task?>> readers = [];

    /// <summary>Path of the content folder.</summary>
    public static string Folder { get; set; } = Find();

    static string Find()
    {
        for (DirectoryInfo? d = new(AppContext.BaseDirectory); d is not null; d = d.Parent)
            if (Directory.Exists(System.IO.Path.Combine(d.FullName, "content")))
                return System.IO.Path.Combine(d.FullName, "content");
        return System.IO.Path.Combine(AppContext.BaseDirectory, "content");
    }

    static TextAsset? LoadText(string path) =>
        FileOf(path, ".txt", ".json", ".bytes") is { } file
            ? new TextAsset(File.ReadAllBytes(file)) { Name = path[(path.LastIndexOf('/') + 1)..] }
            : null;

    /// <summary>Registers the loader for a type of asset: it gets the resource path and returns null if the file is missing.</summary>
    public static void Register<T>(Func<string, T?> loader)
        where T : class => loaders[typeof(T)] = loader;

    /// <summary>
    /// Registers a function that reads files of this type in advance, on another thread. It returns null if there is nothing
    /// to read.
    /// </summary>
    public static void RegisterReader<T>(Func<string, Task?> reader)
        where T : class => readers[typeof(T)] = reader;

    /// <summary>
    /// Loads an asset, such as a texture or a sound, or returns the one already loaded from this path. Null if it is missing
    /// or damaged.
    /// </summary>
    public static T? Load<T>(string path)
        where T : class
    {
        if (IsLoaded<T>(path))
            return (T?)cache[(typeof(T), path)];
        object? made = null;
        if (!loaders.TryGetValue(typeof(T), out Func<string, object?>? loader))
            throw new InvalidOperationException($"Nothing loads a {typeof(T).Name}");
        try
        {
            made = loader(path);
        }
        catch (Exception e)
        {
            Log.Error($"{path} can't be loaded: {e.Message}");
        }
        if (made is Asset asset)
            asset.Path = path;
        cache[(typeof(T), path)] = made;
        return (T?)made;
    }

    /// <summary>Whether the asset is already in memory, so that loading it takes no time.</summary>
    public static bool IsLoaded<T>(string path)
        where T : class
    {
        (Type, string) key = (typeof(T), path);
        if (
            freed.Remove(key, out WeakReference<object>? weak)
            && weak.TryGetTarget(out object? alive)
        )
            cache.TryAdd(key, alive);
        return cache.TryGetValue(key, out object? known)
            && known is not EngineObject { destroyed: true };
    }

    /// <summary>
    /// Reads an asset on another thread and finishes loading it between frames. The returned object's Result is then the
    /// asset, or null.
    /// </summary>
    public static Loading LoadLater<T>(string path)
        where T : class
    {
        Loading loading = new();
        Routines.StartFree(Steps());
        return loading;

        System.Collections.IEnumerator Steps()
        {
            Task? reading = IsLoaded<T>(path)
                ? null
                : readers.GetValueOrDefault(typeof(T))?.Invoke(path);
            do yield return null;
            while (!Clock.IsStepped && reading is { IsCompleted: false });
            loading.Result = Load<T>(path);
            loading.Finish(loading.Result is null ? $"{path} is missing" : null);
        }
    }

    /// <summary>
    /// Path of a resource's file, with the first of the given endings for which there is one; null if there is none.
    /// </summary>
    public static string? FileOf(string path, params ReadOnlySpan<string> endings)
    {
        if (path.Contains("..") || System.IO.Path.IsPathRooted(path))
            return null;
        foreach (string ending in endings)
            if (System.IO.Path.Combine(Folder, path + ending) is { } file && File.Exists(file))
                return file;
        return null;
    }

    /// <summary>
    /// Removes an asset from the cache, meant for large ones that are seldom needed. It stays in memory while code still uses
    /// it.
    /// </summary>
    public static void Forget<T>(string path) => cache.Remove((typeof(T), path));

    /// <summary>Removes all assets from the cache; those still in use stay in memory.</summary>
    public static void FreeUnused()
    {
        foreach (((Type, string) key, object? thing) in cache)
            if (thing is not null)
                freed[key] = new(thing);
        cache.Clear();
    }
}
