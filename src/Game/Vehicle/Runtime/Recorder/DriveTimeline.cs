namespace Vostrane.Game;

/// <summary>A recorded drive as a list of moments. While it is played back, it moves the vehicle's body.</summary>
public sealed class DriveTimeline
{
    sealed record Moment(
        double Time,
        Vector3 Position,
        Quaternion Rotation,
        VehicleRecorderData Channels
    );

    readonly List<Moment> moments = [];
    double now;
    int at;

    public bool IsPlaying { get; private set; }
    public float Length => moments.Count == 0 ? 0 : (float)(moments[^1].Time - moments[0].Time);

    /// <summary>Recorded values of the vehicle at the moment that the playback has reached.</summary>
    public VehicleRecorderData Channels => moments[at].Channels;

    public void Clear()
    {
        moments.Clear();
        (at, IsPlaying) = (0, false);
    }

    public void Add(double time, GameObject body, VehicleRecorderData channels) =>
        moments.Add(new Moment(time, body.Position, body.Rotation, channels));

    public void Play()
    {
        if (moments.Count < 2)
            return;
        (IsPlaying, at, now) = (true, 0, moments[0].Time);
    }

    public void Stop() => IsPlaying = false;

    /// <summary>
    /// Advances the playback by some seconds and moves the body to its recorded pose. It stops at the end of the drive.
    /// </summary>
    public void Advance(float seconds, GameObject body)
    {
        now += seconds;
        while (at < moments.Count - 2 && moments[at + 1].Time <= now)
            at++;
        (Moment from, Moment to) = (moments[at], moments[at + 1]);
        float share = Maths.Clamp01((float)((now - from.Time) / (to.Time - from.Time)));
        body.SetPose(
            Vector3.Lerp(from.Position, to.Position, share),
            Quaternion.Slerp(from.Rotation, to.Rotation, share)
        );
        IsPlaying = now < moments[^1].Time;
    }

    /// <summary>Velocity of the body at the shown moment, in metres a second.</summary>
    public Vector3 Velocity =>
        (moments[at + 1].Position - moments[at].Position)
        / (float)(moments[at + 1].Time - moments[at].Time);
}
