using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Vostrane.Engine;

/// <summary>
/// A level as described by its files: plain data, before any objects are created. If a file is missing or damaged, this is
/// noted in <see cref="Problems"/>, and the level gets flat ground, a single ground layer or no plants instead.
/// </summary>
public sealed class LevelFile
{
    /// <summary>Length of the square ground's sides in metres. One corner lies at the world's origin.</summary>
    public float Size { get; set; } = 1024;

    const int DefaultHeightSide = 2049;
    const int DefaultSurfaceSide = 1024;
    const int MaximumLayers = 8;

    /// <summary>Name of the level's folder.</summary>
    public string Name { get; }

    public List<string> Problems { get; } = [];

    /// <summary>Whether the ground's heights, its layers or the plants could not be read.</summary>
    public bool IsDamaged { get; private set; }

    /// <summary>
    /// The level's settings, such as its temperature and music, each as <c>key = value</c>. The game's LevelTraits class
    /// interprets them.
    /// </summary>
    public List<string> Traits { get; } = [];

    /// <summary>Ground heights in metres, row by row from z = 0, x runs fastest.</summary>
    public GroundHeights Heights { get; set; } = new(0);

    /// <summary>Number of heights in a row, which is also the number of rows.</summary>
    public int HeightSide => Heights.Side;

    /// <summary>For each ground layer, its weight (0 to 255) in every cell of the ground, in the same order as the heights.</summary>
    public LayerWeights[] Surfaces { get; set; } = [];

    /// <summary>Number of ground layer cells in a row, which is also the number of rows.</summary>
    public int SurfaceSide { get; set; }

    public List<GroundLayer> Layers { get; } = [];
    public List<ScatterKind> Scatter { get; } = [];
    public LevelLight Day { get; set; } = new();
    public LevelLight Night { get; set; } = LevelLight.Moonlight;

    /// <summary>Light of the lamps inside buildings, by the name of the building's model.</summary>
    public Dictionary<string, LevelLight> Rooms { get; } = [];

    /// <summary>Starting points of vehicles, one for each player in a multiplayer room.</summary>
    public List<LevelPoint> Starts { get; } = [];

    /// <summary>
    /// Points other than starting points, by name: "crowd" holds the places of spectators, "masts" those of lamp masts.
    /// </summary>
    public Dictionary<string, List<LevelPoint>> Points { get; } = [];

    /// <summary>
    /// All water in the level, as boxes: lakes, ponds and rivers. A river consists of several boxes, whose Kind is "river".
    /// </summary>
    public List<LevelVolume> Waters { get; } = [];

    public List<LevelRiver> Rivers { get; } = [];

    /// <summary>Areas of mud, in which wheels leave ruts.</summary>
    public List<LevelVolume> Muds { get; } = [];

    /// <summary>Areas lit by floodlights at night.</summary>
    public List<LevelVolume> Floodlit { get; } = [];

    /// <summary>
    /// Areas with a special rule, such as a ban on winching, a derby or the finish. Each area's Kind names its rule.
    /// </summary>
    public List<LevelVolume> Zones { get; } = [];

    public List<LevelPlace> Places { get; } = [];

    /// <summary>Roads that are laid on the ground after loading.</summary>
    public List<LevelRoad> Roads { get; } = [];

    /// <summary>Areas that are filled with plants after loading.</summary>
    public List<PlantArea> Areas { get; } = [];

    /// <summary>The folder or file from which the level was read; null for a new one.</summary>
    ILevelSource? source;

    public LevelFile(string name) => Name = name;

    LevelFile(ILevelSource source)
        : this(source.Name) => this.source = source;

    public static LevelFile Read(string folder) => Read(new LevelFolder(folder));

    /// <summary>
    /// Reads a level packed into a single file, as players keep theirs. An invalid file ends in an
    /// <see cref="InvalidDataException"/>.
    /// </summary>
    public static LevelFile Read(string name, byte[] package) =>
        Read(new PackedLevel(name, package));

