namespace Vostrane.Bench;

/// <summary>Puts a recording to the kind whose other recordings it resembles most, without being told its name.</summary>
sealed class BlindEar
{
    /// <summary>Decibels by which a feature may differ though nothing else does.</summary>
    const double Tolerance = 1.5;

    readonly Dictionary<string, float[]> means;

    /// <summary>
    /// Lower triangle L of the covariance L x L' of recordings of the same kind. What trucks change, such as all tones of
    /// an engine together, then says little about the ground.
    /// </summary>
    readonly double[,] spread;

    public BlindEar(IEnumerable<(string Kind, float[] Heard)> known)
    {
        ILookup<string, float[]> kinds = known.ToLookup(static k => k.Kind, static k => k.Heard);
        means = kinds.ToDictionary(static kind => kind.Key, static kind => Mean([.. kind]));
        int count = means.Values.First().Length;
        spread = new double[count, count];
        int heard = kinds.Sum(static kind => kind.Count());
        foreach (IGrouping<string, float[]> kind in kinds)
        foreach (float[] one in kind)
            for (int i = 0; i < count; i++)
            for (int k = 0; k <= i; k++)
                spread[i, k] +=
                    (one[i] - means[kind.Key][i]) * (one[k] - means[kind.Key][k]) / heard;
        for (int i = 0; i < count; i++)
            spread[i, i] += Tolerance * Tolerance;
        for (int i = 0; i < count; i++)
        for (int k = 0; k <= i; k++)
        {
            for (int n = 0; n < k; n++)
                spread[i, k] -= spread[i, n] * spread[k, n];
            spread[i, k] = i == k ? Math.Sqrt(spread[i, i]) : spread[i, k] / spread[k, k];
        }
    }

    static float[] Mean(float[][] all) =>
        [.. Enumerable.Range(0, all[0].Length).Select(i => all.Average(heard => heard[i]))];

    /// <summary>The kind that fits some moments of a recording best, if need be among a few kinds.</summary>
    public string Judge(IReadOnlyList<float[]> moments, params string[] among) =>
        means
            .Where(kind => among.Length == 0 || among.Contains(kind.Key))
            .MinBy(kind => moments.Sum(heard => Distance(heard, kind.Value)))
            .Key;

    double Distance(float[] a, float[] b)
    {
        double[] apart = new double[a.Length];
        double sum = 0;
        for (int i = 0; i < a.Length; i++)
        {
            apart[i] = a[i] - b[i];
            for (int k = 0; k < i; k++)
                apart[i] -= spread[i, k] * apart[k];
            apart[i] /= spread[i, i];
            sum += apart[i] * apart[i];
        }
        return sum;
    }
}
