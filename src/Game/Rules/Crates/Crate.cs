namespace Vostrane.Game;

/// <summary>A box with a reward. A player opens it by driving into it.</summary>
public partial class Crate : Component
{
    /// <summary>How valuable a crate's contents are. The last three kinds appear on holidays.</summary>
    public enum Rarity
    {
        Common,
        Uncommon,
        Rare,
        Xmas,
        July,
        Halloween,
    }

    /// <summary>
    /// WorldEnd: a crate that is more than this many metres above or below height 0 has left the level, and is put back.
    /// DropHeight: metres above its spawn point from which it then falls.
    /// </summary>
    const float WorldEnd = 1500;
    const float DropHeight = 5;

    [LevelValue]
    public Rarity myRarity;

    /// <summary>True if the crate is in water, where it can't be opened.</summary>
    public bool inWater;

    /// <summary>The crate's spawn point. A crate without one uses the position that it had in its first frame.</summary>
    public GameObject? myLocation;
    Vector3 startPos;

    // The crate's data in a multiplayer room. redeemed: whether it was opened. persistentUid: its number. kind: the name of
    // the template that it was made from.
    public bool redeemed { get; private set; }
    public int persistentUid;
    internal string kind = "";

    int frames;
    GameObject light = null!;

    protected override void OnFirstFrame()
    {
        startPos = Position;
        WaterDetectorWheel.AddToThing(Object, wet => inWater = wet);
        SetupIcon();
        // The light is so high that a player who drives straight at the crate sees it above his vehicle.
        light = new GameObject("Light", Object) { LocalScale = new Vector3(0.9f, 30, 0.9f) };
        MissionLooks.AddHalo(light, LightOf(myRarity));
        ShowLight();
    }

    static readonly Material?[] lights = new Material?[Enum.GetValues<Rarity>().Length];

    static Material LightOf(Rarity rarity) =>
        lights[(int)rarity] ??= MissionLooks.Light(
            // A plain crate is grey, which nobody would see before the sky.
            (
                rarity == Rarity.Common ? vague : Color.Lerp(ColourOf(rarity), Color.White, 0.1f)
            ).WithAlpha(0.6f)
        );

    /// <summary>Shows the light only to a player who is near: from afar it would do a locator's work.</summary>
    void ShowLight() =>
        light.Active =
            PlayerVehicle.Object is { } player
            && Vector3.Distance(player.Position, Position) <= Farthest;

    protected override void OnFrame()
    {
        if (frames % 10 == 0)
            ShowLight();
        if (++frames <= 50)
            return;
        frames = 0;
        if (MathF.Abs(Position.Y) > WorldEnd && Get<NetworkView>() is null or { IsMine: true })
            Reset();
    }

    /// <summary>Returns the crate to its spawn point after it has fallen out of the level.</summary>
    public void Reset()
    {
        if (Get<RigidBody>() is { } body)
            body.Velocity = body.AngularVelocity = Vector3.Zero;
        Vector3 place = myLocation != null ? myLocation!.Position : startPos;
        Object.SetPose(
            place + new Vector3(0, DropHeight, 0),
            myLocation != null ? myLocation!.Rotation : Object.Rotation
        );
    }

    /// <summary>Bursts the crate, if it isn't in the water.</summary>
    public void Explode()
    {
        if (inWater)
            return;
        CrateBurst.Play(this);
        GameObject.Destroy(Object);
    }
}
