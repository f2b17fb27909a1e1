using System.Numerics;
using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

public static partial class Interface
{
    /// <summary>
    /// Seconds after which a held direction is repeated for the first time, and from then on: by a key, and by a gamepad.
    /// </summary>
    const float FirstRepeat = 0.5f;
    const float NextRepeatOfKey = 0.05f;
    const float NextRepeatOfPad = 0.11f;

    /// <summary>
    /// The most seconds that a frame counts for when a direction is held. A short press that lies within one slow frame would
    /// otherwise move the focus by several controls.
    /// </summary>
    const float LongestFrame = 0.05f;

    /// <summary>
    /// Seconds for which a confirming key must be held before it clicks a <see cref="Button.Repeats"/> button again, and the
    /// shortest time between two such clicks.
    /// </summary>
    const float FirstClickAgain = 0.35f;
    const float NextClickAgain = 0.03f;

    static readonly List<Selectable> reachable = [];
    static readonly ConditionalWeakTable<GameObject, Selectable> lastUsed = [];

    /// <summary>The control that had the focus when a dialog covered it. It gets the focus back once the dialog has gone.</summary>
    static Selectable? covered;

    /// <summary>
    /// The control that had the focus when it was hidden, such as the buy button while a vehicle is shown that isn't for sale.
    /// The control gets the focus back when it is shown again, unless the player has moved the focus by then.
    /// </summary>
    static Selectable? hidden;

    /// <summary>
    /// The control from which the left or right key last led into another group of controls, that group, and the key's
    /// direction. The opposite key leads back from anywhere in the group.
    /// </summary>
    static (Selectable From, GameObject Group, int X)? crossed;

    /// <summary>The direction that is held, for how many seconds, and from which of them on it is repeated.</summary>
    static (Vector2 Way, float Seconds, float Again) held;

    /// <summary>
    /// The control that was last confirmed, for how many seconds the key has been held since, and from which of them on it is
    /// clicked again.
    /// </summary>
    static (Selectable? On, float Seconds, float Again) confirmed;

    /// <summary>
    /// Whether the player has confirmed while a black cover was fading out, through which he could already see the screen. As
    /// with clicks, that counts once the cover has gone.
    /// </summary>
    static bool confirmedEarly;

    /// <summary>Opacity below which a player sees the screen behind a black cover well enough to act there.</summary>
    const float Translucent = 0.6f;

    /// <summary>Whether a black cover that is fading out has been met while the reachable controls were gathered.</summary>
    static bool isLifting;

    /// <summary>
    /// The controls that the player sees through covers. One of them has the focus already, so that the player sees what his press will
    /// do.
    /// </summary>
    static readonly List<Selectable> unveiled = [];

    /// <summary>The control that keyboard and gamepad act on.</summary>
    public static Selectable? Focused { get; private set; }

    /// <summary>The control that the mouse points at, or else the one with the focus.</summary>
    public static Selectable? Pointed => hovered.Living() ?? Focused.Living();

    /// <summary>
    /// Whether the game should ignore the keyboard, because the interface needs it: the screen has controls that keys can
    /// reach, or a control has already used this frame's keys.
    /// </summary>
    public static bool TakesKeys => TookKeys || Reachable().Count > 0;

    /// <summary>
    /// Whether the player mostly works in the scene behind the controls, as in the level editor. Then the gamepad's sticks and
    /// shoulder buttons belong to the scene, and no control gets the focus before the player asks for one.
    /// </summary>
    public static bool ServesScene { get; set; }

    /// <summary>Whether the control with the focus belongs to a group.</summary>
    public static bool HasFocusIn(GameObject group) =>
        Focused is { } control && IsIn(control, group);

    /// <summary>Whether a control used this frame's keys; if so, the game should ignore them.</summary>
    public static bool TookKeys { get; private set; }

    /// <summary>Turning pages by keys: 1 if this frame's keys ask for the next page, -1 for the previous one, else 0.</summary>
    public static int PageStep =>
        (Input.Pressed(Key.PageDown) || Input.Pressed(PadButton.RightShoulder) ? 1 : 0)
        - (Input.Pressed(Key.PageUp) || Input.Pressed(PadButton.LeftShoulder) ? 1 : 0);

