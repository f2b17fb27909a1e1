namespace Vostrane.Engine;

/// <summary>
/// The position from which sounds are heard, usually that of the main camera. The listener that was enabled last counts.
/// </summary>
public sealed class AudioListener : Component
{
    static readonly List<AudioListener> all = [];

    public static AudioListener? Current => all.Count > 0 ? all[^1] : null;

    internal static void ForgetAll() => all.Clear();

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);
}
