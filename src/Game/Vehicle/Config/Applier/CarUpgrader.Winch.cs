namespace Vostrane.Game;

public partial class CarUpgrader
{
    /// <summary>All levels' winches, one of which its <see cref="ModelManager"/> shows.</summary>
    public static GameObject WinchPrefab => ModelTemplates.LoadOrStandIn("Winches/Winch");

    GameObject? WinchObject;

    /// <summary>Shows the winch of the build's level on the front mount.</summary>
    void RefreshWinchObjectNew()
    {
        bool fitted = winchLevel > 0 && selectedPreset!.auxValues[AuxIndex.WinchRemoved] == 0;
        if (WinchObject == null)
        {
            if (!fitted || Object.Find("WinchMount") is not { } mount)
                return;
            WinchObject = WinchPrefab.Copy(mount);
            foreach (GameObject part in WinchObject.Tree())
                part.Layer = mount.Layer;
        }
        WinchObject!.Active = fitted;
        WinchObject.LocalScale = new Vector3(1 + 0.03f * winchLevel);
        WinchObject.Get<ModelManager>()!.SelectPrimaryModel(winchLevel - 1);
    }
}
