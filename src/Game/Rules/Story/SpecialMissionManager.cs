using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The special tracks: how far each is, what opens its missions, and the windows in which somebody asks for them.</summary>
public sealed class SpecialMissionManager : Component
{
    public const string GroupName = "SpecialMissionManager";
    const int Tracks = 3;

    /// <summary>The model of each track's old vehicle.</summary>
    public static readonly int[] vehicleIds = [19, 24, 25];

    /// <summary>Whose windows are shown.</summary>
    SpecialMission? queuedSpecialMission;

    // The small window at the marker.
    public Text? SpecialModalButtonName;
    public Text? SpecialModalButtonCall;
    public Text? SpecialModalButtonRarePartsText;

    // The question whether to open a mission for rare parts.
    public Text? RarePartsConfirmationModalName;
    public Text? RarePartsConfirmationModalMainText;
    public Text? RarePartsConfirmationModalPriceText;
    public Button? RarePartsConfirmButton;

    // What somebody says.
    public Picture? SpecialMissionModalPortrait;
    public Text? SpecialMissionModalTitle;
    public Text? SpecialMissionModalTextBody;
    public Text? SpecialMissionModalCharName;
    public Text? SpecialMissionModalCharTitle;
    public GameObject? OkButton;
    public GameObject? OtherButtons;

    static UIManager Ui => GetInstance()!;

    public static SpecialMissionManager Instance => Ui.Object.GetOrAdd<SpecialMissionManager>();

    /// <summary>How far a track is, from 0 to 10.</summary>
    public static ref int StageOf(int track) =>
        ref AuxCell.SpecialTrack(track).Of(NativeManager.playerData3);

    /// <summary>A build that comes with a track.</summary>
    public static VehiclePreset? ReadBuild(string name)
    {
        if (Resources.Load<TextAsset>("Story/" + name) is not { } asset)
            return null;
        VehiclePreset? build = GarageManager.Instance.DeserializeJsonPreset(asset);
        if (build is null)
            return null;
        BuildMigration.HandleNewParts(build);
        // It is called what its model is called until somebody names it.
        build.vehicleName = "";
        return build;
    }

    /// <summary>A track's old vehicle as it is found.</summary>
    public static VehiclePreset? ProjectOf(int track) =>
        ReadBuild($"Project{track}")?.NamedByModel();

    /// <summary>Raises each track to what its player has bought, and shows the level's missions accordingly.</summary>
    public static void RefreshSpecialMissions()
    {
        for (int track = 0; track < Tracks; track++)
        {
            bool[] owned = BackendLogin.Instance.CheckIfHasMissions(
                SpecialMissionsInfo.IdsOf(track)
            );
            int before = StageOf(track);
            int stage = before;
            for (int item = 0; item < owned.Length; item++)
                if (owned[item])
                    stage = Math.Max(stage, SpecialMissionsInfo.StageOf(item));
            StageOf(track) = stage;
            if (stage > before && stage is >= 2 and <= 9)
                AddProject(track);
        }
        if (MissionController.Current is not { } control || control == null)
            return;
        foreach (SpecialMission mission in control.Object.GetAllInChildren<SpecialMission>(true))
            mission.RefreshAvailability();
    }

    static void AddProject(int track)
    {
        GarageManager garage = GarageManager.Instance;
        if (
            garage.garageData.ownedProjects is { } projects
            && !projects.Exists(build => build.modelId == vehicleIds[track])
            && ProjectOf(track) is { } wreck
        )
            garage.AddProjectVehicleToGarage(wreck, $"Special{track}FinalUnlock", track);
    }

    /// <summary>What an item of the tracks costs in a currency; null if it isn't sold for it.</summary>
    internal static int? PriceOf(string id, string currency) =>
        BackendLogin.Instance.GetMissionCatalogItemByName(id) is { } item
        && item.Prices.TryGetValue(currency, out int price)
            ? price
            : null;

    static bool IsPaid(SpecialMission mission) =>
        mission.rarePartsPrice <= 0 || mission.Stage >= mission.thisSpecialMissionId + 1;

    static string Parts(int amount) => $"{amount} {CurrencySprites.rareParts}";

