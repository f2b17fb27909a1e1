namespace Vostrane.Game;

/// <summary>
/// Exhaust outlets, from which smoke, flames and bangs come: the ends of the fitted pipes, or else of the vehicle's
/// own.
/// </summary>
public sealed class Exhausts(VehicleInfo vehicle)
{
    readonly List<(Vector3 Place, Quaternion Turn)> ownPipes = [];
    GameObject[]? exhaustOutlets;

    /// <summary>
    /// The two ends of the exhaust, from which smoke and flames come. The second one is switched off if there is only one
    /// pipe. Empty if the model has no exhaust.
    /// </summary>
    public GameObject[] ExhaustOutlets => exhaustOutlets ??= FindOutlets();

    GameObject[] FindOutlets()
    {
        if (vehicle.Object.Find("ExhaustOutlet") is not { } first)
            return [];
        ownPipes.Add((first.LocalPosition, first.LocalRotation));
        if (vehicle.Object.Find("ExhaustOutlet2") is { } second)
            ownPipes.Add((second.LocalPosition, second.LocalRotation));
        else
            second = new GameObject("ExhaustOutlet2", first.Parent)
            {
                Layer = first.Layer,
                Active = false,
            };
        return [first, second];
    }

    /// <summary>
    /// Moves the exhaust outlets to the ends of a part's pipes; without a part, to the vehicle's own.
    /// </summary>
    public void MoveOutlets(Attachment? exhaust)
    {
        Vector4[] ends = exhaust == null ? [] : exhaust!.pipeEnds;
        int count = ends.Length > 0 ? ends.Length : ownPipes.Count;
        for (int n = 0; n < ExhaustOutlets.Length; n++)
        {
            GameObject outlet = ExhaustOutlets[n];
            outlet.Active = n < count;
            if (n < ends.Length)
                outlet.SetPose(
                    exhaust!.Object.TransformPoint(ends[n].AsVector3()),
                    exhaust.Object.Rotation * Angles.ToRotation(0, ends[n].W, 0)
                );
            else if (n < count)
                (outlet.LocalPosition, outlet.LocalRotation) = ownPipes[n];
        }
    }
}
