namespace Vostrane.Game;

/// <summary>
/// Sensor on the player's vehicle. When the vehicle reaches the finish of a level, the sensor saves the level as completed,
/// and has the driving time shown.
/// </summary>
public sealed class ColScr : BaseComponent, ITriggerEnter
{
    public void OnTriggerEnter(Collider other)
    {
        if (other.Object.Tag != LevelFinish.Tag)
            return;
        Camera.Main.Living()?.Get<LvlScript>()?.saveLvlComplete();
        other.Get<LevelFinish>()?.Reach();
    }
}
