/*
 * Offers the player's vehicles in a window, once for the order of the yard and once for swapping
 * in a level. Both go through the same Build and differ in their texts, in the filter that decides
 * which positions are offered, and in what a choice does. Positions in ownedVehicles are the ids
 * that filter and action receive.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Windows that offer the player's vehicles by name.</summary>
static class VehicleListScreens
{
    /// <summary>Those without a place in the yard: each can take the place of the selected one.</summary>
    public static void Garage(GameObject root, UIManager ui) =>
        Build(
            root,
            ui,
            T("YardOrder"),
            T("YardOrderBody", ui.YardPlaces),
            i => i >= ui.YardPlaces,
            ui.BringToYard
        );

    /// <summary>In a level: another one takes the place of the one that is driven.</summary>
    public static void Swap(GameObject root, UIManager ui) =>
        Build(
            root,
            ui,
            T("SwapTitle"),
            T("SwapBody"),
            static i => i != GarageManager.Instance.activeGarageId,
            id =>
            {
                // By now Build has already left the window; the drive resumes before the vehicle
                // is exchanged.
                ui.Resume();
                if (ui.startGame != null)
                    ui.startGame!.SwapVehicle(id);
            }
        );

    /// <summary>
    /// The filter runs on each Fill, not once at building. With three yard places and five
    /// vehicles, Garage offers positions 3 and 4.
    /// </summary>
    static void Build(
        GameObject root,
        UIManager ui,
        string title,
        string body,
        Func<int, bool> offers,
        Action<int> pick
    )
    {
        GameObject panel = root.AddDialog(title, body, Room.Huge);
        Grid names = panel.AddGrid(Room.Small, 3);
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddSpace();
        Button back = foot.Object.AddButton(T("KeyBack"), () => ui.Leave(root)).Wide(Room.Small);
        back.IsBack = true;
        root.Add<WhenShown>().Act = Fill;

        void Fill()
        {
            // Old buttons go first, or each showing would add the names again; the copy allows
            // destroying during the walk.
            foreach (GameObject old in names.Object.Children.ToArray())
                GameObject.Destroy(old);
            List<VehiclePreset> owned = GarageManager.Instance.garageData.ownedVehicles!;
            for (int i = 0; i < owned.Count; i++)
                if (offers(i))
                    Add(i, VehicleNames.Of(owned[i]));
        }

        // As a parameter, id belongs to one button alone, so the click passes the right position
        // although the loop has moved on.
        void Add(int id, string name) =>
            names.Object.AddButton(
                name,
                () =>
                {
                    // The window closes before the action runs, so pick may open or resume
                    // something without this window being left afterwards.
                    ui.Leave(root);
                    pick(id);
                },
                icon: "truck"
            );
    }
}
