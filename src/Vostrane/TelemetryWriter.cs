using System.Globalization;

namespace Vostrane;

/// <summary>Writes a JSON line about the player's vehicle each 0.1 s.</summary>
public sealed class TelemetryWriter(string file) : IDisposable
{
    readonly StreamWriter writer = new(file);
    double next;

    public void Write(double time)
    {
        if (time < next - 1e-6)
            return;
        next = Math.Floor(time * 10 + 1e-4) / 10 + 0.1;
        writer.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{{\"t\":{time:0.###}}}"));
    }

    public void Dispose() => writer.Dispose();
}