    public static LevelFile Read(ILevelSource source)
    {
        var level = new LevelFile(source);
        // The order matters. The text file gives some positions relative to the ground, so the heights must be known; it also
        // lists the ground layers, which the surfaces refer to.
        level.ReadHeights();
        level.ReadText(level.Text("level") ?? SectionText.Parse("", $"{level.Name}/level.txt"));
        level.ReadSurfaces();
        level.ReadScatter();
        return level;
    }

    /// <summary>Another text file of the level, such as "missions"; null if the level has none of this name.</summary>
    public SectionText? Text(string name) =>
        source?.Read(name + ".txt") is { } content
            ? SectionText.Parse(
                Encoding.UTF8.GetString(content.Span).TrimStart('\uFEFF'),
                $"{Name}/{name}.txt"
            )
            : null;

    ReadOnlySpan<byte> Part(string name, int usualSize) =>
        (
            source?.Read(name, usualSize) ?? throw new InvalidDataException("the level lacks it")
        ).Span;

    /// <summary>
    /// Makes a copy of the level with its own heights, ground layers and lists. Driving changes the copy's ground and leaves
    /// the original unchanged.
    /// </summary>
    public LevelFile Copy() => Copy(Name, source).WithOwnGround();

    /// <summary>
    /// Makes a copy that still shares the ground with this level. That takes no time, and <see cref="WithOwnGround"/> can do
    /// the rest on another thread.
    /// </summary>
    public LevelFile CopyOnSameGround() => Copy(Name, source);

    /// <summary>Replaces heights and ground layers that are shared with another level by copies. Returns this level.</summary>
    public LevelFile WithOwnGround()
    {
        Heights = Heights.Copy();
        Surfaces = [.. Surfaces.Select(static weights => weights.Copy())];
        return this;
    }

    /// <summary>
    /// Makes a new level under another name, with copies of this level's ground, plants and objects. The missions aren't
    /// copied.
    /// </summary>
    public LevelFile CopyAs(string name) => Copy(name, null).WithOwnGround();

    LevelFile Copy(string called, ILevelSource? from)
    {
        var copy = new LevelFile(called)
        {
            source = from,
            Size = Size,
            Heights = Heights,
            SurfaceSide = SurfaceSide,
            Surfaces = Surfaces,
            Day = Day,
            Night = Night,
        };
        copy.Traits.AddRange(Traits);
        copy.Layers.AddRange(Layers);
        copy.Scatter.AddRange(Scatter);
        foreach (var (name, light) in Rooms)
            copy.Rooms[name] = light;
        copy.Starts.AddRange(Starts);
        foreach (var (name, points) in Points)
            copy.Points[name] = [.. points];
        copy.Waters.AddRange(Waters);
        copy.Rivers.AddRange(Rivers);
        copy.Muds.AddRange(Muds);
        copy.Floodlit.AddRange(Floodlit);
        copy.Zones.AddRange(Zones);
        copy.Places.AddRange(Places);
        copy.Roads.AddRange(Roads);
        copy.Areas.AddRange(Areas);
        return copy;
    }

    /// <summary>
    /// The ground's height at a point, on the same triangles that wheels touch. Beyond the border, the height at the border.
    /// </summary>
    public float HeightAt(float x, float z)
    {
        float cells = (HeightSide - 1) / Size;
        x = Math.Clamp(x * cells, 0, HeightSide - 1);
        z = Math.Clamp(z * cells, 0, HeightSide - 1);
        int column = Math.Min((int)x, HeightSide - 2);
        int row = Math.Min((int)z, HeightSide - 2);
        return GroundCell.Height(Heights, column, row, x - column, z - row);
    }

