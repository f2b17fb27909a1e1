namespace Vostrane.Game;

/// <summary>A named suspension set-up that can be bought or saved.</summary>
[Serializable]
public class SuspensionPrebuilt
{
    public string? name;
    public SuspensionBuildStyle BuildStyle;
    public int requiredSuspensionLevel;

    // Set-up values of the front and rear suspension, indexed by SuspensionSetupCategories.
    public float[]? frontSuspensionValues;
    public float[]? rearSuspensionValues;
    public DefaultAttachmentData.SuspensionTypes frontSuspensionType;
    public DefaultAttachmentData.SuspensionTypes rearSuspensionType;

    public SuspensionPrebuilt() { }

    public SuspensionPrebuilt(SuspensionBuildStyle buildStyle) => BuildStyle = buildStyle;

    /// <summary>Copies a set-up with its values; the copy has no name yet.</summary>
    public SuspensionPrebuilt(SuspensionPrebuilt source)
    {
        BuildStyle = source.BuildStyle;
        requiredSuspensionLevel = source.requiredSuspensionLevel;
        frontSuspensionType = source.frontSuspensionType;
        rearSuspensionType = source.rearSuspensionType;
        frontSuspensionValues = Values(source.frontSuspensionValues);
        rearSuspensionValues = Values(source.rearSuspensionValues);
    }

    static float[] Values(float[]? source)
    {
        var values = new float[15];
        source?.AsSpan(0, Math.Min(source.Length, values.Length)).CopyTo(values);
        return values;
    }
}
