namespace Vostrane.Game;

public partial class AudioOneShotManager
{
    // Impacts, by what was hit and how hard.
    public AudioClip? crashHiSpeed;
    public AudioClip? crashSoftHiSpeed;
    public AudioClip? crashLowSpeed;
    public AudioClip? crashSoftLowSpeed;
    public AudioClip? landingSmall1;
    public AudioClip? landingSmall2;
    public AudioClip? landingBig;
    public AudioClip? scrapeHard;
    public AudioClip? scrapeSoft;
    public AudioClip? glassBreak1;
    public AudioClip? glassBreak2;

    // Tyres.
    public AudioClip? rocks;
    public AudioClip? skid;
    public AudioClip? asphaltSkid;
    public AudioClip? rollingNoiseGrass;
    public AudioClip? rollingNoiseSand;
    public AudioClip? rollingNoiseOffroad;
    public AudioClip? rollingNoiseSnow;
    public AudioClip? rollingNoiseMud;
    public AudioClip? rollingNoiseAsphalt;
    public AudioClip? wading;

    // The vehicle itself.
    public AudioClip? repair;
    public AudioClip? misfire;
    public AudioClip? fart;
    public AudioClip? wind;
    public AudioClip? nitrousClip;
    public AudioClip? brakeNoise;
    public AudioClip? winch;
    public AudioClip? winchLoad;
    public AudioClip? ropeStrain;
    public AudioClip? ropeSlip;
    public AudioClip? winchHook;
    public AudioClip? airHorn;
    public AudioClip? transmission;
    public AudioClip? startEngine;
    public AudioClip? shiftTrigger;
    public AudioClip? turboWhine;
    public AudioClip? turboBlowoff;
    public AudioClip? superchargerWhine;
    public AudioClip? splash;

    void LoadClips()
    {
        crashHiSpeed = SoundBank.Load("Impacts/crashHiSpeed");
        crashSoftHiSpeed = SoundBank.Load("Impacts/crashSoftHiSpeed");
        crashLowSpeed = SoundBank.Load("Impacts/crashLowSpeed");
        crashSoftLowSpeed = SoundBank.Load("Impacts/crashSoftLowSpeed");
        landingSmall1 = SoundBank.Load("Impacts/landingSmall1");
        landingSmall2 = SoundBank.Load("Impacts/landingSmall2");
        landingBig = SoundBank.Load("Impacts/landingBig");
        scrapeHard = SoundBank.Load("Impacts/scrapeHard");
        scrapeSoft = SoundBank.Load("Impacts/scrapeSoft");
        glassBreak1 = SoundBank.Load("Impacts/glassBreak1");
        glassBreak2 = SoundBank.Load("Impacts/glassBreak2");
        splash = SoundBank.Load("Impacts/splash");
        rocks = SoundBank.Load("Tyres/rocks");
        skid = SoundBank.Load("Tyres/skid");
        asphaltSkid = SoundBank.Load("Tyres/asphaltSkid");
        rollingNoiseGrass = SoundBank.Load("Tyres/grass");
        rollingNoiseSand = SoundBank.Load("Tyres/sand");
        rollingNoiseOffroad = SoundBank.Load("Tyres/offroad");
        rollingNoiseSnow = SoundBank.Load("Tyres/snow");
        rollingNoiseMud = SoundBank.Load("Tyres/mud");
        rollingNoiseAsphalt = SoundBank.Load("Tyres/asphalt");
        wading = SoundBank.Load("Tyres/water");
        repair = SoundBank.Load("Interface/upgrade1");
        misfire = SoundBank.Load("Vehicle/misfire");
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
