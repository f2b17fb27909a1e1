/*
 * Offers a name and the landscapes, then turns the choice into a saved level. Open fills in a free
 * name and marks the landscape chosen last, which stays in a field while this object lives. Create
 * reads the name only when the button is clicked and starts Generate if no level has it. Generate
 * keeps the interface running while a task works, and leaves this screen only after the save has
 * succeeded.
 */
using System.Collections;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Begins a new level: the player names it and picks a landscape, and gets land that he can drive on at once.</summary>
sealed class NewLevelScreen : Screen
{
    readonly InputField name;
    /// <summary>
    /// Holds the cards in the order of Landscape.All; Choose pairs the two by index.
    /// </summary>
    readonly List<Button> cards = [];
    string landscape = Landscape.All[0];

    public NewLevelScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("NewLevel"), T("CM_MapDisclaimer"), Room.Huge);
        Row choices = panel.AddRow("Landscapes");
        choices.Across = Align.Stretch;
        foreach (string kind in Landscape.All)
        {
            Button card = choices
                .Object.AddCard(Sprites.At($"Interface/Landscape{kind}"), T("Landscape" + kind))
                .Growing();
            card.Clicked += () => Choose(kind);
            cards.Add(card);
        }
        name = panel.AddField(T("CreateNewLevelName"), "");
        (name.Check, name.IsReplaced) = (LevelShelf.CheckLetter, true);
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddSpace();
        Button back = foot.Object.AddButton(T("KeyBack"), () => ui.Leave(root)).Wide(Room.Small);
        back.IsBack = true;
        foot.Object.AddButton(T("CreateLevel"), Create, ButtonKind.Main, "check").Wide(Room.Small);
    }

    protected override void Open()
    {
        name.Content = FreeName();
        Choose(landscape);
    }

    /// <summary>
    /// Counts up from 1 until a name is free: with Level1 and Level2 taken, it returns Level3.
    /// </summary>
    static string FreeName()
    {
        int number = 1;
        while (!LevelShelf.IsFree($"Level{number}"))
            number++;
        return $"Level{number}";
    }

    void Choose(string kind)
    {
        landscape = kind;
        for (int i = 0; i < cards.Count; i++)
            cards[i].IsChosen = Landscape.All[i] == kind;
    }

    void Create()
    {
        string wanted = name.Content;
        if (LevelShelf.IsFree(wanted))
            Ui.StartRoutine(Generate(wanted, landscape));
        else
            Ui.ShowSmallInfoModalWithGetText("LevelNameAlreadyExists");
    }

    /// <summary>
    /// Creates the terrain of a new level on another thread, saves the level under the name <c>wanted</c>, and opens it in
    /// the editor. <c>kind</c> is the landscape that the player chose.
    /// </summary>
    IEnumerator Generate(string wanted, string kind)
    {
        UIManager.ShowInfoBlocker(T("LevelGrows"));
        yield return null;
        // Drawn before the task starts, so that the shared random source isn't used from the other
        // thread.
        int seed = Chance.Effects.Range(1, int.MaxValue);
        Task making = Task.Run(() =>
            LevelShelf.Save(new TerrainGenerator(new Landscape(kind), seed).Generate(wanted))
        );
        // With a stepped clock the loop ends at once, and GetResult below blocks until the level
        // is saved.
        while (!making.IsCompleted && !Clock.IsStepped)
            yield return null;
        UIManager.HideInfoBlocker();
        try
        {
            // Rethrows the task's own exception, not an AggregateException, so the catch for
            // IOException works. Other exceptions pass through.
            making.GetAwaiter().GetResult();
        }
        catch (IOException error)
        {
            Log.Error($"The level {wanted} can't be stored", error);
            Ui.ShowSmallInfoModalWithGetText("LevelNotSaved");
            // The screen stays open with the name still in its field, so the player can try again.
            yield break;
        }
        Ui.Leave(Root);
        Ui.LevelOpener.Edit(wanted);
    }
}
