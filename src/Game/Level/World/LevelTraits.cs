using System.Text;

namespace Vostrane.Game;

/// <summary>
/// A level's settings, such as its number, temperature and music. They are read from the first section of the level file,
/// without loading the rest.
/// </summary>
public sealed record LevelTraits
{
    public LevelId Id { get; private init; } = LevelId.Draft;

    /// <summary>Folder name below content/Levels, which texts and images of the level also use; empty for players' levels.</summary>
    public string Folder => Id.IsBuiltIn ? Id.Name : "";

    /// <summary>
    /// Level number in menus, records, rooms and missions. 0 is the proving ground; negative if the level isn't driven in.
    /// </summary>
    public int Number { get; private init; } = -1;

    /// <summary>
    /// Whether vehicles can be driven in the level. They can't in the yard, the scene behind the menu, where they are only
    /// shown.
    /// </summary>
    public bool IsDriven => Number >= 0;

    /// <summary>Whether the level can be loaded: its folder has the heights of the ground, and not only a description.</summary>
    public bool IsBuilt { get; private init; }

    /// <summary>Multiplies how deep wheels sink into soft ground.</summary>
    public float Deformation { get; private init; } = 1;

    /// <summary>Air temperature in degrees Celsius.</summary>
    public float Temperature { get; private init; } = 18;

    /// <summary>Factor for how fast mud gathers on tyres.</summary>
    public float MudRate { get; private init; } = 1;

    /// <summary>
    /// Whether deep mud can hold vehicles back in this level. Only then do rivals use low gear in mud and free themselves
    /// from it.
    /// </summary>
    public bool MudHolds { get; private init; } = true;

    /// <summary>Whether wheels raise dust on all kinds of ground, not only on sand and snow.</summary>
    public bool IsDusty { get; private init; }

    /// <summary>Whether the level is covered by snow, which sticks to tyres from the beginning.</summary>
    public bool IsSnowy { get; private init; }

    /// <summary>Whether falling on the ground damages a vehicle as much as hitting a stone.</summary>
    public bool IsStony { get; private init; }

    /// <summary>Whether times on the level's drag strips are compared with those of all players.</summary>
    public bool IsRanked { get; private init; }

    /// <summary>Speed of the vehicle in metres a second up to which a winch can be aimed.</summary>
    public int WinchSpeed { get; private init; } = 1;

    /// <summary>
    /// In the list of missions, rivals up to this skill level are labelled as easy, and those up to <see
    /// cref="MediumRivals"/> as medium.
    /// </summary>
    public int EasyRivals { get; private init; } = 1;
    public int MediumRivals { get; private init; } = 3;

    /// <summary>
    /// How hard rivals of this skill are to beat here, on a scale that is the same in every level and follows the word that players
    /// read: easy races are below 1.5, medium ones at 2, hard ones from 3 on.
    /// </summary>
    public float HardnessOf(int skill) =>
        skill <= EasyRivals ? 1.5f * skill / (EasyRivals + 1)
        : skill <= MediumRivals ? 2
        : 2.5f + 0.5f * (skill - MediumRivals);

    /// <summary>Tyre models with enough grip for the level's ground; rivals use one of them.</summary>
    public int[] RivalTyres { get; private init; } = [1];

    /// <summary>Models of the herd animals in the level, from the Animals folder.</summary>
    public string[] Animals { get; private init; } = ["Stag", "Deer", "Deer", "Deer"];

    // Names of the level's sound files. Air and NightAir: background sounds by day and at night, from Sounds/Ambience. The
    // others: lists of music tracks from Sounds/Music, each of which begins with its first track.
    public string Air { get; private init; } = "forest";
    public string NightAir { get; private init; } = "night";
    public string[] Music { get; private init; } = ["trail", "ridge"];
    public string[] NightMusic { get; private init; } = ["embers", "ridge"];
    public string[] MissionMusic { get; private init; } = ["lowgear", "chase"];
    public string[] RaceMusic { get; private init; } = ["redline", "chase"];

