namespace Vostrane.Game;

using EngineTypes = DefaultAttachmentData.EngineTypes;

/// <summary>
/// How a vehicle model sounds: the recordings for its type of engine, with their engine speeds and volumes, as defined in
/// Sounds/vehicles.txt.
/// </summary>
public sealed class VehicleVoice
{
    /// <summary>Names of an engine's recordings. All lists of recordings have this order.</summary>
    public static readonly string[] Layers = ["idle", "off", "low", "mid", "high"];

    /// <summary>Default engine type, whose values are used for all that others don't define.</summary>
    const string Common = "I4";

    static SectionText? designs;
    static SectionText? recordings;

    readonly TextSection[] sections;

    VehicleVoice(params TextSection[] sections) => this.sections = sections;

    /// <summary>
    /// Engine speeds in revolutions per minute at which the recordings were made, in the order of <see cref="Layers"/>.
    /// </summary>
    public int[] Speeds { get; private init; } = [];

    /// <summary>Recordings in the order of <see cref="Layers"/>; null where one is missing.</summary>
    public AudioClip?[] Clips { get; private init; } = [];

    /// <summary>Recordings without a muffler, in the order of <see cref="Layers"/>; empty if the engine has none.</summary>
    public AudioClip?[] OpenClips { get; private init; } = [];

    /// <summary>Sound filter that sets the model apart from others with the same type of engine.</summary>
    public Timbre? Timbre { get; private init; }

    /// <summary>The same for the engine itself: an upgraded one sounds deeper.</summary>
    public Timbre? EngineTimbre { get; private init; }

    public float Volume(string layer) => Find(layer).Number(layer, 0.35f);

    public float Number(string key, float fallback) => Find(key).Number(key, fallback);

    public Vector2 Pair(string key, Vector2 fallback) => Find(key).Pair(key, fallback);

    /// <summary>How the engine idles if it does so unevenly, like one with a sharp camshaft; null if it idles evenly.</summary>
    public EngineLopeProfile? Cam =>
        Enum.TryParse(Find("cam").Text("cam"), out EngineLopeProfile cam) ? cam : null;

    TextSection Find(string key) =>
        Array.Find(sections, section => section.Has(key)) ?? sections[^1];

    /// <summary>Volume factor of the engine while it pulls; upgraded engines are louder.</summary>
    public float Strength { get; private init; } = 1;

    // An engine sounds stronger with each upgrade level: louder, and by some decibels deeper around DeepTone hertz.
    const float LouderPerLevel = 0.03f;
    const float DeeperPerLevel = 1.2f;
    const float DeepTone = 140;

    /// <summary>How a vehicle of a model sounds with its type of engine, at an upgrade level from 0 to 7.</summary>
    public static VehicleVoice For(int model, EngineTypes engine, float level)
    {
        designs ??= Read("vehicles");
        recordings ??= Read("Engines/recorded");
        string type = engine.ToString();
        TextSection speeds = recordings.Section(type);
        bool open = engine != EngineTypes.EV;
        TextSection own = designs.Section(model.ToString());
        Timbre? body = own.Has("boom")
            ? new(own.Vector("boom"), own.Vector("ring"), own.Number("treble", 20000))
            : null;
        return new VehicleVoice(own, designs.Section(type), designs.Section(Common))
        {
            Strength = 1 + LouderPerLevel * level,
            Timbre = body,
            EngineTimbre =
                level > 0 && open
                    ? (body ?? new(new(DeepTone, 0, 1), new(1500, 0, 1), 20000)) with
                    {
                        Depth = new(DeepTone, DeeperPerLevel * level, 0.5f),
                    }
                    : body,
            Speeds = [.. Layers.Select(layer => speeds.Integer(layer, 3000))],
            Clips = [.. Layers.Select(layer => SoundBank.Load($"Engines/{type}/{layer}"))],
            OpenClips = open
                ? [.. Layers.Select(layer => SoundBank.Load($"Engines/{type}/{layer}Open"))]
                : [],
        };
    }

    static SectionText Read(string name)
    {
        string path = Path.Combine(Resources.Folder, "Sounds", name + ".txt");
        SectionText text = SectionText.Read(path, $"Sounds/{name}.txt");
        text.Problems.ForEach(Log.Error);
        return text;
    }
}
