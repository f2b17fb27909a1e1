namespace Vostrane.Game;

/// <summary>Puts a level's lakes, rivers and patches of mud into the scene.</summary>
static class LevelWaters
{
    public static void Add(LevelFile level)
    {
        foreach (LevelVolume water in level.Waters)
            AddWater(water);
        foreach (LevelRiver river in level.Rivers)
            AddRiver(river);
        foreach (LevelVolume mud in level.Muds)
            AddMud(level, mud);
    }

    static void AddWater(LevelVolume water)
    {
        GameObject made = new("Water")
        {
            Layer = Layers.Water,
            Position = water.Position,
            EulerAngles = new Vector3(0, water.Heading, 0),
        };
        if (water.Kind != "river")
            made.Add<WaterSurface>().Size = new Vector2(water.Size.X, water.Size.Z);
        BoxCollider box = made.Add<BoxCollider>();
        box.IsTrigger = true;
        (box.Centre, box.Size) = (new Vector3(0, -water.Size.Y / 2, 0), water.Size);
        WaterPhysicsManager drag = made.Add<WaterPhysicsManager>();
        // Drag and loss of grip in water, chosen so that a truck moves at walking pace when the water reaches its bonnet.
        (drag.liquidWheelDragMult, drag.submersionGripMult) = (0.17f, 0.45f);
        LevelThings.Apply(made, water.Values);
    }

    /// <summary>
    /// Adds a river's surface in pieces, so that those out of sight aren't drawn. Wheels are slowed by separate water volumes
    /// along the river.
    /// </summary>
    static void AddRiver(LevelRiver river)
    {
        for (int first = 0; first < river.Points.Count - 1; first += WaterSurface.MostRows - 1)
        {
            GameObject made = new("River") { Layer = Layers.Water };
            made.Add<WaterSurface>()
                .Follow(river, first, Math.Min(first + WaterSurface.MostRows, river.Points.Count));
            LevelThings.Apply(made, river.Values);
        }
        FallSpray.Add(river);
    }

    /// <summary>Adds mud or snow too deep for road tyres: it holds wheels back and takes their grip.</summary>
    static void AddMud(LevelFile level, LevelVolume mud)
    {
        GameObject made = new("Mud")
        {
            Layer = Layers.Water,
            Position = mud.Position,
            EulerAngles = new Vector3(0, mud.Heading, 0),
        };
        BoxCollider box = made.Add<BoxCollider>();
        box.IsTrigger = true;
        (box.Centre, box.Size) = (new Vector3(0, -mud.Size.Y / 2, 0), mud.Size);
        WaterPhysicsManager drag = made.Add<WaterPhysicsManager>();
        drag.isMud = true;
        LevelThings.Apply(made, mud.Values);
        MudPatch.Add(mud, level.LayerAt(mud.Position.X, mud.Position.Z).Surface == "snow");
    }
}
