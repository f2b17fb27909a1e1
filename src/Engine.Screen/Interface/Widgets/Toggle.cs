namespace Vostrane.Engine;

/// <summary>A switch.</summary>
public sealed partial class Toggle : Selectable
{
    bool isOn;

    /// <summary>Raised whenever the value really changes, by hand or by code.</summary>
    public event Action<bool>? Changed;

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value)
                return;
            isOn = value;
            Changed?.Invoke(value);
        }
    }

    /// <summary>Changes it without telling anyone.</summary>
    public void SetSilently(bool value) => isOn = value;
}
