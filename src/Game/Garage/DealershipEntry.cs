/*
 * Builds a card for one vehicle in two steps: Make creates the button with this component on it,
 * and Init fills it with picture, name, paint colour, number and badge. A click passes the
 * vehicle's index to UIManager, and SetInteractable marks the card as chosen.
 */
using System.Globalization;

namespace Vostrane.Game;

/// <summary>One vehicle in the dealership's strip.</summary>
public sealed class DealershipEntry : Component
{
    Button myButton = null!;

    /// <summary>
    /// Use this instead of adding the component directly, since Init and SetInteractable need the
    /// button that is set here.
    /// </summary>
    public static DealershipEntry Make(GameObject parent)
    {
        Button card = parent.AddButton("", null, ButtonKind.Card).Wide(Room.Small);
        card.Area.Least = new Vector2(0, 150);
        DealershipEntry made = card.Object.Add<DealershipEntry>();
        made.myButton = card;
        return made;
    }

    /// <summary>Stock vehicles have no level to show.</summary>
    public void Init(VehiclePreset build, int level, int index, bool isNew, bool stock)
    {
        // Nothing is cleared before the card is filled, so this expects a fresh one from Make.
        GameObject card = myButton.Object;
        card.Name = build.vehicleName;
        Sprite? picture = LoadingScreen.Picture($"Interface/Vehicles/{build.modelId}");
        Picture thumbnail = card.AddPicture(picture ?? Sprite.Icon("truck"), Tone.Quiet);
        // The icon that stands in for a missing picture gets a wider margin.
        thumbnail.Area.Fill(picture is null ? 40 : 3);
        thumbnail.Covers = thumbnail.IsRound = picture is not null;
        GameObject foot = card.AddLayer("Foot");
        foot.Get<RectArea>()!.AnchorMin = new Vector2(0, 0.4f);
        foot.Add<Box>().Surface = Surface.Foot;
        Row names = foot.AddRow("Names");
        names.Get<RectArea>()!.Pin(0, 1, right: 14, down: -10);
        names.Gap = 10;
        Picture paint = names.Object.AddIcon("paint");
        paint.Colour = build.mainColor.ToColor().WithAlpha(1);
        names.Object.AddText(build.vehicleName, TextStyle.Strong);
        // Shown from 1 while the click passes the index from 0: index 0 reads "#1".
        string number = "#" + (index + 1).ToString(CultureInfo.InvariantCulture);
        Text place = card.AddText(number, TextStyle.Caption, Tone.Quiet);
        place.Area.Pin(0, 0, right: 14, down: 10);
        place.StandsOut = true;
        // A vehicle that isn't stock shows its level even if isNew is set.
        if (!stock)
            Mark(Labels.T("Level", level), Tone.Normal);
        else if (isNew)
            Mark(Labels.T("New"), Tone.Accent);
        myButton.OnClick = () => UIManager.GetInstance()?.SelectSpecificShopVehicle(index);

        void Mark(string word, Tone tone) =>
            card.AddBadge(word, tone)
                .Object.Parent!.Get<RectArea>()!
                .Pin(1, 0, right: -10, down: 10);
    }

    /// <summary>
    /// The two states are opposites: false marks the card as chosen and stops further clicks on it.
    /// </summary>
    public void SetInteractable(bool set) =>
        (myButton.Interactable, myButton.IsChosen) = (set, !set);
}
