namespace Vostrane.Game;

/// <summary>
/// Shows in a derby what the player can't see or could mix up. Arrows at the screen's edge point to rivals out of the picture: to
/// the nearest one, and to all who come at him. A blow that he lands shows in green above the rival how much health it
/// has cost; one that he takes shows the same in red above his own truck, and an arc at the side from which it came.
/// </summary>
sealed class FightMarks : Component
{
    /// <summary>The most rivals of a derby.</summary>
    const int Most = 8;

    /// <summary>
    /// A rival comes at the player if he is nearer than Close, in metres, or approaches faster than Approaching, in metres a second,
    /// and arrives within Soon, in seconds.
    /// </summary>
    const float Close = 7;
    const float Approaching = 3;
    const float Soon = 2.2f;

    /// <summary>Distances in canvas units from the screen's edges to the arrows, and the corner of the gauges that stays free.</summary>
    static readonly Vector2 margin = new(90, 80);
    static readonly Vector2 gauges = new(600, 400);

    const float ArrowSize = 64;
    const float ArcSize = 340;

    /// <summary>Part by which an arrow fades in or out in a second, and seconds for which a blow's figure is shown.</summary>
    const float Fading = 5;
    const float Telling = 1.3f;

    /// <summary>
    /// Canvas units by which the figure of a blow rises in that time, and metres above the vehicle at which it begins: clear of
    /// the bar of a rival's health.
    /// </summary>
    const float Rise = 50;
    const float AboveRoof = 2.6f;
    const float AboveBar = 3.7f;

    /// <summary>Canvas units at the screen's top that the figures of blows leave to the mission's own.</summary>
    const float Top = 250;

    readonly (WayArrow Arrow, CanvasGroup Group)[] arrows = new (WayArrow, CanvasGroup)[Most];
    (SideArc Arc, CanvasGroup Group) side;
    Text landed = null!;
    Text taken = null!;
    (DerbyTally.Blow? Landed, DerbyTally.Blow? Taken) heard;

    public static void Add(GameObject screen)
    {
        GameObject holder = screen.AddLayer("Fight");
        FightMarks made = holder.Add<FightMarks>();
        for (int i = 0; i < Most; i++)
            made.arrows[i] = Make<WayArrow>($"Rival{i}", ArrowSize);
        made.side = Make<SideArc>("Side", ArcSize);
        (made.landed, made.taken) = (Figure(Tone.Good), Figure(Tone.Bad));
        made.OnFrame();

        (T, CanvasGroup) Make<T>(string name, float size)
            where T : Widget, new()
        {
            GameObject mark = new(name, holder);
            mark.Add<RectArea>().Pin(0, 0, size, size);
            return (mark.Add<T>(), mark.Add<CanvasGroup>());
        }

        Text Figure(Tone tone)
        {
            Text text = holder.AddText("", TextStyle.Figure, tone);
            (text.StandsOut, text.Across) = (true, Align.Centre);
            return text;
        }
    }

    protected override void OnFrame()
    {
        Mission? derby = MissionController.Current.Living()
            is { restrictMissionStarts: true, activatedMission: { Kind.HasWay: false } running }
            ? running
            : null;
        if (
            derby == null
            || derby.aiCarCol.Living() is not { } field
            || PlayerVehicle.Object is not { } player
            || Camera.Main is not { } camera
        )
        {
            heard = default;
            foreach ((WayArrow arrow, _) in arrows)
                arrow.Object.Active = false;
            side.Arc.Object.Active = landed.Object.Active = taken.Object.Active = false;
            return;
        }
        PointToRivals(field, player, camera);
        TellBlows(derby.Tally, player, camera);
    }

    void PointToRivals(AICarCollection field, GameObject player, Camera camera)
    {
        Vector3 own = player.Get<RigidBody>()!.Velocity;
        (int nearest, float least) = (-1, float.PositiveInfinity);
        for (int i = 0; i < Most; i++)
            if (Rival(field, i) is { } rival)
            {
                float metres = Vector3.Distance(rival.Position, player.Position);
                if (metres < least)
                    (nearest, least) = (i, metres);
            }
        for (int i = 0; i < Most; i++)
        {
            (WayArrow arrow, CanvasGroup group) = arrows[i];
            bool shows = false;
            if (Rival(field, i) is { } rival && !IsInView(rival.Position, camera))
            {
                Vector3 way = rival.Position - player.Position;
                float metres = MathF.Max(way.Length(), 0.1f);
                float speed = -Vector3.Dot(rival.Get<RigidBody>()!.Velocity - own, way) / metres;
                bool comes = metres < Close || speed > Approaching && metres / speed < Soon;
                shows = comes || i == nearest;
                if (shows)
                {
                    arrow.Warns = comes;
                    arrow.Turn = 2 * MathF.Round(TurnTo(way, camera) / 2);
                    arrow.Area.Offset = AtEdge(arrow.Turn) - new Vector2(ArrowSize / 2);
                }
            }
            group.Alpha = Maths.MoveTowards(group.Alpha, shows ? 1 : 0, Fading * Clock.Delta);
            arrow.Object.Active = group.Alpha > 0;
        }
    }

