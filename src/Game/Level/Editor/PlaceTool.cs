namespace Vostrane.Game;

/// <summary>
/// Editor tool that places objects from the catalogue. A preview of the object follows the mouse; dragging places a row of
/// objects, such as a fence.
/// </summary>
public sealed class PlaceTool(LevelEditor editor) : ITool
{
    const float TurnStep = 15;

    int group;

    /// <summary>Index of the object to place, in the catalogue's first group, which has all objects.</summary>
    int model;
    float heading;
    float scale = 1;
    bool levelsGround;

    GameObject? ghost;
    string ghostOf = "";

    /// <summary>
    /// Position of the last object placed in the current row. The next field, inRow, is the number of objects in that row.
    /// </summary>
    Vector3 last;
    int inRow;

    /// <summary>
    /// Objects smaller than Small metres, such as lanterns, stand SmallApart metres apart in a row. Larger ones, such as
    /// fences and walls, join.
    /// </summary>
    const float Small = 1.5f;
    const float SmallApart = 6;

    public string Name => "EditorPlace";
    public string Icon => "garage";

    List<LevelPlace> Places => editor.Draft.Level.Places;

    static IReadOnlyList<string> Models => ThingCatalogue.Groups[0].Models;
    string Model => Models[Math.Min(model, Models.Count - 1)];

    public IReadOnlyList<ToolOption> Options =>
        [
            ToolOption.Choice(
                "EditorKind",
                [.. ThingCatalogue.Groups.Select(static entry => "Editor" + entry.Group)],
                () => group,
                ShowGroup
            ),
            ToolOption.Choice("EditorThing", Models, () => model, value => model = value) with
            {
                ArePictures = true,
                IsUsual = index => ThingCatalogue.IsIn(group, Models[index]),
            },
            new("EditorTurn", 0, 345, () => heading, value => heading = value) { Step = TurnStep },
            new("EditorScale", 0.5f, 4, () => scale, value => scale = value),
            ToolOption.Switch(
                "EditorLevelGround",
                () => levelsGround,
                value => levelsGround = value
            ),
        ];

    void ShowGroup(int index)
    {
        group = index;
        if (!ThingCatalogue.IsIn(group, Model))
            model = Models.ToList().IndexOf(ThingCatalogue.Groups[group].Models[0]);
    }

    public void Turn(float steps) => heading = (heading + TurnStep * steps + 360) % 360;

    public void Hover(Spot spot)
    {
        if (ghostOf != Model)
        {
            Leave();
            ghostOf = Model;
            ghost = ModelTemplates.LoadOrStandIn(ghostOf).Copy();
            // Fixes the preview's objects in place; loose ones would otherwise roll away.
            foreach (RigidBody body in ghost.GetAllInChildren<RigidBody>(true))
                body.Kinematic = true;
        }
        ghost!.SetPose(Above(spot.Ground), Angles.ToRotation(0, heading, 0));
        ghost.LocalScale = new Vector3(scale);
        editor.Marks.ShowChosen(spot.Ground, ThingCatalogue.RadiusOf(ghostOf) * scale);
    }

    public void Press(Spot spot)
    {
        Leave();
        inRow = 0;
        Place(Above(spot.Ground), heading);
    }

    public void Drag(Spot spot, float seconds)
    {
        Vector3 size = ThingCatalogue.SizeOf(Model).Size * scale;
        Vector2 way = new(spot.Ground.X - last.X, spot.Ground.Z - last.Z);
        float length = MathF.Max(size.X, size.Z);
        float apart = length < Small ? SmallApart : length;
        if (way.Length() < apart)
            return;
        // Turns objects so that their longer side lies along the row.
        float along = MathF.Atan2(way.X, way.Y) / Angles.ToRadians + (size.X > size.Z ? 90 : 0);
        way *= apart / way.Length();
        Vector3 next = last + new Vector3(way.X, 0, way.Y);
        next.Y = editor.Ground.HeightAt(next.X, next.Z);
        along = (along + 360) % 360;
        // The first object of a row was placed before the row's direction was known, so it is turned now.
        if (inRow == 1)
            Places[^1] = Places[^1] with { Heading = along };
        Place(Above(next), along);
    }

    /// <summary>Height in metres of a jetty's or bridge's deck above the water.</summary>
    const float Deck = 0.45f;

    /// <summary>
    /// Returns the position of an object that the player places at a point on the ground. Jetties and bridges, recognised by
    /// their long piles, are raised in water so that their deck is dry.
    /// </summary>
    Vector3 Above(Vector3 ground)
    {
        if (ThingCatalogue.SizeOf(Model).Min.Y > -1)
            return ground;
        foreach (LevelVolume water in editor.Draft.Level.Waters)
        {
            Vector2 away = new(ground.X - water.Position.X, ground.Z - water.Position.Z);
            if (away.Length() < MathF.Max(water.Size.X, water.Size.Z) / 2)
                ground.Y = MathF.Max(ground.Y, water.Position.Y + Deck);
        }
        return ground;
    }

    void Place(Vector3 place, float turned)
    {
        last = place;
        float radius = ThingCatalogue.RadiusOf(Model) * scale;
        if (levelsGround)
            editor.Ground.Shape(
                place,
                radius * 1.6f,
                (_, _, height, share) => height + (place.Y - height) * share
            );
        inRow++;
        Places.Add(new LevelPlace(Model, place, turned, scale, ValuesFor(Model)));
        editor.ShowThings();
    }

    KeyValuePair<string, string>[] ValuesFor(string placed)
    {
        if (!ThingCatalogue.IsJump(placed))
            return [];
        Vector3 size = ThingCatalogue.SizeOf(placed).Size * scale;
        return [new("GroundRest.size", FormattableString.Invariant($"{size.X:0.#},{size.Z:0.#}"))];
    }

    public void Leave()
    {
        editor.Marks.ShowChosen(default, 0);
        if (ghost != null)
            GameObject.Destroy(ghost);
        (ghost, ghostOf) = (null, "");
    }
}
