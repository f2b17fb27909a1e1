/*
 * Turns haptic requests into gamepad rumble, given as a low and a high strength and a duration.
 * Named kinds and transient pulses must pass MayPulse, which checks the player's setting and drops
 * a request that follows the last pulse too closely. Both share one timestamp, so either can
 * suppress the other. Continuous vibration checks only the setting and doesn't touch that
 * timestamp.
 */
namespace Vostrane.Game;

/// <summary>Shakes the gamepad in the player's hands.</summary>
public static class Haptics
{
    public enum HapticTypes
    {
        None = -1,
        Selection = 0,
        Success = 1,
        Warning = 2,
        Failure = 3,
        LightImpact = 4,
        MediumImpact = 5,
        HeavyImpact = 6,
        RigidImpact = 7,
        SoftImpact = 8,
    }

    /// <summary>Least time in seconds between two pulses, so that they can be told apart.</summary>
    const float Spacing = 0.2f;

    /// <summary>
    /// Starts at -1 so that a pulse at time 0 already exceeds the spacing.
    /// </summary>
    static double lastHapticTime = -1;

    static bool hapticsOn => SettingsDataManager.hapticsOn.Value;

    /// <summary>
    /// A true answer also records the time, so ask only when a pulse will follow.
    /// </summary>
    static bool MayPulse()
    {
        if (!hapticsOn || Clock.Time - lastHapticTime <= Spacing)
            return false;
        lastHapticTime = Clock.Time;
        return true;
    }

    public static void HapticFeedback(HapticTypes kind)
    {
        // None is tested first, so that it doesn't use up the spacing.
        if (kind == HapticTypes.None || !MayPulse())
            return;
        Log.Detail($"haptic {kind}");
        (float low, float high, float seconds) = kind switch
        {
            HapticTypes.Selection => (0, 0.25f, 0.03f),
            HapticTypes.Success => (0.2f, 0.6f, 0.15f),
            HapticTypes.Warning => (0.4f, 0.4f, 0.2f),
            HapticTypes.Failure => (0.7f, 0.3f, 0.3f),
            HapticTypes.LightImpact => (0.1f, 0.4f, 0.05f),
            HapticTypes.MediumImpact => (0.4f, 0.5f, 0.1f),
            HapticTypes.HeavyImpact => (1, 0.7f, 0.2f),
            HapticTypes.RigidImpact => (0.3f, 0.9f, 0.06f),
            _ => (0.4f, 0.1f, 0.08f),
        };
        Input.Rumble(low, high, seconds);
    }

    /// <summary>Plays a short vibration; a higher sharpness gives a higher frequency.</summary>
    public static void TransientHaptic(float intensity, float sharpness)
    {
        if (!MayPulse())
            return;
        Log.Detail($"transient haptic");
        // Intensity 0.8 with sharpness 0.5 gives 0.6 low and 0.4 high.
        Input.Rumble(intensity * (1 - sharpness / 2), intensity * sharpness, 0.1f);
    }

    public static void ContinuousHaptic(float intensity, float sharpness, float duration)
    {
        if (hapticsOn)
            Input.Rumble(intensity * (1 - sharpness / 2), intensity * sharpness, duration);
    }

    public static void ExplosionHaptic(float distance) => HapticFeedback(HapticTypes.HeavyImpact);
}
