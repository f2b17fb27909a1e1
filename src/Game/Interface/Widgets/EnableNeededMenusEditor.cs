namespace Vostrane.Game;

/// <summary>
/// Hides the whole interface for a while, for a clear view of the level. Afterwards it shows those menus and panels again
/// that were visible before.
/// </summary>
public class EnableNeededMenusEditor : Component
{
    List<GameObject> MenuTransforms = [];

    public void Remember() =>
        MenuTransforms = [.. Object.Children.Where(static child => child.Active)];

    public void EnableNeeded()
    {
        foreach (GameObject child in Object.Children)
            child.Active = MenuTransforms.Contains(child);
    }

    public void HideAll()
    {
        foreach (GameObject child in Object.Children)
            child.Active = false;
    }
}
