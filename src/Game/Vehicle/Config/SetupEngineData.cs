namespace Vostrane.Game;

/// <summary>Engine of a stock vehicle.</summary>
[Serializable]
public class SetupEngineData
{
    public float maxTorque;
    public float minRPM;
    public float maxRPM;
    public bool revLimiter = true;
    public float revLimiterTime = 0.1f;
    public float engineInertia = 0.25f;
    public float engineFrictionFactor = 0.25f;

    /// <summary>The crankshaft's direction, which the body rolls about when the engine revs.</summary>
    public Vector3 engineOrientation = Vector3.UnitZ;
    public bool canStall = true;

    internal void Read(TextSection section)
    {
        maxTorque = section.Number("maxTorque", maxTorque);
        minRPM = section.Number("minRPM", minRPM);
        maxRPM = section.Number("maxRPM", maxRPM);
        revLimiter = section.Flag("revLimiter", revLimiter);
        revLimiterTime = section.Number("revLimiterTime", revLimiterTime);
        engineInertia = section.Number("engineInertia", engineInertia);
        engineFrictionFactor = section.Number("engineFrictionFactor", engineFrictionFactor);
        canStall = section.Flag("canStall", canStall);
        engineOrientation = section.Vector("engineOrientation", engineOrientation);
        // Lines of "rpm, torque" take the place of a single figure.
        foreach (var (_, key, point) in section.Entries())
            if (
                key == "torque-curve"
                && TextSection.TryNumber(point.Split(',')[^1], out float torque)
            )
                maxTorque = MathF.Max(maxTorque, torque);
    }
}
