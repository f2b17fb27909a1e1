/*
 * Holds an engine's figures and loads its sounds and its model from resource paths on request.
 * LoadAllAudioClips goes through the sound sets and has each one turn its five paths into clips,
 * so the paths must be filled in before that call. SpawnEnginePrefab loads the model on its own
 * and doesn't depend on the sounds.
 */
namespace Vostrane.Game;

/// <summary>Engine data: its figures, its sounds and its model.</summary>
public class EngineInfo : Asset
{
    /// <summary>Engine recordings, and the engine speed at which each was made.</summary>
    [Serializable]
    public class SoundSet
    {
        public string name = "";
        public string idleClipPath = "";
        public string lowRPMThrottleClipPath = "";
        public string midRPMThrottleClipPath = "";
        public string highRPMThrottleClipPath = "";
        public string midRPMNoThrottleClipPath = "";
        public float idleRPM;
        public float lowRPMThrottle;
        public float midRPMThrottle;
        public float highRPMThrottle;
        public float midRPMNoThrottle;
        public AudioClip? idleClip;
        public AudioClip? lowRPMThrottleClip;
        public AudioClip? midRPMThrottleClip;
        public AudioClip? highRPMThrottleClip;
        public AudioClip? midRPMNoThrottleClip;

        /// <summary>
        /// Overwrites all five clips, so a second call looks up each path again and picks up paths
        /// changed since.
        /// </summary>
        public void LoadAudioClips()
        {
            idleClip = LoadClip(idleClipPath);
            lowRPMThrottleClip = LoadClip(lowRPMThrottleClipPath);
            midRPMThrottleClip = LoadClip(midRPMThrottleClipPath);
            highRPMThrottleClip = LoadClip(highRPMThrottleClipPath);
            midRPMNoThrottleClip = LoadClip(midRPMNoThrottleClipPath);
        }

        static AudioClip? LoadClip(string path) => Resources.Load<AudioClip>(path);
    }

    public DefaultAttachmentData.EngineTypes engineType;
    public DefaultAttachmentData.ForcedInductionTypes availableInductionTypes;

    /// <summary>Litres.</summary>
    public float engineVolume;
    public float minRPM;
    public float maxRPM;
    public float additionalRPMPerLevel;
    public float engineInertia;
    /// <summary>
    /// An entry may be null: LoadAllAudioClips skips it and goes on with the next. With an empty
    /// array it does nothing.
    /// </summary>
    SoundSet?[] SoundSets = [];

    /// <summary>Torque over engine speed.</summary>
    public Curve torqueCurve = new();
    string enginePrefabPath = "";

    /// <summary>A new engine model, or none.</summary>
    public GameObject? SpawnEnginePrefab()
    {
        var prefab = Resources.Load<GameObject>(enginePrefabPath);
        // Each call makes another copy, so callers don't share one model; without a prefab the
        // result is null, which callers must check.
        return prefab == null ? null : prefab.Copy();
    }

    public void LoadAllAudioClips()
    {
        foreach (SoundSet? sounds in SoundSets)
            sounds?.LoadAudioClips();
    }
}
