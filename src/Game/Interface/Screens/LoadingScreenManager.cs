namespace Vostrane.Game;

/// <summary>Each time the loading screen opens it shows the next picture and, at most every 11 seconds, the next piece of advice.</summary>
public sealed class LoadingScreenManager : Component
{
    /// <summary>Seconds that a player has to read a piece of advice over several short loads.</summary>
    const double HintTime = 11;

    public GameObject[] Backgrounds = [];
    public int currentBg;
    public int currentHint;
    public int amountOfHints;
    public Text hintText = null!;

    /// <summary>Closed and opened again within a frame it has not been away.</summary>
    int closedAt = -1;

    protected override void OnEnabled()
    {
        // Nobody sees the scene behind it, and what is being loaded gets the time.
        Renderer.SceneIsCovered = true;
        if (closedAt != Clock.Frame)
        {
            ShowNextBackground();
            ShowHint();
        }
    }

    protected override void OnDisabled()
    {
        Renderer.SceneIsCovered = false;
        closedAt = Clock.Frame;
    }

    void ShowNextBackground()
    {
        currentBg = Preferences.GetInt("currentLoadingBg") + 1;
        if (currentBg >= Backgrounds.Length)
            currentBg = 0;
        for (int i = 0; i < Backgrounds.Length; i++)
            Backgrounds[i].Active = i == currentBg;
        Preferences.SetInt("currentLoadingBg", currentBg);
    }

    void ShowHint()
    {
        currentHint = Preferences.GetInt("currentHint");
        GameStateManager game = GameStateManager.Instance;
        if (Clock.Time - game.currentHintStartTime > HintTime)
        {
            game.currentHintStartTime = Clock.Time;
            currentHint = currentHint + 1 < amountOfHints ? currentHint + 1 : 0;
        }
        string hint = TextManager.GetText($"hint_{currentHint}");
        // A text that is missing is answered with its id.
        bool found = !hint.Contains("hint_");
        hintText.Content = found ? hint : "";
        hintText.Object.Parent!.Active = found;
        Preferences.SetInt("currentHint", currentHint);
    }
}
