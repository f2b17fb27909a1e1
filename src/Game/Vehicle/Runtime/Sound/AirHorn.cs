namespace Vostrane.Game;

/// <summary>Trumpets on the roof that their driver lets sound.</summary>
public class AirHorn : Component
{
    public void Blow() =>
        AudioOneShotManager.PlayOneShot(
            AudioOneShotManager.Instance.Living()?.airHorn,
            Object,
            1,
            1
        );
}
