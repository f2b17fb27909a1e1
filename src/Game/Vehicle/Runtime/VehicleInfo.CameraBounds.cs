namespace Vostrane.Game;

public partial class VehicleInfo
{
    /// <summary>0 for small vehicles, 1 for large ones; the menu's camera stands farther from those.</summary>
    public float scaleFactor;

    /// <summary>Marks at the vehicle's front and rear end that the menu's camera looks between; made from its size if the model has none.</summary>
    public (GameObject Front, GameObject Rear) CameraBounds()
    {
        GameObject? front = Object.Find("FrontCameraBound");
        GameObject? rear = Object.Find("RearCameraBound");
        if (front != null && rear != null)
            return (front!, rear!);
        Bounds size = Bounds.Empty;
        foreach (Collider collider in Object.GetAllInChildren<Collider>())
            size.Include(collider.Bounds);
        float half = MathF.Max(size.Size.X, size.Size.Z) / 2;
        scaleFactor = Maths.Clamp01((half - 1.6f) / 2);
        front = new GameObject("FrontCameraBound", Object)
        {
            LocalPosition = new Vector3(0, 1.2f, half),
        };
        rear = new GameObject("RearCameraBound", Object)
        {
            LocalPosition = new Vector3(0, 1.2f, -half),
        };
        return (front, rear);
    }
}
