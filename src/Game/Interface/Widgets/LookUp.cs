namespace Vostrane.Game;

/// <summary>Always faces the sky.</summary>
public class LookUp : Component
{
    protected override void OnFrame() => Object.EulerAngles = new Vector3(270, 0, 0);
}
