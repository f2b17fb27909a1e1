using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Base class of menus and modal windows. A screen owns its widgets and state, and lives as long as its root object.
/// </summary>
abstract class Screen
{
    protected GameObject Root { get; }
    protected UIManager Ui { get; }

    protected Screen(GameObject root, UIManager ui)
    {
        (Root, Ui) = (root, ui);
        root.Add<Holder>().Screen = this;
    }

    /// <summary>Finds the screen whose root is the given object; null if there is none.</summary>
    public static Screen? Of(GameObject? root) => root.Living()?.Get<Holder>()?.Screen;

    /// <summary>Runs each time the screen opens.</summary>
    protected virtual void Open() => Refresh();

    /// <summary>Called each time the screen closes, for whatever reason.</summary>
    protected virtual void Closed() { }

    /// <summary>Runs in each frame while the screen is open.</summary>
    protected virtual void Frame() { }

    /// <summary>Runs a coroutine that stops when the screen is destroyed.</summary>
    protected Routine StartRoutine(IEnumerator steps) => Root.Get<Holder>()!.StartRoutine(steps);

    /// <summary>Brings the screen up to date; also runs when balances or the vehicle change while it is open.</summary>
    public virtual void Refresh() { }

    /// <summary>Returns the control on this screen that the tutorial highlights for a new player; null if there is none.</summary>
    /// <param name="stage">The player's stage in the tutorial.</param>
    public virtual RectArea? NextInLesson(int stage) => null;

    /// <summary>
    /// Shows the screen in each of its possible states, filled with sample data, to check the layout. Returns a name for
    /// each; buys and saves nothing.
    /// </summary>
    public virtual IEnumerable<string> Looks() => [""];

    sealed class Holder : Component
    {
        public Screen? Screen;

        protected override void OnEnabled() => Screen?.Open();

        protected override void OnFrame() => Screen?.Frame();

        protected override void OnDisabled() => Screen?.Closed();
    }
}
