/*
 * Builds a rival's vehicle by taking a stock build and overwriting its upgrades, wheels and setup
 * with random values. The ranges for upgrades and rims widen with the level, while pressure,
 * stretch, height and track width don't depend on it.
 */
namespace Vostrane.Game;

public partial class VehiclePreset
{
    /// <summary>Generates a random build of a model, for a rival.</summary>
    /// <param name="level">Difficulty of the mission; the higher it is, the better the build.</param>
    /// <param name="tyres">Ids of the tyres that suit the ground.</param>
    public static VehiclePreset AtRandom(int model, int level, int[] tyres, Chance luck)
    {
        // The initialiser runs after the constructor, so these values replace the stock ones. At
        // level 6, rims are drawn up to 24 and cut to 20.
        VehiclePreset build = new(model, true, 0)
        {
            engineUpgradeLevel = level,
            suspensionUpgradeLevel = level,
            wheelUpgradeLevel = 2 * level,
            wheelWidthLevel = luck.Range(0, 2 * level),
            wheelWidthRearLevel = luck.Range(0, 2 * level),
            tireLevel = luck.Range(level, 2 * level),
            tireRearLevel = luck.Range(level, 2 * level),
            rimLevel = luck.Range(0, 2 * level),
            rimRearLevel = luck.Range(0, 2 * level),
            installedRims = Math.Clamp(luck.Range(0, 4 * level), 0, 20),
            installedRearRims = Math.Clamp(luck.Range(0, 4 * level), 0, 20),
        };
        int[] aux = build.auxValues;
        int[] setup = build.setupValues;
        int variants = DefaultAttachmentData.amountOfVariants[model];
        // Stores only the number; the parts fitted above are those of variant 0.
        if (variants > 0)
            aux[AuxIndex.Variant] = luck.Range(0, variants);
        int front = tyres[luck.Range(0, tyres.Length)];
        // Numbers past the end mean the same tyre as in front: with 3 tyres, 0 to 2 pick one and
        // the other five repeat it.
        int rear = luck.Range(0, tyres.Length + 5);
        build.FitTyres(front, rear < tyres.Length ? tyres[rear] : front);
        aux[AuxIndex.FrontLightPattern] = aux[AuxIndex.RoofLightPattern] = luck.Range(0, 8);
        setup[SetupIndex.FrontTyrePressure] = aux[AuxIndex.RearTyrePressure] = 0;
        aux[AuxIndex.FrontStretch] = luck.Range(0, 10);
        aux[AuxIndex.RearStretch] = luck.Range(0, 10);
        aux[AuxIndex.RearRideHeight] = setup[SetupIndex.FrontRideHeight] = luck.Range(0, 7);
        setup[SetupIndex.FrontTrackWidth] = luck.Range(0, 7);
        aux[AuxIndex.RearTrackWidth] = Math.Clamp(
            setup[SetupIndex.FrontTrackWidth] + luck.Range(-2, 2),
            0,
            7
        );
        return build;
    }
}
