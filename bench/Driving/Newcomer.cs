using System.Numerics;

namespace Vostrane.Bench;

/// <summary>
/// Somebody who hasn't driven here before: he steers at a place with the keys, late and never quite straight, pushes on when he
/// is held up, and backs off only after a while.
/// </summary>
sealed class Newcomer(HandTrials.Hands hands)
{
    /// <summary>Seconds of standing after which he backs off, and for how long.</summary>
    const float Puzzled = 1.5f;
    const float Back = 2;

    readonly Queue<float> seen = new();
    int key;

    /// <summary>Seconds for which he has been standing; below 0 are those for which he still backs off.</summary>
    float stood;

    /// <summary>Presses the keys for the next frame.</summary>
    /// <param name="slowsDown">Whether he brakes when the place lies far to the side.</param>
    public void Steer(TestDrive drive, Vector3 place, bool slowsDown)
    {
        seen.Enqueue(Charger.Off(drive, place));
        float off = seen.Count > hands.Late ? seen.Dequeue() : 0;
        if (key == 0 ? MathF.Abs(off) > 6 : off * key < 3)
            key = key == 0 ? MathF.Sign(off) : 0;
        if (stood >= 0)
            stood = drive.Body.Velocity.Length() < 1 ? stood + ProvingGround.Frame : 0;
        if (stood > Puzzled)
            stood = -Back;
        bool isBack = stood < 0;
        if (isBack)
            stood = MathF.Min(stood + ProvingGround.Frame, 0);
        int side = isBack ? -key : key;
        float most = slowsDown && MathF.Abs(off) > 25 ? 20 : hands.Kmh;
        HandTrials.Press(
            !isBack && drive.Kmh < most ? 1 : 0,
            isBack || drive.Kmh > most + 5 ? 1 : 0,
            MathF.Max(-side, 0),
            MathF.Max(side, 0)
        );
    }
}
