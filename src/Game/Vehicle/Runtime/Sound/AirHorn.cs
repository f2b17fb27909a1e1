namespace Vostrane.Game;

/// <summary>Horns on the vehicle's roof, which the driver can sound.</summary>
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
