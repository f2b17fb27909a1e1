using System.Globalization;
using System.Text.RegularExpressions;

namespace Vostrane.Game;

/// <summary>
/// Animates the last number in a text: it counts up whenever its screen opens. Before that the text is blank, because "0" would
/// be read as the result.
/// </summary>
public sealed partial class CountUp : Component
{
    /// <summary>Seconds before the number begins to count up. Counting then takes <see cref="time"/> seconds.</summary>
    public float delay;
    public float time = 1.1f;

    /// <summary>Keeps the height of the text's line.</summary>
    const string blank = " ";

    Text? text;
    string before = "";
    string after = "";
    int goal;
    double start;

    protected override void OnEnabled()
    {
        text = Get<Text>();
        if (
            Engine.Interface.IsStill
            || text == null
            || Amount().Match(text!.Content) is not { Success: true } amount
        )
        {
            text = null;
            return;
        }
        before = text.Content[..amount.Index];
        after = text.Content[(amount.Index + amount.Length)..];
        goal = int.Parse(amount.Value.Replace(" ", ""), CultureInfo.InvariantCulture);
        start = Clock.RealTime + delay;
        text.Content = blank;
    }

    protected override void OnFrame()
    {
        if (text == null)
            return;
        float part = Maths.Clamp01((float)(Clock.RealTime - start) / time);
        if (part <= 0)
            return;
        // Counts fast at first and more slowly at the end, where the number can be read.
        Show(1 - MathF.Pow(1 - part, 3));
        if (part >= 1)
            text = null;
    }

    /// <summary>
    /// Restores the full number if the screen closes early; otherwise the next count would end at the wrong number.
    /// </summary>
    protected override void OnDisabled()
    {
        if (text != null)
            Show(1);
        text = null;
    }

    void Show(float part) =>
        text!.Content =
            before
            + Maths.Round(goal * part).ToString("### ### ##0", CultureInfo.InvariantCulture).Trim()
            + after;

    // Matches the last number in a text, with its digits in groups. Only text without digits, such as tags, may follow it.
    [GeneratedRegex(@"\d+(?: \d+)*(?=\D*$)")]
    private static partial Regex Amount();
}
