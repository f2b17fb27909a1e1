namespace Vostrane.Game;

/// <summary>Adds the level's individually placed objects to the scene: buildings, signs, ramps.</summary>
static class LevelThings
{
    public static void Add(LevelFile level)
    {
        foreach (LevelPlace place in level.Places)
            Add(level, place);
    }

    public static GameObject Add(LevelFile level, LevelPlace place)
    {
        GameObject made = ModelTemplates
            .LoadOrStandIn(place.Path)
            .Copy(place.Position, Angles.ToRotation(0, place.Heading, 0));
        made.Name = place.Path[(place.Path.LastIndexOf('/') + 1)..];
        made.LocalScale = new Vector3(place.Scale);
        if (place.Group != "")
            made.SetParent(GroupOf(place), true);
        Apply(made, place.Values);
        made.Get<GroundRest>()?.Settle(level);
        Soil(made);
        made.Get<Lacquer>()?.Dry();
        Bystanders.Teach(made, level);
        if (made.Get<ObstacleGenerator>() is { } chain)
            chain.Spawn();
        return made;
    }

    /// <summary>Size in metres from which an object is visible as far as the land.</summary>
    const float Large = 7;

    /// <summary>
    /// Lets buildings and other large objects be drawn as far as the land. In the game's own levels, the buildings that one
    /// sees from afar are part of the land already.
    /// </summary>
    public static void ShowFromAfar()
    {
        foreach (MeshRenderer part in Fixed())
            if (
                part.Object.Layer == Layers.Default
                && part.Bounds.Size.Length() > Large
                && part.Object.Get<Collider>() == null
            )
                part.Object.Layer = Layers.Terrain;
    }

    /// <summary>Gives the dirt on parked vehicles and wrecks the colour of the level's earth.</summary>
    static void Soil(GameObject made)
    {
        Color earth = VehicleDirt.Earth(new Color(0.5f, 0.5f, 0.5f));
        foreach (MeshRenderer part in made.GetAllInChildren<MeshRenderer>(true))
        foreach (Material? material in part.Materials)
            if (material?.GetFloat("_Dirtiness") > 0)
                material.SetColor("_DirtColor", earth);
    }

    static GameObject GroupOf(LevelPlace place) =>
        Scenes.Active.Roots.FirstOrDefault(o => o.Name == place.Group)
        ?? new GameObject(place.Group);

    public static void Apply(GameObject made, IReadOnlyList<KeyValuePair<string, string>> values)
    {
        foreach ((string key, string value) in values)
            if (ObjectText.Set(made, made, key, value) is { } problem)
                Log.Warning($"{made.Name}: {problem}");
    }

    /// <summary>
    /// Names of the groups of objects that missions show or hide. The ground's light is calculated only once and leaves them out, or
    /// their shadows would stay behind without them.
    /// </summary>
    static HashSet<string> Passing(LevelFile level) =>
        [.. level.Places.Select(static place => place.Group)];

    /// <summary>Footprints of all immovable objects, taken from their colliders. No grass grows there.</summary>
    public static IEnumerable<StandingBox> FeetOn(LevelFile level)
    {
        HashSet<string> passing = Passing(level);
        foreach (Collider part in GameObject.FindAll<Collider>())
        {
            if (part is not (BoxCollider or HullCollider) || part.IsTrigger || part.Body != null)
                continue;
            if (passing.Contains(part.Object.Root.Name))
                continue;
            Bounds around = part.Bounds;
            Vector3 middle = around.Centre;
            float ground = level.HeightAt(middle.X, middle.Z);
            if (around.Min.Y > ground + 0.5f || around.Max.Y < ground + 0.4f)
                continue;
            GameObject o = part.Object;
            if (part is BoxCollider box)
                yield return new StandingBox(
                    new Vector2(middle.X, middle.Z),
                    new Vector2(box.Size.X, box.Size.Z) * o.WorldScale.X / 2,
                    o.EulerAngles.Y
                );
            else
                yield return new StandingBox(
                    new Vector2(middle.X, middle.Z),
                    new Vector2(around.Size.X, around.Size.Z) * 0.4f,
                    0
                );
        }
    }

    /// <summary>Renderers of all objects that always stand in the level; their shadows are drawn into the ground's light.</summary>
    public static IEnumerable<MeshRenderer> Lasting(LevelFile level)
    {
        HashSet<string> passing = Passing(level);
        return Fixed().Where(part => !passing.Contains(part.Object.Root.Name));
    }

    /// <summary>Renderers of all objects that never move.</summary>
    static IEnumerable<MeshRenderer> Fixed() =>
        GameObject
            .FindAll<MeshRenderer>()
            .Where(static r =>
                r.CastShadows
                && r.Bounds.Size.Length() > 0.8f
                && r.GetInParents<RigidBody>() == null
                && r.GetInParents<DrawingGroup>() == null
            );
}
