namespace Vostrane.Backend;

/// <summary>A rule for how a new value of a statistic is combined with the stored one.</summary>
/// <param name="IsDaily">Whether the statistic is reset each day.</param>
/// <param name="IsChecked">Whether the service calculates the statistic itself, so that players' games can't report it.</param>
public sealed record StatisticRule(StatisticRule.Kind Way, bool IsDaily, bool IsChecked)
{
    public enum Kind
    {
        Last,
        Sum,
        Highest,
    }

    /// <summary>
    /// The value with which a statistic starts. Where the highest value counts, it is the lowest possible number, so that any
    /// reported value replaces it.
    /// </summary>
    public int Start => Way == Kind.Highest ? int.MinValue : 0;

    public int Join(int before, int value) =>
        Way switch
        {
            Kind.Sum => (int)Math.Clamp((long)before + value, int.MinValue, int.MaxValue),
            Kind.Highest => Math.Max(before, value),
            _ => value,
        };
}