    internal static void SetFocus(Selectable? target)
    {
        if (ReferenceEquals(Focused, target))
            return;
        Selectable? old = Focused;
        Focused = target;
        if (ReferenceEquals(covered, target))
            covered = null;
        if (old is not null)
            old.LoseFocus();
        if (target is null)
            return;
        Remember(target);
        target.GainFocus();
        if (Input.KeysWereLast)
            target.ReachedByKeys?.Invoke();
        target.GetInParents<ScrollView>()?.Show(target.Area);
    }

    /// <summary>Whether keys can reach a control now: it is on the screen, and no dialog covers it.</summary>
    public static bool CanReach(Selectable control) => Reachable().Contains(control);

    /// <summary>The controls that keys can reach, in reading order, without those covered by a dialog.</summary>
    internal static List<Selectable> Reachable()
    {
        reachable.Clear();
        unveiled.Clear();
        isLifting = false;
        foreach (Canvas canvas in Canvas.All)
            Gather(canvas.Area);
        return reachable;
    }

    static void Gather(RectArea area)
    {
        if (!area.IsActiveAndEnabled)
            return;
        if (
            area.Group is { Enabled: true } group
            && (!group.Interactable || !group.TakesKeys || group.Alpha <= 0)
        )
            return;
        foreach (Widget widget in area.Widgets)
            if (
                widget is Box
                {
                    Surface: Surface.Overlay or Surface.Black or Surface.Nothing,
                    Enabled: true
                } cover
            )
            {
                bool isLeaving =
                    widget.GetInParents<CanvasGroup>() is { IsLeaving: true, Alpha: < Translucent };
                isLifting |= isLeaving;
                if (isLeaving || cover.Surface == Surface.Nothing)
                    unveiled.AddRange(reachable);
                else
                    unveiled.Clear();
                Cover(area);
            }
            else if (
                widget is Selectable { Enabled: true, Interactable: true, Reach: true } control
            )
                reachable.Add(control);
        foreach (RectArea kid in area.Kids)
            Gather(kid);
    }

    /// <summary>
    /// Removes controls behind a dark overlay ("shade") from the list of those that keys can reach. An overlay over the whole
    /// screen covers all controls, even those scrolled out of view; a smaller one covers only what lies under it.
    /// </summary>
    static void Cover(RectArea shade)
    {
        bool isWhole = shade.AnchorMin == Vector2.Zero && shade.AnchorMax == Vector2.One;
        Rect rect = shade.ScreenRect;
        for (int i = reachable.Count - 1; i >= 0; i--)
            if (isWhole || rect.Contains(reachable[i].Area.ScreenRect.Centre))
                reachable.RemoveAt(i);
    }

