/*
 * Holds the sounds that vehicles share, which callers reach through Instance. The crash sounds are
 * built together with the object, while the single clips are null until OnCreated calls LoadClips.
 * Callers hand a clip to PlayOneShot, which ignores null, so a missing clip is silent there and
 * raises no error. IsRepeat compares clips by reference, so it recognises a repetition only if
 * both calls pass the same clip object.
 */
namespace Vostrane.Game;

public partial class AudioOneShotManager
{
    // Sounds of crashes into hard or soft things at high or low speed, and of landings, scraping and breaking glass.
    public SoundVariants crashHiSpeed { get; } = new("Impacts/crashHiSpeed", 3);
    public SoundVariants crashSoftHiSpeed { get; } = new("Impacts/crashSoftHiSpeed", 3);
    public SoundVariants crashLowSpeed { get; } = new("Impacts/crashLowSpeed", 3);
    public SoundVariants crashSoftLowSpeed { get; } = new("Impacts/crashSoftLowSpeed", 3);
    public AudioClip? landingSmall1 { get; private set; }
    public AudioClip? landingSmall2 { get; private set; }
    public AudioClip? landingBig { get; private set; }
    public AudioClip? scrapeHard { get; private set; }
    public AudioClip? scrapeSoft { get; private set; }
    public AudioClip? glassBreak1 { get; private set; }
    public AudioClip? glassBreak2 { get; private set; }

    // Sounds that tyres make on the ground.
    public AudioClip? rocks;
    /// <summary>
    /// Like rocks, wind, winch and transmission, this is a public field without a private setter,
    /// so code outside the class can replace the clip for everyone who uses this manager.
    /// </summary>
    public AudioClip? skid;
    public AudioClip? asphaltSkid { get; private set; }
    public AudioClip? rollingNoiseGrass { get; private set; }
    public AudioClip? rollingNoiseSand { get; private set; }
    public AudioClip? rollingNoiseOffroad { get; private set; }
    public AudioClip? rollingNoiseSnow { get; private set; }
    public AudioClip? rollingNoiseMud { get; private set; }
    public AudioClip? rollingNoiseAsphalt { get; private set; }
    public AudioClip? rollingNoiseWood { get; private set; }
    public AudioClip? wading { get; private set; }

    // Sounds that the vehicle and its equipment make.
    public AudioClip? repair { get; private set; }
    public AudioClip? misfire { get; private set; }
    public AudioClip? pop { get; private set; }
    public AudioClip? fart { get; private set; }
    public AudioClip? wind;
    public AudioClip? nitrousClip { get; private set; }
    public AudioClip? brakeNoise { get; private set; }
    public AudioClip? winch;
    public AudioClip? winchLoad { get; private set; }
    public AudioClip? ropeStrain { get; private set; }
    public AudioClip? ropeSlip { get; private set; }
    public AudioClip? winchHook { get; private set; }
    /// <summary>
    /// AirHorn asks for this clip at each blow and lets it follow the vehicle. For sounds that
    /// follow an object, IsRepeat ignores the place: after a blow in frame 100, another in frame
    /// 110 is dropped, even from a different vehicle, and one in frame 111 is heard.
    /// </summary>
    public AudioClip? airHorn { get; private set; }
    public AudioClip? transmission;
    public AudioClip? startEngine { get; private set; }
    public AudioClip? shiftTrigger { get; private set; }
    public AudioClip? turboWhine { get; private set; }
    public AudioClip? turboBlowoff { get; private set; }
    public AudioClip? superchargerWhine { get; private set; }
    public AudioClip? splash { get; private set; }

    /// <summary>
    /// Fills the single clips. OnCreated calls it after the check for an existing manager, so a
    /// surplus one destroys itself without loading anything. A clip that is added above needs its
    /// own line here; otherwise it stays null and PlayOneShot skips it without a message.
    /// </summary>
    void LoadClips()
    {
        landingSmall1 = SoundBank.Load("Impacts/landingSmall1");
        landingSmall2 = SoundBank.Load("Impacts/landingSmall2");
        landingBig = SoundBank.Load("Impacts/landingBig");
        scrapeHard = SoundBank.Load("Impacts/scrapeHard");
        scrapeSoft = SoundBank.Load("Impacts/scrapeSoft");
        glassBreak1 = SoundBank.Load("Impacts/glassBreak1");
        glassBreak2 = SoundBank.Load("Impacts/glassBreak2");
        // Loaded from the folder of impacts, although it is declared with the vehicle's own
        // sounds.
        splash = SoundBank.Load("Impacts/splash");
        rocks = SoundBank.Load("Tyres/rocks");
        skid = SoundBank.Load("Tyres/skid");
        asphaltSkid = SoundBank.Load("Tyres/asphaltSkid");
        // From here on, names in the sound bank often differ from the members' names, so renaming
        // a member must leave its path alone.
        rollingNoiseGrass = SoundBank.Load("Tyres/grass");
        rollingNoiseSand = SoundBank.Load("Tyres/sand");
        rollingNoiseOffroad = SoundBank.Load("Tyres/offroad");
        rollingNoiseSnow = SoundBank.Load("Tyres/snow");
        rollingNoiseMud = SoundBank.Load("Tyres/mud");
        rollingNoiseAsphalt = SoundBank.Load("Tyres/asphalt");
        rollingNoiseWood = SoundBank.Load("Tyres/wood");
        wading = SoundBank.Load("Tyres/water");
        // The repair sound is the one clip here that comes from the interface's folder.
        repair = SoundBank.Load("Interface/upgrade1");
        misfire = SoundBank.Load("Vehicle/misfire");
        pop = SoundBank.Load("Vehicle/pop");
        fart = SoundBank.Load("Vehicle/fart");
        wind = SoundBank.Load("Vehicle/wind");
        nitrousClip = SoundBank.Load("Vehicle/nitrous");
        brakeNoise = SoundBank.Load("Vehicle/brakes");
        winch = SoundBank.Load("Vehicle/winch");
        winchLoad = SoundBank.Load("Vehicle/winchLoad");
        ropeStrain = SoundBank.Load("Vehicle/ropeStrain");
        ropeSlip = SoundBank.Load("Vehicle/ropeSlip");
        winchHook = SoundBank.Load("Vehicle/winchHook");
        airHorn = SoundBank.Load("Vehicle/airHorn");
        transmission = SoundBank.Load("Vehicle/transmission");
        startEngine = SoundBank.Load("Vehicle/starter");
        shiftTrigger = SoundBank.Load("Vehicle/shift");
        turboWhine = SoundBank.Load("Vehicle/turbo");
        turboBlowoff = SoundBank.Load("Vehicle/blowoff");
        superchargerWhine = SoundBank.Load("Vehicle/supercharger");
    }
}
