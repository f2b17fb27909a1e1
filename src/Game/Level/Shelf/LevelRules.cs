using System.Text.RegularExpressions;

namespace Vostrane.Game;

/// <summary>
/// Limits for levels made by players. Such levels come from strangers, so a level is refused if it could stop the game, slow
/// it down, or change anything outside of itself. The error says what was wrong with it.
/// </summary>
public static partial class LevelRules
{
    public const int MostThings = 2000;

    const int MostVolumes = 300;
    const int MostPoints = 4000;
    const int MostRoads = 64;
    const int MostAreas = 200;
    const int MostLights = 32;

    /// <summary>
    /// Distance in metres beyond the land's border, and above and below the land, within which objects may be placed.
    /// </summary>
    const float Margin = 1000;

    const float HighestLand = 1000;
    const int HeightSide = 2049;
    const int SurfaceSide = 1024;

    /// <summary>
    /// Pattern for the path of a model that a level may contain: only models from these folders below content/ are allowed.
    /// </summary>
    [GeneratedRegex(@"^(Nature|Props|Cliffs|Towables)/[A-Za-z0-9]+\z")]
    private static partial Regex ModelPath();

    /// <summary>Pattern of a level setting such as "music = trail ford". Its characters can't form a path.</summary>
    [GeneratedRegex(@"^[A-Za-z]+ = [A-Za-z0-9 .-]{0,80}\z")]
    private static partial Regex Trait();

    [GeneratedRegex(@"^[A-Za-z0-9]+\z")]
    private static partial Regex Word();

    /// <summary>Pattern for the value of an object's property in a level file: a number, a list of numbers, or a colour.</summary>
    [GeneratedRegex(@"^(#[0-9A-Fa-f]{6}|[-0-9., ]{1,40})\z")]
    private static partial Regex PlainValue();

    /// <summary>
    /// Properties that a level file may set on a placed object, lake, river or mud patch, in the form "Component.property".
    /// All others are refused, because the file may come from a stranger.
    /// </summary>
    static readonly HashSet<string> values =
    [
        "Lacquer.colour",
        "GroundRest.lean",
        "GroundRest.size",
        "GroundRest.depth",
        "WaterSurface.Shallow",
        "WaterSurface.Deep",
        "WaterSurface.Clarity",
        "WaterSurface.Waves",
        "WaterSurface.Leaves",
        "WaterPhysicsManager.liquidWheelDragMult",
        "WaterPhysicsManager.submersionGripMult",
        "WaterPhysicsManager.current",
    ];

    static readonly HashSet<string> zones = ["nowinch", "edge", "finish"];

    /// <summary>Throws an <see cref="InvalidDataException"/> for a level that can't be trusted or is damaged.</summary>
    public static void Check(LevelFile level)
    {
        Demand(!level.IsDamaged, level.Problems.FirstOrDefault() ?? "damaged");
        CheckGround(level);
        foreach (string trait in level.Traits)
            Demand(Trait().IsMatch(trait), $"the trait \"{trait}\"");
        Demand(level.Rooms.Count <= MostLights, "too many lights");
        foreach (LevelLight light in (LevelLight[])[level.Day, level.Night, .. level.Rooms.Values])
            CheckLight(light);
        CheckVolumes(level);
        CheckPoints(level);
        CheckThings(level);
        CheckPlants(level);
    }

    static void CheckGround(LevelFile level)
    {
        Demand(
            level.HeightSide == HeightSide && level.SurfaceSide == SurfaceSide && level.Size >= 256,
            "the size of its ground"
        );
        Vector2 range = level.Heights.Range;
        Demand(Lies(range.X, HighestLand) && Lies(range.X + range.Y, HighestLand), "its heights");
        foreach (GroundLayer layer in level.Layers)
            Demand(
                Word().IsMatch(layer.Name)
                    && layer.Texture.StartsWith("Ground/", StringComparison.Ordinal)
                    && Word().IsMatch(layer.Texture[7..])
                    && Enum.TryParse(layer.Surface, out CarDynamics.SurfaceType _)
                    && Within(layer.Tile, 0.5f, 64)
                    && Within(layer.Deform, 0, 400)
                    && Within(layer.Rut, 0, 1)
                    && Within(layer.Grass, 0, 1)
                    && Within(layer.GrassHeight, 0, 2)
                    && IsColour(layer.Dust)
                    && IsColour(layer.GrassColour),
                $"the ground \"{layer.Name}\""
            );
    }

    static void CheckLight(LevelLight light) =>
        Demand(
            IsColour(light.Sun)
                && IsColour(light.Zenith)
                && IsColour(light.Horizon)
                && IsColour(light.Ground)
                && IsColour(light.Fog)
                && IsColour(light.Lamps)
                && Within(light.FogDensity, 0, 1)
                && Within(light.FogFade, 1, 10_000)
                && Lies(light.FogBase, HighestLand)
                && Within(light.Clouds, 0, 1)
                && Within(light.CloudShade, 0, 1)
                && Within(light.Stars, 0, 4)
                && Within(light.Aurora, 0, 4)
                && Within(light.Unlit, 0, 1)
                && Within(light.Exposure, 0.05f, 20)
                && Lies(light.SunHeading, 720)
                && Within(light.SunHeight, -90, 90),
            "its light"
        );

