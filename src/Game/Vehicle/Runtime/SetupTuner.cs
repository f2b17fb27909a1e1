namespace Vostrane.Game;

/// <summary>
/// Developer tool for tuning a vehicle's set-up while driving. Home and End select a number, with Shift the next section;
/// Insert and Delete increase and decrease it, and F4 saves the set-up to its file.
/// </summary>
public sealed class SetupTuner : Component
{
    /// <summary>
    /// Step: fraction of its value by which a key press changes a number. FromZero: the value that a key press gives to a
    /// number that is 0, because a fraction of 0 would change nothing.
    /// </summary>
    const float Step = 0.05f;
    const float FromZero = 0.1f;

    Setup setup = null!;
    int chosen;

    /// <summary>The selected number, as a line of the set-up file.</summary>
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
        // Some values, such as the number of gears, must be whole numbers.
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
