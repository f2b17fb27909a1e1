using System.Collections;

namespace Vostrane.Game;

/// <summary>Holiday decorations of a level, set up once the account service has told the date.</summary>
public sealed class DecorManager : Component
{
    /// <summary>
    /// Parent object of the decorations for the holiday in July; null if the level has none. The next two fields are the same
    /// for the winter holidays and for Halloween.
    /// </summary>
    GameObject? JulyDecorParent;
    GameObject? XmasDecorParent;
    GameObject? WeenDecorParent;

    /// <summary>
    /// Reads the level's list of holiday decorations, which are put up only on their holiday. Levels without such a list are
    /// never decorated.
    /// </summary>
    public static void Add(LevelFile level)
    {
        if (level.Text("decor") is not { } text)
            return;
        DecorManager manager = new GameObject("Decor").Add<DecorManager>();
        manager.JulyDecorParent = manager.Read(level, text, "july");
        manager.XmasDecorParent = manager.Read(level, text, "winter");
        manager.WeenDecorParent = manager.Read(level, text, "halloween");
        foreach (string problem in text.Problems)
            Log.Warning(problem);
    }

    /// <summary>
    /// The decorations of each holiday, by the parent object for that holiday. A level only lists them at first; their
    /// objects are created when the holiday has come.
    /// </summary>
    readonly Dictionary<GameObject, List<LevelPlace>> places = [];

    GameObject? Read(LevelFile level, SectionText text, string season)
    {
        List<LevelPlace> found = [];
        foreach ((int number, string line) in text.Section(season).Lines)
        {
            string[] parts = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (
                parts.Length == 4
                && TextSection.TryNumber(parts[1], out float x)
                && TextSection.TryNumber(parts[2], out float z)
                && TextSection.TryNumber(parts[3], out float heading)
            )
                found.Add(
                    new LevelPlace(
                        parts[0],
                        new Vector3(x, level.HeightAt(x, z), z),
                        heading,
                        1,
                        [],
                        ""
                    )
                );
            else
                text.Report(number, $"\"{line}\" is not path x z heading");
        }
        if (found.Count == 0)
            return null;
        GameObject parent = new(season, Object, false);
        places[parent] = found;
        return parent;
    }

    /// <summary>
    /// Puts up the decorations of today's holiday. If the date is already known, this happens while the loading screen still
    /// covers the level.
    /// </summary>
    protected override void OnFirstFrame()
    {
        if (BackendLogin.Instance.Season.determinedHoliday)
            ShowAll();
        else
            StartRoutine(ShowWhenKnown());
    }

    void ShowAll()
    {
        BackendLogin account = BackendLogin.Instance;
        Show(JulyDecorParent, account.Season.isJulyHoliday);
        Show(XmasDecorParent, account.Season.isWinterHoliday);
        Show(WeenDecorParent, account.Season.isHalloweenHoliday);
    }

    IEnumerator ShowWhenKnown()
    {
        BackendLogin account = BackendLogin.Instance;
        while (!account.LoggedIn && !account.Season.determinedHoliday)
        {
            yield return null;
            if (account.AccountFiles.offlineMode)
                break;
        }
        ModelTemplates.ReadAhead(
            new[]
            {
                (JulyDecorParent, account.Season.isJulyHoliday),
                (XmasDecorParent, account.Season.isWinterHoliday),
                (WeenDecorParent, account.Season.isHalloweenHoliday),
            }
                .Where(static set => set.Item2 && set.Item1 != null)
                .SelectMany(set => places[set.Item1!])
                .Select(static place => place.Path)
        );
        yield return Wait.Seconds(0.5f);
        ShowAll();
    }

    void Show(GameObject? parent, bool on)
    {
        if (parent == null || !on)
            return;
        foreach (LevelPlace place in places[parent!])
        {
            GameObject made = ModelTemplates
                .LoadOrStandIn(place.Path)
                .Copy(place.Position, Angles.ToRotation(0, place.Heading, 0));
            made.Name = place.Path[(place.Path.LastIndexOf('/') + 1)..];
            made.SetParent(parent, true);
        }
        parent!.Active = true;
    }
}
