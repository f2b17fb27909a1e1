namespace Vostrane.Game;

/// <summary>
/// A step of a special track: a mission that somebody asks for. It pays no money, but brings the track's old vehicle
/// nearer to its restoration.
/// </summary>
public sealed partial class SpecialMission : Mission
{
    public int thisSpecialMissionTrack = -1;

    /// <summary>The stage of its track at which the mission is offered; it is offered at the next one too.</summary>
    public int thisSpecialMissionId = -1;

    /// <summary>The stage to which the mission leads; 10 ends the track.</summary>
    public int thisSpecialMissionCompletionToSet = -1;

    /// <summary>The price in rare parts for opening the mission.</summary>
    public int rarePartsPrice { get; private set; }

    /// <summary>The player has paid for opening the mission.</summary>
    public bool purchased;

    /// <summary>The name of the person who offers the mission; ids of texts and his picture are made from it.</summary>
    string who = "Ines";

    // Text ids of the story's characters and lines.
    public string characterName => "Story" + who;
    public string characterJob => characterName + "Job";

    /// <summary>The price in gold of the track's vehicle with everything on it.</summary>
    public int vehicleGoldPurchasePrice { get; private set; } = 1250;

    /// <summary>The place of the vehicle that comes with the mission, and the name of its build; empty for the player's own.</summary>
    GameObject? SpecialVehicleSpawnLocation;
    string specialVehiclePreset = "";

    /// <summary>Fires when a step of a track is done, to show the thanks for it.</summary>
    public static event Action<SpecialMission>? Thanked;

    /// <summary>The id of the mission's texts, and of the account's item that opens it.</summary>
    public string backendId => $"Special{thisSpecialMissionTrack}Stage{thisSpecialMissionId}";

    string finalizerId => $"Special{thisSpecialMissionTrack}FinalUnlock";

    bool hasSpecialVehicle => specialVehiclePreset != "";

    internal ref int Stage => ref SpecialMissionManager.StageOf(thisSpecialMissionTrack);

    /// <summary>Takes a line of the level's text that only special missions have.</summary>
    internal bool Read(LevelFile? level, string[] parts)
    {
        if (parts is ["vehicle", var build, var x, var z])
        {
            if (
                !TextSection.TryNumber(x, out float east)
                || !TextSection.TryNumber(z, out float north)
            )
                return false;
            specialVehiclePreset = build;
            SpecialVehicleSpawnLocation = new GameObject("VehicleSpawn", Object.Parent)
            {
                Position = new Vector3(east, level?.HeightAt(east, north) ?? 0, north),
            };
            return true;
        }
        if (parts is ["who", var name])
        {
            who = name;
            return true;
        }
        if (parts is ["person", ..])
            return ReadPerson(level, parts);
        if (parts.Length != 2 || !int.TryParse(parts[1], out int value))
            return false;
        switch (parts[0])
        {
            case "track":
                thisSpecialMissionTrack = value;
                break;
            case "id":
                thisSpecialMissionId = value;
                break;
            case "stage":
                thisSpecialMissionCompletionToSet = value;
                break;
            default:
                return false;
        }
        return true;
    }

    /// <summary>Races of a story must be won: nobody thanks a player who came in last.</summary>
    private protected override bool MustBeWon => Kind.HasRivals;

    /// <summary>Reaches the person and the vehicle that wait beside the marker, since one drives up to them.</summary>
    private protected override float IdleRadius => 1.8f;

    /// <summary>Makes no label: the person who stands at the marker tells of the mission.</summary>
    private protected override void MakeLabel() { }

    private protected override void BeReady()
    {
        GetMyRpPrice();
        vehicleGoldPurchasePrice = GetVehicleGoldPrice();
        RefreshAvailability();
    }

    public override void RefreshInteractable() => interactable = true;

    /// <summary>Shows the mission at its stage of the track, to players with an account who drive alone.</summary>
    public void RefreshAvailability()
    {
        if (!started)
            return;
        int stage = Stage;
        bool offered =
            !MultiplayerManager.InRoom
            && BackendLogin.Instance is { LoggedIn: true }
            && (stage == thisSpecialMissionId || stage == thisSpecialMissionId + 1);
        Object.Parent!.Active = Object.Active = offered;
        if (offered)
            ShowPerson();
        if (offered && hasSpecialVehicle && specialVehicle == null)
            StartRoutine(WaitForPlayerVehicle());
    }

    /// <summary>Takes the price from the account's catalogue; what isn't sold there is free.</summary>
    void GetMyRpPrice() =>
        rarePartsPrice = SpecialMissionManager.PriceOf(backendId, "RP") ?? rarePartsPrice;

    int GetVehicleGoldPrice() =>
        SpecialMissionManager.PriceOf($"Special{thisSpecialMissionTrack}UpgradedUnlock", "GD")
        ?? 999;

    private protected override void Offer()
    {
        SpecialMissionManager.Offered = this;
        Notices.Current?.Ask(Invitation.Story);
    }

    public override void StartMission()
    {
        if (hasSpecialVehicle && specialVehicle != null)
        {
            ControlSpecialVehicle();
            PlayerVehicle.Current.Living()?.Health.RepairVehicle();
            mControl!.FollowPlayer();
        }
        base.StartMission();
    }

    public override void FailMission(int reason)
    {
        base.FailMission(reason);
        if (hasSpecialVehicle)
            ControlMainVehicle();
    }

    /// <summary>Ends the mission with thanks instead of money and a result, and takes the track to its next step.</summary>
    private protected override void Reward(int timel, int previousBest)
    {
        bool isFirst = thisSpecialMissionId == 0 && hasSpecialVehicle;
        if (hasSpecialVehicle)
            ControlMainVehicle();
        NativeManager.SaveTogether(() =>
        {
            if (isFirst && SpecialMissionManager.ProjectOf(thisSpecialMissionTrack) is { } wreck)
                GarageManager.Instance.AddProjectVehicleToGarage(
                    wreck,
                    finalizerId,
                    thisSpecialMissionTrack
                );
            Results.KeepRecords(timel, previousBest);
            Results.CountCompletion(Results.Standing);
            Stage = thisSpecialMissionCompletionToSet;
        });
        if (thisSpecialMissionCompletionToSet == GarageManager.ProjectSteps)
            BackendLogin.Instance.Rewards.StartSpecialMissionComplete(finalizerId);
        DestroySpecialVehicle();
        mControl!.resetHalos();
        SpecialMissionManager.RefreshSpecialMissions();
        Object.Active = false;
        Thanked?.Invoke(this);
    }
}
