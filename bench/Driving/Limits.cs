using System.Globalization;

namespace Vostrane.Bench;

/// <summary>What a figure may be. One that is not is marked where it stands, and the program ends with an error.</summary>
static class Limits
{
    static int broken;

    public static string Check(float value, float least, float most, string format = "F1")
    {
        string text = value.ToString(format, CultureInfo.InvariantCulture);
        if (value >= least && value <= most)
            return text;
        broken++;
        return string.Create(
            CultureInfo.InvariantCulture,
            $"{text} (!{least:0.##} to {most:0.##})"
        );
    }

    /// <summary>What couldn't be measured is as little kept as what is out of its limits.</summary>
    public static string Unmeasured(string text)
    {
        broken++;
        return $"{text} (!unmeasured)";
    }

    public static int Result()
    {
        if (broken > 0)
            Console.WriteLine($"{broken} figures are out of their limits or unmeasured");
        return broken == 0 ? 0 : 1;
    }
}
