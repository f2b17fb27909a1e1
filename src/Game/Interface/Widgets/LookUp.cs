namespace Vostrane.Game;

/// <summary>Turns its object so that it always faces the sky.</summary>
public class LookUp : Component
{
    protected override void OnFrame() => Object.EulerAngles = new Vector3(270, 0, 0);
}
