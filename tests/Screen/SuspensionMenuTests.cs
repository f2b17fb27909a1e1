/*
 * Goes through the suspension menu as a player would: moves sliders, tries on axles, buys them and
 * fits whole setups. Two states are compared throughout: the vehicle in the yard, which shows a
 * change at once, and the saved preset, which must change only by saving or paying. The
 * constructor sets the upgrade level, refreshes the vehicle and then opens the menu. A test that
 * changes the level later has to reload or reopen the menu.
 */
using static Vostrane.Game.DefaultAttachmentData;
using static Vostrane.Game.DefaultAttachmentData.SuspensionSetupCategories;

namespace Vostrane.Tests;

/// <summary>The suspension menu with a Hopper in the yard, whose suspension has all levels.</summary>
public sealed class SuspensionMenuTests : YardFixture
{
    /// <summary>
    /// The saved state. The upgrader below is the vehicle as it stands, and the two differ while
    /// something is tried out.
    /// </summary>
    readonly VehiclePreset build;
    readonly CarUpgrader upgrader;
    readonly SuspensionMenu menu;
    readonly SuspensionSetupMenuManager values;

    public SuspensionMenuTests()
        : base(1)
    {
        build = GarageManager.Instance.GetActiveVehiclePreset();
        // Set before the vehicle is refreshed and the menu opened, so that both start with this
        // level.
        build.suspensionUpgradeLevel = 5;
        upgrader = PlayerVehicle.Upgrader!;
        upgrader.Refresh();
        Ui.ShowMenuEnum(UIManager.MenusEnum.Suspension);
        menu = Ui.ScreenOf<SuspensionMenu>(UIManager.MenusEnum.Suspension);
        values = menu.suspensionSetupMenuManager;
        Frames(30);
    }

    /// <summary>
    /// Read from the axle on the vehicle, not from the preset, so it also shows values that aren't
    /// saved.
    /// </summary>
    float Travel => upgrader.cAxles!.frontAxle.Spec.suspensionTravel;

    /// <summary>
    /// The category's number is the index of its slider, and of its value in the saved setups and
    /// limits.
    /// </summary>
    SetupSliderManager Row(SuspensionSetupCategories setting) => values.sliders[(int)setting];

