namespace Vostrane.Engine;

/// <summary>How much a button asks to be used.</summary>
public enum ButtonKind
{
    Normal,

    /// <summary>The main action of a screen.</summary>
    Main,

    /// <summary>Without a box of its own.</summary>
    Plain,

    /// <summary>A line of a menu: large letters from the left, a box only under the hand.</summary>
    Item,

    /// <summary>An action that can't be undone.</summary>
    Danger,

    /// <summary>A large button for thumbs on the driving screen.</summary>
    Pad,

    /// <summary>A box with other things on it.</summary>
    Card,
}
