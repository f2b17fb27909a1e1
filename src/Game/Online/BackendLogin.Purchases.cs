using Vostrane.Backend;
using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>Buying from the service's catalogues with gold and rare parts, and using up what was bought.</summary>
public partial class BackendLogin
{
    /// <summary>Opens a mission for rare parts.</summary>
    public void PurchaseMissionAccessForRp(string id, int price, Action? onComplete)
    {
        UIManager.BlockScreen();
        LogApi($"API buying mission access {id} rp {price}");
        Client.Ask(
            player => player.Buy("MissionItems", id, "RP", price),
            bought =>
            {
                Log.Detail($"Purchase successful {bought.Name}");
                GetCurrencies();
                UIManager.UnblockScreen();
                UIManager.ShowHideModalS(UIManager.ModalsEnum.SpecialMissionUnlockConfirm, false);
                PlayCash();
                LogApi($"API bought mission access {bought.Name}");
                onComplete?.Invoke();
            },
            error => Refuse("API mission access failed", error)
        );
    }

    /// <summary>Opens a project vehicle for gold.</summary>
    public void PurchaseProjectVehicleUnlock(string id, int price, Action action)
    {
        LogApi($"API: Project Vehicle Unlock {id} {price}gd");
        Client.Ask(
            player => player.Buy("MissionItems", id, "GD", price),
            _ => action(),
            error =>
            {
                Log.Warning($"API: Project Vehicle Unlock Failed {error.Message}");
                LogApi($"API mission access failed {error.Message}");
            }
        );
    }

    /// <summary>Buys a bundle of things to use up for gold.</summary>
    public void PurchasePremiumConsumable(string id, int price)
    {
        LogApi($"API: Buying premium consumable {id} {price}gd");
        Client.Ask(
            player => player.Buy("1", id, "GD", price),
            bought =>
            {
                Log.Detail($"Purchase successful {bought.Name}");
                // The things lie in the inventory by themselves; their box isn't needed any more.
                Consume(bought.InstanceId, 1);
                GetCurrencies();
                UIManager.UnblockScreen();
                UIManager.GetInstance()?.ShowModalEnum(UIManager.ModalsEnum.PremiumInfo);
                PlayCash();
                LogApi($"API: Success premium consumable {bought.Name}");
            },
            RefuseConsumable
        );
    }

    static void PlayCash() => UIManager.GetInstance()?.UISM.Living()?.PlayKaching();

    static void RefuseConsumable(BackendError error) =>
        Refuse("API: Failed premium consumable", error);

    static void Refuse(string what, BackendError error)
    {
        Log.Warning($"Purchase failed {error.Message}");
        UIManager.UnblockScreen();
        LogApi($"{what} {error.Message}");
    }

    /// <summary>How many of a kind the player has; none without an account.</summary>
    public static int GetConsumable(ConsumableType consumableType) =>
        _instance == null ? 0 : _instance!.consumables[(int)consumableType];

    /// <summary>Uses some up. They are gone at once; the next look into the inventory corrects the count.</summary>
    public static void ConsumeItem(ConsumableType consumableType, int amount)
    {
        if (_instance == null || amount < 1)
            return;
        _instance!.consumables[(int)consumableType] -= amount;
        _instance.Consume(_instance.consumableInstanceIds[(int)consumableType], amount);
    }

    void Consume(string instance, int amount) =>
        Client.Ask(
            player => player.Consume(instance, amount),
            _ => Log.Detail($"consumed {instance}"),
            RefuseConsumable
        );
}
