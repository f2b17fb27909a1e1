using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>A part in the list: its name, and whether it is fitted, owned or for sale.</summary>
public sealed class PartEntry : Component
{
    public int myIndex { get; private set; }
    GameObject picture = null!;
    Text NameText = null!;
    Text StateText = null!;
    GameObject InstalledObject = null!;
    Button myButton = null!;

    internal static PartEntry Add(GameObject list, int index, bool isMarked, Action<int>? chosen)
    {
        Button button = list.AddButton("", null, ButtonKind.Card);
        button.Area.Least = new Vector2(0, 86);
        button.Clicked += () => chosen?.Invoke(index);
        // The entry's height follows from its texts, as long names and reasons why the part can't be fitted take several
        // lines.
        Row line = button.Object.Add<Row>();
        (line.Padding, line.Gap, line.Across) = (new Vector2(10, 4), 10, Align.Centre);
        PartEntry made = button.Object.Add<PartEntry>();
        (made.myIndex, made.myButton) = (index, button);
        made.picture = button.Object.AddColumn("Picture").Object;
        made.picture.Get<RectArea>()!.Least = new Vector2(78, 52);
        Column names = button.Object.AddColumn("Names").Growing();
        names.Gap = 2;
        made.NameText = names.Object.AddText("", TextStyle.Strong);
        made.NameText.Wrap = true;
        made.StateText = names.Object.AddText("", TextStyle.Small, Tone.Quiet);
        made.StateText.Wrap = true;
        if (isMarked)
            Mark("star", Tone.Accent).Pin(0, 0, right: 6, down: 4);
        RectArea check = Mark("check", Tone.Good).Pin(0, 1, right: 6, down: -4);
        made.InstalledObject = check.Object;
        return made;

        RectArea Mark(string icon, Tone tone)
        {
            RectArea area = button.Object.AddIcon(icon, tone).Area;
            area.IgnoreLayout = true;
            return area;
        }
    }

    /// <summary>Name of a part's picture: its own name without digits, since all parts of one kind share a picture.</summary>
    public static string PictureOf(string part) => string.Concat(part.Where(char.IsLetter));

    /// <summary>Text that says why a part can't be fitted: which other part it needs, or which one is in its way.</summary>
    internal static string Hindrance(AttachmentManager parts, int id)
    {
        string[] missing = [.. parts.MissingUnder(parts.tempType, id)];
        return missing.Length > 0
            ? T("PartNeeds", Named(missing))
            : T("PartDoesntFit", Named(parts.InTheWayOf(parts.tempType, id)));

        static string Named(IEnumerable<string> names) =>
            string.Join(", ", names.Select(static name => T("part_" + name)));
    }

    internal void Show(AttachmentManager parts)
    {
        int category = parts.tempType;
        string path = "Vehicles/Thumbnails/" + PictureOf(parts.NameOf(category, myIndex));
        if (picture.Children.Count == 0 && Resources.Load<ImageTexture>(path) is { } taken)
            picture.AddPicture(Sprite.Of(taken)).Area.Fill();
        NameText.Content = T("part_" + parts.NameOf(category, myIndex));
        VehiclePreset build = parts.vehicleInfo!.vehiclePreset!;
        bool isInstalled = build.Wears(category, myIndex);
        bool fits = !parts.IncompatibleAttachmentsExtBools[category, myIndex];
        InstalledObject.Active = isInstalled;
        StateText.Content =
            isInstalled ? T("Installed")
            : !fits ? Hindrance(parts, myIndex)
            : build.Owns(category, myIndex) ? T("Owned")
            : Amounts.Amount(
                PartOffer.For(parts.vehicleInfo!, category, myIndex).Points,
                Currency.Points
            );
        // Green as in the dealership: the player can pay it.
        bool isForSale = fits && !isInstalled && !build.Owns(category, myIndex);
        StateText.Tone =
            isForSale
            && Amounts.IsPayable(
                PartOffer.For(parts.vehicleInfo!, category, myIndex).Points,
                Currency.Points
            )
                ? Tone.Good
                : Tone.Quiet;
        myButton.Interactable = fits;
        myButton.IsChosen = myIndex == parts.tempAttachmentIndex;
    }
}
