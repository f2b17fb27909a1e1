/*
 * Lets the player edit a shared level's title and description, and hands the result to the screen
 * that opened it. The constructor builds the empty fields; Init then has to run for each level, as
 * it fills them and ties the Save button to that caller's callback. Nothing is sent from here: the
 * callback does that.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Edits the title and description under which other players find a shared level. Offensive words are replaced by stars.
/// </summary>
sealed class CustomLevelEditListing : Screen
{
    const int LongestTitle = 40;
    const int LongestDescription = 120;

    readonly InputField titleField;
    readonly InputField descriptionField;
    readonly Picture thumbnail;
    readonly Button yes;

    public CustomLevelEditListing(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("LevelListing"), T("LevelListingBody"), Room.Huge);
        thumbnail = panel.AddPicture(Sprite.Icon("map")).Tall(Room.Medium);
        (thumbnail.Covers, thumbnail.IsRound) = (true, true);
        panel.AddText(T("LevelTitle"), TextStyle.Small, Tone.Quiet);
        titleField = panel.AddField("", "");
        titleField.MaxLength = LongestTitle;
        panel.AddText(T("LevelDescription"), TextStyle.Small, Tone.Quiet);
        descriptionField = panel.AddField("", "");
        descriptionField.MaxLength = LongestDescription;
        yes = panel.AddAnswers(ui, root, "Save", "check");
    }

    /// <summary>Shows a level's title and description for editing, and passes the edited texts to a callback.</summary>
    public void Init(
        string title,
        string description,
        ImageTexture? picture,
        Action<string, string> onYes
    )
    {
        titleField.Content = title;
        descriptionField.Content = description;
        // The screen serves one level after another, so without a picture the last level's is
        // hidden.
        thumbnail.Object.Active = picture is not null;
        if (picture is not null)
            thumbnail.Sprite = Sprite.Of(picture);
        // Assigned, not added, so that it replaces the callback of the level edited before. The
        // fields are read at the press and so hold the player's latest text.
        yes.OnClick = () =>
            onYes(
                RoomWords.SanitizeString(titleField.Content),
                RoomWords.SanitizeString(descriptionField.Content)
            );
    }

    public override IEnumerable<string> Looks()
    {
        // Nearly fills both fields: 36 of 40 characters and 107 of 120.
        Init(
            "Up the old quarry and round the lake",
            "A loop for crawlers with two fords, one of them deep. Bring a winch, and take the left way at the old mill.",
            null,
            static (_, _) => { }
        );
        yield return "";
    }
}