    /// <summary>The player stands in a marker: the small window names the price, if there is one.</summary>
    public void PrepSpecialModalButtonButton(SpecialMission mis)
    {
        queuedSpecialMission = mis;
        if (SpecialModalButtonRarePartsText == null)
            return;
        SpecialModalButtonName!.Content = T(mis.characterName);
        SpecialModalButtonCall!.Content = T(mis.characterName + "Calls");
        SpecialModalButtonRarePartsText!.Object.Active = !IsPaid(mis);
        SpecialModalButtonRarePartsText.Content = Parts(mis.rarePartsPrice);
    }

    /// <summary>The player wants to hear more.</summary>
    public void OnButtonShowModal()
    {
        if (queuedSpecialMission is not { } mission || mission == null)
            return;
        mission.purchased = IsPaid(mission);
        Ui.HideModalEnum(ModalsEnum.ShowSpecialMissionInfoModal);
        Ui.Pause.PauseGame(true);
        if (mission.purchased)
        {
            Log.Info("clicked special button, do not need to pay");
            PrepInfoModal();
            Ui.ShowModalEnum(ModalsEnum.CharMission);
            return;
        }
        Log.Info("clicked special button, need to pay");
        Ui.ShowModalEnum(ModalsEnum.SpecialMissionUnlockConfirm);
        PrepRarePartsConfirmationModal(mission);
    }

    void PrepRarePartsConfirmationModal(SpecialMission mis)
    {
        RarePartsConfirmationModalName!.Content = T(mis.characterName);
        bool enough = MoneyManager.Instance!.RareParts >= mis.rarePartsPrice;
        RarePartsConfirmationModalPriceText!.Content = Parts(mis.rarePartsPrice);
        RarePartsConfirmationModalMainText!.Content = T(
            enough ? "UnlockMission" : "NotEnoughRarePartsForMission"
        );
        RarePartsConfirmButton!.Object.Active = enough;
        RarePartsConfirmButton.OnClick = UnlockSpecialMissionForRareParts;
    }

    void UnlockSpecialMissionForRareParts()
    {
        if (queuedSpecialMission is { } mission && mission != null)
            Ui.Checkout.Buy(
                new Order(
                    new Goods.AccountItem(SpecialMissionsInfo.Catalogue, mission.backendId),
                    Currency.RareParts,
                    mission.rarePartsPrice
                ),
                OnPurchasedMission
            );
    }

    void OnPurchasedMission()
    {
        Ui.HideModalEnum(ModalsEnum.SpecialMissionUnlockConfirm);
        UISoundManager.Current.Living()?.PlayKaching();
        // The player may have left the level while the account thought about it.
        if (queuedSpecialMission is not { } mission || mission == null)
            return;
        mission.Stage = mission.thisSpecialMissionId + 1;
        mission.purchased = true;
        NativeManager.SaveData(false, false);
        PrepInfoModal();
        Ui.ShowModalEnum(ModalsEnum.CharMission);
    }

    /// <summary>Somebody asks for the mission.</summary>
    void PrepInfoModal()
    {
        SpecialMission mission = queuedSpecialMission!;
        Say(
            mission.backendId,
            mission.characterJob,
            mission.characterName,
            mission.backendId + "_text",
            true
        );
    }

    /// <summary>Somebody only says something.</summary>
    public void PrepInfoModalMessage(string title, string job, string charName, string message) =>
        Say(title, job, charName, message, false);

    static Sprite? PortraitOf(string name) =>
        Resources.Load<ImageTexture>("Interface/" + name) is { } picture
            ? Sprite.Of(picture)
            : null;

    void Say(string title, string job, string name, string body, bool asks)
    {
        Ui.Prepare(ModalsEnum.CharMission);
        SpecialMissionModalPortrait!.Sprite = PortraitOf(name);
        SpecialMissionModalTitle!.Content = T(title);
        SpecialMissionModalTextBody!.Content = T(body);
        SpecialMissionModalCharName!.Content = T(name);
        SpecialMissionModalCharTitle!.Content = T(job);
        OkButton!.Active = !asks;
        OtherButtons!.Active = asks;
    }

    public void OnButtonStartSpecialMissionModal()
    {
        OnButtonCancelSpecialMissionModal();
        if (queuedSpecialMission is not { } mission || mission == null)
            return;
        mission.mControl!.activatedMission = mission;
        mission.StartMission();
    }

    public void OnButtonCancelSpecialMissionModal()
    {
        Ui.HideModalEnum(ModalsEnum.CharMission);
        Ui.HideModalEnum(ModalsEnum.SpecialMissionUnlockConfirm);
        Ui.Pause.Resume();
    }
}
