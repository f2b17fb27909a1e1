namespace Vostrane.Game;

/// <summary>Words on a sign in the level, in the player's language. They are read from the side to which -z points.</summary>
public sealed class SignText : Component
{
    /// <summary>Id of the text.</summary>
    [LevelValue]
    string text = "";

    protected override void OnFirstFrame()
    {
        WorldText words = Object.GetOrAdd<WorldText>();
        (words.Content, words.OnBoard) = (Labels.T(text), true);
    }
}
