using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Warns the player before a mission for which his vehicle is too weak, and offers the missing upgrades.</summary>
sealed class TooDifficultScreen : Screen
{
    public readonly Text Main;

    /// <summary>Texts with the current and the required level of engine, suspension, wheels and winch, in this order.</summary>
    public readonly Text[] Levels = new Text[4];

    public readonly Button Upgrade;
    public readonly Button Start;

    public TooDifficultScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Large);
        Main = panel.AddText(" ", TextStyle.Heading);
        Main.Wrap = true;
        for (int i = 0; i < Levels.Length; i++)
        {
            Row row = panel.AddRow(T(UpgradeButton.Names[i]));
            row.Gap = 12;
            row.Object.AddIcon(UpgradeButton.Icons[i], Tone.Warning);
            row.Object.AddText(T(UpgradeButton.Names[i])).Growing();
            Levels[i] = row.Object.AddText("LVL0/LVL0", TextStyle.Strong);
        }
        Row foot = panel.AddRow("Buttons");
        Button back = foot.Object.AddButton(T("KeyBack"), () => ui.Leave(root));
        back.IsBack = true;
        foot.Object.AddSpace();
        // A player who presses on wants his race: the key that he is used to must not spend his points.
        Start = foot.Object.AddButton(T("StartAnyway"), icon: "play");
        Start.IsFirst = true;
        Upgrade = foot.Object.AddButton(" ", null, ButtonKind.Main, "wrench");
    }
}
