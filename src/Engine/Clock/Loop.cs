namespace Vostrane.Engine;

/// <summary>The main loop: runs physics steps and frames, and calls the methods of all components in a fixed order.</summary>
public static class Loop
{
    sealed class Queue(Action<Component> call)
    {
        readonly List<Component> members = [];
        readonly List<Component> pass = [];
        bool changed;

        public void Add(Component c)
        {
            members.Insert(PlaceOf(c), c);
            changed = true;
        }

        public void Remove(Component c)
        {
            int at = PlaceOf(c);
            if (at == members.Count || !ReferenceEquals(members[at], c))
                return;
            members.RemoveAt(at);
            changed = true;
        }

        /// <summary>
        /// Returns the index at which a component must be inserted, so that the list stays sorted by the components' order
        /// numbers.
        /// </summary>
        int PlaceOf(Component c)
        {
            int low = 0;
            int high = members.Count;
            while (low < high)
            {
                int middle = (low + high) / 2;
                if (Before(members[middle], c))
                    low = middle + 1;
                else
                    high = middle;
            }
            return low;
        }

        public void Run()
        {
            if (changed)
            {
                pass.Clear();
                pass.AddRange(members);
            }
            changed = false;
            foreach (Component c in pass)
                if (c.running && c.started && !c.destroyed)
                    Call(c, call);
        }

        public void Clear()
        {
            members.Clear();
            changed = true;
        }
    }

    static readonly Queue frames = new(static c => c.OnFrame());
    static readonly Queue afterFrames = new(static c => c.OnAfterFrame());
    static readonly Queue steps = new(static c => c.OnPhysicsStep());

    /// <summary>
    /// Components whose OnFirstFrame is still to be called, in the order of the calls. While the calls are made, <see
    /// cref="startingAt"/> is the index of the next component.
    /// </summary>
    static readonly List<Component> starting = [];
    static int startingAt;
    static readonly Stack<List<Component>> lists = new();
    static readonly List<EngineObject> dying = [];
    static readonly List<(double At, EngineObject Target)> later = [];
    static long sequence;
    static double owed;

    /// <summary>
    /// Raised in each physics step after the components' own step, to move the physics bodies by the given number of seconds.
    /// </summary>
    public static event Action<float>? Simulate;

    /// <summary>
    /// Raised before the components' OnPhysicsStep. Objects with physics bodies are then put where the simulation has them,
    /// because frames show them at slightly different, blended positions.
    /// </summary>
    public static event Action? BeforeStep;

    /// <summary>
    /// Raised before the components' OnFrame. Physics bodies then move their objects to a pose between the last two physics
    /// steps. The argument says where between them: 0 is the earlier step, 1 the later one.
    /// </summary>
    public static event Action<float>? BeforeFrame;

    /// <summary>Raised when the frame is to be drawn.</summary>
    public static event Action? Draw;

    /// <summary>
    /// For screens that refresh more often than the game makes frames: the moment that the image shows, from 0 (the previous
    /// frame) to 1 (the latest one). Otherwise null.
    /// </summary>
    public static float? PicturePart { get; set; }

    // Delegates for the steps of a frame are created once and kept in fields, because new ones in each step would be garbage
    // to collect.
    static readonly Action showSteps = static () => BeforeStep?.Invoke();
    static readonly Action simulate = static () => Simulate?.Invoke(Clock.FixedStep);
    static readonly Action draw = static () => Draw?.Invoke();
    static readonly Action blend = static () =>
        BeforeFrame?.Invoke((float)Math.Clamp(owed / Clock.FixedStep, 0, 1));

    /// <summary>Raised at the start of <see cref="Reset"/>, so that classes which keep data about objects can clear it.</summary>
    public static event Action? Resetting;

    /// <summary>Whether the game ends after the present frame.</summary>
    public static bool Quitting { get; private set; }

    /// <summary>Ends the game after this frame.</summary>
    public static void Quit() => Quitting = true;

