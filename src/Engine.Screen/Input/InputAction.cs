namespace Vostrane.Engine;

/// <summary>
/// An action of the player, such as braking, with the keys that trigger it. Input scripts (files that are played
/// back as if a player drove) refer to it by its name.
/// </summary>
public sealed class InputAction
{
    static readonly Dictionary<string, InputAction> byName = [];

    public string Name { get; }

    /// <summary>The keys that trigger the action. Hints on the screen name only the first one.</summary>
    public Key[] Keys { get; set; }

    /// <summary>The default keys, until the player chooses others.</summary>
    public Key[] UsualKeys { get; }

    /// <summary>How far an input script holds the action down, 0 to 1.</summary>
    public float Written { get; set; }

    /// <summary>Whether an input script presses the action in this frame.</summary>
    internal bool WrittenPress { get; set; }

    public InputAction(string name, params Key[] keys)
    {
        (Name, Keys, UsualKeys) = (name, keys, keys);
        byName[name] = this;
    }

    public static InputAction? Find(string name) => byName.GetValueOrDefault(name);

    /// <summary>How far the action is triggered, 0 to 1: a key gives 1, an input script any value.</summary>
    public float Value => AnyKey(Input.Held) ? 1 : MathF.Max(Written, WrittenPress ? 1 : 0);

    public bool Held => Value > 0;

    /// <summary>Whether the action was triggered in this frame.</summary>
    public bool Pressed => WrittenPress || AnyKey(Input.Pressed);

    bool AnyKey(Func<Key, bool> test)
    {
        foreach (Key key in Keys)
            if (test(key))
                return true;
        return false;
    }

    public static IEnumerable<InputAction> All => byName.Values;
}