    /// <summary>The derby's driver of this number; null if he is wrecked, or the player.</summary>
    static GameObject? Rival(AICarCollection field, int number) =>
        number < field.cars.Count
        && field.cars[number].Living()?.Get<SimpleAICarController>() is { deadCar: false } rival
            ? rival.Object
            : null;

    /// <summary>Degrees clockwise from the view's direction, as seen from above, to that of a way.</summary>
    static float TurnTo(Vector3 way, Camera camera)
    {
        Vector3 ahead = camera.Object.Forward;
        return Angles.ToDegrees * (MathF.Atan2(way.X, way.Z) - MathF.Atan2(ahead.X, ahead.Z));
    }

    Rect Screen => Get<RectArea>()!.Rect;

    /// <summary>A place's position on the screen in canvas units; null if it is behind the camera.</summary>
    Vector2? OnScreen(Vector3 place, Camera camera)
    {
        Vector3 at = camera.WorldToScreen(place);
        return at.Z < 0
            ? null
            : new Vector2(at.X, at.Y) / (side.Arc.Area.Canvas.Living()?.UnitPixels ?? 1);
    }

    bool IsInView(Vector3 place, Camera camera) =>
        OnScreen(place + Vector3.UnitY, camera) is { } at
        && at.X > 0
        && at.Y > 0
        && at.X < Screen.Width
        && at.Y < Screen.Height;

    /// <summary>The point at the screen's edge that lies in a direction from its middle, beside the gauges.</summary>
    Vector2 AtEdge(float turn)
    {
        Vector2 middle = Screen.Size / 2;
        (float sin, float cos) = MathF.SinCos(turn * Angles.ToRadians);
        Vector2 at = middle + new Vector2(sin, -cos) * (middle - margin);
        if (at.Y > Screen.Height - gauges.Y)
            at.X = MathF.Min(at.X, Screen.Width - gauges.X);
        return at;
    }

    void TellBlows(DerbyTally tally, GameObject player, Camera camera)
    {
        if (tally.LastLanded != heard.Landed && tally.LastLanded is { } hit)
        {
            UISoundManager.Current.Living()?.PlayBlow(true);
            float health = hit.Other.Living()?.Get<SimpleAICarController>()?.maxHitPoints ?? 100;
            landed.Content = Share(hit.Harm, health);
        }
        if (tally.LastTaken != heard.Taken && tally.LastTaken is { } blow)
        {
            UISoundManager.Current.Living()?.PlayBlow(false);
            taken.Content = Share(blow.Harm, MissionController.Current!.maxHp);
            if (blow.Other != null)
                side.Arc.Turn = TurnTo(blow.Other!.Position - player.Position, camera);
        }
        heard = (tally.LastLanded, tally.LastTaken);
        Float(landed, heard.Landed, heard.Landed?.Other, AboveBar, camera);
        Float(taken, heard.Taken, player, AboveRoof, camera);
        float left = heard.Taken is { Other: not null } last ? LeftOf(last) : 0;
        side.Arc.Object.Active = left > 0;
        side.Group.Alpha = left;
        if (left > 0 && OnScreen(player.Position + Vector3.UnitY, camera) is { } at)
            side.Arc.Area.Offset = at - new Vector2(ArcSize / 2);

        static string Share(float harm, float health) =>
            $"−{Math.Max(1, Maths.Round(100 * harm / health))} %";
    }

    /// <summary>How much of the time is left for which a blow is shown, from 1 to 0.</summary>
    static float LeftOf(DerbyTally.Blow blow) =>
        Maths.Clamp01(1 - (float)(Clock.Time - blow.Time) / Telling);

    void Float(Text figure, DerbyTally.Blow? blow, GameObject? above, float metres, Camera camera)
    {
        float left = blow is { } one ? LeftOf(one) : 0;
        figure.Object.Active = left > 0 && above != null;
        if (
            !figure.Object.Active
            || OnScreen(above!.Position + metres * Vector3.UnitY, camera) is not { } at
        )
            return;
        figure.Area.Pin(0, 0);
        figure.Area.Pivot = new Vector2(0.5f, 1);
        figure.Area.Offset = at with { Y = MathF.Max(at.Y - Rise * (1 - left), Top) };
    }
}
