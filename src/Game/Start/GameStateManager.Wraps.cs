/*
 * Reads the wrap catalogue on first use and keeps the result in this instance.
 */
namespace Vostrane.Game;

public partial class GameStateManager
{
    /// <summary>
    /// Null until the first read.
    /// </summary>
    WrapResourcePathContainer? wraps;

    /// <summary>Everything that wraps can be made of.</summary>
    public WrapResourcePathContainer wrapSpritePathContainer =>
        wraps ??= WrapResourcePathContainer.Read(
            SectionText.Read(
                Path.Combine(Resources.Folder, "Wraps/catalogue.txt"),
                "Wraps/catalogue"
            )
        );
}
