namespace Vostrane.Game;

/// <summary>
/// Checks every menu and window in all languages and the usual window sizes. Reports texts that are cut off or squeezed, and
/// controls that can't be reached.
/// </summary>
public static class ScreenReview
{
    static readonly (int Width, int Height)[] Sizes = [(1280, 720), (1920, 1080), (2560, 1080)];

    /// <summary>Text id of a message as long as any in the game, to check that windows can hold it.</summary>
    const string LongText = "LongestMessage";

    /// <summary>Checks the layout of all screens in all languages, and returns a description of each fault.</summary>
    /// <param name="folder">If given, a screenshot of each screen is saved there.</param>
    /// <param name="only">Chooses the screens to check by name; null for all.</param>
    public static List<string> Run(string? folder, Func<string, bool>? only = null)
    {
        List<string> faults = [];
        UIManager ui = UIManager.Instance!;
        if (folder is not null)
            Directory.CreateDirectory(folder);
        Engine.Interface.IsStill = true;
        int own = ui.languageManager!.languageIndex;
        foreach (LanguageManager.languages language in Enum.GetValues<LanguageManager.languages>())
        {
            ui.languageManager.SetLanguage((int)language);
            foreach (string name in ScreenTemplates.Names)
                try
                {
                    if (only is null || only(name))
                        Review(ui, name, language.ToString(), folder, faults);
                }
                catch (Exception e)
                {
                    Log.Error($"Screen {name}", e);
                    faults.Add($"{name} {language}: {e.Message}");
                }
        }
        // The player's own language is restored, since it is saved for the next start.
        ui.languageManager.SetLanguage(own);
        Engine.Interface.IsStill = false;
        if (folder is not null)
            File.WriteAllLines(Path.Combine(folder, "faults.txt"), faults);
        return faults;
    }

    static void Review(
        UIManager ui,
        string name,
        string language,
        string? folder,
        List<string> faults
    )
    {
        ui.CloseAllMenus();
        ui.UnloadSpawnedMenus();
        GameObject.Destroy(ui.Menus[(int)UIManager.MenusEnum.LoadingPanel]);
        bool isMenu = Enum.TryParse(name, out UIManager.MenusEnum menu);
        if (isMenu)
            ui.ShowMenuEnum(menu);
        else
            ui.ShowModalEnum(Enum.Parse<UIManager.ModalsEnum>(name));
        FillIn(ui);
        if (Screen.Of(isMenu ? ui.Menus[(int)menu] : ui.Modals[ui.currentModal]) is { } screen)
            foreach (string look in screen.Looks())
                Review(name + look, language, folder, faults);
        else
            Review(name, language, folder, faults);
    }

    static void Review(string name, string language, string? folder, List<string> faults)
    {
        foreach ((int width, int height) in Sizes)
        {
            string what = $"{name} {language} {width}x{height}";
            // The first call's result is discarded: it also does the layout, which may scroll lists and so cause false
            // faults.
            Engine.Interface.Check(width, height);
            faults.AddRange(
                Engine.Interface.Check(width, height).Select(fault => $"{what}: {fault}")
            );
            if (folder is not null)
                Engine.Interface.SavePicture(
                    Path.Combine(folder, what.Replace(' ', '-') + ".png"),
                    width,
                    height,
                    Resources.Load<ImageTexture>("Interface/LevelForest")
                );
        }
    }

    static void FillIn(UIManager ui)
    {
        foreach (ItemAmountShower row in ui.canvasParent.GetAllInChildren<ItemAmountShower>(false))
            row.RefreshForSpecialOffer([10, 25, 5, 120, 15, 8, 99]);
        foreach (GameObject? modal in ui.Modals)
        {
            if (modal == null || !modal!.Active)
                continue;
            foreach (Text text in modal.GetAllInChildren<Text>(true))
                if (text.Content == "" && text.Object.ActiveInHierarchy)
                    text.Content = Labels.T(LongText);
        }
    }
}
