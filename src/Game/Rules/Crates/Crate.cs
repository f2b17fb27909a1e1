namespace Vostrane.Game;

/// <summary>A box with a reward. Who drives into it opens it.</summary>
public partial class Crate : Component
{
    /// <summary>The worth of a crate's contents; the last three are for holidays.</summary>
    public enum Rarity
    {
        Common,
        Uncommon,
        Rare,
        Xmas,
        July,
        Halloween,
    }

    /// <summary>Metres above or below which a crate has fallen out of the world, and how high it comes back.</summary>
    const float WorldEnd = 1500;
    const float DropHeight = 5;

    [LevelValue]
    public Rarity myRarity;

    /// <summary>The crate lies in water, out of reach, and stays shut.</summary>
    public bool inWater;

    /// <summary>The crate's spawn point, and its own position in its first frame for a crate without one.</summary>
    public GameObject? myLocation;
    Vector3 startPos;

    // State in a room: whether the crate was opened, its number there, and its template.
    public bool redeemed { get; private set; }
    public int persistentUid;
    internal string kind = "";

    int frames;

    protected override void OnFirstFrame()
    {
        startPos = Position;
        WaterDetectorWheel.AddToThing(Object, wet => inWater = wet);
        SetupIcon();
        MissionLooks.AddHalo(
            new GameObject("Light", Object) { LocalScale = new Vector3(0.9f, 3.4f, 0.9f) },
            LightOf(myRarity)
        );
    }

    static readonly Material?[] lights = new Material?[Enum.GetValues<Rarity>().Length];

    static Material LightOf(Rarity rarity) =>
        lights[(int)rarity] ??= MissionLooks.Light(
            Color.Lerp(ColourOf(rarity), Color.White, 0.1f).WithAlpha(0.35f)
        );

    protected override void OnFrame()
    {
        if (++frames <= 50)
            return;
        frames = 0;
        if (MathF.Abs(Position.Y) > WorldEnd && Get<NetworkView>() is null or { IsMine: true })
            Reset();
    }

    /// <summary>Puts the crate back after a fall out of the world.</summary>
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
