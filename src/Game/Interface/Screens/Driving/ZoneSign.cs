namespace Vostrane.Game;

/// <summary>Says on the driving screen that one is in a derby zone.</summary>
sealed class ZoneSign : Component
{
    public GameObject sign = null!;

    protected override void OnFrame()
    {
        bool inside = MultiplayerManager.instance.inDerbyZone;
        if (sign.Active != inside)
            sign.Active = inside;
    }
}
