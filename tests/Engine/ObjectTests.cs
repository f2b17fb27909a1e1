/*
 * Checks the life of objects and components: the order of their moments, destruction, copying,
 * templates, parents and release of memory. Diary components write each moment into one shared
 * list, which Lines hands over and empties, so each assertion sees only what happened since the
 * last call. Frames advances the engine, and nothing that belongs to a frame happens without it.
 */
using System.Collections;

namespace Vostrane.Tests;

public class ObjectTests : EngineTest
{
    /// <summary>Writes down its moments.</summary>
    class Diary : Component
    {
        /// <summary>
        /// Static, so that lines of several components keep their common order; the constructor
        /// empties it for each test.
        /// </summary>
        public static readonly List<string> lines = [];

        protected virtual string Mark => "";

        void Write(string moment) => lines.Add($"{Mark}{Name}.{moment}");

        protected internal override void OnCreated() => Write("created");

        protected internal override void OnEnabled() => Write("enabled");

        protected internal override void OnFirstFrame() => Write("first");

        protected internal override void OnFrame() => Write("frame");

        protected internal override void OnAfterFrame() => Write("after");

        protected internal override void OnPhysicsStep() => Write("step");

        protected internal override void OnDisabled() => Write("disabled");

        protected internal override void OnDestroyed() => Write("destroyed");
    }

    /// <summary>
    /// The lower order puts it before a plain Diary, and its mark shows which of the two wrote.
    /// </summary>
    [Order(-5)]
    class EarlyDiary : Diary
    {
        protected override string Mark => "!";
    }

    public ObjectTests() => Diary.lines.Clear();

    static string[] Lines()
    {
        string[] lines = [.. Diary.lines];
        Diary.lines.Clear();
        return lines;
    }

    [Fact]
    public void Moments_come_in_their_order()
    {
        // An inactive parent holds back even the creation of components below it.
        GameObject a = new("a", null, false);
        a.Add<Diary>();
        new GameObject("b", a).Add<EarlyDiary>();
        Assert.Empty(Lines());
        // All are created before the first is enabled, and within each moment the order attribute
        // decides, not the place in the tree.
        a.Active = true;
        Assert.Equal(["!b.created", "a.created", "!b.enabled", "a.enabled"], Lines());
        Frames(1);
        Assert.Equal(
            [
                "!b.first",
                "a.first",
                "!b.step",
                "a.step",
                "!b.frame",
                "a.frame",
                "!b.after",
                "a.after",
            ],
            Lines()
        );
        // Disabling goes from parent to child regardless of the order attribute, and an inactive
        // object gets no frame.
        a.Active = false;
        Frames(1);
        Assert.Equal(["a.disabled", "!b.disabled"], Lines());
        // Creation isn't repeated on waking. An object destroyed before the next frame gets no
        // first or ordinary frame, only its disabling and destruction.
        a.Active = true;
        GameObject.Destroy(a);
        Frames(1);
        Assert.Equal(
            ["!b.enabled", "a.enabled", "a.disabled", "!b.disabled", "a.destroyed", "!b.destroyed"],
            Lines()
        );
    }

    class Maker : Component
    {
        protected internal override void OnFirstFrame()
        {
            // Switches the failing component off before its first ordinary frame, so the first
            // part of the test runs without an error. The search covers the object itself.
            GetInChildren<Failing>(true)!.Enabled = false;
            new GameObject("late").Add<EarlyDiary>();
        }
    }

    class Failing : Component
    {
        protected internal override void OnFrame() =>
            throw new InvalidOperationException("as ever");
    }

    [Fact]
    public void One_made_during_a_first_frame_runs_too_and_an_error_stops_only_itself()
    {
        GameObject o = new("o");
        // Added before the Diary, whose frame must still come after this one throws.
        o.Add<Failing>();
        o.Add<Maker>();
        o.Add<Diary>();
        Frames(1);
        Assert.Contains("!late.frame", Lines());
        o.Get<Failing>()!.Enabled = true;
        Frames(1);
        ExpectError("Failing on 'o'");
        Assert.Contains("o.frame", Lines());
    }

