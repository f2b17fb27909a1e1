using System.Collections;

namespace Vostrane.Engine;

/// <summary>The scenes the game can load, and those that are loaded.</summary>
public static class Scenes
{
    sealed record Recipe(string Name, int BuildIndex, Func<Scene, IEnumerator> Build);

    static readonly List<Recipe> recipes = [];
    static readonly List<Scene> loaded = [];

    static Scenes() => Reset();

    /// <summary>The scene to which new objects without a parent are added.</summary>
    public static Scene Active { get; set; } = null!;

    /// <summary>Holds the objects that survive scene loads.</summary>
    public static Scene Lasting { get; private set; } = null!;

    internal static Scene Templates { get; private set; } = null!;

    /// <summary>
    /// An inactive object below which copies of objects are built, so that their components don't start before the copy is
    /// complete.
    /// </summary>
    internal static GameObject Workshop { get; private set; } = null!;

    /// <summary>The loaded scenes, in the order in which they were loaded.</summary>
    public static IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>Raised after a scene's objects were created and enabled, before their first frame.</summary>
    public static event Action<Scene>? SceneLoaded;

    public static event Action<Scene>? SceneUnloaded;

    /// <summary>
    /// Registers a scene that can be loaded. Its build function creates the objects, and may spread the work over several
    /// frames. Meanwhile the scene is the active one, so new objects are added to it.
    /// </summary>
    public static void Register(string name, int buildIndex, Func<Scene, IEnumerator> build)
    {
        recipes.RemoveAll(r => r.BuildIndex == buildIndex && buildIndex >= 0 || r.Name == name);
        recipes.Add(new Recipe(name, buildIndex, build));
    }

    public static bool Exists(int buildIndex) => recipes.Any(r => r.BuildIndex == buildIndex);

    public static string NameOf(int buildIndex) =>
        recipes.Find(r => r.BuildIndex == buildIndex)?.Name ?? "";

    /// <summary>
    /// Loads a scene in addition to the others, or in place of all of them except lasting objects. The returned object tells
    /// when loading is done.
    /// </summary>
    public static Loading Load(int buildIndex, bool additive = true) =>
        Load(recipes.Find(r => r.BuildIndex == buildIndex), $"scene {buildIndex}", additive);

    public static Loading Load(string name, bool additive = true) =>
        Load(recipes.Find(r => r.Name == name), $"scene '{name}'", additive);

    static Loading Load(Recipe? recipe, string what, bool additive)
    {
        Loading loading = new();
        if (recipe is null)
        {
            loading.Finish($"there is no {what}");
            Log.Error(loading.Error!);
            return loading;
        }
        Routines.StartFree(LoadSteps(recipe, additive, loading));
        return loading;
    }

    static IEnumerator LoadSteps(Recipe recipe, bool additive, Loading loading)
    {
        Scene scene = new(recipe.Name, recipe.BuildIndex);
        if (!additive)
            foreach (Scene old in loaded.ToArray())
                UnloadNow(old);
        Scene before = Active;
        IEnumerator? steps = null;
        string? error = null;
        while (true)
        {
            Scene other = Active;
            Active = scene;
            bool more;
            try
            {
                steps ??= recipe.Build(scene);
                more = steps.MoveNext();
            }
            catch (Exception e)
            {
                error = $"Scene '{recipe.Name}': {e.Message}";
                Log.Error($"Scene '{recipe.Name}'", e);
                more = false;
            }
            Active = other;
            if (!more)
                break;
            yield return steps!.Current;
        }
        scene.IsLoaded = true;
        loaded.Add(scene);
        if (!additive || !before.IsLoaded)
            Active = scene;
        Loop.Tell(SceneLoaded, scene, "a listener for loaded scenes");
        loading.Scene = scene;
        loading.Finish(error);
    }

    public static Loading Unload(Scene scene)
    {
        Loading loading = new();
        UnloadNow(scene);
        loading.Finish(null);
        return loading;
    }

    static void UnloadNow(Scene scene)
    {
        foreach (GameObject root in scene.roots.ToArray())
            GameObject.Destroy(root);
        loaded.Remove(scene);
        scene.IsLoaded = false;
        if (ReferenceEquals(Active, scene))
            Active = loaded.Count > 0 ? loaded[^1] : Lasting;
        Loop.Tell(SceneUnloaded, scene, "a listener for unloaded scenes");
    }

    /// <summary>Removes every scene, object and listener, so that each test starts afresh.</summary>
    public static void Reset()
    {
        loaded.Clear();
        recipes.Clear();
        SceneLoaded = null;
        SceneUnloaded = null;
        Lasting = new Scene("", -1) { IsLoaded = true };
        Templates = new Scene("", -1) { KeepsRoots = false };
        Active = Lasting;
        Workshop = new GameObject("", null, false);
        Templates.Take(Workshop);
    }

    internal static IEnumerable<GameObject> Roots()
    {
        foreach (Scene scene in loaded)
        foreach (GameObject root in scene.roots)
            yield return root;
        if (!Active.IsLoaded || !loaded.Contains(Active) && !ReferenceEquals(Active, Lasting))
            foreach (GameObject root in Active.roots)
                yield return root;
        foreach (GameObject root in Lasting.roots)
            yield return root;
    }

    internal static GameObject? FindByName(string name)
    {
        int slash = name.IndexOf('/');
        string top = slash < 0 ? name : name[..slash];
        foreach (GameObject root in Roots())
        {
            if (slash < 0)
            {
                foreach (GameObject o in root.Tree(false))
                    if (o.Name == top)
                        return o;
            }
            else if (
                root.Active
                && root.Name == top
                && root.Find(name[(slash + 1)..]) is { } found
                && found.ActiveInHierarchy
            )
                return found;
        }
        return null;
    }

    internal static GameObject? FindByTag(string tag)
    {
        foreach (GameObject root in Roots())
        foreach (GameObject o in root.Tree(false))
            if (o.Tag == tag)
                return o;
        return null;
    }

    internal static List<GameObject> FindAllByTag(string tag)
    {
        List<GameObject> found = [];
        foreach (GameObject root in Roots())
            found.AddRange(root.Tree(false).Where(o => o.Tag == tag));
        return found;
    }

    internal static T? FindFirst<T>(bool includeInactive)
        where T : class
    {
        foreach (GameObject root in Roots())
            if (root.GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    internal static List<T> FindAll<T>(bool includeInactive)
        where T : class
    {
        List<T> found = [];
        foreach (GameObject root in Roots())
            if (!root.destroyed && (includeInactive || root.Active))
                root.Collect(found, includeInactive);
        return found;
    }
}
