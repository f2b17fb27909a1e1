using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>A tap into the level chooses what an aimed winch hooks on to.</summary>
public sealed class WinchTaps(UIManager ui)
{
    /// <summary>Metres that the rope reaches: for the weakest winch, and more for each level.</summary>
    const float WinchRange = 25;
    const float WinchRangePerLevel = 10;

    /// <summary>Metres a second above which the winches' buttons are hidden; -1 until it is known.</summary>
    int winchSpeedLimit = -1;
    int levelOfLimit = -1;

    public static float ReachOfWinch(int level) => WinchRange + WinchRangePerLevel * level;

    /// <summary>Hooks the aimed winch on to what is seen at a point of the window.</summary>
    public void TapForWinch(Vector2 at)
    {
        if (
            ui.controlUIManager.Living() is not { } controls
            || !(controls.WinchControls.wantToWinchFront || controls.WinchControls.wantToWinchRear)
            || PlayerVehicle.Current is not { } vehicle
            || Camera.Main is not { } camera
        )
            return;
        (Vector3 from, Vector3 way) = camera.ScreenRay(at);
        float reach = ReachOfWinch(PlayerVehicle.Upgrader!.winchLevel);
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
        int anchors = BackendLogin.GetConsumable(PremiumConsumable.ConsumableType.WinchAnchor);
        bool isFree =
            controls.WinchControls.wantToWinchRear && !vehicle.Ropes.HasWinchTarget(true)
            || controls.WinchControls.wantToWinchFront && !vehicle.Ropes.HasWinchTarget(false);
        bool isGround = hit.Collider is TerrainCollider;
        GameObject target = hit.Collider.Object;
        bool needsAnchor =
            isGround || target.Name.Contains("road", StringComparison.OrdinalIgnoreCase);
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
        bool rear =
            controls.WinchControls.wantToWinchRear && !controls.WinchControls.wantToWinchFront;
        if (vehicle.Ropes.GetWinch(rear) is not { } winch)
            return;
        winch.ConnectWinch(target, hit.Point);
        controls.WinchControls.ShowHooked(rear);
        if (needsAnchor)
            BackendLogin.ConsumeItem(PremiumConsumable.ConsumableType.WinchAnchor, 1);
    }

    /// <summary>Says why a winch doesn't do what was asked of it.</summary>
    internal static void Refuse(string reason) =>
        GetInstance()?.InfoLine.ShowInfoText(Labels.T(reason), new Color(1, 0.85f, 0.3f));

    /// <summary>Nobody aims a winch while he drives.</summary>
    internal void StepWinchButtons()
    {
        if (
            ui.controlUIManager.Living() is not { } controls
            || PlayerVehicle.Current is not { drivetrain: { } drive }
        )
            return;
        if (levelOfLimit != GameStateManager.loadedLevelS)
        {
            levelOfLimit = GameStateManager.loadedLevelS;
            winchSpeedLimit = LevelList.Current.WinchSpeed;
            controls.WinchControls.winchSpeedLimit = winchSpeedLimit;
        }
        controls.WinchControls.StepWinchButtons(drive.velo);
    }
}