    [Fact]
    public void A_destroyed_thing_is_missing_at_once_for_everyone()
    {
        GameObject parent = new("parent");
        GameObject child = new("child", parent) { Tag = "T" };
        Diary diary = child.Add<Diary>();
        GameObject.Destroy(child);
        // The variables still refer to something; it is the comparison with null that reports a
        // destroyed thing as missing.
        Assert.True(child == null && diary == null);
        Assert.Empty(parent.Children);
        Assert.Null(GameObject.FindByTag("T"));
        Assert.Null(parent.GetInChildren<Diary>(true));
        // Drops the lines from creation, so that only the end is compared. Those moments come with
        // the next frame, though the object is missing already.
        Lines();
        Frames(1);
        Assert.Equal(["child.disabled", "child.destroyed"], Lines());
        // Half a second is about 30 frames at 60 a second: after 29 it must still be there, after
        // 32 gone.
        GameObject.Destroy(parent, 0.5f);
        Frames(29);
        Assert.True(parent != null);
        Frames(3);
        Assert.True(parent == null);
    }

    class Record
    {
        public Component? owner;
        public int[] numbers = [1, 2];
    }

    /// <summary>
    /// One field for each way in which copying treats a value: cloned, redirected into the copy,
    /// shared or dropped.
    /// </summary>
    class Holder : Component
    {
        public List<GameObject> wheels = [];
        public Dictionary<string, Record> records = new(StringComparer.OrdinalIgnoreCase);
        public HashSet<int> set = [];
        public Record[,] grid = new Record[1, 2];
        public (Component?, int) pair;
        public Mesh? mesh;
        public GameObject? outside;
        public Random chance = new(1);
        public Routine? work;
        public Action? listener;

        [NotCopied]
        public int handle = 7;
    }

    [Fact]
    public void A_copy_has_its_own_values_and_points_into_itself()
    {
        GameObject outside = new("outside");
        GameObject car = new("car") { Tag = "Car", Layer = 12 };
        GameObject wheel = new("wheel", car) { LocalPosition = new(1, 0, 2) };
        Diary diary = wheel.Add<Diary>();
        Holder holder = car.Add<Holder>();
        holder.wheels.Add(wheel);
        holder.records["A"] = new() { owner = diary };
        holder.set.Add(3);
        // The same record is reachable twice, and the copy must keep that: one new record, not
        // two.
        holder.grid[0, 1] = holder.records["A"];
        holder.pair = (diary, 4);
        holder.mesh = new();
        holder.outside = outside;
        holder.handle = 8;
        holder.listener = () => { };
        holder.work = holder.StartRoutine(Wait());
        holder.Enabled = false;

        GameObject copy = car.Copy(new Vector3(5, 0, 0), Quaternion.Identity);
        Holder twin = copy.Get<Holder>()!;
        Assert.Equal(
            ("car(Clone)", "Car", 12, false),
            (copy.Name, copy.Tag, copy.Layer, twin.Enabled)
        );
        GameObject wheel2 = copy.Children[0];
        // The place of the copy plus the wheel's own offset: (5,0,0) + (1,0,2).
        Assert.Equal(new Vector3(6, 0, 2), wheel2.Position);
        Assert.Same(wheel2, Assert.Single(twin.wheels));
        // Found by "a" though stored as "A", so the dictionary's comparer is copied too.
        Assert.Same(wheel2.Get<Diary>(), twin.records["a"].owner);
        Assert.Same(twin.records["A"], twin.grid[0, 1]);
        Assert.Same(wheel2.Get<Diary>(), twin.pair.Item1);
        // Meshes and objects outside the copied tree are shared, while the random generator
        // becomes a separate one.
        Assert.Same(holder.mesh, twin.mesh);
        Assert.Same(outside, twin.outside);
        Assert.NotSame(holder.chance, twin.chance);
        // The handle has its initial 7, not the 8 set above; running routines and listeners stay
        // with the source.
        Assert.Equal((7, true, true), (twin.handle, twin.work == null, twin.listener == null));
        // Changes in the copy must not reach the source.
        twin.records["A"].numbers[0] = 9;
        twin.set.Clear();
        Assert.Equal((1, 1), (holder.records["A"].numbers[0], holder.set.Count));

        static IEnumerator Wait()
        {
            yield return Vostrane.Engine.Wait.Seconds(9);
        }
    }

