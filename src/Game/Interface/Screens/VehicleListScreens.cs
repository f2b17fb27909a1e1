/*
 * Builds the window for swapping the driven vehicle, whose cards are made anew whenever it is
 * shown, and offers helpers that add a scrolling list and a back button to a panel.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Windows that show all of the player's vehicles.</summary>
static class VehicleListScreens
{
    internal const int Columns = 4;

    /// <summary>In a level: another one takes the place of the one that is driven.</summary>
    public static void Swap(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(T("SwapTitle"), T("SwapBody"), Room.Huge);
        Grid grid = panel.AddVehicleList().AddGrid(Room.Small, Columns);
        panel.AddWayBack(ui, root);
        root.Add<WhenShown>().Act = () =>
        {
            // Works on a copy, so that destroying cards can't disturb the loop.
            foreach (GameObject old in grid.Object.Children.ToArray())
                GameObject.Destroy(old);
            List<VehiclePreset> owned = GarageManager.Instance.garageData.ownedVehicles!;
            for (int i = 0; i < owned.Count; i++)
            {
                // All handlers would share the loop's variable and see its final value, so each
                // card needs its own copy. The number is an index into ownedVehicles: with three
                // vehicles and number 1 active, cards 0 and 2 appear.
                int id = i;
                if (id != GarageManager.Instance.activeGarageId)
                    grid.Object.AddVehicle(owned[id]).OnClick = () => Select(id);
            }
        };

        void Select(int garageId)
        {
            ui.Leave(root);
            ui.Pause.Resume();
            VehicleSpawner.Current.Living()?.SwapVehicle(garageId);
        }
    }

    internal static GameObject AddVehicleList(this GameObject panel)
    {
        GameObject list = panel.AddScroll();
        list.GetInParents<ScrollView>(true)!.Tall(Room.Large);
        return list;
    }

    internal static Button AddWayBack(this GameObject panel, UIManager ui, GameObject root)
    {
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddSpace();
        Button back = foot.Object.AddButton(T("KeyBack"), () => ui.Leave(root)).Wide(Room.Small);
        back.IsBack = true;
        return back;
    }
}
