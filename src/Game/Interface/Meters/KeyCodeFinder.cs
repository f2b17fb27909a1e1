namespace Vostrane.Game;

/// <summary>
/// Shows the name of every key, button and axis that is used, to find out what an unknown controller sends. Only for
/// developers.
/// </summary>
public sealed class KeyCodeFinder : Component
{
    static readonly Key[] allKeyCodes = Enum.GetValues<Key>();
    static readonly PadButton[] buttons = Enum.GetValues<PadButton>();
    static readonly PadAxis[] axes = Enum.GetValues<PadAxis>();

    /// <summary>Names of the keys pressed so far.</summary>
    readonly List<string> keyList = [];

    protected override void OnFrame()
    {
        foreach (Key key in allKeyCodes)
            Report(key.ToString(), Input.Pressed(key), Input.Released(key));
        foreach (PadButton button in buttons)
            Report(button.ToString(), Input.Pressed(button), Input.Released(button));
        foreach (PadAxis axis in axes)
            if (MathF.Abs(Input.Axis(axis)) > 0.5f)
                Log.Info($"Axis {axis} at {Input.Axis(axis)}");
    }

    void Report(string name, bool pressed, bool released)
    {
        if (pressed)
        {
            keyList.Add(name);
            Log.Info(name + " pressed");
        }
        if (released)
            Log.Info(name + " released");
    }
}