    static void FollowKeys()
    {
        TookKeys = false;
        if (Focused is not null && (Focused == null || !Focused.IsActiveAndEnabled))
        {
            hidden ??= Focused;
            SetFocus(null);
        }
        if (hidden is not null && (hidden == null || !ScreenOf(hidden).ActiveInHierarchy))
            hidden = null;
        if (covered is not null && (covered == null || !covered.IsActiveAndEnabled))
            covered = null;
        if (Focused is KeyField { IsListening: true } key)
        {
            key.Listen();
            TookKeys = true;
            return;
        }
        if (Focused is InputField { IsEditing: true } field)
        {
            field.Edit();
            TookKeys = true;
            return;
        }
        if (Focused is DragArea { Guided: { } guide })
        {
            guide();
            TookKeys = true;
            return;
        }
        (int x, int y) = Direction();
        bool tab = Input.PressedOrRepeated(Key.Tab);
        bool submit =
            Input.Pressed(Key.Enter)
            || Input.Pressed(Key.Space)
            || Input.Pressed(PadButton.South)
            || ConfirmsAgain();
        bool back =
            Input.Pressed(Key.Escape)
            || Input.Pressed(PadButton.East)
            || Input.Pressed(PadButton.Start);
        int page = ServesScene && Input.PadWasLast ? 0 : PageStep;
        bool acts = x != 0 || y != 0 || tab || submit || back || page != 0;
        if (!acts && !Input.KeysWereLast)
            return;
        List<Selectable> all = Reachable();
        if (all.Count == 0)
        {
            steers = true;
            confirmedEarly = isLifting && (confirmedEarly || submit);
            if (
                isLifting
                && Focused is null
                && unveiled.Count > 0
                && Input.KeysWereLast
                && !ServesScene
            )
                SetFocus(First(unveiled));
            return;
        }
        acts |= submit |= confirmedEarly && Focused is null or { IsFirst: true };
        confirmedEarly = false;
        // A control that was greyed out, such as the button that has just washed the truck, keeps the focus. On another control the
        // next press would do something that the player didn't mean.
        if (Focused is { } lost && !all.Contains(lost) && !IsGrey(all, lost))
        {
            SetFocus(null);
            // The control gets the focus back when the dialog that covers it has gone.
            covered = lost;
        }
        if (hidden is { } again && all.Contains(again))
        {
            SetFocus(again);
            hidden = null;
        }
        // If the keyboard or a gamepad was used last, focus a control at once, so that the player sees where the next key
        // will act.
        if (Focused is null && Input.KeysWereLast && !acts && !ServesScene)
            SetFocus(First(all));
        if (!acts)
            return;
        TookKeys = true;
        if (back)
        {
            // A gamepad's menu button leaves the screen from everywhere.
            if (
                !Input.Pressed(PadButton.Start)
                && Focused is { } inner
                && In(all, inner.BackTo) is { } outer
            )
                SetFocus(outer);
            // On screens without a back button, the focus returns to the first control, for example from the settings.
            else if (all.OfType<Button>().LastOrDefault(b => b.IsBack) is { } way)
                way.Click();
            else if (!ServesScene)
                SetFocus(all.Find(static s => s.IsFirst) ?? all[0]);
        }
        else if (page != 0)
        {
            if (all.OfType<Button>().LastOrDefault(b => b.PageStep == page) is { } step)
                step.Click();
            else
                all.OfType<IStepped>().LastOrDefault(static s => s.TakesPageKeys)?.Step(page);
        }
        else if (Focused is null)
        {
            SetFocus(First(all));
            // Enter presses a dialog's default button at once, even if the dialog was opened by mouse and no control has the
            // focus yet.
            if (submit && Focused is { IsFirst: true })
                Focused.Submit();
        }
        else if (submit)
        {
            if (!ReferenceEquals(confirmed.On, Focused))
                confirmed = (Focused, 0, FirstClickAgain);
            if (Focused.IsUsable)
                Focused.Submit();
        }
        else if (tab)
        {
            int step = Input.Held(Key.LeftShift) || Input.Held(Key.RightShift) ? -1 : 1;
            hidden = null;
            SetFocus(all[(all.IndexOf(Focused) + step + all.Count) % all.Count]);
        }
        // In a strip of images, the left and right keys choose an image and can't leave the strip. If there is no control
        // below it, the down key therefore leads to the one on the strip's right.
        else if (
            !Focused.Steer(x, y)
            && (
                (y > 0 ? In(all, Focused.Below) : null)
                ?? (y < 0 ? In(all, Focused.Above) : null)
                ?? (x < 0 ? In(all, Focused.ToTheLeft) : null)
                ?? (x > 0 ? In(all, Focused.ToTheRight) : null)
                ?? WayBack(all, Focused, x)
                ?? Next(all, Focused, new(x, y))
                ?? (Focused is Strip && y > 0 ? Next(all, Focused, new(1, 0)) : null)
                ?? (x == 0 ? OtherEnd(all, Focused, y) : OtherEndOfRow(all, Focused, x))
            )
                is { } next
        )
        {
            hidden = null;
            if (x != 0)
                NoteCrossing(Focused, next, x);
            SetFocus(Entrance(all, Focused, next));
        }
    }