    static void CheckVolumes(LevelFile level)
    {
        LevelVolume[] volumes = [.. level.Waters, .. level.Muds, .. level.Floodlit, .. level.Zones];
        Demand(volumes.Length <= MostVolumes, "too many waters, muds and zones");
        foreach (LevelVolume volume in volumes)
        {
            Demand(
                IsNear(level, volume.Position)
                    && Within(volume.Size.X, 0.1f, 4096)
                    && Within(volume.Size.Y, 0.01f, 1000)
                    && Within(volume.Size.Z, 0.1f, 4096)
                    && Lies(volume.Heading, 720),
                $"a {volume.Kind} at {volume.Position}"
            );
            CheckValues(volume.Values);
        }
        foreach (LevelVolume mud in level.Muds)
            Demand(mud.Size.X <= 40 && mud.Size.Z <= 40, "a mud patch is too large");
        foreach (LevelVolume zone in level.Zones)
            Demand(zones.Contains(zone.Kind), $"the zone \"{zone.Kind}\"");
        foreach (LevelRiver river in level.Rivers)
        {
            Demand(river.Points.Count >= 2, "a river without a course");
            CheckValues(river.Values);
            foreach (RiverPoint point in river.Points)
                Demand(IsNear(level, point.Position) && Within(point.Width, 0.5f, 200), "a river");
        }
    }

    static void CheckPoints(LevelFile level)
    {
        int count =
            level.Starts.Count
            + level.Points.Values.Sum(static points => points.Count)
            + level.Roads.Sum(static road => road.Points.Count)
            + level.Rivers.Sum(static river => river.Points.Count);
        Demand(count <= MostPoints && level.Roads.Count <= MostRoads, "too many points and roads");
        foreach (
            LevelPoint point in level.Starts.Concat(level.Points.Values.SelectMany(static p => p))
        )
            Demand(
                IsNear(level, point.Position) && Lies(point.Heading, 720) && Lies(point.Pitch, 90),
                $"a place at {point.Position}"
            );
        foreach (LevelPoint start in level.Starts)
            Demand(IsOnLand(level, start.Position), "a start beyond the border");
        foreach (Vector3 point in level.Roads.SelectMany(static road => road.Points))
            Demand(IsOnLand(level, point), "a road beyond the border");
    }

    static void CheckThings(LevelFile level)
    {
        Demand(level.Places.Count <= MostThings, $"more than {MostThings} things");
        foreach (LevelPlace place in level.Places)
        {
            Demand(IsKnown(place.Path), $"the thing \"{place.Path}\"");
            Demand(
                IsNear(level, place.Position)
                    && Lies(place.Heading, 720)
                    && Within(place.Scale, 0.05f, 20)
                    && (place.Group == "" || Word().IsMatch(place.Group)),
                $"{place.Path} at {place.Position}"
            );
            CheckValues(place.Values);
        }
    }

    static void CheckPlants(LevelFile level)
    {
        int count = level.Scatter.Sum(static kind => kind.Pieces.Length);
        Demand(
            count <= TextureScatterer.MostPlants && level.Scatter.Count <= 200,
            $"more than {TextureScatterer.MostPlants} plants"
        );
        foreach (ScatterKind kind in level.Scatter)
        {
            Demand(IsKnown(kind.Path), $"the plant \"{kind.Path}\"");
            foreach (ScatterPiece piece in kind.Pieces)
                Demand(
                    IsNear(level, piece.Position)
                        && Lies(piece.Heading, 720)
                        && Within(piece.Scale, 0.05f, 20),
                    $"a {kind.Path} at {piece.Position}"
                );
        }
        Demand(level.Areas.Count <= MostAreas, "too many areas of plants");
        foreach (PlantArea area in level.Areas)
            Demand(
                IsNear(level, area.Position)
                    && Within(area.Size.X, 0.1f, 4096)
                    && Within(area.Size.Y, 0.1f, 4096)
                    && Lies(area.Heading, 720)
                    && Within(area.Density, 0, 20),
                $"an area of {area.Growth}"
            );
    }

    static void CheckValues(IReadOnlyList<KeyValuePair<string, string>> given)
    {
        foreach ((string key, string value) in given)
            Demand(values.Contains(key) && PlainValue().IsMatch(value), $"the value {key}={value}");
    }

    /// <summary>Whether a model comes with the game.</summary>
    static bool IsKnown(string path) =>
        ModelPath().IsMatch(path) && Resources.FileOf(path, ".glb") is not null;

    static bool IsNear(LevelFile level, Vector3 place) =>
        Within(place.X, -Margin, level.Size + Margin)
        && Within(place.Z, -Margin, level.Size + Margin)
        && Lies(place.Y, HighestLand + Margin);

    static bool IsOnLand(LevelFile level, Vector3 place) =>
        IsNear(level, place) && Within(place.X, 0, level.Size) && Within(place.Z, 0, level.Size);

    static bool IsColour(Vector3 colour) =>
        Within(colour.X, 0, 100) && Within(colour.Y, 0, 100) && Within(colour.Z, 0, 100);

    /// <summary>Whether a value lies between -limit and limit. False for NaN, as comparisons with it always fail.</summary>
    static bool Lies(float value, float limit) => MathF.Abs(value) <= limit;

    static bool Within(float value, float from, float to) => value >= from && value <= to;

    static void Demand(bool isRight, string fault)
    {
        if (!isRight)
            throw new InvalidDataException($"The level can't be used: {fault}");
    }
}
