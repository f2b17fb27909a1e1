namespace Vostrane.Game;

/// <summary>
/// Derby zone: a round place in which players of a room may ram each other as they like. It shows as a see-through
/// cylinder to players who come near, and the room's chat tells who has entered.
/// </summary>
public sealed class DerbyZone : Component
{
    /// <summary>
    /// Greatest opacity of the zone's wall. <see cref="Seen"/> is the distance in metres from which the wall is visible.
    /// </summary>
    const float maxOpacity = 0.6f;
    const float Seen = 50;

    const int Sides = 48;
    const float Tall = 4;

    /// <summary>Depth in metres to which the wall reaches below the ground, so that no gap shows over a dip.</summary>
    const float Sunk = 0.4f;

    public float radius = 30;

    /// <summary>Distance in metres from one warning sign on the wall to the next.</summary>
    const float SignStep = 12;

    readonly Material wall = new("DerbyZone", "Light");
    bool isShown;
    VehicleInfo? inside;

    static MultiplayerManager Room => MultiplayerManager.instance;

    public static void Add(LevelVolume zone)
    {
        GameObject made = new("DerbyZone")
        {
            Position = zone.Position - new Vector3(0, zone.Size.Y, 0),
        };
        made.Add<DerbyZone>().radius = (zone.Size.X + zone.Size.Z) / 4;
    }

    protected override void OnFirstFrame()
    {
        Object.Active = MultiplayerManager.InRoom;
        if (!Object.Active)
            return;
        MeshRenderer cylinder = Object.Add<MeshRenderer>();
        (cylinder.Mesh, cylinder.Materials, cylinder.CastShadows) = (Wall(), [wall], false);
        wall.SetFloat("_DoubleSided", 1);
        wall.SetTexture("_MainTex", Sign());
    }

    /// <summary>Makes the wall's texture: a veil that thins upwards, with a sign of two arrows that ram each other.</summary>
    static ImageTexture Sign()
    {
        const int across = 384;
        const int up = 128;
        ImageTexture made = new(across, up);
        for (int y = 0; y < up; y++)
        for (int x = 0; x < across; x++)
        {
            // Horizontal distance in metres between this pixel and the middle of the sign.
            float aside = MathF.Abs((x + 0.5f) / across - 0.5f) * SignStep;
            float high = (0.5f - (y + 0.5f) / up) * Tall + 0.1f;
            float tip = aside - 0.3f - MathF.Abs(high);
            bool arrow = tip is > 0 and < 0.55f && MathF.Abs(high) < 0.95f;
            bool shaft = tip >= 0.55f && aside < 2.3f && MathF.Abs(high) < 0.3f;
            float veil = 0.75f * (1 - (high + Tall / 2) / Tall);
            int i = (y * across + x) * 4;
            made.Pixels.AsSpan(i, 3).Fill(255);
            made.Pixels[i + 3] = (byte)(255 * (arrow || shaft ? 1 : Maths.Clamp01(veil)));
        }
        return made;
    }

    Mesh Wall()
    {
        float signs = MathF.Max(MathF.Round(radius * MathF.Tau / SignStep), 1);
        LevelFile? land = LevelInfo.Current.Living()?.File;
        Vector3[] points = new Vector3[2 * (Sides + 1)];
        List<int> corners = [];
        for (int i = 0; i <= Sides; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / Sides);
            Vector3 foot = new(radius * sin, 0, radius * cos);
            // The wall follows the ground, which rises and falls along the zone's border.
            if (land is not null)
                foot.Y =
                    land.HeightAt(Position.X + foot.X, Position.Z + foot.Z) - Position.Y - Sunk;
            points[2 * i] = foot;
            points[2 * i + 1] = foot + new Vector3(0, Tall, 0);
            if (i < Sides)
                corners.AddRange([2 * i, 2 * i + 1, 2 * i + 2, 2 * i + 1, 2 * i + 3, 2 * i + 2]);
        }
        Mesh made = new()
        {
            Name = "DerbyZone",
            Positions = points,
            Normals = [.. points.Select(static p => Maths.Normal(p with { Y = 0 }))],
            Coordinates =
            [
                .. points.Select((_, i) => new Vector2(i / 2 * signs / Sides, 1 - i % 2)),
            ],
            Parts =
            [
                [.. corners],
            ],
        };
        made.RecalculateBounds();
        return made;
    }

    protected override void OnFrame()
    {
        if (Camera.Main is not { } camera)
            return;
        float far = Vector3.Distance(camera.Position with { Y = Position.Y }, Position) - radius;
        // The wall is invisible from inside. Outside it fades in within the first metre, and fades out with distance.
        float share =
            far < 0 ? 0
            : far <= 1 ? far
            : 1 - MathF.Min((far + 1) / Seen, 1);
        // The wall is brighter than any ground, or it would be hard to see in front of red earth.
        wall.Colour = new Color(1.5f, 1, 0.3f, share * maxOpacity);
    }

    protected override void OnPhysicsStep()
    {
        VehicleInfo? player = Room.registeredSender.Living();
        bool now =
            player != null
            && Vector3.DistanceSquared(player!.Position with { Y = Position.Y }, Position)
                < radius * radius;
        if (now == isShown)
            return;
        isShown = now;
        if (now)
            inside = player;
        if (inside != null)
            inside!.inDerbyZone = now;
        Room.inDerbyZone = now;
        Tell(now);
    }

    /// <summary>
    /// Tells the player in the chat that he has entered or left a derby zone: in full the first time, and briefly from then
    /// on.
    /// </summary>
    static void Tell(bool entered)
    {
        bool known = entered ? Room.showedLongDerbyZoneEntered : Room.showedLongDerbyZoneLeft;
        string text = entered ? "enteredDerbyZone" : "leftDerbyZone";
        Room.Chat.Announce(TextManager.GetText(known ? text + "Short" : text));
        if (entered)
            Room.showedLongDerbyZoneEntered = true;
        else
            Room.showedLongDerbyZoneLeft = true;
    }
}