    /// <summary>
    /// The control that gets the focus on the way to another one. A list whose rows are chosen as soon as keys reach them is
    /// entered at the chosen row, as the player would else lose his choice.
    /// </summary>
    static Selectable Entrance(List<Selectable> all, Selectable from, Selectable to) =>
        to.ReachedByKeys is not null
        && to.GetInParents<ScrollView>() is { } list
        && !IsIn(from, list.Object)
            ? all.Find(row => row is Button { IsChosen: true } && IsIn(row, list.Object)) ?? to
            : to;

    /// <summary>
    /// The control from which the focus came into this group of controls, if the key would lead out of it on that side; else
    /// null.
    /// </summary>
    static Selectable? WayBack(List<Selectable> all, Selectable from, int x) =>
        x != 0
        && crossed is { } way
        && way.X == -x
        && IsIn(from, way.Group)
        && all.Contains(way.From)
        && (Next(all, from, new(x, 0)) is not { } next || !IsIn(next, way.Group))
            ? way.From
            : null;

    /// <summary>Notes a step to the left or right that leads from one group of controls into another.</summary>
    static void NoteCrossing(Selectable from, Selectable to, int x)
    {
        if (crossed is { } way && IsIn(from, way.Group) && IsIn(to, way.Group))
            return;
        GameObject group = to.Object;
        while (group.Parent is { } up && !IsIn(from, up))
            group = up;
        crossed = (from, group, x);
    }

    static bool IsIn(Selectable control, GameObject group)
    {
        GameObject? up = control.Object;
        while (up is not null && !ReferenceEquals(up, group))
            up = up.Parent;
        return up is not null;
    }

    /// <summary>Whether the key that clicked a repeating button is still held, and it is time to click the button again.</summary>
    static bool ConfirmsAgain()
    {
        if (
            confirmed.On is not Button { Repeats: true, HasFocus: true }
            || !Input.Held(Key.Enter) && !Input.Held(Key.Space) && !Input.Held(PadButton.South)
        )
        {
            confirmed.On = null;
            return false;
        }
        confirmed.Seconds += MathF.Min(Clock.RealDelta, LongestFrame);
        if (confirmed.Seconds < confirmed.Again)
            return false;
        confirmed.Again += MathF.Max(NextClickAgain, 0.1f / (1 + confirmed.Seconds));
        return true;
    }

    /// <summary>Whether a control is on the screen in front and can't be used only because it is greyed out.</summary>
    static bool IsGrey(List<Selectable> all, Selectable control) =>
        !control.Interactable
        && control.IsActiveAndEnabled
        && ScreenOf(control) == ScreenOf(all[^1]);

    /// <summary>
    /// Whether a control is the arrow at a page's head that leads back. Escape presses it, so the way up doesn't lead there: one
    /// press too many, and Enter would leave the page.
    /// </summary>
    static bool IsBackArrow(Selectable control) => control is Button { IsBack: true, Label: "" };

    /// <summary>The first control inside an object; null if there is none, or no object.</summary>
    static Selectable? In(List<Selectable> all, GameObject? group)
    {
        if (group is null)
            return null;
        return all.Find(s => IsIn(s, group));
    }

    /// <summary>
    /// The control that gets the focus first: the one that had it before a dialog covered the screen, else the one that the
    /// screen has marked, else the last one used there, else the first one that isn't the back button.
    /// </summary>
    static Selectable First(List<Selectable> all) =>
        (covered is { } back && (all.Contains(back) || IsGrey(all, back)) ? back : null)
        ?? all.Find(static s => s.IsFirst)
        ?? (
            lastUsed.TryGetValue(ScreenOf(all[^1]), out Selectable? last) && all.Contains(last)
                ? last
                : null
        )
        ?? all.Find(static s => s is not Button { IsBack: true })
        ?? all[0];

    /// <summary>
    /// Notes a control as the last one used on its screen. A back button isn't noted: whoever comes again wants to do
    /// something there, and would be led out by Enter.
    /// </summary>
    static void Remember(Selectable used)
    {
        if (used is not Button { IsBack: true })
            lastUsed.AddOrUpdate(ScreenOf(used), used);
    }

