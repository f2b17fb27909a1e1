namespace Vostrane.Engine;

public sealed partial class GameObject
{
    /// <summary>The first component of a type (or interface) on this very object.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (Component c in components)
            if (!c.destroyed && c is T found)
                return found;
        return null;
    }

    public Component? Get(Type type)
    {
        foreach (Component c in components)
            if (!c.destroyed && type.IsInstanceOfType(c))
                return c;
        return null;
    }

    public T GetOrAdd<T>()
        where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first component of a type on this object or below it, parents before children.</summary>
    public T? GetInChildren<T>(bool includeInactive = false)
        where T : class
    {
        if (destroyed || (!includeInactive && !ActiveInHierarchy))
            return null;
        return First<T>(includeInactive);
    }

    T? First<T>(bool includeInactive)
        where T : class
    {
        if (Get<T>() is { } own)
            return own;
        foreach (GameObject child in children)
            if (
                !child.destroyed
                && (includeInactive || child.active)
                && child.First<T>(includeInactive) is { } found
            )
                return found;
        return null;
    }

    /// <summary>
    /// Finds all components of a type on this object and the objects below it. Those of a parent come before those of its
    /// children.
    /// </summary>
    public List<T> GetAllInChildren<T>(bool includeInactive = false)
        where T : class
    {
        List<T> found = [];
        GetAllInChildren(found, includeInactive);
        return found;
    }

    /// <summary>Puts all components of a type on the object and below it into the caller's list, which is emptied first.</summary>
    public void GetAllInChildren<T>(List<T> found, bool includeInactive = false)
        where T : class
    {
        found.Clear();
        if (!destroyed && (includeInactive || ActiveInHierarchy))
            Collect(found, includeInactive);
    }

    internal void Collect<T>(List<T> found, bool includeInactive)
        where T : class
    {
        foreach (Component c in components)
            if (!c.destroyed && c is T match)
                found.Add(match);
        foreach (GameObject child in children)
            if (!child.destroyed && (includeInactive || child.active))
                child.Collect(found, includeInactive);
    }

    public T? GetInParents<T>(bool includeInactive = false)
        where T : class
    {
        for (GameObject? o = this; o is not null; o = o.parent)
            if (!o.destroyed && (includeInactive || o.ActiveInHierarchy) && o.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>An object below this one by its path of names, such as "Front/AxleF"; inactive ones count too.</summary>
    public GameObject? Find(string path)
    {
        ReadOnlySpan<char> rest = path;
        GameObject? at = this;
        while (at is not null && rest.Length > 0)
        {
            int slash = rest.IndexOf('/');
            at = at.Child(slash < 0 ? rest : rest[..slash]);
            rest = slash < 0 ? default : rest[(slash + 1)..];
        }
        return at;
    }

    GameObject? Child(ReadOnlySpan<char> name)
    {
        foreach (GameObject child in children)
            if (!child.destroyed && name.SequenceEqual(child.Name))
                return child;
        return null;
    }

    /// <summary>This object and all below it, parents before children.</summary>
    public IEnumerable<GameObject> Tree(bool includeInactive = true)
    {
        if (destroyed || (!includeInactive && !active))
            yield break;
        yield return this;
        foreach (GameObject child in children.ToArray())
        foreach (GameObject o in child.Tree(includeInactive))
            yield return o;
    }

    /// <summary>Finds the first active object with a name in any scene, or with a path such as "A/B" from a root object.</summary>
    public static GameObject? FindByName(string name) => Scenes.FindByName(name);

    /// <summary>The first active object with a tag.</summary>
    public static GameObject? FindByTag(string tag) => Scenes.FindByTag(tag);

    public static List<GameObject> FindAllByTag(string tag) => Scenes.FindAllByTag(tag);

    /// <summary>The first component of a type in all scenes.</summary>
    public static T? FindFirst<T>(bool includeInactive = false)
        where T : class => Scenes.FindFirst<T>(includeInactive);

    public static List<T> FindAll<T>(bool includeInactive = false)
        where T : class => Scenes.FindAll<T>(includeInactive);
}
