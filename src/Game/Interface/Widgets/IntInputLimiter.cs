using System.Globalization;

namespace Vostrane.Game;

/// <summary>Keeps the number in a text field within its limits.</summary>
public class IntInputLimiter : Component
{
    const float FeetPerMetre = 3.28f;

    InputField? inputField;
    public int minValue;
    int maxValue = 2000;

    /// <summary>Shows the number in feet too, if there is one.</summary>
    public Text? ftText { get; private set; }

    protected override void OnFirstFrame()
    {
        inputField = Get<InputField>();
        inputField!.Ended += OnInputFieldValueChanged;
        OnInputFieldValueChanged(inputField.Content);
    }

    void OnInputFieldValueChanged(string value)
    {
        if (!int.TryParse(value, CultureInfo.InvariantCulture, out int number))
        {
            Log.Warning("Invalid input. Please enter a valid integer.");
            return;
        }
        number = Math.Clamp(number, minValue, maxValue);
        inputField!.Content = number.ToString(CultureInfo.InvariantCulture);
        if (ftText != null)
            ftText!.Content = $"m ({(int)(number * FeetPerMetre)}ft)";
    }
}