    [Fact]
    public void ASliderRaisesTheVehicleAtOnceAndOnlySavingKeepsIt()
    {
        float stock = Travel;
        float height = upgrader.Position.Y;
        // Far above the range, so the slider must stop at its upper limit.
        Row(SpringLength).mySlider!.Value = 99;
        Frames(90);
        // No farther than stock axles allow.
        Assert.Equal(Row(SpringLength).high, Travel, 0.001f);
        Assert.InRange(Travel, stock * 1.5f, stock * 3.6f);
        // The body needs the frames above to rise on its longer springs.
        Assert.InRange(upgrader.Position.Y, height + 0.03f, height + 0.5f);
        // The preset still has the old value, although the vehicle has moved.
        Assert.Equal(stock, build.frontSuspensionSetup[(int)SpringLength], 0.001f);

        // Leaves without asking and puts the vehicle back as it was saved.
        menu.BackAction();
        Assert.Equal(stock, Travel, 0.001f);
        Assert.Equal(UIManager.MenusEnum.CarModMenu, (UIManager.MenusEnum)Ui.currentMenu);
        Ui.ShowMenuEnum(UIManager.MenusEnum.Suspension);
        // Enter leaves the slider to the arrow keys, and a digit begins a number.
        Row(SpringLength).mySlider!.Focus();
        Hands.Press(Key.Enter, Key.Right);
        Assert.True(Row(SpringLength).mySlider!.HasFocus);
        Hands.Press(Key.Digit0);
        Frames(2);
        // As most of Europe writes it.
        Hands.Frame(static () => Input.Type(",3"));
        Hands.Press(Key.Enter);
        // Carries the front values over to the rear, which is why the saved rear setup has 0.3
        // below too.
        menu.SyncSetupFrontRear();
        menu.SaveSetup();
        Assert.Equal(0.3f, Travel, 0.001f);
        Assert.Equal(0.3f, build.rearSuspensionSetup[(int)SpringLength], 0.001f);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    public void TheLowestPartOfTheTravelHasASwitch(int level)
    {
        build.suspensionUpgradeLevel = level;
        // The level was changed behind the open menu, so it is closed and opened again to take up
        // the new ranges.
        menu.BackAction();
        Ui.ShowMenuEnum(UIManager.MenusEnum.Suspension);
        Row(SpringLength).mySlider!.Value = 0;
        Frames(60);
        (float usual, float height) = (Travel, upgrader.Position.Y);
        Toggle lower = (Toggle)Hands.Find("Even lower")!;
        lower.IsOn = true;
        // The switch only makes room below the old limit; the slider has to be sent down again to
        // use it.
        Row(SpringLength).mySlider!.Value = 0;
        Frames(60);
        Assert.InRange(upgrader.Position.Y, 0, height - 0.02f);
        menu.SaveSetup();

        // It is still low, and the switch says why.
        Ui.ShowMenuEnum(UIManager.MenusEnum.Suspension);
        Assert.True(lower.IsOn);
        Assert.InRange(Travel, 0, usual - 0.001f);
        lower.IsOn = false;
        // Without the switch the travel returns to the usual lowest value, and that counts as a
        // change not yet saved.
        Assert.Equal((usual, true), (Travel, values.IsChanged));
    }

    [Fact]
    public void LeavingUnchangedValuesAsksNothing()
    {
        menu.SetFrontRear();
        // BackButton leaves at once only if nothing has changed; at the end of this test it has to
        // stay.
        menu.BackButton();
        Assert.Equal(UIManager.MenusEnum.CarModMenu, (UIManager.MenusEnum)Ui.currentMenu);
        Ui.ShowMenuEnum(UIManager.MenusEnum.Suspension);
        // Once through all axles: what some don't allow is as it was in the end.
        float[] before = [.. values.currentValuesFront];
        SuspensionTypes own = menu.currentFrontSuspension;
        // The test starts at its own axle, so the condition can only be checked after the first
        // step.
        do
        {
            Until(() => !menu.IsBusy);
            menu.CycleSuspension(true);
        } while (menu.currentFrontSuspension != own);
        Assert.Equal(before, values.currentValuesFront);
        Assert.False(values.IsChanged);
        Row(SpringLength).mySlider!.Value = 99;
        menu.BackButton();
        Assert.Equal(UIManager.MenusEnum.Suspension, (UIManager.MenusEnum)Ui.currentMenu);
    }

    [Fact]
    public void AxlesAreTriedOnForNothingAndStayOnceTheyArePaidFor()
    {
        SuspensionTypes stock = build.frontSuspensionType;
        // Enough points for one axle at 37,500, with 2,500 left over.
        NativeManager.playerData.score = 40_000;
        MoneyManager.Instance!.refP(1);
        Preferences.SetBool("toldOfRareParts", true);
        Show(SuspensionTypes.ProIndependent);
        Assert.Equal((37_500, 50, 8), Prices());
        // The offer names all three prices, but only the points are shown, not the rare parts.
        Assert.Equal(
            (true, false),
            (menu.cashPriceText.Object.Active, menu.rpPriceText.Object.Active)
        );
        // Whatever saves the garage now doesn't give them away.
        Assert.Equal(SuspensionTypes.ProIndependent, upgrader.SuspensionFitting.myFrontSuspension);
        Assert.Equal(stock, build.frontSuspensionType);
        // Going to another menu takes off what was tried on and not paid for.
        Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenu);
        Assert.Equal(stock, upgrader.SuspensionFitting.myFrontSuspension);

        Ui.ShowMenuEnum(UIManager.MenusEnum.Suspension);
        Show(SuspensionTypes.ProIndependent);
        menu.AttemptBuySuspension(Currency.Points);
        // Lets the question appear before the keys answer it.
        Frames(1);
        Hands.Press(Key.Right, Key.Enter);
        Assert.Equal(2_500, MoneyManager.Instance!.score);
        Assert.False(menu.InstallButton.Object.Active);
        // The same way out undid the trial of a slider, but an axle that is paid for stays.
        menu.BackAction();
        Assert.Equal(SuspensionTypes.ProIndependent, build.frontSuspensionType);
        Assert.True(build.ownedFrontSuspensions[(int)SuspensionTypes.ProIndependent]);

        // The best ones can't be had for points.
        Ui.ShowMenuEnum(UIManager.MenusEnum.Suspension);
        Show(SuspensionTypes.CompSolidAxleCoilover);
        // Turns to the other axle, so that the same type is tried on at both ends before the offer
        // is read.
        menu.SetFrontRear();
        Show(SuspensionTypes.CompSolidAxleCoilover);
        Assert.Equal((202_500, 270, 45), Prices());
        Assert.Equal(
            (false, true),
            (menu.cashPriceText.Object.Active, menu.rpPriceText.Object.Active)
        );

        (int, int, int) Prices() => (menu.Offer.Points, menu.Offer.Gold, menu.Offer.RareParts);
    }

    /// <summary>
    /// Steps through the types on the axle being edited until the wanted one is tried on; nothing
    /// is bought. CurrentSuspension takes true for the front, hence the negation. It waits before a
    /// step while the menu is busy, and fails if 16 steps don't find the type.
    /// </summary>
    void Show(SuspensionTypes type)
    {
        for (int i = 0; i < 16 && menu.CurrentSuspension(!menu.rearMode) != type; i++)
        {
            Until(() => !menu.IsBusy);
            menu.CycleSuspension(true);
        }
        Assert.Equal(type, menu.CurrentSuspension(!menu.rearMode));
    }