    /// <summary>
    /// Runs one frame of the game: first as many physics steps as fit into the time since the last frame, then the frame
    /// methods of all components.
    /// </summary>
    /// <param name="realSeconds">The real time since the last frame, in seconds.</param>
    /// <param name="leastGameSeconds">
    /// If not 0, the frame counts as that much game time, however long it really took. The loading screen uses this.
    /// </param>
    public static void RunFrame(float realSeconds, float leastGameSeconds = 0)
    {
        GameObject.KeepPoses(PicturePart is not null);
        Clock.RealDelta = realSeconds;
        Clock.RealTime += realSeconds;
        float delta =
            (leastGameSeconds > 0 ? leastGameSeconds : MathF.Min(realSeconds, 0.1f))
            * Clock.TimeScale;
        owed += delta;
        while (Clock.TimeScale > 0 && owed >= Clock.FixedStep - 1e-6)
        {
            owed -= Clock.FixedStep;
            RunStep();
        }
        Clock.Delta = delta;
        Clock.Time += delta;
        Clock.Frame++;
        Guard(blend, "the blending of poses");
        RunFirstFrames();
        frames.Run();
        Routines.Run(null);
        DestroyDue();
        afterFrames.Run();
        DrawPicture();
        Routines.Run(Wait.Kind.EndOfFrame);
        Bury();
        Preferences.SaveWhenDue(realSeconds);
    }

    /// <summary>
    /// Draws the latest frame or, on screens that refresh more often than the game makes frames, an image between the last
    /// two.
    /// </summary>
    public static void DrawPicture()
    {
        if (PicturePart is not { } part)
        {
            Guard(draw, "drawing");
            return;
        }
        GameObject.ShowBetween(part);
        Guard(draw, "drawing");
        GameObject.ShowFrame();
    }

    /// <summary>Runs a single physics step, for tests.</summary>
    public static void RunStep()
    {
        Clock.Delta = Clock.FixedStep;
        Clock.StepTime += Clock.FixedStep;
        Clock.Step++;
        Guard(showSteps, "the showing of physics poses");
        RunFirstFrames();
        steps.Run();
        Guard(simulate, "the simulation");
        Routines.Run(Wait.Kind.PhysicsStep);
    }

    static void RunFirstFrames()
    {
        int kept = 0;
        for (startingAt = 0; startingAt < starting.Count; )
        {
            Component c = starting[startingAt++];
            if (!c.running || c.started || c.destroyed)
                continue;
            // Wait until the whole scene is loaded, so that all of its components start together.
            if (!c.owner.Scene.IsLoaded)
            {
                starting[kept++] = c;
                continue;
            }
            c.started = true;
            Call(c, static c => c.OnFirstFrame());
        }
        starting.RemoveRange(kept, starting.Count - kept);
        startingAt = 0;
    }

    static bool Before(Component a, Component b) =>
        a.moments.Order != b.moments.Order
            ? a.moments.Order < b.moments.Order
            : a.sequence < b.sequence;

    /// <summary>
    /// Called when a component or its object may have been switched on or off. Calls the component's event methods that are
    /// due: OnCreated the first time, then OnEnabled or OnDisabled.
    /// </summary>
    internal static void Refresh(Component c)
    {
        bool present = !c.destroyed && c.owner.ActiveInHierarchy;
        if (present && !c.created)
        {
            c.created = true;
            c.sequence = sequence++;
            Call(c, static c => c.OnCreated());
            present = !c.destroyed && c.owner.ActiveInHierarchy;
        }
        bool run = present && c.Enabled;
        if (run == c.running)
            return;
        c.running = run;
        if (run)
        {
            if (c.moments.Frame)
                frames.Add(c);
            if (c.moments.AfterFrame)
                afterFrames.Add(c);
            if (c.moments.PhysicsStep)
                steps.Add(c);
            if (!c.started)
            {
                int at = starting.Count;
                while (at > startingAt && Before(c, starting[at - 1]))
                    at--;
                starting.Insert(at, c);
            }
            Call(c, static c => c.OnEnabled());
        }
        else
        {
            frames.Remove(c);
            afterFrames.Remove(c);
            steps.Remove(c);
            Call(c, static c => c.OnDisabled());
        }
    }

    /// <summary>Updates an object and all its children: first creates every component in order, then enables them.</summary>
    internal static void RefreshTree(GameObject top)
    {
        // Reuse a list instead of allocating one: this method runs often while driving, for example when trees near the
        // vehicle are switched on and off.
        List<Component> all = lists.Count > 0 ? lists.Pop() : [];
        Gather(top, all);
        if (top.ActiveInHierarchy)
        {
            Sort(all);
            foreach (Component c in all)
            {
                if (c.created || c.destroyed || !c.owner.ActiveInHierarchy)
                    continue;
                c.created = true;
                c.sequence = sequence++;
                Call(c, static c => c.OnCreated());
            }
        }
        else
            Routines.StopInactive();
        foreach (Component c in all)
            Refresh(c);
        all.Clear();
        lists.Push(all);
    }

