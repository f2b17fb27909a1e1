namespace Vostrane.Game;

public partial class UIManager
{
    partial void PrepCrateReward(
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