    [Fact]
    public void AWholeSetupIsFittedWithWhatItNeedsAndOwnOnesAreKept()
    {
        build.suspensionUpgradeLevel = 1;
        // The menu is already open at level 5, so both the vehicle and the menu have to take up
        // level 1.
        upgrader.Refresh();
        menu.Reload();
        PremadeSuspensionModalManager setups = Ui.GetInChildren<PremadeSuspensionModalManager>(
            true
        )!;
        setups.Object.Active = true;
        // Three for beginners cost nothing.
        Assert.Equal(3, setups.OwnedPrebuilts.Count);
        SuspensionPrebuilt racer = setups.BuyPrebuilts.Find(s =>
            s.BuildStyle == SuspensionBuildStyle.RacerPro
        )!;
        // The setup needs level 3, so levels 2 and 3 are both paid for.
        int levels =
            VehiclePriceSerializer.Instance.GetUpgradePrice(1, 1, 2)
            + VehiclePriceSerializer.Instance.GetUpgradePrice(1, 1, 3);
        // On top of the levels come 2 * 37,500 + 25,000 = 100,000 points. The sum is turned into
        // gold as a whole, not piece by piece.
        int work = levels + 2 * 37_500 + 25_000;
        Assert.Equal(
            MoneyManager.ConvertPtsToGoldForBuy(work, false),
            SuspensionOffer.For(build, racer).Gold
        );
        // Another axle is on trial during the purchase, and must not become the player's own by
        // it.
        SuspensionTypes triedOn = SuspensionTypes.MonsterSolidAxleCoiloverHD;
        menu.ChooseSuspensions(triedOn, triedOn);
        Until(static () => BackendLogin.Instance.LoggedIn);
        Fund(480, 0);
        // The balance is asked for again and again until the gold has arrived; buying earlier
        // would find too little.
        Until(static () =>
        {
            BackendLogin.Instance.Shop.GetCurrencies();
            return MoneyManager.Instance!.Gold > 400;
        });
        setups.AttemptBuyPrebuilt(racer, true);
        Ui.ScreenOf<PriceScreen>(UIManager.ModalsEnum.CurrencyModal).BuyButton.Click();
        Until(() => !setups.Object.Active);
        Assert.Equal(3, build.suspensionUpgradeLevel);
        Assert.Equal(racer.frontSuspensionValues![(int)SpringLength], Travel, 0.001f);
        Assert.False(build.ownedFrontSuspensions[(int)triedOn]);

        setups.Object.Active = true;
        // A bought setup joins the end of the player's own list.
        Assert.Equal(racer.BuildStyle, setups.OwnedPrebuilts[^1].BuildStyle);
        setups.NameInputField.Content = "Mine";
        setups.SaveSetup();
        // The same name again, which leads to the question whose answer is no.
        setups.NameInputField.Content = "Mine";
        setups.SaveSetup();
        Frames(1);
        // It asks first; the answer is no.
        Hands.Press(Key.Escape);
        Assert.Equal(["Mine"], Own());
        // In this mode, choosing a setup deletes it after a question instead of fitting it.
        setups.ToggleDeleteMode();
        setups.AttemptBuyPrebuilt(setups.OwnedPrebuilts.Find(static s => s.name == "Mine")!, false);
        Frames(1);
        Hands.Press(Key.Enter);
        Assert.Empty(Own());

        // Reads the saved list anew at each call. Index 1 is the model that the constructor puts
        // in the yard.
        static IEnumerable<string?> Own() =>
            GarageManager.Instance.garageData.customSuspensionContainers![
                1
            ]!.customSuspensions!.Select(static s => s.name);
    }

    [Fact]
    public void WhatAnAxleIsMadeOfNarrowsItsRanges()
    {
        values.CalcLimits(true, upgrader);
        // Copied, so that the next calculation can't change what is compared.
        float[] stock = [.. values.highLimits];
        menu.ChooseSuspensions(SuspensionTypes.CompIndependent, build.rearSuspensionType);
        values.CalcLimits(true, upgrader);
        // With this axle the limits are the full ones of the vehicle, with nothing taken off.
        Assert.Equal(upgrader.SuspensionFitting.highSuspensionSetupLimits, values.highLimits);
        Assert.InRange(stock[(int)SpringLength], 0.3f, values.highLimits[(int)SpringLength] - 0.1f);

        menu.ChooseSuspensions(SuspensionTypes.StockSolidAxleLeaf, build.rearSuspensionType);
        menu.PreviewSuspensions(false, false);
        // Leaf springs leave no choice here: both limits are 1, and the current value is drawn to
        // 1 as well.
        Assert.Equal((1, 1), (Low(SpringProg), High(SpringProg)));
        Assert.Equal(1, values.currentValuesFront[(int)SpringProg]);
        // The smaller of 0.36 and 0.15, so 0.15.
        Assert.Equal(MathF.Min(0.4f * 0.9f, 0.15f), High(Stretch), 0.001f);
        Assert.Equal(TextManager.GetText("suspWrongTypeLeaf"), Row(SpringProg).numbersText.Content);

        float Low(SuspensionSetupCategories c) => values.lowLimits[(int)c];
        float High(SuspensionSetupCategories c) => values.highLimits[(int)c];
    }
}
