using System.Globalization;

namespace Vostrane.Engine;

/// <summary>
/// An input script: drives a vehicle with the inputs from a file, as if a player did. Each line has a time in seconds, the
/// positions of throttle, brake, steering and handbrake from then on, and optionally the name of an action to press once.
/// </summary>
public sealed class WrittenInput
{
    const string Header = "time,throttle,brake,steer,handbrake,press";

    readonly record struct Line(
        double Time,
        float Throttle,
        float Brake,
        float Steer,
        float Handbrake,
        InputAction? Press
    );

    readonly List<Line> lines = [];
    int next;

    /// <summary>
    /// Reads an input script, or throws a <see cref="FormatException"/> that names the faulty line. All actions must have
    /// been created before.
    /// </summary>
    public static WrittenInput Read(string file)
    {
        WrittenInput made = new();
        int number = 0;
        foreach (string line in File.ReadLines(file))
        {
            number++;
            if (number == 1 && line.Replace(" ", "") != Header)
                throw new FormatException($"{file}, line 1: it should be {Header}");
            if (number == 1 || line.Trim().Length == 0)
                continue;
            string[] parts = line.Split(',', StringSplitOptions.TrimEntries);
            if (parts.Length is not (5 or 6))
                throw new FormatException($"{file}, line {number}: it should have 6 values");
            string press = parts.Length == 6 ? parts[5] : "";
            InputAction? action = InputAction.Find(press);
            if (press != "" && action is null)
                throw new FormatException($"{file}, line {number}: there is no action '{press}'");
            Line read = new(
                Number(parts[0], 0, double.MaxValue),
                (float)Number(parts[1], 0, 1),
                (float)Number(parts[2], 0, 1),
                (float)Number(parts[3], -1, 1),
                (float)Number(parts[4], 0, 1),
                action
            );
            if (made.lines.Count > 0 && read.Time < made.lines[^1].Time)
                throw new FormatException($"{file}, line {number}: its time is before the last");
            made.lines.Add(read);
        }
        return made;

        double Number(string text, double least, double most) =>
            text == "" ? 0
            : double.TryParse(text, CultureInfo.InvariantCulture, out double v)
            && v >= least
            && v <= most
                ? v
            : throw new FormatException($"{file}, line {number}: '{text}' is no number in range");
    }

    /// <summary>
    /// Applies the script's inputs for a moment of the drive. Call it before each frame, with the seconds since the drive
    /// began.
    /// </summary>
    public void Play(double time)
    {
        while (next < lines.Count && lines[next].Time <= time + 1e-6)
        {
            Line line = lines[next++];
            Hold("throttle", line.Throttle);
            Hold("brake", line.Brake);
            Hold("steerLeft", MathF.Max(0, -line.Steer));
            Hold("steerRight", MathF.Max(0, line.Steer));
            Hold("handbrake", line.Handbrake);
            if (line.Press is { } press)
                press.WrittenPress = true;
        }
    }

    static void Hold(string action, float value)
    {
        if (InputAction.Find(action) is { } found)
            found.Written = value;
    }
}
