namespace Vostrane.Game;

/// <summary>Sits on the player's vehicle and reports when it reaches the finish.</summary>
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
