namespace Vostrane.Engine;

/// <summary>A named object in the scene tree with a tag, a layer, a pose and components.</summary>
public sealed partial class GameObject : EngineObject
{
    internal readonly List<Component> components = [];
    internal readonly List<GameObject> children = [];

    /// <summary>
    /// Rises whenever a component is added or removed. Cached search results from an earlier value are out of date.
    /// </summary>
    internal int componentChanges;
    internal Scene? scene;
    GameObject? parent;
    bool active = true;

    /// <summary>Makes an object in the active scene, or below a parent.</summary>
    public GameObject(string name = "", GameObject? parent = null, bool active = true)
    {
        Name = name;
        this.active = active;
        KeepPose();
        if (parent == null)
            Scenes.Active.Adopt(this);
        else
            Attach(parent!, -1);
    }

    public string Name { get; set; }

    /// <summary>A label by which the object can be found; searches by tag only find active objects.</summary>
    public string Tag { get; set; } = "";

    /// <summary>The object's layer, 0 to 31: see <see cref="Layers"/>.</summary>
    public int Layer { get; set; }

    /// <summary>The scene that holds the object's root.</summary>
    public Scene Scene => Root.scene!;

    public GameObject Root
    {
        get
        {
            GameObject root = this;
            while (root.parent is { } above)
                root = above;
            return root;
        }
    }

    /// <summary>Whether the object itself is switched on. It only runs if all its parents are switched on too.</summary>
    public bool Active
    {
        get => active && !destroyed;
        set
        {
            if (active == value || destroyed)
                return;
            active = value;
            if (parent is null || parent.ActiveInHierarchy)
                Loop.RefreshTree(this);
        }
    }

    public bool ActiveInHierarchy
    {
        get
        {
            GameObject o = this;
            while (o.active && !o.destroyed)
            {
                if (o.parent is null)
                    return !o.isTemplate;
                o = o.parent;
            }
            return false;
        }
    }

    internal bool isTemplate;

    public GameObject? Parent
    {
        get => parent;
        set => SetParent(value, true);
    }

    /// <summary>The object's children in order, without destroyed ones. Don't add or remove any while looping over them.</summary>
    public IReadOnlyList<GameObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's index among its parent's children, or among the scene's root objects.</summary>
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            List<GameObject> siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
        }
    }

    List<GameObject> Siblings => parent is null ? scene!.roots : parent.children;

    /// <summary>
    /// Moves the object below another parent, or to the scene's root for null. Keeps either its pose in the world or its
    /// local pose.
    /// </summary>
    public void SetParent(GameObject? target, bool keepWorldPose)
    {
        if (target == null)
            target = null;
        if (ReferenceEquals(target, parent))
            return;
        for (GameObject? o = target; o is not null; o = o.parent)
            if (ReferenceEquals(o, this))
                throw new InvalidOperationException($"'{Name}' can't be moved below itself");
        bool wasActive = ActiveInHierarchy;
        (System.Numerics.Vector3 p, System.Numerics.Quaternion r, System.Numerics.Vector3 s) = (
            Position,
            Rotation,
            WorldScale
        );
        MoveTo(target, Scene);
        if (keepWorldPose)
            SetWorldPose(p, r, s);
        if (wasActive != ActiveInHierarchy)
            Loop.RefreshTree(this);
    }

    /// <summary>
    /// Moves the object below another parent ("target") or, if that is null, to the top level of a scene ("top"). Its local
    /// pose stays. Components aren't switched on or off, even if the new parent is inactive.
    /// </summary>
    internal void MoveTo(GameObject? target, Scene top)
    {
        moves++;
        KeepPose();
        Siblings.Remove(this);
        parent?.AddFollowers(-followers);
        parent?.ForgetFresh();
        scene = null;
        parent = null;
        if (target is null)
            top.Adopt(this);
        else
        {
            Attach(target, -1);
            target.AddFollowers(followers);
        }
        PoseChanged();
    }

    internal void Attach(GameObject target, int index)
    {
        parent = target;
        if (index < 0)
            target.children.Add(this);
        else
            target.children.Insert(index, this);
    }

    /// <summary>Adds a component. If the object is active, the component's OnCreated has already run when this returns.</summary>
    public T Add<T>()
        where T : Component, new() => (T)Add(new T());

    public Component Add(Type type) => Add((Component)Activator.CreateInstance(type)!);

    Component Add(Component component)
    {
        component.owner = this;
        components.Add(component);
        componentChanges++;
        Loop.Refresh(component);
        return component;
    }

    /// <summary>
    /// Destroys an object with all its children, or a component. It counts as null at once, and is removed at the end of the
    /// frame.
    /// </summary>
    public static void Destroy(EngineObject? target) => Loop.Destroy(target);

    /// <summary>Destroys an object without waiting for the end of the frame.</summary>
    public static void DestroyNow(EngineObject? target) => Loop.DestroyNow(target);

    /// <summary>Destroys an object or component after a delay in seconds of game time.</summary>
    public static void Destroy(EngineObject? target, float seconds) =>
        Loop.DestroyLater(target, seconds);

    internal void RemoveFromTree()
    {
        Siblings.Remove(this);
    }

    /// <summary>Keeps this root object when scenes are unloaded.</summary>
    public void SurviveSceneLoads() => Scenes.Lasting.Take(this);

    public override string ToString() => Name;
}
