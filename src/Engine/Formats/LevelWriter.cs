/*
 * Turns a level in memory into the bytes of one file. Write has four parts built and hands them to
 * LevelPackage.Pack, which joins and compresses them: the large grids and the scattered pieces
 * become plain binary data, everything else becomes text in sections under bracketed headings. The
 * binary parts carry no field names, so the order and width of what is written are the format, and
 * a change here needs the same change where levels are read. TextOf creates one StringBuilder and
 * passes it to the helpers, which append to it in turn; no state outlives a call.
 */
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Vostrane.Engine;

/// <summary>Writes a level as <see cref="LevelFile"/> reads it, packed into one file.</summary>
public static class LevelWriter
{
    /// <summary>
    /// The names must be among those that LevelPackage knows. Its Split throws on an unknown name
    /// and on more parts than it knows, so a part added only here would make the file impossible to
    /// unpack.
    /// </summary>
    public static byte[] Write(LevelFile level) =>
        LevelPackage.Pack(
            new Dictionary<string, byte[]>
            {
                ["level.txt"] = Encoding.UTF8.GetBytes(TextOf(level)),
                ["heights.bin"] = HeightsOf(level.Heights),
                ["surfaces.bin"] = SurfacesOf(level),
                ["scatter.bin"] = ScatterOf(level.Scatter),
            }
        );

    /// <summary>
    /// Stores heights as 16-bit steps between the lowest and the highest, each as the difference from its left neighbour:
    /// first all low bytes, then all high bytes. In this form they compress best.
    /// </summary>
    static byte[] HeightsOf(GroundHeights ground)
    {
        float[] heights = ground.ToArray();
        int side = ground.Side;
        float lowest = heights.Min();
        float highest = heights.Max();
        // With heights from 10 to 75.535 a step is 0.001, so a height of 11 is stored as 1000. The
        // lowest and highest go into the header, because the step can be calculated again from
        // them.
        float step = (highest - lowest) / ushort.MaxValue;
        byte[] data = new byte[12 + 2 * heights.Length];
        MemoryMarshal.Write(data, side);
        MemoryMarshal.Write(data.AsSpan(4), lowest);
        MemoryMarshal.Write(data.AsSpan(8), highest);
        Span<byte> low = data.AsSpan(12, heights.Length);
        Span<byte> high = data.AsSpan(12 + heights.Length);
        int first = 0;
        for (int row = 0, i = 0; row < side; row++)
        {
            // A row's first value has no left neighbour, so it is compared with the first value of
            // the row above, or with 0 in the top row. The rows (100, 103) and (101, 99) give the
            // differences 100, 3, 1 and -2.
            int before = first;
            for (int column = 0; column < side; column++, i++)
            {
                // On flat ground the step is 0, and dividing by it would give no number, so every
                // value is 0 there.
                int value = step > 0 ? (int)MathF.Round((heights[i] - lowest) / step) : 0;
                // Rounding errors could carry the highest ground to 65536, which would wrap round
                // to 0, the lowest height.
                value = Math.Clamp(value, 0, ushort.MaxValue);
                // The difference may be negative or large and wraps at 65536. From 65530 to 10 it
                // is -65520, stored as 16; adding 16 to 65530 and wrapping again gives 10.
                ushort difference = (ushort)(value - before);
                (low[i], high[i]) = ((byte)difference, (byte)(difference >> 8));
                before = value;
                if (column == 0)
                    first = value;
            }
        }
        return data;
    }

    /// <summary>
    /// Writes the grid's side and the number of layers, then a byte per cell, one whole layer after
    /// another. With a side of 2, cell 2 of layer 1 is at byte 8 + 4 + 2 = 14.
    /// </summary>
    static byte[] SurfacesOf(LevelFile level)
    {
        int cells = level.SurfaceSide * level.SurfaceSide;
        byte[] data = new byte[8 + cells * level.Surfaces.Length];
        MemoryMarshal.Write(data, level.SurfaceSide);
        MemoryMarshal.Write(data.AsSpan(4), level.Surfaces.Length);
        for (int layer = 0, i = 8; layer < level.Surfaces.Length; layer++)
        for (int cell = 0; cell < cells; cell++)
            data[i++] = level.Surfaces[layer][cell];
        return data;
    }

