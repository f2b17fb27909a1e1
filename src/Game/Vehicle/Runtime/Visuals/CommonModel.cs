namespace Vostrane.Game;

/// <summary>Mount for a shared model, which stands at each of the places that the part names.</summary>
public class CommonModel : Component
{
    /// <summary>A resource's path.</summary>
    [LevelValue]
    string path = "";

    protected override void OnCreated()
    {
        // A copy of the part, such as one that comes loose, brings what stands on it along.
        if (Object.Children.Any(child => path.EndsWith(child.Name)))
            return;
        if (Resources.Load<GameObject>(path) is { } model)
            Get<TransformContainer>()!.Fill(model);
    }
}
