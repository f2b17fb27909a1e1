namespace Vostrane.Game;

/// <summary>A place on a bolt-on part where a spare wheel hangs.</summary>
public class SpareTireLocation : Component
{
    /// <summary>Piece of the load bed that is hidden when a spare wheel is mounted here.</summary>
    [LevelValue]
    public GameObject? IncompatibleObj;
    bool reScaled;

    protected override void OnEnabled()
    {
        if (reScaled || Object.Parent is not { } above)
            return;
        // Undoes the part's own scale, so that the wheel keeps its size.
        GameObject holder = new("SpareRescaler", above) { Position = Position };
        Object.SetParent(holder, true);
        holder.LocalScale = Vector3.One / above.LocalScale;
        reScaled = true;
    }
}
