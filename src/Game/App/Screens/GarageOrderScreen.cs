/*
 * Lists the owned vehicles beyond the yard's places and fills the list afresh each time the dialog
 * is shown. A press closes the dialog and passes the vehicle's index to BringToYard.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The vehicles that have no place in the yard: each can take the place of the selected one.</summary>
static class GarageOrderScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(
            T("YardOrder"),
            T("YardOrderBody", ui.YardPlaces),
            Room.Huge
        );
        Grid waiting = panel.AddGrid(Room.Small, 3);
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddSpace();
        Button back = foot.Object.AddButton(T("KeyBack"), () => ui.Leave(root)).Wide(Room.Small);
        back.IsBack = true;
        root.Add<WhenShown>().Act = Fill;

        void Fill()
        {
            // Old buttons go first, or each showing would add the list again. The copy keeps the
            // loop independent of changes to Children.
            foreach (GameObject old in waiting.Object.Children.ToArray())
                GameObject.Destroy(old);
            List<VehiclePreset> owned = GarageManager.Instance.garageData.ownedVehicles!;
            // With 8 places and 10 vehicles, indices 8 and 9 get a button; with 8 or fewer the
            // grid stays empty.
            for (int i = ui.YardPlaces; i < owned.Count; i++)
            {
                // The loop has a single i, which all handlers would share and read after its end;
                // the copy keeps each button's own index.
                int id = i;
                waiting.Object.AddButton(
                    VehicleNames.Of(owned[i]),
                    () =>
                    {
                        ui.Leave(root);
                        ui.BringToYard(id);
                    },
                    icon: "truck"
                );
            }
        }
    }
}
