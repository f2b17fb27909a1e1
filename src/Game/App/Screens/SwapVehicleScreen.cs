/*
 * Shows the player's vehicles as a grid of buttons and puts the chosen one in place of the driven
 * one. Build lays out the window once, Fill renews the buttons through WhenShown, and Swap closes
 * the window, resumes the drive and then exchanges the vehicle. The position in ownedVehicles
 * serves as the id throughout.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>In a level: another of the player's vehicles takes the place of the one he drives.</summary>
static class SwapVehicleScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(T("SwapTitle"), T("SwapBody"), Room.Huge);
        GameObject list = panel.AddScroll();
        list.GetInParents<ScrollView>(true)!.Tall(Room.Large);
        Grid grid = list.AddGrid(Room.Small, 3);
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddSpace();
        Button back = foot.Object.AddButton(T("KeyBack"), () => ui.Leave(root)).Wide(Room.Small);
        back.IsBack = true;
        root.Add<WhenShown>().Act = Fill;

        void Fill()
        {
            // ToArray takes a copy, so that destroying children cannot disturb the list being
            // walked.
            foreach (GameObject old in grid.Object.Children.ToArray())
                GameObject.Destroy(old);
            List<VehiclePreset> owned = GarageManager.Instance.garageData.ownedVehicles!;
            for (int i = 0; i < owned.Count; i++)
            {
                // Each button needs its own copy: a for loop has a single i, and with three
                // vehicles every click would otherwise pass 3.
                int id = i;
                Button choice = grid.Object.AddButton(
                    VehicleNames.Of(owned[i]),
                    () => Swap(ui, root, id),
                    icon: "truck"
                );
                choice.IsChosen = i == GarageManager.Instance.activeGarageId;
                // The vehicle being driven stays visible as chosen but cannot be picked.
                choice.Interactable = !choice.IsChosen;
            }
        }
    }

    static void Swap(UIManager ui, GameObject root, int id)
    {
        ui.Leave(root);
        ui.Resume();
        // Without a StartGame the window closes and the drive goes on with the same vehicle.
        if (ui.startGame != null)
            ui.startGame!.SwapVehicle(id);
    }
}