    /// <summary>The root object of a control's screen: the one directly below the canvas.</summary>
    static GameObject ScreenOf(Selectable control)
    {
        GameObject screen = control.Object;
        while (screen.Parent is { } up && up.Get<Canvas>() is null)
            screen = up;
        return screen;
    }

    static readonly Key[] directionKeys = [Key.Left, Key.Right, Key.Up, Key.Down];
    static readonly PadButton[] directionButtons =
    [
        PadButton.Left,
        PadButton.Right,
        PadButton.Up,
        PadButton.Down,
    ];

    /// <summary>
    /// Whether the held direction steers the vehicle: it was held before there was anything to choose. It moves no focus until
    /// the player lets go, or a result that comes up in a bend would open on the wrong button.
    /// </summary>
    static bool steers;

    /// <summary>Direction of this frame's arrow keys, or of the gamepad's stick and direction buttons: -1, 0 or 1 each way.</summary>
    internal static (int X, int Y) Direction()
    {
        Vector2 keys = new(Typed(Key.Right) - Typed(Key.Left), Typed(Key.Down) - Typed(Key.Up));
        Vector2 pad = new(
            Down(PadButton.Right) - Down(PadButton.Left),
            Down(PadButton.Down) - Down(PadButton.Up)
        );
        Vector2 stick = new(Input.Axis(PadAxis.LeftX), -Input.Axis(PadAxis.LeftY));
        Vector2 way =
            keys != Vector2.Zero ? keys
            : pad != Vector2.Zero ? pad
            : ServesScene || stick.Length() < 0.6f ? Vector2.Zero
            : MathF.Abs(stick.X) > MathF.Abs(stick.Y) ? new(MathF.Sign(stick.X), 0)
            : new(0, MathF.Sign(stick.Y));
        bool isPressed =
            directionKeys.Any(static key => Input.Pressed(key))
            || directionButtons.Any(static button => Input.Pressed(button));
        steers &= way != Vector2.Zero && !isPressed;
        if (steers)
        {
            held = (way, 0, FirstRepeat);
            return (0, 0);
        }
        bool isNew = way != held.Way || isPressed;
        held.Seconds += MathF.Min(Clock.RealDelta, LongestFrame);
        if (isNew)
            held = (way, 0, FirstRepeat);
        else if (way != Vector2.Zero && held.Seconds >= held.Again)
            held.Again += keys != Vector2.Zero ? NextRepeatOfKey : NextRepeatOfPad;
        else
            way = Vector2.Zero;
        return ((int)way.X, (int)way.Y);

        static int Typed(Key key) => Input.Held(key) || Input.Pressed(key) ? 1 : 0;
        static int Down(PadButton button) => Input.Held(button) || Input.Pressed(button) ? 1 : 0;
    }

