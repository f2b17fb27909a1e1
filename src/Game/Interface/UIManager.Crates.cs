namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>Shows what was in a crate: names and amounts of items belong together.</summary>
    public void ShowCrateReward(
        Crate.Rarity rarity,
        int points,
        int gold,
        int parts,
        string[] names,
        int[] amounts
    )
    {
        // Opened afresh, so that it stays as long as after the first crate.
        HideModalEnum(ModalsEnum.CrateFoundModal);
        GameObject modal = Modal(ModalsEnum.CrateFoundModal);
        modal.Get<CrateRewardModal>()!.PrepRewardModal(rarity, points, gold, parts, names, amounts);
        ShowModalEnum(ModalsEnum.CrateFoundModal);
    }
}