    /// <summary>Height of the water's surface above a point of the ground; null if the ground is dry there.</summary>
    public float? WaterAt(float x, float z)
    {
        float ground = HeightAt(x, z);
        foreach (LevelVolume box in Waters)
        {
            if (ground >= box.Position.Y)
                continue;
            Vector3 at = Vector3.Transform(
                new Vector3(x, 0, z) - box.Position,
                Angles.ToRotation(0, -box.Heading, 0)
            );
            if (MathF.Abs(at.X) < box.Size.X / 2 && MathF.Abs(at.Z) < box.Size.Z / 2)
                return box.Position.Y;
        }
        return null;
    }

    /// <summary>The ground layer that covers most of the ground at a point.</summary>
    public GroundLayer LayerAt(float x, float z)
    {
        int column = Math.Clamp((int)(x / Size * SurfaceSide), 0, SurfaceSide - 1);
        int row = Math.Clamp((int)(z / Size * SurfaceSide), 0, SurfaceSide - 1);
        int cell = row * SurfaceSide + column;
        int most = 0;
        for (int i = 1; i < Surfaces.Length; i++)
            if (Surfaces[i][cell] > Surfaces[most][cell])
                most = i;
        return Layers[most];
    }

    void ReadHeights()
    {
        try
        {
            var data = Part("heights.bin", 12 + 2 * DefaultHeightSide * DefaultHeightSide);
            int side = BinaryPrimitives.ReadInt32LittleEndian(data);
            float lowest = BinaryPrimitives.ReadSingleLittleEndian(data[4..]);
            float highest = BinaryPrimitives.ReadSingleLittleEndian(data[8..]);
            int count = side * side;
            if (side is < 2 or > 4097 || data.Length != 12 + 2 * count || !(lowest <= highest))
                throw new InvalidDataException(
                    $"{data.Length} bytes don't hold {side} x {side} heights"
                );

            // Each height is stored as its difference from the one on its left; the first height of a row, as its difference
            // from the first one of the row before. All low bytes come first, then all high bytes.
            var low = data.Slice(12, count);
            var high = data.Slice(12 + count, count);
            var heights = new GroundHeights(side);
            float step = (highest - lowest) / ushort.MaxValue;
            ushort first = 0;
            for (int row = 0, i = 0; row < side; row++)
            {
                ushort value = first;
                for (int column = 0; column < side; column++, i++)
                {
                    value += (ushort)(low[i] | high[i] << 8);
                    if (column == 0)
                        first = value;
                    heights[row * heights.Row + column] = lowest + value * step;
                }
            }
            Heights = heights;
        }
        catch (Exception error) when (IsDamage(error))
        {
            Report("heights.bin", error);
            Heights = new GroundHeights(DefaultHeightSide);
        }
    }

    void ReadSurfaces()
    {
        try
        {
            var data = Part(
                "surfaces.bin",
                8 + MaximumLayers * DefaultSurfaceSide * DefaultSurfaceSide
            );
            int side = BinaryPrimitives.ReadInt32LittleEndian(data);
            int layers = BinaryPrimitives.ReadInt32LittleEndian(data[4..]);
            if (
                side is < 1 or > 4096
                || layers is < 1 or > MaximumLayers
                || data.Length != 8 + side * side * layers
            )
                throw new InvalidDataException(
                    $"{data.Length} bytes don't hold {layers} layers of {side} x {side}"
                );
            if (layers != Layers.Count)
                throw new InvalidDataException(
                    $"{layers} layers, but level.txt describes {Layers.Count}"
                );
            SurfaceSide = side;
            Surfaces = new LayerWeights[layers];
            for (int i = 0; i < layers; i++)
                Surfaces[i] = new LayerWeights(data.Slice(8 + i * side * side, side * side));
        }
        catch (Exception error) when (IsDamage(error))
        {
            Report("surfaces.bin", error);
            SurfaceSide = DefaultSurfaceSide;
            byte[] cells = new byte[SurfaceSide * SurfaceSide];
            Surfaces = [.. Layers.Select(_ => new LayerWeights(cells))];
            cells.AsSpan().Fill(byte.MaxValue);
            Surfaces[0] = new LayerWeights(cells);
        }
    }

