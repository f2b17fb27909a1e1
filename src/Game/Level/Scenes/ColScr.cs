namespace Vostrane.Game;

/// <summary>Finish sensor on the player's vehicle: reports when it reaches the finish.</summary>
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
