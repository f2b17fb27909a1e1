using System.Text;

namespace Vostrane.Game;

/// <summary>
/// Level traits that the rules need before and during a drive. They stand in the first section of the level's text.
/// </summary>
public sealed record LevelTraits
{
    public LevelId Id { get; private init; } = LevelId.Draft;

    /// <summary>The folder below content/Levels, by which texts and pictures know the level too; empty for players' levels.</summary>
    public string Folder => Id.IsBuiltIn ? Id.Name : "";

    /// <summary>
    /// Number in menus, by which records, rooms and missions know the level; 0 is for trying things out, and a level
    /// without one isn't driven in.
    /// </summary>
    public int Number { get; private init; } = -1;

    /// <summary>Vehicles are driven in the level; in the yard they are only shown.</summary>
    public bool IsDriven => Number >= 0;

    /// <summary>The level's ground exists, not only its description.</summary>
    public bool IsBuilt { get; private init; }

    /// <summary>Multiplies how deep wheels sink into soft ground.</summary>
    public float Deformation { get; private init; } = 1;

    /// <summary>Degrees Celsius.</summary>
    public float Temperature { get; private init; } = 18;

    /// <summary>How fast mud gathers on tyres.</summary>
    public float MudRate { get; private init; } = 1;

    /// <summary>Deep mud holds vehicles here, and rivals know it.</summary>
    public bool MudHolds { get; private init; } = true;

    /// <summary>Wheels stir up dust on all ground, not only on sand and snow.</summary>
    public bool IsDusty { get; private init; }

    /// <summary>Snow covers the level, and sticks to tyres from the beginning.</summary>
    public bool IsSnowy { get; private init; }

    /// <summary>The ground is as hard to bodies as stones are.</summary>
    public bool IsStony { get; private init; }

    /// <summary>Menus list the level's races and derbies only, not its single runs.</summary>
    public bool HidesRuns { get; private init; }

    /// <summary>Times on the level's drag strips are compared with everybody's.</summary>
    public bool IsRanked { get; private init; }

    /// <summary>Metres a second up to which winches can be aimed.</summary>
    public int WinchSpeed { get; private init; } = 1;

    /// <summary>Highest skill of rivals that still counts as easy here, and as middling.</summary>
    public int EasyRivals { get; private init; } = 1;
    public int MediumRivals { get; private init; } = 3;

    /// <summary>Tyres that hold on the level's ground, of which rivals choose theirs.</summary>
    public int[] RivalTyres { get; private init; } = [1];

    /// <summary>Herd animals, as models below Animals.</summary>
    public string[] Animals { get; private init; } = ["Stag", "Deer", "Deer", "Deer"];

    // Ambient sounds below Sounds/Ambience, and music tracks below Sounds/Music, the first of which begins.
    public string Air { get; private init; } = "forest";
    public string NightAir { get; private init; } = "night";
    public string[] Music { get; private init; } = ["trail", "ridge"];
    public string[] NightMusic { get; private init; } = ["embers", "ridge"];
    public string[] MissionMusic { get; private init; } = ["lowgear", "chase"];
    public string[] RaceMusic { get; private init; } = ["redline", "chase"];

    /// <summary>Level name in text ids that hold its number, such as "1Forest".</summary>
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

    /// <summary>The traits of a player's level.</summary>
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
            HidesRuns = said.Flag("hidesRuns"),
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
        // The size is read with the ground; reading it here only marks the key as known.
        said.Number("size");
        said.ReportUnknownKeys();
        return traits;
    }

    /// <summary>
    /// First section of a level's text: the lists of places that follow are long, and of no use to menus.
    /// </summary>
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