    /// <summary>
    /// Each kind's path and pieces are preceded by their counts: bytes for the path, but whole
    /// pieces for the pieces. These are copied as they lie in memory, so changing the fields of a
    /// piece changes the file format.
    /// </summary>
    static byte[] ScatterOf(IReadOnlyList<ScatterKind> kinds)
    {
        ByteWriter data = new();
        data.Write(kinds.Count);
        foreach (ScatterKind kind in kinds)
        {
            byte[] path = Encoding.UTF8.GetBytes(kind.Path);
            data.Write(path.Length);
            data.WriteBytes(path);
            data.Write(kind.Pieces.Length);
            data.WriteBytes(MemoryMarshal.AsBytes(kind.Pieces.AsSpan()));
        }
        return data.Written.ToArray();
    }

    static string TextOf(LevelFile level)
    {
        StringBuilder text = new();
        text.AppendLine("[level]");
        Line(text, $"size = {level.Size}");
        // Traits are bare lines of the level section, so they must come before the next heading.
        foreach (string trait in level.Traits)
            text.AppendLine(trait);
        WriteLight(text, "day", level.Day);
        WriteLight(text, "night", level.Night);
        foreach ((string model, LevelLight light) in level.Rooms)
            WriteLight(text, model, light);
        foreach (GroundLayer layer in level.Layers)
            WriteLayer(text, layer);
        WritePoints(text, "start", level.Starts);
        foreach ((string name, List<LevelPoint> points) in level.Points)
            WritePoints(text, $"points {name}", points);
        // Water areas that belong to rivers aren't written, because they are calculated from the rivers' points.
        WriteVolumes(text, "water", level.Waters.Where(static w => w.Kind != "river"));
        foreach (LevelRiver river in level.Rivers)
            WriteRiver(text, river);
        WriteVolumes(text, "mud", level.Muds);
        WriteVolumes(text, "floodlight", level.Floodlit);
        // A volume's line doesn't contain its kind, so the heading has to carry it. Zones of one
        // kind are gathered below a single heading, in the order in which the kinds first appear.
        foreach (IGrouping<string, LevelVolume> zones in level.Zones.GroupBy(static z => z.Kind))
            WriteVolumes(text, $"zone {zones.Key}", zones);
        // Gathering places by group can change their order: groups "", "a", "" are written as the
        // first and third place, then the second.
        foreach (IGrouping<string, LevelPlace> group in level.Places.GroupBy(static p => p.Group))
        {
            text.AppendLine().AppendLine(group.Key == "" ? "[place]" : $"[place {group.Key}]");
            foreach (LevelPlace place in group)
                Line(
                    text,
                    $"{place.Path} {Words(place.Position)} {place.Heading} {place.Scale}{Words(place.Values)}"
                );
        }
        foreach (LevelRoad road in level.Roads)
        {
            text.AppendLine()
                .AppendLine($"[road {road.Type.ToString().ToLowerInvariant()} {road.Look}]");
            foreach (Vector3 point in road.Points)
                text.AppendLine(Words(point));
        }
        if (level.Areas.Count > 0)
            text.AppendLine().AppendLine("[plants]");
        foreach (PlantArea area in level.Areas)
            Line(
                text,
                $"{area.Growth} {area.Pattern} {Words(area.Position)} {area.Size.X} {area.Size.Y} {area.Heading} {area.Density} {area.Seed}"
            );
        return text.ToString();
    }

