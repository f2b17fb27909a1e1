using System.Globalization;

namespace Vostrane.Game;

/// <summary>Table with the drivers of a finished race: place, truck, time, and the seconds behind the winner.</summary>
sealed class RaceTable
{
    readonly GameObject all;
    readonly GameObject drivers;
    readonly List<Line> lines = [];
    readonly Text bestLap;

    sealed record Line(GameObject Row, Text Place, Text Truck, Text Time, Text Gap);

    /// <summary>Adds the table to a row of the result. It takes twice as much of the row as what stands beside it.</summary>
    public RaceTable(GameObject row)
    {
        all = row.AddInset();
        all.Get<Column>()!.Growing(2).Gap = 4;
        Column rows = all.AddColumn("Drivers");
        (drivers, rows.Gap) = (rows.Object, 4);
        bestLap = all.AddFact(Labels.T("BestLap"), "");
    }

    public void Show(RunResult result)
    {
        all.Active = result.Times.Count > 0;
        while (lines.Count < result.Times.Count)
            lines.Add(AddLine());
        float first = result.Times.Count > 0 ? result.Times[0].Seconds ?? 0 : 0;
        for (int i = 0; i < lines.Count; i++)
        {
            Line line = lines[i];
            line.Row.Active = i < result.Times.Count;
            if (!line.Row.Active)
                continue;
            RaceTime driver = result.Times[i];
            line.Place.Content = $"{i + 1}";
            line.Truck.Content = VehicleNames.InRace(driver.Truck, driver.IsPlayer);
            line.Time.Content = driver.Seconds is { } seconds ? Written(seconds) : "-";
            line.Gap.Content =
                i > 0 && driver.Seconds is { } later
                    ? $"+{(later - first).ToString("F1", CultureInfo.InvariantCulture)}"
                    : "";
            line.Place.Tone =
                line.Truck.Tone =
                line.Time.Tone =
                    driver.IsPlayer ? Tone.Accent : Tone.Normal;
        }
        bestLap.Object.Parent!.Active = result.BestLap is not null;
        bestLap.Content = Written(result.BestLap ?? 0);
    }

    Line AddLine()
    {
        Row row = drivers.AddRow("Driver");
        row.Gap = 10;
        Line line = new(
            row.Object,
            row.Object.AddText("", TextStyle.Strong),
            row.Object.AddText("", TextStyle.Body).Growing(),
            row.Object.AddText("", TextStyle.Strong).Wide(Room.Tiny),
            row.Object.AddText("", TextStyle.Body, Tone.Quiet).Wide(Room.Tiny)
        );
        line.Time.Across = line.Gap.Across = Align.End;
        return line;
    }

    /// <summary>Writes a time in seconds as minutes, seconds and tenths, such as 1:23.4.</summary>
    static string Written(float seconds)
    {
        int tenths = (int)MathF.Round(10 * seconds);
        return $"{tenths / 600}:{tenths / 10 % 60:00}.{tenths % 10}";
    }
}
