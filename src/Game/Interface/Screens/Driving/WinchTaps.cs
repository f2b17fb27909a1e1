namespace Vostrane.Game;

/// <summary>Handles taps into the level, which choose what an aimed winch hooks on to.</summary>
sealed class WinchTaps(ControlUIManager hud)
{
    WinchControls Winches => hud.WinchControls;

    /// <summary>Hooks the aimed winch on to whatever is visible at a point of the window.</summary>
    public void TapForWinch(Vector2 at)
    {
        if (
            !(Winches.wantToWinchFront || Winches.wantToWinchRear)
            || PlayerVehicle.Current is not { } vehicle
            || Camera.Main is not { } camera
        )
            return;
        (Vector3 from, Vector3 way) = camera.ScreenRay(at);
        float reach = WinchSpec.ReachOf(PlayerVehicle.Upgrader!.winchLevel);
        LevelInfo.Current.Living()?.Solidify(from, way, reach);
        if (!Physics.SphereCast(from, 0.03f, way, reach, ~(1u << Layers.IgnoreRays), out Hit hit))
        {
            Refuse("WinchTooFar");
            return;
        }
        if (NoWinchingZone.Covers(hit.Point) || vehicle.inNoWinchZone)
        {
            Log.Detail($"Attempted winch point is inside no winching zone");
            Refuse("WinchNotHere");
            return;
        }
        int anchors = AccountShop.GetConsumable(PremiumConsumable.ConsumableType.WinchAnchor);
        bool isFree =
            Winches.wantToWinchRear && !vehicle.Ropes.HasWinchTarget(true)
            || Winches.wantToWinchFront && !vehicle.Ropes.HasWinchTarget(false);
        bool isGround = hit.Collider is TerrainCollider;
        GameObject target = hit.Collider.Object;
        bool needsAnchor = isGround || IsRoad(target.Name);
        if (!isFree || hit.Body == vehicle.myBody)
        {
            Refuse("WinchOwn");
            return;
        }
        if (needsAnchor && anchors < 1)
        {
            Refuse("WinchNeedsAnchor");
            return;
        }
        bool rear = Winches.wantToWinchRear && !Winches.wantToWinchFront;
        if (vehicle.Ropes.GetWinch(rear) is not { } winch)
            return;
        winch.ConnectWinch(target, hit.Point);
        Winches.ShowHooked(rear);
        if (needsAnchor)
            AccountShop.ConsumeItem(PremiumConsumable.ConsumableType.WinchAnchor, 1);
    }

    /// <summary>Whether an object's name has the word "road" in it. A broadleaf tree is none.</summary>
    static bool IsRoad(string name)
    {
        int at = name.IndexOf("road", StringComparison.Ordinal);
        return name.Contains("Road") || at == 0 || at > 0 && !char.IsLetter(name[at - 1]);
    }

    /// <summary>Tells the player why a winch doesn't do what he wants.</summary>
    public void Refuse(string reason) =>
        hud.InfoLine.ShowInfoText(Labels.T(reason), new Color(1, 0.85f, 0.3f, 2.5f));
}