    /// <summary>The level's name as used in text ids: its number and folder, such as "1Forest".</summary>
    public string TextId => Number + Folder;

    public static LevelTraits Read(string folder)
    {
        string name = Path.GetFileName(folder);
        string file = Path.Combine(folder, "level.txt");
        SectionText text = SectionText.Parse(FirstSection(file), $"{name}/level.txt");
        TextSection said = text.Section("level");
        LevelTraits traits = Read(text, said) with
        {
            Id = LevelId.BuiltIn(name),
            IsBuilt = File.Exists(Path.Combine(folder, "heights.bin")),
        };
        foreach (string problem in text.Problems)
            Log.Warning(problem);
        return traits;
    }

    /// <summary>Reads the settings from a level made by a player.</summary>
    public static LevelTraits Of(LevelFile level, LevelId id)
    {
        SectionText text = SectionText.Parse(
            "[level]\n" + string.Join('\n', level.Traits),
            level.Name
        );
        return Read(text, text.Section("level")) with
        {
            Id = id,
            IsBuilt = true,
            Number = LevelList.PlayersLevelNumber,
        };
    }

    static LevelTraits Read(SectionText text, TextSection said)
    {
        LevelTraits missing = new();
        LevelTraits traits = new()
        {
            Number = said.Integer("number", missing.Number),
            Deformation = said.Number("deform", missing.Deformation),
            Temperature = said.Number("temperature", missing.Temperature),
            MudRate = said.Number("mudRate", missing.MudRate),
            MudHolds = said.Flag("mudHolds", missing.MudHolds),
            IsDusty = said.Flag("dusty"),
            IsSnowy = said.Flag("snowy"),
            IsStony = said.Flag("stony"),
            IsRanked = said.Flag("ranked"),
            WinchSpeed = said.Integer("winchSpeed", missing.WinchSpeed),
            EasyRivals = said.Integer("easyRivals", missing.EasyRivals),
            MediumRivals = said.Integer("mediumRivals", missing.MediumRivals),
            RivalTyres = Numbers(text, said, "rivalTyres") ?? missing.RivalTyres,
            Animals = Words(said, "animals") ?? missing.Animals,
            Air = said.Text("air", missing.Air),
            NightAir = said.Text("nightAir", missing.NightAir),
            Music = Words(said, "music") ?? missing.Music,
            NightMusic = Words(said, "nightMusic") ?? missing.NightMusic,
            MissionMusic = Words(said, "missionMusic") ?? missing.MissionMusic,
            RaceMusic = Words(said, "raceMusic") ?? missing.RaceMusic,
        };
        // The level's size is read elsewhere, together with the ground. Reading it here only keeps it from being reported as
        // an unknown key.
        said.Number("size");
        said.ReportUnknownKeys();
        return traits;
    }

    /// <summary>Reads only the first section of a level file. Menus don't need the long lists of positions after it.</summary>
    static string FirstSection(string file)
    {
        StringBuilder head = new();
        int sections = 0;
        if (File.Exists(file))
            foreach (string line in File.ReadLines(file))
            {
                if (line.StartsWith('[') && ++sections > 1)
                    break;
                head.AppendLine(line);
            }
        return head.ToString();
    }

    static string[]? Words(TextSection said, string key) =>
        said.Has(key) ? said.Text(key).Split(' ', StringSplitOptions.RemoveEmptyEntries) : null;

    static int[]? Numbers(SectionText text, TextSection said, string key)
    {
        if (Words(said, key) is not { Length: > 0 } words)
            return null;
        int[] numbers = new int[words.Length];
        for (int i = 0; i < words.Length; i++)
            if (!int.TryParse(words[i], out numbers[i]))
            {
                text.Report(said.Line, $"{key} must be whole numbers, not \"{said.Text(key)}\"");
                return null;
            }
        return numbers;
    }
}
