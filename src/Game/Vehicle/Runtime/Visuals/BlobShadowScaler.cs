namespace Vostrane.Game;

/// <summary>Fits a flat painted shadow to the wheels of the vehicle above it.</summary>
public class BlobShadowScaler : Component
{
    /// <summary>Shadow object on the ground: its x runs across the vehicle, its y along it.</summary>
    public GameObject? shadowObject;

    // Wheels in the painted shadow; they move and grow with it.
    public GameObject? shadowFL;
    public GameObject? shadowFR;
    public GameObject? shadowRL;
    public GameObject? shadowRR;

    // Wheel positions on the vehicle.
    public GameObject? vehicleFL;
    public GameObject? vehicleFR;
    public GameObject? vehicleRL;
    public GameObject? vehicleRR;

    /// <summary>Fits the shadow to a vehicle; a motorcycle gives each of its wheels twice.</summary>
    public void Scale(GameObject fl, GameObject fr, GameObject rl, GameObject rr)
    {
        if (IsComplete)
        {
            vehicleFL!.Position = fl.Position;
            vehicleFR!.Position = fr.Position;
            vehicleRL!.Position = rl.Position;
            vehicleRR!.Position = rr.Position;
        }
        Scale();
    }

    public void Scale()
    {
        if (!IsComplete)
        {
            Log.Error("Ensure all shadow wheel gizmos and vehicle wheel positions are assigned.");
            return;
        }
        GameObject shadow = shadowObject!;
        float wider = Apart(vehicleFL!, vehicleFR!) / Apart(shadowFL!, shadowFR!);
        float longer = Apart(vehicleFL!, vehicleRL!) / Apart(shadowFL!, shadowRL!);
        Vector3 middle =
            (vehicleFL!.Position + vehicleFR!.Position + vehicleRL!.Position + vehicleRR!.Position)
            / 4;
        shadow.Position = middle with { Y = shadow.Position.Y };
        Vector3 old = shadow.LocalScale;
        shadow.LocalScale = new Vector3(old.X * wider, old.Y * longer, 1);
    }

    bool IsComplete =>
        shadowObject != null
        && shadowFL != null
        && shadowFR != null
        && shadowRL != null
        && shadowRR != null
        && vehicleFL != null
        && vehicleFR != null
        && vehicleRL != null
        && vehicleRR != null;

    static float Apart(GameObject one, GameObject other) =>
        Vector3.Distance(one.Position, other.Position);
}
