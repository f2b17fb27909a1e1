namespace Vostrane.Game;

/// <summary>A named suspension build that can be bought or saved.</summary>
[Serializable]
public class SuspensionPrebuilt
{
    public string? name;
    public SuspensionBuildStyle BuildStyle;
    public int requiredSuspensionLevel;

    // Indexed by SuspensionSetupCategories.
    public float[]? frontSuspensionValues;
    public float[]? rearSuspensionValues;
    public DefaultAttachmentData.SuspensionTypes frontSuspensionType;
    public DefaultAttachmentData.SuspensionTypes rearSuspensionType;

    public SuspensionPrebuilt() { }

    public SuspensionPrebuilt(SuspensionBuildStyle buildStyle) => BuildStyle = buildStyle;

    /// <summary>A copy with its own values; it has no name until its maker gives it one.</summary>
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
