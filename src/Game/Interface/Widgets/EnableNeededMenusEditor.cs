namespace Vostrane.Game;

/// <summary>Remembers which children of its object are visible, so that exactly these can be shown again later.</summary>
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
