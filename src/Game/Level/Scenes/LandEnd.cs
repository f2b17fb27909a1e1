namespace Vostrane.Game;

/// <summary>
/// Border zone outside one side of a level's land. A player who drives into it is put back on the land, and a computer-driven
/// rival is put back on its course.
/// </summary>
public sealed class LandEnd : Component, ITriggerStay
{
    /// <summary>Distance in metres beyond the border at which a vehicle counts as having left the land.</summary>
    const float Beyond = 3;

    /// <summary>
    /// How far in metres the trigger zones outside the land reach outwards, up and down. They detect vehicles that have left
    /// the land.
    /// </summary>
    const float Reach = 400;

    /// <summary>
    /// Distance in metres from the border at which a player who has left the land is put back on it. Nearer to the border,
    /// <see cref="LandRim"/> has altered the ground.
    /// </summary>
    const float FarInside = LandRim.Width + 5;

    LevelFile level = null!;

    public static void Add(LevelFile level)
    {
        float middle = level.Size / 2;
        float away = middle + Beyond + Reach / 2;
        foreach (Vector2 way in new Vector2[] { new(-1, 0), new(1, 0), new(0, -1), new(0, 1) })
        {
            GameObject made = new("FailCol")
            {
                Tag = "failcol",
                Position = new Vector3(middle + way.X * away, 0, middle + way.Y * away),
            };
            BoxCollider box = made.Add<BoxCollider>();
            box.IsTrigger = true;
            float along = level.Size + 2 * (Beyond + Reach);
            box.Size =
                way.X != 0 ? new Vector3(Reach, 2 * Reach, along) : new(along, 2 * Reach, Reach);
            made.Add<LandEnd>().level = level;
        }
    }

    public void OnTriggerStay(Collider other)
    {
        if (
            other.Body is not { } body
            || PlayerVehicle.Object != body.Object
            || PlayerVehicle.Driver.Living() is not { } driver
        )
            return;
        Vector3 inside = Vector3.Clamp(
            body.Position,
            new Vector3(FarInside),
            new Vector3(level.Size - FarInside)
        );
        driver.ResetCar(inside with { Y = level.HeightAt(inside.X, inside.Z) });
    }
}
