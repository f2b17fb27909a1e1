namespace Vostrane.Game;

/// <summary>Places a shared model at each of the positions that a part defines.</summary>
public class CommonModel : Component
{
    /// <summary>Path of the model among the game's resources.</summary>
    [LevelValue]
    string path = "";

    protected override void OnCreated()
    {
        // A copied part, such as one that comes loose, already contains the models.
        if (Object.Children.Any(child => path.EndsWith(child.Name)))
            return;
        if (Resources.Load<GameObject>(path) is { } model)
            Get<TransformContainer>()!.Fill(model);
    }
}
