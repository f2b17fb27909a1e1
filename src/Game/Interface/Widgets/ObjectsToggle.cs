namespace Vostrane.Game;

/// <summary>Shows and hides a group of objects together; hidden at first.</summary>
public class ObjectsToggle : Component
{
    List<GameObject> objects = [];
    bool isActive;

    protected override void OnEnabled() => Set(false);

    public void ToggleObjects() => Set(!isActive);

    void Set(bool active)
    {
        isActive = active;
        foreach (GameObject o in objects)
            o.Active = active;
    }
}
