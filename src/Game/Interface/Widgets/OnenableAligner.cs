namespace Vostrane.Game;

/// <summary>Brings a list back to its top, or a panel back to its middle, each time it is shown.</summary>
public class OnenableAligner : BaseComponent
{
    protected override void OnEnabled()
    {
        if (Get<ScrollView>() is { } list)
            list.Place = 0;
        else if (Get<RectArea>() is { } area)
            area.Offset = area.Offset with { X = 0 };
    }
}