    void ReadScatter()
    {
        try
        {
            var data = Part("scatter.bin", 2 << 20);
            int kinds = BinaryPrimitives.ReadInt32LittleEndian(data);
            data = data[4..];
            for (int i = 0; i < kinds; i++)
            {
                int length = BinaryPrimitives.ReadInt32LittleEndian(data);
                string model = Encoding.UTF8.GetString(data.Slice(4, length));
                data = data[(4 + length)..];
                int count = BinaryPrimitives.ReadInt32LittleEndian(data);
                int bytes = checked(count * Marshal.SizeOf<ScatterPiece>());
                Scatter.Add(
                    new ScatterKind(
                        model,
                        MemoryMarshal.Cast<byte, ScatterPiece>(data.Slice(4, bytes)).ToArray()
                    )
                );
                data = data[(4 + bytes)..];
            }
        }
        catch (Exception error) when (IsDamage(error))
        {
            Report("scatter.bin", error);
        }
    }

    void ReadText(SectionText text)
    {
        foreach (var section in text.Sections)
        {
            var words = section.Name.Split(' ', 2);
            string detail = words.Length > 1 ? words[1] : "";
            switch (words[0])
            {
                case "level":
                    Size = Math.Clamp(section.Number("size", Size), 16, 4096);
                    Traits.AddRange(
                        section
                            .Entries()
                            .Where(static entry => entry.Key != "size")
                            .Select(static entry => $"{entry.Key} = {entry.Value}")
                    );
                    break;
                case "light" when detail == "day":
                    Day = ReadLight(section, Day);
                    break;
                case "light" when detail == "night":
                    Night = ReadLight(section, Night);
                    break;
                case "light" when detail != "":
                    Rooms[detail] = ReadLight(section, new LevelLight());
                    break;
                case "layer" when detail != "" && Layers.Count < MaximumLayers:
                    Layers.Add(ReadLayer(section, detail));
                    break;
                case "start":
                    Starts.AddRange(ReadPoints(text, section));
                    break;
                case "points" when detail != "":
                    if (!Points.TryAdd(detail, ReadPoints(text, section)))
                        text.Report(section.Line, $"the points \"{detail}\" are there twice");
                    break;
                case "water":
                    ReadVolumes(text, section, "water", Waters);
                    break;
                case "river":
                    ReadRiver(text, section);
                    break;
                case "mud":
                    ReadVolumes(text, section, "mud", Muds);
                    break;
                case "floodlight":
                    ReadVolumes(text, section, "floodlight", Floodlit);
                    break;
                case "zone" when detail != "":
                    ReadVolumes(text, section, detail, Zones);
                    break;
                case "place":
                    ReadPlaces(text, section, detail);
                    break;
                case "road":
                    ReadRoad(text, section, detail);
                    break;
                case "plants":
                    ReadAreas(text, section);
                    break;
                default:
                    text.Report(section.Line, $"a level has no section [{section.Name}]");
                    break;
            }
        }
        if (Layers.Count == 0)
        {
            text.Report(0, "describes no ground layer");
            Layers.Add(ReadLayer(text.Section("layer dirt"), "dirt"));
        }
        Problems.AddRange(text.Problems);
    }

