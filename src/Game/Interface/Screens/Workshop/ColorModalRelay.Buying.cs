using System.Collections;
using System.Globalization;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The part of the paint menu that calculates prices, and buys or discards the new paint.</summary>
sealed partial class ColorModalRelay
{
    /// <summary>The colours being previewed, which aren't bought yet.</summary>
    PaintColors Tried =>
        new(
            tempColor,
            tempSecColor,
            tempTerColor,
            tempLightsColor,
            tempBeadColor,
            tempGlassColor,
            tempBedColor,
            tempUndercarriageColor,
            tempExhaustColor,
            tempCageColor,
            tempBumper1Color,
            tempBumper2Color,
            tempSideAccentColor
        );

    /// <summary>The price in points of all changes to the vehicle's paint; goldPrice is the part that must be paid in gold.</summary>
    public int CalcPaintPrice(out int goldPrice)
    {
        (paintPrice, goldPrice) = PaintOffer.For(
            Tried,
            new PaintColors(Build),
            wrapManager.GetDifferentWrapLayers()
        );
        return paintPrice;
    }

    public void ShowPrice()
    {
        CalcPaintPrice(out paintGoldPrice);
        // Right after a purchase there is nothing to buy, and so no price.
        bool isNew = paintPrice + paintGoldPrice > 0 || wrapManager.wrapLayerSelector.IsChanged;
        paintPriceText.Interactable = isNew;
        // The number of free paint jobs is shown from the start, so that nobody wastes one.
        paintPriceText.Label =
            PaintOffer.IsGift ? $"{Labels.T("BuyPaint")}  {PaintOffer.TellGifts()}"
            : isNew ? $"{Labels.T("BuyPaint")}  {PriceText}"
            : Labels.T("BuyPaint");
        (int points, int gold) = PaintOffer.IsGift ? (0, 0) : (paintPrice, paintGoldPrice);
        paintPriceText.Kind =
            Amounts.KindFor(points, Currency.Points) == ButtonKind.Main
                ? Amounts.KindFor(gold, Currency.Gold)
                : ButtonKind.Normal;
    }

    string PriceText =>
        PaintOffer.IsGift ? Labels.T("Free")
        : paintGoldPrice == 0 ? Amounts.Amount(paintPrice, Currency.Points)
        : paintPrice == 0 ? Amounts.Amount(paintGoldPrice, Currency.Gold)
        : $"{Amounts.Amount(paintPrice, Currency.Points)}  {Amounts.Amount(paintGoldPrice, Currency.Gold)}";

    /// <summary>The price of another colour for the part being painted, so that it is known before one has painted.</summary>
    string PriceOfPart =>
        PaintOffer.IsGift ? ""
        : colorPickerMode
            is ColorPickerMode.Lights
                or ColorPickerMode.Beadlocks
                or ColorPickerMode.Glass
                or ColorPickerMode.Bed
                or ColorPickerMode.Undercarriage
            ? Amounts.Amount(PaintOffer.TrimGold, Currency.Gold)
        : Amounts.Points(PaintOffer.BodyPrice(ColorOf(colorPickerMode).A));

    /// <summary>
    /// Buys the previewed paint, after asking the player if it costs anything. If he has too little money, says how much is
    /// missing.
    /// </summary>
    public void AttemptPaint()
    {
        bool isChange = paintPrice + paintGoldPrice > 0;
        bool isGift = isChange && PaintOffer.IsGift;
        (int points, int gold) = isGift ? (0, 0) : (paintPrice, paintGoldPrice);
        PaintColors colours = Tried;
        Goods.Paint paint = new(colours, wrapManager.LayersForBuild());
        Order order = Order.ForSelected(
            paint,
            gold > 0 ? Currency.Gold : Currency.Points,
            gold > 0 ? gold : points
        ) with
        {
            ExtraPoints = gold > 0 ? points : 0,
            Report = ("Paint", Build.vehicleName ?? ""),
        };
        // Changes that cost nothing, such as moving a wrap's layers, are applied without a question.
        if (!isChange)
            Ui.Checkout.Buy(order, Show);
        else
            Ui.Checkout.Sell(
                !isGift ? Labels.T("BuyPaintQ")
                    : PaintOffer.GiftsLeft == 1 ? Labels.T("PaintLastGiftQ")
                    : Labels.Count("PaintGiftQ", PaintOffer.GiftsLeft - 1),
                order,
                Show
            );

        void Show()
        {
            if (isGift)
                PaintOffer.TakeGift();
            GameEventLogger.LogEvent(GameEventLogger.eventType.MoneySpend, $"Paint: {points}");
            ShowPaint();
        }
    }

    /// <summary>
    /// Runs after new paint was bought: logs the purchase, counts it for the daily goals, and shows the new colours on the
    /// vehicle.
    /// </summary>
    void ShowPaint()
    {
        VehiclePreset build = Build;
        wrapManager.DiscardLayers();
        string layers = build.wrapLayers is { } wraps ? $"{wraps.Count}" : "no";
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MoneySpend,
            $"color {Write(tempColor)} {Write(tempSecColor)} {Write(tempTerColor)} {Write(tempLightsColor)} {Write(tempBeadColor)} with {layers} layers"
        );
        DailyGoals.Current.Count(GoalInfo.GoalTypes.Paint);
        Ui.UISM.Living()?.PlayPaint();
        StartRoutine(WaitToRefreshPaint(false));

        static string Write(Color c) =>
            string.Create(
                CultureInfo.InvariantCulture,
                $"RGBA({c.R:F3}, {c.G:F3}, {c.B:F3}, {c.A:F3})"
            );
    }

    /// <summary>Whether the previewed paint or wrap differs from the vehicle's own, even if the change is free.</summary>
    bool IsChanged =>
        CalcPaintPrice(out int gold) + gold > 0 || wrapManager.wrapLayerSelector.IsChanged;

    /// <summary>Leaves the menu without the new paint. Asks first if there are unsaved changes.</summary>
    public void Leave() => AskToDiscard("DidntBuyPaint", DiscardColor);

    /// <summary>Restores the vehicle's own paint after asking the player.</summary>
    public void Reset() => AskToDiscard("PaintResetQ", ResetColors);

    void AskToDiscard(string question, Action discard)
    {
        if (IsChanged)
            Ui.AskBeforeLoss(Labels.T(question), discard);
        else
            discard();
    }

    /// <summary>Discards the previewed paint and leaves the menu.</summary>
    public void DiscardColor()
    {
        wrapManager.DiscardLayers();
        StartRoutine(WaitToRefreshPaint(true));
    }

    /// <summary>
    /// Repaints the vehicle in its saved colours. When that is done, leaves the menu or, after a purchase, goes on with the new
    /// paint.
    /// </summary>
    IEnumerator WaitToRefreshPaint(bool leaves)
    {
        BlockScreen();
        try
        {
            while (Vehicle is { painting: true })
                yield return null;
            if (Vehicle is { } vehicle)
            {
                vehicle.Paint.RefreshPaint();
                while (vehicle != null && vehicle.painting)
                    yield return null;
            }
        }
        finally
        {
            UnblockScreen();
        }
        if (leaves)
        {
            isDone = true;
            Ui.ShowMenuEnum(MenusEnum.CarModMenu);
            yield break;
        }
        wrapManager.Open(Vehicle);
        RefreshColorModal();
    }
}
