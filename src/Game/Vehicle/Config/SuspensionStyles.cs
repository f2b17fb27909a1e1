using System.Globalization;
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Game;

/// <summary>
/// Ready suspension set-ups that the workshop offers for every vehicle, worked out for one from its stock values.
/// </summary>
static class SuspensionStyles
{
    const string Name = "Suspensions/styles.txt";

    public static List<SuspensionPrebuilt> For(VehicleSetupData setup)
    {
        SectionText text = SectionText.Read(Path.Combine(Resources.Folder, Name), Name);
        (SetupAxleData front, SetupAxleData rear) = (
            setup.suspensionData.AxleDatas[0],
            setup.suspensionData.AxleDatas[1]
        );
        List<SuspensionPrebuilt> made = [];
        foreach (TextSection section in text.Sections)
        {
            if (!Enum.TryParse(section.Name, out SuspensionBuildStyle style))
            {
                text.Report(section.Line, $"there is no style {section.Name}");
                continue;
            }
            made.Add(
                new SuspensionPrebuilt(style)
                {
                    requiredSuspensionLevel = (int)section.Number("level"),
                    frontSuspensionType = TypeOf(section, front),
                    rearSuspensionType = TypeOf(section, rear),
                    frontSuspensionValues = ValuesOf(text, section, front, 0),
                    rearSuspensionValues = ValuesOf(text, section, rear, 1),
                }
            );
        }
        text.Problems.ForEach(Log.Error);
        return made;
    }

    static SuspensionTypes TypeOf(TextSection section, SetupAxleData axle)
    {
        bool solid = SuspensionManager.Is(axle.defaultSuspension, "Solid");
        return Enum.TryParse(
            section.Text(solid ? "solid" : "independent"),
            out SuspensionTypes type
        )
            ? type
            : axle.defaultSuspension;
    }

    static float[] ValuesOf(SectionText text, TextSection section, SetupAxleData axle, int column)
    {
        float[] values = new float[15];
        foreach ((int line, string key, string value) in section.Entries())
        {
            if (!Enum.TryParse(key, out SuspensionSetupCategories setting))
                continue;
            string[] both = value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            string own = both.ElementAtOrDefault(column) ?? "";
            if (float.TryParse(own.TrimStart('*'), CultureInfo.InvariantCulture, out float figure))
                values[(int)setting] = own[0] == '*' ? figure * StockOf(axle, setting) : figure;
            else
                text.Report(line, $"{key} needs two figures");
        }
        return values;
    }

    static float StockOf(SetupAxleData axle, SuspensionSetupCategories setting) =>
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
