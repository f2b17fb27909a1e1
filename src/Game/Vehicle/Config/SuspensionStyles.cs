/*
 * Turns each section of a text file into one suspension set-up, fitted to the vehicle whose stock
 * values are passed in. For picks the style, then has TypeOf choose the type and ValuesOf
 * calculate the figures, once for the front and once for the rear axle. Problems in the text
 * gather in the shared SectionText and are logged at the end, so one bad entry doesn't stop the
 * rest.
 */
using System.Globalization;
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Game;

/// <summary>
/// The ready-made suspension set-ups that the workshop offers. Their values are calculated for each vehicle from its stock
/// values.
/// </summary>
static class SuspensionStyles
{
    const string Name = "Suspensions/styles.txt";

    public static List<SuspensionPrebuilt> For(StockSpec stock)
    {
        SectionText text = SectionText.Read(Path.Combine(Resources.Folder, Name), Name);
        List<SuspensionPrebuilt> made = [];
        foreach (TextSection section in text.Sections)
        {
            // Free sections keep the style User and may have any name; the name of any other
            // section must parse as a style, or the section is left out.
            bool isFree = section.Text("work") == "free";
            SuspensionBuildStyle style = SuspensionBuildStyle.User;
            if (!isFree && !Enum.TryParse(section.Name, out style))
            {
                text.Report(section.Line, $"there is no style {section.Name}");
                continue;
            }
            made.Add(
                new SuspensionPrebuilt(style)
                {
                    // The workshop charges nothing for the work on a set-up of the player's own style. The name is a text id.
                    name = isFree ? section.Name : null,
                    requiredSuspensionLevel = (int)section.Number("level"),
                    frontSuspensionType = TypeOf(section, DefaultFrontSuspension[stock.Model]),
                    rearSuspensionType = TypeOf(section, DefaultRearSuspension[stock.Model]),
                    frontSuspensionValues = ValuesOf(text, section, stock.Front, 0),
                    rearSuspensionValues = ValuesOf(text, section, stock.Rear, 1),
                }
            );
        }
        // Logged only after the loop, because ValuesOf adds problems to the same list.
        text.Problems.ForEach(Log.Error);
        return made;
    }

    /// <summary>
    /// The axle's stock type decides which key is read, so a solid axle gets the section's "solid"
    /// type. If that names no known type, the stock type stays.
    /// </summary>
    static SuspensionTypes TypeOf(TextSection section, SuspensionTypes stock)
    {
        bool solid = SuspensionManager.Is(stock, "Solid");
        return Enum.TryParse(
            section.Text(solid ? "solid" : "independent"),
            out SuspensionTypes type
        )
            ? type
            : stock;
    }

    /// <summary>
    /// Each value holds two figures, front (column 0) and rear (column 1). A leading * multiplies
    /// the stock value: with a front travel of 0.2, SpringLength "*1.5 0.25" gives 0.3 in front and
    /// 0.25 behind. Settings that aren't listed stay 0.
    /// </summary>
    static float[] ValuesOf(SectionText text, TextSection section, AxleSpec axle, int column)
    {
        float[] values = new float[15];
        foreach ((int line, string key, string value) in section.Entries())
        {
            // The section also holds keys such as "level" and "solid", so keys that are no setting
            // are passed over without a report.
            if (!Enum.TryParse(key, out SuspensionSetupCategories setting))
                continue;
            string[] both = value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            // A missing figure becomes an empty text, which fails to parse and is reported, so
            // own[0] is read only when there is a character.
            string own = both.ElementAtOrDefault(column) ?? "";
            if (float.TryParse(own.TrimStart('*'), CultureInfo.InvariantCulture, out float figure))
                values[(int)setting] = own[0] == '*' ? figure * StockOf(axle, setting) : figure;
            else
                text.Report(line, $"{key} needs two figures");
        }
        return values;
    }

    static float StockOf(AxleSpec axle, SuspensionSetupCategories setting) =>
        setting switch
        {
            SuspensionSetupCategories.SpringLength => axle.suspensionTravel,
            SuspensionSetupCategories.SpringStiffness => axle.suspensionRate,
            SuspensionSetupCategories.ShockBump => axle.bumpRate,
            SuspensionSetupCategories.ShockRebound => axle.reboundRate,
            SuspensionSetupCategories.SwayB => axle.antiRollBarRate,
            _ => 0,
        };
}
