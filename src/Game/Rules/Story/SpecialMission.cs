namespace Vostrane.Game;

/// <summary>
/// A special mission, in which a character asks for help. Several such missions form a series (here called a track) around an
/// old vehicle. They pay no money, but bring the restoration of that vehicle forward.
/// </summary>
public sealed partial class SpecialMission : Mission
{
    public int thisSpecialMissionTrack = -1;

    /// <summary>
    /// Number of the mission in its series. The mission is on offer if the player's stage in the series is equal to this
    /// number, or one higher because he has already paid for the mission.
    /// </summary>
    public int thisSpecialMissionId = -1;

    /// <summary>Stage of the series that is reached by completing the mission; 10 ends the series.</summary>
    public int thisSpecialMissionCompletionToSet = -1;

    /// <summary>Things that the character needs, from here and from other levels, before he lets the player drive the mission.</summary>
    internal Favour[] Favours => Favour.Of(thisSpecialMissionTrack, thisSpecialMissionId);

    /// <summary>Whether the player still lacks some of it.</summary>
    internal bool IsWaiting => Array.Exists(Favours, static favour => !favour.IsDone);

    /// <summary>The price in rare parts for opening the mission.</summary>
    public int rarePartsPrice { get; private set; }

    /// <summary>
    /// Whether the player gets the series' old vehicle with this mission: with the first if that comes with a vehicle, otherwise with
    /// the one that says so, and at the latest with the last.
    /// </summary>
    bool BringsVehicle =>
        thisSpecialMissionId == 0 && hasSpecialVehicle
        || Restored is null && (hasWreck || EndsSeries);

    /// <summary>Whether the mission completes its series. A last show that follows once the vehicle is finished doesn't.</summary>
    bool EndsSeries =>
        thisSpecialMissionCompletionToSet == GarageManager.ProjectSteps
        && Stage < GarageManager.ProjectSteps;
    bool hasWreck;

    /// <summary>Whether the mission is free, or has been paid for.</summary>
    public bool purchased;

    /// <summary>
    /// Name of the character who offers the mission; the ids of his texts and the file name of his model contain it.
    /// </summary>
    string who = "Ines";

    // Ids of the texts with the character's name (characterName) and job (characterJob).
    public string characterName => "Story" + who;
    public string characterJob => characterName + "Job";

    /// <summary>The faces that the character makes while he asks, and while he thanks the player; his pictures are named after them.</summary>
    string askingFace = "Glad",
        thankingFace = "Glad";

    internal string PortraitOf(bool asks) =>
        $"Interface/{characterName}{(asks ? askingFace : thankingFace)}";

    /// <summary>The price in gold of the series' vehicle, fully restored and upgraded.</summary>
    public int vehicleGoldPurchasePrice { get; private set; } = 1250;

    /// <summary>
    /// SpecialVehicleSpawnLocation: where the mission's vehicle stands. specialVehiclePreset: name of its build; empty if the
    /// player uses his own vehicle.
    /// </summary>
    GameObject? SpecialVehicleSpawnLocation;
    string specialVehiclePreset = "";

    /// <summary>Raised when a special mission is completed, to show the character's thanks.</summary>
    public static event Action<SpecialMission>? Thanked;

    /// <summary>Id of the mission's texts, and of the catalogue item that opens it.</summary>
    public string backendId => $"Special{thisSpecialMissionTrack}Stage{thisSpecialMissionId}";

    internal string finalizerId => $"Special{thisSpecialMissionTrack}FinalUnlock";

    bool hasSpecialVehicle => specialVehiclePreset != "";

    /// <summary>Whether the player drives the mission in his own vehicle, and not in one that he is lent for it.</summary>
    internal bool IsInOwnVehicle => !hasSpecialVehicle;

    /// <summary>
    /// The old vehicle of the series in the player's garage, with how many per cent of it are restored; null if he hasn't got
    /// it yet, or it is finished.
    /// </summary>
    internal (VehiclePreset Vehicle, int Restored)? Project =>
        Stage < GarageManager.ProjectSteps && Restored is { } vehicle
            ? (
                vehicle,
                100
                    * SpecialMissionManager.DrivenOf(thisSpecialMissionTrack)
                    / GarageManager.ProjectSteps
            )
            : null;

    /// <summary>
    /// The vehicle that the player has earned with the last mission of the series; null before that, and once it has moved into
    /// his garage.
    /// </summary>
    internal VehiclePreset? Earned => Stage >= GarageManager.ProjectSteps ? Restored : null;

    VehiclePreset? Restored =>
        GarageManager.Instance.garageData.ownedProjects?.Find(build =>
            build.auxValues[AuxIndex.ProjectTrack] == thisSpecialMissionTrack
        );

    /// <summary>
    /// Whether it is the mission that the player drives next in its series. One stage later it is still on offer if he hasn't driven it:
    /// he has only paid for it, or it is a last show for which he needn't wait to get his vehicle.
    /// </summary>
    internal bool IsNext =>
        Stage == thisSpecialMissionId || Stage == thisSpecialMissionId + 1 && !IsDriven;

    bool IsDriven => Record is { isDone: true } or { topPlace: > 0 };

    internal int Stage => SpecialMissionManager.StageOf(thisSpecialMissionTrack);

