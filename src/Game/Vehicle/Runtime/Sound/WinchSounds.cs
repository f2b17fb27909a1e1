namespace Vostrane.Game;

/// <summary>Winches: a motor that whines when it runs free and labours under load, and a rope that creaks.</summary>
public sealed class WinchSounds(SoundController sounds)
{
    /// <summary>Fraction by which a winch motor's pitch drops when it is about to stall.</summary>
    const float Labour = 0.45f;

    AudioSource[] winchSources = [];

    // Winch sounds: the motors' growl under load, and the ropes.
    AudioSource[] loadSources = [];
    AudioSource[] ropeSources = [];

    /// <summary>Creates the winch sounds again, for the winches that the vehicle has now.</summary>
    public void RecreateWinchSources()
    {
        foreach (
            AudioSource old in (AudioSource[])[.. winchSources, .. loadSources, .. ropeSources]
        )
            if (old != null)
                GameObject.Destroy(old.Object);
        Winch[] winches = sounds.vehicleInfo!.Ropes.Winches;
        winchSources = [.. winches.Select(w => Create(w, SoundController.Shared.winch))];
        loadSources = [.. winches.Select(w => Create(w, SoundController.Shared.winchLoad))];
        ropeSources = [.. winches.Select(w => Create(w, SoundController.Shared.ropeStrain))];

        AudioSource Create(Winch winch, AudioClip? clip) =>
            sounds.CreateAudioSource(
                clip,
                true,
                true,
                sounds.Object.InverseTransformPoint(winch.WinchPos!.Position)
            );
    }

    public void Update()
    {
        Winch[] winches = sounds.vehicleInfo!.Ropes.Winches;
        for (int i = 0; i < Math.Min(winches.Length, winchSources.Length); i++)
        {
            Winch winch = winches[i];
            if (winch == null)
                continue;
            float load = winch.hasWinchTarget ? winch.Load : 0;
            float runs = winch.hasWinchTarget ? MathF.Min(1, MathF.Abs(winch.winchSpeed)) : 0;
            float pitch = winch.hasWinchTarget
                ? Math.Clamp(MathF.Abs(winch.realWinchSpeed), 0.3f, 1.1f)
                : 0.3f;
            AudioSource motor = winchSources[i];
            (motor.Volume, motor.Pitch) = (runs * (1 - 0.4f * load), pitch * (1 - Labour * load));
            AudioSource growl = loadSources[i];
            (growl.Volume, growl.Pitch) = (runs * load, MathF.Max(0.4f, pitch * (1 - 0.3f * load)));
            // A rope creaks while its load changes, not while it only holds.
            AudioSource rope = ropeSources[i];
            rope.Volume = load * Maths.Clamp01(0.15f + MathF.Abs(winch.actualWinchSpeed) * 60);
            rope.Pitch = 0.8f + 0.4f * load;
            SoundController.KeepAlive(motor);
            SoundController.KeepAlive(growl);
            SoundController.KeepAlive(rope);
        }
    }
}
