/*
 * Copies the selected car's drivetrain and controller state to the gauges each frame, and leaves
 * them as they are while no car is selected. The speed, unit and gear texts are rewritten only
 * when they differ from the values remembered as shown. ShowSpeed also stores the rounded speed in
 * StartGame.
 */
namespace Vostrane.Game;

/// <summary>Keeps the driving screen's gauges on what the player's vehicle does.</summary>
public partial class DashBoard : BaseComponent
{
    /// <summary>Text ids of the small lamps, in the order of <see cref="lamps"/>.</summary>
    public static readonly string[] Lamps =
    [
        "LampLow",
        "LampDiff",
        "LampHandbrake",
        "LampABS",
        "LampTCS",
        "LampESP",
    ];

    public Dial? dial;
    public Needle? needle;
    public Text speedText = null!;
    public Text unitText = null!;
    public Text gearText = null!;
    public List<Text> lamps = [];
    float shownRpm;
    int shownSpeed = -1;
    int shownGear = int.MinValue;
    /// <summary>
    /// Null differs from both settings, so the first update writes the unit.
    /// </summary>
    bool? miles;

    protected override void OnFrame()
    {
        if (
            GameObject.FindByTag("CarCol") is not { } game
            || game.Get<StartGame>() is not { selectedCar: { } car } start
            || car == null
        )
            return;
        Drivetrain d = car.Get<Drivetrain>()!;
        if (dial!.Most != Thousands(d.maxRPM))
            (dial.Most, dial.Step, dial.RedFrom) = (
                Thousands(d.maxRPM),
                1,
                d.maxRPM * 0.92f / 1000
            );
        // Closes part of the gap each frame, 28% at 0.02 seconds; the clamp keeps a long frame
        // from overshooting.
        shownRpm += (d.rpm - shownRpm) * Maths.Clamp01(14 * Clock.Delta);
        needle!.Object.LocalEulerAngles = new Vector3(0, 0, dial.AngleOf(shownRpm / 1000));
        ShowSpeed(d, start);
        ShowGear(d);
        CarController driver = d.carController!;
        Light(0, d.lowGearEngaged);
        Light(1, d.lockedDiffs);
        Light(2, driver.handbrakeInput > 0.5f);
        Light(3, driver.ABSTriggered);
        Light(4, driver.TCSTriggered);
        Light(5, driver.ESPTriggered);
    }

    /// <summary>
    /// Leaves at least 300 rpm above the maximum: 6000 gives 7, 6800 gives 8.
    /// </summary>
    static float Thousands(float rpm) => MathF.Ceiling(rpm / 1000 + 0.3f);

    void ShowSpeed(Drivetrain d, StartGame start)
    {
        bool imperial = Preferences.GetBool("imperial");
        int speed = Maths.Round(d.velo * (imperial ? 2.237f : 3.6f));
        start.speed = speed;
        if (speed != shownSpeed)
            speedText.Content = speed.ToString();
        shownSpeed = speed;
        if (miles != imperial)
            unitText.Content = imperial ? "MPH" : "KM/H";
        miles = imperial;
    }

    void ShowGear(Drivetrain d)
    {
        // Packs gear and range into one number, so that a change of range alone also refreshes the
        // text: second gear is 4 in high range, 5 in low.
        int gear = (d.gear - d.neutral) * 2 + (d.lowGearEngaged ? 1 : 0);
        if (gear == shownGear)
            return;
        shownGear = gear;
        int number = d.gear - d.neutral;
        gearText.Content =
            number == 0 ? "N"
            : number < 0 ? "R"
            : d.lowGearEngaged ? $"{number}L"
            : $"{number}H";
    }

    void Light(int lamp, bool on) => lamps[lamp].Tone = on ? Tone.Accent : Tone.Quiet;
}
