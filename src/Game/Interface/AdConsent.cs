using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Asks the player once whether adverts may use data about him, and remembers the answer.</summary>
public sealed class AdConsent(UIManager ui)
{
    // The values in which the player's answer about consent is saved: not asked yet, refused, given.
    const int NotAsked = 0;
    const int Refused = 1;
    const int Given = 2;

    /// <summary>Whether the player allows adverts to use data about what he does.</summary>
    public bool consent;

    /// <summary>
    /// Whether the player may change his answer about consent: only after adverts have been started in this run of the game.
    /// </summary>
    public bool shouldPrivacyButtonBeEnabled;

    static int StoredConsent => Preferences.GetInt("consent");

    void LoadConsent()
    {
        Log.Detail($"Loading consent {StoredConsent}");
        consent = StoredConsent == Given;
    }

    /// <summary>
    /// Starts the adverts, once in each run of the game. A player who hasn't answered yet is asked for consent first.
    /// </summary>
    public void ProcessConsent()
    {
        NativeManager saves = NativeManager.Instance;
        if (saves.consentProcessed || isUnattended || Banner.Instance.Provider is null)
            return;
        LoadConsent();
        if (StoredConsent == NotAsked)
        {
            AskForConsent();
            Log.Detail($"No loaded ad consent found, asking");
        }
        else
            Banner.Instance.Initialize(consent);
        shouldPrivacyButtonBeEnabled = saves.consentProcessed = true;
        Log.Detail($"Processed ad consent with the result {consent}");
    }

    public void AskForConsent()
    {
        ui.needToAskConsent = true;
        ui.ShowModalEnum(ModalsEnum.Consent);
    }

    public void GiveConsent() => Answer(Given);

    /// <summary>Refuses consent. A player who had agreed before is told that this takes full effect at the next start.</summary>
    public void DenyConsent()
    {
        bool revokes = consent;
        Answer(Refused);
        if (revokes)
            ui.ShowSmallYesNoModalWithGetText("RevokeConsentDialog", Loop.Quit, null, "Quit");
    }

    void Answer(int answer)
    {
        consent = answer == Given;
        Preferences.SetInt("consent", answer);
        Preferences.Save();
        ui.HideModalEnum(ModalsEnum.Consent);
        Banner.Instance.Initialize(consent);
    }
}