    /// <summary>
    /// Reads a line of the level file with a setting that only special missions have; false if the line isn't valid.
    /// </summary>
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
        if (parts is ["who", var name, var asking, var thanking])
        {
            (who, askingFace, thankingFace) = (name, asking, thanking);
            return true;
        }
        if (parts is ["search"])
            return isSearch = true;
        if (parts is ["unmarked"])
            return isUnmarked = true;
        if (parts is ["wants", ..])
            return Favour.Read(parts) is not null;
        if (parts is ["wreck"])
            return hasWreck = true;
        if (parts is ["trailer"])
            return hasTrailer = true;
        if (parts is ["person", ..])
            return TryStand(level, parts, ref personPlace);
        if (parts is ["afterwards", ..])
            return TryStand(level, parts, ref vehicleAfterwards);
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
            case "enough":
                lastPlace = value;
                break;
            case "lorry":
                lorryLead = value;
                break;
            default:
                return false;
        }
        return true;
    }

    /// <summary>The player often sits in an unknown vehicle, and has just read a long text.</summary>
    private protected override bool StartsByThrottle => true;

    /// <summary>
    /// Against rivals only a win counts, unless the mission says otherwise. After each failure the character accepts one place more,
    /// though never the last.
    /// </summary>
    internal override int LastPlace =>
        Kind.HasRivals
            ? Math.Max(lastPlace, Math.Min(lastPlace + Failures, aiOpponents))
            : base.LastPlace;
    int lastPlace = 1;

    /// <summary>Whether the character accepts a place now that wouldn't have been enough at the first try.</summary>
    internal bool IsLenient => Kind.HasRivals && LastPlace > lastPlace;

    /// <summary>Whether the player has completed the mission with such a place.</summary>
    internal bool IsSettledFor { get; private set; }

    internal override bool IsLastShow =>
        IsByNight && thisSpecialMissionCompletionToSet == GarageManager.ProjectSteps;

    /// <summary>People wave at the player, and he comes for them even if a race's marker lies just beside.</summary>
    private protected override float DistanceWeight => 0.1f;

    /// <summary>
    /// Radius of the marker's trigger while the mission isn't driven, before the marker's scale of 5 is applied: 9 is 45 m in
    /// the level, far enough for a player at 50 km/h to read the character's call, brake and stop beside him.
    /// </summary>
    private protected override float IdleRadius => 9;
    private protected override float FastestBeside => float.MaxValue;

    /// <summary>Seconds for which a player who drives away can still listen to the character.</summary>
    private protected override double Lingering => 12;

    /// <summary>Creates no sign above the marker, because the character beside it already shows that there is a mission.</summary>
    private protected override void MakeLabel() { }

    private protected override void BeReady()
    {
        GetMyRpPrice();
        vehicleGoldPurchasePrice = GetVehicleGoldPrice();
        RefreshAvailability();
    }

    public override void RefreshInteractable() => interactable = true;

    /// <summary>
    /// Shows the mission if its series has reached the right stage, the player is logged in and isn't in a multiplayer room.
    /// </summary>
    public void RefreshAvailability()
    {
        if (!started)
            return;
        bool offered =
            !MultiplayerManager.InRoom && BackendLogin.Instance is { LoggedIn: true } && IsNext;
        Object.Parent!.Active = Object.Active = offered;
        if (offered)
            ShowPerson();
        if (offered && hasSpecialVehicle && specialVehicle == null)
            StartRoutine(WaitForPlayerVehicle());
    }

    /// <summary>Reads the mission's price from the account's catalogue; a mission that isn't sold there is free.</summary>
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
        ExtendTime();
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
        CountFailure(reason);
        base.FailMission(reason);
        if (hasSpecialVehicle)
            ControlMainVehicle(false);
    }

    /// <summary>
    /// Ends the mission with the character's thanks instead of a result screen, and moves the series to its next stage.
    /// </summary>
    private protected override void Reward(int timel, int previousBest)
    {
        IsSettledFor = Kind.HasRivals && Results.Standing > lastPlace;
        Session.Current.StoryFailures.Remove(missionName);
        // A record counts from the usual time limit.
        timel = Math.Max(0, timel - extraTime);
        (bool bringsVehicle, bool endsSeries) = (BringsVehicle, EndsSeries);
        if (!IsLastShow)
            ChangeBack();
        NativeManager.SaveTogether(() =>
        {
            if (
                bringsVehicle
                && SpecialMissionManager.ProjectOf(thisSpecialMissionTrack) is { } wreck
            )
                GarageManager.Instance.AddProjectVehicleToGarage(
                    wreck,
                    finalizerId,
                    thisSpecialMissionTrack
                );
            Results.KeepRecords(timel, previousBest);
            Results.CountCompletion(Results.Standing);
            MoneyManager.Instance.Living()?.EarnMoney(missionReward, "MissionReward", "story");
            SpecialMissionManager.Reach(thisSpecialMissionTrack, thisSpecialMissionCompletionToSet);
            if (Earned is { } earned && ReadVehicleForSale() is { } lent)
                earned.FollowUpgrades(lent);
        });
        if (endsSeries)
            BackendLogin.Instance.Rewards.StartSpecialMissionComplete(finalizerId);
        if (!IsLastShow)
            Close();
        Thanked?.Invoke(this);
    }

    /// <summary>Ends a last show, for whose fireworks the player has stayed in the mission's vehicle.</summary>
    internal void EndShow()
    {
        ChangeBack();
        Close();
    }

    /// <summary>Gives the player who has won his own vehicle, or brings it to where he goes on.</summary>
    void ChangeBack()
    {
        if (hasSpecialVehicle)
            ControlMainVehicle(true);
        else
            BringAlong();
    }

    /// <summary>Removes the finished mission, and shows the one that follows it.</summary>
    void Close()
    {
        DestroySpecialVehicle();
        mControl!.resetHalos();
        SpecialMissionManager.RefreshSpecialMissions();
        Object.Active = false;
    }
}
