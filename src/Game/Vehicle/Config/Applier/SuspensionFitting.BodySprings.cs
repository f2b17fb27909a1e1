namespace Vostrane.Game;

/// <summary>Springs and arms that belong to a model's body and not to its axles; few models have some.</summary>
public sealed partial class SuspensionFitting
{
    /// <summary>Holds the arms of single wheels, and sinks as the body rises.</summary>
    public GameObject? IFSBox { get; private set; }
    float ifsBoxMult = 1;
    float ifsBoxScaleMult = 1;

    /// <summary>Coil springs of two lengths, of which only one kind shows, by the body's height.</summary>
    List<GameObject> CoilsShort = [];
    List<GameObject> CoilsLong = [];

    void ShowBodySprings()
    {
        float tyres = upgrader.WheelFitting.tireMultiplier * upgrader.WheelFitting.wheelRadiusLevel;
        if (IFSBox != null)
        {
            float drop =
                ifsBoxMult
                * upgrader.SuspUpgradeLevel
                * 0.16f
                * Math.Clamp(upgrader.rideHeightMult, 0, 100);
            IFSBox!.LocalPosition = new Vector3(0, -drop - 0.3f * tyres, 0);
            float longer =
                ifsBoxScaleMult
                * ifsBoxMult
                * upgrader.rideHeightMult
                * upgrader.SuspUpgradeLevel
                * 0.05f;
            IFSBox.LocalScale = new Vector3(1, 1 + longer + 0.1f * tyres, 1);
        }
        if (CoilsShort.Count == 0)
            return;
        bool high = upgrader.rideHeightMult * upgrader.SuspUpgradeLevel > 4;
        foreach (GameObject coil in CoilsShort)
            coil.Active = !high;
        foreach (GameObject coil in CoilsLong)
            coil.Active = high;
    }
}
