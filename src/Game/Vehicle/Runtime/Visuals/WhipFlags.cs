namespace Vostrane.Game;

/// <summary>The flags of a part that is only their mount; they stand at the places it names.</summary>
public class WhipFlags : Component
{
    /// <summary>A resource's path.</summary>
    string model = "";

    protected override void OnCreated()
    {
        // A copy of the part, such as one that comes loose, brings its flags along.
        if (GetInChildren<Cloth>(true) == null && Resources.Load<GameObject>(model) is { } whip)
            Get<TransformContainer>()!.Fill(whip);
    }
}
