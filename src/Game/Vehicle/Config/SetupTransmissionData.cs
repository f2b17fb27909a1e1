/*
 * Holds the drivetrain figures, which start at defaults and are replaced by Read from a single
 * section. The gear list is the exception: it has no default and is rebuilt as a whole, or left as
 * it was.
 */
namespace Vostrane.Game;

/// <summary>Gearbox, clutch and driven axles of a stock vehicle.</summary>
[Serializable]
public class SetupTransmissionData
{
    public Differentials.Transmissions transmissionType = Differentials.Transmissions.RWD;
    public float finalDriveRatio = 6.8f;
    public float drivetrainInertia = 0.25f;

    /// <summary>Percent.</summary>
    public int differentialLockCoefficient = 95;
    public float shiftDownRPM = 1500;
    public float shiftUpRPM = 4600;
    public float shiftTime = 0.15f;
    public float clutchMaxTorque;
    public float engageRPM = 1100;
    public float disengageRPM = 1000;

    /// <summary>Ratios from reverse (negative) over neutral (0) to the highest gear.</summary>
    public List<float>? gears;

    /// <summary>
    /// Counts only ratios above 0, which leaves out reverse and neutral: -5, 0, 4, 2, 1 gives 3.
    /// Without a list the result is 0.
    /// </summary>
    public int forwardGears() => gears?.Count(ratio => ratio > 0) ?? 0;

    internal void Read(TextSection section)
    {
        // Unlike the tyre type of an axle, this name must match in case. If it doesn't parse, the
        // present layout stays.
        if (Enum.TryParse(section.Text("transmissionType"), out Differentials.Transmissions layout))
            transmissionType = layout;
        finalDriveRatio = section.Number("finalDriveRatio", finalDriveRatio);
        drivetrainInertia = section.Number("drivetrainInertia", drivetrainInertia);
        differentialLockCoefficient = section.Integer(
            "differentialLockCoefficient",
            differentialLockCoefficient
        );
        shiftDownRPM = section.Number("shiftDownRPM", shiftDownRPM);
        shiftUpRPM = section.Number("shiftUpRPM", shiftUpRPM);
        shiftTime = section.Number("shiftTime", shiftTime);
        clutchMaxTorque = section.Number("clutchMaxTorque", clutchMaxTorque);
        engageRPM = section.Number("engageRPM", engageRPM);
        disengageRPM = section.Number("disengageRPM", disengageRPM);
        // A count of 3 builds five entries: reverse, neutral, then gear-ratio-1 to gear-ratio-3,
        // so forward gear n sits at index n + 1. Reverse is stored with the sign it has in the
        // text. A count of 0 or less keeps the present list, even if that is null.
        int forward = section.Integer("gears");
        if (forward > 0)
            gears =
            [
                section.Number("gear-ratio-r"),
                0,
                .. Enumerable
                    .Range(1, forward)
                    .Select(gear => section.Number($"gear-ratio-{gear}")),
            ];
    }
}
