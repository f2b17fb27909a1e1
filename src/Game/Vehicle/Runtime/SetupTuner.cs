namespace Vostrane.Game;

/// <summary>
/// Tunes the model of a vehicle while it drives, for developers. Home and End choose a number of its set-up, with Shift the
/// next section; Insert and Delete make it larger and smaller, and F4 writes the set-up back into its file.
/// </summary>
public sealed class SetupTuner : Component
{
    /// <summary>Part of its size by which a number changes, and what a 0 becomes.</summary>
    const float Step = 0.05f;
    const float FromZero = 0.1f;

    Setup setup = null!;
    int chosen;

    /// <summary>The chosen number, as its set-up has it.</summary>
    public string Line { get; private set; } = "";

    protected override void OnFirstFrame()
    {
        setup = Get<Setup>()!;
        Show();
    }

    protected override void OnFrame()
    {
        if (setup == null)
            return;
        int step = Pressed(Key.End) - Pressed(Key.Home);
        if (step != 0)
            Choose(step);
        int change = Pressed(Key.Insert) - Pressed(Key.Delete);
        if (change != 0)
            Change(change);
        if (Input.Pressed(Key.F4) && setup.SaveSetup())
            Line += " saved";

        static int Pressed(Key key) => Input.Pressed(key) ? 1 : 0;
    }

    void Choose(int step)
    {
        var all = setup.Numbers.ToArray();
        string section = all[chosen].Section;
        do chosen = (chosen + step + all.Length) % all.Length;
        while (Input.Held(Key.LeftShift) && all[chosen].Section == section);
        Show();
    }

    void Change(int way)
    {
        (string section, string key, float value) = setup.Numbers.ElementAt(chosen);
        float changed = value == 0 ? FromZero * way : value + MathF.Abs(value) * Step * way;
        // Gear counts and the like are whole numbers.
        if (key is "gears" or "angleOfAttack" or "factor" or "clampValue")
            changed = value + way;
        setup.Change(section, key, changed);
        Get<CarUpgrader>()?.ChangeStock();
        Show();
    }

    void Show()
    {
        (string section, string key, float value) = setup.Numbers.ElementAtOrDefault(chosen);
        Line = $"[{section}] {key}={value}";
    }
}
