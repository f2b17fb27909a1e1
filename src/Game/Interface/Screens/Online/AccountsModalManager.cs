using System.Collections;
using Vostrane.Backend;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// The account screen: shows where the account is stored and which computers have access to it, and lets the player link,
/// restart or delete it.
/// </summary>
sealed class AccountsModalManager : Screen
{
    /// <summary>The word that has to be typed before an account is deleted.</summary>
    const string Confirmation = "confirm";

    readonly Text AccountIdText;
    readonly Text place;
    readonly GameObject machines;

    /// <summary>Controls that are hidden if the account is stored on this computer instead of a server.</summary>
    readonly GameObject onServer;

    /// <summary>
    /// Button that restores the saved game that was set aside on this computer when the player changed to another account.
    /// </summary>
    readonly Button takeBack;

    /// <summary>
    /// Button that lets the player also sign in to this account through another provider; <see cref="signOut"/> ends that.
    /// Both are hidden if no such provider is set up.
    /// </summary>
    readonly Button signIn;
    readonly Button signOut;

    /// <summary>True while the player signs in with his browser.</summary>
    bool isSigningIn;

    public AccountsModalManager(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("Account"), "", Room.Large);
        AccountIdText = panel.AddFact(T("AccountId"), "");
        place = panel.AddParagraph("");
        onServer = panel.AddColumn("OnServer").Object;
        machines = onServer.AddColumn("Machines").Object;
        Row codes = onServer.AddRow("Codes");
        codes.Object.AddButton(T("AccountNewCode"), ShowCode).Growing();
        codes.Object.AddButton(T("AccountEnterCode"), AskForCode).Growing();
        signIn = onServer.AddButton(T("SignIn"), () => Ui.StartRoutine(SignIn()));
        signOut = onServer.AddButton(T("SignInRemove"), Unlink);
        takeBack = panel.AddButton(T("AccountTakeBack"), AskToTakeBack);
        panel.AddButton(T("AccountStartAnew"), AskToStartAnew);
        panel.AddButton(T("AccountDelete"), DeleteAccountButton);
        panel.AddOk(ui, root);
    }

    static BackendLogin Account => BackendLogin.Instance;

    protected override void Open()
    {
        takeBack.Object.Active = NativeManager.HasSavesAside;
        AccountIdText.Content = Account.hello;
        place.Content = Account.Server is { } server
            ? T("AccountOnServer", server.Address)
            : T("AccountHere");
        onServer.Active = Account.Server != null;
        signIn.Object.Active = signOut.Object.Active = false;
        if (Account.Machines is not { } all)
            return;
        Account.Client.Ask(_ => all.List(), ShowMachines, Fail);
        if (Account.TitleData.HasSignIn)
            Account.Client.Ask(_ => all.IsLinked(), ShowSignIn, Fail);
    }

    void ShowSignIn(bool isLinked)
    {
        signIn.Object.Active = !isLinked;
        signOut.Object.Active = isLinked;
    }

    void Unlink() =>
        Account.Client.Ask(_ => Account.Machines!.Unlink(), _ => ShowSignIn(false), Fail);

    /// <summary>Waits while the player signs in with his browser; the game keeps running.</summary>
    IEnumerator SignIn()
    {
        if (isSigningIn)
            yield break;
        isSigningIn = true;
        Task<string> proof = ProviderSignIn.Ask(
            Account.Server!,
            Links.OpenAddress,
            T("SignInDone")
        );
        while (!proof.IsCompleted)
            yield return null;
        isSigningIn = false;
        if (proof.IsCompletedSuccessfully)
            Link(proof.Result);
        else
        {
            Log.Warning($"No sign-in: {proof.Exception?.InnerException?.Message}");
            Ui.ShowSmallInfoModal(T("SignInFailed"));
        }
    }

    /// <summary>
    /// Links the player's sign-in at another provider with this account. If it already belongs to another account, offers to
    /// switch to that one.
    /// </summary>
    /// <param name="proof">Text from the sign-in that proves to the game's server who the player is.</param>
    void Link(string proof) =>
        Account.Client.Ask(
            _ => Account.Machines!.Link(proof),
            isLinked =>
            {
                if (isLinked)
                {
                    ShowSignIn(true);
                    Ui.ShowSmallInfoModal(T("SignInLinked"));
                }
                else
                    Ui.ShowSmallYesNoModal(T("SignInOther"), () => Enter(proof), null);
            },
            Fail
        );

    void Enter(string proof) =>
        Account.Client.Ask(
            _ => Account.Server!.Enter(proof),
            _ => Leave("AccountJoined", NativeManager.PutSavesAside),
            Fail
        );

    void AskToStartAnew() =>
        Ui.ShowSmallYesNoModal(
            T("AccountStartAnewAsk"),
            () =>
                Account.Client.Ask(
                    static player => player.StartAnew(),
                    _ => Leave("AccountStartedAnew", NativeManager.StartAnew),
                    Fail
                ),
            null
        );

    void ShowMachines(IReadOnlyList<Machine> all)
    {
        foreach (GameObject old in machines.Children.ToArray())
            GameObject.Destroy(old);
        foreach (Machine machine in all)
        {
            Row row = machines.AddRow("Machine");
            row.Object.AddText(machine.Name, TextStyle.Body).Growing();
            if (machine.Key == Account.Server!.Key)
                row.Object.AddText(T("AccountThisMachine"), TextStyle.Small, Tone.Quiet);
            else
                row.Object.AddButton(T("AccountForget"), () => AskToForget(machine));
        }
    }

    void AskToForget(Machine machine) =>
        Ui.ShowSmallYesNoModal(
            T("AccountForgetAsk", machine.Name),
            () => Account.Client.Ask(_ => Account.Machines!.Forget(machine.Key), _ => Open(), Fail),
            null
        );

    void ShowCode() =>
        Account.Client.Ask(
            _ => Account.Machines!.NewCode(),
            code => Ui.ShowSmallInfoModal(T("AccountCode", code)),
            Fail
        );

    void AskForCode()
    {
        InputField? field = null;
        Ui.ShowSmallYesNoModalWithTextField(
            T("AccountCodeAsk"),
            out field,
            () =>
                Account.Client.Ask(
                    _ => Account.Server!.Join(field!.Content.Trim().ToUpperInvariant()),
                    _ => Leave("AccountJoined", NativeManager.PutSavesAside),
                    Fail
                ),
            null,
            "",
            LettersAndDigits
        );
    }

    static char LettersAndDigits(string text, int at, char letter) =>
        char.IsLetterOrDigit(letter) ? letter : '\0';

    void AskToTakeBack() =>
        Ui.ShowSmallYesNoModal(
            T("AccountTakeBackAsk"),
            () => Leave("AccountTakenBack", NativeManager.TakeSavesBack),
            null
        );

    /// <summary>Asks for confirmation three times before the account is deleted; the last time a word must be typed.</summary>
    void DeleteAccountButton() =>
        Ui.ShowSmallYesNoModalWithGetText(
            "deleteAccount1",
            () => Ui.ShowSmallYesNoModalWithGetText("deleteAccount2", AskForWord, null),
            null
        );

    void AskForWord()
    {
        InputField? myField = null;
        Ui.ShowSmallYesNoModalWithTextField(
            T("deleteAccount3"),
            out myField,
            () => ConfirmDeleteAccount(myField!.Content),
            null,
            "",
            LettersAndDigits
        );
    }

    void ConfirmDeleteAccount(string word)
    {
        if (word is not (Confirmation or "Confirm" or "CONFIRM"))
            return;
        if (Account.Machines is { } all)
            Account.Client.Ask(_ => all.DeleteAccount(), _ => Delete(), Fail);
        else
            Delete();

        void Delete() => Leave("AccountDeleted", Account.DeleteAllHere);
    }

    /// <summary>
    /// Changes the saved games on this computer, shows a message, and quits the game, because the data that it has loaded
    /// don't match the saved ones any more.
    /// </summary>
    void Leave(string textId, Action change)
    {
        change();
        Ui.ShowSmallInfoModal(T(textId), Loop.Quit);
    }

    void Fail(BackendError error)
    {
        BackendClient.OnErrorShared(error);
        Ui.ShowSmallInfoModal(
            error.Code == BackendException.Unreachable ? T("LoginFailed") : T("AccountRefused")
        );
    }

    public override IEnumerable<string> Looks()
    {
        onServer.Active = takeBack.Object.Active = true;
        signIn.Object.Active = signOut.Object.Active = true;
        yield return "";
    }
}
