namespace Vostrane.Engine;

public sealed partial class GameObject
{
    /// <summary>
    /// Copies a template or a live object with all below it. The copy is active as the original's own switch says, is
    /// named after it with "(Clone)" behind, and its components have been created when this returns.
    /// </summary>
    public GameObject Copy(GameObject? parent = null) => Copier.Copy(this, parent, null);

    public GameObject Copy(
        System.Numerics.Vector3 position,
        System.Numerics.Quaternion rotation,
        GameObject? parent = null
    ) => Copier.Copy(this, parent, (position, rotation));

    /// <summary>Turns this root into a template: it leaves all look-ups and loops, and serves only to be copied.</summary>
    public GameObject MakeTemplate()
    {
        Scenes.Templates.Take(this);
        isTemplate = true;
        Loop.RefreshTree(this);
        return this;
    }
}
