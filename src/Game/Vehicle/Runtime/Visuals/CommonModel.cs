namespace Vostrane.Game;

/// <summary>Places a shared model at each of the positions that a part defines.</summary>
public class CommonModel : Component
{
    /// <summary>Path of the model among the game's resources.</summary>
    [LevelValue]
    string path = "";

    protected override void OnCreated()
    {
        // If this part is a copy, for instance of one that came loose, it already contains the model.
        if (Object.Children.Any(child => path.EndsWith(child.Name)))
            return;
        if (Resources.Load<GameObject>(path) is { } model)
            Get<TransformContainer>()!.Fill(model);
    }
}
