namespace Vostrane.Tests;

/// <summary>Every piece of the interface in every state, on one screen.</summary>
static class Gallery
{
    public static GameObject Build()
    {
        GameObject root = new("Gallery");
        root.Add<Canvas>();
        GameObject page = root.AddPage("Workshop", () => { });
        Row columns = page.AddRow().Growing();
        columns.Across = Align.Stretch;
        columns.Gap = 24;

        GameObject left = columns.Object.AddPanel("Controls");
        left.Get<RectArea>()!.Grow = 1;
        left.AddTabs("Picture", "Sound", "Driving", "Language").Value = 2;
        left.AddToggle("Driving aids", true);
        left.AddToggle("Invert steering", false).Interactable = false;
        left.AddSlider("Music", 0, 1, 0.62f, null, v => $"{v * 100:0} %");
        left.AddSlider("Hand camera", 0, 10, 3, null, v => $"{v:0.0}").Interactable = false;
        left.AddChoice("Quality", ["Low", "Medium", "High"], 1);
        left.AddField("Name", "Old Rustler");
        left.AddField("Number", "").Hint = "up to four letters";
        GameObject buttons = left.AddRow().Object;
        buttons.AddButton("Drive", null, ButtonKind.Main, "play").Hint = "Enter";
        buttons.AddButton("Repair", null, ButtonKind.Normal, "wrench");
        buttons.AddButton("Sell", null, ButtonKind.Danger);
        buttons.AddButton("Later", null, ButtonKind.Plain);
        GameObject more = left.AddRow().Object;
        more.AddButton("Locked", null, ButtonKind.Main, "lock").Interactable = false;
        more.AddPriceButton("Buy", "<sprite=\"currencyAtlas\" name=\"gear\">12 500");
        more.AddPriceButton("Buy", "<sprite=\"currencyAtlas\" name=\"gold\">40");
        more.AddButton("", null, ButtonKind.Normal, "settings");
        more.AddButton("Chosen").IsChosen = true;

        GameObject right = columns.Object.AddPanel("Texts and lists");
        right.Get<RectArea>()!.Grow = 1;
        right.AddText("Long travel kit  <color=#FF8C24>+42 %</color> <s>9 900</s> <b>7 400</b>");
        right.AddParagraph(
            "Soft springs keep all four wheels on the ground, but the truck leans in turns. Подвеска с большим ходом."
        );
        right.AddFact("Weight", "1 840 kg");
        right.AddFact("Ground clearance", "31 cm");
        right.AddBar(0.7f);
        right.AddBar(0.25f, Tone.Bad);
        GameObject badges = right.AddRow().Object;
        badges.AddBadge("NEW");
        badges.AddBadge("Sale", Tone.Good);
        badges.AddKey("Esc", "B", "Back");
        badges.AddKey("R", "", "Reset");
        GameObject cards = right.AddGrid(Room.Small, 3).Object;
        foreach (string icon in new[] { "truck", "tyre", "suspension" })
            cards.AddCard(Sprite.Icon(icon), icon, "from 900", null);
        cards.GetAllInChildren<Button>()[1].IsChosen = true;
        GameObject list = right.AddScroll();
        for (int i = 0; i < 12; i++)
            list.AddButton($"Row {i + 1}");
        return root;
    }
}