    /// <summary>
    /// Finds the nearest control in a direction. To the left and right, controls at the same height are preferred, and a
    /// scrolling list above or below is entered only if there is nothing else. Up and down, the next row comes first, even if
    /// its controls lie further to the side, and a scrolling list is only left at its end. From another group, the focus comes
    /// to a button with words rather than to a small icon beside it.
    /// </summary>
    static Selectable? Next(List<Selectable> all, Selectable from, Vector2 way)
    {
        const float beyondList = 100_000;
        const float smallIcon = 100;
        const float smallIconInRow = 20;
        ScrollView? list = from.GetInParents<ScrollView>();
        Selectable? best = null;
        float least = float.PositiveInfinity;
        foreach (Selectable other in all)
        {
            if (ReferenceEquals(other, from))
                continue;
            Rect rect = other.Area.ScreenRect;
            bool across = way.X != 0;
            if (!across && IsBackArrow(other))
                continue;
            ScrollView? itsList = other.GetInParents<ScrollView>();
            bool leaves = !ReferenceEquals(itsList, list);
            // Skip controls in another list that are scrolled out of view: the focus would move to something that the player
            // can't see.
            if (leaves && itsList is not null && !itsList.Area.ScreenRect.Overlaps(rect))
                continue;
            Rect start =
                leaves && list is not null
                    ? Inside(list.Area.ScreenRect, from.Area.ScreenRect)
                    : from.Area.ScreenRect;
            float ahead = across
                ? (way.X > 0 ? rect.X - start.Right : start.X - rect.Right)
                : (way.Y > 0 ? rect.Y - start.Bottom : start.Y - rect.Bottom);
            if (ahead < -4)
                continue;
            float aside = across
                ? MathF.Max(0, MathF.Max(rect.Y - start.Bottom, start.Y - rect.Bottom))
                : MathF.Max(0, MathF.Max(rect.X - start.Right, start.X - rect.Right));
            // Up and down don't lead into a list that stands beside, if its rows are chosen as soon as keys reach them.
            if (!across && leaves && aside > 0 && other.ReachedByKeys is not null)
                continue;
            Vector2 between = rect.Centre - start.Centre;
            float distance =
                MathF.Max(0, ahead)
                + (across ? 4 : 0.25f) * aside
                + 0.1f * MathF.Abs(across ? between.Y : between.X)
                + (!across && leaves && list is not null ? beyondList : 0)
                + (across && aside > 0 && leaves && itsList is not null ? beyondList : 0)
                + (
                    !IsSmallIcon(other) || other.Object.Parent == from.Object.Parent ? 0
                    : across ? smallIcon
                    : smallIconInRow
                );
            if (distance < least)
                (best, least) = (other, distance);
        }
        return best;
    }

    static bool IsSmallIcon(Selectable control) =>
        control is Button { Kind: ButtonKind.Plain, Label: "" };

    /// <summary>
    /// Finds the control at the other end of a column: the focus goes on from the last to the first, and back. If the key is
    /// held down, it stops at the end. Controls beside the column, such as a slider further down in another panel, aren't part
    /// of it, nor are those of another panel above or below.
    /// </summary>
    static Selectable? OtherEnd(List<Selectable> all, Selectable from, int y)
    {
        bool isNewPress =
            y > 0 && (Input.Pressed(Key.Down) || Input.Pressed(PadButton.Down))
            || y < 0 && (Input.Pressed(Key.Up) || Input.Pressed(PadButton.Up));
        if (!isNewPress)
            return null;
        Selectable end = from;
        GameObject column = from.Object;
        (float left, float right) = (from.Area.ScreenRect.X, from.Area.ScreenRect.Right);
        for (int i = 0; i < all.Count && Next(all, end, new(0, -y)) is { } before; i++)
        {
            Rect next = before.Area.ScreenRect;
            if (i > 0 && (next.X > right || next.Right < left || !IsIn(before, column)))
                break;
            // A row of small buttons doesn't end a column of wide ones.
            (left, right) = (MathF.Min(left, next.X), MathF.Max(right, next.Right));
            // The first step tells what the column is: the smallest group with both controls.
            while (i == 0 && !IsIn(before, column) && column.Parent is { } up)
                column = up;
            end = before;
        }
        return end;
    }

    /// <summary>Finds the control at the other end of a row of buttons, as <see cref="OtherEnd"/> does in a column.</summary>
    static Selectable? OtherEndOfRow(List<Selectable> all, Selectable from, int x)
    {
        bool isNewPress =
            x > 0 && (Input.Pressed(Key.Right) || Input.Pressed(PadButton.Right))
            || x < 0 && (Input.Pressed(Key.Left) || Input.Pressed(PadButton.Left));
        return isNewPress && from.Object.Parent is { } row && row.Get<Row>() is { HasEnds: false }
            ? all.FindAll(other => other.Object.Parent == row)
                .MinBy(other => x * other.Area.ScreenRect.X)
            : null;
    }

    /// <summary>Moves a rectangle as far as needed to lie inside a view.</summary>
    static Rect Inside(Rect view, Rect r) =>
        r with
        {
            X = MathF.Max(view.X, MathF.Min(r.X, view.Right - r.Width)),
            Y = MathF.Max(view.Y, MathF.Min(r.Y, view.Bottom - r.Height)),
        };
}