    static LevelLight ReadLight(TextSection section, LevelLight missing)
    {
        var light = new LevelLight
        {
            SunHeading = section.Number("sunHeading", missing.SunHeading),
            SunHeight = section.Number("sunHeight", missing.SunHeight),
            Sun = section.Colour("sun", missing.Sun),
            Zenith = section.Colour("zenith", missing.Zenith),
            Horizon = section.Colour("horizon", missing.Horizon),
            Ground = section.Colour("ground", missing.Ground),
            Fog = section.Colour("fog", missing.Fog),
            FogDensity = section.Number("fogDensity", missing.FogDensity),
            FogBase = section.Number("fogBase", missing.FogBase),
            FogFade = section.Number("fogFade", missing.FogFade),
            Clouds = section.Number("clouds", missing.Clouds),
            CloudShade = section.Number("cloudShade", missing.CloudShade),
            Stars = section.Number("stars", missing.Stars),
            Aurora = section.Number("aurora", missing.Aurora),
            Exposure = section.Number("exposure", missing.Exposure),
            Unlit = section.Number("unlit", missing.Unlit),
            Lamps = section.Colour("lamps", missing.Lamps),
            Shade = section.Number("shade", missing.Shade),
        };
        section.ReportUnknownKeys();
        return light;
    }

    static GroundLayer ReadLayer(TextSection section, string name)
    {
        var layer = new GroundLayer
        {
            Name = name,
            Texture = section.Text("texture", $"Ground/{name}"),
            Tile = section.Number("tile", 4),
            Surface = section.Text("surface", "offroad"),
            Deform = section.Number("deform"),
            Rut = section.Number("rut", 0.6f),
            Dust = section.Colour("dust", new Vector3(0.5f, 0.45f, 0.4f)),
            Grass = section.Number("grass"),
            GrassHeight = section.Number("grassHeight", 0.3f),
            GrassColour = section.Colour("grassColour", new Vector3(0.2f, 0.3f, 0.1f)),
        };
        section.ReportUnknownKeys();
        return layer;
    }

    List<LevelPoint> ReadPoints(SectionText text, TextSection section)
    {
        var points = new List<LevelPoint>();
        foreach (var (number, line) in section.Lines)
        {
            var words = Words(line);
            if (words.Length is 4 or 5 && TryNumbers(words, 0, out var n))
                points.Add(
                    new LevelPoint(new Vector3(n[0], n[1], n[2]), n[3], n.Length > 4 ? n[4] : 0)
                );
            else
                text.Report(number, $"\"{line}\" is not x y z heading, with a pitch or without");
        }
        return points;
    }

    void ReadVolumes(SectionText text, TextSection section, string kind, List<LevelVolume> volumes)
    {
        foreach (var (number, line) in section.Lines)
        {
            var words = Words(line);
            if (
                words.Length >= 7
                && TryNumbers(words[..7], 0, out var n)
                && TryValues(words[7..], out var values)
            )
                volumes.Add(
                    new LevelVolume(
                        kind,
                        new Vector3(n[0], n[1], n[2]),
                        new Vector3(n[3], n[4], n[5]),
                        n[6],
                        values
                    )
                );
            else
                text.Report(
                    number,
                    $"\"{line}\" is not x y z width depth length heading key=value ..."
                );
        }
    }

    const float RiverDepth = 4;

    /// <summary>
    /// Reads a river. Each line holds one of its points (x, y, z and the river's width there), from the source downwards.
    /// Settings of the form key=value may follow, and count for the whole river.
    /// </summary>
    void ReadRiver(SectionText text, TextSection section)
    {
        var points = new List<RiverPoint>();
        KeyValuePair<string, string>[] all = [];
        foreach (var (number, line) in section.Lines)
        {
            var words = Words(line);
            if (
                words.Length >= 4
                && TryNumbers(words[..4], 0, out var n)
                && TryValues(words[4..], out var values)
            )
            {
                points.Add(new RiverPoint(new Vector3(n[0], n[1], n[2]), n[3]));
                all = [.. all, .. values];
            }
            else
                text.Report(number, $"\"{line}\" is not x y z width key=value ...");
        }
        Rivers.Add(new LevelRiver(points, all));
        FillRivers();
    }

    /// <summary>Calculates anew which areas the rivers cover with water. Call this after rivers were added or removed.</summary>
    public void FillRivers()
    {
        Waters.RemoveAll(static water => water.Kind == "river");
        foreach (LevelRiver river in Rivers)
            Waters.AddRange(river.Reaches("river", RiverDepth));
    }

