/*
 * Builds the windows of a story's request and hands their changeable parts to fields of
 * SpecialMissionManager. AtMarker, Character and Unlock each fill the root object that they are
 * given, and their buttons call the manager's handlers, except the one that pays. The class keeps
 * no state of its own, so ShowSample reaches the windows through the same fields, and a window
 * must be built before its sample can be shown.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Somebody in a level asks for help: at the marker, in person, and when the way to it has to be paid for.</summary>
static class StoryScreens
{
    /// <summary>
    /// Reads the instance at each use, so the manager has to exist before a window is built.
    /// </summary>
    static SpecialMissionManager Manager => SpecialMissionManager.Instance;

    /// <summary>
    /// Returns the picture and not its frame, so that the caller can exchange the portrait later.
    /// The one loaded here is only what it starts with.
    /// </summary>
    static Picture AddPortrait(GameObject parent, Room wide)
    {
        GameObject frame = parent.AddInset();
        (frame.Name, frame.Get<Column>()!.Padding) = ("Portrait", Vector2.Zero);
        frame.Get<Column>()!.Along = Align.End;
        Picture shown = frame.AddPicture(LoadingScreen.Picture("Interface/StoryInes")!).Wide(wide);
        (shown.Covers, shown.IsRound) = (true, true);
        return shown;
    }

    /// <summary>Opens while the player stands in the marker; the keys go on driving but for the one that answers.</summary>
    public static void AtMarker(GameObject root, UIManager ui)
    {
        root.Add<CanvasGroup>().TakesKeys = false;
        GameObject window = root.AddPanel();
        // Pinned to the left edge at half height, 24 units inwards.
        window.Get<RectArea>()!.Pin(0, 0.5f, right: 24).Wide(Room.Medium);
        window.Add<Appear>();
        Manager.SpecialModalButtonName = window.AddText(" ", TextStyle.Heading, Tone.Accent);
        Manager.SpecialModalButtonCall = window.AddParagraph(" ", Tone.Normal);
        Manager.SpecialModalButtonRarePartsText = window.AddText("", TextStyle.Heading);
        Button talk = window.AddButton(
            T("StoryListen"),
            Manager.OnButtonShowModal,
            ButtonKind.Main,
            "people"
        );
        talk.For(Keys.StartMission, "LS");
        // The group on the root takes no keys, so this watcher runs the same handler for the key
        // as the button does for a press.
        root.Add<StartKeyWatcher>().Act = Manager.OnButtonShowModal;
    }

    /// <summary>What she says, and the answers to it.</summary>
    public static void Character(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Huge);
        Row halves = panel.AddRow("Character");
        (halves.Gap, halves.Across) = (40, Align.Stretch);
        Manager.SpecialMissionModalPortrait = AddPortrait(halves.Object, Room.Small);
        Column words = halves.Object.AddColumn("Words").Growing();
        words.Gap = 16;
        SpecialMissionManager m = Manager;
        m.SpecialMissionModalTitle = words.Object.AddText(" ", TextStyle.Title, Tone.Accent);
        m.SpecialMissionModalTitle.Wrap = true;
        Row who = words.Object.AddRow("Who");
        m.SpecialMissionModalCharName = who.Object.AddText(" ", TextStyle.Strong);
        m.SpecialMissionModalCharTitle = who.Object.AddText(" ", TextStyle.Body, Tone.Quiet);
        m.SpecialMissionModalTextBody = words.Object.AddParagraph(" ", Tone.Normal);
        words.Object.AddSpace();
        Row ask = words.Object.AddRow("Answers");
        ask.Object.AddSpace();
        // Declining here and confirming with the Ok button below end in the same handler.
        ask.Object.AddButton(T("StoryNotNow"), m.OnButtonCancelSpecialMissionModal).IsBack = true;
        Button start = ask.Object.AddButton(
            T("StoryStart"),
            m.OnButtonStartSpecialMissionModal,
            ButtonKind.Main,
            "play"
        );
        start.IsFirst = true;
        // The manager gets the whole row, so that both answers and the space before them can be
        // switched together.
        m.OtherButtons = ask.Object;
        Row end = words.Object.AddRow("End");
        end.Object.AddSpace();
        // The only button of its row, hence both the first choice and the way back.
        Button ok = end.Object.AddButton(
            T("Ok"),
            m.OnButtonCancelSpecialMissionModal,
            ButtonKind.Main
        );
        (ok.IsFirst, ok.IsBack) = (true, true);
        ok.Wide(Room.Small);
        // Holds the row named "End", not the button itself; switching it takes the space along.
        // Both rows are left as created here, so choosing between them is up to the code that
        // holds the fields.
        m.OkButton = end.Object;
    }

    /// <summary>The way to the mission costs rare parts.</summary>
    public static void Unlock(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Large);
        SpecialMissionManager m = Manager;
        m.RarePartsConfirmationModalName = panel.AddText(" ", TextStyle.Heading);
        m.RarePartsConfirmationModalMainText = panel.AddParagraph("", Tone.Normal);
        m.RarePartsConfirmationModalPriceText = panel.AddText("", TextStyle.Title);
        Row row = panel.AddRow("Buttons");
        row.Object.AddSpace();
        row.Object.AddButton(T("StoryNotNow"), m.OnButtonCancelSpecialMissionModal).IsBack = true;
        // Created without an action, unlike the button beside it. What a press does has to be set
        // through the manager's field.
        m.RarePartsConfirmButton = row.Object.AddButton(
            T("StoryPay"),
            null,
            ButtonKind.Main,
            "lock"
        );
        m.RarePartsConfirmButton.IsFirst = true;
    }

    /// <summary>With the longest texts, for pictures of the screens.</summary>
    public static void ShowSample(UIManager ui)
    {
        // Compares numbers, because currentModal is an int. This sample goes through the manager's
        // own method, while the others write translated texts straight into the fields.
        if (ui.currentModal == (int)UIManager.ModalsEnum.CharMission)
            Manager.PrepInfoModalMessage(
                "Special0Stage8",
                "StoryInesJob",
                "StoryInes",
                "Special0Stage0_text"
            );
        // These fields are filled by AtMarker and are null until it has run.
        if (ui.currentModal == (int)UIManager.ModalsEnum.ShowSpecialMissionInfoModal)
        {
            Manager.SpecialModalButtonName!.Content = T("StoryMarta");
            Manager.SpecialModalButtonCall!.Content = T("StoryMartaCalls");
            Manager.SpecialModalButtonRarePartsText!.Content = $"12 {CurrencySprites.rareParts}";
        }
        // Last of the cases, so any other window ends here without a change.
        if (ui.currentModal != (int)UIManager.ModalsEnum.SpecialMissionUnlockConfirm)
            return;
        Manager.RarePartsConfirmationModalName!.Content = T("StoryMarta");
        // The sample takes the refusal as its question, with a price of 12 followed by the sprite
        // for rare parts.
        Manager.RarePartsConfirmationModalMainText!.Content = T("NotEnoughRarePartsForMission");
        Manager.RarePartsConfirmationModalPriceText!.Content = $"12 {CurrencySprites.rareParts}";
    }
}
