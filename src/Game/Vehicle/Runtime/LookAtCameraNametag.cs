namespace Vostrane.Game;

/// <summary>
/// Name tag above another player's vehicle, with symbols for his edition of the game and his damage settings. Above a rival
/// in a derby it shows the remaining health.
/// </summary>
public class LookAtCameraNametag : Component
{
    /// <summary>Height in metres of a player's name above his vehicle, and of a rival's health bar above his.</summary>
    const float Height = 4;
    const float BarHeight = 3;

    /// <summary>Horizontal distance in metres from the camera beyond which the tag is hidden.</summary>
    const float Reach = 180;

    /// <summary>Distance in metres from the camera below which the tag is hidden, because it would fill the screen.</summary>
    const float TooNear = 5;

    /// <summary>
    /// Fraction of the screen's height, from its top, that name tags keep free for the map, switches and chat. The high view of
    /// a derby shows distant rivals so far up that their bars would hang below them, so bars keep less free.
    /// </summary>
    const float Instruments = 0.33f;
    const float AboveBars = 0.06f;

    /// <summary>
    /// Number of frames between two checks: of whether the player wants to see names (NamesPause), and of the vehicle's
    /// damage settings (DamagePause).
    /// </summary>
    const int NamesPause = 5;
    const int DamagePause = 90;

    /// <summary>Number of segments in a full health bar.</summary>
    const int Pieces = 10;

    public WorldText? text;
    VehicleInfo? vehicleInfo;
    CarController? rival;

    // What the name tag shows. mechanicalDamage and realisticMechanicalDamage: whether the vehicle's owner allows damage, and
    // realistic damage. premium: whether he has the premium edition. derby: whether the tag is the health bar of a rival in a
    // derby. name: the owner's name.
    bool mechanicalDamage;
    bool realisticMechanicalDamage;
    bool premium;
    public bool derby;
    string name = "";

    /// <summary>Text of the name tag: the player's name, with symbols for his edition of the game and his damage settings.</summary>
    string label = "";
    int frames;

    /// <summary>Seconds for which the segments that a blow has cost shine white, so that it is seen to count.</summary>
    const float Shining = 0.8f;

    /// <summary>
    /// Health bars as text, indexed by the number of segments left and the number that has just been lost.
    /// </summary>
    static readonly string[,] bars = MakeBars();

    static string[,] MakeBars()
    {
        string[,] made = new string[Pieces + 1, Pieces + 1];
        for (int left = 0; left <= Pieces; left++)
        for (int lost = 0; lost <= Pieces - left; lost++)
            made[left, lost] =
                $"<color=#ff9d2e>{Bar(left)}</color><color=#ffffff>{Bar(lost)}</color><color=#5a5a5a>{Bar(Pieces - left - lost)}</color>";
        return made;

        static string Bar(int pieces) => new('|', pieces);
    }

    /// <summary>The segments left now, those left before the last blow, and the game time until which the difference shines.</summary>
    int left = Pieces;
    int leftBefore = Pieces;
    double shinesUntil;

    static bool ShowNames => Membership.Current is not { showNames: false };

    protected override void OnCreated()
    {
        text = GetInChildren<WorldText>(true);
        vehicleInfo = GetInParents<VehicleInfo>(true);
    }

    protected override void OnFirstFrame() => Refresh(vehicleInfo!.myName);

    /// <summary>Sets the player's name; the tag stays hidden above one's own vehicle.</summary>
    public void Refresh(string txt)
    {
        rival = vehicleInfo!.aiCar ? vehicleInfo.Get<CarController>() : null;
        derby = rival is { DerbyHealth: not null };
        text!.TopMargin = derby ? AboveBars : Instruments;
        name = RoomNames.CheckPremiumNameAndAddColor(txt, out premium, false);
        label = name + Badges();
        Object.Active = derby || !vehicleInfo.aiCar && !vehicleInfo.MySim();
        Write();
    }

    void Write() =>
        text!.Content =
            derby ? HealthBar()
            : ShowNames ? label
            : "";

    string Badges() =>
        (premium ? " <color=yellow><sprite name=\"star\"></color>" : "")
        + (
            !mechanicalDamage ? ""
            : realisticMechanicalDamage ? " <color=#ff3b30><sprite name=\"wrench\"></color>"
            : " <sprite name=\"wrench\">"
        );

    string HealthBar()
    {
        int now = (int)MathF.Ceiling(Pieces * (rival!.DerbyHealth ?? 0));
        if (Clock.Time > shinesUntil)
            leftBefore = left;
        if (now < left)
            shinesUntil = Clock.Time + Shining;
        left = now;
        // A wreck needs no bar.
        if (left == 0 && Clock.Time > shinesUntil)
            return "";
        return bars[left, Math.Max(0, leftBefore - left)];
    }

    protected override void OnFrame()
    {
        Vector3 place = vehicleInfo!.Position;
        Object.Position = place + new Vector3(0, derby ? BarHeight : Height, 0);
        if (Camera.Main is { } camera)
            // The name is hidden while a menu is open, because it would show through the menu.
            text!.Enabled =
                !Engine.Interface.TakesKeys
                && !vehicleInfo.spawning
                && vehicleInfo.Presence is not { IsAway: true }
                && ((camera.Position - place) with { Y = 0 }).Length() is >= TooNear and <= Reach;
        frames++;
        if (frames % DamagePause == 0)
        {
            mechanicalDamage = vehicleInfo.Health.GetMechanicalDamageAllowed();
            realisticMechanicalDamage = vehicleInfo.Health.GetRealsiticMechanicalDamageAllowed();
            label = name + Badges();
        }
        if (frames % NamesPause == 0)
            Write();
    }
}