    void ReadRoad(SectionText text, TextSection section, string detail)
    {
        string[] words = Words(detail);
        if (
            words.Length != 2
            || !Enum.TryParse(words[0], true, out RoadNodeType type)
            || !Enum.IsDefined(type)
            || !int.TryParse(words[1], out int look)
            || look is < 0 or >= LevelRoad.Looks
        )
        {
            text.Report(section.Line, $"[{section.Name}] is not [road primary|dirt 0..7]");
            return;
        }
        LevelRoad road = new(type, look, []);
        foreach (var (number, line) in section.Lines)
            if (Words(line) is { Length: 3 } point && TryNumbers(point, 0, out var n))
                road.Points.Add(new Vector3(n[0], n[1], n[2]));
            else
                text.Report(number, $"\"{line}\" is not x y z");
        Roads.Add(road);
    }

    void ReadAreas(SectionText text, TextSection section)
    {
        foreach (var (number, line) in section.Lines)
        {
            var words = Words(line);
            if (
                words.Length == 10
                && TryNumbers(words[..9], 2, out var n)
                && int.TryParse(words[9], out int seed)
            )
                Areas.Add(
                    new PlantArea(
                        words[0],
                        words[1],
                        new Vector3(n[0], n[1], n[2]),
                        new Vector2(n[3], n[4]),
                        n[5],
                        n[6],
                        seed
                    )
                );
            else
                text.Report(
                    number,
                    $"\"{line}\" is not growth pattern x y z width length heading density seed"
                );
        }
    }

    void ReadPlaces(SectionText text, TextSection section, string group)
    {
        foreach (var (number, line) in section.Lines)
        {
            var words = Words(line);
            if (
                words.Length >= 6
                && TryNumbers(words[..6], 1, out var n)
                && TryValues(words[6..], out var values)
            )
                Places.Add(
                    new LevelPlace(
                        words[0],
                        new Vector3(n[0], n[1], n[2]),
                        n[3],
                        n[4],
                        values,
                        group
                    )
                );
            else
                text.Report(number, $"\"{line}\" is not path x y z heading scale key=value ...");
        }
    }

    static string[] Words(string line) => line.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// Reads all words from the index "first" on as numbers; false if one isn't a number. The first three are x, y and z. A y
    /// of "~" or "~0.5" is relative to the ground at that point.
    /// </summary>
    bool TryNumbers(string[] words, int first, out float[] numbers)
    {
        numbers = new float[words.Length - first];
        bool onGround = words[first + 1].StartsWith('~');
        for (int i = 0; i < numbers.Length; i++)
        {
            var word = words[first + i].AsSpan();
            if (i == 1 && onGround)
                word = word.Length == 1 ? "0" : word[1..];
            if (!TextSection.TryNumber(word, out numbers[i]))
                return false;
        }
        if (onGround)
            numbers[1] += HeightAt(numbers[0], numbers[2]);
        return true;
    }

    static bool TryValues(string[] words, out KeyValuePair<string, string>[] values)
    {
        values = new KeyValuePair<string, string>[words.Length];
        for (int i = 0; i < words.Length; i++)
        {
            int equals = words[i].IndexOf('=');
            if (equals < 1)
                return false;
            values[i] = new(words[i][..equals], words[i][(equals + 1)..]);
        }
        return true;
    }

    /// <summary>Whether an exception means that a file is missing, cut short or damaged.</summary>
    static bool IsDamage(Exception error) =>
        error
            is IOException
                or InvalidDataException
                or UnauthorizedAccessException
                or ArgumentOutOfRangeException
                or OverflowException;

    void Report(string file, Exception error)
    {
        IsDamaged = true;
        Problems.Add($"{Name}/{file}: {error.Message}");
    }
}
