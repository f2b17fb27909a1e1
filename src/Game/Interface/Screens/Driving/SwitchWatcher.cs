namespace Vostrane.Game;

/// <summary>
/// Keeps the sky free of switches that nobody needs: the corner shows only those that are on, were just switched, or help a
/// vehicle that is stuck. All of them are there for a moment after the driving screen has opened, while the pointer is near,
/// and while the controls for fingers are shown.
/// </summary>
sealed class SwitchWatcher
{
    /// <summary>Seconds for which all switches are shown after the driving screen has opened.</summary>
    const float Greeting = 7;

    /// <summary>Seconds for which a switch stays after it was pressed, and all of them after the pointer has left.</summary>
    const float Staying = 3;
    const float FadeTime = 0.2f;

    /// <summary>The part of the screen in which the pointer counts as near: its right half, down to this height (0 to 1).</summary>
    const float Near = 0.25f;

    sealed class Item(Button button, Func<int> state, int usual, bool helps)
    {
        readonly CanvasGroup group = button.Object.GetOrAdd<CanvasGroup>();
        int last;
        double until;

        /// <summary>Fades the switch in or out. It keeps its place, so that no switch moves away from a pointer that is on its way.</summary>
        public void Step(bool all, bool stuck)
        {
            int now = state();
            if (now != last)
                until = Clock.Time + Staying;
            last = now;
            float goal = all || now > usual || stuck && helps || Clock.Time < until ? 1 : 0;
            group.Alpha = Maths.MoveTowards(group.Alpha, goal, Clock.RealDelta / FadeTime);
        }
    }

    readonly List<Item> items = [];
    double until;

    /// <summary>Hides a switch while nobody needs it.</summary>
    /// <param name="state">What it is switched to; 0 is off.</param>
    /// <param name="usual">The highest state of which the player needs no reminder.</param>
    /// <param name="helps">Whether it can help a vehicle that is stuck.</param>
    public void Add(Button button, Func<int> state, int usual = 0, bool helps = false) =>
        items.Add(new Item(button, state, usual, helps));

    /// <summary>Shows all switches for a moment, as the driving screen has just opened.</summary>
    public void Greet() => until = Clock.Time + Greeting;

    /// <summary>Shows and hides the switches; called in each frame.</summary>
    /// <param name="stuck">Whether the vehicle is stuck.</param>
    /// <param name="hands">Whether the player drives by controls on the screen.</param>
    public void Step(bool stuck, bool hands)
    {
        Vector2 pointer = Input.MousePosition;
        bool near =
            !Input.KeysWereLast
            && pointer.X > Window.Size.Width / 2
            && pointer.Y < Near * Window.Size.Height;
        if (near || hands)
            until = Math.Max(until, Clock.Time + Staying);
        foreach (Item item in items)
            item.Step(Clock.Time < until, stuck);
    }
}