    static void WriteLight(StringBuilder text, string name, LevelLight light)
    {
        text.AppendLine().AppendLine($"[light {name}]");
        Line(text, $"sunHeading = {light.SunHeading}");
        Line(text, $"sunHeight = {light.SunHeight}");
        Line(text, $"sun = {Words(light.Sun)}");
        Line(text, $"zenith = {Words(light.Zenith)}");
        Line(text, $"horizon = {Words(light.Horizon)}");
        Line(text, $"ground = {Words(light.Ground)}");
        Line(text, $"fog = {Words(light.Fog)}");
        Line(text, $"fogDensity = {light.FogDensity}");
        Line(text, $"fogBase = {light.FogBase}");
        Line(text, $"fogFade = {light.FogFade}");
        Line(text, $"clouds = {light.Clouds}");
        Line(text, $"cloudShade = {light.CloudShade}");
        Line(text, $"stars = {light.Stars}");
        Line(text, $"aurora = {light.Aurora}");
        Line(text, $"unlit = {light.Unlit}");
        Line(text, $"lamps = {Words(light.Lamps)}");
        Line(text, $"shade = {light.Shade}");
        Line(text, $"exposure = {light.Exposure}");
    }

    static void WriteLayer(StringBuilder text, GroundLayer layer)
    {
        text.AppendLine().AppendLine($"[layer {layer.Name}]");
        Line(text, $"texture = {layer.Texture}");
        Line(text, $"tile = {layer.Tile}");
        Line(text, $"surface = {layer.Surface}");
        Line(text, $"deform = {layer.Deform}");
        Line(text, $"rut = {layer.Rut}");
        Line(text, $"dust = {Words(layer.Dust)}");
        Line(text, $"grass = {layer.Grass}");
        Line(text, $"grassHeight = {layer.GrassHeight}");
        Line(text, $"grassColour = {Words(layer.GrassColour)}");
    }

    static void WritePoints(StringBuilder text, string section, List<LevelPoint> points)
    {
        text.AppendLine().AppendLine($"[{section}]");
        foreach (LevelPoint point in points)
            Line(text, $"{Words(point.Position)} {point.Heading} {point.Pitch}");
    }

    /// <summary>
    /// The heading is written even if there are no volumes. The values bring their own leading
    /// blank, so none stands before them in the line, and a volume without values leaves no blank
    /// at its end.
    /// </summary>
    static void WriteVolumes(StringBuilder text, string section, IEnumerable<LevelVolume> volumes)
    {
        text.AppendLine().AppendLine($"[{section}]");
        foreach (LevelVolume volume in volumes)
            Line(
                text,
                $"{Words(volume.Position)} {Words(volume.Size)} {volume.Heading}{Words(volume.Values)}"
            );
    }

    static void WriteRiver(StringBuilder text, LevelRiver river)
    {
        // Each river gets its own heading, which keeps its points apart from those of the next
        // river.
        text.AppendLine().AppendLine("[river]");
        for (int i = 0; i < river.Points.Count; i++)
        {
            RiverPoint point = river.Points[i];
            // The values belong to the whole river, so they are written once, behind its first
            // point.
            string values = i == 0 ? Words(river.Values) : "";
            Line(text, $"{Words(point.Position)} {point.Width}{values}");
        }
    }

    /// <summary>Writes a line. Numbers have the same exact format whatever the player's language is.</summary>
    static void Line(StringBuilder text, FormattableString line) =>
        text.AppendLine(line.ToString(CultureInfo.InvariantCulture));

    /// <summary>
    /// Formats the numbers itself, because Line can't change the format of text that is already
    /// finished. In a language with decimal commas, 1.5 would otherwise become "1,5".
    /// </summary>
    static string Words(Vector3 v) =>
        string.Create(CultureInfo.InvariantCulture, $"{v.X} {v.Y} {v.Z}");

    /// <summary>Values as words of a line; a comma stands for a blank within a value, as in the level's text.</summary>
    static string Words(IReadOnlyList<KeyValuePair<string, string>> values) =>
        string.Concat(
            values.Select(static value => $" {value.Key}={value.Value.Replace(' ', ',')}")
        );
}
