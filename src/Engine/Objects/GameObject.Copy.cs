namespace Vostrane.Engine;

public sealed partial class GameObject
{
    /// <summary>
    /// Copies a template or a live object with all its children. The copy is named after the original with "(Clone)" added,
    /// and active if the original is switched on. Its components are already created when this returns.
    /// </summary>
    public GameObject Copy(GameObject? parent = null) => Copier.Copy(this, parent, null);

    public GameObject Copy(
        System.Numerics.Vector3 position,
        System.Numerics.Quaternion rotation,
        GameObject? parent = null
    ) => Copier.Copy(this, parent, (position, rotation));

    /// <summary>
    /// Turns this root object into a template: searches don't find it and its components don't run, so it only serves to be
    /// copied.
    /// </summary>
    public GameObject MakeTemplate()
    {
        Scenes.Templates.Take(this);
        isTemplate = true;
        Loop.RefreshTree(this);
        return this;
    }
}
