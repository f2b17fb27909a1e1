using System.Collections;
using System.Runtime.CompilerServices;

namespace Vostrane.Game;

/// <summary>Takes a picture of each vehicle where it stands, for lists to choose from.</summary>
public partial class MenuGarageCarSpawner
{
    const int PortraitWidth = 416;
    const int PortraitHeight = 234;

    readonly List<Texture?> portraits = [];
    bool taking;

    /// <summary>
    /// The latest picture of each of the player's vehicles. It is static, so that the pictures are kept while a level is
    /// loaded instead of the main menu.
    /// </summary>
    static readonly ConditionalWeakTable<VehiclePreset, Texture> known = [];

    /// <summary>The last picture of a vehicle in the yard; null if it hasn't stood there since the game was started.</summary>
    public static Texture? LastPortraitOf(VehiclePreset build) =>
        known.TryGetValue(build, out Texture? picture) ? picture : null;

    /// <summary>
    /// The picture of the vehicle on the parking place with the given index. The first call starts taking the pictures; null
    /// until this one is ready.
    /// </summary>
    public Texture? PortraitOf(int slot)
    {
        if (!taking && initialized && Window.IsOpen)
        {
            taking = true;
            StartRoutine(TakePortraits());
        }
        return slot < portraits.Count ? portraits[slot] : null;
    }

    IEnumerator TakePortraits()
    {
        for (int slot = 0; slot < VehicleSpawner.Current!.cars.Count; slot++)
        {
            yield return null;
            portraits.Add(Car(slot) is { } car ? Portrait(car, IsLeftRow(slot)) : null);
        }
        if (UIManager.GetInstance() is { } ui)
            ui.YardWalk.RefreshCarSelectionMenu();
    }

    /// <summary>Takes a new picture of a vehicle that was changed, after it has settled on its wheels.</summary>
    IEnumerator RetakePortrait(int slot)
    {
        yield return Wait.Seconds(0.3f);
        if (slot >= portraits.Count || Car(slot) is not { } car)
            yield break;
        portraits[slot] = Portrait(car, IsLeftRow(slot));
        UIManager.GetInstance()?.YardWalk.RefreshCarSelectionMenu();
    }

    /// <summary>
    /// Takes a picture of a vehicle diagonally from the front: from its right side if <c>fromRight</c> is true, otherwise
    /// from its left. The caller chooses the side on which the sun shines.
    /// </summary>
    internal static Texture Portrait(GameObject car, bool fromRight)
    {
        VehicleInfo vehicle = car.Get<VehicleInfo>()!;
        Vector3 front = vehicle.Size.FrontCameraBound!.Position;
        Vector3 rear = vehicle.Size.RearCameraBound!.Position;
        float length = Vector3.Distance(front, rear);
        Vector3 middle = (front + rear) / 2;
        Vector3 way = Vector3.Normalize(car.Forward + (fromRight ? 0.75f : -0.75f) * car.Right);
        GameObject holder = new("Portrait", null, false)
        {
            Position = middle + way * (0.8f + length) + new Vector3(0, 0.9f, 0),
        };
        holder.LookAt(middle);
        Camera camera = holder.Add<Camera>();
        using RenderTexture target = new(PortraitWidth, PortraitHeight);
        (camera.Target, camera.FieldOfView) = (target, 36);
        camera.DrawOnce();
        ImageTexture taken = target.Read();
        taken.Pack();
        GameObject.Destroy(holder);
        if (vehicle.vehiclePreset is { } build)
            known.AddOrUpdate(build, taken);
        return taken;
    }
}
