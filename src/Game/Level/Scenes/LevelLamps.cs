namespace Vostrane.Game;

/// <summary>
/// Lamps on a level's houses, posts and masts, with their glare and light by night. There are too many for real-time lights,
/// so their light is stored in the ground.
/// </summary>
public sealed class LevelLamps : Component
{
    /// <summary>Name of all lamp objects in the models.</summary>
    const string Lamp = "Lamp";

    /// <summary>
    /// Width in metres of a lamp's glare seen from near by; the glare of a mast with its two dozen lamps is larger.
    /// </summary>
    const float Size = 0.55f;
    const float MastSize = 6;

    /// <summary>Lamps with a lower light intensity than this are bulbs on a string, which get a small glare and no haze.</summary>
    const float Weak = 0.25f;
    const float BulbSize = 0.35f;

    /// <summary>Width in metres of the lit haze around each lamp.</summary>
    const float HazeSize = 3.4f;

    /// <summary>Length in metres of the visible beam of a lamp that shines one way, such as a headlamp.</summary>
    const float SpotLength = 7;

    /// <summary>Length in metres of the beam that a mast's lamps throw through the dust over the ground.</summary>
    const float BeamLength = 72;

    static readonly Color warm = new(1, 0.78f, 0.5f);
    static readonly Color haze = new(0.30f, 0.20f, 0.10f);
    static readonly Color shine = new(0.40f, 0.29f, 0.17f);
    static readonly Color white = new(1, 0.97f, 0.9f);
    static readonly Color dust = new(0.62f, 0.60f, 0.54f);

    readonly List<Flare> glares = [];
    readonly List<Flare> mastGlares = [];
    bool burn;
    bool mastsBurn;

    /// <summary>
    /// Finds the lamps of all objects in the level, and replaces their real-time lights by glares and stored light.
    /// </summary>
    public static void Add(LevelFile level)
    {
        LevelLamps made = new GameObject("Lamps").Add<LevelLamps>();
        List<StandingLamp> lamps = [];
        foreach (Light light in GameObject.FindAll<Light>())
            if (light.Name == Lamp)
            {
                light.Enabled = false;
                lamps.Add(made.Take(light, light.Position, light.Object.Rotation, light.Object));
            }
        foreach (ScatterKind kind in level.Scatter)
        foreach (
            Light light in ModelTemplates.LoadOrStandIn(kind.Path).GetAllInChildren<Light>(true)
        )
        foreach (ScatterPiece piece in kind.Pieces)
        {
            Quaternion turn = Angles.ToRotation(0, piece.Heading, 0);
            lamps.Add(
                made.Take(
                    light,
                    piece.Position + Vector3.Transform(light.Position * piece.Scale, turn),
                    turn * light.Object.Rotation,
                    made.Object,
                    piece.Scale
                )
            );
        }
        GameObject.FindFirst<TerrainRenderer>()!.Lamps = lamps;
        foreach (LevelPoint place in level.Points.GetValueOrDefault("masts") ?? [])
        {
            Quaternion turn = Angles.ToRotation(place.Pitch, place.Heading, 0);
            // Position of the glare: one metre in front of the floodlight mast's lamps.
            Vector3 front = place.Position + Vector3.Transform(Vector3.UnitZ, turn);
            made.mastGlares.Add(made.AddGlare(front, turn, MastSize, white, made.Object));
            // Adds the beam of light in front of the floodlight mast, which is visible because of the dust in the air.
            made.mastGlares.Add(made.AddGlare(front, turn, BeamLength, dust, made.Object));
            (made.mastGlares[^1].Directional, made.mastGlares[^1].Beam) = (false, true);
        }
    }

    /// <summary>
    /// Adds the glare and haze of one lamp, and returns the data for the light that it casts on the ground. The glare belongs
    /// to <c>holder</c>, so it disappears with that object when a mission removes it.
    /// </summary>
    StandingLamp Take(
        Light light,
        Vector3 place,
        Quaternion turn,
        GameObject holder,
        float scale = 1
    )
    {
        bool bulb = light.Intensity < Weak;
        glares.Add(AddGlare(place, turn, bulb ? BulbSize : Size, warm, holder));
        glares[^1].Directional = false;
        bool spot = light.Type == Light.Kind.Spot;
        if (!bulb)
        {
            glares.Add(
                AddGlare(place, turn, spot ? SpotLength : HazeSize, spot ? shine : haze, holder)
            );
            (glares[^1].Directional, glares[^1].Beam) = (false, spot);
        }
        return new StandingLamp(
            place,
            spot ? Vector3.Transform(Vector3.UnitZ, turn) : default,
            light.Range * scale
        );
    }

    Flare AddGlare(Vector3 place, Quaternion turn, float size, Color colour, GameObject holder)
    {
        Flare glare = new GameObject("Glare", holder)
        {
            Position = place,
            Rotation = turn,
        }.Add<Flare>();
        (glare.Size, glare.Colour, glare.Enabled) = (size, colour, false);
        return glare;
    }

    protected override void OnFrame()
    {
        if (burn == Sky.Lamps > 0 && mastsBurn == Sky.Unlit < 1)
            return;
        (burn, mastsBurn) = (Sky.Lamps > 0, Sky.Unlit < 1);
        foreach (Flare glare in glares)
            glare.Enabled = burn;
        foreach (Flare glare in mastGlares)
            glare.Enabled = mastsBurn;
    }
}
