/*
 * Lays out a menu page and wires it to the ProjectVehiclePanel added to the same root. Build hands
 * the panel the texts, the bar and the button it works with, and clicks go back to the panel's own
 * methods. PrepProjectVehicleMenu is hooked to the showing of the page, so the contents can be
 * brought up to date on a later visit without building again.
 */
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>A vehicle that the player restores, with the way to finish it.</summary>
static class ProjectScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        TouchpadUiFinder.AddTo(root);
        ProjectVehiclePanel panel = root.Add<ProjectVehiclePanel>();
        GameObject page = root.AddPage(
            T("Projects"),
            () =>
            {
                // The panel prepares for leaving while this page is still the current menu, so
                // this call stays ahead of the menu change.
                panel.PrepToGoBack();
                ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
            }
        );
        VehicleView.Add(root, page.AddSpace());
        Row foot = page.AddRow("Foot");
        foot.Object.AddSpace();
        GameObject facts = foot.Object.AddPanel();
        facts.Get<RectArea>()!.Size = new Vector2(560, 0);
        Row head = facts.AddRow("Head");
        panel.NameText = head.Object.AddText("LIL TIMMY", TextStyle.Title).Growing();
        // The flag and PageStep belong together: false goes with -1 here, and true with 1 on the
        // next button.
        head.Object.AddButton("", () => panel.CycleCar(false), icon: "left").PageStep = -1;
        head.Object.AddButton("", () => panel.CycleCar(true), icon: "right").PageStep = 1;
        panel.ProgressText = facts.AddText(
            T("restorationProgress", 70),
            TextStyle.Body,
            Tone.Accent
        );
        panel.ProgressBar = facts.AddBar(0);
        panel.InstructionsText = facts.AddParagraph(T("completeMoreSpecialMissions"));
        panel.CompleteButton = facts.AddButton(
            T("completeNowGold", 400),
            panel.BuyVehicleForGold,
            ButtonKind.Main,
            "wrench"
        );
        root.Add<WhenShown>().Act = panel.PrepProjectVehicleMenu;
        root.AddBalances(ui);
        root.AddMenuKeys(steps: "KeyNextTruck");
    }
}