    /// <summary>
    /// Notes its position at the moment of creation, which shows whether a copy is placed before it
    /// wakes.
    /// </summary>
    class Placed : Component
    {
        public Vector3 seen;
        public string scene = "";

        protected internal override void OnCreated() =>
            (seen, scene) = (Position, Object.Scene.Name);
    }

    [Fact]
    public void Templates_sleep_until_they_are_copied_and_copies_wake_at_their_place()
    {
        GameObject template = new("tree", null, false) { Tag = "T" };
        template.Add<Placed>();
        template.MakeTemplate();
        // Making a template active doesn't wake it: no component is created and no search by tag
        // finds it.
        template.Active = true;
        Frames(1);
        Assert.Null(GameObject.FindByTag("T"));
        Assert.Equal(default, template.Get<Placed>()!.seen);
        GameObject copy = template.Copy(new Vector3(1, 2, 3), Quaternion.Identity);
        Assert.Equal(new Vector3(1, 2, 3), copy.Get<Placed>()!.seen);
        Assert.Same(copy, GameObject.FindByTag("T"));
        GameObject holder = new("holder") { Position = new(10, 0, 0) };
        Assert.Equal(new Vector3(10, 0, 0), template.Copy(holder).Get<Placed>()!.seen);
    }

    [Fact]
    public void Poses_survive_a_change_of_parent()
    {
        GameObject a = new("a")
        {
            Position = new(3, 1, 2),
            EulerAngles = new(20, 130, 5),
            LocalScale = new(2),
        };
        GameObject b = new("b") { Position = new(-4, 0, 1), EulerAngles = new(350, 20, 40) };
        // Keeps the pose in the world, so the parent's turn and doubled scale must be offset in
        // the local values.
        b.SetParent(a, true);
        Assert.True(Vector3.Distance(new(-4, 0, 1), b.Position) < 1e-5f);
        Assert.True(Vector3.Distance(new(350, 20, 40), b.EulerAngles) < 1e-2f);
        Assert.True(Vector3.Distance(Vector3.One, b.WorldScale) < 1e-5f);
        // The child follows its parent by the same step, from x = -4 to -3.
        a.Position += Vector3.UnitX;
        Assert.True(Vector3.Distance(new(-3, 0, 1), b.Position) < 1e-5f);
        Vector3 local = b.LocalPosition;
        // Here the local values are kept instead, and without a parent they become the pose in the
        // world.
        b.SetParent(null, false);
        Assert.Equal(local, b.Position);
        // An object can't be put below its own child.
        Assert.Throws<InvalidOperationException>(() => a.SetParent(new GameObject("c", a), true));
    }

    [Fact]
    public void A_template_lives_as_long_as_somebody_keeps_it()
    {
        WeakReference forgotten = Make();
        // The second collection takes what only became free once finalizers had run.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.False(forgotten.IsAlive);

        // Without inlining, no reference to the template can linger in the test's own frame and
        // keep it alive.
        [System.Runtime.CompilerServices.MethodImpl(
            System.Runtime.CompilerServices.MethodImplOptions.NoInlining
        )]
        static WeakReference Make() => new(new GameObject("tree").MakeTemplate());
    }
}
