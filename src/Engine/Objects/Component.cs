using System.Collections;
using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A piece of behaviour or data on an object. Subclasses override only the event methods they need, such as OnEnabled; the
/// others cost no time.
/// </summary>
public abstract class Component : EngineObject
{
    internal readonly Moments moments;
    internal GameObject owner = null!;
    internal bool created;
    internal bool started;
    internal bool running;
    internal long sequence;
    private bool enabled = true;

    /// <summary>
    /// Called when game code has moved the component's object or one of its parents. Physics bodies and colliders override it
    /// to take over the new pose.
    /// </summary>
    internal virtual void FollowObject() { }

    protected Component() => moments = Moments.Of(GetType());

    /// <summary>The object that carries this component.</summary>
    public GameObject Object => owner;

    public string Name
    {
        get => owner.Name;
        set => owner.Name = value;
    }

    /// <summary>Whether the component itself is switched on; it runs only while its object is active too.</summary>
    [LevelValue]
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            // A component that isn't attached to an object yet has no owner. Its setting is only stored, and takes effect
            // when it is attached.
            if (owner is not null)
                Loop.Refresh(this);
        }
    }

    /// <summary>Whether the component is enabled, not destroyed, and on an active object.</summary>
    public bool IsActiveAndEnabled => enabled && !destroyed && owner.ActiveInHierarchy;

    public T? Get<T>()
        where T : class => owner.Get<T>();

    public T? GetInChildren<T>(bool includeInactive = false)
        where T : class => owner.GetInChildren<T>(includeInactive);

    public T? GetInParents<T>(bool includeInactive = false)
        where T : class => owner.GetInParents<T>(includeInactive);

    public Vector3 Position
    {
        get => owner.Position;
        set => owner.Position = value;
    }

    public Quaternion Rotation
    {
        get => owner.Rotation;
        set => owner.Rotation = value;
    }

    /// <summary>Starts a coroutine: runs an iterator at once up to its first wait, and continues it in later frames.</summary>
    public Routine StartRoutine(IEnumerator steps, string? name = null) =>
        Routines.Start(this, steps, name);

    public void StopRoutine(Routine? routine) => Routines.Stop(routine);

    /// <summary>Stops the routines of this component that were started under a name.</summary>
    public void StopRoutine(string name) => Routines.Stop(this, name);

    public void StopAllRoutines() => Routines.StopAll(this);

    /// <summary>
    /// Called once for each component, as soon as its object is active: usually right after the component is added, otherwise
    /// when the object is first switched on.
    /// </summary>
    protected internal virtual void OnCreated() { }

    /// <summary>Called each time the component starts to run: when it is enabled and its object is active.</summary>
    protected internal virtual void OnEnabled() { }

    /// <summary>Called once, before the component's first frame or physics step.</summary>
    protected internal virtual void OnFirstFrame() { }

    protected internal virtual void OnFrame() { }

    /// <summary>Called in each frame, after OnFrame of all components and the routines.</summary>
    protected internal virtual void OnAfterFrame() { }

    /// <summary>Called in each physics step, before the simulation moves the bodies.</summary>
    protected internal virtual void OnPhysicsStep() { }

    /// <summary>Called each time the component stops running: when it or its object is switched off or destroyed.</summary>
    protected internal virtual void OnDisabled() { }

    /// <summary>Called once, at the end of the frame in which the component was destroyed; only if it had been created.</summary>
    protected internal virtual void OnDestroyed() { }

    /// <summary>Called before the game ends.</summary>
    protected internal virtual void OnQuit() { }
}
