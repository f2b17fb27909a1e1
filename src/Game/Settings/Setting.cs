namespace Vostrane.Game;

/// <summary>
/// A setting that the player can change. The value is kept only in the stored preferences, so it is the same everywhere and
/// after a restart.
/// </summary>
public sealed class Setting<T> : ISetting
    where T : notnull
{
    static readonly Func<string, T, T> read;
    static readonly Action<string, T> write;

    readonly string key;
    readonly bool isLimited;

    public event Action? Changed;

    /// <summary>The value that counts as long as the player hasn't chosen one, or if the stored value is damaged.</summary>
    public T Default { get; private set; }

    /// <summary>Changes the default value to one that suits this machine or player better.</summary>
    public void Suggest(T usual) => Default = usual;

    public T Least { get; } = default!;
    public T Most { get; } = default!;

    static Setting()
    {
        (read, write) =
            typeof(T) == typeof(bool) ? Use<bool>(Preferences.GetBool, Preferences.SetBool)
            : typeof(T) == typeof(int) ? Use<int>(Preferences.GetInt, Preferences.SetInt)
            : typeof(T) == typeof(float) ? Use<float>(Preferences.GetFloat, Preferences.SetFloat)
            : typeof(T) == typeof(string) ? Use<string>(Preferences.GetText, Preferences.SetText)
            : (
                static (key, missing) => (T)(object)Preferences.GetInt(key, (int)(object)missing),
                static (key, value) => Preferences.SetInt(key, (int)(object)value)
            );

        static (Func<string, T, T>, Action<string, T>) Use<TStored>(
            Func<string, TStored, TStored> read,
            Action<string, TStored> write
        ) => ((Func<string, T, T>)(object)read, (Action<string, T>)(object)write);
    }

    public Setting(string key, T standard) => (this.key, Default) = (key, standard);

    public Setting(string key, T standard, T least, T most)
        : this(key, standard) => (Least, Most, isLimited) = (least, most, true);

    public T Value
    {
        get => read(key, Default) is var v && IsAllowed(v) ? v : Default;
        set
        {
            bool isNew = !EqualityComparer<T>.Default.Equals(value, Value);
            write(key, value);
            if (isNew)
                Changed?.Invoke();
        }
    }

    public void Fill() => Fill(Default);

    /// <summary>Stores this value in the preferences, unless they already have one for this setting.</summary>
    public void Fill(T value)
    {
        if (!Preferences.Has(key))
            write(key, value);
    }

    bool IsAllowed(T value) =>
        !isLimited
        || Comparer<T>.Default.Compare(value, Least) >= 0
            && Comparer<T>.Default.Compare(value, Most) <= 0;
}