    /// <summary>
    /// Sorts components by the number in their class's <see cref="OrderAttribute"/>, lowest first. With equal numbers,
    /// parents stay before their children.
    /// </summary>
    static void Sort(List<Component> all)
    {
        for (int i = 1; i < all.Count; i++)
        {
            Component c = all[i];
            int at = i;
            for (; at > 0 && all[at - 1].moments.Order > c.moments.Order; at--)
                all[at] = all[at - 1];
            all[at] = c;
        }
    }

    static void Gather(GameObject o, List<Component> all)
    {
        all.AddRange(o.components);
        foreach (GameObject child in o.children)
            Gather(child, all);
    }

    internal static void Destroy(EngineObject? target)
    {
        if (target is null || target.destroyed)
            return;
        if (target is GameObject o)
        {
            MarkDestroyed(o);
            o.RemoveFromTree();
        }
        else
            target.destroyed = true;
        dying.Add(target);
    }

    static void MarkDestroyed(GameObject o)
    {
        o.destroyed = true;
        foreach (Component c in o.components)
            c.destroyed = true;
        foreach (GameObject child in o.children)
            MarkDestroyed(child);
    }

    internal static void DestroyLater(EngineObject? target, float seconds)
    {
        if (target is not null)
            later.Add((Clock.Time + seconds, target));
    }

    static void DestroyDue()
    {
        for (int i = 0; i < later.Count; i++)
            if (Clock.Time >= later[i].At)
            {
                Destroy(later[i].Target);
                later.RemoveAt(i--);
            }
    }

    /// <summary>Removes objects and components that were destroyed in this frame.</summary>
    static void Bury()
    {
        for (int i = 0; i < dying.Count; i++)
            Bury(dying[i]);
        dying.Clear();
    }

    /// <summary>
    /// Removes an object or component. Its routines are stopped first, while their clean-up code can still use every field;
    /// then OnDisabled and OnDestroyed are called.
    /// </summary>
    static void Bury(EngineObject target)
    {
        List<Component> all = [];
        if (target is GameObject o)
            Gather(o, all);
        else
            all.Add((Component)target);
        Routines.StopInactive();
        foreach (Component c in all)
            Refresh(c);
        foreach (Component c in all)
        {
            if (c.created)
                Call(c, static c => c.OnDestroyed());
            c.created = false;
            if (target is Component && c.owner.components.Remove(c))
                c.owner.componentChanges++;
        }
        if (target is GameObject gone)
            TakeApart(gone);
    }

    /// <summary>Empties a destroyed object, so that a leftover reference to it doesn't keep the whole scene in memory.</summary>
    static void TakeApart(GameObject o)
    {
        foreach (GameObject child in o.children)
            TakeApart(child);
        o.children.Clear();
        o.components.Clear();
        o.componentChanges++;
    }

    /// <summary>Destroys an object or component at once, instead of at the end of the frame.</summary>
    internal static void DestroyNow(EngineObject? target)
    {
        if (target is null || target.destroyed)
            return;
        Destroy(target);
        dying.Remove(target);
        Bury(target);
    }

    static void Call(Component c, Action<Component> moment)
    {
        try
        {
            moment(c);
        }
        catch (Exception e)
        {
            Log.Error($"{c.GetType().Name} on '{c.owner.Name}'", e);
        }
    }

    /// <summary>Calls every listener of an event, even if one of them throws. Exceptions are logged.</summary>
    /// <param name="what">The event's name for the log.</param>
    internal static void Tell<T>(Action<T>? listeners, T value, string what)
    {
        if (listeners is null)
            return;
        foreach (Action<T> listener in listeners.GetInvocationList().Cast<Action<T>>())
            Guard(() => listener(value), what);
    }

    internal static void Guard(Action action, string what)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            Log.Error(what, e);
        }
    }

    /// <summary>Tells every component that the game is ending.</summary>
    public static void End()
    {
        foreach (GameObject root in Scenes.Roots().ToArray())
        foreach (Component c in root.GetAllInChildren<Component>(true))
            if (c.created && c.moments.Quit)
                Call(c, static c => c.OnQuit());
    }

    /// <summary>
    /// Clears everything for tests: objects, routines and waiting work are removed, all clocks are set to zero, and the
    /// random numbers start anew.
    /// </summary>
    public static void Reset()
    {
        Chance.Game.Restart(1);
        Chance.Effects.Restart(2);
        Resetting?.Invoke();
        GameObject.written.Clear();
        frames.Clear();
        afterFrames.Clear();
        steps.Clear();
        starting.Clear();
        startingAt = 0;
        dying.Clear();
        later.Clear();
        owed = 0;
        Quitting = false;
        Routines.Reset();
        Clock.Reset();
        Scenes.Reset();
        Draw = null;
        PicturePart = null;
    }
}
