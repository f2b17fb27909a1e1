namespace Vostrane.Game;

/// <summary>A build's kilometres, and the wax and coating that wear off with them. All changes go through these methods.</summary>
public partial class VehiclePreset
{
    const float FactoryWax = 2.5f;

    /// <summary>Adds driven kilometres. The coating wears off before the wax below it.</summary>
    public void CountWay(float kilometres)
    {
        if (!float.IsFinite(kilometres))
            return;
        kilometrage += kilometres;
        if (HydroCoatKmsLeft > 0)
            HydroCoatKmsLeft = MathF.Max(HydroCoatKmsLeft - kilometres, 0);
        else
            WaxKmsLeft = MathF.Max(WaxKmsLeft - kilometres, 0);
    }

    /// <summary>
    /// Waxes the body. The new wax lasts for this many kilometres, in addition to those that the old wax would still last.
    /// </summary>
    public void Wax(float kilometres) => WaxKmsLeft += kilometres;

    /// <summary>
    /// Gives the body a coating to which dirt doesn't stick. It lasts for this many kilometres, in addition to those that the
    /// old coating would still last.
    /// </summary>
    public void HydroCoat(float kilometres) => HydroCoatKmsLeft += kilometres;

    /// <summary>Makes the vehicle as good as new: without kilometres and freshly waxed.</summary>
    public void BeginNew() => (kilometrage, WaxKmsLeft) = (0, FactoryWax);
}
