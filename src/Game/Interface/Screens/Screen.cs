using System.Collections;

namespace Vostrane.Game;

/// <summary>A menu or modal. It owns its widgets and what it has to remember, asks the rules for the rest, and lives as long as its root object.</summary>
abstract class Screen
{
    protected GameObject Root { get; }
    protected UIManager Ui { get; }

    protected Screen(GameObject root, UIManager ui)
    {
        (Root, Ui) = (root, ui);
        root.Add<Holder>().Screen = this;
    }

    /// <summary>The screen that an object is the root of.</summary>
    public static Screen? Of(GameObject? root) => root.Living()?.Get<Holder>()?.Screen;

    /// <summary>Runs each time the screen opens.</summary>
    protected virtual void Open() => Refresh();

    /// <summary>Runs whichever way the screen is left.</summary>
    protected virtual void Closed() { }

    /// <summary>Runs in each frame while the screen is open.</summary>
    protected virtual void Frame() { }

    /// <summary>Runs steps that end with the screen.</summary>
    protected Routine StartRoutine(IEnumerator steps) => Root.Get<Holder>()!.StartRoutine(steps);

    /// <summary>Brings the screen up to date; also runs when balances or the vehicle change while it is open.</summary>
    public virtual void Refresh() { }

    /// <summary>The control that a new player is to use next on this screen, by the stage of his lesson.</summary>
    public virtual RectArea? NextInLesson(int stage) => null;

    /// <summary>Fills the screen as far as it goes, once for each way it can look, and names each. Pays and saves nothing.</summary>
    public virtual IEnumerable<string> Looks() => [""];

    sealed class Holder : Component
    {
        public Screen? Screen;

        protected override void OnEnabled() => Screen?.Open();

        protected override void OnFrame() => Screen?.Frame();

        protected override void OnDisabled() => Screen?.Closed();
    }
}
