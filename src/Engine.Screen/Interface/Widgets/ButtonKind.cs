namespace Vostrane.Engine;

/// <summary>The importance and look of a button.</summary>
public enum ButtonKind
{
    Normal,

    /// <summary>The main action of a screen.</summary>
    Main,

    /// <summary>A button without a box around it.</summary>
    Plain,

    /// <summary>A menu entry: large letters from the left, with a box only while it is pointed at.</summary>
    Item,

    /// <summary>An action that can't be undone.</summary>
    Danger,

    /// <summary>A large button for thumbs on the driving screen.</summary>
    Pad,

    /// <summary>A button that contains other objects, such as an image and texts.</summary>
    Card,
}
