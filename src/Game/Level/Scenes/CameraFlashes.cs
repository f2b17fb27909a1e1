namespace Vostrane.Game;

/// <summary>
/// Camera flashes on the stands by night: here and there one lights up, and many when somebody is cheered.
/// </summary>
public sealed class CameraFlashes : Component
{
    /// <summary>
    /// Number of camera flashes a second on all stands together. While people cheer there are more: <see cref="Cheering"/>.
    /// </summary>
    const float Usual = 14;
    const float Cheering = 60;

    /// <summary>
    /// Seconds for which many cameras flash after a cheer. <see cref="Flash"/> is the number of seconds for which a single
    /// flash is visible.
    /// </summary>
    const float Excitement = 2.5f;
    const float Flash = 0.07f;

    // Where people sit in the model of the stand, and so where cameras flash. Rows: number of rows. HalfWidth: half the width
    // of a row in metres. firstRow: middle of the first row. nextRow: offset in metres from one row to the next.
    const int Rows = 20;
    const float HalfWidth = 6;
    static readonly Vector3 firstRow = new(0, 1.5f, 0.9f);
    static readonly Vector3 nextRow = new(0, 0.52f, 1.5f);

    static double cheered;

    readonly Flare[] flashes = new Flare[6];
    readonly float[] left = new float[6];
    ScatterPiece[] stands = [];

    public static void Add(LevelFile level)
    {
        ScatterPiece[] stands =
        [
            .. level
                .Scatter.Where(static kind => kind.Path.StartsWith("Props/Stand"))
                .SelectMany(static kind => kind.Pieces),
        ];
        cheered = -Excitement;
        if (stands.Length == 0)
            return;
        GameObject flashes = new("CameraFlashes");
        flashes.Add<CameraFlashes>().stands = stands;
        flashes.Add<LowQualityDisabler>();
    }

    /// <summary>Starts many flashes: somebody is cheered, and everybody wants a picture.</summary>
    public static void Cheer() => cheered = Clock.Time;

    protected override void OnCreated()
    {
        for (int i = 0; i < flashes.Length; i++)
        {
            Flare flash = flashes[i] = new GameObject("Flash", Object).Add<Flare>();
            (flash.Size, flash.Directional, flash.Enabled) = (0.6f, false, false);
        }
    }

    protected override void OnFrame()
    {
        float rate = Clock.Time - cheered < Excitement ? Cheering : Usual;
        for (int i = 0; i < flashes.Length; i++)
        {
            left[i] -= Clock.Delta;
            if (flashes[i].Enabled)
                flashes[i].Enabled = left[i] > 0;
            else if (
                Sky.Lamps > 0
                && Chance.Effects.Range(0f, 1f) < rate * Clock.Delta / flashes.Length
            )
            {
                flashes[i].Object.Position = Seat();
                flashes[i].Enabled = true;
                left[i] = Flash;
            }
        }
    }

    Vector3 Seat()
    {
        ScatterPiece stand = stands[Chance.Effects.Range(0, stands.Length)];
        Vector3 seat = firstRow + nextRow * Chance.Effects.Range(0, Rows);
        seat.X = Chance.Effects.Range(-HalfWidth, HalfWidth);
        return stand.Position
            + Vector3.Transform(seat * stand.Scale, Angles.ToRotation(0, stand.Heading, 0));
    }
}
