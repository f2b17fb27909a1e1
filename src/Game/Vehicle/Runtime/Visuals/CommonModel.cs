namespace Vostrane.Game;

/// <summary>A part that is only a mount: a model that many vehicles share stands at each of the places it names.</summary>
public class CommonModel : Component
{
    /// <summary>A resource's path.</summary>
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
