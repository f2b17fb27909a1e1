namespace Vostrane.Game;

/// <summary>The glare of lamps on a mast, while they light the level: by night only.</summary>
public sealed class MastGlare : Component
{
    /// <summary>Metres across from near by. A mast has two dozen lamps.</summary>
    const float Size = 5;
    const int FramesBetweenLooks = 20;

    Flare flare = null!;

    /// <summary>One for each of a level's points of that name.</summary>
    public static void Add(LevelFile level)
    {
        if (!level.Points.TryGetValue("masts", out List<LevelPoint>? places))
            return;
        foreach (LevelPoint place in places)
            new GameObject("MastGlare")
            {
                Position = place.Position,
                EulerAngles = new Vector3(place.Pitch, place.Heading, 0),
            }.Add<MastGlare>();
    }

    protected override void OnFirstFrame()
    {
        // Before the lamps, not among them.
        Object.Position += Object.Forward;
        flare = Object.Add<Flare>();
        (flare.Size, flare.Colour) = (Size, new Color(1, 0.97f, 0.9f));
        flare.Enabled = false;
    }

    protected override void OnFrame()
    {
        if (Clock.Frame % FramesBetweenLooks == 0)
            flare.Enabled = Sky.Unlit < 1;
    }
}
